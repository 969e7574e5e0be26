// The logged-in player as the server last reported it. Every screen reads it, and every feature service
// writes into it what its own answers say. Monsters, item stacks and equipment are shared by identity: a
// popup that holds a stack sees it change.
#pragma once

#include <deque>

#include "data/state/UserMonster.h"
#include "data/tables/StageRows.h"
#include "engine/core/DateTime.h"
#include "engine/core/Event.h"
#include "engine/core/Timer.h"
#include "framework/ServiceHost.h"

// What items stand for in the player's record.
enum ItemIds {
    kSoulGold = 101,
    kFriendPoints = 102,
    kOrvoCoin = 103,
    kDiamondBalls = 201,
    kRedDiamonds = 202,
    kMonsterExperience = 401,
    kRouletteTicket = 605
};

struct ItemDataModel;
struct MonsterEquipDataModel;
enum class Enum_BuffAddType;
enum class QuantityChange { Add = 1, Less, Replace };
enum class TreasureChestStatus { Close = 1, Slightly_Open, All_Open };

// A value that tells when it changes; whoever hears of it already reads the new one.
template <class T>
class Observed {
public:
    Observed() = default;
    operator T() const { return _value; }
    T Get() const { return _value; }
    Observed& operator=(T value) {
        if (std::exchange(_value, value) != value) Changed(value);
        return *this;
    }
    Event<T> Changed;

private:
    T _value{};
};

struct UserItemDataModel {
    int ItemId = 0, Quantity = 0;
    std::shared_ptr<ItemDataModel> Data;
};

// One piece of equipment. A refined piece is another object.
class UserMonsterEquipDataModel {
public:
    UserMonsterEquipDataModel(int sequenceId, int wearer, std::shared_ptr<MonsterEquipDataModel> row,
                              int level)
        : SequenceID(sequenceId), EquipMonsterSeqID(wearer), Level(level), EquipBaseData(std::move(row)) {}

    const int SequenceID;
    int EquipMonsterSeqID;  // who wears it; 0: nobody
    const int Level;
    const std::shared_ptr<MonsterEquipDataModel> EquipBaseData;  // none for an unknown piece

    int EquipID() const;
    Enum_EquipPlace EquipPlace() const;
    int EquipRank() const;
    int Arms() const;
    // Its bonuses, one for a stat, in the order of the row. Those of type 1 are shares, shown as percentages.
    std::vector<EquipBonus> EquipBuffAttributes() const;
    // The battle power that its bonuses are worth by themselves.
    float Power() const;
    // As it is shown: "25.0", "5%", or "0" when it has no such bonus.
    std::string GetAttribute(Enum_BuffAddType kind) const;
};

class UserDataModel {
public:
    using Team = OrderedMap<int, int>;  // place on the field to the monster's sequence id

    // ---- who it is
    int64_t Id = 0;
    int ServerNumber = 0;
    std::string SessionKey, UserName, UserIntroduction, HeadMarkId;
    int AccessLevel = 0, HeadFrameId = 0;
    int UserNameEdit = 0;  // 0: no name chosen yet
    int FacebookBVerify = 0, GoogleBVerify = 0, AppleBVerify = 0;
    DateTime LoginTime;  // the server's clock, set forward at each daily reset

    // ---- what it owns
    Observed<int> OwnMoney, OwnDiamond, OwnRedDiamond, OrvoCoin;
    int FriendPoint = 0, MonsterBagSize = 0;
    int64_t GloryPoint = 0;
    OrderedMap<int, std::shared_ptr<UserMonsterDataModel>> UserMonsters;
    OrderedMap<int, std::shared_ptr<UserItemDataModel>> UserItem;
    OrderedMap<int, std::shared_ptr<UserMonsterEquipDataModel>> UserMonsterEquips;
    // Every form of a monster the player has ever had, with its icon.
    OrderedMap<std::tuple<int, int, int>, std::string> UserMonsterHistory;

