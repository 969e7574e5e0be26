/*
 * Runs the real socket client against the real server in one process and checks what a caller is
 * told when answers are lost, refused, late, repeated or of the wrong type. Each Connection test
 * starts with a player and a session made in the server's own store, then plants a fault before
 * sending the request that is to meet it. Until waits for callbacks and events to change local
 * variables. A few tests go around the client and write frames to a bare socket. The last ones
 * need no connection: they compare purposes and error numbers, partly by searching the sources.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <regex>
#include <set>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/platform/StoredSettings.h"
#include "engine/scene/Loop.h"
#include "net/packets/AccountPacket.h"
#include "net/packets/CommonClientPacket.h"
#include "net/packets/TaskPacket.h"
#include "net/wire/Frame.h"
#include "server/GameServer.h"
#include "tests/Sources.h"
#include "tests/server/ServerFixture.h"

namespace {

// Records what the client wants shown, so tests can compare it. mask keeps the latest SetLoading
// value, while errors keeps each code in order, so an error told twice is noticed as well.
struct Shell : IConnectionShell {
    bool IsOfflineMode() const override { return offline; }
    ConnectionIdentity Identity() const override { return identity; }
    void SetLoading(bool loading) override { mask = loading; }
    void ShowPacketError(int errorCode) override { errors.push_back(errorCode); }
    void SetRewardRedDots(bool, bool) override {}
    void SendTasksUpdateRequest() override {}
    ConnectionIdentity identity;
    bool offline = false, mask = false;
    std::vector<int> errors;
};

// The real client and the real server, over the loopback interface.
class Connection : public testing::Test {
protected:
    void SetUp() override {
        // Logged errors are gathered instead of printed: Until shows them when a wait fails, and a
        // test can demand that there are none.
        SetErrorSink([this](const std::string& message) { log += message + "\n"; });
        StoredSettings::Open("");
        // The session has to come from the store that the server itself checks, or requests would
        // end with kSessionExpired.
        shell.identity = server.BetweenRequests([](PlayerStore& store) {
            int64_t player = store.NewPlayer(1);
            return ConnectionIdentity{player, 1, store.OpenSession(player)};
        });
        auto& host = SceneObject::Create("host").Add<Zavel::ZVBehaviour>();
        client = host.AddController<KivoClientSocketController>(host, shell, "127.0.0.1", server.Port());
    }
    void TearDown() override {
        // The loop is cleared while log can still take messages. The sink captures this object, so
        // it has to be replaced before the members are destroyed.
        Loop::Clear();
        SetErrorSink({});
    }
    using Options = KivoClientSocketController::SendOptions;
    // The third value is the purpose. Tests that want another operation copy this request and
    // change _Type3 and _RequestObject together. It needs the identity that SetUp fills in.
    RequestInfo AskForTicks() {
        return {2,
                14,
                21404,
                shell.identity.UserId,
                shell.identity.ServerId,
                shell.identity.SessionKey,
                ZVR_GetSysTicks{}};
    }
    // The global Until can return with the condition unmet, so it is asked once more here.
    // ADD_FAILURE doesn't leave the test, and lines such as Clock::GiveBack after a failed wait
    // still run. Without the leading colons this method would call itself.
    void Until(const std::function<bool()>& done) {
        ::Until(done);
        if (!done()) ADD_FAILURE() << log;
    }

    // Port 0 has the system pick a free port, which is why clients ask Port() for it. The server
    // is declared before the client and thus destroyed after it.
    GameServer server{":memory:", 0};
    Shell shell;
    Ref<KivoClientSocketController> client;
    CommonClientPacket common;
    std::string log;
};

}  // namespace

TEST_F(Connection, AnswersReachTheirOwnCallbacks) {
    std::vector<int64_t> ticks;
    // All twenty are sent before the first wait, so their answers are outstanding together.
    for (int i = 0; i < 20; ++i)
        common.SendGetSysTicksAsync([&](int code, const std::shared_ptr<ZVRR_GetSysTicks>& answer) {
            EXPECT_EQ(code, 0);
            ticks.push_back(answer->_SysTicks);
        });
    // Nothing has waited yet: the mask has to be up as soon as the sending call returns, and may
    // go only after the last answer.
    EXPECT_TRUE(shell.mask);
    Until([&] { return ticks.size() == 20; });
    EXPECT_FALSE(shell.mask);
    EXPECT_LT(std::abs(ticks[0] - Clock::CalendarTicks()), 50'000'000);
}

TEST_F(Connection, ALostAnswerIsFoundByItsNumber) {
    // This fault strikes one request. The server still does the work and keeps the answer, but the
    // client hears nothing, and the checks below are answered normally.
    server.SetFault({.silent = true});
    int64_t lost = 0;
    client->SendPacketTimeOut.Add([&](const RequestInfo& request) { lost = request._RequestNumber; });
    client->SendAsync<ZVRR_GetSysTicks>(AskForTicks(), {}, {.timeOut = 100});
    Until([&] { return lost != 0; });

    // The lost number gives status 0 and the kept answer with its type intact. The number after it
    // was never used, so it gives status 1 rather than an error.
    std::shared_ptr<ZVRR_ClientCheckTransaction> found, unknown;
    common.SendClientCheckTransaction(lost, [&](int, auto& answer) { found = answer; });
    common.SendClientCheckTransaction(lost + 1, [&](int, auto& answer) { unknown = answer; });
    Until([&] { return found && unknown; });
    EXPECT_EQ(found->_Status, 0);
    EXPECT_EQ(found->_Data->_RequestNumber, lost);
    EXPECT_TRUE(found->_Data->_ReturnObject.As<ZVRR_GetSysTicks>());
    EXPECT_EQ(unknown->_Status, 1);
}

TEST_F(Connection, ErrorsAreToldAsTheCallerWants) {
    int code = 0;
    // Generic in its second parameter, so it fits whatever answer type the sending method passes.
    auto keep = [&](int c, const auto&) { code = c; };
    server.SetFault({.errorCode = 301});
    common.SendGetSysTicksAsync(keep);
    Until([&] { return code == 301; });
    server.SetFault({.errorCode = 20700});
    common.SendGetSysTicksAsync(keep);
    Until([&] { return code == 20700; });
    // Both codes reached the callback, but only 301 also went to the shell; 20700 is left to the
    // caller.
    EXPECT_EQ(shell.errors, std::vector<int>{301});

    shell.offline = true;
    common.SendGetSysTicksAsync(keep);
    // There is no wait here: offline, the callback has run before the sending method returns. The
    // code was 20700 until then, so 100 can't be left over.
    EXPECT_EQ(code, 100);
}

// A disk may go bad while the server runs: whoever asks hears of it at once.
TEST_F(Connection, WhoseRecordsCannotBeReadGetsAnAnswer) {
    server.BetweenRequests([&](PlayerStore& store) {
        // Every kept record of the player gets a value that can't be read, so it doesn't matter
        // which of them the request loads first.
        for (const WireClass* record : KeptRecords())
            store.File().Run("INSERT INTO part VALUES (?, ?, ?)", shell.identity.UserId, record->name,
                             Zavel::Data::Blob{"?"});
    });
    int code = 0;
    common.SendGetSysTicksAsync([&](int c, const auto&) { code = c; });
    // Starting from 0, this ends only with an error; a successful answer would let the wait fail.
    Until([&] { return code != 0; });
    EXPECT_EQ(code, kServerFailed);
}

TEST_F(Connection, AFullDiskIsToldApartFromAClosedFolder) {
    // query_only refuses every write at once. max_page_count can't shrink a database below its
    // present size, it only stops it from growing, so writes succeed as long as the existing pages
    // have room.
    struct {
        const char* state;
        int code;
    } cases[] = {{"PRAGMA query_only = 1", kCannotWrite}, {"PRAGMA max_page_count = 1", kDiskFull}};
    for (auto& c : cases) {
        server.BetweenRequests([&](PlayerStore& store) {
            // The case before may have left the database read-only.
            store.File().Run("PRAGMA query_only = 0");
            store.File().Run(c.state);
        });
        int code = 0;
        // With query_only the first answer carries the error and the loop ends after one round.
        // With the page limit some answers come with code 0 first; a hundred of them without an
        // error end the loop and fail the comparison.
        for (int answers = 0; answers < 100 && code == 0;) {  // until the last page is full
            int before = answers;
            common.SendGetSysTicksAsync([&](int received, const auto&) { code = received, ++answers; });
            // Waiting inside the loop also keeps the captured locals alive until the callback has
            // run.
            Until([&] { return answers > before; });
        }
        EXPECT_EQ(code, c.code) << c.state;
    }
}

// Answered by code 0, but of no use to whoever asked.
TEST_F(Connection, AnotherAnswerThanWasAskedForIsAnError) {
    int code = -1;
    // The request asks for ticks while the template argument expects ZVRR_TaskAll, so the server's
    // answer is successful but of another type. The callback must get a code of its own and a null
    // answer.
    auto task = client->SendAsync<ZVRR_TaskAll>(AskForTicks(),
                                                [&](int c, auto& answer) {
                                                    code = c;
                                                    EXPECT_FALSE(answer);
                                                },
                                                {});
    Until([&] { return task.Completed(); });
    EXPECT_EQ(code, kUselessAnswerCode);
    EXPECT_FALSE(task.Result());
    EXPECT_EQ(shell.errors, std::vector<int>{kUselessAnswerCode});
}

TEST_F(Connection, WhatTheCallbackRaisesEndsTheTask) {
    // The exception must not escape into the loop that runs the callback. The task keeps it and
    // Result() throws it again, and the mask is lifted all the same.
    auto task = common.SendGetSysTicksAsync([](int, const auto&) { throw FormatException("bad date"); });
    Until([&] { return task.Completed(); });
    EXPECT_THROW(task.Result(), FormatException);
    EXPECT_FALSE(shell.mask);
}

// Pressed again, a button would buy again.
TEST_F(Connection, TheMaskStaysUntilTheRequestHasEnded) {
    // Bound to purpose 21404, the silence can't hit the check that is sent after it.
    server.SetFault({.purpose = 21404, .silent = true});
    int64_t lost = 0;
    int code = -1, other = -1;
    client->SendPacketTimeOut.Add([&](const RequestInfo& request) { lost = request._RequestNumber; });
    // With the time-out event left on, running out of time raises SendPacketTimeOut and leaves the
    // request open; the callback isn't told. With timeOutEvent = false it would get kTimeOutCode.
    client->SendAsync<ZVRR_GetSysTicks>(AskForTicks(), [&](int c, auto&) { code = c; }, {.timeOut = 100});
    common.SendClientCheckTransaction(1, [&](int c, auto&) { other = c; });
    // Once the other request has ended, only the timed-out one can be holding the mask.
    Until([&] { return lost != 0 && other == 0; });
    EXPECT_TRUE(shell.mask) << "it waits for what the player says";
    // The fault is used up, so this attempt is answered. The answer goes to the callback given to
    // the first SendAsync.
    auto again = client->SendAgain(lost);
    Until([&] { return again.Completed(); });
    EXPECT_TRUE(again.Result());
    EXPECT_EQ(code, 0);
    EXPECT_FALSE(shell.mask);
}

// Callbacks hold on to what the waiting task has on its frame, and players take their time to say "again".
TEST_F(Connection, WhoWaitsForAnAnswerIsThereToHearIt) {
    struct Panel : Object {
        // The client and the request are taken by value and so live in the coroutine's own frame;
        // heard is a reference and has to outlive it.
        Task<> Ask(Ref<KivoClientSocketController> client, RequestInfo request, std::string& heard) {
            // Its destructor notes when the coroutine's locals are gone. The callback refers to
            // this object, so "gone" before "answered" would mean that it was called on a dead
            // frame.
            struct Frame {
                std::string& heard;
                ~Frame() { heard += "gone "; }
            } frame{heard};
            co_await client->SendAsync<ZVRR_GetSysTicks>(
                request, [&frame](int, const auto&) { frame.heard += "answered "; }, {.timeOut = 100});
        }
    };
    server.SetFault({.purpose = 21404, .silent = true});
    int64_t lost = 0;
    client->SendPacketTimeOut.Add([&](const RequestInfo& request) { lost = request._RequestNumber; });
    std::string heard;
    auto* panel = new Panel;
    panel->Ask(client, AskForTicks(), heard);
    Until([&] { return lost != 0; });
    // The panel goes while its request still waits for someone to call SendAgain.
    Destroy(*panel);
    // Taking over at the present time avoids a jump; then 600 pass at once and one step lets the
    // loop act on it. Neither this nor the destroyed panel may end the waiting coroutine.
    Clock::TakeOver(Clock::CalendarTicks());
    Clock::Advance(600);
    Loop::Step(0.01);
    Clock::GiveBack();
    auto again = client->SendAgain(lost);
    Until([&] { return again.Completed(); });
    EXPECT_EQ(heard, "answered gone ");
}

TEST_F(Connection, AServerFailureEndsTheRequestThatItCameFor) {
    std::vector<int> failures;
    int failed = -1, other = -1;
    client->ReceivePacketError.Add([&](const ReturnData& answer) { failures.push_back(answer._ErrorCode); });
    // The check is held back, so it is still open when the failure for the other request arrives.
    server.SetFault({.purpose = 21403, .delay = 100});
    server.SetFault({.purpose = 21404, .errorCode = 91001, .serverFailure = true});
    common.SendClientCheckTransaction(1, [&](int code, auto&) { other = code; });
    common.SendGetSysTicksAsync([&](int code, auto&) { failed = code; });
    Until([&] { return failed == 91001; });
    EXPECT_EQ(failures, std::vector<int>{91001});
    // The failure must not have taken this one with it: it still ends, and with its own code 0.
    Until([&] { return other == 0; });
}

// Such as that there is no guild yet, while the player founds one.
TEST_F(Connection, ARefusalThatIsOlderThanADeedIsNotTold) {
    // The refusal takes longer than the deed below, so it was caused before the deed ended and
    // arrives after it.
    server.SetFault({.purpose = 21404, .delay = 200, .errorCode = 301});
    int code = -1, deed = -1;
    client->SendAsync<ZVRR_GetSysTicks>(AskForTicks(), [&](int c, auto&) { code = c; },
                                        {.kind = Options::Question});
    // Sent with default options, which make it a deed and not a question.
    RequestInfo act = AskForTicks();
    act._Type3 = 21403, act._RequestObject = ZVR_ClientCheckTransaction{1};
    client->SendAsync<ZVRR_ClientCheckTransaction>(act, [&](int c, auto&) { deed = c; }, {});
    Until([&] { return deed == 0; });
    // The refusal is still under way, so nothing has been told yet.
    EXPECT_EQ(code, -1);
    Until([&] { return code != -1; });
    // The client has dropped the 301 and asked again. The fault was used up, so the second answer
    // is 0, and the shell never saw the error.
    EXPECT_EQ(code, 0);
    EXPECT_TRUE(shell.errors.empty());
}

// While the server is being seen to, that may take long.
TEST_F(Connection, AQuestionThatInsistsHoldsNobodyUpOnceItWasRefused) {
    int code = -1, other = -1, deed = -1;
    // This deed ends before the question is sent, so the coming refusal isn't older than it. What
    // keeps the question going is insists alone.
    client->SendAsync<ZVRR_GetSysTicks>(AskForTicks(), [&](int c, auto&) { deed = c; }, {});
    Until([&] { return deed == 0; });
    server.SetFault({.purpose = 21404, .errorCode = 301});
    client->SendAsync<ZVRR_GetSysTicks>(AskForTicks(), [&](int c, auto&) { code = c; },
                                        {.kind = Options::Question, .insists = true});
    EXPECT_TRUE(shell.mask);
    Until([&] { return !shell.mask; });
    // The mask is gone although the question hasn't ended: its callback has heard nothing of the
    // refusal.
    EXPECT_EQ(code, -1);
    // The same question's answer has it asked anew at once, and that holds nobody up, either.
    server.SetFault({.purpose = 21404, .delay = 300, .skip = 1});
    // With skip = 1 this question passes and the next request of the same purpose is delayed. That
    // next one is the refused question, asked again because of this answer.
    client->SendAsync<ZVRR_GetSysTicks>(AskForTicks(), [&](int c, auto&) { other = c; },
                                        {.kind = Options::Question});
    Until([&] { return other == 0; });
    // Adding 1 tells this answer from the one before, which has already set other to 0.
    common.SendClientCheckTransaction(1, [&](int c, auto&) { other = c + 1; });
    Until([&] { return other == 1; });
    // The check has raised and dropped the mask by now, while the repeated question is still
    // delayed.
    EXPECT_FALSE(shell.mask);
    Until([&] { return code == 0; });
}

// Some are refused, some get lost, and some insist.
TEST_F(Connection, HundredsAtOnceEachEndOnce) {
    constexpr int kCount = 200;
    std::vector<int> ends(kCount);
    // The first twenty requests of this purpose pass and the next five stay without an answer. The
    // second fault refuses twenty later ones.
    server.SetFault({.purpose = 21404, .silent = true, .skip = 20, .times = 5});
    server.SetFault({.purpose = 21404, .errorCode = 301, .skip = 40, .times = 20});
    for (int i = 0; i < kCount; ++i) {
        // Of the 200, the 20 multiples of ten are deeds. There are 67 multiples of three, 7 of
        // them also multiples of ten, so 60 questions insist and 120 don't.
        const bool isDeed = i % 10 == 0;
        // The index is copied, as the loop has moved on by the time of the call. Without time-out
        // events no request is left waiting for someone to call SendAgain.
        client->SendAsync<ZVRR_GetSysTicks>(AskForTicks(), [&ends, i](int, auto&) { ++ends[size_t(i)]; },
                                            {.kind = isDeed ? Options::Deed : Options::Question,
                                             .insists = !isDeed && i % 3 == 0,
                                             .timeOutEvent = false,
                                             .timeOut = 1000});
    }
    Until([&] { return client->IsIdle(); });
    // A 0 would be a request that never ended, a 2 one that was told twice.
    EXPECT_EQ(ends, std::vector<int>(kCount, 1));
    EXPECT_FALSE(shell.mask);
}

// Nothing can come any more, so there is no use in waiting as long as a purchase may take.
TEST_F(Connection, ALostConnectionShortensALongWait) {
    server.SetFault({.silent = true});
    bool lost = false;
    int code = -1;
    client->NetworkError.Add([&](const RequestInfo&) { lost = true; });
    client->SendAsync<ZVRR_GetSysTicks>(AskForTicks(), [&](int c, auto&) { code = c; },
                                        {.timeOutEvent = false, .timeOut = 200'000});
    // The loss has to be noticed before the clock moves, since it is what shortens the wait.
    Until([&] { return lost; });
    Clock::TakeOver(Clock::CalendarTicks());
    // A small step is enough now; otherwise the request would wait for its own timeOut of 200'000.
    Clock::Advance(5);
    Until([&] { return code == kTimeOutCode; });
    Clock::GiveBack();
}

// Or a page that follows the new day would show yesterday again.
TEST_F(Connection, WhoeverStillWaitsGetsTheNewerAnswer) {
    server.SetFault({.purpose = 21404, .silent = true});
    bool lost = false;
    client->NetworkError.Add([&](const RequestInfo&) { lost = true; });
    std::vector<std::pair<int, int64_t>> told;
    // The number says whose callback was called, and the ticks say which answer it got.
    auto ask = [&](int question) {
        client->SendAsync<ZVRR_GetSysTicks>(
            AskForTicks(),
            [&told, question](int, const auto& answer) { told.emplace_back(question, answer->_SysTicks); },
            {.kind = Options::Question});
    };
    ask(1);
    Until([&] { return lost; });
    ask(2);
    // Idle means that both questions have ended, including the first, whose own answer was lost.
    Until([&] { return client->IsIdle(); });
    // This stops the test before the elements below are read. Question 2 is told first; question 1
    // then gets the same ticks instead of an older answer.
    ASSERT_EQ(told.size(), 2u);
    EXPECT_EQ(told[0].first, 2);
    EXPECT_EQ(told[1].second, told[0].second);
}

// A server that takes the connection and says nothing must not hold up the requests behind it.
TEST_F(Connection, ASilentRequestBlocksNoOther) {
    server.SetFault({.purpose = 21404, .delay = 1000});
    int first = -1, second = -1;
    client->SendAsync<ZVRR_GetSysTicks>(AskForTicks(), [&](int code, auto&) { first = code; },
                                        {.timeOutEvent = false});
    common.SendClientCheckTransaction(1, [&](int code, const auto&) { second = code; });
    Until([&] { return second == 0; });
    // The second request was sent later and is answered already, while the first is still open.
    EXPECT_EQ(first, -1);
    Clock::TakeOver(Clock::CalendarTicks());
    // Moving the clock ends the first request without waiting for the delayed answer.
    Clock::Advance(5);
    Until([&] { return first == kTimeOutCode; });
    Clock::GiveBack();
}

TEST_F(Connection, AnUnreachableServerIsNoticedBeforeTheTimeIsUp) {
    constexpr int kNobodyListens = 1;
    auto& host = SceneObject::Create("host").Add<Zavel::ZVBehaviour>();
    // Replaces the client from SetUp with one whose connection attempts are refused.
    client = host.AddController<KivoClientSocketController>(host, shell, "127.0.0.1", kNobodyListens);
    std::string events;
    client->NetworkError.Add([&](const RequestInfo&) { events += "unreachable,"; });
    client->SendPacketTimeOut.Add([&](const RequestInfo&) { events += "over"; });
    client->SendAsync<ZVRR_GetSysTicks>(AskForTicks(), {}, {.timeOut = 300});
    // The whole string is compared, so the order counts, and a second report of the same loss
    // before the end would keep it from matching.
    Until([&] { return events == "unreachable,over"; });
}

// A connect that hangs holds the gate only as long as its own request may take.
TEST_F(Connection, AHangingConnectFreesTheWay) {
    int full = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    // The port stays 0, so bind picks a free one and getsockname has to read it back before
    // anybody can connect.
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    ASSERT_EQ(bind(full, reinterpret_cast<sockaddr*>(&address), size), 0);
    ASSERT_EQ(listen(full, 0), 0);
    getsockname(full, reinterpret_cast<sockaddr*>(&address), &size);
    int waiting = socket(AF_INET, SOCK_STREAM, 0);  // fills the queue; whoever comes now hangs
    ASSERT_EQ(connect(waiting, reinterpret_cast<sockaddr*>(&address), size), 0);

    auto& host = SceneObject::Create("host").Add<Zavel::ZVBehaviour>();
    client =
        host.AddController<KivoClientSocketController>(host, shell, "127.0.0.1", ntohs(address.sin_port));
    int first = -1;
    client->SendAsync<ZVRR_GetSysTicks>(AskForTicks(), [&](int code, auto&) { first = code; },
                                        {.timeOutEvent = false, .timeOut = 200});
    // This request is behind the hanging one and has the default time, so it outlasts the first
    // one's 200.
    client->SendAsync<ZVRR_GetSysTicks>(AskForTicks(), {}, {.timeOutEvent = false});
    Until([&] { return first == kTimeOutCode; });
    // Accepting the filler connection frees its place in the queue, so a connect that was hanging
    // can now go through.
    close(accept(full, nullptr, nullptr));
    int second = accept(full, nullptr, nullptr);
    char byte;
    // One received byte proves that a request is really being sent; a connection that was given up
    // would yield 0.
    EXPECT_EQ(recv(second, &byte, 1, 0), 1);
    for (int open : {second, waiting, full}) close(open);
}

// A panel that waits for an answer would otherwise stay in memory, with all it holds.
TEST_F(Connection, WhoWaitsForAForgottenRequestIsLetGo) {
    server.SetFault({.silent = true});
    auto held = std::make_shared<int>();
    // The lambda carries a copy of held, kept for as long as the started task runs. That makes two
    // owners, and the count falls to 1 only when the task has been let go.
    Start([this, held] { return client->SendAsync<ZVRR_GetSysTicks>(AskForTicks(), {}, {}); });
    EXPECT_EQ(held.use_count(), 2);
    client->ForgetRequests();
    Until([&] { return held.use_count() == 1; });
    // Forgetting requests is no error and must not be logged as one.
    EXPECT_EQ(log, "");
}

TEST_F(Connection, ARepeatedRequestGetsTheSameAnswer) {
    std::vector<int64_t> ticks;
    auto keep = [&](int, const std::shared_ptr<ZVRR_GetSysTicks>& answer) {
        ticks.push_back(answer->_SysTicks);
    };
    // One RequestInfo is sent twice, with its number unchanged. Work done anew would give other
    // ticks, so equal ones show that the kept answer was sent.
    RequestInfo request = AskForTicks();
    for (size_t times : {1, 2}) {
        client->SendAsync<ZVRR_GetSysTicks>(request, keep, {});
        Until([&] { return ticks.size() == times; });
    }
    EXPECT_EQ(ticks[0], ticks[1]);

    // But only to the player it was given to.
    int failure = 0;
    // The number is still that of the answered request, so the session has to be checked before a
    // kept answer is handed out.
    request._SessionKey = "guess";
    client->SendAsync<ZVRR_GetSysTicks>(request, [&](int code, auto&) { failure = code; }, {});
    Until([&] { return failure == kSessionExpired; });
}

// A request as anybody on this machine can send it.
static std::shared_ptr<ReturnData> Ask(int port, const RequestInfo& request) {
    // Each call opens a connection of its own and bypasses the client controller, so there is no
    // mask, repetition or time-out event. The result is null when the connection ends before a
    // whole frame has come.
    Zavel::Net::Sockets::SocketClient connection("127.0.0.1", port);
    EXPECT_TRUE(connection.Connect());
    EXPECT_TRUE(connection.Send(MakeFrame(request)));
    FrameReader frame;
    bool complete = false;
    // Returning true asks for more data, so reading stops as soon as the frame is complete.
    connection.Receive([&](std::string_view data) { return !(complete = frame.Add(data)); });
    return complete ? frame.Envelope().As<ReturnData>() : nullptr;
}

TEST_F(Connection, StrangersDontReachAPlayersAnswers) {
    RequestInfo request = AskForTicks();
    int64_t ticks = Ask(server.Port(), request)->_ReturnObject.As<ZVRR_GetSysTicks>()->_SysTicks;
    // Same player and same request number, but no session key and a wrong password. The number
    // alone must not lead to the kept answer.
    RequestInfo stranger = request;
    stranger._SessionKey.clear();
    stranger._Type3 = int(AccountPacket::NetSysEvt::ACCOUNT_LOGIN);
    stranger._RequestObject = ZVR_AccountLogin{"guess"};
    EXPECT_EQ(Ask(server.Port(), stranger)->_ErrorCode, kWrongPassword) << "not what the player got";
    // Each attempt has a new number. If refused requests took up room among the kept answers, a
    // hundred of them could push out the player's.
    for (int i = 0; i < 100; ++i) {
        ++stranger._RequestNumber;
        Ask(server.Port(), stranger);
    }
    EXPECT_EQ(Ask(server.Port(), request)->_ReturnObject.As<ZVRR_GetSysTicks>()->_SysTicks, ticks);
}

TEST_F(Connection, IdleOnesHoldUpNobody) {
    // Holding the clients here keeps all 300 connections open while one more asks for an answer.
    std::vector<std::unique_ptr<Zavel::Net::Sockets::SocketClient>> idle;
    for (int i = 0; i < 300; ++i) {
        idle.push_back(std::make_unique<Zavel::Net::Sockets::SocketClient>("127.0.0.1", server.Port()));
        ASSERT_TRUE(idle.back()->Connect());
    }
    int64_t start = Clock::Milliseconds();
    EXPECT_TRUE(Ask(server.Port(), AskForTicks()));
    EXPECT_LT(Clock::Milliseconds() - start, 5000);
}

// What one player sends is shown to others, who have to load it.
TEST_F(Connection, RequestsAreSmall) {
    // Two limits are at work: 100 characters are refused with a code, while 10'000 and 7 << 20 =
    // 7'340'032 get no answer at all.
    struct {
        const char* name;
        WireObject request;
        int error;  // 0: no answer at all
    } cases[] = {
        {"a long name", ZVR_AccountModify{std::string(100, 'x'), "0_UserIcon"}, kBadRequest},
        {"a longer one", ZVR_AccountModify{std::string(10'000, 'x'), "0_UserIcon"}, 0},
        {"so long that it would fill the memory", ZVR_AccountModify{std::string(7 << 20, 'x')}, 0},
    };
    for (auto& c : cases) {
        RequestInfo request = AskForTicks();
        request._Type3 = int(AccountPacket::NetSysEvt::ACCOUNT_MODIFY);
        request._RequestObject = c.request;
        auto answer = Ask(server.Port(), request);
        // Ask returns null when nothing came back, which counts as the 0 in the table.
        EXPECT_EQ(answer ? answer->_ErrorCode : 0, c.error) << c.name;
    }
}

// A number used twice would send one of the two requests to the other's answer.
TEST(Purposes, StandForOneOperation) {
    // Turns the exception into its text, so that a missing one shows up as "nothing" in the
    // comparison.
    auto said = [](auto&& add) -> std::string {
        try {
            add();
        } catch (const ArgumentException& e) {
            return e.Message();
        }
        return "nothing";
    };
    EXPECT_EQ(said([] { AddPurposes("OtherPacket", "Again = 21404"); }),
              "CommonClientPacket::GetSysTicks and OtherPacket::Again both have the purpose 21404");
    // The table entry repeats a purpose that CommonClient.cpp answers already; the message has to
    // name both files.
    ServerOperation twice(CommonClientPacket::NetSysEvt::GetSysTicks,
                          &Kept<ZVRR_GetSysTicks, ZVR_GetSysTicks>);
    EXPECT_THAT(said([&] { AddServerOperations("Other.cpp", {twice}); }),
                testing::ContainsRegex("CommonClient.cpp and Other.cpp both answer the purpose 21404"));
}

// A request that nobody answers ends with 90001, whatever the player pressed.
TEST(Purposes, AreAnswered) {
    // Nobody sends these.
    const std::set<int> kUnused = {20403, 20601, 20605, 21402};
    // From "PURPOSES(OtherPacket, Again = 21404)" the first pattern takes everything between the
    // comma and the closing bracket, and the second splits it into "Again" and "21404".
    const std::regex family("PURPOSES\\((\\w+Packet),([^)]*)\\)"), purpose("(\\w+) = (\\d+)");
    int found = 0;
    for (const auto& [path, code] : ReadSources())
        for (std::sregex_iterator of(code.begin(), code.end(), family), end; of != end; ++of) {
            // The inner iterator points into this string, so it needs a named copy that lives as
            // long as the loop.
            const std::string all = (*of)[2];
            // Exactly one of the two must hold: the purpose has an operation, or it is listed as
            // unused. A listed purpose that gets an operation fails too, which keeps the list up
            // to date.
            for (std::sregex_iterator one(all.begin(), all.end(), purpose); one != end; ++one, ++found)
                EXPECT_NE(FindServerOperation(std::stoi((*one)[2])) != nullptr,
                          kUnused.contains(std::stoi((*one)[2])))
                    << path << ": " << (*one)[1] << " = " << (*one)[2];
        }
    // If the pattern stopped matching the sources, the loop would check nothing and pass.
    EXPECT_GT(found, 100);
}

// Of two errors with one number the second would be told with the first one's words.
TEST(ServerErrors, HaveNumbersOfTheirOwn) {
    const std::string code = ReadSources().at("server/GameServer.h");
    // Matches only constants at the start of a line with four spaces before them, as the
    // enumeration writes them.
    const std::regex error("\\n    (k\\w+) = (\\d+)");
    std::map<std::string, std::string> known;
    for (std::sregex_iterator one(code.begin(), code.end(), error), end; one != end; ++one) {
        // emplace leaves an existing entry alone, so on a repeated number other still points to
        // the first name and the message can give both.
        auto [other, isNew] = known.emplace((*one)[2], (*one)[1]);
        EXPECT_TRUE(isNew) << other->second << " and " << (*one)[1] << " are both " << (*one)[2];
    }
    EXPECT_FALSE(known.empty());
}
