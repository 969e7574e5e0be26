/*
 * Writes a tree of records as one binary stream. Encode puts the header and library first, then
 * works through a queue: writing an object emits references for its nested records and lists and
 * appends those to the queue, so the stream runs breadth first without recursion. Ids are handed
 * out when an object is mentioned, and the object is later written under the same id. Classes are
 * described in full at their first object and cited by id after that. The queue holds pointers
 * into the caller's records, which must not change meanwhile.
 */
#include <unordered_map>

#include "net/wire/Format.h"
#include "net/wire/Serialization.h"

namespace Zavel::Runtime::Serializations {
namespace {

// Writes the root record first and the objects it refers to after it, in the order of their mention.
class Encoder {
public:
    std::string Encode(const WireObject& root) {
        Put(RecordType::Header, kRootId, int32_t{-1}, int32_t{1}, int32_t{0});
        Put(RecordType::Library, kLibraryId);
        PutName(kClientLibrary);
        // Entered before any member is written, so a record that refers back to the root gets a
        // reference to id 1 and the loop ends.
        _shared[root.Data()] = kRootId;
        _waiting.push_back({kRootId, root.Class(), nullptr, root.Data()});
        // PutObject appends to _waiting, which may move its storage. Hence the index instead of
        // iterators and the copy of the entry.
        for (size_t i = 0; i < _waiting.size(); ++i) PutObject(Waiting(_waiting[i]));
        Put(RecordType::End);
        // Moves the output away and resets nothing, so an encoder serves for one call only.
        return std::move(_out);
    }

private:
    static constexpr int32_t kRootId = 1;
    static constexpr int32_t kLibraryId = 2;

    // An object that has been referred to and is yet to be written: a record, a list, or a list's array.
    struct Waiting {
        // If record is set, data points to that record. Otherwise list is set, and data points to
        // the list for both the list object and its array.
        int32_t id;
        const WireClass* record;
        const WireType* list;
        const void* data;
        bool array = false;
    };

    // Copies the bytes of each value from left to right in the machine's own byte order. The
    // argument's type decides the width, which is why callers spell out int32_t and uint8_t.
    template <class... Values>
    void Put(Values... values) {
        (_out.append(reinterpret_cast<const char*>(&values), sizeof(values)), ...);
    }
    // The length goes first, seven bits to a byte with the lowest first, and the high bit says
    // that more follow: 300 becomes 0xAC 0x02. An empty name is a single zero byte.
    void PutName(std::string_view text) {
        auto length = uint32_t(text.size());
        for (; length >= 0x80; length >>= 7) Put(uint8_t(length | 0x80));
        Put(uint8_t(length));
        _out += text;
    }
    // Texts are written on the spot and never shared, yet each takes an id, which keeps the
    // numbering unique.
    void PutText(std::string_view text) {
        Put(RecordType::Text, _nextId++);
        PutName(text);
    }

    // The id is raised only after both uses, so reference and queue entry agree. For a root with a
    // number list and then a text, the list gets 3, the text 4, and the list's array 5.
    void Refer(const WireClass* record, const WireType* list, const void* data, bool array = false) {
        Put(RecordType::Reference, _nextId);
        _waiting.push_back({_nextId++, record, list, data, array});
    }
    // A record that several members share is written once.
    void ReferShared(const WireObject& object) {
        if (!object) return Put(RecordType::Null);
        // Stores the id that Refer is about to use, so nothing may take an id in between. The key
        // is the address: equal records at different addresses are written separately.
        auto [known, isNew] = _shared.try_emplace(object.Data(), _nextId);
        if (isNew)
            Refer(object.Class(), nullptr, object.Data());
        else
            Put(RecordType::Reference, known->second);
    }

    void PutObject(Waiting object) {
        if (object.record)
            PutRecord(object);
        else if (object.array)
            PutArray(object);
        else
            PutList(object);
    }

    void PutRecord(const Waiting& object) {
        // Remembers the first object of each class. Later ones give only their own id and that
        // object's id in place of the description.
        auto [known, isNew] = _classes.try_emplace(object.record, object.id);
        if (isNew)
            PutClass(object.id, *object.record);
        else
            Put(RecordType::ClassWithId, object.id, known->second);
        for (const WireMember& member : object.record->members)
            PutMember(*member.type, static_cast<const char*>(object.data) + member.offset);
    }

    // Names, types and type details are three separate runs over the members. Joining the loops
    // would interleave them and change the format.
    void PutClass(int32_t id, const WireClass& record) {
        Put(RecordType::Class, id);
        PutName(record.name);
        Put(int32_t(record.members.size()));
        for (const WireMember& member : record.members) PutName(member.name);
        for (const WireMember& member : record.members) Put(TypeOf(*member.type));
        for (const WireMember& member : record.members) PutTypeDetail(*member.type);
        Put(kLibraryId);
    }

