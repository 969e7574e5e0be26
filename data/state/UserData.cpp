/*
 * Applies what the server reports to the player's record and derives a few values from it. Item
 * counts change in place, while monsters and equipment are replaced by new objects under their
 * sequence id, so an older pointer keeps the older state. Setting the stage only raises two dirty
 * flags; the getters work out the power on their next call. The chest's state is set at once from
 * the time since the claim, then moved on by timers.
 */
#include "data/state/UserData.h"

#include "data/MonsterBattlePower.h"
#include "data/tables/Equipment.h"
#include "data/tables/Growth.h"
#include "data/tables/Items.h"
#include "data/tables/StageBonus.h"
#include "data/tables/Stages.h"
#include "engine/core/Format.h"
#include "engine/core/Number.h"
#include "engine/core/Text.h"
#include "framework/ThreadBehaviour.h"
#include "framework/ZVDebugMsg.h"

using Zavel::ZVDebugMsg;

// ---------------------------------------------------------------- items

static int Changed(int before, int quantity, QuantityChange type) {
    // Sums in 64 bits, so adding can't overflow before Narrow brings the result back to int.
    // Nothing stops at zero: 3 less 5 gives -2.
    switch (type) {
        case QuantityChange::Add:
            return Narrow(int64_t(before) + quantity);
        case QuantityChange::Less:
            return Narrow(int64_t(before) - quantity);
        case QuantityChange::Replace:
            return quantity;
    }
    return before;
}

bool UserDataModel::ReplaceUserItem(int itemId, int quantity, QuantityChange type) {
    switch (itemId) {
        case kFriendPoints:
            return FriendPoint = Changed(FriendPoint, quantity, type), true;
        case kOrvoCoin:
            return OrvoCoin = Changed(OrvoCoin, quantity, type), true;
        case kDiamondBalls:
            return OwnDiamond = Changed(OwnDiamond, quantity, type), true;
        case kRedDiamonds:
            return OwnRedDiamond = Changed(OwnRedDiamond, quantity, type), true;
        // Soul gold is listed among the items too.
        case kSoulGold:
            // The new balance is worked out from OwnMoney and written to the stack as a
            // replacement, so both end equal: with 100 in OwnMoney and 90 in the stack, adding 50
            // makes both 150. As the type is no longer Less, a missing stack isn't refused below.
            OwnMoney = quantity = Changed(OwnMoney, quantity, type), type = QuantityChange::Replace;
            break;
        default:
            break;
    }
    if (auto* owned = UserItem.Find(itemId)) {
        std::shared_ptr<UserItemDataModel> stack = *owned;
        stack->Quantity = Changed(stack->Quantity, quantity, type);
        // Quantity is written first, so whoever still holds the stack reads 0. A negative stack
        // stays in the map: at -2, adding 5 later gives 3.
        if (stack->Quantity == 0) UserItem.Remove(itemId);
        return true;
    }
    if (type == QuantityChange::Less) return false;
    if (quantity == 0) return true;
    auto row = SelectItem(itemId);
    if (!row) {
        ZVDebugMsg::CustomLogWarn(Format("道具編號:{0}，不存在於 '(201)道具代碼表'", itemId), "yellow");
        return false;
    }
    UserItem.Set(itemId, std::make_shared<UserItemDataModel>(itemId, quantity, row));
    return true;
}

// ---------------------------------------------------------------- monsters and equipment

