// The base of the packet families: each operation of a family builds one request record and sends it in an
// envelope with the player's identity.
//
//     PURPOSES(RankPacket, Get_RankList = 21701)
//
// What changes something is sent, what the server holds is asked for (AskAsync).
//
// A purpose's digits say who answers it: 2 the game server (NetEvt_Server), and there the system 17
// (NetEvt_System).
#pragma once

#include "net/KivoClientSocketController.h"

class PacketBase {
public:
    enum class NetEvt_Server { NONE, GATE, GAME, BOSS, CHAT };
    enum class NetEvt_System {
        NONE,
        ACCOUNT,
        ITEM,
        MONSTER,
        MONSTER_TEAM,
        SOUL_STONE,
        STAGE,
        CACHAPON,
        SHOP,
        TASK,
        ARENA,
        MAIL,
        CURSADE,
        FRIEND,
        COMMON_CLIENT,
        CLIENTAD,
        SEND,
        RANK,
        CHAT,
        MONSTER_EQUIPS,
        ALTAR,
        ILLUSTRATEDBOOK,
        DAILY_CHALLENGE,
        GUILD = 30,
        RICHMAN = 41,
        THANSIZE,
        ACTIVITYDRAW = 51
    };
    static constexpr NetEvt_Server ServerId(int purposeId) { return NetEvt_Server(purposeId / 10000); }
    static constexpr NetEvt_System SysyemId(int purposeId) { return NetEvt_System(purposeId / 100 % 100); }

    using Options = KivoClientSocketController::SendOptions;

protected:
    // Without a connection (offline mode) the callback gets 100 at once.
    template <class TPurpose, class TRequest, class TAnswer>
    Task<bool> SendAsync(TPurpose purposeId, TRequest requestData, PacketCallback<TAnswer> callback,
                         Options options = {}) {
        auto connection = KivoClientSocketController::Current();
        if (connection->Shell().IsOfflineMode()) {
            connection->Shell().SetLoading(false);
            if (callback) callback(kOfflineCode, nullptr);
            return Refused();
        }
        return connection->SendAsync<TAnswer>(Envelope(int(purposeId), std::move(requestData)),
                                              std::move(callback), options);
    }
    // For what the server holds, such as a list: never older than what the player has done since.
    template <class TPurpose, class TRequest, class TAnswer>
    Task<bool> AskAsync(TPurpose purposeId, TRequest requestData, PacketCallback<TAnswer> callback,
                        Options options = {}) {
        options.kind = Options::Question;
        return SendAsync(purposeId, std::move(requestData), std::move(callback), options);
    }

private:
    static constexpr int kOfflineCode = 100;
    static Task<bool> Refused() { co_return false; }
    RequestInfo Envelope(int purposeId, WireObject requestData) const;
};

// Two operations of the same purpose end the program at its start, with ArgumentException.
bool AddPurposes(std::string_view family, std::string_view purposes);
#define PURPOSES(Family, ...)             \
    enum class NetSysEvt { __VA_ARGS__ }; \
    inline static const bool g_purposes = AddPurposes(#Family, #__VA_ARGS__);
