/*
 * Shows the arena defence team with its power, and leads to the page where it is edited or back to
 * the main scene. OnStart opens the editor at once when no defence team is stored. The figures are
 * refreshed whenever the page gains focus, which also covers the return from editing. Confirming
 * checks the occupation limits before the scene is left.
 */
#include "battle/screens/BattleLayoutMainPage.h"

#include "battle/flow/BattleManager.h"
#include "battle/screens/BattleLayoutPage.h"
#include "battle/screens/WayOn.h"
#include "data/MonsterKeys.h"
#include "engine/world/Animator.h"
#include "framework/ui/UIManager.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"
#include "shell/Pictures.h"
#include "shell/Services.h"
#include "story/help/TipPop.h"

void BattleLayoutMainPage::OnStart() {
    Super::OnStart();
    BattleManager::Instance()->BeginPlayBattleMusic();
    if (User().UserArenaDefMonsterTeam.Count() == 0) OpenBeginLayoutPage();
}

// The team may have been edited meanwhile.
void BattleLayoutMainPage::OnUIFocus(bool isFocus) {
    if (!isFocus) return;
    constexpr int kConfirm = 9903, kChooseMonsters = 537;
    auto battle = BattleManager::Instance();
    // One flag decides both the label and whether the button can be pressed, so an empty team
    // can't be confirmed with it.
    bool anybody = !battle->Players().empty();
    _panelBattleLayout->SetActive(true);
    ShowPartner();
    _textPlayerAP->SetText(std::to_string(battle->PlayerPower()));
    _player_OccupationCount->SetCount(BattleManager::GetDataOccupationCount(battle->Players()).count);
    _textStart->SetText(Text(anybody ? kConfirm : kChooseMonsters));
    _buttonStartBattle->SetInteractable(anybody);
}

// The picture of the last one stays when there is none any more.
void BattleLayoutMainPage::ShowPartner() {
    constexpr int kPartner = 2;
    const auto& team = BattleManager::Instance()->Players();
    auto partner = std::ranges::find_if(
        team, [](auto& entry) { return entry.second.Data->MonsterData.MonsterType == kPartner; });
    _textMainbattle->SetActive(partner != team.end());
    // Returning here leaves the picture untouched and keeps the end iterator from being read
    // below.
    if (partner == team.end()) return;
    const UserMonsterDataModel& monster = *partner->second.Data;
    _imageBeforeMainBattle->SetActive(true);
    ShowPicture(_imageBeforeMainBattle, MonsterIconKey(monster.MonsterId, monster.OccupationId));
}

Task<> BattleLayoutMainPage::OpenBeginLayoutPage() {
    // Hidden while the editor is open; OnUIFocus brings it back.
    _panelBattleLayout->SetActive(false);
    co_await UIManager::Instance()->OpenPageAsync<BattleLayoutPage>();
    // The page may have gone while the other was being opened, so it is asked whether it is still
    // there before the camera moves.
    if (Alive()) Camera::Main()->Holder().Get<Animator>()->SetBool("IsNear", true);
}

void BattleLayoutMainPage::OpenBeginOccCounterPop() { TipPop::Open(Content::Get<TipAsset>("Tip_Counter")); }

void BattleLayoutMainPage::OnBeginConfirm() {
    constexpr int kFull = 402, kTooMany = 418;
    auto battle = BattleManager::Instance();
    // Only going over a limit stops the player: 3 of 3 passes, 4 of 3 brings the notice. The
    // shared and overall limits aren't tested here.
    if (battle->PlayerGeneralOccupationQuantity() > battle->GeneralOccupationMaxQuantity() ||
        battle->PlayerSpecialOccupationQuantity() > battle->SpecialOccupationMaxQuantity() ||
        battle->PlayerMainBatleOccupationQuantity() > battle->MainBattleOccupationMaxQuantity())
        return void(ShowNotice(kFull, kTooMany));
    GameApplication::Instance()->LoadingScene("002_Main", true, false);
    GameSetting::MainPageRecord = "OpenArenaPage";
}

// Without a team the arena would only lead back here.
void BattleLayoutMainPage::Leave() {
    // Leaving with a team takes the same path as confirming, so one that is over a limit keeps the
    // player on this page too.
    BattleManager::Instance()->Players().empty() ? GoHome() : OnBeginConfirm();
}

COMPONENTS(BattleLayoutMainPage)
