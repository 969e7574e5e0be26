/*
 * Turns guide files into guidebooks. The registered loader first reads and parses the text, then
 * hands back a function that builds the guidebook from that outline: Read takes the single top
 * item, ReadPage each item below it, and each item below a page becomes a part. Settings fill the
 * fields listed in the records; the rest comes from an item's words or the asset's key. A file of
 * the wrong shape throws a FormatException.
 */
#include "story/guide/GuidebookAsset.h"

#include "engine/content/ReadFile.h"
#include "engine/content/Settings.h"
#include "engine/core/Format.h"
#include "shell/InLanguage.h"

std::string GuidePageAsset::PartModel::Text() const { return InLanguage(TC, EN, JP); }
// The chosen language's picture goes before the shared Image, and the result is null when there is
// neither.
std::shared_ptr<Sprite> GuidePageAsset::PartModel::Picture() const {
    auto own = InLanguage(ImageTC, ImageEN, ImageJP);
    return own ? own : Image;
}

static GuidePageAsset ReadPage(const Outline& item, const std::string& file) {
    bool points = item.Word(0) == "point";
    if (!points && item.Word(0) != "page")
        throw FormatException(Format("{0}:{1}: a guidebook has only pages and points", file, item.line));
    auto page = ReadSettings<GuidePageAsset>(item, file);
    // These two fields are not in the record, so a file can't set them by name: "point
    // ZVToggle_Monster" gives true and that path.
    page.WaitTargetOnClick = points;
    page.TargetPath = item.Word(1);
    // The hole's own mask darkens the rest.
    if (points) page.ShowBackground = false;
    if (points && (page.TargetUI.empty() || page.TargetPath.empty()))
        throw FormatException(Format("{0}:{1}: a point needs a screen and a widget", file, item.line));
    for (const Outline& part : item.items)
        page.Part.push_back(ReadSettings<GuidePageAsset::PartModel>(part, file));
    return page;
}

static std::shared_ptr<GuidebookAsset> Read(const Outline& outline, const AssetLocation& at) {
    if (outline.items.size() != 1 || outline.items[0].Word(0) != "guidebook")
        throw FormatException(at.file + ": a lesson has one \"guidebook\" at the top");
    const Outline& top = outline.items[0];
    auto book = std::make_shared<GuidebookAsset>(ReadSettings<GuidebookAsset>(top, at.file));
    book->Name = at.key;
    for (const Outline& item : top.items) book->GuidePages.push_back(ReadPage(item, at.file));
    return book;
}

static const bool g_declared = RegisterAsset<GuidebookAsset>({"guide"}, [](const AssetLocation& at) {
    return std::function([outline = Outline::Parse(ReadText(at), at.file), at] { return Read(outline, at); });
});
