/*
 * Turns monster and team data into texts, sprites and visible or hidden parts of the widgets. The
 * public calls prepare strings and numbers, and two private Show functions put them on screen. The
 * battle power widget keeps its numbers between calls, so SetSlot has to come before UpdateSlot,
 * which moves them one step on.
 */
#include "monsters/detail/MonsterWidgets.h"

#include "data/MonsterBattlePower.h"
#include "data/tables/Skills.h"
#include "engine/core/Format.h"
#include "shell/Services.h"

// Both limits belong to the middle range: 2.5 and 4.5 are middle, 2.4 is close, 4.6 is far. A
// skill level without a table row gives "N/A".
std::string AttackRange(const UserMonsterDataModel& monster) {
    constexpr int kClose = 769, kMiddle = 770, kFar = 771;
    const MonsterSkill& attack = monster.NormalAttackSkill();
    auto row = SelectSkill(attack.SkillId, attack.SkillLevel());
    if (!row) return "N/A";
    return Text(row->AttackDistance > 4.5f ? kFar : row->AttackDistance >= 2.5f ? kMiddle : kClose);
}

// A gain of zero or less gives an empty note, and the private Show hides the note for that.
void Slot_Growth::Show(const std::string& caption, bool usable, int64_t gain) {
    constexpr int kPower = 50123;
    Show(caption, usable, false, gain > 0 ? Format(Text(kPower), Format("+{0}", gain)) : "");
}

void Slot_Growth::ShowLocked(const std::string& caption, const std::string& note) {
    Show(caption, false, true, note);
}

void Slot_Growth::Show(const std::string& caption, bool usable, bool locked, const std::string& note) {
    _caption->SetText(caption);
    _button->SetInteractable(usable);
    _lock->SetActive(locked);
    _noteText->SetText(note);
    _note->SetActive(!note.empty());
}

// ---------------------------------------------------------------- battle power

int64_t MonsterDataDiffSet::SetMonsterDiffSet(const UserMonsterDataModel& monster,
                                              const UserMonsterDataModel& next) {
    // The same equipment counts for both states, so the difference comes from the monster's own
    // growth.
    MonsterEquipment equipment(User(), monster);
    auto numbers = [&](const UserMonsterDataModel& m) {
        return std::array<int64_t, 4>{MonsterBattlePower::MonsterFullAP(m, equipment), m.BasicHP(),
                                      m.BasicATK(), m.BasicDEF()};
    };
    auto before = numbers(monster), after = numbers(next);
    for (size_t i = 0; i < before.size(); ++i) {
        // The order of the array is that of the text lists, which need four entries each.
        _now.at(i)->SetText(std::to_string(before[i]));
        _next.at(i)->SetText(std::to_string(after[i]));
    }
    return after[0] - before[0];
}

// A count of 0 hides the badge. 19 steps take the first sprite, 20 the second, 30 the third.
void MonsterDataDiffSet::ShowBadge(size_t place, int count) {
    _badges.at(place)->SetActive(count > 0);
    _badges[place]->SetSprite(_spritesStrengthen.at(StrengthenBadge(count)));
    _badgeTexts.at(place)->SetText(std::to_string(count));
}

void MonsterDataDiffSet::PlayGain() const {
    for (const auto& number : _next) PlayGainOn(*number);
}

void PlayGainOn(UIText& number) {
    constexpr int kShown = 1000;  // ms
    GameApplication::Instance()->VFXset("100066", UIRect::Ensure(number.Holder()), kShown);
}

void Slot_BattlePowerInfo::SetSlot(int64_t increasePower, bool inBattleTeam) {
    currentPower = User().GetBattlePower(User().NowTeamId);
    perfectPower = User().GetPerfectPower();
    previewPower = currentPower + increasePower;
    Show(inBattleTeam);
}

void Slot_BattlePowerInfo::UpdateSlot(int64_t increasePower, bool inBattleTeam) {
    // The old preview becomes the current power. With 5000 now and 5300 previewed, a next gain of
    // 400 gives 5300 and 5700. Outside the team both numbers stay.
    if (inBattleTeam) currentPower = std::exchange(previewPower, previewPower + increasePower);
    Show(inBattleTeam);
}

void Slot_BattlePowerInfo::Show(bool inBattleTeam) {
    constexpr int kNeeded = 541;
    NormalSet->SetActive(true);
    MaxSet->SetActive(false);
    currentPowerText->SetText(std::to_string(currentPower));
    previewPowerText->SetText(std::to_string(previewPower));
    perfectPowerText->SetText(perfectPower ? Text(kNeeded) + std::to_string(*perfectPower) : "");
    // Only more than the perfect power is over, equal is not; without a perfect power nothing is.
    bool over = perfectPower && previewPower > *perfectPower;
    remindImage->SetSprite(over ? overIcon : safeIcon);
    remindImage->SetActive(inBattleTeam);
    previewPowerGroup->SetActive(inBattleTeam);
    isNotBattleText->SetActive(!inBattleTeam);
    powerOver = over && inBattleTeam;
}

void Slot_BattlePowerInfo::SetMaxTip(int TipKey) {
    NormalSet->SetActive(false);
    MaxSet->SetActive(true);
    MaxTipContent->SetText(Text(TipKey));
}

COMPONENTS(Group_EvolveStar, Slot_Growth, MonsterDataDiffSet, Slot_BattlePowerInfo)
