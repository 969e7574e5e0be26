// How a protocol record names itself and its members, once. From the declaration follow encoding, decoding,
// printing and the test of the whole set.
//
//     struct ZVR_TalkUnlockUser {
//         int64_t _UserId = 0;
//         int32_t _ServerId = 0;
//         WIRE(ZVR_TalkUnlockUser, property(_UserId), property(_ServerId))
//     };
//
// The names travel, and so does their order in WIRE. A family's source file lists its records with
// WIRE_RECORDS; the decoder builds no others. Members are int32_t, int64_t, float, std::string, lists of
// records or integers (std::vector), WireObject for a record of any class, and std::optional of text or of a
// record where being absent has a meaning of its own.
#pragma once

#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/ForEach.h"

struct WireClass;

// The elements of a list member, or the record of an optional one.
struct WireItems {
    const void* first;
    size_t count;
};

enum class WireKind : uint8_t {
    Int32,
    Int64,
    Single,
    Text,
    OptionalText,
    Record,
    Object,
    Int32List,
    Int64List,
    RecordList,
    ObjectList,
};

struct WireType {
    WireKind kind;
    // For lists and optional records:
    WireItems (*items)(const void* member) = nullptr;
    void* (*append)(void* member) = nullptr;  // gives the place of the new element
    const WireClass& (*record)() = nullptr;
};

struct WireMember {
    std::string_view name;  // as it travels
    const WireType* type;
    size_t offset;

    std::string_view ShortName() const;  // as it is declared
};

struct WireClass {
    std::string_view name;
    std::span<const WireMember> members;
    size_t size;
    void* (*make)();
    void (*destroy)(void* record);

    // By the name under which it travels; none when the record has no such member.
    const WireMember* Member(std::string_view wireName) const;

    // None when the protocol has no record of that name.
    static const WireClass* Find(std::string_view name);
    static std::vector<const WireClass*> All();
};

template <class T>
concept WireRecord = requires {
    T::Wire();
};

// One record of any class, or none. Copies share the record.
class WireObject {
public:
    WireObject() = default;
    template <WireRecord T>
    WireObject(T record) : _class(&T::Wire()), _record(std::make_shared<T>(std::move(record))) {}
    // A new record of that class, with its defaults.
    explicit WireObject(const WireClass& record) : _class(&record), _record(record.make(), record.destroy) {}

    explicit operator bool() const { return _class != nullptr; }
    const WireClass* Class() const { return _class; }
    void* Data() const { return _record.get(); }

    // None when it holds a record of another class, or nothing.
    template <WireRecord T>
    std::shared_ptr<T> As() const {
        return _class == &T::Wire() ? std::static_pointer_cast<T>(_record) : nullptr;
    }

    // For logs: "ZVItemList {_ItemId: 101, _Quantity: 5}"; keys and passwords are hidden.
    std::string ToText() const;

private:
    const WireClass* _class = nullptr;
    std::shared_ptr<void> _record;
};

// ---------------------------------------------------------------- what a member may hold

template <class T>
inline constexpr WireType wireType = T::ThisTypeCannotTravel;
template <>
inline constexpr WireType wireType<int32_t> = {WireKind::Int32};
template <>
inline constexpr WireType wireType<int64_t> = {WireKind::Int64};
template <>
inline constexpr WireType wireType<float> = {WireKind::Single};
template <>
inline constexpr WireType wireType<std::string> = {WireKind::Text};
template <>
inline constexpr WireType wireType<std::optional<std::string>> = {WireKind::OptionalText};
template <>
inline constexpr WireType wireType<WireObject> = {WireKind::Object};

template <WireRecord T>
inline constexpr WireType wireType<std::optional<T>> = {
    WireKind::Record,
    [](const void* member) {
        auto& record = *static_cast<const std::optional<T>*>(member);
        return WireItems{record ? &*record : nullptr, record ? 1u : 0u};
    },
    [](void* member) -> void* { return &static_cast<std::optional<T>*>(member)->emplace(); }, &T::Wire};

template <class T>
constexpr WireType WireListOf(WireKind kind, const WireClass& (*record)() = nullptr) {
    return {kind,
            [](const void* member) {
                auto& list = *static_cast<const std::vector<T>*>(member);
                return WireItems{list.data(), list.size()};
            },
            [](void* member) -> void* { return &static_cast<std::vector<T>*>(member)->emplace_back(); },
            record};
}
template <>
inline constexpr WireType wireType<std::vector<int32_t>> = WireListOf<int32_t>(WireKind::Int32List);
template <>
inline constexpr WireType wireType<std::vector<int64_t>> = WireListOf<int64_t>(WireKind::Int64List);
template <>
inline constexpr WireType wireType<std::vector<WireObject>> = WireListOf<WireObject>(WireKind::ObjectList);
template <WireRecord T>
inline constexpr WireType wireType<std::vector<T>> = WireListOf<T>(WireKind::RecordList, &T::Wire);

// ---------------------------------------------------------------- the declarations

#define WIRE(Record, ...) WIRE_DECLARE(Record, FOR_EACH(WIRE_ITEM, __VA_ARGS__))
#define WIRE_DECLARE(Record, ...)                                                   \
    static const WireClass& Wire();                                                 \
    template <class Self = Record>                                                  \
    static std::span<const WireMember> WireMembers() {                              \
        static constexpr std::initializer_list<WireMember> members = {__VA_ARGS__}; \
        return {members.begin(), members.size()};                                   \
    }

#define WIRE_ITEM(item) WIRE_##item
#define WIRE_MEMBER(name, member) WireMember{name, &wireType<decltype(Self::member)>, offsetof(Self, member)},

// The two kinds of members differ only in the name under which they travel.
#define WIRE_plain(member) WIRE_MEMBER(#member, member)
#define WIRE_property(member) WIRE_MEMBER("<" #member ">k__BackingField", member)
#define WIRE_inherited(Base, member) WIRE_MEMBER(#Base "+<" #member ">k__BackingField", member)
// _Name1 to _Name5.
#define WIRE_five(member)                                                                               \
    WIRE_property(member##1) WIRE_property(member##2) WIRE_property(member##3) WIRE_property(member##4) \
        WIRE_property(member##5)
#define WIRE_fivePlain(member)                                                              \
    WIRE_plain(member##1) WIRE_plain(member##2) WIRE_plain(member##3) WIRE_plain(member##4) \
        WIRE_plain(member##5)

// Records without members.
#define WIRE_EMPTY(...) FOR_EACH(WIRE_EMPTY_RECORD, __VA_ARGS__)
#define WIRE_EMPTY_RECORD(Record) \
    struct Record {               \
        WIRE_DECLARE(Record)      \
    };

bool RegisterWireClasses(std::initializer_list<const WireClass*> classes);

#define WIRE_RECORDS(...)              \
    FOR_EACH(WIRE_DEFINE, __VA_ARGS__) \
    [[maybe_unused]] static const bool registered = RegisterWireClasses({FOR_EACH(WIRE_LISTED, __VA_ARGS__)});
#define WIRE_DEFINE(Record)                                                                         \
    const WireClass& Record::Wire() {                                                               \
        static const WireClass instance{#Record, WireMembers(), sizeof(Record),                     \
                                        []() -> void* { return new Record; },                       \
                                        [](void* record) { delete static_cast<Record*>(record); }}; \
        return instance;                                                                            \
    }
#define WIRE_LISTED(Record) &Record::Wire(),
