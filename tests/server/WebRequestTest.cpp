/*
 * Runs ZVWebRequest's downloads against a WebServer that the same test program holds, and checks
 * texts, files, sizes and failures. The fixture fills a folder for the server to serve, and a test
 * may give the server a fault for one path before it sends the request. Outcome then waits for
 * handle and task together and turns the result into a string to compare. No test may read a
 * result as final before Outcome has returned.
 */
#include <filesystem>
#include <fstream>

#include "engine/core/Log.h"
#include "framework/Exceptions.h"
#include "framework/web/ZVWebRequest.h"
#include "server/WebServer.h"
#include "tests/server/ServerFixture.h"

using namespace Zavel::Net;

namespace {

// The real client against the real server, over the loopback interface.
class WebRequests : public testing::Test {
protected:
    WebRequests() {
        std::filesystem::remove_all(folder);
        // Drops the errors that the tests provoke; the destructor puts an empty sink back.
        SetErrorSink([](const std::string&) {});
        std::filesystem::create_directories(folder + "/deep");
        std::ofstream(folder + "/deep/text.json") << "{\"名\": 1}";
        // The link leads out of the served folder. TellWhatWentWrong expects 404 for it, the same
        // answer as for a file that isn't there.
        std::filesystem::create_symlink("/etc/passwd", folder + "/outside");
        std::ofstream(folder + "/large") << std::string(8'000'000, 'x');
    }
    ~WebRequests() override {
        SetErrorSink({});
        std::filesystem::remove_all(folder);
    }
    // "ok", or the failure's message, which the handle and its task must agree on.
    template <class T>
    static std::string Outcome(const AsyncWebOperationHandle<T>& handle) {
        // Both are awaited, because the lines below compare them and one may be finished before
        // the other.
        Until([&] { return handle.IsDone() && handle.Task().Completed(); });
        EXPECT_EQ(handle.Task().Failed(), handle.OperationException() != nullptr);
        if (!handle.OperationException()) return "ok";
        EXPECT_THROW(handle.Task().Result(), Exception);
        return MessageOf(handle.OperationException());
    }

    static constexpr int kLongEnough = 60'000;  // milliseconds, also on a busy machine
    std::string folder = testing::TempDir() + "web_requests";
    // Declared after folder, whose path it takes. The constructor's body runs after this, so the
    // server exists before the files do.
    WebServer server{folder, 0};
};

}  // namespace

TEST_F(WebRequests, ReachThisMachineWhateverProxyIsSet) {
    // A client that followed this variable would turn to port 9 and never reach the server under
    // test.
    setenv("http_proxy", "http://127.0.0.1:9", 1);
    auto text = ZVWebRequest::LoadWebDataAsync<std::string>(server.Url("/deep/text.json"), kLongEnough);
    EXPECT_EQ(Outcome(text), "ok");
    unsetenv("http_proxy");
}

TEST_F(WebRequests, GiveTextsFilesAndSizes) {
    auto text = ZVWebRequest::LoadWebDataAsync<std::string>(server.Url("/deep/text.json"), kLongEnough);
    auto file = ZVWebRequest::LoadWebDataAsync<Bytes>(server.Url("/large"), kLongEnough);
    auto size = ZVWebRequest::GetDownloadSizeAsync(server.Url("/large"), kLongEnough);
    EXPECT_FALSE(file.IsDone());
    int completed = 0;
    // The sizes are added up, so 8'000'000 also proves that the callback ran exactly once; a
    // second run would make it 16'000'000.
    file.Completed().Add([&] { completed += int(file.Result().size()); });
    EXPECT_EQ(Outcome(text), "ok");
    EXPECT_EQ(Outcome(file), "ok");
    EXPECT_EQ(Outcome(size), "ok");
    EXPECT_EQ(text.Result(), "{\"名\": 1}");
    EXPECT_EQ(completed, 8'000'000);
    EXPECT_EQ(file.DownloadProgress(), 1);
    EXPECT_EQ(size.Task().Result(), 8'000'000);
}

TEST_F(WebRequests, TellWhatWentWrong) {
    server.SetFault({.path = "/large", .breakOff = true});
    struct {
        std::string url;
        const char* says;
    } cases[] = {
        {server.Url("/missing"), "404"},
        {server.Url("/outside"), "404"},
        {server.Url("/large"), "transfer closed"},
        {"file:///etc/passwd", "not supported"},
    };
    for (auto& c : cases) {
        auto handle = ZVWebRequest::LoadWebDataAsync<std::string>(c.url, kLongEnough);
        EXPECT_THAT(Outcome(handle), testing::HasSubstr(c.says)) << c.url;
        // The message alone is not enough, callers also rely on the exception's type.
        EXPECT_THROW(handle.Task().Result(), Zavel::Exceptions::ZVWebRequestException);
    }
}

TEST_F(WebRequests, ReadTheSizeFromTheHeader) {
    server.SetFault({.path = "/large", .length = ""});
    EXPECT_EQ(Outcome(ZVWebRequest::GetDownloadSizeAsync(server.Url("/large"), kLongEnough)), "ok");
    server.SetFault({.path = "/large", .length = "many"});
    auto spoilt = ZVWebRequest::GetDownloadSizeAsync(server.Url("/large"), kLongEnough);
    // Called only to wait for the end; the text of the message doesn't matter here.
    Outcome(spoilt);
    EXPECT_THROW(spoilt.Task().Result(), FormatException);
}

TEST_F(WebRequests, StayFailedWhenTheAnswerComesAfterTheTimeOut) {
    // The answers come after 200 milliseconds, the requests give up after 30.
    server.SetFault({.path = "/deep/text.json", .delay = 200});
    server.SetFault({.path = "/missing", .delay = 200});
    auto late = ZVWebRequest::LoadWebDataAsync<std::string>(server.Url("/deep/text.json"), 30);
    auto wrong = ZVWebRequest::LoadWebDataAsync<std::string>(server.Url("/missing"), 30);
    EXPECT_EQ(Outcome(late), "Time Out");
    EXPECT_EQ(Outcome(wrong), "Time Out");
    // The late text still reaches the handle. Waiting for it makes sure that the checks below run
    // after the answer and not merely before it.
    Until([&] { return late.Result() == "{\"名\": 1}"; });
    EXPECT_EQ(Outcome(late), "Time Out");
    EXPECT_EQ(Outcome(wrong), "Time Out");
}

TEST_F(WebRequests, FailWithTheirAddressStepOrTheirCallback) {
    auto run = [&](std::function<Task<std::string>()> address,
                   std::function<void(const std::string&)> callback) {
        auto operation = std::make_shared<AsyncWebOperationHandleBase<std::string>>();
        ZVWebRequest::HttpGet<std::string>(operation, std::move(address), std::move(callback), kLongEnough);
        return Outcome(AsyncWebOperationHandle(operation));
    };
    std::string url = server.Url("/deep/text.json");
    auto given = [&]() -> Task<std::string> { co_return url; };
    auto failing = []() -> Task<std::string> {
        // The co_return below is never reached, but it makes this lambda a coroutine. Without it
        // this would be a plain function that throws before there is any Task.
        throw Exception("no address");
        co_return "";
    };
    EXPECT_EQ(run(failing, {}), "no address");
    // The address step failed, so no request may have gone out.
    EXPECT_EQ(server.Requests("/deep/text.json"), 0);
    // The download itself succeeds here; an exception from the callback must still fail the whole
    // operation.
    EXPECT_EQ(run(given, [](const std::string&) { throw Exception("disk full"); }), "disk full");
}
