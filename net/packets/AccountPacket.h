// Logs in, makes accounts, binds them to sign-in services and finds them through these.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Account.h"
#include "net/records/Friend.h"

// Builds one record for each account operation and hands it to SendAsync with its purpose and the
// caller's callback. Binding a sign-in service and looking an account up through it take the same
// kind of key but have separate purposes, records and answer types. All of them are sent, the
// lookups too, so none is marked as a Question. In offline mode nothing leaves the device and the
// callback gets a null answer with its error code.
class AccountPacket : public PacketBase {
public:
    // The macro also turns this list into text, which AddPurposes splits at ", " and " = ", so
    // each entry needs that exact form and a plain number. 20101 gives server 2, GAME, and system
    // 1, ACCOUNT; an answer marked with that system sets off no task update.
    PURPOSES(AccountPacket, ACCOUNT_LOGIN = 20101, ACCOUNT_CREATE = 20102, ACCOUNT_AUTH_GOOGLE = 20103,
             ACCOUNT_AUTH_FB = 20104, ACCOUNT_MODIFY = 20105, GOOGLE_GET_ACCOUNT = 20106,
             FACEBOOK_GET_ACCOUNT = 20107, ACCOUNT_AUTH_APPLE = 20108, APPLE_GET_ACCOUNT = 20109)

    Task<bool> SendLoginPacket(std::string password, std::string version, int delayRange, int locationId,
                               PacketCallback<ZVRR_AccountAUTH> callback, bool isLoading) {
        // The record is filled by position, so the arguments have to keep the order of its fields.
        // Only isLoading is set in the options; the others keep their defaults.
        return SendAsync(NetSysEvt::ACCOUNT_LOGIN,
                         ZVR_AccountLogin{std::move(password), std::move(version), delayRange, locationId},
                         std::move(callback), {.isLoading = isLoading});
    }
    Task<bool> SendCreatePacket(std::string version, PacketCallback<ZVRR_AccountData> callback,
                                bool isLoading) {
        // Answers with ZVRR_AccountData, so a callback written for the login, which expects
        // ZVRR_AccountAUTH, does not fit.
        return SendAsync(NetSysEvt::ACCOUNT_CREATE, ZVR_AccountCreate{std::move(version)},
                         std::move(callback), {.isLoading = isLoading});
    }
    Task<bool> SendAuthGooglePacket(std::string googleKey, PacketCallback<ZVRR_ReturnSpace> callback,
                                    bool isLoading) {
        return SendAsync(NetSysEvt::ACCOUNT_AUTH_GOOGLE, ZVR_AUTH_Google{std::move(googleKey)},
                         std::move(callback), {.isLoading = isLoading});
    }
    Task<bool> SendAuthFacebookPacket(std::string fbKey, PacketCallback<ZVRR_ReturnSpace> callback,
                                      bool isLoading) {
        return SendAsync(NetSysEvt::ACCOUNT_AUTH_FB, ZVR_AUTH_FB{std::move(fbKey)}, std::move(callback),
                         {.isLoading = isLoading});
    }
    Task<bool> SendAccountModifyPacket(std::string userName, std::string headMarkId, int headFrameId,
                                       std::string userIntroduction,
                                       PacketCallback<ZVRR_AccountAUTH> callback, bool isLoading) {
        // All four profile values go out in each request, so a caller who changes one has to
        // supply the other three as well.
        return SendAsync(NetSysEvt::ACCOUNT_MODIFY,
                         ZVR_AccountModify{std::move(userName), std::move(headMarkId), headFrameId,
                                           std::move(userIntroduction)},
                         std::move(callback), {.isLoading = isLoading});
    }
    Task<bool> SendGoogleGetAccountPacket(std::string googleKey, PacketCallback<ZVRR_Account> callback,
                                          bool isLoading) {
        // The purpose is 20106, where binding the same service is 20103.
        return SendAsync(NetSysEvt::GOOGLE_GET_ACCOUNT, ZVR_GetGoogleAccount{std::move(googleKey)},
                         std::move(callback), {.isLoading = isLoading});
    }
    Task<bool> SendFacebookGetAccountPacket(std::string fbKey, PacketCallback<ZVRR_Account> callback,
                                            bool isLoading) {
        return SendAsync(NetSysEvt::FACEBOOK_GET_ACCOUNT, ZVR_GetFBAccount{std::move(fbKey)},
                         std::move(callback), {.isLoading = isLoading});
    }
    Task<bool> SendAuthApplePacket(std::string appleKey, PacketCallback<ZVRR_ReturnSpace> callback,
                                   bool isLoading) {
        return SendAsync(NetSysEvt::ACCOUNT_AUTH_APPLE, ZVR_AUTH_Apple{std::move(appleKey)},
                         std::move(callback), {.isLoading = isLoading});
    }
    Task<bool> SendAppleGetAccountPacket(std::string appleKey, PacketCallback<ZVRR_Account> callback,
                                         bool isLoading) {
        // Purposes cannot be worked out from one another: lookup is binding plus 3 for Google and
        // Facebook, but plus 1 for Apple, 20108 and 20109.
        return SendAsync(NetSysEvt::APPLE_GET_ACCOUNT, ZVR_GetAppleAccount{std::move(appleKey)},
                         std::move(callback), {.isLoading = isLoading});
    }
};
