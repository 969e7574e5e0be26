/*
 * Adds the giant to the common battle page: its life, the row of giants' heads and a start button
 * that depends on the challenges left. The giant's group gives way to the layout page and comes
 * back when this page has the focus again.
 */
#include "social/guild/GuildBattleMainPage.h"

#include "battle/BattleSetting.h"
#include "battle/flow/BattleManager.h"
#include "battle/screens/GuildResult.h"
#include "shell/Services.h"

void GuildBattleMainPage::OnUIFocus(bool isFocus) {
    BattleMainPageBase::OnUIFocus(isFocus);
    // Undoes the hiding in OpenBeginBattleLayoutPage.
    if (isFocus) _groupGuildBoss->SetActive(true);
}

void GuildBattleMainPage::InitializeMainPage() {
    BattleMainPageBase::InitializeMainPage();
    SetGuildBossHpBar();
    Slot_GuildBossHead::SetSlots(_slotGuildBossHeads, SelectAllGuildStage(),
                                 BattleSetting::GuildBattle.Index);
    // Checked once, as the page is set up; with no challenge left the battle can't be started.
    _buttonStartBattle->SetInteractable(User().CanChallengeTimes() > 0);
}

void GuildBattleMainPage::SetGuildBossHpBar() {
    ShowGiantLife(*_textGuildHpNumber, *_textPercentageNumber, *_imageGuildBossHpBar, _imageGuildBossArms,
                  BattleSetting::GuildBattle.RemainHp);
}

// A giant's power says little: many fight it.
void GuildBattleMainPage::SetDetaBattleInfo() {
    auto battle = BattleManager::Instance();
    // The player's power is real, and 0 stands in for the giant's.
    SetTextBattlePower(battle->PlayerPower(), 0);
    _player_OccupationCount->SetCount(BattleManager::GetDataOccupationCount(battle->Players()).count);
}

void GuildBattleMainPage::OpenBeginBattleLayoutPage() {
    BattleMainPageBase::OpenBeginBattleLayoutPage();
    _groupGuildBoss->SetActive(false);
}

COMPONENTS(GuildBattleMainPage)
