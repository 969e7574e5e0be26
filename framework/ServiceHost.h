// Every long-lived service lives inside a host: a component that owns controllers (the server connection, the
// game data) and systems (a feature's service), builds them, and finds them again by their exact type.
//
//     System<MonsterSystem>()->GetUserMonsters()
#pragma once

#include <concepts>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/ForEach.h"
#include "engine/scene/SceneObject.h"
#include "framework/Exceptions.h"

namespace Zavel {

class ZVBehaviour;

// What controllers and systems share. They are destroyed with their host.
class HostedService : public Object {
protected:
    HostedService(const char* kind, Ref<ZVBehaviour> host) : m_Behaviour(std::move(host)), _kind(kind) {}
    // Called once after construction, before the host can find the service.
    virtual void Initialize() = 0;
    // The host; raises ArgumentNullException when there is none or it has gone.
    ZVBehaviour& Behaviour() const;
    // Runs a routine over the frames of the host.
    RoutineHandle StartCoroutine(Routine routine) const;

    Ref<ZVBehaviour> m_Behaviour;

private:
    friend class ZVBehaviour;
    const char* _kind;
};

class ControllerBase : public HostedService {
protected:
    explicit ControllerBase(Ref<ZVBehaviour> host = {}) : HostedService("ControllerBase", std::move(host)) {}
};

class SystemBase : public HostedService {
protected:
    explicit SystemBase(Ref<ZVBehaviour> host = {}) : HostedService("SystemBase", std::move(host)) {}
};

// An operation that can be called by name on every hosted service that has it. A service names them in one
// line of its class: BROADCAST(RedDotSystem, SetRedDot, GetRedDot)
struct BroadcastOperation {
    std::string name;
    size_t parameters;
    // Raises InvalidCastException when the values do not suit.
    std::function<Value(HostedService&, const ValueList&)> call;
};

class ZVBehaviour : public Component {
    COMPONENT(ZVBehaviour, Component)

public:
    // Builds a service with the constructor that takes these arguments; none does: ConstructorException.
    template <std::derived_from<ControllerBase> T, class... Args>
    T& AddController(Args&&... args) {
        return Add<T>(_controllres, std::forward<Args>(args)...);
    }
    template <std::derived_from<SystemBase> T, class... Args>
    T& AddSystem(Args&&... args) {
        return Add<T>(_systems, std::forward<Args>(args)...);
    }

    // The first service added of exactly this type, or none.
    template <std::derived_from<ControllerBase> T>
    Ref<T> GetController() const {
        return First<T>(_controllres);
    }
    template <std::derived_from<SystemBase> T>
    Ref<T> GetSystem() const {
        return First<T>(_systems);
    }
    template <std::derived_from<ControllerBase> T>
    std::vector<Ref<T>> GetControllers() const {
        return Every<T>(_controllres);
    }
    template <std::derived_from<SystemBase> T>
    std::vector<Ref<T>> GetSystems() const {
        return Every<T>(_systems);
    }

    // All of them, in the order in which they were added.
    const std::vector<Ref<HostedService>>& Systems() const { return _systems.services; }
    // Destroys those for which the test holds, the last one first.
    void RemoveSystems(const std::function<bool(const HostedService&)>& test);

    // Calls an operation by name on everyone who has it and returns the results. Those that fail or do not
    // take such values are passed over; a wrong number of values, or a name nobody has, fails.
    ValueList SendController(const std::string& funcName, const ValueList& parameters = {}) const;
    ValueList SendSystem(const std::string& funcName, const ValueList& parameters = {}) const;

protected:
    void OnDestroy() override;

private:
    struct Registry {
        std::vector<Ref<HostedService>> services;
        std::vector<std::pair<Ref<HostedService>, BroadcastOperation>> operations;
    };

    template <class T, class... Args>
    T& Add(Registry& registry, Args&&... args) {
        (RequireArgument(args), ...);
        if constexpr (std::constructible_from<T, Args...>) {
            T* service = new T(std::forward<Args>(args)...);
            Enlist(registry, *service);
            if constexpr (requires { T::BroadcastOperations(); })
                for (auto& operation : T::BroadcastOperations())
                    registry.operations.emplace_back(service, std::move(operation));
            return *service;
        } else {
            throw Exceptions::ConstructorException(typeid(T));
        }
    }
    template <class Arg>
    static void RequireArgument(const Arg& arg) {
        if constexpr (std::equality_comparable_with<Arg, std::nullptr_t>)
            if (arg == nullptr) throw NullReferenceException(typeid(Arg));
    }
    template <class T>
    static bool IsExactly(const HostedService& service) {
        return typeid(service) == typeid(T);
    }
    template <class T>
    static Ref<T> First(const Registry& registry) {
        for (const auto& service : registry.services)
            if (IsExactly<T>(*service)) return static_cast<T*>(service.Get());
        return {};
    }
    template <class T>
    static std::vector<Ref<T>> Every(const Registry& registry) {
        std::vector<Ref<T>> found;
        for (const auto& service : registry.services)
            if (IsExactly<T>(*service)) found.push_back(static_cast<T*>(service.Get()));
        return found;
    }
    static void Enlist(Registry& registry, HostedService& service);
    static ValueList Send(const Registry& registry, const std::string& funcName, const ValueList& parameters);

    Registry _controllres, _systems;
};

// A host of which there is one, reachable from anywhere and kept across scenes. A second copy destroys its
// own object.
template <class T>
class ZVSingleBehaviour : public ZVBehaviour {
public:
    static const ComponentType& StaticType() { return ZVBehaviour::StaticType(); }
    // None before the first instance was created; never creates one.
    static Ref<T> Instance() { return _instance; }

protected:
    void OnCreate() override {
        ZVBehaviour::OnCreate();
        if (_instance && _instance != static_cast<T*>(this)) return Destroy(Holder());
        _instance = static_cast<T*>(this);
        Holder().KeepAcrossScenes();
    }

private:
    inline static Ref<T> _instance;
};

namespace detail {
template <class T, class Operation, class Result, class... Params>
BroadcastOperation MakeOperation(const char* name, Operation operation, Result (*)(Params...)) {
    return {name, sizeof...(Params), [operation](HostedService& service, const ValueList& values) -> Value {
                return [&]<size_t... I>(std::index_sequence<I...>)->Value {
                    T& self = static_cast<T&>(service);
                    if constexpr (std::is_void_v<Result>) {
                        (self.*operation)(values[I].template As<std::decay_t<Params>>()...);
                        return {};
                    } else {
                        return (self.*operation)(values[I].template As<std::decay_t<Params>>()...);
                    }
                }
                (std::index_sequence_for<Params...>());
            }};
}
template <class T, class Result, class Base, class... Params>
BroadcastOperation MakeOperation(const char* name, Result (Base::*operation)(Params...)) {
    return MakeOperation<T>(name, operation, static_cast<Result (*)(Params...)>(nullptr));
}
template <class T, class Result, class Base, class... Params>
BroadcastOperation MakeOperation(const char* name, Result (Base::*operation)(Params...) const) {
    return MakeOperation<T>(name, operation, static_cast<Result (*)(Params...)>(nullptr));
}
}  // namespace detail

#define BROADCAST_ITEM(operation) ::Zavel::detail::MakeOperation<Self>(#operation, &Self::operation),
#define BROADCAST(Class, ...)                                               \
    static std::vector<::Zavel::BroadcastOperation> BroadcastOperations() { \
        using Self = Class;                                                 \
        return {FOR_EACH(BROADCAST_ITEM, __VA_ARGS__)};                     \
    }

}  // namespace Zavel
