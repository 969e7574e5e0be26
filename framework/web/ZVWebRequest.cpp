/*
 * Runs HTTP requests through libcurl on a worker thread and brings their outcome to an operation
 * on the main thread. GET and HEAD both pass through Run, which awaits the address, starts Fetch,
 * polls until it completes and converts the answer. Both threads share one WebAnswer: while the
 * request runs, the main thread reads only its atomic progress, and the body and headers after
 * that.
 */
#include "framework/web/ZVWebRequest.h"

#include <curl/curl.h>

#include "engine/core/Clock.h"
#include "engine/core/Number.h"
#include "engine/core/Text.h"
#include "framework/Exceptions.h"

namespace Zavel::Net {

using Exceptions::ZVWebRequestException;

enum class Method { Get, Head };

// ---------------------------------------------------------------- the HTTP client, on a worker thread

static size_t AddToBody(char* data, size_t, size_t size, void* answer) {
    auto& body = static_cast<WebAnswer*>(answer)->body;
    body.insert(body.end(), data, data + size);
    // libcurl calls this once for each piece of the body, and a count other than the one it passed
    // would abort the transfer.
    return size;
}

static size_t AddHeader(char* data, size_t, size_t size, void* answer) {
    std::string_view line(data, size);
    auto& headers = static_cast<WebAnswer*>(answer)->headers;
    if (line.starts_with("HTTP/")) headers.clear();  // a redirected request has several answers
    // Cuts at the first colon, so a value may contain more of them. The blank line that closes the
    // headers has none and is skipped; a repeated name keeps its last value.
    if (size_t colon = line.find(':'); colon != line.npos)
        headers[ToLower(line.substr(0, colon))] = Trim(line.substr(colon + 1));
    return size;
}

static int TellProgress(void* answer, curl_off_t size, curl_off_t received, curl_off_t, curl_off_t) {
    // The total is 0 while it is unknown, and dividing by it must be avoided. 512 of 2048 bytes
    // give 0.25.
    if (size > 0) static_cast<WebAnswer*>(answer)->progress = float(double(received) / double(size));
    // Anything but 0 would abort the transfer.
    return 0;
}

static void Fetch(Method method, const std::string& url, WebAnswer& answer) {
    // A static local is initialised once, even when several workers get here together; the others
    // wait for it.
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    // The handle is released on every way out, also when a failure throws.
    std::unique_ptr<CURL, void (*)(CURL*)> request(ready == CURLE_OK ? curl_easy_init() : nullptr,
                                                   curl_easy_cleanup);
    if (!request) throw ZVWebRequestException("the HTTP client can't start");
    char error[CURL_ERROR_SIZE] = "";
    // The setter is variadic and converts nothing, so numeric options must be passed as long: 1L,
    // not 1.
    auto set = [&](CURLoption option, auto value) { curl_easy_setopt(request.get(), option, value); };
    set(CURLOPT_URL, url.c_str());
    set(CURLOPT_NOBODY, method == Method::Head ? 1L : 0L);
    // Addresses come from downloaded documents: they must not reach files or other services.
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    // A proxy would look for the game's own web side on its own machine.
    if (url.starts_with("http://127.0.0.1:")) set(CURLOPT_PROXY, "");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_FAILONERROR, 1L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_ERRORBUFFER, error);
    // Requests outlive their time-outs, but not for ever.
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, 600L);
    // The size is read from the header itself, so that one that is no number is told.
    set(CURLOPT_IGNORE_CONTENT_LENGTH, method == Method::Head ? 1L : 0L);
    set(CURLOPT_WRITEFUNCTION, AddToBody);
    set(CURLOPT_WRITEDATA, &answer);
    set(CURLOPT_HEADERFUNCTION, AddHeader);
    set(CURLOPT_HEADERDATA, &answer);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, TellProgress);
    set(CURLOPT_XFERINFODATA, &answer);
    // A status of 400 or above fails here too, because of FAILONERROR. The buffer has the more
    // exact text, but it can stay empty; then the general text for the code is used.
    if (CURLcode result = curl_easy_perform(request.get()); result != CURLE_OK)
        throw ZVWebRequestException(*error ? error : curl_easy_strerror(result));
}

