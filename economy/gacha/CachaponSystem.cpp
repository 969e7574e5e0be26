/*
 * Keeps the recruitment pools and their rates, works out which pools are offered, and carries the
 * result of a draw into the player's data. CachaponDataList holds the pool rows and datalist the
 * rates, which GetAllPoolRateList replaces as a whole when the server answers well. A draw runs
 * from MayDraw to Draw; when the answer is good, Take books what came, MinusCostItem books the
 * price, and then the caller's callback runs. The counters of free draws and of ten-draws live in
 * the user's data, so they are read afresh on each use.
 */
#include "economy/gacha/CachaponSystem.h"

#include "data/MonsterKeys.h"
#include "data/tables/Monsters.h"
#include "data/tables/Recruitment.h"
#include "economy/ItemSystem.h"
#include "monsters/MonsterSystem.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"

using Rarity = Enum_MonsterRarityType;

// The leading :: reaches the free function; the plain name would find this member, which takes no
// arguments.
std::string cachaponMonsterData::ModelKey() const { return ::ModelKey(MonsterID, ProfessionID); }
std::string cachaponMonsterData::IconKey() const { return MonsterIconKey(MonsterID, ProfessionID); }

// ---------------------------------------------------------------- pools

std::vector<LoginLoad> CachaponSystem::LoginLoads() {
    return {{28, 0.92f, [this] { return GetAllPoolRateList(false); }}};
}

std::vector<int> CachaponSystem::GetCurPools() const {
    constexpr int kFirstPool = 6001;
    auto items = System<ItemSystem>();
    // Somebody who has never drawn and holds the whistle sees this one pool and nothing else. Take
    // raises CachaponNum, so the full list comes back after the first draw.
    if (User().CachaponNum == 0 && items->GetOwnItemCount(URPacketItemID) > 0) return {kFirstPool};
    // The map sorts by OrderBy and keeps one pool for each value, so pools offered together need
    // different ones.
    std::map<int, int> offered;  // by their order
    // A ticket pool is offered while at least one of its tickets is owned, whatever its dates say;
    // the others go by their dates.
    for (const auto& [id, pool] : CachaponDataList)
        if (PoolTakesTickets(pool) ? items->GetOwnItemCount(pool.ItemId) > 0 : CheckPoolActive(pool))
            offered[pool.OrderBy] = id;
    std::vector<int> pools;
    for (const auto& [order, id] : offered) pools.push_back(id);
    return pools;
}

bool CachaponSystem::CheckPoolActive(const CachaponDataModel& pool) {
    // A date left at its default is only reported here. The pool is still judged by PoolIsOpen
    // below.
    if (pool.StarDay == DateTime() || pool.EndDay == DateTime())
        ZVDebugMsg::CustomDebugLog(Format("卡池{0}有效時間格式錯誤 請更正!!!!!!!!!!!", pool.CachaponId),
                                   "red");
    return PoolIsOpen(pool, GameSetting::CurrentTime());
}

void CachaponSystem::GetActiveCachaponPool() {
    // Collected in a second map, since removing entries would disturb the loop over the first.
    // References that Pool gave out before don't outlive the exchange.
    MapOf<int32_t, CachaponDataModel> open;
    for (const auto& [id, pool] : CachaponDataList)
        if (!IsDated(id) || PoolIsOpen(pool, GameSetting::CurrentTime())) open.Set(id, pool);
    CachaponDataList = std::move(open);
}

bool CachaponSystem::PoolAdmits(int poolID) const {
    // Tickets are asked about first, so the dates of a ticket pool are neither checked nor
    // reported.
    return PoolTakesTickets(Pool(poolID)) || CheckPoolActive(Pool(poolID));
}

