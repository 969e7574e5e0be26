// Recruitment: how likely each pool gives what, and the draws themselves.
#include "data/MonsterKeys.h"
#include "data/state/UserData.h"
#include "data/tables/Growth.h"
#include "data/tables/Monsters.h"
#include "data/tables/Recruitment.h"
#include "data/tables/Shop.h"
#include "data/tables/Texts.h"
#include "engine/core/Format.h"
#include "net/packets/CachaponPacket.h"
#include "net/records/Account.h"
#include "server/Belongings.h"
#include "server/Recruitment.h"
#include "server/TaskBook.h"

// Rarities start at 1 and follow one another without gaps, which Chance needs when it looks up the
// band below.
static constexpr int kN = 1, kR = 2, kUR = 3;  // rarities

// ---------------------------------------------------------------- chances

// How far a player had come when the week began. A victory that opens the way for another guest doesn't send
// the week's away, whose banner tells how long it stays.
struct GuestWeek {
    int64_t _Week = 0;
    int32_t _Stage = 0;
    WIRE(GuestWeek, property(_Week), property(_Stage))
};
static int StageOfWeek(Player& player) {
    auto& begun = player.Part<GuestWeek>();
    // Weeks are counted in whole blocks of seven days from tick 0, so days 7 to 13 make week 1.
    int64_t week = DateTime::Now().Ticks() / (7 * TimeSpan::kDay);
    // The exchange notes the new week and returns the old one. Only when they differ is the stage
    // taken over; all later calls in the same week return that same stage.
    if (std::exchange(begun._Week, week) != week) begun._Stage = player.Part<ZVRR_AccountAUTH>()._GameStage;
    return begun._Stage;
}

// A pool's monsters of a rarity share its draws by their ranges, and who is featured counts several times.
// Who hasn't turned up on the player's way leaves its range to the others.
struct Pool {
    RowsOf<MonsterProbabilityDotaModel> monsters;
    PickUp featured;
    std::map<int, int> parts;  // their sum, by rarity

    Pool(Player& player, int id) : monsters(SelectMonsterProbabilityByCachaponId(id)) {
        int stage = player.Part<ZVRR_AccountAUTH>()._GameStage;
        // The featured guest must be known before the sums are made, because Parts counts it
        // several times.
        featured = SelectPickUp(id, DateTime::Now(), stage, StageOfWeek(player));
        // Those still to come are removed before the sums as well, so the parts of a rarity add up
        // to just those who can be drawn.
        EraseMonstersToCome(monsters, stage, &MonsterProbabilityDotaModel::MonsterId);
        for (const auto& monster : monsters) parts[monster.RarityId] += Parts(monster);
    }
    // Only the highest rarity is worth it.
    bool Features(const MonsterProbabilityDotaModel& monster) const {
        // The identity alone isn't enough: the same monster in a lower rarity has its ordinary
        // parts.
        return monster.RarityId == kUR && monster.MonsterId == featured.MonsterId;
    }
    int Parts(const MonsterProbabilityDotaModel& monster) const {
        // Both ends belong to the range, so 1 to 100 makes 100 parts. Featured with a factor of 3,
        // it makes 300.
        int range = monster.EndChanceValue - monster.StartChanceValue + 1;
        return range * (Features(monster) ? featured.Parts : 1);
    }
    std::string Chance(const MonsterProbabilityDotaModel& monster, const CachaponDataModel& row) const {
        // The row's values are upper ends that build on each other, with 0 added as the start of
        // the first band. With 7000, 9500 and 10000, the second rarity has 2500 of 10000, or 25
        // percent.
        int bands[] = {0, row.ChanceValue1, row.ChanceValue2, row.ChanceValue3};
        double percent = (bands[monster.RarityId] - bands[monster.RarityId - 1]) / 100.0;
        // The rarity's percentage is split by parts: 300 of 1000 parts in a rarity of 25 percent
        // make 7.5%. DrawMonster uses the same parts, so what is shown and what is drawn agree.
        return Format("{0:0.###}%", percent * Parts(monster) / parts.at(monster.RarityId));
    }
};

