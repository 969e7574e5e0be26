// Small rules that many screens share: how counts are shown, who fights in the battle that is being prepared,
// which texts a player may write, and what a stage's enemies are.
#pragma once

#include "data/state/UserData.h"

struct KivoExtension {
    // 99999, then 100K.
    static std::string CountFormat(int64_t count);
    static bool IsIntegerFloor(double value);

    // ---- the team of the battle that BattleSetting names; modes with a single team don't look at the number
    static int GetNowTeamId(const UserDataModel& player);
    static void SetNowTeamId(UserDataModel& player, int teamId);
    static bool GetMonsterIsBattle(const UserMonsterDataModel& monster, int teamId);
    static void SetMonsterIsBattle(UserMonsterDataModel& monster, int teamId, bool isBattle);

    // Hit points with strengthening and equipment.
    static float GetMonsterAllHp(const UserMonsterDataModel& monster,
                                 const std::vector<MonsterEquipDataModel>& equipment);
    // What a skill's levels count for, by its place.
    static int SkillToBattlePower(const MonsterSkill& skill);

    // ---- texts that players write. A name has letters and digits only.
    enum class AvailableStringPattern { Content, Name };
    static const char *const NameAvailableStringPattern, *const ContentAvailableStringPattern;
    static bool IsAvailableString(std::string_view text, AvailableStringPattern pattern,
                                  bool ignoreNullOrWhiteSpace = false);

    // ---- a stage's enemies as monsters, before strengthening, and their power as the table describes them
    static std::vector<std::shared_ptr<UserMonsterDataModel>> ToMonsterDatas(int stageId);
    static int64_t StageBattlePower(int stageId);
};
