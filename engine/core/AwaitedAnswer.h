// Somebody outside has been asked, and may take any time. As long as one is there no task is ended for its
// age (Task.h): whoever hears the answer may write it to that task's own variables.
#pragma once

class AwaitedAnswer {
public:
    AwaitedAnswer() { ++_count; }
    AwaitedAnswer(const AwaitedAnswer&) = delete;
    ~AwaitedAnswer() { --_count; }
    static bool Any() { return _count > 0; }

private:
    static inline int _count = 0;  // of the main thread
};
