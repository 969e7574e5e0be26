/*
 * Turns the outline of a .ui file into tables of values, names, kinds and styles. The constructor
 * does all the work: it puts in the $ values of each top item, then files the item by its first
 * word. Afterwards the tables are only read, and the pointers handed out lead into them, so they
 * last no longer than the Styles object. Errors in the file are thrown with its name and line.
 */
#include "engine/ui/Styles.h"

#include "engine/content/Content.h"
#include "engine/content/ReadFile.h"

[[noreturn]] static void Fail(const std::string& file, int line, const std::string& text) {
    throw FormatException(file + ":" + std::to_string(line) + ": " + text);
}

static const bool g_declared = RegisterAsset<Styles>({"ui"}, [](const AssetLocation& at) {
    // The file is read once per load; each call of the inner function parses that text into a new
    // Styles.
    return std::function(
        [text = ReadFile(at.file), file = at.file] { return std::make_shared<Styles>(text, file); });
});

// Takes the setting out of the outline, so that it is not left among the kind's ordinary settings.
// A missing one and an empty one both give "".
static std::string TakeSetting(Outline& outline, std::string_view name) {
    for (size_t i = 0; i < outline.settings.size(); ++i) {
        if (outline.settings[i].name != name) continue;
        std::string value = std::move(outline.settings[i].value);
        outline.settings.erase(outline.settings.begin() + i);
        return value;
    }
    return {};
}

Styles::Styles(std::string_view text, const std::string& file) {
    for (Outline& item : Outline::Parse(text, file).items) {
        // Done before the item is stored, so a $ value must stand in a block further up; one in
        // the same values block is not known yet.
        FillIn(item, file);
        std::string what = item.Word(0), name = item.Word(1);
        if (what == "values" || what == "names") {
            for (auto& setting : item.settings)
                if (!(what == "values" ? _values : _names).emplace(setting.name, setting.value).second)
                    Fail(file, setting.line, setting.name + " is there already");
        } else if (name.empty()) {
            Fail(file, item.line, "\"" + what + "\" needs a name");
        } else if (what == "style") {
            if (!_styles.emplace(name, std::move(item.settings)).second)
                Fail(file, item.line, "there is a style \"" + name + "\" already");
        } else if (what == "kind") {
            if (_kindIndex.contains(name)) Fail(file, item.line, "there is a kind \"" + name + "\" already");
            Kind kind;
            // Words from the third on are component types. An unknown one does not fail here but
            // is noted in missing, where a later one overwrites it.
            for (size_t i = 2; i < item.words.size(); ++i) {
                if (auto* type = ComponentType::Find(item.words[i]))
                    kind.components.push_back(type);
                else
                    kind.missing = item.words[i];
            }
            // Main belongs to the first component type, and the first kind to set it for that type
            // wins.
            if (std::string main = TakeSetting(item, "main"); !main.empty() && !kind.components.empty())
                _main.emplace(kind.components[0], std::move(main));
            kind.inside = TakeSetting(item, "inside");
            kind.outline = std::move(item);
            // The size before adding is the new kind's index: 0 for the first.
            _kindIndex.emplace(name, _kinds.size());
            _kinds.emplace_back(name, std::move(kind));
        } else {
            Fail(file, item.line, "\"" + what + "\" is neither values, names, kind nor style");
        }
    }
}

const Styles::Kind* Styles::FindKind(const std::string& name) const {
    auto it = _kindIndex.find(name);
    return it == _kindIndex.end() ? nullptr : &_kinds[it->second].second;
}
const std::vector<Outline::Setting>* Styles::FindStyle(const std::string& name) const {
    auto it = _styles.find(name);
    return it == _styles.end() ? nullptr : &it->second;
}

const std::string* Styles::FindMain(const ComponentType& type) const {
    auto it = _main.find(&type);
    return it == _main.end() ? nullptr : &it->second;
}
// Without an entry the argument itself comes back, so the result lives only as long as that
// string.
const std::string& Styles::FullName(const std::string& name) const {
    auto it = _names.find(name);
    return it == _names.end() ? name : it->second;
}

// Only an unquoted value that begins with $ is replaced, and as a whole: with gap set to 8, $gap
// becomes 8. Nested items follow.
void Styles::FillIn(Outline& outline, const std::string& file) const {
    for (auto& setting : outline.settings) {
        if (setting.quoted || !setting.value.starts_with('$')) continue;
        auto value = _values.find(setting.value.substr(1));
        if (value == _values.end()) Fail(file, setting.line, "there is no value " + setting.value);
        setting.value = value->second;
    }
    for (auto& item : outline.items) FillIn(item, file);
}
