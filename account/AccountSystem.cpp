#include "account/AccountSystem.h"

#include "engine/core/Number.h"
#include "engine/core/Text.h"
#include "engine/platform/StoredSettings.h"
#include "framework/ZVDebugMsg.h"
#include "framework/security/Digests.h"
#include "framework/security/SymmetricEncryption.h"
#include "shell/GameApplication.h"
#include "shell/GameSetting.h"

using namespace Zavel::Security;

static constexpr const char *kUserId = "User.Id", *kPassword = "User.Password", *kServerId = "User.ServerId";
static constexpr int kFirstServer = 1;

AccountSystem::AccountSystem()
    : m_UserDataController(GameApplication::Instance()->GetController<UserDataController>()) {}

// ---------------------------------------------------------------- what this device knows

static std::string KeyOf(std::string name, AccountSystem::Server serverId) {
    return serverId ? name + "." + std::to_string(*serverId) : name;
}

struct PasswordCipher {
    Bytes key = ZVSHA256::GetSHA256Hash_String(AccountSystem::PassPhrase);
    Bytes iv = ZVMD5::GetMd5Hash_String(AccountSystem::PassPhrase);
};

std::optional<int64_t> AccountSystem::TryGetPlayerPrefsUserId(Server serverId) {
    return TryParse<int64_t>(StoredSettings::GetString(KeyOf(kUserId, serverId)));
}

// What is damaged often decrypts all the same, to bytes that nobody would choose.
static bool IsPassword(std::string_view text) {
    constexpr char32_t kNoCharacter = 0xFFFD;
    while (!text.empty())
        if (char32_t letter = TakeCharacter(text); letter < ' ' || letter == 0x7F || letter == kNoCharacter)
            return false;
    return true;
}

std::optional<std::string> AccountSystem::TryGetPlayerPrefsPassword(Server serverId) {
    std::string key = KeyOf(kPassword, serverId);
    if (!StoredSettings::Has(key)) return {};
    PasswordCipher cipher;
    std::string password(TextOf(
        SymmetricEncryption::AesDecrypt(FromBase64(StoredSettings::GetString(key)), cipher.key, cipher.iv)));
    if (!IsPassword(password)) throw FormatException("the stored password is no text");
    return password;
}

bool AccountSystem::HasPassword(int serverId) { return StoredSettings::Has(KeyOf(kPassword, serverId)); }

std::optional<int> AccountSystem::TryGetPlayerPrefsServerId() {
    if (!StoredSettings::Has(kServerId)) return {};
    return StoredSettings::GetInt(kServerId);
}

void AccountSystem::SetPlayerPrefsUserId(int serverId, int64_t userId) {
    StoredSettings::Set(KeyOf(kUserId, serverId), std::to_string(userId));
}

void AccountSystem::SetPlayerPrefsPassword(int serverId, const std::string& password) {
    if (password.empty()) throw ArgumentNullException("password");
    PasswordCipher cipher;
    StoredSettings::Set(KeyOf(kPassword, serverId),
                        ToBase64(SymmetricEncryption::AesEncrypt(BytesOf(password), cipher.key, cipher.iv)));
}

void AccountSystem::SetPlayerPrefsServerId(int serverId) { StoredSettings::Set(kServerId, serverId); }
void AccountSystem::ClearPlayerPrefsUserId(Server serverId) {
    StoredSettings::Delete(KeyOf(kUserId, serverId));
}
void AccountSystem::ClearPlayerPrefsPassword(Server serverId) {
    StoredSettings::Delete(KeyOf(kPassword, serverId));
}
void AccountSystem::ClearPlayerPrefsServerId() { StoredSettings::Delete(kServerId); }

std::optional<AccountSystem::Account> AccountSystem::StoredAccount(int serverId) {
    auto userId = TryGetPlayerPrefsUserId(serverId);
    auto password = TryGetPlayerPrefsPassword(serverId);
    if (!userId || !password) return {};
    return Account{*userId, *password};
}

void AccountSystem::ClearStoredAccount(int serverId) {
    ClearPlayerPrefsUserId(serverId);
    ClearPlayerPrefsPassword(serverId);
    StoredSettings::Save();
}

void AccountSystem::MoveLegacyAccount() {
    if (auto userId = TryGetPlayerPrefsUserId()) {
        SetPlayerPrefsUserId(kFirstServer, *userId);
        ClearPlayerPrefsUserId();
    }
    if (!StoredSettings::Has(kPassword)) return;
    // As it stands: the cipher is the same, and one that can't be read is reported when it is needed.
    StoredSettings::Set(KeyOf(kPassword, kFirstServer), StoredSettings::GetString(kPassword));
    ClearPlayerPrefsPassword();
    StoredSettings::Save();
}

