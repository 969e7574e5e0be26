#include "engine/core/Task.h"

#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

#include "engine/core/Clock.h"
#include "engine/core/Gate.h"
#include "engine/core/Log.h"

// Who cancels something knows it; nobody else needs to.
static bool IsCanceled(const std::exception_ptr& failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const TaskCanceledException&) {
        return true;
    } catch (...) {
        return false;
    }
}

TaskStateBase::~TaskStateBase() {
    if (_failure && !_observed && !IsCanceled(_failure)) LogError(MessageOf(_failure));
}

void TaskStateBase::Fail(std::exception_ptr failure) {
    _failure = std::move(failure);
    Complete();
}

void TaskStateBase::OnCompleted(std::function<void()> continuation) {
    if (_completed)
        continuation();
    else
        _continuations.push_back(std::move(continuation));
}

void TaskStateBase::Observe() {
    if (!_completed) throw InvalidOperationException("the task is not complete");
    _observed = true;
    if (_failure) std::rethrow_exception(_failure);
}

void TaskStateBase::Complete() {
    _completed = true;
    auto continuations = std::move(_continuations);
    for (auto& next : continuations) next();
}

// By due time, those of one millisecond in the order they were asked for.
static std::multimap<int64_t, TaskCompletionSource<>>& Delays() {
    static std::multimap<int64_t, TaskCompletionSource<>> delays;
    return delays;
}

// With the frame in which they were asked for.
static std::vector<std::pair<int64_t, TaskCompletionSource<>>>& Frames() {
    static std::vector<std::pair<int64_t, TaskCompletionSource<>>> frames;
    return frames;
}

Task<> Delay(int64_t milliseconds) {
    TaskCompletionSource<> source;
    if (milliseconds <= 0)
        source.SetResult();
    else
        Delays().emplace(Clock::Milliseconds() + milliseconds, source);
    return source.GetTask();
}

Task<> NextFrameTask() {
    TaskCompletionSource<> source;
    Frames().emplace_back(Clock::FrameCount(), source);
    return source.GetTask();
}

void FinishDelays() {
    std::vector<TaskCompletionSource<>> due;
    // Input comes before this: what its handlers ask for waits for another frame.
    std::erase_if(Frames(), [&](auto& next) {
        bool over = next.first < Clock::FrameCount();
        if (over) due.push_back(next.second);
        return over;
    });
    auto end = Delays().upper_bound(Clock::Milliseconds());
    for (auto it = Delays().begin(); it != end; ++it) due.push_back(it->second);
    Delays().erase(Delays().begin(), end);
    for (auto& source : due) source.SetResult();
}

Task<> WhenAll(std::vector<Task<>> tasks) {
    std::exception_ptr first;
    for (const Task<>& task : tasks) {
        try {
            co_await task;
        } catch (...) {
            if (!first) first = std::current_exception();
        }
    }
    if (first) std::rethrow_exception(first);
}

namespace {

// Starting a thread costs as much as a request to the server, so each stays for more work. There is always
// one for each piece: work may wait for the network.
class Workers {
public:
    void Run(std::function<void()> work) {
        std::lock_guard lock(_lock);
        _work.push_back(std::move(work));
        if (_work.size() > _idle)
            std::thread([this] { Live(); }).detach();
        else
            _more.notify_one();
    }

private:
    void Live() {
        std::unique_lock lock(_lock);
        while (true) {
            ++_idle;
            _more.wait(lock, [this] { return !_work.empty(); });
            --_idle;
            auto work = std::move(_work.front());
            _work.pop_front();
            lock.unlock();
            work();
            work = {};
            lock.lock();
        }
    }

    std::mutex _lock;
    std::condition_variable _more;
    std::deque<std::function<void()>> _work;
    size_t _idle = 0;
};

}  // namespace

void RunOnWorker(std::function<void()> work) {
    static Workers& workers = *new Workers;  // outlives everybody who still waits in it
    workers.Run(std::move(work));
}

void Gate::Pass::Open() {
    auto gate = std::exchange(_gate, nullptr);
    if (!gate) return;
    if (gate->waiting.empty()) {
        gate->taken = false;
        return;
    }
    auto next = gate->waiting.front();
    gate->waiting.pop_front();
    MainThread::Post([next] { next.resume(); });
}
