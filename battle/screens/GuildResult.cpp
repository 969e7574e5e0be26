/*
 * Fills in the guild's result page, with the giant's life drawn by a function that works on
 * whatever texts and images it is given.
 */
#include "battle/screens/GuildResult.h"

#include "battle/flow/BattleManager.h"
#include "data/MonsterKeys.h"
#include "data/StageEnemies.h"
#include "engine/core/Format.h"
#include "shell/Pictures.h"
#include "shell/Strings.h"

void ShowGiantLife(UIText& number, UIText& percentage, UIImage& bar, Ref<UIImage> arms, int64_t remainHp) {
    constexpr int kLifeLeft = 1774;
    const auto& enemies = BattleManager::Instance()->Enemys();
    // Without an enemy the texts and the bar stay as they were.
    if (enemies.empty()) return;
    const BattleManager::EnemyData& giant = enemies.begin()->second;
    // The full life includes what the giant's equipment adds. 2500 left of 10000 gives 0.25, shown
    // as 25.00% and a bar filled to a quarter.
    float part = float(remainHp) / KivoExtension::GetMonsterAllHp(*giant.Data, giant.Equipment.pieces);
    number.SetText(Format("{0}{1}", Text(kLifeLeft), remainHp));
    percentage.SetText(Format("{0:f2}%", part * 100));
    bar.SetFillAmount(part);
    ShowPicture(arms, ClassIconKey(giant.Data->Arms()));
}

void GuildSetting::InitializeSetting(bool won, int64_t remainHp, int rank, int hurtDamage, int activeValue) {
    constexpr int kDamage = 1816, kActivity = 1817;
    SetActive(true);
    ShowGiantLife(*_textHpNumber, *_textPercentageNumber, *_imageHpBar, _imageArmsIcon, remainHp);
    const auto& enemies = BattleManager::Instance()->Enemys();
    // Checked again, because ShowGiantLife returns early without telling its caller.
    if (!enemies.empty())
        _textBossName->SetText(DataText("MONSTER_NAME_", enemies.begin()->second.Data->MonsterId));
    _textRank->SetText(Format("No.{0}", rank));
    _textHurtDamage->SetText(Format("{0}{1}", Text(kDamage), hurtDamage));
    _textActiveValue->SetText(Format("{0}+{1}", Text(kActivity), activeValue));
    _animKo->SetActive(won);
    _itemGetTip->SetActive(won);
}

COMPONENTS(GuildSetting)
