#include "engine/core/Task.h"

#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

#include "engine/core/AwaitedAnswer.h"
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
        _continuations.push_back({std::move(continuation), {}});
}

void TaskStateBase::Resume(std::coroutine_handle<> waiting) {
    if (_abandoned)
        waiting.destroy();
    else
        _continuations.push_back({{}, waiting});
}

void TaskStateBase::Forget(std::coroutine_handle<> waiting) {
    std::erase_if(_continuations, [&](const Continuation& next) { return next.frame == waiting; });
}

std::list<detail::OwnerKeep*>& detail::OwnerKeep::All() {
    static auto& all = *new std::list<OwnerKeep*>;
    return all;
}

void EndTasksOf(const Object& object) {
    if (AwaitedAnswer::Any()) return;
    auto& all = detail::OwnerKeep::All();
    auto isIts = [&](const detail::OwnerKeep* owner) { return &*owner->_keep == &object; };
    // With one task go those that wait for it.
    for (auto it = all.end(); (it = std::find_if(all.begin(), all.end(), isIts)) != all.end();)
        (*it)->frame.destroy();
}

void TaskStateBase::Abandon() {
    if (_completed) return;
    _abandoned = true;
    auto continuations = std::move(_continuations);
    for (auto& next : continuations)
        if (next.frame) next.frame.destroy();
}

Completer::~Completer() {
    if (_state->_completers.fetch_sub(1, std::memory_order_acq_rel) > 1 || _state->_completed) return;
    if (MainThread::IsCurrent())
        _state->Abandon();
    else
        MainThread::Post([state = _state] { state->Abandon(); });
}

void TaskStateBase::Observe() {
    if (!_completed) throw InvalidOperationException("the task is not complete");
    _observed = true;
    if (_failure) std::rethrow_exception(_failure);
}

void TaskStateBase::Complete() {
    _completed = true;
    auto continuations = std::move(_continuations);
    for (auto& next : continuations) next.frame ? next.frame.resume() : next.call();
}

// By due time, those of one millisecond in the order they were asked for.
// Never freed, like all that may hold tasks at the program's end: nothing is to run then.
static std::multimap<int64_t, TaskCompletionSource<>>& Delays() {
    static auto& delays = *new std::multimap<int64_t, TaskCompletionSource<>>;
    return delays;
}

// With the frame in which they were asked for.
static std::vector<std::pair<int64_t, TaskCompletionSource<>>>& Frames() {
    static auto& frames = *new std::vector<std::pair<int64_t, TaskCompletionSource<>>>;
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

// Starting a thread costs as much as a request to the server, so each stays a while for more work. There is
// always one for each piece: work may wait for the network.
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
            bool called = _more.wait_for(lock, std::chrono::seconds(5), [this] { return !_work.empty(); });
            --_idle;
            if (!called) return;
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
    MainThread::Post([next, gate] {
        if (*next)
            next->resume();
        else
            Pass{gate};
    });
}
