// Accounts: making one, logging in, the profile, and the sign-in services an account can be found through.
#include "data/tables/Texts.h"
#include "engine/core/Clock.h"
#include "net/packets/AccountPacket.h"
#include "net/records/Friend.h"
#include "server/Belongings.h"
#include "server/CollectionBook.h"
#include "server/Guilds.h"
#include "server/LoginRewards.h"
#include "server/NewPlayer.h"
#include "server/Recruitment.h"
#include "server/ShopOffers.h"

// The list is made at the first call, so a step can be added while the statics of other source
// files are still being set up, in whatever order that happens. Steps run in the order they were
// added; as that order isn't fixed between source files, no step should count on another having
// run.
static std::vector<void (*)(Player&)>& Steps() {
    static std::vector<void (*)(Player&)> steps;
    return steps;
}
// The constant result lets a call initialise a static variable, which is how a step can be added
// before main begins.
bool AddNewPlayerStep(void (*step)(Player&)) { return Steps().push_back(step), true; }
void FillNewPlayer(Player& player) {
    for (auto step : Steps()) step(player);
}

// Runs without a session, so the player passed in goes unused and the new one is made here. The
// answer carries the id and password that Login will ask for.
static ZVRR_AccountData Create(RequestContext& context, Player&, const ZVR_AccountCreate&) {
    int server = std::max(context.request._ServerId, 1);
    ZVRR_AccountData answer;
    answer._UserId = context.store.NewPlayer(server);
    answer._PW = context.store.AddPassword(answer._UserId);
    answer._ServerId = server;
    // Built apart from context.world, whose Save covers only the players it has loaded itself.
    // Without its own Save the filled record would be lost.
    Player player(context.store, answer._UserId);
    FillNewPlayer(player);
    player.Save();
    return answer;
}

// Works on a copy of the profile: session key, time and guild are filled in for this answer and
// don't enter the player's record. A guild id of 0 means none.
static ZVRR_AccountAUTH Tell(RequestContext& context, Player& player, const std::string& sessionKey) {
    ZVRR_AccountAUTH answer = player.Part<ZVRR_AccountAUTH>();
    answer._SessionKey = sessionKey;
    answer._SysTicks = context.world.Now();
    const Guild* guild = Guilds(context.world).GuildOf(player.Id);
    answer._GuildSequenceId = guild ? guild->_SequenceId : 0;
    return answer;
}

// No session stands behind this call, so account, server and password are checked first, each with
// its own error. Nothing in the record changes before all three have passed.
static ZVRR_AccountAUTH Login(RequestContext& context, Player& player, const ZVR_AccountLogin& request) {
    auto server = context.store.ServerOf(player.Id);
    if (!server) throw ServerError(kUnknownAccount);
    if (*server != context.request._ServerId) throw ServerError(kWrongServer);
    if (!context.store.HasPassword(player.Id, request._PW)) throw ServerError(kWrongPassword);
    int& floor = player.Part<ZVRR_AccountAUTH>()._LayerId;
    floor = std::max(floor, 1);  // accounts may be older than the tower
    RenewFreeDraws(player);
    RenewLoginRewards(player);
    // Tell copies the record, so the raised floor is already in this answer. Changes to the
    // profile after this line would reach the client only with a later one.
    ZVRR_AccountAUTH answer = Tell(context, player, context.store.OpenSession(player.Id));
    // A stage above 1 means that at least one has been won. Before that PresentOfTheDay isn't even
    // called.
    if (answer._GameStage > 1) answer._ShowGiftPack = PresentOfTheDay(player, *server);
    return answer;
}