// ---------------------------------------------------------------- requests

static void Warn(AccountPacket::NetSysEvt purpose, int errorCode) {
    if (errorCode)
        ZVDebugMsg::CustomLogWarn(ZVEnvironment::GetResourceString("PacketError", {int(purpose), errorCode}));
}

// For requests of which only the outcome matters.
template <class TAnswer>
static PacketCallback<TAnswer> Outcome(AccountPacket::NetSysEvt purpose, AccountSystem::Callback callback) {
    return [purpose, callback = std::move(callback)](int errorCode, const auto&) {
        Warn(purpose, errorCode);
        if (callback) callback(errorCode);
    };
}

Task<bool> AccountSystem::Login(int64_t userId, std::string password, int serverId,
                                PacketCallback<ZVRR_AccountAUTH> callback) {
    StoredSettings::Save();
    auto application = GameApplication::Instance();
    User().Id = userId;
    User().ServerNumber = serverId;
    return m_AccountPacket.SendLoginPacket(std::move(password), application->VersionNumber(),
                                           application->ReceiveTimeDelayRange().second, 0,
                                           std::move(callback), true);
}

Task<bool> AccountSystem::SendLoginPacket(int64_t userId, std::string password, int serverId,
                                          Callback callback) {
    return Login(
        userId, std::move(password), serverId,
        [self = Ref<AccountSystem>(this), callback = std::move(callback)](int errorCode, const auto& answer) {
            Warn(Purpose::ACCOUNT_LOGIN, errorCode);
            if (errorCode == 0 && self) self->CopyToUser(*answer);
            if (callback) callback(errorCode);
        });
}

Task<bool> AccountSystem::SendLoginVerify(int64_t userId, std::string password, int serverId,
                                          VerifyCallback callback) {
    return Login(userId, std::move(password), serverId,
                 [callback = std::move(callback)](int errorCode, const auto& answer) {
                     bool bound = answer && (answer->_FBVerify == 1 || answer->_GoogleVerify == 1 ||
                                             answer->_ApplyVerify == 1);
                     if (callback) callback(errorCode, bound);
                 });
}

void AccountSystem::CopyToUser(const ZVRR_AccountAUTH& answer) const {
    UserDataModel& user = User();
    auto [id, server] = std::pair(user.Id, user.ServerNumber);
    user = UserDataModel();  // nothing of whoever played before stays
    user.Id = id;
    user.ServerNumber = server;
    user.SessionKey = answer._SessionKey;
    user.UserName = answer._UserName;
    user.UserNameEdit = answer._UserNameEdit;
    user.HeadMarkId = answer._HeadMarkId;
    user.HeadFrameId = answer._HeadFrameId;
    user.UserIntroduction = answer._UserIntroduction;
    user.AccessLevel = answer._AccessLevel;
    user.SetGameStage(answer._GameStage);
    user.HellGameStage = answer._HellGameStage;
    user.MonsterBagSize = answer._MonsterBagSize;
    GameSetting::SetCurrentTime(answer._SysTicks);
    user.LoginTime = GameSetting::CurrentTime();
    user.CachaponNum = answer._CachaponNum;
    user._MustURCount = answer._MustURCount;
    user.DiamondPoolUR_Gets.Clear();
    for (const auto& pool : answer._MustURCountDataList)
        user.DiamondPoolUR_Gets[pool._CachaponId] = pool._CachaponCount;
    user._FreeCachaponCount1 = answer._FreeCachaponCount1;
    user._FreeCachaponCount2 = answer._FreeCachaponCount2;
    user._FreeCachaponCount3 = answer._FreeCachaponCount3;
    user.OfflineRewardTimeTmp = DateTime(answer._OfflineRewardTime);
    user.DailyRewardRecord = answer._DailyRewardRecord;
    user.SetEachDailyRecords();
    user.FacebookBVerify = answer._FBVerify;
    user.GoogleBVerify = answer._GoogleVerify;
    user.AppleBVerify = answer._ApplyVerify;
    user.FriendPoint = answer._FriendPoint;
    user.DarePersonalMax = answer._DarePersonalMax;
    user.DareMultiMax = answer._DareMultiMax;
    user.DareDailyPersonalUse = answer._DareDailyPersonalUse;
    user.DareDailyMultiUse = answer._DareDailyMultiUse;
    user.DareDailyPersonalRefresh = answer._DareDailyPersonalRefresh;
    user.DareDailyMultiRefresh = answer._DareDailyMultiRefresh;
    user.CrystalADPoint = answer._CrystalADPoint;
    user.LastCrystalADTime = answer._LastCrystalADTime;
    user.MaxSendRoleNum = answer._MaxSendRole;
    user.GloryPoint = answer._GloryPoints;
    user.LayerId = answer._LayerId;
    user.TowerId = answer._TowerId;
    user.ShowGiftPack = answer._ShowGiftPack;
    user.GuildSequenceId = answer._GuildSequenceId;
    user.GuildQuitTime = DateTime(answer._GuildQuitTime);
}

