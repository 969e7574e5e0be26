#include "shell/Pictures.h"

#include "engine/ui/UISelectable.h"
#include "framework/content/ZVAddressable.h"
#include "shell/GameApplication.h"

class WantedPicture : public Component {
    LOCAL_COMPONENT(WantedPicture, Component)

public:
    std::optional<std::string> key;    // that the image is waiting for; none once it has its picture
    std::optional<std::string> shown;  // that the picture came from
};

Task<> ShowPicture(Ref<UIImage> image, std::string key, std::string fallback) {
    auto& wanted = image->Holder().GetOrAdd<WantedPicture>();
    wanted.key = key;
    // It would be a white square until then, or what the row has shown before. A button keeps its look.
    bool isButton = bool(image->Holder().Get<UISelectable>());
    if (!image->GetSprite() || (wanted.shown != key && !isButton)) image->SetEnabled(false);
    ContentHandle<std::shared_ptr<Sprite>> loading;
    std::shared_ptr<Sprite> picture = GameApplication::Instance()->ErrorSprite();
    if (ZVAddressable::TryLoadAssetAsync<Sprite>(key, loading) ||
        ZVAddressable::TryLoadAssetAsync<Sprite>(fallback, loading))
        picture = co_await loading;
    if (!image || image->Holder().Get<WantedPicture>()->key != key) co_return;
    ShowPicture(*image, picture);
    image->Holder().Get<WantedPicture>()->shown = key;
}

void ShowPicture(UIImage& image, std::shared_ptr<Sprite> picture) {
    auto& wanted = image.Holder().GetOrAdd<WantedPicture>();
    wanted.key.reset(), wanted.shown.reset();
    image.SetEnabled(true);
    image.SetSprite(std::move(picture));
}
