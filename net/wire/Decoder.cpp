/*
 * Turns a received stream into records. StreamReader parses the bytes into objects found by id,
 * and Builder then starts at the root and follows references, creating each record and filling its
 * members by their wire type. Three things bound the work: the caller's limits on content, text
 * and list sizes, a nesting depth, and a budget of bytes that every step draws on. Whatever breaks
 * a rule ends in FailStream, while absent values and unknown members are tolerated.
 */
#include "net/wire/Serialization.h"
#include "net/wire/StreamReader.h"

namespace Zavel::Runtime::Serializations {
namespace {

// References let a small stream stand for any number of records, so what is built is measured against what
// arrived. Honest answers come to less than ten times their stream.
constexpr size_t kFreeBytes = 64 << 10;
// A stream of 1000 bytes may build 65536 + 32000 = 97536 bytes.
constexpr size_t kMaxGrowth = 32;
// The cap takes over once a stream reaches 1046528 bytes, where the sum above comes to exactly 32
// MiB.
constexpr size_t kMaxBuiltBytes = 32 << 20;

// Makes the records. What several members share is built for each of them.
class Builder {
public:
    // Stream and limits are kept by reference and must outlive the builder.
    Builder(const StreamReader& stream, size_t streamBytes, const WireLimits& limits)
        : _stream(stream),
          _limits(limits),
          _left(std::min(kFreeBytes + streamBytes * kMaxGrowth, kMaxBuiltBytes)) {}

    // Lists have a layout too, but one without a record, so both tests are needed. Members that
    // the stream does not mention stay as the WireObject constructor left them.
    WireObject Build(int64_t id, int depth) {
        const StreamObject& object = _stream.Find(id);
        if (!object.layout || !object.layout->record) FailStream("a record was expected");
        WireObject record(*object.layout->record);
        Fill(object, record.Data(), depth);
        return record;
    }

private:
    // Compares before subtracting, because _left is unsigned and would wrap round to a huge
    // budget.
    void Charge(size_t bytes) {
        if (bytes > _left) FailStream("too much to build");
        _left -= bytes;
    }

    void Fill(const StreamObject& object, void* record, int depth) {
        // A record may refer to itself, directly or through others. This check ends such a
        // recursion before the stack does.
        if (depth > kMaxDepth) FailStream("records nested too deep");
        // Counts the stream's values as well as the record, so members that are passed over also
        // cost budget.
        Charge(object.layout->record->size + object.count * sizeof(WireValue));
        const WireValue* value = _stream.Values(object).data();
        for (auto& member : object.layout->members) {
            // A member of the stream without a counterpart in our record has no target and is
            // skipped.
            if (member.target)
                Set(*member.target, static_cast<char*>(record) + member.target->offset, *value, depth);
            // Advances for skipped members too, since values and layout members run in parallel.
            ++value;
        }
    }

    // The place must already hold a constructed T of exactly this type, as the cast is not
    // checked.
    template <class T, class From>
    static void Assign(void* place, From&& value) {
        *static_cast<T*>(place) = T(std::forward<From>(value));
    }

    // Kinds must match exactly, so an Int64 value for an Int32 member fails instead of being cut
    // short.
    static const WireValue& Expect(WireValue::Kind kind, const WireMember& member, const WireValue& value) {
        if (value.kind != kind) FailStream(std::string(member.ShortName()) + " has a value of another type");
        return value;
    }

    // Numbers are handled before the test for None, so a missing number is an error, while a
    // missing text, record or list leaves the member untouched.
    void Set(const WireMember& member, void* place, const WireValue& value, int depth) {
        const WireType& type = *member.type;
        switch (type.kind) {
            case WireKind::Int32:
                return Assign<int32_t>(place, Expect(WireValue::Int32, member, value).number);
            case WireKind::Int64:
                return Assign<int64_t>(place, Expect(WireValue::Int64, member, value).number);
            case WireKind::Single:
                return Assign<float>(place, Expect(WireValue::Single, member, value).single);
            default:
                break;
        }
        if (value.kind == WireValue::None) return;  // the rest may be absent
        switch (type.kind) {
            case WireKind::Text:
                return Assign<std::string>(place, TextOf(value));
            case WireKind::OptionalText:
                return Assign<std::optional<std::string>>(place, TextOf(value));
            case WireKind::Object:
                return Assign<WireObject>(
                    place, Build(Expect(WireValue::Reference, member, value).number, depth + 1));
            case WireKind::Record: {
                const StreamObject& object = _stream.Find(Expect(WireValue::Reference, member, value).number);
                if (!IsA(object, type))
                    FailStream(std::string(member.ShortName()) + " has a record of another class");
                // The record is appended inside the member and filled in place, one level deeper.
                return Fill(object, type.append(place), depth + 1);
            }
            default:
                return SetList(type, place, value, depth);
        }
    }

