#include "battle/flow/UntoldBattle.h"

#include "engine/core/Bytes.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/platform/StoredSettings.h"
#include "net/records/Friend.h"
#include "net/wire/Frame.h"

static ConnectionIdentity Sender() { return KivoClientSocketController::Current()->Shell().Identity(); }
static std::string Key() {
    auto sender = Sender();
    return Format("Battle.Untold.{0}.{1}", sender.ServerId, sender.UserId);
}

static std::shared_ptr<RequestInfo> Kept() {
    std::string kept = StoredSettings::GetString(Key());
    if (kept.empty()) return nullptr;
    try {
        FrameReader frame;
        if (frame.Add(TextOf(FromBase64(kept)))) return frame.Envelope().As<RequestInfo>();
    } catch (const std::exception& e) {
        LogError(std::string("an untold battle: ") + e.what());
    }
    return nullptr;
}

// Nothing else is sent again unasked: who has bought something and begun anew would be surprised by it.
UntoldBattle::UntoldBattle(const BattleReport& report) {
    auto keep = [purpose = report.request](RequestInfo request) {
        if (request._Type3 != purpose) return;
        request._SessionKey.clear();  // it won't count any more
        StoredSettings::Set(Key(), ToBase64(BytesOf(MakeFrame(request))));
        StoredSettings::Save();
    };
    KivoClientSocketController::Current()->Sending.Add(keep, this);
}

UntoldBattle::~UntoldBattle() {
    if (auto connection = KivoClientSocketController::Current()) connection->Sending.Remove(this);
}

void UntoldBattle::Forget() { StoredSettings::Delete(Key()); }

// It keeps its number, by which the server knows whether it has taken it before.
Task<bool> UntoldBattle::Tell() {
    auto request = Kept();
    if (!request) co_return false;
    request->_SessionKey = Sender().SessionKey;
    int error = 0;
    Zavel::Net::ClientSocketController& connection = *KivoClientSocketController::Current();
    // What it answers comes with all that the player has.
    co_await connection.SendAsync(*request, ZVRR_ReturnSpace::Wire(),
                                  [&error](int code, const WireObject&) { error = code; }, {});
    if (error != kTimeOutCode && !CanBeToldAgain(error)) Forget();
    co_return error == 0 || error == kUselessAnswerCode;
}
