#include "battle/screens/BattleMainPage.h"

#include "app/Notice.h"
#include "app/Services.h"
#include "battle/flow/KivoMainCamera.h"
#include "engine/core/Format.h"

void BattleMainPage::OnStart() {
    UIPageBase::OnStart();
    auto battle = BattleManager::Instance();
    _panelBattle->SetActive(false);
    _textPlayerAP->SetText(Format("{0}", battle->PlayerPower()));
    _textEnemyAP->SetText(Format("{0}", battle->EnemyPower()));
}

void BattleMainPage::OnUpdate() {
    int seconds = int(KivoCommon::GameTimeTicks() / 10'000'000);
    _textTime->SetText(Format("{0}:{1:00}", seconds / 60, seconds % 60));
    _textPlayerQuantity->SetText(Format("{0}", KivoCommon::PalyerQuantity()));
    _textEnemyQuantity->SetText(Format("{0}", KivoCommon::EnemyQuantity()));
}

void BattleMainPage::OnBeginStartBattle() {
    auto battle = BattleManager::Instance();
    if (battle->Enemys().empty() || battle->Players().empty()) return;
    BattleSetting::failed = {};
    battle->StartBattle();
    _panelBattleLayout->SetActive(false);
    _panelBattle->SetActive(true);
}

void BattleMainPage::OnClose() { GameApplication::Instance()->LoadingScene("002_Main", true, false); }
