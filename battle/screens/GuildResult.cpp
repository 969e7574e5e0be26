#include "battle/screens/GuildResult.h"

#include "battle/KivoExtension.h"
#include "battle/flow/BattleManager.h"
#include "data/MonsterKeys.h"
#include "engine/core/Format.h"
#include "shell/Pictures.h"
#include "shell/Strings.h"

void GuildSetting::InitializeSetting(bool won, int64_t remainHp, int rank, int hurtDamage, int activeValue) {
    constexpr int kDamage = 1816, kActivity = 1817;
    SetActive(true);
    SetGuildBoss(remainHp);
    _textRank->SetText(Format("No.{0}", rank));
    _textHurtDamage->SetText(Format("{0}{1}", Text(kDamage), hurtDamage));
    _textActiveValue->SetText(Format("{0}+{1}", Text(kActivity), activeValue));
    _animKo->SetActive(won);
    _itemGetTip->SetActive(won);
}

void GuildSetting::SetGuildBoss(int64_t remainHp) {
    constexpr int kLifeLeft = 1774;
    const auto& enemies = BattleManager::Instance()->Enemys();
    if (enemies.empty()) return;
    const BattleManager::EnemyData& boss = enemies.begin()->second;
    float part = float(remainHp) / KivoExtension::GetMonsterAllHp(*boss.Data, boss.Equipment.pieces);
    _textBossName->SetText(DataText("MONSTER_NAME_", boss.Data->MonsterId));
    ShowPicture(_imageArmsIcon, ClassIconKey(boss.Data->Arms()));
    _textHpNumber->SetText(Format("{0}{1}", Text(kLifeLeft), remainHp));
    _textPercentageNumber->SetText(Format("{0:f2}%", part * 100));
    _imageHpBar->SetFillAmount(part);
}

COMPONENTS(GuildSetting)