// Nobody could log in without a password. An answer is checked before anything of it is stored.
template <class TAnswer>
static int Checked(int errorCode, const std::shared_ptr<TAnswer>& answer) {
    if (errorCode != 0 || !answer->_PW.empty()) return errorCode;
    GameApplication::Instance()->ShowPacketError(kUselessAnswerCode);
    return kUselessAnswerCode;
}

static void Store(int serverId, int64_t userId, const std::string& password) {
    AccountSystem::SetPlayerPrefsUserId(serverId, userId);
    AccountSystem::SetPlayerPrefsPassword(serverId, password);
    AccountSystem::SetPlayerPrefsServerId(serverId);
    StoredSettings::Save();  // there is no other way back into the account
}

Task<bool> AccountSystem::SendCreatePacket(int serverId, PacketCallback<ZVRR_AccountData> callback) {
    User().ServerNumber = serverId;
    return m_AccountPacket.SendCreatePacket(
        GameApplication::Instance()->VersionNumber(),
        [callback = std::move(callback)](int errorCode, const std::shared_ptr<ZVRR_AccountData>& answer) {
            errorCode = Checked(errorCode, answer);
            Warn(Purpose::ACCOUNT_CREATE, errorCode);
            if (errorCode == 0) Store(answer->_ServerId, answer->_UserId, answer->_PW);
            if (callback) callback(errorCode, answer);
        },
        true);
}

PacketCallback<ZVRR_Account> AccountSystem::StoreThen(int serverId, Purpose purpose, Callback callback) {
    return [serverId, purpose, callback = std::move(callback)](int errorCode,
                                                               const std::shared_ptr<ZVRR_Account>& answer) {
        errorCode = Checked(errorCode, answer);
        Warn(purpose, errorCode);
        if (errorCode == 0) Store(serverId, answer->_UserId, answer->_PW);
        if (callback) callback(errorCode);
    };
}

Task<bool> AccountSystem::SendAuthGooglePacket(std::string token, Callback callback) {
    return m_AccountPacket.SendAuthGooglePacket(
        std::move(token), Outcome<ZVRR_ReturnSpace>(Purpose::ACCOUNT_AUTH_GOOGLE, std::move(callback)), true);
}
Task<bool> AccountSystem::SendAuthFacebookPacket(std::string token, Callback callback) {
    return m_AccountPacket.SendAuthFacebookPacket(
        std::move(token), Outcome<ZVRR_ReturnSpace>(Purpose::ACCOUNT_AUTH_FB, std::move(callback)), true);
}
Task<bool> AccountSystem::SendAuthApplePacket(std::string token, Callback callback) {
    return m_AccountPacket.SendAuthApplePacket(
        std::move(token), Outcome<ZVRR_ReturnSpace>(Purpose::ACCOUNT_AUTH_APPLE, std::move(callback)), true);
}

Task<bool> AccountSystem::SendGoogleGetAccountPacket(int serverId, std::string token, Callback callback) {
    User().ServerNumber = serverId;
    return m_AccountPacket.SendGoogleGetAccountPacket(
        std::move(token), StoreThen(serverId, Purpose::GOOGLE_GET_ACCOUNT, std::move(callback)), true);
}
Task<bool> AccountSystem::SendFacebookGetAccountPacket(int serverId, std::string token, Callback callback) {
    User().ServerNumber = serverId;
    return m_AccountPacket.SendFacebookGetAccountPacket(
        std::move(token), StoreThen(serverId, Purpose::FACEBOOK_GET_ACCOUNT, std::move(callback)), true);
}
Task<bool> AccountSystem::SendAppleGetAccountPacket(int serverId, std::string token, Callback callback) {
    User().ServerNumber = serverId;
    return m_AccountPacket.SendAppleGetAccountPacket(
        std::move(token), StoreThen(serverId, Purpose::APPLE_GET_ACCOUNT, std::move(callback)), true);
}

Task<bool> AccountSystem::SendAccountModifyPacket(std::string userName, std::string headMarkId,
                                                  int headFrameId, std::string userIntroduction,
                                                  Callback callback) {
    return m_AccountPacket.SendAccountModifyPacket(
        std::move(userName), std::move(headMarkId), headFrameId, std::move(userIntroduction),
        Outcome<ZVRR_AccountAUTH>(Purpose::ACCOUNT_MODIFY, std::move(callback)), true);
}