std::vector<cachaponMonsterData> CachaponSystem::GetMainMonsterList(int poolID) const {
    auto rates = GetCachaponRateList(poolID);
    bool hasUR = std::ranges::any_of(rates, [](auto& rate) { return rate._RarityId == int(Rarity::UR); });
    // The floor depends on what the pool has: rarities 2, 3 and 4 give a floor of 3 and keep the
    // last two, while 1 and 2 give a floor of 2 and keep only the second.
    int least = int(hasUR ? Rarity::UR : Rarity::R);
    std::vector<cachaponMonsterData> monsters;
    for (const auto& rate : rates) {
        // A rate below the floor gets an empty row instead of a lookup, so the one test below
        // drops it together with monsters that the table doesn't know.
        auto kind =
            rate._RarityId < least ? RowOf<MonsterBaseDataModel>() : SelectMonsterBase(rate._MonsterId);
        if (!kind) continue;
        monsters.push_back({.MonsterID = rate._MonsterId,
                            .rarityType = Rarity(rate._RarityId),
                            .ProfessionID = rate._RarityId >= int(Rarity::UR) ? kind->HighOccupation
                                                                              : kind->InitialOccupation,
                            .Orderby = rate._OrderBy,
                            .ThisWeekChanceBouns = rate._ThisWeekChanceBouns,
                            .CloseTime = rate._CloseTime,
                            .NextWeekID = rate._NextWeekId});
    }
    return monsters;
}

std::optional<cachaponMonsterData> CachaponSystem::Featured(int poolID) const {
    // The list is in display order, so if several are marked, the first one counts.
    for (const auto& monster : GetMainMonsterList(poolID))
        if (monster.ThisWeekChanceBouns == 1) return monster;
    return {};
}

int CachaponSystem::GetFreeTimeZone() { return FreeTimeZone(GameSetting::CurrentTime()); }

// Gives a reference, so that callers can raise or overwrite the counter in place. The part of the
// day is worked out on each call; don't keep the reference beyond it.
int& CachaponSystem::FreeDrawsUsed() {
    int zone = GetFreeTimeZone();
    UserDataModel& user = User();
    return zone == 1   ? user._FreeCachaponCount1
           : zone == 2 ? user._FreeCachaponCount2
                       : user._FreeCachaponCount3;
}

bool CachaponSystem::HasFreeDraw() const {
    return FreeDrawsUsed() < kFreeDraws &&
           std::ranges::any_of(GetCurPools(), [this](int pool) { return Pool(pool).ItemId == 0; });
}

int CachaponSystem::TenDraws(int poolID) {
    // No entry means zero. MinusCostItem relies on this when it removes an entry.
    const int* count = User().DiamondPoolUR_Gets.Find(poolID);
    return count ? *count : 0;
}

// ---------------------------------------------------------------- chances

Task<bool> CachaponSystem::GetAllPoolRateList(bool bMask) {
    // The stage is noted when the request is made, not when the answer comes. If the player
    // advances in between, RatesAreOld still reports the rates as old. A failure leaves both the
    // rates and their stage untouched.
    return m_cachaponPacket.GetAllPoolRateList(
        [this, stage = User().GameStage()](int errorCode,
                                           const std::shared_ptr<ZVRR_CachaponChanceList>& answer) {
            if (errorCode == 0 && answer)
                datalist = answer->_DataList, _ratesOfStage = stage;
            else
                ZVDebugMsg::CustomDebugLog("取所有卡池中魔物招募機率表錯誤", "red");
        },
        bMask);
}

bool CachaponSystem::RatesAreOld() const {
    int64_t now = GameSetting::CurrentTime().Ticks();
    return _ratesOfStage != User().GameStage() || std::ranges::any_of(datalist, [now](const auto& rate) {
               return rate._CloseTime != 0 && rate._CloseTime <= now;
           });
}

std::vector<ZVCachaponChanceList> CachaponSystem::GetCachaponRateList(int poolID) const {
    std::vector<ZVCachaponChanceList> rates;
    std::copy_if(datalist.begin(), datalist.end(), std::back_inserter(rates),
                 [&](auto& rate) { return rate._CachaponId == poolID; });
    // Stable, so rates with the same _OrderBy stay in the order of datalist.
    std::stable_sort(rates.begin(), rates.end(), [](auto& a, auto& b) { return a._OrderBy < b._OrderBy; });
    return rates;
}

// ---------------------------------------------------------------- drawing

