// Pieces of the binary format, to write streams by hand: what the encoder should write, and what it never
// would.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

template <class T>
std::string Raw(T value) {
    return {reinterpret_cast<const char*>(&value), sizeof value};
}
inline std::string Bytes(std::initializer_list<int> values) {
    std::string bytes;
    for (int value : values) bytes += char(value);
    return bytes;
}
inline std::string Ints(std::initializer_list<int32_t> values) {
    std::string bytes;
    for (int32_t value : values) bytes += Raw(value);
    return bytes;
}
inline std::string Long(int64_t value) { return Raw(value); }
inline std::string Name(std::string_view text) {  // shorter than 128 bytes
    return char(text.size()) + std::string(text);
}
inline std::string Property(std::string_view name) { return "<" + std::string(name) + ">k__BackingField"; }

inline std::string Header(int32_t root) { return Bytes({0}) + Ints({root, -1, 1, 0}); }
inline std::string Library(
    int32_t id,
    std::string_view name = "Assembly-CSharp, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null") {
    return Bytes({12}) + Ints({id}) + Name(name);
}
inline std::string Text(int32_t id, std::string_view text) { return Bytes({6}) + Ints({id}) + Name(text); }
inline std::string Boxed(int32_t value) { return Bytes({8, 8}) + Ints({value}); }
inline std::string Refer(int32_t id) { return Bytes({9}) + Ints({id}); }
inline std::string Null() { return Bytes({10}); }
inline std::string End() { return Bytes({11}); }
inline std::string Array(int32_t id, int32_t length) { return Bytes({16}) + Ints({id, length}); }

// A class up to its members' types, which the caller writes next.
inline std::string Class(int32_t id, std::string_view name, std::initializer_list<std::string> members) {
    std::string bytes = Bytes({5}) + Ints({id}) + Name(name) + Ints({int32_t(members.size())});
    for (auto& member : members) bytes += Name(member);
    return bytes;
}
// A later object of a known class, up to its values.
inline std::string Again(int32_t id, int32_t like) { return Bytes({1}) + Ints({id, like}); }

inline constexpr std::string_view kList = "System.Collections.ArrayList";
// The first list of a stream.
inline std::string List(int32_t id, int32_t array, int32_t size) {
    return Bytes({4}) + Ints({id}) + Name(kList) + Ints({3}) + Name("_items") + Name("_size") +
           Name("_version") + Bytes({5, 0, 0, 8, 8}) + Refer(array) + Ints({size, size});
}
