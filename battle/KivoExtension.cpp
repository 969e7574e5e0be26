/*
 * Formats counts, finds and marks the team for the battle at hand, checks what players type, and
 * turns a stage's enemies into monsters. The team methods ask BattleKind::Now() on each call, so
 * the same call can touch another field once the kind of battle has changed. ToMonsterDatas and
 * StageBattlePower both build on ToMonster, which gives null when the tables have no row for an
 * enemy; the first drops such an enemy silently, the second logs it and counts it as nothing.
 */
#include "battle/KivoExtension.h"

#include "battle/BattleKind.h"
#include "data/MonsterBattlePower.h"
#include "data/tables/Growth.h"
#include "data/tables/Monsters.h"
#include "data/tables/Stages.h"
#include "data/tables/Texts.h"
#include "engine/core/Format.h"
#include "engine/core/Regex.h"
#include "engine/core/Text.h"
#include "framework/ZVDebugMsg.h"
#include "shell/Services.h"

// ---------------------------------------------------------------- numbers

std::string KivoExtension::CountFormat(int64_t count) {
    // Thousands are cut, not rounded: 100000 becomes 100K and 129999 becomes 129K. Negative counts
    // fall below the limit and are written in full.
    return count <= 99'999 ? Format("{0}", count) : Format("{0}{1}", count / 1000, "K");
}
bool KivoExtension::IsIntegerFloor(double value) { return std::floor(value) == value; }

// ---------------------------------------------------------------- teams

int KivoExtension::GetNowTeamId(const UserDataModel& player) {
    // SetNowTeamId picks its field by the same test; the two must stay alike, or a number would be
    // written to one field and read from the other.
    return BattleKind::Now().hell ? player.NowHellTeamId : player.NowTeamId;
}
void KivoExtension::SetNowTeamId(UserDataModel& player, int teamId) {
    (BattleKind::Now().hell ? player.NowHellTeamId : player.NowTeamId) = teamId;
}

// A kind with its own team answers from the mark on the monster; the others look teamId up among
// the hell or the ordinary teams. If the kind gives no team at the moment, the answer is false.
bool KivoExtension::GetMonsterIsBattle(const UserMonsterDataModel& monster, int teamId) {
    const BattleKind& kind = BattleKind::Now();
    if (kind.team) {
        auto team = kind.team();
        return team && monster.*team->mark;
    }
    return kind.hell ? monster.CheakHellMonsterBattle(teamId) : monster.CheakMonsterBattle(teamId);
}

void KivoExtension::SetMonsterIsBattle(UserMonsterDataModel& monster, int teamId, bool isBattle) {
    const BattleKind& kind = BattleKind::Now();
    if (kind.team) {
        if (auto team = kind.team()) monster.*team->mark = isBattle;
    } else if (kind.hell) {
        isBattle ? monster.AddHellMonsterBattle(teamId) : monster.RemoveHellMonsterBattle(teamId);
    } else {
        isBattle ? monster.AddMonsterBattle(teamId) : monster.RemoveMonsterBattle(teamId);
    }
    // Reached by every branch, even when the kind had no team and no mark was written.
    User().BattlePowerIsDirty = true;
}

// ---------------------------------------------------------------- monsters

float KivoExtension::GetMonsterAllHp(const UserMonsterDataModel& monster,
                                     const std::vector<MonsterEquipDataModel>& equipment) {
    return FullLife(monster, equipment);
}

// The weight of the skill's place times its level: place 3 at level 2 gives 750 * 2 = 1500. Place
// 0 weighs nothing.
int KivoExtension::SkillToBattlePower(const MonsterSkill& skill) {
    static constexpr int weights[] = {0, 300, 500, 750, 1000, 400, 600, 800, 1000};
    // A negative place turns into a huge number here, so the one test below catches both ends and
    // gives 0.
    size_t place = size_t(skill.Index);
    return place < std::size(weights) ? weights[place] * skill.SkillLevel() : 0;
}

// ---------------------------------------------------------------- texts