// Everybody has those of the first type.
template <class Looks>
static bool OwnsLook(Player& player, const Looks& looks, const auto& isIt) {
    // Several looks may match, and one that is owned is enough. Type 0 needs no item; for the
    // others the key of the table is the item to be counted.
    return std::ranges::any_of(looks, [&](const auto& look) {
        return isIt(look.second) && (look.second.GetType == 0 || ItemCount(player, look.first) > 0);
    });
}
// The profile stores an avatar by its icon, not its item, so the table is searched by icon. If no
// owned avatar has it, HasLookedSo decides.
static bool OwnsAvatar(Player& player, const std::string& icon) {
    auto isIt = [&](const auto& avatar) { return avatar.IconId == icon; };
    return OwnsLook(player, SelectPlayerHeadAll(), isIt) || HasLookedSo(player, icon);
}
static bool OwnsFrame(Player& player, int item) {
    return OwnsLook(player, SelectPlayerHeadFrameAll(), [&](auto& frame) { return frame.ItemId == item; });
}

// What stays as it was is fine, whatever it is.
static ZVRR_AccountAUTH Modify(RequestContext& context, Player& player, const ZVR_AccountModify& request) {
    // In bytes. Others load them with every list of players.
    constexpr size_t kName = 60, kPicture = 60, kIntroduction = 600;
    // size() counts bytes: in UTF-8 a name of 20 characters with three bytes each just fits into
    // 60.
    if (request._UserName.size() > kName || request._HeadMarkId.size() > kPicture ||
        request._UserIntroduction.size() > kIntroduction)
        throw ServerError(kBadRequest);
    auto& profile = player.Part<ZVRR_AccountAUTH>();
    bool renamed = request._UserName != profile._UserName;
    // Tested only when the name changes, so an old name that would fail today doesn't keep its
    // owner from changing the picture or the introduction.
    if (renamed && !IsProperName(request._UserName)) throw ServerError(kBadRequest);
    if ((request._HeadMarkId != profile._HeadMarkId && !OwnsAvatar(player, request._HeadMarkId)) ||
        (request._HeadFrameId != profile._HeadFrameId && !OwnsFrame(player, request._HeadFrameId)))
        throw ServerError(kNotOwned);
    // All checks lie above this line, so a refused request leaves the profile as it was. The mark
    // is set by a real change of name and not by sending the same one again.
    if (renamed) profile._UserNameEdit = 1;
    profile._UserName = request._UserName;
    profile._HeadMarkId = request._HeadMarkId;
    profile._HeadFrameId = request._HeadFrameId;
    profile._UserIntroduction = request._UserIntroduction;
    // The session goes on, so the answer repeats the key the request came with instead of opening
    // a new one.
    return Tell(context, player, context.request._SessionKey);
}

// ---------------------------------------------------------------- sign-in services

// A service, where its token stands in the requests, and the mark in the player's record.
struct Google {
    // Written into the identity table as the service. Changing it would leave the accounts already
    // bound under the old name unfound.
    static constexpr const char* kName = "google";
    // Pointers to members: Bind and Find apply them with .* to the request or the record, so one
    // template serves all three services.
    static constexpr auto kToken = &ZVR_AUTH_Google::_GoogleKey;
    static constexpr auto kFindToken = &ZVR_GetGoogleAccount::_GoogleKey;
    static constexpr auto kVerified = &ZVRR_AccountAUTH::_GoogleVerify;
};
struct Facebook {
    static constexpr const char* kName = "facebook";
    static constexpr auto kToken = &ZVR_AUTH_FB::_FBKey;
    static constexpr auto kFindToken = &ZVR_GetFBAccount::_FBKey;
    static constexpr auto kVerified = &ZVRR_AccountAUTH::_FBVerify;
};
struct Apple {
    static constexpr const char* kName = "apple";
    static constexpr auto kToken = &ZVR_AUTH_Apple::_AppleKey;
    static constexpr auto kFindToken = &ZVR_GetAppleAccount::_AppleKey;
    static constexpr auto kVerified = &ZVRR_AccountAUTH::_ApplyVerify;
};