static ZVRR_CachaponChanceList GetRates(Player& player, const ZVR_CachaponChanceList&) {
    ZVRR_CachaponChanceList answer;
    for (const auto& [id, row] : SelectAllCachapon()) {
        const Pool pool(player, id);
        for (const auto& monster : pool.monsters) {
            auto& chance = answer._DataList.emplace_back(ZVCachaponChanceList{
                id, monster.MonsterId, monster.RarityId, pool.Chance(monster, row), monster.OrderBy});
            if (pool.Features(monster)) {
                chance._OrderBy = 0;  // before all others
                chance._ThisWeekChanceBouns = 1;
                chance._CloseTime = pool.featured.End.Ticks();
                chance._NextWeekId = pool.featured.Next;
            }
            // The client knows by itself how the highest rarity looks.
            if (monster.RarityId == kUR) continue;
            chance._ShowString = Format("MONSTER_NAME_{0}", monster.MonsterId);
            if (auto kind = SelectMonsterBase(monster.MonsterId))
                chance._ShowImageId = MonsterIconKey(kind->Id, kind->InitialOccupation);
        }
    }
    return answer;
}

static int DrawRarity(const CachaponDataModel& pool) {
    int chance = DrawChance();
    // The same bands as in Chance: with 7000 and 9500, a draw of 7000 is still the first rarity,
    // 7001 the second and 9501 the highest.
    return chance <= pool.ChanceValue1 ? kN : chance <= pool.ChanceValue2 ? kR : kUR;
}

static int DrawMonster(const Pool& pool, int rarity) {
    auto sum = pool.parts.find(rarity);
    // A rarity has no sum if none of its monsters are left in the pool for this player.
    if (sum == pool.parts.end()) throw ServerError(kServerFailed);
    // Scales the draw to a number from 0 to one below the sum. With a sum of 400, a draw of 5001
    // gives 200; monsters of 150 and 250 parts bring it to 50 and then below 0, so the second is
    // chosen. As it starts below the sum, one of them always takes it under 0.
    int left = (DrawChance() - 1) * sum->second / 10'000;
    for (const auto& monster : pool.monsters)
        if (monster.RarityId == rarity && (left -= pool.Parts(monster)) < 0) return monster.MonsterId;
    throw ServerError(kServerFailed);
}

// ---------------------------------------------------------------- what is kept of the draws

struct DrawnMonster {
    int32_t _MonsterId = 0, _RarityId = 0, _Count = 0;
    WIRE(DrawnMonster, property(_MonsterId), property(_RarityId), property(_Count))
};
struct DrawBook {
    int64_t _Day = 0;  // of the free draws
    std::vector<DrawnMonster> _Drawn;
    WIRE(DrawBook, property(_Day), plain(_Drawn))
};
WIRE_RECORDS(DrawnMonster, DrawBook, GuestWeek)

void RenewFreeDraws(Player& player) {
    int64_t today = DateTime::Today().Ticks();
    // On the same day nothing changes. The first call of another day notes it and resets all three
    // counts together.
    if (std::exchange(player.Part<DrawBook>()._Day, today) == today) return;
    auto& profile = player.Part<ZVRR_AccountAUTH>();
    profile._FreeCachaponCount1 = profile._FreeCachaponCount2 = profile._FreeCachaponCount3 = 0;
}

static int CountDrawn(Player& player, int monster, int rarity) {
    auto& drawn = player.Part<DrawBook>()._Drawn;
    auto entry = std::ranges::find_if(
        drawn, [&](const auto& other) { return other._MonsterId == monster && other._RarityId == rarity; });
    // A new entry starts with a count of 0, so the increment below makes it 1. The same monster in
    // another rarity has an entry of its own.
    if (entry == drawn.end()) entry = drawn.insert(entry, {monster, rarity});
    return ++entry->_Count;
}

// ---------------------------------------------------------------- drawing

static void UseFreeDraw(Player& player, int quantity) {
    // Must come first, or yesterday's used draws would still count against today.
    RenewFreeDraws(player);
    auto& profile = player.Part<ZVRR_AccountAUTH>();
    int32_t* used[] = {&profile._FreeCachaponCount1, &profile._FreeCachaponCount2,
                       &profile._FreeCachaponCount3};
    // The time zones are numbered from 1 and each has its own count, so a draw left over in one
    // can't be used in the next.
    int32_t& count = *used[FreeTimeZone(DateTime::Now()) - 1];
    if (quantity != 1) throw ServerError(kBadRequest);
    if (count >= kFreeDraws) throw ServerError(kNoFreeDraw);
    ++count;
}

