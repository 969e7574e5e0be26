// For tests of the client's own connections against the real servers, over the loopback interface.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "engine/core/Patience.h"
#include "engine/scene/Loop.h"

// Frames pass until the condition holds, for 5 seconds or, on a busy machine, more.
inline void Until(const std::function<bool()>& done) {
    for (Patience patience(5000); !done() && !patience.Over();) {
        Loop::Step(0.001);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(done());
}

template <class T>
T Await(const Task<T>& task) {
    Until([&] { return task.Completed(); });
    return task.Result();
}
