/*
 * Builds a set of tips from its file, one entry for each item under "tips" and in the same order.
 * The text is parsed by the loader and turned into tips by the function it returns.
 */
#include "story/help/TipAsset.h"

#include "engine/content/ReadFile.h"
#include "engine/content/Settings.h"
#include "shell/InLanguage.h"

std::string TipContent::Text() const { return InLanguage(Text_TC, Text_EN, Text_JP); }

static std::shared_ptr<TipAsset> Read(const Outline& outline, const std::string& file) {
    // TipPop shows the first tip without asking whether there is one, so an empty set is refused
    // here.
    if (outline.items.size() != 1 || outline.items[0].Word(0) != "tips" || outline.items[0].items.empty())
        throw FormatException(file + ": tips have one \"tips\" at the top, and at least one tip in it");
    auto tips = std::make_shared<TipAsset>();
    for (const Outline& tip : outline.items[0].items)
        tips->Content.push_back(ReadSettings<TipContent>(tip, file));
    return tips;
}

static const bool g_declared = RegisterAsset<TipAsset>({"tips"}, [](const AssetLocation& at) {
    return std::function(
        [outline = Outline::Parse(ReadText(at), at.file), file = at.file] { return Read(outline, file); });
});
