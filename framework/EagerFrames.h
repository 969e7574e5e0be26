// While it lives, each frame waits a little for what workers hand over to that dispatcher, so that requests
// which follow each other don't take a frame each. For loading pages, where nothing has to move smoothly.
#pragma once

#include "framework/ThreadBehaviour.h"

class EagerFrames {
public:
    explicit EagerFrames(Zavel::ThreadDispatcher& dispatcher);
    ~EagerFrames();
    EagerFrames(const EagerFrames&) = delete;
};
