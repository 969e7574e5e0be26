/*
 * Turns stage numbers into banner texts, drops those that are no news by the value stored on the
 * device, and slides the rest in one after the other.
 */
#include "shell/TaskClear.h"

#include "engine/core/Format.h"
#include "engine/platform/StoredSettings.h"
#include "engine/scene/Tween.h"
#include "shell/GameApplication.h"

void TaskClear::Queues(EnumNoteType type, int value) {
    struct Note {
        const char* key;
        int text, stageOffset;
        bool rising;  // only a higher value than the last is news
    };
    static constexpr Note notes[] = {{"UnlockDispatchKey", 2352_text, 0, true},
                                     {"AddCanDispatchMCountKey", 2353_text, 100'000, false}};
    // The enum's value is the index, so the rows must keep the order of EnumNoteType.
    const Note& note = notes[int(type)];
    if (StoredSettings::Has(note.key)) {
        int last = StoredSettings::GetInt(note.key);
        // With 7 stored, an unlock of 5 or 7 is dropped, while the other kind drops 7 and shows 5.
        if (note.rising ? last >= value : last == value) return;
    }
    StoredSettings::Set(note.key, value);
    Notes.push_back(Format(Text(note.text), GameApplication::StageNumToIslandName(value - note.stageOffset)));
    // The front notice stays queued until its banner is back home, so a size of 1 means that no
    // ShowNotes is running yet.
    if (Notes.size() == 1) StartRoutine(ShowNotes());
}

Routine TaskClear::ShowNotes() {
    constexpr float kWay = 570;  // canvas units
    for (; !Notes.empty(); Notes.pop_front()) {
        TaskContent->SetText(Notes.front());
        Vec3 home = Holder().position;
        Tween::MoveLocal(Holder(), home + Vec3{kWay, 0, 0}, FadeinTime);
        co_await WaitSeconds(FadeinTime + NoteDelayTime);
        Tween::MoveLocal(Holder(), home, FadeOutTime);
        co_await WaitSeconds(FadeOutTime);
    }
}

COMPONENTS(TaskClear)
