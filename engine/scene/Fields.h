// How a component names its fields and operations, once. From the declaration follow: authored values read
// from screen files, references bound by name, controls bound to operations, and clones (which copy exactly
// the named fields, with references into the cloned tree pointing at the copies).
//
//     class BlockListPop : public UIPopBase {
//         PANEL(BlockListPop, UIPopBase, field(_titleText), field(_closeButton), action(Close))
//
//     COMPONENTS(BlockListPop)  // at the end of the source file
//
// Plain data inside a field is declared with RECORD, the texts of an enumeration with ENUM_NAMES.
#pragma once

#include <array>
#include <concepts>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/ForEach.h"
#include "engine/core/Maths.h"
#include "engine/core/Object.h"
#include "engine/core/Value.h"

class Component;
class SceneObject;

// The copies that a clone made, by their originals.
using CloneMap = std::unordered_map<const Object*, Object*>;

struct Action;
struct Field;
struct FieldType {
    void (*copy)(const void* from, void* to, const CloneMap& copies);
    void (*parse)(void* to, std::string_view text) = nullptr;  // values; raises FormatException
    bool (*refer)(void* to,
                  SceneObject& object) = nullptr;       // references; false: the object has no such component
    bool (*unset)(const void* at) = nullptr;            // references: none stands there
    void* (*item)(void* list, size_t index) = nullptr;  // lists: an element; the list grows to hold it
    size_t (*count)(const void* list) = nullptr;
    const FieldType* element = nullptr;
    std::span<const Field> record = {};
    // Events: calls the action each time, with `fixed` arguments or else with those of the event.
    void (*connect)(void* event, Component& target, const Action& action, const ValueList& fixed) = nullptr;
    std::span<const std::type_index> gives = {};  // the arguments of the event
    std::string (*name)() = nullptr;  // of the C++ type, or of what a reference refers to; for messages
};

struct Field {
    const char* name;
    const FieldType* type;
    void* (*at)(void* self);  // self: the Component, or the record
    bool optional = false;    // a screen may leave the reference unbound
    const char* label = "";   // of an enumeration: what it decides, for those who write screens
};

struct Action {
    const char* name;
    // Arguments of the event that the action is bound to; an action may take the first few or none.
    void (*call)(Component& self, const ValueList& arguments);
    std::span<const std::type_index> takes;
    // Reads the value of one parameter from text.
    Value (*parse)(size_t parameter, std::string_view text);
};

enum Hooks : uint8_t { kHookUpdate = 1, kHookLateUpdate = 2, kHookFixedUpdate = 4 };

struct ComponentType {
    const char* name;
    const ComponentType* base;
    std::vector<Field> fields;
    std::vector<Action> actions;
    Component* (*make)();  // none for an abstract class
    uint8_t hooks;

    // Looks through the bases too; none when there is no such name.
    const Field* FindField(std::string_view name) const;
    const Action* FindAction(std::string_view name) const;
    // By class name; none when no class of that name is declared.
    static const ComponentType* Find(std::string_view name);
    static std::vector<const ComponentType*> All();
};

// ---------------------------------------------------------------- what a field may hold

// Reads a value of T from text. Specialise it for values of your own.
template <class T>
struct FieldText;

#define FIELD_TEXT(type)                          \
    template <>                                   \
    struct FieldText<type> {                      \
        static type Parse(std::string_view text); \
    }
FIELD_TEXT(bool);  // true, false
FIELD_TEXT(int);
FIELD_TEXT(int64_t);
FIELD_TEXT(float);
FIELD_TEXT(std::string);
FIELD_TEXT(Color);  // #RGB, #RGBA, #RRGGBB, #RRGGBBAA, or a name as on web pages
FIELD_TEXT(Vec2);   // 1,2
FIELD_TEXT(Vec3);
FIELD_TEXT(Rect);  // x,y,width,height
#undef FIELD_TEXT

// Pictures, sounds and other assets are named by their content key.
std::shared_ptr<void> FieldAsset(std::string_view key, const std::type_info& kind);
template <class T>
struct FieldText<std::shared_ptr<T>> {
    static std::shared_ptr<T> Parse(std::string_view key) {
        return std::static_pointer_cast<T>(FieldAsset(key, typeid(T)));
    }
};

