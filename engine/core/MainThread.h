// The thread that owns the game's state: the one that steps frames. Others hand it work; it runs that work at
// fixed places of each frame, in the order of posting.
#pragma once

#include <functional>

class MainThread {
public:
    static bool IsCurrent();
    static void Post(std::function<void()> work);  // from any thread
    // Runs what is posted, also what that work posts itself; a failure is logged and the rest goes on.
    static void Drain();
    static void Claim();  // makes the calling thread the main one; the first to ask is it by default
};
