/*
 * Turns a book file into a StorybookSO and registers the loader for it.
 */
#include "story/pages/StorybookSO.h"

#include "engine/content/ReadFile.h"
#include "engine/content/Settings.h"

static std::shared_ptr<StorybookSO> Read(const Outline& outline, const std::string& file) {
    if (outline.items.size() != 1 || outline.items[0].Word(0) != "book")
        throw FormatException(file + ": a picture book has one \"book\" at the top");
    auto book = std::make_shared<StorybookSO>();
    for (const Outline& page : outline.items[0].items)
        book->pages.push_back(ReadSettings<StorybookPageSO>(page, file));
    return book;
}

static const bool g_declared = RegisterAsset<StorybookSO>({"book"}, [](const AssetLocation& at) {
    // The text is parsed once here; each call of the returned function builds a new book from the
    // kept outline.
    return std::function(
        [outline = Outline::Parse(ReadText(at), at.file), file = at.file] { return Read(outline, file); });
});