    // Compares the addresses of the class descriptions, so it relies on there being a single
    // WireClass for each record type.
    static bool IsA(const StreamObject& object, const WireType& type) {
        return object.layout && object.layout->record == &type.record();
    }

    // Takes a text given directly or through a reference. The result is only a view, which Assign
    // copies into the member. The length is charged on each call, so one long text referred to a
    // thousand times costs a thousand times its length.
    std::string_view TextOf(const WireValue& value) {
        const WireValue* text = &value;
        if (value.kind == WireValue::Reference) {
            const StreamObject& object = _stream.Find(value.number);
            if (object.shape == StreamObject::Text) text = _stream.Values(object).data();
        }
        if (text->kind != WireValue::Text) FailStream("a text was expected");
        if (text->length > _limits.text) FailStream("a text of " + std::to_string(text->length) + " bytes");
        Charge(text->length);
        return {text->text, text->length};
    }

    // Elements of other types than the list's are passed over.
    void SetList(const WireType& type, void* list, const WireValue& value, int depth) {
        for (const WireValue& element : Elements(value)) {
            if (type.kind == WireKind::Int32List) {
                if (element.kind == WireValue::Int32)
                    *static_cast<int32_t*>(type.append(list)) = int32_t(element.number);
            } else if (type.kind == WireKind::Int64List) {
                if (element.kind == WireValue::Int64)
                    *static_cast<int64_t*>(type.append(list)) = element.number;
            } else if (type.kind == WireKind::ObjectList) {
                // Appends before looking at the element, so one that is no reference still keeps
                // its place. The number lists drop such elements instead: 5, none, 7 becomes 5, 7.
                void* place = type.append(list);
                if (element.kind == WireValue::Reference)
                    *static_cast<WireObject*>(place) = Build(element.number, depth + 1);
            } else if (element.kind == WireValue::Reference) {
                const StreamObject& object = _stream.Find(element.number);
                // In a list a record of another class is passed over, whereas a single record
                // member fails on it.
                if (IsA(object, type)) Fill(object, type.append(list), depth + 1);
            }
        }
    }

    // A list arrives as an object whose _items refers to an array and whose _size tells how much
    // of it is in use. An array of 8 with a size of 5 yields the first 5 elements.
    std::span<const WireValue> Elements(const WireValue& value) {
        // Only the number of a reference is an id. A plain Int32 of 7 must not select object 7.
        const StreamObject& list = _stream.Find(value.kind == WireValue::Reference ? value.number : 0);
        if (!list.layout || list.layout->record) FailStream("a list was expected");
        std::span<const WireValue> members = _stream.Values(list);
        const WireValue& items = members[list.layout->IndexOf("_items")];
        const WireValue& size = members[list.layout->IndexOf("_size")];
        const StreamObject& array = _stream.Find(items.kind == WireValue::Reference ? items.number : 0);
        if (array.shape != StreamObject::Array || size.kind != WireValue::Int32)
            FailStream("a list without an array");
        // Has to precede the conversion to size_t, the charge and first(), which all need a size
        // from 0 to the array's length.
        if (size.number < 0 || size.number > array.count) FailStream("a list longer than its array");
        if (size_t(size.number) > _limits.list)
            FailStream("a list of " + std::to_string(size.number) + " elements");
        Charge(size.number * sizeof(WireValue));
        return _stream.Values(array).first(size.number);
    }

    const StreamReader& _stream;
    const WireLimits& _limits;
    size_t _left;  // bytes that may yet be built
};

}  // namespace

// The size is checked before any parsing. Texts are copied into the records, so the result does
// not depend on the input or the reader afterwards.
WireObject Serialization::Deserialize(std::string_view input, const WireLimits& limits) {
    if (input.size() > limits.content) FailStream(std::to_string(input.size()) + " bytes");
    StreamReader stream(input);
    return Builder(stream, input.size(), limits).Build(stream.RootId(), 0);
}

}  // namespace Zavel::Runtime::Serializations
