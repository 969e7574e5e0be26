// What monsters are given, and what they leave behind: treats, room, farewells and new beginnings.
#include "data/state/UserData.h"
#include "data/tables/Growth.h"
#include "data/tables/Monsters.h"
#include "net/packets/MonsterPacket.h"
#include "net/records/Account.h"
#include "server/Belongings.h"
#include "server/GameServer.h"
#include "server/Mailbox.h"
#include "server/TaskBook.h"

// Lets players turn monsters into items, set them back to the beginning for a refund, widen their
// bag and feed monsters for favour. Convert and Restitute take the same kind of request and are
// told apart by _SaleType. Prices go through TakeItem and returns through Give, except that Feed
// sends the reward for a new level with SendMail, which leaves ClaimFavour nothing to hand out.
// Restitute has to work out its refund before it resets the monster, because SpentOn reads the
// level and steps that the reset removes.
enum PayType { kFree = 0, kDiamonds = 2, kRestitution = 3 };

// ---------------------------------------------------------------- farewells

static ZVRR_MonsterSaleReward Convert(Player& player, const ZVR_MonsterSale& request) {
    // A set, so that an id sent twice is counted and paid for once.
    std::set<int> leaving(request._DataList.begin(), request._DataList.end());
    if ((request._SaleType != kFree && request._SaleType != kDiamonds) || leaving.empty())
        throw ServerError(kBadRequest);
    Farewell farewell(request._SaleType);
    // All monsters are looked up and added to the farewell before the price is taken and the first
    // one is removed. Removing them in this loop would lose some before a later id was refused.
    for (int id : leaving) {
        const ZVMonsterList& m = LeavingMonster(player, id);
        farewell.Add(m._Level, m._RarityId, m._Star, m._OccupationId, m._Strength);
    }
    for (const auto& [itemId, quantity] : farewell.Price()) TakeItem(player, itemId, quantity);
    for (int id : leaving) RemoveMonster(player, id);
    return {Give(player, ItemsOf(farewell.Yield()))._ItemList};
}

// ---------------------------------------------------------------- new beginnings

// What its levels and steps have cost, by item. Stars stay, so nothing comes back for them.
static std::map<int, int> SpentOn(Player& player, const ZVMonsterList& monster) {
    std::map<int, int> spent;
    // The row of a level holds the cost of leaving it, so a monster at level 4 adds up rows 1, 2
    // and 3, and one at level 1 adds nothing.
    for (int level = 1; level < monster._Level; ++level) {
        spent[kSoulGold] += ConvertLevelMoney(level, monster._RarityId);
        spent[kMonsterExperience] += ConvertLevelExp(level, monster._RarityId);
    }
    const auto& steps = SelectStrengthen(monster._OccupationId, monster._RarityId);
    // The list holds the steps of all the player's monsters, so the monster's id must match as
    // well as the step's. Prices come from the rows for its present occupation and rarity.
    for (const auto& taken : player.Part<ZVRR_MonsterStrengthenList>()._DataList)
        for (const auto& step : steps)
            if (taken._SequenceId == monster._SequenceId && taken._StrengthenId == step.StrengthenId)
                spent[step.ItemId] += step.Quantity;
    return spent;
}

static ZVRR_MonsterSaleReward Restitute(Player& player, const ZVR_MonsterSale& request) {
    constexpr int kFreeUntil = 150;  // stage
    std::set<int> monsters(request._DataList.begin(), request._DataList.end());
    if (request._SaleType != kRestitution || monsters.empty()) throw ServerError(kBadRequest);
    // Collects the refunds of all the monsters by item, so that they are given together at the
    // end.
    std::map<int, int> returned;
    for (int id : monsters) {
        auto& monster = MonsterOf(player, id);
        auto price = SelectMonsterDecomposeL(monster._Level, monster._RarityId, monster._Star, kRestitution);
        if (!price) throw ServerError(kBadRequest);
        // Stage 150 itself is still free; from 151 on each monster in the request is paid for
        // separately.
        if (player.Part<ZVRR_AccountAUTH>()._GameStage > kFreeUntil)
            TakeItem(player, price->NeedItem, price->NeedQuantity);
        // Has to come before the reset below, after which SpentOn would find level 1 and no steps,
        // and return nothing.
        for (const auto& [itemId, quantity] : SpentOn(player, monster)) returned[itemId] += quantity;
        monster._Level = 1;
        monster._Strength = 0;
        // The step records must go together with _Strength. If they stayed, Strengthen would
        // refuse those steps as already taken.
        std::erase_if(player.Part<ZVRR_MonsterStrengthenList>()._DataList,
                      [&](const auto& step) { return step._SequenceId == id; });
    }
    std::vector<ZVItemList> items;
    // A table row may cost nothing, and such an item is left out of the answer.
    for (const auto& [itemId, quantity] : returned)
        if (quantity > 0) items.push_back({itemId, quantity});
    return {Give(player, items)._ItemList};
}