std::shared_ptr<UserMonsterDataModel> UserDataModel::ReplaceMonster(const NewMonster& data) {
    constexpr size_t kPlaces = size_t(Enum_EquipPlace::Max) - 1;
    if (data.equipList.size() < kPlaces) throw ArgumentOutOfRangeException("equipList");
    auto monster = UserMonsterDataModel::Create(data.key, data.level, data.star, data.sizeScale);
    if (!monster) return nullptr;
    monster->MyFavourite = data.myFavourite;
    monster->FavorabilityLevel = data.favour.level;
    monster->FavorabilityExp = data.favour.exp;
    monster->HaveReward = data.favour.haveReward;
    if (auto favour = SelectFavorabilityExp(data.key.MonsterId, data.key.RarityId, data.favour.level))
        monster->FavorabilityLevelMax = favour->MaxLevel;
    // Place 0 isn't used, so entry 0 of the list goes to place 1.
    for (size_t place = 0; place < kPlaces; ++place)
        monster->EquipItems.Set(Enum_EquipPlace(place + 1), data.equipList[place]);
    UserMonsters.Set(data.key.SequenceId, monster);
    return monster;
}

std::shared_ptr<UserMonsterEquipDataModel> UserDataModel::ReplaceMonsterEquip(int sequenceId, int equipId,
                                                                              int wearer, int level) {
    auto piece = std::make_shared<UserMonsterEquipDataModel>(sequenceId, wearer,
                                                             SelectEquipMent(equipId, level), level);
    UserMonsterEquips.Set(sequenceId, piece);
    return piece;
}

std::shared_ptr<UserMonsterEquipDataModel> UserDataModel::UpgradeEquipLevel(
    const UserMonsterEquipDataModel& piece, int level) {
    // Set drops the map's pointer to the old piece, which may be the very object passed in here,
    // so its fields go along by value.
    return ReplaceMonsterEquip(piece.SequenceID, piece.EquipID(), piece.EquipMonsterSeqID, level);
}

int UserMonsterEquipDataModel::EquipID() const { return EquipBaseData ? EquipBaseData->EquipId : 0; }
Enum_EquipPlace UserMonsterEquipDataModel::EquipPlace() const {
    return Enum_EquipPlace(EquipBaseData ? EquipBaseData->EquipPlace : 0);
}
int UserMonsterEquipDataModel::EquipRank() const { return EquipBaseData ? EquipBaseData->EquipRank : 0; }
int UserMonsterEquipDataModel::Arms() const { return EquipBaseData ? EquipBaseData->Arms : 0; }

std::vector<EquipBonus> UserMonsterEquipDataModel::EquipBuffAttributes() const {
    std::vector<EquipBonus> bonuses;
    if (EquipBaseData)
        for (const auto& bonus : EquipBaseData->GetMonsterEquipNumbers())
            if (bonus.buffAdd != 0) bonuses.push_back(bonus);
    return bonuses;
}

float UserMonsterEquipDataModel::Power() const {
    float power = 0;
    for (const auto& bonus : EquipBuffAttributes())
        if (bonus.buffType == 0)
            power += float(MonsterBattlePower::ConvertBattlePower(bonus.buffValue, bonus.buffAdd));
    return power;
}

std::string UserMonsterEquipDataModel::GetAttribute(Enum_BuffAddType kind) const {
    // The first match in the row's order wins. Shares are stored as fractions, so 0.05 is shown as
    // 5%.
    for (const auto& bonus : EquipBuffAttributes())
        if (bonus.buffAdd == int(kind))
            return Format(bonus.buffType == 1 ? "{0}%" : "{0:f1}",
                          bonus.buffType == 1 ? bonus.buffValue * 100 : bonus.buffValue);
    return "0";
}

// ---------------------------------------------------------------- login rewards

void UserDataModel::SetEachDailyRecords() {
    // Returns before the split, so an empty record leaves the days of the last one in place.
    if (DailyRewardRecord.empty()) return ZVDebugMsg::CustomDebugLog("無每日登入領取紀錄", "yellow");
    _days = Split(DailyRewardRecord, "/");
}

void UserDataModel::ResetDailyRecord() {
    DailyRewardRecord = "0";
    for (int day = 2; day <= 31; ++day) DailyRewardRecord += "/0";
    SetEachDailyRecords();
}

bool UserDataModel::CheckIsGetDailyReward(int day) const {
    // Days count from 1, entries from 0. A day behind the record's end is answered as taken.
    if (day >= 1 && day <= int(_days.size())) return _days[size_t(day - 1)] == "1";
    ZVDebugMsg::CustomDebugLog("紀錄長度不足索引", "yellow");
    return true;
}

