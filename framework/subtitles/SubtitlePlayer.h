// Shows the lines of a subtitle script over a video, by the video's clock:
//
//     _subtitlePlayer->SetSubtitleData(AssParser::Parse(script));
//     _videoPlayer->started.Add(_subtitlePlayer.Get(), &SubtitlePlayer::Play);
#pragma once

#include "framework/subtitles/Subtitle.h"

namespace Quarn::Subtitles {

class SubtitlePlayer : public Component {
    COMPONENT(SubtitlePlayer, Component, field(subtitlePrefab), field(subtitleAreaTransform))

public:
    void SetSubtitleData(AssSubtitleData data) { subtitleData = std::move(data); }
    // Begins anew from the time where the video is. A line whose style is missing takes the first one.
    void Play(Ref<VideoPlayer> source);

private:
    static constexpr int poolSize = 5;
    Routine Walk(Ref<VideoPlayer> source);
    Routine ShowLine(size_t index, Ref<VideoPlayer> source, EventData data);
    Ref<Subtitle> TakeLine(size_t index);
    void ReturnLine(size_t index);
    const StyleData* FindStyle(const std::string& name) const;

    Ref<Subtitle> subtitlePrefab;
    Ref<UIRect> subtitleAreaTransform;  // the lines lie inside it
    // Taken from the pool, by the place of their event in the script.
    std::map<size_t, Ref<Subtitle>> allSubtitles;
    AssSubtitleData subtitleData;
};

}  // namespace Quarn::Subtitles