static void Pay(Player& player, const CachaponDataModel& pool, int quantity) {
    // The opening times matter only to pools that don't take tickets.
    if (!PoolTakesTickets(pool) && !PoolIsOpen(pool, DateTime::Now())) throw ServerError(kPoolClosed);
    // An item number of 0 marks a free pool, which is paid for with the day's free draws.
    if (pool.ItemId == 0) return UseFreeDraw(player, quantity);
    TakeItem(player, pool.ItemId, pool.ItemQuantity * quantity);
}

static ZVCachaponRewardList Recruit(Player& player, const Pool& pool, int rarity) {
    auto kind = SelectMonsterBase(DrawMonster(pool, rarity));
    if (!kind) throw ServerError(kServerFailed);
    // The highest rarity comes as the pool shows it, the others have their way before them.
    int occupation = rarity == kUR ? kind->HighOccupation : kind->InitialOccupation;
    auto monster = GiveMonster(player, kind->Id, rarity, occupation);
    // The count is raised as the row is made, so it includes the monster just drawn.
    return {
        monster._MonsterSequenceId,          kind->Id, rarity, occupation, monster._Level, monster._SizeScale,
        CountDrawn(player, kind->Id, rarity)};
}

static ZVRR_CachaponReward Draw(RequestContext& context, Player& player, const ZVR_Cachapon& request) {
    constexpr int kTen = 10;
    auto pools = SelectAllCachapon();
    const CachaponDataModel* pool = pools.Find(request._CachaponId);
    int quantity = request._Quantity;
    if (!pool || (quantity != 1 && quantity != kTen)) throw ServerError(kBadRequest);
    // Room for all of them is required before payment, so a full box costs nothing.
    RequireRoom(player, quantity);
    Pay(player, *pool, quantity);

    auto& profile = player.Part<ZVRR_AccountAUTH>();
    auto& guarantees = profile._MustURCountDataList;
    auto isOfPool = [&](const auto& entry) { return entry._CachaponId == pool->CachaponId; };
    auto guarantee = std::ranges::find_if(guarantees, isOfPool);
    // How many ten-draws in a row have passed without the highest rarity; no entry means none. The
    // number is copied because the entries are erased below.
    int without = guarantee == guarantees.end() ? 0 : guarantee->_CachaponCount;
    // Single draws, and pools paid for with anything else, neither raise nor reset that number.
    bool counts = quantity == kTen && pool->ItemId == kDiamondBalls, gotUR = false;

    const Pool monsters(player, pool->CachaponId);
    ZVRR_CachaponReward answer;
    for (int i = 1; i <= quantity; ++i) {
        // Only the last of the ten is forced, and only if the nine before it brought none. Were
        // kCertainTenDraw 10, it would take nine ten-draws without luck before this one.
        bool certain = counts && without + 1 == kCertainTenDraw && i == quantity && !gotUR;
        int rarity = certain ? kUR : DrawRarity(*pool);
        gotUR |= rarity == kUR;
        answer._DataList.push_back(Recruit(player, monsters, rarity));
    }
    if (counts) {
        std::erase_if(guarantees, isOfPool);
        // The old entry is gone by now, and a 0 isn't stored, so a pool has at most one entry.
        if (int now = TenDrawsWithoutUR(without, gotUR)) guarantees.push_back({pool->CachaponId, now});
    }
    profile._CachaponNum += quantity;
    // As the client does: whoever is drawn first, and alone, is the player's picture.
    const auto& first = answer._DataList.front();
    // A first draw of ten takes the total straight to 10, so the picture is never set this way
    // later.
    if (profile._CachaponNum == 1)
        if (auto avatar = SelectPlayerHeadOf(first._MonsterId, first._OccupationId, first._RarityId))
            profile._HeadMarkId = avatar->IconId;
    CountForTasks(context, player, EnumConditionType::RecruitMonster, 0, quantity);
    if (pool->ItemId == 0) CountForTasks(context, player, EnumConditionType::FreeRecruitCount);
    return answer;
}

SERVER_OPERATIONS({CachaponPacket::NetSysEvt::GetRateList, GetRates},
                  {CachaponPacket::NetSysEvt::GetCachapon, Draw})
