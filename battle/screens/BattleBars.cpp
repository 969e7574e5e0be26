/*
 * Draws hit points and SV as filled images, for a fighter's own bar and for the boss. HpBar has to
 * be shown again and again, since its trailing part moves with the frame time, whereas BossBar
 * redraws when the boss reports a change.
 */
#include "battle/screens/BattleBars.h"

#include "battle/fighters/KivoRoleObject.h"
#include "data/MonsterKeys.h"
#include "data/state/UserMonster.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "shell/Pictures.h"

// A maximum of 0 gives an empty bar instead of a division by zero.
static float Part(int64_t value, int64_t most) { return most > 0 ? float(value) / float(most) : 0; }

void HpBar::Show(const KivoRoleObject& fighter) {
    constexpr float kPerSecond = 0.5f;
    float hp = Part(fighter.HP(), fighter._HPMax), sv = Part(fighter.SV(), fighter._SVMax);
    _hp->SetFillAmount(hp);
    // The trail sinks by half a bar per second but not below the real value: after a blow from 1.0
    // to 0.4 it takes 1.2 seconds. Healing above it lifts it at once.
    _lost->SetFillAmount(std::max(hp, _lost->FillAmount() - kPerSecond * Clock::FrameTime()));
    _sv->SetFillAmount(sv);
    _sv->SetActive(sv > 0);
    SetActive(hp > 0);
}

// ---------------------------------------------------------------- the boss

void BossBar::Follow(KivoRoleObject& boss, const UserMonsterDataModel& monster) {
    // Must be set before the first ShowHp and ShowSv, which read the boss through it.
    _boss = &boss;
    boss.HpChanged.Add(this, &BossBar::ShowHp);
    boss.SvChanged.Add(this, &BossBar::ShowSv);
    ShowPicture(_imageBossIcon, MonsterIconKey(monster.MonsterId, monster.OccupationId));
    ShowHp();
    ShowSv();
}

void BossBar::ShowHp() { SetDataBossHpBar(_boss->HP(), _boss->_HPMax); }
void BossBar::ShowSv() { SetDataBossSVBar(Part(_boss->SV(), _boss->_SVMax)); }

void BossBar::SetDataBossHpBar(int64_t current, int64_t max) {
    const auto& levels = _multiLevelBossHpBarGradients;
    size_t count = std::max<size_t>(levels.size(), 1);
    float left = Part(std::max<int64_t>(current, 0), max) * float(count);
    // With four gradients, 650 of 1000 hit points give left = 2.6: level 2, the text x3, a fill of
    // 0.6, and gradient 1 beneath. At full health left is 4.0, and the limit of count - 1 keeps
    // the index at 3 with a fill of 1.
    size_t level = std::min(size_t(left), count - 1);
    _currentBossHpBarLevelText->SetActive(count > 1);
    _currentBossHpBarLevelText->SetText(Format("x{0}", level + 1));
    _currentBossHpBarLevelImage->SetFillAmount(left - float(level));
    if (!levels.empty()) _currentBossHpBarLevelImage->SetGradient(levels[level].top, levels[level].bottom);
    _lowerBossHpBarLevelImage->SetActive(level > 0);
    if (level > 0) _lowerBossHpBarLevelImage->SetGradient(levels[level - 1].top, levels[level - 1].bottom);
}

void BossBar::SetDataBossSVBar(float fillAmount) {
    _imageBossSVBar->SetActive(fillAmount > 0);
    _imageBossSVBar->SetFillAmount(fillAmount);
}

COMPONENTS(HpBar, BossBar)
