// The player's choices on this device, values that one scene hands to the next, and the server's clock.
//
//     if (GameSetting::HPSwitch == GameSetting::SwitchSetting::Open) ...
//     GameSetting::MonsterSort = GameSetting::Sort::Level;      // stored at once
//     if (schedule.end < GameSetting::CurrentTime()) ...
#pragma once

#include <atomic>
#include <memory>

#include "engine/core/DateTime.h"
#include "engine/core/Event.h"
#include "engine/platform/StoredSettings.h"

struct BurstRewardDataModel;

// A choice that survives restarts.
template <class T>
class StoredChoice {
public:
    StoredChoice(const char* key, T initial) : _stored(key, int(initial)) {}
    T Get() const { return T(_stored.Get()); }
    operator T() const { return Get(); }
    bool operator==(T value) const { return Get() == value; }
    StoredChoice& operator=(T value) {
        bool changes = Get() != value;
        _stored.Set(int(value));
        if (changes) Changed(value);
        return *this;
    }
    Event<T> Changed;

private:
    StoredNumber _stored;
};

class GameSetting {
public:
    enum class Sort { RarityId = 1, StartTime, OccupationId, MonsterId, Level, Strengthen, IsBattle, Stars };
    enum class SortType { Rise = 1, Decline };
    enum class PriorityInBattleSort { Yes, No };
    enum class SwitchSetting { Open = 1, Close };
    enum class LanguageType { Traditional_Chinese = 1, English = 3, Japanese = 4 };
    // One hexadecimal digit a choice.
    enum MonsterInBattleFilterFlags { InBattle = 0x1, NotInBattle = 0x10, AllInBattle = 0x11 };
    enum RarityFlags { RarityN = 0x1, RarityR = 0x10, RarityUR = 0x100, AllRarities = 0x111 };
    enum ClassFlags {
        Sword = 0x1,
        Archer = 0x10,
        Mage = 0x100,
        Rogue = 0x1000,
        Spear = 0x10000,
        AllClasses = 0x11111
    };
    enum RankFlags { Common = 0x1, Fine = 0x10, Rare = 0x100, AllRanks = 0x111 };
    enum PartFlags {
        Weapon = 0x1,
        Helmet = 0x10,
        Gauntlet = 0x100,
        Armor = 0x1000,
        Shoes = 0x10000,
        Necklace = 0x100000,
        AllParts = 0x111111
    };

    static inline StoredChoice<Sort> MonsterSort{"Monster.Sort", Sort::IsBattle};
    static inline StoredChoice<SortType> MonsterSortType{"Monster.SortType", SortType::Decline};
    static inline StoredChoice<PriorityInBattleSort> SortPriorityInBattle{"Monster.PriorityInBattleSort",
                                                                          PriorityInBattleSort::Yes};
    static inline StoredChoice<int> MonsterInBattleFilters{"Monster.InBattleFilter", AllInBattle};
    static inline StoredChoice<int> MonsterRarityFilters{"Monster.RarityFilter", AllRarities};
    static inline StoredChoice<int> MonsterClassFilters{"Monster.ClassFilter", AllClasses};
    static inline StoredChoice<int> EquipmentsRanksFilters{"Equipment.RankFilter", AllRanks};
    static inline StoredChoice<int> EquipmentsClassesFilters{"Equipment.ClassesFilter", AllClasses};
    static inline StoredChoice<int> EquipmentsPartsFilters{"Equipment.PartsFilter", AllParts};
    static inline StoredChoice<SwitchSetting> VFXSwitch{"Setting.VFXSwitch", SwitchSetting::Open};
    static inline StoredChoice<SwitchSetting> HPSwitch{"Setting.HPSwitch", SwitchSetting::Open};
    static inline StoredChoice<SwitchSetting> POWERSwitch{"Setting.POWERSwitch", SwitchSetting::Open};

    // Stored only once the player has chosen; a change reaches every text that is shown.
    static LanguageType GameLanguage();
    static void SetGameLanguage(LanguageType language);
    // From now on characters look as the chosen language writes them.
    static void UseItsCharacters();
    static Event<>& ChangeLanguaged();

    // ---- from one scene to the next
    static inline std::string
        MainPageRecord;  // what the home page opens when it is there, such as "OpenArenaPage"
    static inline float LoadingProgress = 0;  // 0 to 1
    // What the home page offers after the battle that was won.
    static inline std::shared_ptr<BurstRewardDataModel> BattleResultRecord;
    static inline int ArenaRankkOld = 0, ArenaRankNew = 0;
    static void ForgetHandOver();  // it was another player's

    // ---- the server's clock, in UTC+8
    static inline TimeSpan TimeOffset;  // to this device's clock
    static DateTime CurrentTime() { return DateTime::Now() + TimeOffset; }
    // As the server has just said it; what is no time changes nothing.
    static void SetCurrentTime(int64_t ticks) {
        if (ticks > 0 && DateTime::IsTime(ticks)) TimeOffset = DateTime(ticks) - DateTime::Now();
    }

    // Reward codes can't be entered for an hour after too many wrong ones.
    static bool LockNumberGet() { return _lockNumberGet; }
    static void SetLockNumberGet(bool locked);

private:
    static inline std::atomic<bool> _lockNumberGet = false;
};
