// Writes streams of the binary format by hand, to check what the encoder writes and to give the decoder what it
// would never write.
#pragma once

#include <string>
#include <string_view>

class Hand {
public:
    Hand& Byte(int value) {
        _bytes += char(value);
        return *this;
    }
    Hand& Int(int32_t value) { return Put(value); }
    Hand& Long(int64_t value) { return Put(value); }
    Hand& Name(std::string_view text) {  // shorter than 128 bytes
        _bytes += char(text.size());
        _bytes += text;
        return *this;
    }

    Hand& Header(int32_t root) { return Byte(0).Int(root).Int(-1).Int(1).Int(0); }
    Hand& Library(int32_t id, std::string_view name = "Assembly-CSharp, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null") {
        return Byte(12).Int(id).Name(name);
    }
    Hand& Text(int32_t id, std::string_view text) { return Byte(6).Int(id).Name(text); }
    Hand& Refer(int32_t id) { return Byte(9).Int(id); }
    Hand& Null() { return Byte(10); }
    Hand& End() { return Byte(11); }
    // A class record up to its type bytes, which the caller writes next.
    Hand& Class(int32_t id, std::string_view name, std::initializer_list<std::string_view> members) {
        Byte(5).Int(id).Name(name).Int(int32_t(members.size()));
        for (auto member : members) Name(member);
        return *this;
    }
    // The first list of a stream, and later ones.
    Hand& List(int32_t id, int32_t array, int32_t size) {
        Byte(4).Int(id).Name("System.Collections.ArrayList").Int(3).Name("_items").Name("_size").Name("_version");
        return Byte(5).Byte(0).Byte(0).Byte(8).Byte(8).Refer(array).Int(size).Int(size);
    }
    Hand& Again(int32_t id, int32_t like) { return Byte(1).Int(id).Int(like); }
    Hand& Array(int32_t id, int32_t length) { return Byte(16).Int(id).Int(length); }

    operator const std::string&() const { return _bytes; }

private:
    template <class T>
    Hand& Put(T value) {
        _bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
        return *this;
    }
    std::string _bytes;
};
