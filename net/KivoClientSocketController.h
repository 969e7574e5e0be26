// The game's one connection to its server, with what the game makes of each answer: red dots and offers
// before the request's callback, task updates and mining news after it.
#pragma once

#include "net/ClientSocketController.h"
#include "net/MiningEventArgs.h"
#include "nlohmann/json_fwd.hpp"

// The purpose of asking which tasks have moved on: in the background, after an answer whose flag says so.
inline constexpr int kTaskChanges = 20902;

// Who sends a request, as the server last said it.
struct ConnectionIdentity {
    int64_t UserId = 0;
    int32_t ServerId = 0;
    std::string SessionKey;
};

// What the connection needs of the application around it.
class IConnectionShell {
public:
    virtual ~IConnectionShell() = default;
    virtual bool IsOfflineMode() const = 0;
    virtual ConnectionIdentity Identity() const = 0;
    virtual void SetLoading(bool loading) = 0;
    virtual void ShowPacketError(int errorCode) = 0;
    virtual void SetRewardRedDots(bool missionReward, bool bookReward) = 0;
    virtual void SendTasksUpdateRequest() = 0;
};

// Receives the error code and the answer, which is there whenever the code is 0.
template <class M>
using PacketCallback = std::function<void(int errorCode, const std::shared_ptr<M>& answer)>;

class KivoClientSocketController : public Zavel::Net::ClientSocketController {
public:
    KivoClientSocketController(Ref<Zavel::ZVBehaviour> behaviour, IConnectionShell& shell, std::string host,
                               int port);
    ~KivoClientSocketController() override;
    // The connection that packets go through; none before the shell has made it.
    static Ref<KivoClientSocketController> Current() { return _current; }

    template <class M>
    Task<bool> SendAsync(const RequestInfo& sendPacket, PacketCallback<M> callback, SendOptions options) {
        return Send(
            sendPacket, M::Wire(),
            [callback = std::move(callback)](int code, const WireObject& body) {
                if (callback) callback(code, body.As<M>());
            },
            options);
    }
    IConnectionShell& Shell() const { return _shell; }

    // How many answers took how long: the counts of all, and of those below 50, 100, 300, 500, 1000, 2000,
    // 3000 and 4000 ms, and above.
    const nlohmann::ordered_json& ReceiveTime() const { return *_receiveTime; }
    std::vector<int> ReceiveTimeCounts() const;  // without the count of all

    Event<MiningEventArgs> CanMining;
    Event<int> ReturnDataCommondity;  // a commodity to offer

protected:
    void SetLoading(bool loading) override { _shell.SetLoading(loading); }
    void OnReceivePacket(const ReturnData& packet, int64_t requestNumber) override;

private:
    Task<bool> Send(const RequestInfo& sendPacket, const WireClass& answer, Callback received,
                    SendOptions options);
    void AddReceiveTime(int64_t milliseconds);

    inline static Ref<KivoClientSocketController> _current;
    IConnectionShell& _shell;
    std::unique_ptr<nlohmann::ordered_json> _receiveTime;
};
