/*
 * Builds a Storyboard from a video file and paints it at a given time. ReadStoryboard lays the
 * shots end to end and fetches the sprite of each layer. Draw changes nothing in the board, so the
 * time may jump either way; it paints shots in file order, which the melting relies on.
 */
#include "engine/video/Storyboard.h"

#include "engine/content/Content.h"
#include "engine/content/ReadFile.h"
#include "engine/content/Settings.h"

static std::shared_ptr<Storyboard> ReadStoryboard(const Outline& outline, const std::string& file) {
    if (outline.items.size() != 1 || outline.items[0].Word(0) != "video")
        throw FormatException(file + ": a video file has one \"video\" at the top");
    auto board = std::make_shared<Storyboard>(ReadSettings<Storyboard>(outline.items[0], file));
    float start = 0;
    for (const Outline& line : outline.items[0].items) {
        auto& shot = board->shots.emplace_back(ReadSettings<Storyboard::Shot>(line, file));
        if (!(shot.seconds > 0))
            throw FormatException(file + ":" + std::to_string(line.line) + ": a shot needs seconds=");
        // The shot takes the running sum and leaves its own end there: shots of 6 and 4 seconds
        // start at 0 and 6.
        shot.start = std::exchange(start, start + shot.seconds);
        for (const Outline& picture : line.items) {
            auto& layer = shot.layers.emplace_back(ReadSettings<Storyboard::Layer>(picture, file));
            layer.sprite = Content::Get<Sprite>(picture.Word(1));
            // Without a width, x and y written in to= are dropped as well.
            if (layer.to.z == 0) layer.to = layer.from;
        }
    }
    // Length() reads the last shot, so a board must have one.
    if (board->shots.empty()) throw FormatException(file + ": there are no shots");
    return board;
}

static const bool g_declared = RegisterAsset<Storyboard>({"video"}, [](const AssetLocation& at) {
    return std::function([outline = Outline::Parse(ReadText(at), at.file), file = at.file] {
        return ReadStoryboard(outline, file);
    });
});

void Storyboard::Draw(Painter& painter, Vec2 size, float time, const Color& tint) const {
    const float unit = size.y * 9 / 16;
    painter.PushClip({0, 0, size.x, size.y});
    for (const Shot& shot : shots) {
        float at = time - shot.start;
        if (at < 0 || at > shot.seconds + kMelt) continue;  // the next one melts over its end
        // The way includes the melt: a shot of 6 seconds keeps moving until 6.8, while the next
        // one covers it.
        float way = at / (shot.seconds + kMelt), eased = way * way * (3 - 2 * way);
        // A later shot fades in over the one before, which does not fade out. The first has
        // nothing to melt from and is there at once.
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