    // Must agree with PutTypeDetail, kind by kind: a type announced here without its matching
    // detail would shift all that follows. Both treat the remaining kinds as lists.
    static MemberType TypeOf(const WireType& type) {
        switch (type.kind) {
            case WireKind::Int32:
            case WireKind::Int64:
            case WireKind::Single:
                return MemberType::Primitive;
            case WireKind::Text:
            case WireKind::OptionalText:
                return MemberType::Text;
            case WireKind::Object:
                return MemberType::Object;
            case WireKind::Record:
                return MemberType::Class;
            default:
                return MemberType::SystemClass;
        }
    }

    void PutTypeDetail(const WireType& type) {
        switch (type.kind) {
            case WireKind::Int32:
                return Put(PrimitiveType::Int32);
            case WireKind::Int64:
                return Put(PrimitiveType::Int64);
            case WireKind::Single:
                return Put(PrimitiveType::Single);
            case WireKind::Record:
                PutName(type.record().name);
                return Put(kLibraryId);
            case WireKind::Text:
            case WireKind::OptionalText:
            case WireKind::Object:
                return;
            default:
                return PutName(kListClass);
        }
    }

    void PutMember(const WireType& type, const void* member) {
        switch (type.kind) {
            case WireKind::Int32:
                return Put(*static_cast<const int32_t*>(member));
            case WireKind::Int64:
                return Put(*static_cast<const int64_t*>(member));
            case WireKind::Single:
                return Put(*static_cast<const float*>(member));
            case WireKind::Text:
                return PutText(*static_cast<const std::string*>(member));
            case WireKind::Object:
                return ReferShared(*static_cast<const WireObject*>(member));
            case WireKind::OptionalText: {
                // An absent optional text becomes Null, while a plain text is written even when
                // empty.
                auto& text = *static_cast<const std::optional<std::string>*>(member);
                return text ? PutText(*text) : Put(RecordType::Null);
            }
            case WireKind::Record: {
                // The member is seen as a list of at most one record, and no record means Null.
                WireItems record = type.items(member);
                return record.count ? Refer(&type.record(), nullptr, record.first) : Put(RecordType::Null);
            }
            default:
                // An empty list is still written as a list with an empty array, not as Null.
                return Refer(nullptr, &type, member);
        }
    }

    void PutList(const Waiting& list) {
        // All lists share one class whatever their elements, so only the first describes it. Ids
        // start at 1, which leaves 0 free to mean that none has been written.
        if (_listClassId == 0) {
            _listClassId = list.id;
            Put(RecordType::SystemClass, list.id);
            PutName(kListClass);
            Put(int32_t{3});
            for (std::string_view member : {"_items", "_size", "_version"}) PutName(member);
            Put(MemberType::ObjectArray, MemberType::Primitive, MemberType::Primitive);
            Put(PrimitiveType::Int32, PrimitiveType::Int32);
        } else {
            Put(RecordType::ClassWithId, list.id, _listClassId);
        }
        // The values follow the order of the names above: the reference for _items, then _size and
        // _version.
        Refer(nullptr, list.list, list.data, true);
        auto size = int32_t(list.list->items(list.data).count);
        Put(size, size);  // the version counts the changes that made the list
    }

    // The array is exactly as long as the list, with no spare places.
    void PutArray(const Waiting& array) {
        auto [first, count] = array.list->items(array.data);
        Put(RecordType::ObjectArray, array.id, int32_t(count));
        for (size_t i = 0; i < count; ++i) PutElement(*array.list, first, i);
    }

    // The array holds objects of any type, so each number carries its own type tag. Records and
    // shared objects are written as references and queued.
    void PutElement(const WireType& list, const void* first, size_t i) {
        switch (list.kind) {
            case WireKind::Int32List:
                return Put(RecordType::TypedPrimitive, PrimitiveType::Int32,
                           static_cast<const int32_t*>(first)[i]);
            case WireKind::Int64List:
                return Put(RecordType::TypedPrimitive, PrimitiveType::Int64,
                           static_cast<const int64_t*>(first)[i]);
            case WireKind::ObjectList:
                return ReferShared(static_cast<const WireObject*>(first)[i]);
            default: {
                const WireClass& record = list.record();
                // Steps through the contiguous records by their size: with 24 bytes each, element
                // 2 starts at byte 48.
                return Refer(&record, nullptr, static_cast<const char*>(first) + i * record.size);
            }
        }
    }

    std::string _out;
    // Ids 1 and 2 belong to the root and the library.
    int32_t _nextId = 3;
    std::vector<Waiting> _waiting;
    std::unordered_map<const void*, int32_t> _shared;        // by record
    std::unordered_map<const WireClass*, int32_t> _classes;  // the first object of each
    int32_t _listClassId = 0;
};

}  // namespace

// An empty object is refused here, because Encode uses the root's class and data without a check.
std::string Serialization::Serialize(const WireObject& input) {
    if (!input) throw ArgumentNullException("input");
    return Encoder().Encode(input);
}

}  // namespace Zavel::Runtime::Serializations
