// A panel that is missing in one of the places where it must stand would just never open.
#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "app/PageRegistry.h"
#include "engine/audio/AudioClip.h"
#include "engine/content/FolderCatalog.h"
#include "engine/content/Outline.h"
#include "framework/ui/UIBase.h"
#include "tests/Sources.h"
#include "tests/play/Scripts.h"

namespace {

// Every match of the first group, with the file that it stands in.
std::vector<std::pair<std::string, std::string>> FindAll(const char* pattern) {
    // Matches are kept as often as they occur. The pattern needs a name of its own, because the
    // iterators point to it and to the text while they run.
    std::vector<std::pair<std::string, std::string>> all;
    const std::regex wanted(pattern);
    for (const auto& [path, code] : ReadSources())
        for (std::sregex_iterator found(code.begin(), code.end(), wanted), end; found != end; ++found)
            all.emplace_back((*found)[1], path);
    return all;
}

// Takes the first argument of the macro. The line must be indented with spaces, so the place where
// a macro itself is defined doesn't match.
const auto kClasses = "\n +(?:PANEL|COMPONENT|LOCAL_COMPONENT)\\((\\w+)";

// Climbs from base to base until it meets UIBase or runs out. UIBase itself counts as a panel, and
// null, as for an unknown name, does not.
bool IsPanel(const ComponentType* type) {
    while (type && type != &Zavel::UI::UIBase::StaticType()) type = type->base;
    return type;
}

}  // namespace

TEST(PageRegistry, EveryDeclaredClassIsDescribed) {
    auto classes = FindAll(kClasses);
    // Without this, a pattern that no longer fits the sources would let the test pass with nothing
    // checked.
    EXPECT_FALSE(classes.empty());
    for (const auto& [name, path] : classes)
        EXPECT_TRUE(ComponentType::Find(name))
            << path << ": no COMPONENTS(...) in a source file has " << name;
}

// Compares both ways: each entry must have a screen with the same class at its top, and each
// screen or class that is a panel must have an entry, unless it is a part or a base of others.
TEST(PageRegistry, EveryPanelHasItsEntryAndItsScreen) {
    std::map<std::string, std::string> screens;  // the class at the top of each
    std::set<std::string> parts;                 // screens and kinds that others are made of
    // Notes the first word of each line below the top one, at any depth. It is a std::function
    // because it calls itself.
    std::function<void(const Outline&)> noteParts = [&](const Outline& line) {
        for (const Outline& item : line.items) parts.insert(item.Word(0)), noteParts(item);
    };
    for (const AssetLocation& at : FolderCatalog("content").All(typeid(ObjectTemplate))) {
        Outline screen = Outline::Parse(ReadText(at), at.file);
        screens[at.key] = screen.items.at(0).Word(1);
        noteParts(screen.items[0]);
    }
    std::set<std::string> keys, known;  // classes that are registered, parts of another screen, or bases
    for (const PanelEntry& entry : PanelEntries()) {
        keys.insert(entry.key);
        known.insert(entry.type);
        // An entry without a screen file reads an empty class name here, which differs from its
        // type and so fails.
        EXPECT_EQ(screens[entry.key], entry.type)
            << "app/PageRegistry.cpp names " << entry.type << " for the screen " << entry.key;
    }
    for (const auto& [key, type] : screens) {
        if (parts.contains(key)) known.insert(type);
        EXPECT_TRUE(parts.contains(key) || keys.contains(key) || !IsPanel(ComponentType::Find(type)))
            << key << ".screen has no entry in app/PageRegistry.cpp";
    }
    // A class that others derive from needs no entry of its own.
    for (const ComponentType* type : ComponentType::All())
        if (type->base) known.insert(type->base->name);
    for (const auto& [name, path] : FindAll(kClasses))
        EXPECT_TRUE(known.contains(name) || !IsPanel(ComponentType::Find(name)))
            << path << ": " << name << " has no entry in app/PageRegistry.cpp";
}

TEST(PageRegistry, CodeOpensPanelsThatHaveAnEntry) {
    std::set<std::string> keys;
    for (const PanelEntry& entry : PanelEntries()) keys.insert(entry.key);
    FolderCatalog content("content");
    // The quotes must enclose the bare name: "Pop_Guide" is found, "Pop_Guide/close" is not.
    // Sounds may begin with the same words, so a key that belongs to an audio clip is let through.
    for (const auto& [key, path] : FindAll("\"((?:MainPage|Page|Pop)_\\w+)\""))
        EXPECT_TRUE(keys.contains(key) || !content.Locate(key, typeid(AudioClip)).empty())
            << path << ": " << key << " has no entry in app/PageRegistry.cpp";
}

// Its texts may be cut or covered in one language or shape of the window, and nobody would know.
TEST(PageRegistry, EveryScreenIsLookedAt) {
    std::map<std::string, std::string> types;
    for (const PanelEntry& entry : PanelEntries()) types[entry.key] = entry.type;
    std::set<std::string> seen;
    for (const Journey& journey : Journeys())
        for (const Way& way : journey.ways) seen.insert(way.Screen());
    for (const Excuse& excuse : kExcuses) {
        // The insertion fails if a journey already opens the screen or if it is excused twice;
        // either way the excuse has to go.
        EXPECT_TRUE(seen.insert(excuse.screen).second) << excuse.screen << " needs no excuse";
        // An excuse only counts if the test it names mentions the screen or its class.
        const std::string test = ReadFile(excuse.test);
        EXPECT_TRUE(test.find(excuse.screen) != test.npos || test.find(types[excuse.screen]) != test.npos)
            << excuse.test << " doesn't see " << excuse.screen;
    }
    for (const auto& [key, type] : types)
        EXPECT_TRUE(seen.contains(key)) << "nothing in tests/play/Scripts.h opens or excuses " << key;
    for (const std::string& key : seen)
        EXPECT_TRUE(types.contains(key)) << "tests/play/Scripts.h opens " << key << ", which is no screen";
}

// Whoever asks for it would get none.
TEST(FeatureSystems, EveryServiceIsAdded) {
    std::map<std::string, std::string> bases;
    std::set<std::string> added;
    // Sees classes that begin at the start of a line, with their first public base. Nested ones
    // are passed over.
    const std::regex classes("\\nclass (\\w+)(?: final)? : public (\\w+)"),
        additions("Add(?:Once|System)<(\\w+)>");
    for (const auto& [path, code] : ReadSources()) {
        for (std::sregex_iterator found(code.begin(), code.end(), classes), end; found != end; ++found)
            bases[(*found)[1]] = (*found)[2];
        for (std::sregex_iterator found(code.begin(), code.end(), additions), end; found != end; ++found)
            added.insert((*found)[1]);
    }
    std::set<std::string> used;  // bases of others
    for (const auto& [name, base] : bases) used.insert(base);
    int services = 0;
    for (const auto& [name, itsBase] : bases) {
        // Climbs to the root of the known classes. With C from B and B from SystemBase, C goes by
        // way of B and is checked, while B is skipped as a base of others. Asking contains first
        // keeps the lookup from adding to the map during the loop over it.
        std::string base = itsBase;
        while (base != "SystemBase" && bases.contains(base)) base = bases[base];
        if (base != "SystemBase" || used.contains(name)) continue;
        ++services;
        EXPECT_TRUE(added.contains(name)) << "app/FeatureSystems.cpp doesn't list " << name;
    }
    EXPECT_GT(services, 0);
}
