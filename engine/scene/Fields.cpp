/*
 * Turns authored text into typed field values, and finds component types, their fields and their
 * actions by name. The type table holds functions instead of types, and Find and All call them to
 * get at the type itself. The number, vector and rectangle parsers all end in ParseNumber, which
 * insists on using up its whole text. Text that doesn't fit ends in a FormatException, not in a
 * default value.
 */
#include "engine/scene/Fields.h"

#include <charconv>

#include "engine/core/Text.h"
#include "engine/scene/SceneObject.h"

// A static inside a function is built at the first call, so types can register during static
// initialisation whatever the order of the source files. The keys only view their names, which
// must therefore live as long as the table.
static std::unordered_map<std::string_view, const ComponentType& (*)()>& Declared() {
    static std::unordered_map<std::string_view, const ComponentType& (*)()> types;
    return types;
}

bool RegisterComponentType(const char* name, const ComponentType& (*type)()) {
    // The first type under a name stays; a second one changes nothing and gets false.
    return Declared().emplace(name, type).second;
}

const ComponentType* ComponentType::Find(std::string_view name) {
    auto it = Declared().find(name);
    return it == Declared().end() ? nullptr : &it->second();
}

std::vector<const ComponentType*> ComponentType::All() {
    std::vector<const ComponentType*> all;
    // The table is unordered, so callers can't count on any order of the types.
    for (auto& [name, type] : Declared()) all.push_back(&type());
    return all;
}

// Looks through a type's own items before those of its base, so a derived type's item hides one of
// the same name further up. A null type gives null.
template <class Item>
static const Item* FindItem(const ComponentType* type, std::vector<Item> ComponentType::*items,
                            std::string_view name) {
    for (; type; type = type->base)
        for (const Item& item : type->*items)
            if (name == item.name) return &item;
    return nullptr;
}
const Field* ComponentType::FindField(std::string_view name) const {
    return FindItem(this, &ComponentType::fields, name);
}
const Action* ComponentType::FindAction(std::string_view name) const {
    return FindItem(this, &ComponentType::actions, name);
}

Component* FindComponent(SceneObject& object, bool (*is)(Component&)) {
    for (const auto& component : object.Components())
        if (is(*component)) return component.Get();
    return nullptr;
}

template <class T>
static T ParseNumber(std::string_view text, const char* kind) {
    T value{};
    // from_chars skips no leading space and stops at the first character that doesn't belong, so "
    // 5" fails at once and "5px" fails because `end` is short of the text's end. A value too large
    // for T comes back as an error as well.
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size())
        throw FormatException("\"" + std::string(text) + "\" is not " + kind);
    return value;
}

template <size_t N>
static std::array<float, N> ParseFloats(std::string_view text, const char* kind) {
    std::array<float, N> values{};
    for (size_t i = 0; i < N; ++i) {
        // The last number takes all the text that is left. With N = 2, "1,2,3" leaves "2,3" for
        // it, and ParseNumber refuses that at the comma, so surplus numbers need no check of their
        // own.
        size_t comma = i + 1 < N ? text.find(',') : text.npos;
        if (i + 1 < N && comma == text.npos) throw FormatException(std::string("expected ") + kind);
        values[i] = ParseNumber<float>(text.substr(0, comma), kind);
        if (comma != text.npos) text.remove_prefix(comma + 1);
    }
    return values;
}

int FieldText<int>::Parse(std::string_view text) { return ParseNumber<int>(text, "a whole number"); }
int64_t FieldText<int64_t>::Parse(std::string_view text) {
    return ParseNumber<int64_t>(text, "a whole number");
}
float FieldText<float>::Parse(std::string_view text) { return ParseNumber<float>(text, "a number"); }
std::string FieldText<std::string>::Parse(std::string_view text) { return std::string(text); }
bool FieldText<bool>::Parse(std::string_view text) {
    if (text == "true") return true;
    if (text == "false") return false;
    throw FormatException("\"" + std::string(text) + "\" is neither true nor false");
}
Vec2 FieldText<Vec2>::Parse(std::string_view text) {
    auto [x, y] = ParseFloats<2>(text, "two numbers: x,y");
    return {x, y};
}
Vec3 FieldText<Vec3>::Parse(std::string_view text) {
    auto [x, y, z] = ParseFloats<3>(text, "three numbers: x,y,z");
    return {x, y, z};
}
Rect FieldText<Rect>::Parse(std::string_view text) {
    auto [x, y, width, height] = ParseFloats<4>(text, "four numbers: x,y,width,height");
    return {x, y, width, height};
}
Color FieldText<Color>::Parse(std::string_view text) {
    struct Named {
        std::string_view name;
        uint32_t rgb;
    };
    static constexpr Named kNames[] = {{"black", 0x000000},   {"white", 0xFFFFFF},   {"gray", 0x808080},
                                       {"grey", 0x808080},    {"silver", 0xC0C0C0},  {"red", 0xFF0000},
                                       {"maroon", 0x800000},  {"orange", 0xFFA500},  {"brown", 0xA52A2A},
                                       {"yellow", 0xFFFF00},  {"olive", 0x808000},   {"lime", 0x00FF00},
                                       {"green", 0x008000},   {"cyan", 0x00FFFF},    {"aqua", 0x00FFFF},
                                       {"teal", 0x008080},    {"blue", 0x0000FF},    {"navy", 0x000080},
                                       {"magenta", 0xFF00FF}, {"fuchsia", 0xFF00FF}, {"purple", 0x800080}};
    for (const Named& named : kNames)
        if (EqualsIgnoringCase(named.name, text)) return Color::Hex(named.rgb << 8 | 255);
    // Drops the first character unseen; that it is a # is checked below. The min keeps substr from
    // throwing on empty text.
    std::string digits(text.substr(std::min<size_t>(1, text.size())));
    if (digits.size() == 3 || digits.size() == 4)  // one for each channel stands for two
        for (size_t i = 0; i < digits.size(); i += 2) digits.insert(i, 1, digits[i]);
    if (digits.size() == 6) digits += "FF";
    uint32_t value = 0;
    const char* end = digits.data() + digits.size();
    // The length is checked first, so text[0] is not reached for empty text. Comparing ptr with
    // the end catches a character that is no hex digit anywhere among the eight.
    if (digits.size() != 8 || text[0] != '#' || std::from_chars(digits.data(), end, value, 16).ptr != end)
        throw FormatException("\"" + std::string(text) + "\" is no colour: #RRGGBB, #RRGGBBAA or a name");
    return Color::Hex(value);
}

// Gives the position of the text in a list of names split by commas, whatever the case: "b" in "A,
// B, C" gives 1. That equals the enumerator's value only where the enum counts up from 0 without
// gaps and the list keeps its order. Spaces after a comma are skipped, but one before a comma
// would count as part of the name.
int ParseEnumName(std::string_view names, std::string_view text) {
    for (int index = 0;; ++index) {
        size_t comma = names.find(',');
        if (EqualsIgnoringCase(names.substr(0, comma), text)) return index;
        if (comma == names.npos) throw FormatException("\"" + std::string(text) + "\" is none of its names");
        names.remove_prefix(comma + 1);
        while (names.starts_with(' ')) names.remove_prefix(1);
    }
}
