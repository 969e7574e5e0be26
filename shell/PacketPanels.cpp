#include "shell/PacketPanels.h"

#include "engine/core/Log.h"
#include "net/packets/AccountPacket.h"
#include "shell/GameApplication.h"
#include "shell/Strings.h"

static constexpr int kTitle = 21514, kContent = 21516, kRestart = 9953, kRetry = 9954;
static constexpr int kMostRetries = 2;

void PacketErrorUIPop::OnStart() {
    _titleText->SetText(Text(kTitle));
    _contentText->SetText(Text(kContent));
    _restartText->SetText(Text(kRestart));
    _retryText->SetText(Text(kRetry));
}

void PacketErrorUIPop::ReceiveMessage(const ValueList& parameters) {
    if (parameters.at(0).As<std::string>() != "SetPacketData") return;
    _requests.push_back(parameters.at(1).As<PacketDataEventArgs>());
    using Purpose = AccountPacket::NetSysEvt;
    int purpose = _requests.back().SendPacket._Type3;
    // A login that may have gone through is begun anew.
    if (purpose == int(Purpose::ACCOUNT_LOGIN) || purpose == int(Purpose::ACCOUNT_CREATE))
        _retryButton->SetActive(false);
}

void PacketErrorUIPop::Restart() {
    CloseThen([] { GameApplication::Instance()->ReturnToStartPage(); });
}

void PacketErrorUIPop::Retry() {
    _objectPop->SetActive(false);
    auto self = Ref<PacketErrorUIPop>(this);
    _commonClientPacket.SendClientCheckTransaction(_requests.front().SendPacket._RequestNumber,
                                                   [self](int errorCode, const auto& answer) {
                                                       if (self) self->OnChecked(errorCode, answer);
                                                   });
}

void PacketErrorUIPop::OnChecked(int errorCode, const std::shared_ptr<ZVRR_ClientCheckTransaction>& answer) {
    if (errorCode != 0 || !answer) return RetryFailed();
    if (answer->_Status == 1) return SendAgain();
    if (answer->_Status != 0 || !answer->_Data) return RetryFailed();
    Finish(answer->_Data->_ErrorCode, answer->_Data->_ReturnObject);
}

void PacketErrorUIPop::SendAgain() {
    auto request = std::make_shared<PendingRequest>();
    request->callback = [self = Ref<PacketErrorUIPop>(this)](int errorCode, const WireObject& body,
                                                             PendingRequest& again) {
        again.timer.Stop();
        GameApplication::Instance()->SetLoading(false);
        if (self && errorCode == kTimeOutCode)
            self->RetryFailed();
        else if (self)
            self->Finish(errorCode, body);
        again.task.SetResult(true);
    };
    KivoClientSocketController::Current()->Resend(_requests.front().SendPacket, request);
}

void PacketErrorUIPop::RetryFailed() {
    if (++_retryNumber > kMostRetries) _retryButton->SetActive(false);
    _objectPop->SetActive(true);
}

void PacketErrorUIPop::Finish(int errorCode, const WireObject& body) {
    auto request = _requests.front().Request;
    _requests.pop_front();
    Action0 answer = [request, errorCode, body] { request->callback(errorCode, body, *request); };
    if (_requests.empty()) return CloseThen(answer);
    Retry();
    answer();
}

void PacketWaitUIPage::OnEnable() {
    m_Head->SetActive(false);
    m_Graphic->CrossFadeAlpha(0, 0, true);
    StartRoutine(Appear());
}

void PacketWaitUIPage::OnDisable() {
    m_Head->SetActive(false);
    m_Graphic->CrossFadeAlpha(0, 0, true);
}

Routine PacketWaitUIPage::Appear() {
    co_await WaitRealSeconds(0.5f);
    m_Head->SetActive(true);
    m_Graphic->CrossFadeAlpha(1, m_AlphaSpeed, true);
}

COMPONENTS(PacketErrorUIPop, PacketWaitUIPage)
