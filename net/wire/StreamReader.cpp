/*
 * Checks a whole stream in one pass, in the constructor, and leaves a flat table of values with an
 * index of objects by id. Each object owns a run of neighbouring values; an object nested in
 * another gets its own run, and the outer place holds just a reference to its id. Find and Values
 * then give access by id. Texts and names point into the bytes given, which must outlive the
 * reader.
 */
#include "net/wire/StreamReader.h"

#include <cstring>

#include "engine/core/Errors.h"
#include "net/wire/Serialization.h"

using Zavel::Runtime::Serializations::Serialization;

namespace {

// What arrives may be hostile. A roster of 5,000 monsters has 15,000 objects with 130,000 values and builds
// 3 MB of records. No honest stream has more objects or values than bytes, but for the empty places at the
// end of short lists.
constexpr size_t kFreePlaces = 4096;
constexpr size_t kMaxPlaces = 1 << 20;
constexpr size_t kMaxClasses = 1024;
constexpr size_t kMaxLibraries = 16;
constexpr int32_t kMaxMembers = 128;

// Rejects overlong forms, surrogates and codes above 0x10FFFF as well as broken sequences.
bool IsUtf8(std::string_view text) {
    for (size_t i = 0; i < text.size();) {
        auto lead = uint8_t(text[i++]);
        if (lead < 0x80) continue;
        int more = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
        // Below 0xC2 stand continuation bytes and leads of overlong forms. The length check keeps
        // the loop below from reading past the end.
        if (lead < 0xC2 || lead > 0xF4 || text.size() - i < size_t(more)) return false;
        // The mask keeps the lead's payload: 0x1F, 0x0F or 0x07 for one, two or three more bytes.
        // E2 82 AC starts with 2, becomes 0x82 and ends as 0x20AC.
        uint32_t code = lead & (0x3F >> more);
        for (; more > 0; --more, ++i) {
            if ((uint8_t(text[i]) & 0xC0) != 0x80) return false;
            code = code << 6 | (uint8_t(text[i]) & 0x3F);
        }
        uint32_t least = lead >= 0xF0 ? 0x10000 : lead >= 0xE0 ? 0x800 : 0x80;
        // E0 80 80 would give 0, which is under the 0x800 that three bytes must at least reach.
        if (code < least || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) return false;
    }
    return true;
}

WireValue Reference(int32_t id) { return {WireValue::Reference, 0, {id}}; }

}  // namespace

void FailStream(const std::string& what) { throw FormatException("bad stream: " + what); }

// A stream of 100 bytes may fill 4196 places. _rest is declared before the other members, so it is
// set before anything is taken.
StreamReader::StreamReader(std::string_view bytes)
    : _rest(bytes), _mostPlaces(std::min(kFreePlaces + bytes.size(), kMaxPlaces)) {
    if (Take<RecordType>() != RecordType::Header) FailStream("no header");
    _rootId = Take<int32_t>();
    // Taken only to step over it.
    Take<int32_t>();
    if (Take<int32_t>() != 1 || Take<int32_t>() != 0) FailStream("unknown version");
    // The ids returned are not needed here, as NameObject has already entered each object in the
    // index.
    for (RecordType type; (type = TakeType()) != RecordType::End;) ReadObject(type, 0);
    if (!_rest.empty()) FailStream("bytes after its end");
}

// References are not checked while reading, since their object may come later; a dangling one
// fails here. Index 0 stays unused because ids start at 1.
const StreamObject& StreamReader::Find(int64_t id) const {
    if (id <= 0 || size_t(id) >= _objects.size() || _objects[id].shape == StreamObject::Missing)
        FailStream("no object " + std::to_string(id));
    return _objects[id];
}

template <class T>
T StreamReader::Take() {
    T value;
    // The bytes may stand at any address, so they are copied and not read through a cast pointer.
    std::memcpy(&value, TakeBytes(sizeof(T)).data(), sizeof(T));
    return value;
}
std::string_view StreamReader::TakeBytes(size_t count) {
    if (count > _rest.size()) FailStream("it ends early");
    std::string_view taken = _rest.substr(0, count);
    _rest.remove_prefix(count);
    return taken;
}
std::string_view StreamReader::TakeText() {
    size_t length = 0;
    // Seven bits per byte, lowest first, and the high bit says that more follow: AC 02 is 0x2C +
    // (2 << 7) = 300. A sixth byte is never read.
    for (int shift = 0; shift <= 28; shift += 7) {
        auto group = Take<uint8_t>();
        length |= size_t(group & 0x7F) << shift;
        if (group < 0x80) return TakeBytes(length);
    }
    FailStream("the length of a text has no end");
}