    // The single place where counts change. Of an item that isn't held nothing can be taken: false. Of one
    // that is, and of money, more can be taken than there is, as the server has the last word.
    bool ReplaceUserItem(int itemId, int quantity, QuantityChange type);
    struct NewMonster {
        UserMonsterDataModel::Key key;
        int level = 1, star = 0;
        float sizeScale = 1;
        bool myFavourite = false;
        UserMonsterDataModel::Favour favour;
        std::vector<int> equipList;  // by place, six entries
    };
    // None, and nothing changes, when the tables know no such monster.
    std::shared_ptr<UserMonsterDataModel> ReplaceMonster(const NewMonster& monster);
    std::shared_ptr<UserMonsterEquipDataModel> ReplaceMonsterEquip(int sequenceId, int equipId, int wearer,
                                                                   int level);
    std::shared_ptr<UserMonsterEquipDataModel> UpgradeEquipLevel(const UserMonsterEquipDataModel& piece,
                                                                 int level);

    // ---- where it stands
    int GameStage() const { return _gameStage; }
    void SetGameStage(int stage);
    int HellGameStage = 0;
    std::vector<int> GameStage_Hard;  // won hard stages; today also kAfterTheLast
    std::deque<int> ShowCases;        // milestones that the home page has yet to celebrate
    int LayerId = 0, TowerId = 0;
    int DarePersonalMax = 0, DareMultiMax = 0, DareDailyPersonalUse = 0, DareDailyMultiUse = 0,
        DareDailyPersonalRefresh = 0, DareDailyMultiRefresh = 0;
    int MaxSendRoleNum = 0;
    int GuildSequenceId = 0, GuildBattleId = 0, ChallengeTimes = 0;
    std::string GuildName;  // empty without a guild
    DateTime GuildQuitTime;
    int CanChallengeTimes() const { return std::max(0, 1 - ChallengeTimes); }
    int CachaponNum = 0, _MustURCount = 0, _FreeCachaponCount1 = 0, _FreeCachaponCount2 = 0,
        _FreeCachaponCount3 = 0;
    OrderedMap<int, int> DiamondPoolUR_Gets;
    int CrystalADPoint = 0, ShowGiftPack = 0, FriendLoveCount = 0;
    int64_t LastCrystalADTime = 0, NextLoveRewardTick = 0;

    // ---- teams
    int NowTeamId = 0, NowHellTeamId = 0;  // 1 to 5
    std::array<Team, 5> UserMosterTeams, UserHellMonsterTeams;
    Team UserArenaAtkMonsterTeam, UserArenaDefMonsterTeam, UserMagicTowerMonsterTeam;
    std::array<Team, 5> UserAltarMonsterTeams;  // sun, cloud, wind, thunder, rain

    // ---- the month's login rewards
    std::string DailyRewardRecord;  // "1/0/0...": which days' were taken
    void SetEachDailyRecords();
    void ResetDailyRecord();
    bool CheckIsGetDailyReward(int day) const;
    void SetCurDailyGet(DateTime today);

    // ---- the chest of the offline reward opens with the time since the last claim
    Observed<TreasureChestStatus> TreasureChest;
    DateTime OfflineRewardTimeTmp;  // the last claim, for InitializeTreasureChest
    DateTime OfflineRewardTime() const { return _offlineRewardTime; }
    void SetOfflineRewardTime(DateTime claimed, DateTime now);
    void InitializeTreasureChest(DateTime now) { SetOfflineRewardTime(OfflineRewardTimeTmp, now); }

    // ---- battle power; the flags say that a new value is due
    bool BattlePowerIsDirty = false, StageBattlePowerIsDirty = false, PerfectPowerIsDirty = false;
    int64_t GetBattlePower(int teamId);
    int64_t GetStageBattlePower();
    // The team power that the stage's extra rewards ask for. None where there are none, such as behind the
    // last stage.
    std::optional<int64_t> GetPerfectPower();

private:
    void OpenChestIn(double milliseconds, TreasureChestStatus status);

    std::vector<std::string> _days;
    int _gameStage = 0;
    DateTime _offlineRewardTime;
    std::vector<Timer> _chestTimers;
    int64_t _stageBattlePower = 0;
    std::optional<int64_t> _perfectPower;
};

class UserDataController : public Zavel::ControllerBase {
public:
    UserDataModel& UserData() { return _userData; }

protected:
    void Initialize() override {}

private:
    UserDataModel _userData;
};
