/*
 * Builds help pages from their files and picks their words and pictures in the player's language.
 * Parsing happens when the loader runs, while the function it returns fills the page and its
 * blocks and checks their number. Times in a block's text are adapted only after the language has
 * been chosen.
 */
#include "story/help/HelperAsset.h"

#include "engine/content/ReadFile.h"
#include "engine/content/Settings.h"
#include "shell/InLanguage.h"
#include "shell/OwnTime.h"

std::string HelperAsset::Title() const { return InLanguage(Title_TC, Title_EN, Title_JP); }
std::string HelperAsset::Block::Text() const { return InOwnTime(InLanguage(Text_TC, Text_EN, Text_JP)); }
std::shared_ptr<Sprite> HelperAsset::Block::Picture() const {
    auto own = InLanguage(Image_TC, Image_EN, Image_JP);
    return own ? own : Image;
}

static std::shared_ptr<HelperAsset> Read(const Outline& outline, const std::string& file) {
    constexpr size_t kMostBlocks = 3;
    if (outline.items.size() != 1 || outline.items[0].Word(0) != "help")
        throw FormatException(file + ": a help page has one \"help\" at the top");
    auto help = std::make_shared<HelperAsset>(ReadSettings<HelperAsset>(outline.items[0], file));
    for (const Outline& block : outline.items[0].items)
        help->Blocks.push_back(ReadSettings<HelperAsset::Block>(block, file));
    // SystemInstructionPop takes the front block without asking, so an empty page must not get
    // past here; a fourth block throws as well.
    if (help->Blocks.empty() || help->Blocks.size() > kMostBlocks)
        throw FormatException(file + ": a help page has one to three blocks");
    return help;
}

static const bool g_declared = RegisterAsset<HelperAsset>({"help"}, [](const AssetLocation& at) {
    return std::function(
        [outline = Outline::Parse(ReadText(at), at.file), file = at.file] { return Read(outline, file); });
});
