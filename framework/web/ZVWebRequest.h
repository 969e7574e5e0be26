// Fetches documents and files over HTTP. Each call returns at once; await the handle's task, or look at the
// handle every frame. Everything here belongs to the main thread.
//
//     std::string text = co_await ZVWebRequest::LoadWebDataAsync<std::string>(url, 5000).Task();
//
// A failure is a ZVWebRequestException with the HTTP client's text, or "Time Out".
#pragma once

#include <atomic>
#include <map>
#include <string>

#include "engine/core/Bytes.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"

namespace Zavel::Net {

// The state of one operation, written by its request. The first outcome counts: a request that ends well
// after its time-out still stores its result, but the task stays failed.
template <class T>
class AsyncWebOperationHandleBase {
public:
    float DownloadProgress = 0;  // 0 to 1; stays 0 while the length is unknown
    std::exception_ptr OperationException;
    T Result{};
    Event<> Completed;

    bool IsDone() const { return _isDone; }
    ::Task<T> Task() const { return _source.GetTask(); }

    void Succeed() {
        DownloadProgress = 1;
        SetDone();
        _source.SetResult(Result);
    }
    void Fail(std::exception_ptr failure) {
        if (_isDone) return;
        OperationException = failure;
        SetDone();
        _source.SetException(failure);
    }

private:
    void SetDone() {
        _isDone = true;
        Completed.Raise();
    }
    bool _isDone = false;
    TaskCompletionSource<T> _source;
};

template <class T>
using WebOperation = std::shared_ptr<AsyncWebOperationHandleBase<T>>;

// The caller's view of an operation.
template <class T>
class AsyncWebOperationHandle {
public:
    explicit AsyncWebOperationHandle(WebOperation<T> operation) : m_Operation(std::move(operation)) {}
    float DownloadProgress() const { return m_Operation->DownloadProgress; }
    std::exception_ptr OperationException() const { return m_Operation->OperationException; }
    bool IsDone() const { return m_Operation->IsDone(); }
    const T& Result() const { return m_Operation->Result; }
    ::Task<T> Task() const { return m_Operation->Task(); }
    // Raised when the operation ends, before its task resumes anybody; Result() holds what it gave.
    Event<>& Completed() const { return m_Operation->Completed; }

private:
    WebOperation<T> m_Operation;
};

struct WebAnswer {
    Bytes body;
    std::map<std::string, std::string> headers;  // names in lower case
    std::atomic<float> progress = 0;
};

class ZVWebRequest {
public:
    // M is std::string for a text or Bytes for a file. Time-outs are milliseconds.
    template <class M>
    static AsyncWebOperationHandle<M> LoadWebDataAsync(const std::string& url, int timeout) {
        auto operation = std::make_shared<AsyncWebOperationHandleBase<M>>();
        HttpGet<M>(
            operation, [url] { return Immediately(url); }, {}, timeout);
        return AsyncWebOperationHandle<M>(operation);
    }
    // What a download would fetch, in bytes; 0 when the server does not say.
    static AsyncWebOperationHandle<int64_t> GetDownloadSizeAsync(const std::string& url, int timeout);

    // Runs a GET into an operation of the caller's own. The address is asked for first, and the time-out
    // counts from then on. The callback gets the result before the operation ends; its failure fails the
    // operation.
    template <class M>
    static void HttpGet(WebOperation<M> operation, std::function<Task<std::string>()> urlTask,
                        std::function<void(const M&)> callback, int timeout);
    // The same with a HEAD, whose result `func` takes from the answer's headers.
    template <class M>
    static void HttpHead(WebOperation<M> operation, const std::string& url, std::function<M(WebAnswer&)> func,
                         std::function<void(const M&)> callback, int timeout);

private:
    static Task<std::string> Immediately(std::string url) { co_return url; }
};

}  // namespace Zavel::Net