// The type of the next record; libraries on the way are noted.
RecordType StreamReader::TakeType() {
    RecordType type;
    // Libraries may stand before any record, even between the members of an object, so they are
    // taken in here for all callers.
    while ((type = Take<RecordType>()) == RecordType::Library) {
        if (_libraries.size() == kMaxLibraries) FailStream("too many libraries");
        auto id = Take<int32_t>();
        _libraries.emplace_back(id, TakeText());
    }
    return type;
}
std::string_view StreamReader::TakeLibrary() {
    auto id = Take<int32_t>();
    for (auto& [known, name] : _libraries)
        if (known == id) return name;
    FailStream("no library " + std::to_string(id));
}

// Gives the place of its first value.
size_t StreamReader::AddObject(int32_t id, StreamObject::Shape shape, size_t count, const Layout* layout) {
    size_t first = _values.size();
    // _values never grows beyond _mostPlaces, so the subtraction can't wrap around.
    if (count > _mostPlaces - first) FailStream("too many values");
    // The new places start as None, which is why nulls later need no writing.
    _values.resize(first + count);
    NameObject(id, {shape, uint32_t(first), uint32_t(count), layout});
    return first;
}
void StreamReader::NameObject(int32_t id, StreamObject object) {
    // The index is sized by the id, so without this bound a single large id could claim gigabytes.
    if (id <= 0 || size_t(id) > _mostPlaces) FailStream("object id " + std::to_string(id));
    // Doubling keeps ids that rise one by one from copying the index each time.
    if (size_t(id) >= _objects.size()) _objects.resize(std::max<size_t>(id + 1, _objects.size() * 2));
    if (_objects[id].shape != StreamObject::Missing) FailStream("two objects " + std::to_string(id));
    _objects[id] = object;
}

// Gives its id.
int32_t StreamReader::ReadObject(RecordType type, int depth) {
    // Each level is a recursion through ReadValue, so this bounds the stack as well.
    if (depth > kMaxDepth) FailStream("objects nested too deep");
    auto id = Take<int32_t>();
    switch (type) {
        case RecordType::Class:
        case RecordType::SystemClass:
            ReadMembers(id, ReadLayout(type), depth);
            break;
        case RecordType::ClassWithId: {
            // This record brings no description but the id of an earlier object whose layout it
            // shares. Unlike a reference, that object must already have been read. Arrays and
            // texts have no layout and fail.
            const Layout* layout = Find(Take<int32_t>()).layout;
            if (!layout) FailStream("a class named after no class");
            ReadMembers(id, *layout, depth);
            break;
        }
        case RecordType::ObjectArray:
            ReadArray(id, depth);
            break;
        case RecordType::Text:
            _values[AddObject(id, StreamObject::Text, 1)] = TakeTextValue();
            break;
        default:
            FailStream("record type " + std::to_string(int(type)));
    }
    return id;
}

const Layout& StreamReader::ReadLayout(RecordType type) {
    if (_layouts.size() == kMaxClasses) FailStream("too many classes");
    // A deque keeps its elements in place when it grows at the end; the objects hold pointers to
    // these layouts.
    Layout& layout = _layouts.emplace_back();
    std::string_view name = TakeText();
    auto count = Take<int32_t>();
    if (count < 0 || count > kMaxMembers) FailStream(std::to_string(count) + " members");
    layout.members.resize(count);
    // All names come first, then all types, then the details of those types that have any, so the
    // three loops can't be merged.
    for (auto& member : layout.members) member.name = TakeText();
    for (auto& member : layout.members) member.type = Take<MemberType>();
    for (auto& member : layout.members) ReadTypeDetail(member);
    std::string_view library = type == RecordType::Class ? TakeLibrary() : kSystemLibrary;
    layout.record = Serialization::Binder().BindToType(library, name);
    // Looked up once per class, so further objects of the same layout need no search by name.
    if (layout.record)
        for (auto& member : layout.members) member.target = layout.record->Member(member.name);
    return layout;
}

