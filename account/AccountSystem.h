// Accounts: making one, logging in, linking it to a sign-in service, finding it again through one, and the
// player's public profile. It also keeps what this device needs to log in again: one account a game server.
//
//     if (auto account = AccountSystem::StoredAccount(serverId))
//         system->SendLoginPacket(account->UserId, account->Password, serverId, [](int errorCode) { ... });
//
// Callbacks run once the answer is stored; 0 is success, and everything else the player has been told.
#pragma once

#include "data/state/UserData.h"
#include "framework/Names.h"
#include "net/packets/AccountPacket.h"

class AccountSystem : public SystemBase {
public:
    using Callback = std::function<void(int errorCode)>;
    using VerifyCallback = std::function<void(int errorCode, bool bound)>;

    // What stored passwords are encrypted with. Another phrase can't read what this one wrote.
    static inline std::string PassPhrase = "30874925";

    AccountSystem();

    // ---- what this device knows. Without a server: the one account that earlier versions kept.
    using Server = std::optional<int>;
    static std::optional<int64_t> TryGetPlayerPrefsUserId(Server serverId = {});
    // Raises FormatException or CryptographicException when there is a password that can't be read.
    static std::optional<std::string> TryGetPlayerPrefsPassword(Server serverId = {});
    static bool HasPassword(int serverId);                  // readable or not
    static std::optional<int> TryGetPlayerPrefsServerId();  // the server chosen last
    static void SetPlayerPrefsUserId(int serverId, int64_t userId);
    static void SetPlayerPrefsPassword(int serverId, const std::string& password);
    static void SetPlayerPrefsServerId(int serverId);
    static void ClearPlayerPrefsUserId(Server serverId = {});
    static void ClearPlayerPrefsPassword(Server serverId = {});
    static void ClearPlayerPrefsServerId();

    struct Account {
        int64_t UserId;
        std::string Password;
    };
    // Both parts, or none. Raises like TryGetPlayerPrefsPassword.
    static std::optional<Account> StoredAccount(int serverId);
    static void ClearStoredAccount(int serverId);
    // The account of earlier versions becomes that of server 1.
    static void MoveLegacyAccount();

    // ---- requests
    Task<bool> SendLoginPacket(int64_t userId, std::string password, int serverId, Callback callback);
    // Only asks whether the account is bound to a sign-in service.
    Task<bool> SendLoginVerify(int64_t userId, std::string password, int serverId, VerifyCallback callback);
    // The new account is stored.
    Task<bool> SendCreatePacket(int serverId, PacketCallback<ZVRR_AccountData> callback);
    Task<bool> SendAuthGooglePacket(std::string token, Callback callback);
    Task<bool> SendAuthFacebookPacket(std::string token, Callback callback);
    Task<bool> SendAuthApplePacket(std::string token, Callback callback);
    // The account found takes the place of the one stored for that server.
    Task<bool> SendGoogleGetAccountPacket(int serverId, std::string token, Callback callback);
    Task<bool> SendFacebookGetAccountPacket(int serverId, std::string token, Callback callback);
    Task<bool> SendAppleGetAccountPacket(int serverId, std::string token, Callback callback);
    // The player's record stays as it is: whoever asked changes it when the server agrees.
    Task<bool> SendAccountModifyPacket(std::string userName, std::string headMarkId, int headFrameId,
                                       std::string userIntroduction, Callback callback);

protected:
    void Initialize() override {}

private:
    using Purpose = AccountPacket::NetSysEvt;
    UserDataModel& User() const { return m_UserDataController->UserData(); }
    Task<bool> Login(int64_t userId, std::string password, int serverId,
                     PacketCallback<ZVRR_AccountAUTH> callback);
    void CopyToUser(const ZVRR_AccountAUTH& answer) const;
    static PacketCallback<ZVRR_Account> StoreThen(int serverId, Purpose purpose, Callback callback);

    AccountPacket m_AccountPacket;
    Ref<UserDataController> m_UserDataController;
};