void UserDataModel::SetCurDailyGet(DateTime today) {
    size_t day = size_t(today.Day());
    // Marks the split list only; DailyRewardRecord keeps its text, and splitting it again would
    // build the days without this mark.
    if (day <= _days.size()) _days[day - 1] = "1";
}

// ---------------------------------------------------------------- the chest

static constexpr double kSlightlyOpenAfter = 60'000, kAllOpenAfter = 28'800'000;  // milliseconds

void UserDataModel::OpenChestIn(double milliseconds, TreasureChestStatus status) {
    // The claim time is copied when the timer is set, to be compared on the main thread with the
    // one in force then. Listeners of TreasureChest are called there as well.
    _chestTimers.emplace_back(int64_t(milliseconds), [this, status, claimed = _offlineRewardTime] {
        KivoThreadService::Instance().SendMainThread([this, status, claimed] {
            // A new claim may have come while this was on its way.
            if (claimed == _offlineRewardTime) TreasureChest = status;
        });
    });
}

void UserDataModel::SetOfflineRewardTime(DateTime claimed, DateTime now) {
    _chestTimers.clear();  // those of an earlier claim
    // Must come before OpenChestIn, which copies _offlineRewardTime into the timers.
    _offlineRewardTime = OfflineRewardTimeTmp = claimed;
    // A claim ahead of now counts as made just now.
    double since = std::max((now - claimed).TotalMilliseconds(), 0.0);
    TreasureChest = since < kSlightlyOpenAfter ? TreasureChestStatus::Close
                    : since < kAllOpenAfter    ? TreasureChestStatus::Slightly_Open
                                               : TreasureChestStatus::All_Open;
    // Each threshold still ahead gets a timer. Ten minutes after the claim, at 600,000 ms, the
    // chest is Slightly_Open and only the second timer is set, for 28,200,000 ms; right after the
    // claim both are.
    if (since < kSlightlyOpenAfter)
        OpenChestIn(kSlightlyOpenAfter - since, TreasureChestStatus::Slightly_Open);
    if (since < kAllOpenAfter) OpenChestIn(kAllOpenAfter - since, TreasureChestStatus::All_Open);
}

// ---------------------------------------------------------------- battle power

void UserDataModel::SetGameStage(int stage) {
    StageBattlePowerIsDirty = PerfectPowerIsDirty = true;
    _gameStage = stage;
}

int64_t UserDataModel::GetBattlePower(int teamId) {
    // Summed anew at each call, unlike the two below; the flag is cleared whichever team was asked
    // for.
    int64_t power = 0;
    for (const auto& [id, monster] : UserMonsters)
        if (monster->CheakMonsterBattle(teamId))
            power += MonsterBattlePower::MonsterFullAP(*monster, MonsterEquipment(*this, *monster));
    BattlePowerIsDirty = false;
    return power;
}

int64_t UserDataModel::GetStageBattlePower() {
    if (!StageBattlePowerIsDirty) return _stageBattlePower;
    _stageBattlePower = MonsterBattlePower::GetStageBattlePower(MainLineStage(_gameStage));
    StageBattlePowerIsDirty = false;
    return _stageBattlePower;
}

std::optional<int64_t> UserDataModel::GetPerfectPower() {
    // A result of none is cached like a number, so a stage without a bonus isn't looked up again
    // until the flag is raised. Before the first SetGameStage the flag is down and the answer is
    // none.
    if (!PerfectPowerIsDirty) return _perfectPower;
    constexpr int kMainLine = 1;
    auto bonus = SelectStageBonus(MainLineStage(_gameStage), kMainLine);
    _perfectPower = bonus ? PowerCeiling(*bonus, GetStageBattlePower()) : std::nullopt;
    PerfectPowerIsDirty = false;
    return _perfectPower;
}
