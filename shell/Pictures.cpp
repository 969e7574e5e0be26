#include "shell/Pictures.h"

#include "framework/content/ZVAddressable.h"
#include "shell/GameApplication.h"

// The key that an image is waiting for; none once it has its picture.
class WantedPicture : public Component {
    LOCAL_COMPONENT(WantedPicture, Component)

public:
    std::optional<std::string> key;
};

Task<> ShowPicture(Ref<UIImage> image, std::string key, std::string fallback) {
    image->Holder().GetOrAdd<WantedPicture>().key = key;
    if (!image->GetSprite()) image->SetEnabled(false);  // it would be a white square until then
    ContentHandle<std::shared_ptr<Sprite>> loading;
    std::shared_ptr<Sprite> picture = GameApplication::Instance()->ErrorSprite();
    if (ZVAddressable::TryLoadAssetAsync<Sprite>(key, loading) ||
        ZVAddressable::TryLoadAssetAsync<Sprite>(fallback, loading))
        picture = co_await loading;
    if (image && image->Holder().Get<WantedPicture>()->key == key) ShowPicture(*image, picture);
}

void ShowPicture(UIImage& image, std::shared_ptr<Sprite> picture) {
    image.Holder().GetOrAdd<WantedPicture>().key.reset();
    image.SetEnabled(true);
    image.SetSprite(std::move(picture));
}