#define NAME_CHARACTERS "0-9A-Za-z\\u3040-\\u30FF\\u4E00-\\u9FFF"
// The anchors tie the match to the whole text, so a single foreign character fails it. The star
// lets an empty text match; IsAvailableString has to refuse that itself.
const char* const KivoExtension::NameAvailableStringPattern = "\\A[" NAME_CHARACTERS "]*\\z";
// With punctuation, wide forms too.
const char* const KivoExtension::ContentAvailableStringPattern =
    "\\A[" NAME_CHARACTERS
    "\\u0020-\\u002F\\u003A-\\u0040\\u005B-\\u0060\\u007B-\\u007E\\u2026\\uFF01-\\uFF5E\\u3000-\\u303F]*\\z";
#undef NAME_CHARACTERS

bool KivoExtension::IsAvailableString(std::string_view text, AvailableStringPattern pattern,
                                      bool ignoreNullOrWhiteSpace) {
    // Built once, on the first call, and shared by later ones.
    static const Regex name(NameAvailableStringPattern), content(ContentAvailableStringPattern);
    if (pattern != AvailableStringPattern::Name && pattern != AvailableStringPattern::Content)
        throw ArgumentOutOfRangeException("pattern");
    // Expressions pass over bytes that are no UTF-8; here those become a character that is refused.
    std::string written = ToUtf8(ToUtf16(text));
    // All three tests must pass. With ignoreNullOrWhiteSpace an empty name gets past the last two,
    // but a name of spaces still fails, as the name pattern has no space.
    return SelectDisableText(text) && (ignoreNullOrWhiteSpace || !Trim(text).empty()) &&
           (pattern == AvailableStringPattern::Name ? name : content).IsMatch(written);
}

// ---------------------------------------------------------------- enemies

static std::shared_ptr<UserMonsterDataModel> ToMonster(const IEnemyData& enemy) {
    // The row is chosen by the enemy's level, star, size and strength too, not just by its
    // monster, rarity and occupation.
    auto data = SelectMonster(enemy.MonsterId, enemy.RarityId, enemy.OccupationId, enemy.Level, enemy.Star,
                              enemy.SizeScale, enemy.Strength);
    if (!data) return nullptr;
    return std::make_shared<UserMonsterDataModel>(
        MonsterKey{0, data->MonsterId, data->RarityId, data->OccupationId}, *data,
        SelectStrengthen(data->OccupationId, data->RarityId), FirstLevelSkills(*data));
}

// Enemies without a row are left out, so the result can be shorter than the stage's list and its
// positions need not match.
std::vector<std::shared_ptr<UserMonsterDataModel>> KivoExtension::ToMonsterDatas(int stageId) {
    std::vector<std::shared_ptr<UserMonsterDataModel>> monsters;
    for (const auto& enemy : SelectGameStage(stageId))
        if (auto monster = ToMonster(enemy)) monsters.push_back(monster);
    return monsters;
}

int64_t KivoExtension::StageBattlePower(int stageId) {
    int64_t power = 0;
    for (const auto& enemy : SelectGameStage(stageId)) {
        auto monster = ToMonster(enemy);
        if (!monster) {
            Zavel::ZVDebugMsg::CustomDebugLog(
                Format(
                    "(203)魔物職業素質表缺少資料\nMonsterId:{0}, OccupationId:{1}, RarityId:{2}, Level:{3}, "
                    "SizeScale:{4}",
                    enemy.MonsterId, enemy.OccupationId, enemy.RarityId, enemy.Level, enemy.SizeScale),
                "yellow");
            // The power then covers the remaining enemies only; a stage with none that can be
            // built gives 0.
            continue;
        }
        // Skills are selected and strengthening is applied before the power is taken, since
        // MonsterFullAP is given the monster as it stands.
        monster->MandatorySelectSkill();
        monster->StrengthenAbilitys(enemy.StrengthCount);
        power += MonsterBattlePower::MonsterFullAP(*monster, MonsterEquipment(enemy));
    }
    return power;
}
