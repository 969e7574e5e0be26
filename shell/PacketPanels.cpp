/*
 * Deals with requests that need another try and with the display while the player waits. Requests
 * given to Ask() collect in a queue, and a popup offers a restart or, within limits, a retry.
 * Retry() then works through the queue from the front and asks again at the first failure. While
 * it runs, _tries keeps new requests from opening the question, and the end of the session clears
 * all of this state.
 */
#include "shell/PacketPanels.h"

#include "engine/core/Log.h"
#include "net/packets/AccountPacket.h"
#include "shell/GameApplication.h"
#include "shell/Strings.h"

void PacketErrorUIPop::OnCreate() {
    GameApplication::Instance()->OnSessionEnd.Add(this, &PacketErrorUIPop::Forget);
}

void PacketErrorUIPop::Ask(const RequestInfo& request) {
    _requests.push_back(request);
    // During a retry the request only joins the queue, where the running loop will reach it.
    if (!_tries) ShowQuestion();
}

void PacketErrorUIPop::ShowQuestion() {
    constexpr int kTitle = 21514, kContent = 21516, kRestart = 9953, kRetry = 9954;
    constexpr int kMostRetries = 2;
    _titleText->SetText(Text(kTitle));
    _contentText->SetText(Text(kContent));
    _restartText->SetText(Text(kRestart));
    _retryText->SetText(Text(kRetry));
    // A login that may have gone through is begun anew.
    bool login = std::ranges::any_of(_requests, [](const RequestInfo& request) {
        using Purpose = AccountPacket::NetSysEvt;
        return request._Type3 == int(Purpose::ACCOUNT_LOGIN) ||
               request._Type3 == int(Purpose::ACCOUNT_CREATE);
    });
    // The number counts failed rounds of Retry(). The button is offered at 0, 1 and 2, so after a
    // third failed round only the restart is left.
    _retryButton->SetActive(!login && _retryNumber <= kMostRetries);
    SetActive(true);
}

void PacketErrorUIPop::Forget() {
    SetActive(false);
    _requests.clear();
    _tries = false;
    _retryNumber = 0;
}

void PacketErrorUIPop::Restart() { GameApplication::Instance()->ReturnToStartPage(); }

// Ends without a word when the session does.
Task<> PacketErrorUIPop::Retry() {
    SetActive(false);
    for (_tries = true; !_requests.empty();) {
        // Copied and removed before the wait, since Ask() may add to the queue meanwhile. After a
        // failure it goes back to the front, which keeps the order.
        RequestInfo request = _requests.front();
        _requests.pop_front();
        if (co_await Try(request._RequestNumber)) continue;
        _requests.push_front(request);
        // Cleared before the question returns, so that later calls of Ask() show it again.
        _tries = false;
        ++_retryNumber;
        co_return ShowQuestion();
    }
    Forget();
}

Task<bool> PacketErrorUIPop::Try(int64_t requestNumber) {
    auto connection = KivoClientSocketController::Current();
    // Before the login nobody may ask what was handled. The same request again gets the same answer.
    if (connection->Shell().Identity().SessionKey.empty())
        co_return co_await connection->SendAgain(requestNumber);
    // Filled by the callback below, which refers to this variable in the coroutine's frame.
    std::shared_ptr<ZVRR_ClientCheckTransaction> check;
    bool answered = co_await _commonClientPacket.SendClientCheckTransaction(
        requestNumber, [&check](int, const auto& answer) { check = answer; });
    if (!answered) co_return false;
    enum { kHandled, kUnknown };
    // A request the server doesn't know is sent again. Any other status but handled, or an answer
    // without data, counts as a failure.
    if (check->_Status == kUnknown) co_return co_await connection->SendAgain(requestNumber);
    if (check->_Status != kHandled || !check->_Data) co_return false;
    // The server has already handled this one, so it ends with the result from the check and isn't
    // sent twice.
    connection->End(requestNumber, check->_Data->_ErrorCode, check->_Data->_ReturnObject);
    co_return true;
}

void PacketWaitUIPage::OnEnable() {
    m_Head->SetActive(false);
    // A fade of zero seconds makes the graphic transparent at once, ready for Appear() to fade it
    // in.
    m_Graphic->CrossFadeAlpha(0, 0, true);
    StartRoutine(Appear());
}

void PacketWaitUIPage::OnDisable() {
    m_Head->SetActive(false);
    _slowNote->SetActive(false);
    m_Graphic->CrossFadeAlpha(0, 0, true);
}

Routine PacketWaitUIPage::Appear() {
    // Waits shorter than half a second show nothing, which spares the player a flicker.
    co_await WaitRealSeconds(0.5f);
    m_Head->SetActive(true);
    m_Graphic->CrossFadeAlpha(1, m_AlphaSpeed, true);
    constexpr double kSlow = 10;  // seconds
    for (double since = Clock::RealTime(); _question; co_await NextFrame()) {
        // Time spent on the open question doesn't count: the note appears only after ten seconds
        // in a row without it.
        if (_question->IsActive()) since = Clock::RealTime();
        _slowNote->SetActive(Clock::RealTime() - since >= kSlow);
    }
}

void PacketWaitUIPage::Restart() { GameApplication::Instance()->ReturnToStartPage(); }

COMPONENTS(PacketErrorUIPop, PacketWaitUIPage)
