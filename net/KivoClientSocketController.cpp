/*
 * Handles what is particular to this game in each request and its answer. Send wraps the caller's
 * callback so that an unexpected error code is shown before the caller hears of it.
 * OnReceivePacket times an answer, sets the red dots, raises an offer, ends the request, and only
 * then sees to tasks and mining. The times go into a histogram held as ordered JSON, whose entries
 * the constructor has to create before anything is counted.
 */
#include "net/KivoClientSocketController.h"

#include <nlohmann/json.hpp>

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/platform/StoredSettings.h"
#include "framework/ZVDebugMsg.h"
#include "net/PacketBase.h"

using Zavel::ZVDebugMsg;

// The upper bounds in milliseconds; the last one takes everything above the one before.
static constexpr int kBuckets[] = {50, 100, 300, 500, 1000, 2000, 3000, 4000, 5000};
static constexpr int kQuietError = 20700;  // expected by its callers, no popup
// The first id goes with _MiningCheck1 and the second with _MiningCheck2, so their order matters.
static constexpr int kMiningSites[] = {1001, 1002};

// The name is also the key in the stored JSON: a different prefix or bound no longer finds the
// counts saved under the old one.
static std::string BucketName(int bound) { return "Milliseconds_" + std::to_string(bound); }

KivoClientSocketController::KivoClientSocketController(Ref<Zavel::ZVBehaviour> behaviour,
                                                       IConnectionShell& shell, std::string host, int port)
    : ClientSocketController(std::move(behaviour), std::move(host), port),
      _shell(shell),
      _receiveTime(std::make_unique<nlohmann::ordered_json>()) {
    _current = this;
    // With exceptions turned off, text that is not JSON gives a discarded value. That is no
    // object, so all counts start at 0.
    auto stored =
        nlohmann::ordered_json::parse(StoredSettings::GetString("Time.ReceiveTime"), nullptr, false);
    // Writes an entry even when nothing usable is stored, because AddReceiveTime reads it with
    // get<int>(), which throws on a null entry.
    auto count = [&](const std::string& name) {
        (*_receiveTime)[name] =
            stored.is_object() && stored.contains(name) && stored[name].is_number_integer()
                ? stored[name].get<int>()
                : 0;
    };
    count("Milliseconds_All");
    for (int bound : kBuckets) count(BucketName(bound));
}

// Defined here because the header only forward-declares the JSON type, and unique_ptr needs the
// whole type to delete it.
KivoClientSocketController::~KivoClientSocketController() = default;

Task<bool> KivoClientSocketController::Send(const RequestInfo& packet, const WireClass& answer,
                                            Callback received, SendOptions options) {
    auto tell = [this, received = std::move(received), options](int code, const WireObject& body) {
        // Who sees to time-outs himself also tells the player.
        bool told = code == 0 || code == kQuietError || (code == kTimeOutCode && options.timeOutEvent);
        // With showErrorPop set, 20700 stays quiet, and a time-out pops up only if timeOutEvent is
        // false. The callback runs in either case.
        if (options.showErrorPop && !told) _shell.ShowPacketError(code);
        received(code, body);
    };
    return ClientSocketController::SendAsync(packet, answer, tell, options);
}

void KivoClientSocketController::OnReceivePacket(const ReturnData& packet, int64_t requestNumber) {
    int code = packet._ErrorCode;
    if (packet._RequestNumber == 0) {
        ZVDebugMsg::CustomLogWarn(Format("封包錯誤，ErrorCode: {0}", code), "red");
        ReceivePacketError.Raise(packet);
        // The packet names no request here, so the one passed in is ended, without a body.
        return End(requestNumber, code);
    }
    ZVDebugMsg::CustomDebugLog(
        Format("封包去序列化完畢，RequestNumber: {0}, Type3: {1}", packet._RequestNumber, packet._Type3));
    // Taken before the shell and the callback run, so that their time does not count as the
    // server's.
    AddReceiveTime(Age(requestNumber));
    try {
        _shell.SetRewardRedDots(packet._SendReward == 1, packet._IllustratedbookCheck == 1);
    } catch (const std::exception& e) {
        // The exception stops here so that End is still reached and the caller gets its answer.
        LogError(std::string("red dots: ") + e.what());
    }
    if (packet._CommondityId != 0) ReturnDataCommondity.Raise(packet._CommondityId);
    End(packet._RequestNumber, code, packet._ReturnObject);
    bool fromAccounts = PacketBase::NetEvt_System(packet._Type2) == PacketBase::NetEvt_System::ACCOUNT;
    // Leaving out kTaskChanges keeps the answer to a task update from setting off the next one.
    if (packet._TaskCheck == 1 && !fromAccounts && packet._Type3 != kTaskChanges)
        _shell.SendTasksUpdateRequest();
    if (packet._MiningCheck1 == 1) CanMining.Raise(MiningEventArgs(kMiningSites[0]));
    if (packet._MiningCheck2 == 1) CanMining.Raise(MiningEventArgs(kMiningSites[1]));
}

// Adds to the total and to the first bucket whose bound is above the time. The test is strict, so
// 50 ms counts under Milliseconds_100, while 7200 ms ends up in the last, Milliseconds_5000.
void KivoClientSocketController::AddReceiveTime(int64_t milliseconds) {
    auto add = [&](const std::string& name) { (*_receiveTime)[name] = (*_receiveTime)[name].get<int>() + 1; };
    add("Milliseconds_All");
    for (int bound : kBuckets)
        if (milliseconds < bound || bound == std::end(kBuckets)[-1]) return add(BucketName(bound));
}

std::vector<int> KivoClientSocketController::ReceiveTimeCounts() const {
    std::vector<int> counts;
    for (int bound : kBuckets) counts.push_back((*_receiveTime)[BucketName(bound)]);
    return counts;
}