bool CachaponSystem::MayDraw(int poolID, int quantity, std::function<void()> leave) const {
    constexpr int kTitle = 825, kOver = 826;
    // The pool comes before the bag, so a closed pool gives its own notice and the room isn't
    // looked at.
    if (!PoolAdmits(poolID)) {
        ShowNotice(kTitle, kOver, std::move(leave));
        return false;
    }
    int most = quantity == 1 ? 1 : quantity + 1;  // ten draws may bring one more
    return System<ItemSystem>()->HasRoomForMonsters(most, std::move(leave));
}

Task<bool> CachaponSystem::Draw(int poolID, int quantity, int cost, Drawn callback) {
    auto receive = [this, poolID, quantity, cost, callback](
                       int errorCode, const std::shared_ptr<ZVRR_CachaponReward>& answer) {
        // Stays empty if the draw fails; the callback runs in either case and has to look at
        // errorCode first.
        DrawnMonsters monsters;
        if (errorCode == 0 && answer) {
            // Take goes first because MinusCostItem needs the drawn monsters to see whether one of
            // the highest rarity was among them.
            monsters = Take(*answer);
            MinusCostItem(poolID, quantity, cost, monsters);
        } else {
            constexpr int kNoFreeDraw = 20706;
            ZVDebugMsg::CustomDebugLog(Format("招募失敗 錯誤碼:{0}", errorCode), "red");
            // The server counts more free draws than we do here, so the local counter is set to
            // its limit and HasFreeDraw turns false until the next part of the day.
            if (errorCode == kNoFreeDraw) FreeDrawsUsed() = kFreeDraws;
        }
        callback(errorCode, monsters);
    };
    return m_cachaponPacket.GetCachapon(poolID, quantity, receive, true);
}

DrawnMonsters CachaponSystem::Take(const ZVRR_CachaponReward& answer) {
    // Counted first: the very first monster becomes the player's picture.
    User().CachaponNum += int(answer._DataList.size());
    DrawnMonsters monsters;
    for (const ZVCachaponRewardList& drawn : answer._DataList) {
        System<MonsterSystem>()->AddMonsterInPacket(drawn);
        // An item came along only if both its number and its quantity are set.
        if (drawn._ExtraItemId != 0 && drawn._ExtraItemQuantity != 0) {
            ZVDebugMsg::CustomDebugLog(
                Format("招募所得道具ID{0},數量{1}", drawn._ExtraItemId, drawn._ExtraItemQuantity), "white");
            System<ItemSystem>()->ModifyUserItem(drawn._ExtraItemId, drawn._ExtraItemQuantity,
                                                 QuantityChange::Add);
        }
        auto rarity = Rarity(drawn._RarityId);
        // UR earns a reveal each time, R only with a _HistoryCount of 1; a second copy of the same
        // R gets none.
        monsters.push_back(
            {.MonsterID = drawn._MonsterId,
             .rarityType = rarity,
             .ProfessionID = drawn._OccupationId,
             .bRewardShow = rarity == Rarity::UR || (rarity == Rarity::R && drawn._HistoryCount == 1),
             .ExItemID = drawn._ExtraItemId,
             .ExItemCount = drawn._ExtraItemQuantity});
    }
    return monsters;
}

void CachaponSystem::MinusCostItem(int poolID, int quantity, int cost, const DrawnMonsters& monsters) {
    int item = Pool(poolID).ItemId;
    // The free pool has no item to take; the draw is booked on the counter of the current part of
    // the day instead.
    if (item == 0) {
        ++FreeDrawsUsed();
        return;
    }
    // Only draws of several for diamonds touch the count of ten-draws; a single draw leaves it
    // alone but is paid for below.
    if (item == kDiamondBalls && quantity > 1) {
        bool gotUR =
            std::ranges::any_of(monsters, [](auto& monster) { return monster.rarityType == Rarity::UR; });
        auto& counts = User().DiamondPoolUR_Gets;
        int now = TenDrawsWithoutUR(TenDraws(poolID), gotUR);
        // Only counts above zero are stored, which matches TenDraws reading a lacking entry as 0.
        if (now > 0)
            counts.Set(poolID, now);
        else
            counts.Remove(poolID);
    }
    System<ItemSystem>()->ModifyUserItem(item, cost, QuantityChange::Less);
}