void StreamReader::ReadTypeDetail(Layout::Member& member) {
    switch (member.type) {
        case MemberType::Primitive:
            member.primitive = Take<PrimitiveType>();
            break;
        case MemberType::SystemClass:
            // The declared class of a member is passed over; the object itself brings the one that
            // counts. Its bytes must still be taken to reach the next member.
            TakeText();
            break;
        case MemberType::Class:
            TakeText();
            TakeLibrary();
            break;
        case MemberType::Text:
        case MemberType::Object:
        case MemberType::ObjectArray:
            break;
        default:
            FailStream("member type " + std::to_string(int(member.type)));
    }
}

void StreamReader::ReadMembers(int32_t id, const Layout& layout, int depth) {
    // All places are reserved before the first member is read, so that nested objects put theirs
    // behind and this run stays unbroken.
    size_t at = AddObject(id, StreamObject::Object, layout.members.size(), &layout);
    for (auto& member : layout.members) {
        // A primitive member stands bare, as its type is known from the layout; other members
        // begin with a record type.
        if (member.type == MemberType::Primitive)
            _values[at] = TakePrimitive(member.primitive);
        else
            ReadValue(TakeType(), at, depth);
        ++at;
    }
}

void StreamReader::ReadArray(int32_t id, int depth) {
    auto count = Take<int32_t>();
    if (count < 0) FailStream("an array of negative length");
    size_t at = AddObject(id, StreamObject::Array, count);
    for (size_t end = at + count; at < end;) {
        RecordType type = TakeType();
        if (type == RecordType::Nulls256 || type == RecordType::Nulls) {
            size_t run = type == RecordType::Nulls256 ? Take<uint8_t>() : Take<uint32_t>();
            // In an array of 5, one text and a run of 3 leave room for 1 more; a run of 2 there
            // would reach into places of other objects.
            if (run == 0 || run > end - at) FailStream("a run of nulls beyond its array");
            at += run;
        } else {
            ReadValue(type, at++, depth);
        }
    }
}

void StreamReader::ReadValue(RecordType type, size_t at, int depth) {
    switch (type) {
        case RecordType::Null:
            return;
        case RecordType::Reference:
            _values[at] = Reference(Take<int32_t>());
            return;
        case RecordType::TypedPrimitive:
            _values[at] = TakePrimitive(Take<PrimitiveType>());
            return;
        case RecordType::Text:  // later mentions refer to the text in this place
            NameObject(Take<int32_t>(), {StreamObject::Text, uint32_t(at), 1});
            _values[at] = TakeTextValue();
            return;
        default:
            // ReadObject may move _values. The right side of an assignment is evaluated first, so
            // the place is looked up only afterwards.
            _values[at] = Reference(ReadObject(type, depth + 1));
    }
}

// The result points into the stream and has no closing zero, so it is good only together with its
// length.
WireValue StreamReader::TakeTextValue() {
    std::string_view text = TakeText();
    if (!IsUtf8(text)) FailStream("a text that is not UTF-8");
    WireValue value{WireValue::Text, uint32_t(text.size())};
    value.text = text.data();
    return value;
}

WireValue StreamReader::TakePrimitive(PrimitiveType type) {
    WireValue value;
    switch (type) {
        case PrimitiveType::Int32:
            return {WireValue::Int32, 0, {Take<int32_t>()}};
        case PrimitiveType::Int64:
            return {WireValue::Int64, 0, {Take<int64_t>()}};
        case PrimitiveType::Boolean:
            // Boolean and Double keep just their raw bits, but must be taken at their full width,
            // 1 and 8 bytes, for the next value to be read from the right place.
            return {WireValue::Other, 0, {Take<uint8_t>()}};
        case PrimitiveType::Double:
            return {WireValue::Other, 0, {Take<int64_t>()}};
        case PrimitiveType::Single:
            // Braces would set the union's first member, number, so the float is assigned by name.
            value.kind = WireValue::Single;
            value.single = Take<float>();
            return value;
        default:
            FailStream("primitive type " + std::to_string(int(type)));
    }
}