// ---------------------------------------------------------------- operations, on the main thread

// Once a frame at most, as the pollers look.
constexpr int kPollMilliseconds = 16;

// Everything is taken by value, because the coroutine outlives the call that started it and
// references could dangle after the first wait.
template <class M>
static Task<> Run(WebOperation<M> operation, Method method, std::function<Task<std::string>()> urlTask,
                  std::function<M(WebAnswer&)> convert, std::function<void(const M&)> callback, int timeout) {
    try {
        std::string url = co_await urlTask();
        // Owned by the worker's lambda as well, so it lives as long as either side needs it.
        auto answer = std::make_shared<WebAnswer>();
        Task<> request = ::Run([method, url, answer] { Fetch(method, url, *answer); });
        int64_t end = Clock::Milliseconds() + timeout;
        while (!request.Completed()) {
            operation->DownloadProgress = answer->progress;
            // A time-out doesn't stop the loop or the request. Fail ignores an operation that is
            // already done, so reaching this again on later polls changes nothing.
            if (Clock::Milliseconds() >= end)
                operation->Fail(std::make_exception_ptr(ZVWebRequestException("Time Out")));
            co_await Delay(kPollMilliseconds);
        }
        // There is no value to take; this brings an exception from Fetch over to the catch below.
        request.Result();
        operation->Result = convert(*answer);
        if (callback) callback(operation->Result);
        operation->Succeed();
    } catch (...) {
        // A failure of the address, the request, the conversion or the callback ends up here.
        operation->Fail(std::current_exception());
    }
}

template <class M>
void ZVWebRequest::HttpGet(WebOperation<M> operation, std::function<Task<std::string>()> urlTask,
                           std::function<void(const M&)> callback, int timeout) {
    // Bytes are moved out, since nobody reads the body afterwards; a text is built from the same
    // bytes without any change of encoding.
    auto body = [](WebAnswer& answer) {
        if constexpr (std::is_same_v<M, Bytes>)
            return std::move(answer.body);
        else
            return M(answer.body.begin(), answer.body.end());
    };
    Run<M>(std::move(operation), Method::Get, std::move(urlTask), body, std::move(callback), timeout);
}
// The template's body is in this source, so other sources can link it only for the types
// instantiated here; a further type needs its own line.
template void ZVWebRequest::HttpGet(WebOperation<std::string>, std::function<Task<std::string>()>,
                                    std::function<void(const std::string&)>, int);
template void ZVWebRequest::HttpGet(WebOperation<Bytes>, std::function<Task<std::string>()>,
                                    std::function<void(const Bytes&)>, int);

template <class M>
void ZVWebRequest::HttpHead(WebOperation<M> operation, const std::string& url,
                            std::function<M(WebAnswer&)> func, std::function<void(const M&)> callback,
                            int timeout) {
    Run<M>(
        std::move(operation), Method::Head, [url] { return Immediately(url); }, std::move(func),
        std::move(callback), timeout);
}

AsyncWebOperationHandle<int64_t> ZVWebRequest::GetDownloadSizeAsync(const std::string& url, int timeout) {
    auto operation = std::make_shared<AsyncWebOperationHandleBase<int64_t>>();
    auto length = [](WebAnswer& answer) {
        // AddHeader stored the names in lower case, so this finds the header however the server
        // spelled it.
        auto it = answer.headers.find("content-length");
        return it == answer.headers.end() ? 0 : Parse<int64_t>(it->second);
    };
    HttpHead<int64_t>(operation, url, length, {}, timeout);
    return AsyncWebOperationHandle<int64_t>(operation);
}

}  // namespace Zavel::Net