// ---------------------------------------------------------------- room

static ZVRR_ReturnSpace AddRoom(Player& player, const ZVR_MonsterBagAdd& request) {
    constexpr int kStep = 5, kWithGold = 1, kWithDewGems = 2;
    auto& size = player.Part<ZVRR_AccountAUTH>()._MonsterBagSize;
    // Asks for the row of the size to be reached: from 50 places it is the row for 55. Without
    // such a row the bag cannot grow further.
    auto price = SelectMonsterBackpackExpansion(size + kStep);
    if (!price || (request._ItemType != kWithGold && request._ItemType != kWithDewGems))
        throw ServerError(kBadRequest);
    if (request._ItemType == kWithGold)
        TakeItem(player, kSoulGold, price->Quantity1);
    else
        TakeItem(player, kDiamondBalls, price->Quantity2);
    size += kStep;
    return {};
}

// ---------------------------------------------------------------- treats

// Whatever a treat gives beyond the level is lost. Rewards for a new level come by mail.
static ZVRR_FavorabilityEvlove Feed(RequestContext& context, Player& player,
                                    const ZVR_FavorabilityEvlove& request) {
    constexpr int kFavourMail = 50010;
    constexpr int kMostAtOnce = 100'000;
    auto& monster = MonsterOf(player, request._SequenceId);
    // A monster that has no level stored yet counts as level 1, and the line that sets the level
    // below writes that back.
    int level = std::max(1, monster._FavorabilityLevel);
    auto row = SelectFavorabilityExp(monster._MonsterId, monster._RarityId, level);
    if (!row || level >= row->MaxLevel || request._Quantity < 1 || request._Quantity > kMostAtOnce)
        throw ServerError(kBadRequest);
    auto treats = row->Treats(DateTime::Now());
    auto treat = std::ranges::find(treats, request._UseItemId, &std::pair<int32_t, int32_t>::first);
    // An item that is not on the list, or is there but worth nothing, is refused before any is
    // taken.
    if (treat == treats.end() || treat->second < 1) throw ServerError(kBadRequest);
    TakeItem(player, request._UseItemId, request._Quantity);
    // Reckoned in 64 bits, as a treat worth 30,000 given 100,000 times makes 3 billion, more than
    // an int holds.
    int64_t exp = monster._FavorabilityExp + int64_t(treat->second) * request._Quantity;
    monster._FavorabilityLevel = level;
    monster._FavorabilityExp = int(std::min<int64_t>(exp, row->LevelExp));
    bool rewarded = false;
    // One request raises the level by one at most. With a LevelExp of 100 and 80 already there, a
    // gain of 250 leads to the next level with 0, and so does a gain of exactly 20.
    if (exp >= row->LevelExp) {
        monster._FavorabilityLevel = level + 1;
        monster._FavorabilityExp = 0;
        std::vector<ZVItemList> rewards;
        for (const auto& [itemId, quantity] : RewardItems REWARDS_3(row->RewardItem, row->RewardIQuantity))
            if (itemId > 0 && quantity > 0) rewards.push_back({itemId, quantity});
        // This flag goes into the answer too, so the player is told of a reward only when a mail
        // was sent.
        rewarded = !rewards.empty();
        if (rewarded) SendMail(context.world, player, {kFavourMail, rewards});
    }
    CountForTasks(context, player, EnumConditionType::GiveTimes);
    return {monster._SequenceId, monster._FavorabilityLevel, monster._FavorabilityExp, rewarded};
}

// Nothing waits here.
static ZVRR_FavorabilityReward ClaimFavour(Player& player, const ZVR_FavorabilityReward& request) {
    return {MonsterOf(player, request._SequenceId)._SequenceId};
}

using Purpose = MonsterPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::MONSTER_SELL, Convert}, {Purpose::MONSTER_RESTITUTE, Restitute},
                  {Purpose::MONSTER_BAG_ADD, AddRoom}, {Purpose::MONSTER_FAVORABILITY_LVUP, Feed},
                  {Purpose::MONSTER_FAVORABILITY_REWARD, ClaimFavour})
