#include "net/wire/Serialization.h"
#include "net/wire/StreamReader.h"

namespace Zavel::Runtime::Serializations {
namespace {

// A roster of 5,000 monsters takes 3 MB.
constexpr size_t kMaxBuiltBytes = 32 << 20;

// Makes the records. What several members share is built for each, within a limit for the whole.
class Builder {
public:
    explicit Builder(const StreamReader& stream) : _stream(stream) {}

    WireObject Build(int64_t id, int depth) {
        const StreamObject& object = _stream.Find(id);
        if (!object.layout || !object.layout->record) FailStream("a record was expected");
        WireObject record(*object.layout->record);
        Fill(object, record.Data(), depth);
        return record;
    }

private:
    void Charge(size_t bytes) {
        if (bytes > kMaxBuiltBytes - _built) FailStream("too much to build");
        _built += bytes;
    }

    void Fill(const StreamObject& object, void* record, int depth) {
        if (depth > kMaxDepth) FailStream("records nested too deep");
        Charge(object.layout->record->size + object.count * sizeof(WireValue));
        const WireValue* value = _stream.Values(object).data();
        for (auto& member : object.layout->members) {
            if (member.target)
                Set(*member.target, static_cast<char*>(record) + member.target->offset, *value, depth);
            ++value;
        }
    }

    void Set(const WireMember& member, void* place, const WireValue& value, int depth) {
        const WireType& type = *member.type;
        if (type.IsList()) return SetList(type, place, value, depth);
        auto expect = [&](WireValue::Kind kind) {
            if (value.kind != kind)
                FailStream(std::string(member.ShortName()) + " has a value of another type");
        };
        switch (type.kind) {
            case WireKind::Int32:
                expect(WireValue::Int32);
                *static_cast<int32_t*>(place) = int32_t(value.number);
                return;
            case WireKind::Int64:
                expect(WireValue::Int64);
                *static_cast<int64_t*>(place) = value.number;
                return;
            case WireKind::Single:
                expect(WireValue::Single);
                *static_cast<float*>(place) = value.single;
                return;
            default:
                break;
        }
        if (value.kind == WireValue::None) return;
        switch (type.kind) {
            case WireKind::Text:
                *static_cast<std::string*>(place) = TextOf(value);
                return;
            case WireKind::OptionalText:
                *static_cast<std::optional<std::string>*>(place) = TextOf(value);
                return;
            default:
                break;
        }
        expect(WireValue::Reference);
        if (type.kind == WireKind::Object) {
            *static_cast<WireObject*>(place) = Build(value.number, depth + 1);
        } else if (const StreamObject& object = _stream.Find(value.number); IsA(object, type)) {
            Fill(object, type.append(place), depth + 1);
        } else {
            FailStream(std::string(member.ShortName()) + " has a record of another class");
        }
    }

    static bool IsA(const StreamObject& object, const WireType& type) {
        return object.layout && object.layout->record == &type.record();
    }

    std::string_view TextOf(const WireValue& value) {
        const WireValue* text = &value;
        if (value.kind == WireValue::Reference) {
            const StreamObject& object = _stream.Find(value.number);
            if (object.shape == StreamObject::Text) text = _stream.Values(object).data();
        }
        if (text->kind != WireValue::Text) FailStream("a text was expected");
        Charge(text->length);
        return {text->text, text->length};
    }

    // An absent list is an empty one, and elements of other types than the list's are passed over.
    void SetList(const WireType& type, void* list, const WireValue& value, int depth) {
        for (const WireValue& element : Elements(value)) {
            if (type.kind == WireKind::Int32List) {
                if (element.kind == WireValue::Int32)
                    *static_cast<int32_t*>(type.append(list)) = int32_t(element.number);
            } else if (type.kind == WireKind::Int64List) {
                if (element.kind == WireValue::Int64)
                    *static_cast<int64_t*>(type.append(list)) = element.number;
            } else if (type.kind == WireKind::ObjectList) {
                void* place = type.append(list);
                if (element.kind == WireValue::Reference)
                    *static_cast<WireObject*>(place) = Build(element.number, depth + 1);
            } else if (element.kind == WireValue::Reference) {
                const StreamObject& object = _stream.Find(element.number);
                if (IsA(object, type)) Fill(object, type.append(list), depth + 1);
            }
        }
    }

    std::span<const WireValue> Elements(const WireValue& value) {
        if (value.kind == WireValue::None) return {};
        const StreamObject& list = _stream.Find(value.kind == WireValue::Reference ? value.number : 0);
        if (!list.layout || list.layout->record) FailStream("a list was expected");
        std::span<const WireValue> members = _stream.Values(list);
        const WireValue& items = members[list.layout->IndexOf("_items")];
        const WireValue& size = members[list.layout->IndexOf("_size")];
        const StreamObject& array = _stream.Find(items.kind == WireValue::Reference ? items.number : 0);
        if (array.shape != StreamObject::Array || size.kind != WireValue::Int32)
            FailStream("a list without an array");
        if (size.number < 0 || size.number > array.count) FailStream("a list longer than its array");
        Charge(size.number * sizeof(WireValue));
        return _stream.Values(array).first(size.number);
    }

    const StreamReader& _stream;
    size_t _built = 0;
};

}  // namespace

WireObject Serialization::Deserialize(std::string_view input) {
    StreamReader stream(input);
    return Builder(stream).Build(stream.RootId(), 0);
}

}  // namespace Zavel::Runtime::Serializations