// ENUM_NAMES(Align, Left, Center, Right) lets screen files say "align=center".
int ParseEnumName(std::string_view names, std::string_view text);
#define ENUM_NAMES(type, ...)                                 \
    template <>                                               \
    struct FieldText<type> {                                  \
        static type Parse(std::string_view text) {            \
            using enum type;                                  \
            static constexpr type values[] = {__VA_ARGS__};   \
            return values[ParseEnumName(#__VA_ARGS__, text)]; \
        }                                                     \
    }

template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {
    using Target = T;
};
template <class T>
struct IsList : std::false_type {};
template <class T>
struct IsList<std::vector<T>> : std::true_type {};
// Objects that an event passes reach the action as references.
template <class T>
using PassedAs =
    std::conditional_t<std::derived_from<std::decay_t<T>, Object>, Ref<std::decay_t<T>>, std::decay_t<T>>;
template <class T>
struct IsEvent : std::false_type {};
template <class... Args>
struct IsEvent<Event<Args...>> : std::true_type {
    inline static const std::array<std::type_index, sizeof...(Args)> types = {typeid(PassedAs<Args>)...};
    static void Connect(void* event, Component& target, const Action& action, const ValueList& fixed) {
        static_cast<Event<Args...>*>(event)->Add(
            [target = Ref<Component>(&target), call = action.call, fixed](const Args&... args) {
                if (target) call(*target, fixed.empty() ? ValueList{Value(PassedAs<Args>(args))...} : fixed);
            });
    }
};
template <class T>
concept FieldRecord = requires {
    T::RecordFields();
};
template <class T>
concept HasFieldText = requires(std::string_view text) {
    FieldText<T>::Parse(text);
};

Component* FindComponent(SceneObject& object, bool (*is)(Component&));

template <class T>
const FieldType& FieldTypeOf();

namespace detail {

template <class T>
void CopyField(const T& from, T& to, const CloneMap& copies) {
    if constexpr (IsRef<T>::value) {
        auto it = from ? copies.find(from.Get()) : copies.end();
        to = it == copies.end() ? from : T(static_cast<typename IsRef<T>::Target*>(it->second));
    } else if constexpr (IsList<T>::value) {
        to.resize(from.size());
        for (size_t i = 0; i < from.size(); ++i) CopyField(from[i], to[i], copies);
    } else if constexpr (FieldRecord<T>) {
        to = from;
        for (const Field& field : T::RecordFields())
            field.type->copy(field.at(const_cast<T*>(&from)), field.at(&to), copies);
    } else if constexpr (!IsEvent<T>::value) {  // who hears the original does not hear its copy
        to = from;
    }
}

template <class T>
bool ReferTo(void* to, SceneObject& object) {
    auto& ref = *static_cast<Ref<T>*>(to);
    if constexpr (std::same_as<T, SceneObject>) {
        ref = &object;
    } else {
        auto* found = FindComponent(object, [](Component& c) { return dynamic_cast<T*>(&c) != nullptr; });
        ref = dynamic_cast<T*>(found);
    }
    return bool(ref);
}

template <class Self, class Result, class Base, class... Params, size_t... I>
void CallAction(Self& self, Result (Base::*action)(Params...), const ValueList& args,
                std::index_sequence<I...>) {
    if (args.size() < sizeof...(Params)) throw ArgumentException("the control gives too few arguments");
    (self.*action)(args[I].template As<std::decay_t<Params>>()...);
}
template <class Self, class Result, class Base, class... Params>
void CallAction(Self& self, Result (Base::*action)(Params...), const ValueList& args) {
    CallAction(self, action, args, std::index_sequence_for<Params...>());
}

template <class T>
Value ParseValue(std::string_view text) {
    if constexpr (HasFieldText<T>)
        return FieldText<T>::Parse(text);
    else
        throw FormatException("no " + TypeName<T>() + " can be written in a text");
}
template <class Result, class Base, class... Params>
Action MakeAction(const char* name, void (*call)(Component&, const ValueList&), Result (Base::*)(Params...)) {
    static const std::array<std::type_index, sizeof...(Params)> takes = {typeid(std::decay_t<Params>)...};
    return {name, call, takes, [](size_t parameter, std::string_view text) {
                static constexpr std::array<Value (*)(std::string_view), sizeof...(Params)> parsers = {
                    &ParseValue<std::decay_t<Params>>...};
                return parsers[parameter](text);
            }};
}

}  // namespace detail

template <class T>
const FieldType& FieldTypeOf() {
    static const FieldType type = [] {
        FieldType t;
        t.copy = [](const void* from, void* to, const CloneMap& copies) {
            ::detail::CopyField(*static_cast<const T*>(from), *static_cast<T*>(to), copies);
        };
        t.name = &TypeName<T>;
        if constexpr (IsRef<T>::value) {
            t.name = &TypeName<typename IsRef<T>::Target>;
            t.refer = &::detail::ReferTo<typename IsRef<T>::Target>;
            t.unset = [](const void* at) { return !*static_cast<const T*>(at); };
        } else if constexpr (IsEvent<T>::value) {
            t.connect = &IsEvent<T>::Connect;
            t.gives = IsEvent<T>::types;
        } else if constexpr (IsList<T>::value) {
            t.item = [](void* list, size_t index) -> void* {
                auto& items = *static_cast<T*>(list);
                if (items.size() <= index) items.resize(index + 1);
                return &items[index];
            };
            t.count = [](const void* list) { return static_cast<const T*>(list)->size(); };
            t.element = &FieldTypeOf<typename T::value_type>();
        } else if constexpr (FieldRecord<T>) {
            t.record = T::RecordFields();
        } else if constexpr (HasFieldText<T>) {
            t.parse = [](void* to, std::string_view text) {
                *static_cast<T*>(to) = FieldText<T>::Parse(text);
            };
        }
        return t;
    }();
    return type;
}

// ---------------------------------------------------------------- the declarations

bool RegisterComponentType(const char* name, const ComponentType& (*type)());

template <class T>
uint8_t HooksOf() {
    struct Probe : T {
        static uint8_t Find() {
            using None = void (Component::*)();
            return (std::same_as<decltype(&Probe::OnUpdate), None> ? 0 : kHookUpdate) |
                   (std::same_as<decltype(&Probe::OnLateUpdate), None> ? 0 : kHookLateUpdate) |
                   (std::same_as<decltype(&Probe::OnFixedUpdate), None> ? 0 : kHookFixedUpdate);
        }
    };
    return Probe::Find();
}

template <class T>
Component* (*MakerOf())() {
    if constexpr (!std::is_default_constructible_v<T>)  // abstract, or a base for others
        return nullptr;
    else
        return [] { return static_cast<Component*>(new T); };
}

#define COMPONENT_ITEM(item) DECLARE_##item
#define DECLARE_field(member) DECLARE_FIELD(member, false, "")
// A reference that not every screen of the class has.
#define DECLARE_optional(member) DECLARE_FIELD(member, true, "")
// An enumeration that a draft of the screen explains: EnumAttirbute(movementType, "what happens at its
// edges")
#define DECLARE_EnumAttirbute(member, name)                \
    static_assert(std::is_enum_v<decltype(Self::member)>); \
    DECLARE_FIELD(member, false, name)
#define DECLARE_FIELD(member, isOptional, label)                                                         \
    type.fields.push_back(                                                                               \
        {#member, &FieldTypeOf<decltype(Self::member)>(),                                                \
         [](void* self) -> void* { return &static_cast<Self*>(static_cast<Component*>(self))->member; }, \
         isOptional, label});
#define DECLARE_action(operation)                                                   \
    type.actions.push_back(::detail::MakeAction(                                    \
        #operation,                                                                 \
        [](Component& self, const ValueList& args) {                                \
            ::detail::CallAction(static_cast<Self&>(self), &Self::operation, args); \
        },                                                                          \
        &Self::operation));

#define COMPONENT(Class, BaseClass, ...)                                                                \
public:                                                                                                 \
    using Super = BaseClass;                                                                            \
    static const ComponentType& StaticType() { return NotAmongCOMPONENTS(); }                           \
    static bool Declare() { return RegisterComponentType(#Class, &StaticType); }                        \
    const ComponentType& Type() const override { return StaticType(); }                                 \
                                                                                                        \
private:                                                                                                \
    static const ComponentType& NotAmongCOMPONENTS();                                                   \
    template <class Self>                                                                               \
    static ComponentType DescribeComponent() {                                                          \
        ComponentType type{#Class, &BaseClass::StaticType(), {}, {}, MakerOf<Self>(), HooksOf<Self>()}; \
        FOR_EACH(COMPONENT_ITEM, __VA_ARGS__)                                                           \
        return type;                                                                                    \
    }

// In the source file: describes these classes there, once. The linker names NotAmongCOMPONENTS when one was
// forgotten.
#define COMPONENTS(...)                     \
    FOR_EACH(COMPONENT_DEFINE, __VA_ARGS__) \
    [[maybe_unused]] static const bool componentsDeclared[] = {FOR_EACH(COMPONENT_DECLARE, __VA_ARGS__)};
#define COMPONENT_DEFINE(Class)                                           \
    const ComponentType& Class::NotAmongCOMPONENTS() {                    \
        static const ComponentType instance = DescribeComponent<Class>(); \
        return instance;                                                  \
    }
#define COMPONENT_DECLARE(Class) Class::Declare(),

#define LOCAL_COMPONENT(Class, BaseClass, ...)                                                 \
public:                                                                                        \
    using Super = BaseClass;                                                                   \
    static const ComponentType& StaticType() {                                                 \
        static const ComponentType instance = [] {                                             \
            using Self [[maybe_unused]] = Class;                                               \
            ComponentType type{                                                                \
                #Class, &BaseClass::StaticType(), {}, {}, MakerOf<Class>(), HooksOf<Class>()}; \
            FOR_EACH(COMPONENT_ITEM, __VA_ARGS__)                                              \
            return type;                                                                       \
        }();                                                                                   \
        return instance;                                                                       \
    }                                                                                          \
    const ComponentType& Type() const override { return StaticType(); }                        \
                                                                                               \
private:                                                                                       \
    inline static const bool _declared = RegisterComponentType(#Class, &StaticType);
#define PANEL COMPONENT

#define RECORD_ITEM(item) RECORD_##item
#define RECORD_field(member)                          \
    {#member, &FieldTypeOf<decltype(Self::member)>(), \
     [](void* self) -> void* { return &static_cast<Self*>(self)->member; }},
#define RECORD(Class, ...)                                                  \
    static std::span<const Field> RecordFields() {                          \
        using Self = Class;                                                 \
        static const Field fields[] = {FOR_EACH(RECORD_ITEM, __VA_ARGS__)}; \
        return fields;                                                      \
    }
