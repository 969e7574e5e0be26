#include "social/guild/GuildBattleMainPage.h"

#include "battle/BattleSetting.h"
#include "battle/KivoExtension.h"
#include "battle/flow/BattleManager.h"
#include "data/MonsterKeys.h"
#include "engine/core/Format.h"
#include "shell/Services.h"

void GuildBattleMainPage::OnUIFocus(bool isFocus) {
    BattleMainPageBase::OnUIFocus(isFocus);
    if (isFocus) _groupGuildBoss->SetActive(true);
}

void GuildBattleMainPage::InitializeMainPage() {
    BattleMainPageBase::InitializeMainPage();
    SetGuildBossHpBar();
    Slot_GuildBossHead::SetSlots(_slotGuildBossHeads, SelectAllGuildStage(),
                                 BattleSetting::GuildBattle.Index);
    _buttonStartBattle->SetInteractable(User().CanChallengeTimes() > 0);
}

void GuildBattleMainPage::SetGuildBossHpBar() {
    constexpr int kLifeLeft = 1774;
    const auto& enemies = BattleManager::Instance()->Enemys();
    if (enemies.empty()) return;
    const BattleManager::EnemyData& boss = enemies.begin()->second;
    int64_t remaining = BattleSetting::GuildBattle.RemainHp;
    float part = float(remaining) / KivoExtension::GetMonsterAllHp(*boss.Data, boss.Equipment.pieces);
    _textGuildHpNumber->SetText(Format("{0}{1}", Text(kLifeLeft), remaining));
    _textPercentageNumber->SetText(Format("{0:f2}%", part * 100));
    _imageGuildBossHpBar->SetFillAmount(part);
    ShowPicture(_imageGuildBossArms, ClassIconKey(boss.Data->Arms()));
}

// A giant's power says little: many fight it.
void GuildBattleMainPage::SetDetaBattleInfo() {
    auto battle = BattleManager::Instance();
    SetTextBattlePower(battle->PlayerPower(), 0);
    _player_OccupationCount->SetCount(BattleManager::GetDataOccupationCount(battle->Players()).count);
}

void GuildBattleMainPage::OpenBeginBattleLayoutPage() {
    BattleMainPageBase::OpenBeginBattleLayoutPage();
    _groupGuildBoss->SetActive(false);
}

COMPONENTS(GuildBattleMainPage)
