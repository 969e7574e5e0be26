// Something that several others want to hear of. A handler is an object and one of its operations and is
// removed by naming both again; added twice it runs twice. Handlers may add and remove while the event is
// raised: that counts from the next time on. A handler whose object has been destroyed is passed over.
#pragma once

#include <array>
#include <cstddef>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/Object.h"

template <class... Args>
class Event {
public:
    // Operations may return anything, also a task that is left to itself; they may take fewer arguments.
    template <class T, class Base, class Result, class... Params>
    void Add(T* owner, Result (Base::*operation)(Params...)) {
        Append({owner, Bytes(operation), [owner, operation](const Args&... args) {
                    CallWith<Params...>(owner, operation, args...);
                }, AliveTest(owner)});
    }
    template <class T, class Base, class Result, class... Params>
    void Remove(T* owner, Result (Base::*operation)(Params...)) { RemoveFirst(owner, Bytes(operation)); }

    // A function of no object; removed by the tag it was added with.
    void Add(std::function<void(const Args&...)> function, const void* tag = nullptr) {
        Append({tag, {}, std::move(function), {}});
    }
    void Remove(const void* tag) { RemoveFirst(tag, {}); }

    void Clear() { _handlers.reset(); }
    bool Empty() const { return !_handlers || _handlers->empty(); }
    void Raise(const Args&... args) const {
        auto snapshot = _handlers;
        if (!snapshot) return;
        for (const Handler& handler : *snapshot)
            if (!handler.alive || handler.alive()) handler.call(args...);
    }
    void operator()(const Args&... args) const { Raise(args...); }

private:
    using Identity = std::array<std::byte, 16>;
    struct Handler {
        const void* owner;
        Identity operation;
        std::function<void(const Args&...)> call;
        std::function<bool()> alive;
    };
    using Handlers = std::vector<Handler>;

    template <class... Params, class T, class Operation>
    static void CallWith(T* owner, Operation operation, const Args&... args) {
        if constexpr (sizeof...(Params) == sizeof...(Args)) {
            (owner->*operation)(args...);
        } else {
            static_assert(sizeof...(Params) == 0, "take all arguments of the event or none");
            (owner->*operation)();
        }
    }
    template <class T>
    static std::function<bool()> AliveTest(T* owner) {
        if constexpr (std::derived_from<T, Object>)
            return [ref = Ref<T>(owner)] { return bool(ref); };
        else
            return {};
    }
    template <class Operation>
    static Identity Bytes(Operation operation) {
        static_assert(sizeof operation <= sizeof(Identity));
        Identity bytes{};
        std::memcpy(bytes.data(), &operation, sizeof operation);
        return bytes;
    }
    void Append(Handler handler) {
        auto next = _handlers ? std::make_shared<Handlers>(*_handlers) : std::make_shared<Handlers>();
        std::erase_if(*next, [](const Handler& other) { return other.alive && !other.alive(); });
        next->push_back(std::move(handler));
        _handlers = std::move(next);
    }
    void RemoveFirst(const void* owner, const Identity& operation) {
        if (!_handlers) return;
        for (size_t i = 0; i < _handlers->size(); ++i) {
            if ((*_handlers)[i].owner != owner || (*_handlers)[i].operation != operation) continue;
            auto next = std::make_shared<Handlers>(*_handlers);
            next->erase(next->begin() + i);
            _handlers = std::move(next);
            return;
        }
    }
    std::shared_ptr<const Handlers> _handlers;
};
