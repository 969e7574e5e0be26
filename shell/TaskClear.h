// The banner that slides in with short notices, one after the other.
#pragma once

#include "engine/ui/UIText.h"
#include "framework/Names.h"

enum class EnumNoteType { UnlockDispatch, AddDispatchMcount };

class TaskClear : public Component {
    PANEL(TaskClear, Component, field(TaskContent), field(FadeinTime), field(FadeOutTime),
          field(NoteDelayTime))

public:
    // Each notice is shown once on this device.
    void Queues(EnumNoteType type, int value);

private:
    Routine ShowNotes();

    Ref<UIText> TaskContent;
    float FadeinTime = 3, FadeOutTime = 3, NoteDelayTime = 0;  // seconds
    std::deque<std::string> Notes;
};
