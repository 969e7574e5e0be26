// Takes a received stream apart. Nothing is built yet, so objects may stand in any order; the decoder then
// makes records of what is found here.
#pragma once

#include <cstdint>
#include <deque>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "net/wire/Format.h"
#include "net/wire/Wire.h"

// Raises FormatException.
[[noreturn]] void FailStream(const std::string& what);

// How deep objects may stand in one another.
inline constexpr int kMaxDepth = 32;

// One member's or element's value as the stream gave it.
struct WireValue {
    enum Kind : uint8_t { None, Int32, Int64, Single, Other, Text, Reference } kind = None;
    uint32_t length = 0;  // of the text
    union {
        int64_t number = 0;  // also the id of a reference
        float single;
        const char* text;
    };
};

// A class as the stream described it.
struct Layout {
    struct Member {
        std::string_view name;
        MemberType type = MemberType::Object;
        PrimitiveType primitive = PrimitiveType::None;
        const WireMember* target = nullptr;  // none: the record has no such member, and it is passed over
    };
    const WireClass* record = nullptr;  // none for the untyped list
    std::vector<Member> members;

    size_t IndexOf(std::string_view name) const {
        for (size_t i = 0; i < members.size(); ++i)
            if (members[i].name == name) return i;
        FailStream("a list without " + std::string(name));
    }
};

struct StreamObject {
    enum Shape : uint8_t { Missing, Object, Array, Text } shape = Missing;
    uint32_t firstValue = 0;
    uint32_t count = 0;
    const Layout* layout = nullptr;
};

// Raises FormatException for a stream that is not well-formed or too large, and DeserializeTypeException for
// a class that the protocol doesn't have. Texts stay in the bytes given.
class StreamReader {
public:
    explicit StreamReader(std::string_view bytes);

    int32_t RootId() const { return _rootId; }
    const StreamObject& Find(int64_t id) const;
    std::span<const WireValue> Values(const StreamObject& object) const {
        return {_values.data() + object.firstValue, object.count};
    }

private:
    template <class T>
    T Take();
    std::string_view TakeBytes(size_t count);
    std::string_view TakeText();
    RecordType TakeType();
    std::string_view TakeLibrary();
    WireValue TakeTextValue();
    WireValue TakePrimitive(PrimitiveType type);

    size_t AddObject(int32_t id, StreamObject::Shape shape, size_t count, const Layout* layout = nullptr);
    void NameObject(int32_t id, StreamObject object);
    int32_t ReadObject(RecordType type, int depth);
    const Layout& ReadLayout(RecordType type);
    void ReadTypeDetail(Layout::Member& member);
    void ReadMembers(int32_t id, const Layout& layout, int depth);
    void ReadArray(int32_t id, int depth);
    void ReadValue(RecordType type, size_t at, int depth);

    std::string_view _rest;
    const size_t _mostPlaces;  // for objects, and for values
    int32_t _rootId = 0;
    std::vector<std::pair<int32_t, std::string_view>> _libraries;
    std::deque<Layout> _layouts;
    std::vector<StreamObject> _objects;  // by id
    std::vector<WireValue> _values;
};
