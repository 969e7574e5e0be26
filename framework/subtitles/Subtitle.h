// One subtitle line on the screen: a text with an outline and a shadow, or on a box.
#pragma once

#include "engine/ui/UIText.h"
#include "engine/video/VideoPlayer.h"
#include "framework/subtitles/AssSubtitleData.h"

namespace Quarn::Subtitles {

class Subtitle : public Component {
    COMPONENT(Subtitle, Component, field(text), field(opaqueBox))

public:
    static constexpr float fadeDuration = 0.5f;  // seconds

    // Makes the line invisible and, once its font is there, dresses it in its style at its place.
    Routine PrepareRoutine(StyleData style, EventData data);
    // Fades in, stays until shortly before the line's end and fades out, by the video's clock.
    Routine PlayRoutine(Ref<VideoPlayer> source, EventData data);

private:
    void CrossFadeAlpha(float alpha, float duration);
    void Place(const StyleData& style, const EventData& data);

    Ref<UIText> text;
    Ref<UIImage> opaqueBox;
};

}  // namespace Quarn::Subtitles
