/*
 * Keeps the register of protocol records by name and prints records for logs. Both work from the
 * member tables that WIRE declares: a member's offset and type say where its value lies and how to
 * read it. Printing recurses from PrintRecord through PrintMember into nested records. The
 * register is filled during static initialization by the WIRE_RECORDS lines, so a lookup by name
 * is reliable only after that.
 */
#include "net/wire/Wire.h"

#include <unordered_map>

namespace {

// A static inside a function exists from its first call on, whichever source file registers its
// records first. The keys are views of the names in the WireClass objects, which must therefore
// live as long as the map.
std::unordered_map<std::string_view, const WireClass*>& Classes() {
    static std::unordered_map<std::string_view, const WireClass*> classes;
    return classes;
}

void PrintRecord(std::string& out, const WireClass& record, const void* data);

// What would let a reader of a log act for the player.
constexpr std::string_view kSecrets[] = {"_PW",       "_SessionKey",    "_GoogleKey",      "_FBKey",
                                         "_AppleKey", "_LoginPassWord", "_PlatformDealKey"};

// Outside text goes into one line of a log.
void PrintText(std::string& out, std::string_view text) {
    out += '"';
    // A line break in a text would otherwise start a new log line. Without the cast, bytes of
    // UTF-8 from 0x80 up could be negative and be blanked too.
    for (char c : text) out += uint8_t(c) < ' ' || c == '\x7f' ? ' ' : c;
    out += '"';
}

template <class T, class Print>
void PrintList(std::string& out, const void* member, Print print) {
    std::string_view comma;
    out += '[';
    for (const T& item : *static_cast<const std::vector<T>*>(member)) {
        out += comma;
        print(item);
        comma = ", ";
    }
    out += ']';
}

// The casts rest on type.kind alone, so member must point to exactly the C++ type that wireType
// pairs with that kind.
void PrintMember(std::string& out, const WireType& type, const void* member) {
    auto number = [&](auto value) { out += std::to_string(value); };
    auto object = [&](const WireObject& value) { out += value.ToText(); };
    switch (type.kind) {
        case WireKind::Int32:
            return number(*static_cast<const int32_t*>(member));
        case WireKind::Int64:
            return number(*static_cast<const int64_t*>(member));
        case WireKind::Single:
            return number(*static_cast<const float*>(member));
        case WireKind::Text:
            return PrintText(out, *static_cast<const std::string*>(member));
        case WireKind::Object:
            return object(*static_cast<const WireObject*>(member));
        case WireKind::Int32List:
            return PrintList<int32_t>(out, member, number);
        case WireKind::Int64List:
            return PrintList<int64_t>(out, member, number);
        case WireKind::ObjectList:
            return PrintList<WireObject>(out, member, object);
        case WireKind::OptionalText: {
            auto& text = *static_cast<const std::optional<std::string>*>(member);
            if (text) return PrintText(out, *text);
            out += "none";
            return;
        }
        case WireKind::Record:
        case WireKind::RecordList: {
            const WireClass& record = type.record();
            // An optional record is handled as a list of none or one, so an absent one prints as
            // "[]".
            auto [first, count] = type.items(member);
            out += '[';
            for (size_t i = 0; i < count; ++i) {
                if (i > 0) out += ", ";
                // Only the size of the record is known here, not its type: with 16 bytes each, the
                // third element starts at 32.
                PrintRecord(out, record, static_cast<const char*>(first) + i * record.size);
            }
            out += ']';
        }
    }
}

void PrintRecord(std::string& out, const WireClass& record, const void* data) {
    std::string_view comma;
    out.append(record.name).append(" {");
    for (const WireMember& member : record.members) {
        // Secrets are compared by the declared name, so they are hidden whether they travel as
        // plain, property or inherited members.
        std::string_view name = member.ShortName();
        out.append(comma).append(name).append(": ");
        if (std::find(std::begin(kSecrets), std::end(kSecrets), name) != std::end(kSecrets))
            out += "***";
        else
            PrintMember(out, *member.type, static_cast<const char*>(data) + member.offset);
        comma = ", ";
    }
    out += '}';
}

}  // namespace

std::string_view WireMember::ShortName() const {
    size_t begin = name.find('<') + 1;  // 0 for a plain member, which has no brackets
    // In "<_UserId>k__BackingField" begin is 1 and '>' stands at 8, which leaves the 7 characters
    // of "_UserId". A plain name has no '>' either, so the count is huge and substr gives all of
    // it.
    return name.substr(begin, name.find('>') - begin);
}

// Compares the full travelling name, brackets included; a ShortName finds only plain members.
const WireMember* WireClass::Member(std::string_view wireName) const {
    for (const WireMember& member : members)
        if (member.name == wireName) return &member;
    return nullptr;
}

const WireClass* WireClass::Find(std::string_view name) {
    auto found = Classes().find(name);
    return found == Classes().end() ? nullptr : found->second;
}

std::vector<const WireClass*> WireClass::All() {
    std::vector<const WireClass*> all;
    for (auto& [name, record] : Classes()) all.push_back(record);
    // The hash map has no dependable order, so sorting makes the result the same on each run.
    std::sort(all.begin(), all.end(), [](auto* a, auto* b) { return a->name < b->name; });
    return all;
}

bool RegisterWireClasses(std::initializer_list<const WireClass*> classes) {
    // emplace keeps the first record when a name comes twice.
    for (const WireClass* record : classes) Classes().emplace(record->name, record);
    // The result exists so that WIRE_RECORDS can make the call as the initializer of a static.
    return true;
}

std::string WireObject::ToText() const {
    // Data is null for an empty object, so PrintRecord must not be reached with it.
    if (!_class) return "none";
    std::string out;
    PrintRecord(out, *_class, Data());
    return out;
}
