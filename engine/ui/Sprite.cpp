// Pictures of the content: as sprites for widgets, and as plain textures. A vector picture says in its
// first element which borders keep their size when it is stretched: <svg data-border="24" ...>.
#include "engine/ui/Sprite.h"

#include "engine/content/Content.h"
#include "engine/content/ReadFile.h"
#include "engine/ui/UILayout.h"

namespace {

bool IsVector(const AssetLocation& at) { return at.file.ends_with(".svg"); }

Texture ReadTexture(const AssetLocation& at) {
    return at.parameters.empty() ? Texture::Load(at.file) : Texture::Decode(ReadText(at));
}

Border ReadBorder(std::string_view vectorPicture) {
    static constexpr std::string_view kMark = "data-border=\"";
    size_t begin = vectorPicture.substr(0, vectorPicture.find('>')).find(kMark);
    if (begin == vectorPicture.npos) return {};
    begin += kMark.size();
    UIPadding sides =
        FieldText<UIPadding>::Parse(vectorPicture.substr(begin, vectorPicture.find('"', begin) - begin));
    return {sides.left, sides.bottom, sides.right, sides.top};
}

const bool g_declared =
    RegisterAsset<Texture>(
        {"svg", "png", "jpg"},
        [](const AssetLocation& at) {
            return std::function([texture = ReadTexture(at)] { return std::make_shared<Texture>(texture); });
        }) &&
    RegisterAsset<Sprite>({"svg", "png", "jpg"}, [](const AssetLocation& at) {
        return std::function(
            [sprite = Sprite{ReadTexture(at), IsVector(at) ? ReadBorder(ReadFile(at.file)) : Border()}] {
                return std::make_shared<Sprite>(sprite);
            });
    });

}  // namespace
