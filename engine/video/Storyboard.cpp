#include "engine/video/Storyboard.h"

#include "engine/content/Content.h"
#include "engine/content/Outline.h"
#include "engine/content/ReadFile.h"

static void ReadSetting(const Outline::Setting& setting, Storyboard::Layer& layer) {
    if (setting.name == "from")
        layer.from = layer.to = FieldText<Vec3>::Parse(setting.value);
    else if (setting.name == "to")
        layer.to = FieldText<Vec3>::Parse(setting.value);
    else if (setting.name == "appear")
        layer.appear = FieldText<float>::Parse(setting.value);
    else
        throw FormatException("a picture has no " + setting.name + "=");
}

static std::shared_ptr<Storyboard> ReadStoryboard(const Outline& file) {
    if (file.items.size() != 1 || file.items[0].Word(0) != "video")
        throw FormatException("it begins with \"video\"");
    auto board = std::make_shared<Storyboard>();
    for (const auto& setting : file.items[0].settings)
        if (setting.name == "music") board->music = Content::Get<AudioClip>(setting.value);
    float start = 0;
    for (const Outline& line : file.items[0].items) {
        auto& shot = board->shots.emplace_back(Storyboard::Shot{.start = start});
        for (const auto& setting : line.settings)
            if (setting.name == "seconds") shot.seconds = FieldText<float>::Parse(setting.value);
        if (!(shot.seconds > 0)) throw FormatException("a shot needs its seconds=");
        start += shot.seconds;
        for (const Outline& picture : line.items) {
            auto& layer =
                shot.layers.emplace_back(Storyboard::Layer{.sprite = Content::Get<Sprite>(picture.Word(1))});
            layer.from = layer.to = {0, 0, 1};
            for (const auto& setting : picture.settings) ReadSetting(setting, layer);
        }
    }
    if (board->shots.empty()) throw FormatException("there are no shots");
    return board;
}

static const bool g_declared = RegisterAsset<Storyboard>({"video"}, [](const AssetLocation& at) {
    return std::function([file = Outline::Parse(ReadText(at), at.file)] { return ReadStoryboard(file); });
});

void Storyboard::Draw(Painter& painter, Vec2 size, float time, const Color& tint) const {
    const float unit = std::max(size.x, size.y * 9 / 16);
    painter.PushClip({0, 0, size.x, size.y});
    for (const Shot& shot : shots) {
        float at = time - shot.start;
        if (at < 0 || at > shot.seconds + kMelt) continue;  // the next one melts over its end
        float way = at / (shot.seconds + kMelt), eased = way * way * (3 - 2 * way);
        float melt = shot.start > 0 ? Clamp01(at / kMelt) : 1;
        for (const Layer& layer : shot.layers) {
            Vec3 place = Lerp(layer.from, layer.to, eased);
            float alpha = melt * (layer.appear > 0 ? Clamp01((at - layer.appear) / kMelt) : 1);
            if (alpha <= 0) continue;
            Vec2 picture = layer.sprite->Size() * (place.z * unit / layer.sprite->Size().x);
            Vec2 corner = size / 2 + Vec2{place.x, place.y} * unit - picture / 2;
            painter.Draw(Rect{corner.x, corner.y, picture.x, picture.y},
                         Picture{.texture = layer.sprite->texture, .color = tint.WithAlpha(tint.a * alpha)});
        }
    }
    painter.PopClip();
}
