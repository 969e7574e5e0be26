// The base of the packet families: each operation of a family builds one request record and sends it in an
// envelope with the player's identity.
#pragma once

#include "net/KivoClientSocketController.h"

class PacketBase {
public:
    enum class NetEvt_Server { NONE, GATE, GAME, BOSS, CHAT };
    enum class NetEvt_System {
        NONE = 0,
        ACCOUNT = 1,
        ITEM = 2,
        MONSTER = 3,
        MONSTER_TEAM = 4,
        SOUL_STONE = 5,
        STAGE = 6,
        CACHAPON = 7,
        SHOP = 8,
        TASK = 9,
        ARENA = 10,
        MAIL = 11,
        CURSADE = 12,
        FRIEND = 13,
        COMMON_CLIENT = 14,
        CLIENTAD = 15,
        SEND = 16,
        RANK = 17,
        CHAT = 18,
        MONSTER_EQUIPS = 19,
        ALTAR = 20,
        ILLUSTRATEDBOOK = 21,
        DAILY_CHALLENGE = 22,
        GUILD = 30,
        RICHMAN = 41,
        THANSIZE = 42,
        ACTIVITYDRAW = 51,
    };
    using Options = KivoClientSocketController::SendOptions;

protected:
    PacketBase(NetEvt_Server server, NetEvt_System system) : _server(server), _system(system) {}

    // Without a connection (offline mode) the callback gets 100 at once.
    template <class TPurpose, class TRequest, class TAnswer>
    Task<bool> SendAsync(TPurpose purposeId, TRequest requestData, PacketCallback<TAnswer> callback,
                         Options options = {}) {
        auto connection = KivoClientSocketController::Current();
        if (connection->Shell().IsOfflineMode()) {
            connection->Shell().SetLoading(false);
            if (callback) callback(kOfflineCode, nullptr);
            return Done();
        }
        return connection->SendAsync<TAnswer>(Envelope(int(purposeId), std::move(requestData)),
                                              std::move(callback), options);
    }

private:
    static constexpr int kOfflineCode = 100;
    static Task<bool> Done() { co_return true; }
    RequestInfo Envelope(int purposeId, WireObject requestData) const;

    NetEvt_Server _server;
    NetEvt_System _system;
};
