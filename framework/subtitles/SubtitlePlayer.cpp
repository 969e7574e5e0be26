/*
 * Walks through the events in their order and shows each on a line taken from a pool. Walk
 * prepares a line ahead of its time, then leaves it to a ShowLine routine of its own, so lines can
 * overlap. The map allSubtitles holds the lines in use by event index until ReturnLine gives them
 * back.
 */
#include "framework/subtitles/SubtitlePlayer.h"

#include "framework/content/ResourceManager.h"

namespace Quarn::Subtitles {

using Zavel::ResourceManager;

void SubtitlePlayer::Play(Ref<VideoPlayer> source) {
    // Stopped routines can't return their lines any more, so the loop below does it for them.
    StopAllRoutines();
    while (!allSubtitles.empty()) ReturnLine(allSubtitles.begin()->first);
    // A change of scene has emptied the pool since the last time.
    ResourceManager::Instance().InitPoolbyGB(subtitlePrefab->Holder(), poolSize);
    if (subtitleData.Events && IsActive()) StartRoutine(Walk(source));
}

Routine SubtitlePlayer::Walk(Ref<VideoPlayer> source) {
    // A copy, so that the events stay valid across the waits.
    const std::vector<EventData> events = *subtitleData.Events;
    for (size_t i = 0; i < events.size(); ++i) {
        const double start = events[i].Start.TotalSeconds();
        const StyleData* style = FindStyle(events[i].Style);
        // Lines that are already over are skipped when the video starts in the middle.
        if (!style || source->Time() > events[i].End.TotalSeconds()) continue;
        co_await TakeLine(i)->PrepareRoutine(*style, events[i]);
        co_await WaitUntil([=] { return source->Time() >= start || !source->IsPlaying(); });
        // The video stopped before this line was due: the walk ends, while lines already showing
        // finish by themselves.
        if (source->Time() < start) {
            ReturnLine(i);
            co_return;
        }
        // Not awaited, so the next line can be prepared while this one shows.
        StartRoutine(ShowLine(i, source, events[i]));
    }
}

Routine SubtitlePlayer::ShowLine(size_t index, Ref<VideoPlayer> source, EventData data) {
    Ref<Subtitle> line = allSubtitles[index];
    line->SetActive(true);
    co_await line->PlayRoutine(source, data);
    ReturnLine(index);
}

const StyleData* SubtitlePlayer::FindStyle(const std::string& name) const {
    if (!subtitleData.Styles || subtitleData.Styles->empty()) return nullptr;
    for (const StyleData& style : *subtitleData.Styles)
        if (style.Name == name) return &style;
    // An unknown name gets the first style; only a script without styles gives none.
    return &subtitleData.Styles->front();
}

// The line is entered in the map at once, so Play can return it even if its font is still loading.
// It stays inactive until ShowLine.
Ref<Subtitle> SubtitlePlayer::TakeLine(size_t index) {
    auto& pool = ResourceManager::Instance();
    Ref<Subtitle> line = pool.GetObjectFromPool(subtitlePrefab->Name())->Get<Subtitle>();
    line->SetActive(false);
    line->Holder().SetParent(subtitleAreaTransform->Holder());
    return allSubtitles[index] = line;
}

void SubtitlePlayer::ReturnLine(size_t index) {
    // The index must be in the map, since an empty node has no mapped value; taking the entry out
    // also lets the loop in Play end.
    auto line = allSubtitles.extract(index);
    if (!line.mapped()) return;
    SceneObject& object = line.mapped()->Holder();
    ResourceManager::Instance().ReturnObjectToPool(object);
    // Where a change of scene took the pool, nobody else would clear the line away.
    if (object.Parent() == &subtitleAreaTransform->Holder()) Destroy(object);
}

}  // namespace Quarn::Subtitles

COMPONENTS(Quarn::Subtitles::SubtitlePlayer)