template <class Service, class TRequest>
static ZVRR_ReturnSpace Bind(RequestContext& context, Player& player, const TRequest& request) {
    auto& file = context.store.File();
    // Find passes its token through IdentityOf as well. Both must do the same, or a bound account
    // would not be found again.
    std::string token = IdentityOf(request.*Service::kToken);
    // The server is part of the search, so one identity can belong to a different player on each
    // server.
    auto owner = file.Query("SELECT player FROM identity WHERE service = ? AND token = ? AND server = ?",
                            Service::kName, token, context.request._ServerId);
    // A row that already names this player is no obstacle; binding again simply writes it anew.
    if (owner.Next() && owner.Int(0) != player.Id) throw ServerError(kIdentityTaken);
    // The values go in by position and must follow the order of the table's columns.
    file.Run("INSERT OR REPLACE INTO identity VALUES (?, ?, ?, ?)", Service::kName, token,
             context.request._ServerId, player.Id);
    player.Part<ZVRR_AccountAUTH>().*Service::kVerified = 1;
    return {};
}

// For a device that has no session yet: the token leads to the player's id, and a password added
// for this device lets it go on to Login.
template <class Service, class TRequest>
static ZVRR_Account Find(RequestContext& context, Player&, const TRequest& request) {
    auto owner = context.store.File().Query(
        "SELECT player FROM identity WHERE service = ? AND token = ? AND server = ?", Service::kName,
        IdentityOf(request.*Service::kFindToken), context.request._ServerId);
    if (!owner.Next()) {
        context.store.LookThrough("identity");
        throw ServerError(kUnknownIdentity);
    }
    ZVRR_Account answer;
    answer._UserId = owner.Int(0);
    answer._PW = context.store.AddPassword(answer._UserId);  // the other devices keep theirs
    return answer;
}

// Stage 1 is the next to win, so StagesWon gives 0 for a new player. No name is set here, and
// World::Everyone leaves out whoever has none.
NEW_PLAYER([](Player& player) {
    auto& profile = player.Part<ZVRR_AccountAUTH>();
    profile._HeadMarkId = "0_UserIcon";  // the avatar and the frame that everyone owns
    profile._HeadFrameId = 2601;
    profile._GameStage = profile._HellGameStage = 1;
    profile._MonsterBagSize = 50;
    profile._MaxSendRole = 2;
    profile._DarePersonalMax = profile._DareMultiMax = 3;
    profile._OfflineRewardTime = Clock::CalendarTicks();
    profile._DailyRewardRecord = "0";
    // Adds 30 entries to the first "0", which makes 31 parted by slashes, enough for the longest
    // month.
    for (int day = 2; day <= 31; ++day) profile._DailyRewardRecord += "/0";
})

using Purpose = AccountPacket::NetSysEvt;
// Creating, logging in and finding an account come before there is a session and must do without
// one. Modify and Bind change the player of the session, so they lack that option.
SERVER_OPERATIONS({Purpose::ACCOUNT_CREATE, Create, {.withoutSession = true}},
                  {Purpose::ACCOUNT_LOGIN, Login, {.withoutSession = true}},
                  {Purpose::ACCOUNT_MODIFY, Modify},
                  {Purpose::ACCOUNT_AUTH_GOOGLE, Bind<Google, ZVR_AUTH_Google>},
                  {Purpose::ACCOUNT_AUTH_FB, Bind<Facebook, ZVR_AUTH_FB>},
                  {Purpose::ACCOUNT_AUTH_APPLE, Bind<Apple, ZVR_AUTH_Apple>},
                  {Purpose::GOOGLE_GET_ACCOUNT, Find<Google, ZVR_GetGoogleAccount>, {.withoutSession = true}},
                  {Purpose::FACEBOOK_GET_ACCOUNT, Find<Facebook, ZVR_GetFBAccount>, {.withoutSession = true}},
                  {Purpose::APPLE_GET_ACCOUNT, Find<Apple, ZVR_GetAppleAccount>, {.withoutSession = true}})
