/*
 * Runs the page before a fight and hands over to _panelBattle when the fight starts. Control goes
 * from OnStart through the texts and powers to the start button, whose checks and the mode's
 * optional admission end in BeginStartBattle. Modes that start by themselves reach the same method
 * through the AutoStartWait routine, unless it is stopped. When another page is laid over the
 * field, the line-up is locked and the camera moves near. OnUIFocus undoes this on return, and
 * _focusBattleInfoUpdate tells it whether the figures must be read again.
 */
#include "battle/screens/BattleMainPageBase.h"

#include "battle/BattleKind.h"
#include "battle/flow/KivoMainCamera.h"
#include "battle/flow/TeamMarks.h"
#include "engine/ui/UIPointer.h"
#include "engine/world/Animator.h"
#include "framework/content/MonoObjectPool.h"
#include "framework/content/ZVAddressable.h"
#include "framework/ui/UIManager.h"
#include "shell/Notice.h"
#include "shell/Services.h"
#include "story/guide/GuideSystem.h"
#include "story/help/TipPop.h"

Animator& BattleMainPageBase::SceneCamera() { return *Camera::Main()->Holder().Get<Animator>(); }

// ---------------------------------------------------------------- set-up

void BattleMainPageBase::OnStart() {
    UIPageBase::OnStart();
    auto guide = System<GuideSystem>();
    if (guide->IsBeginnerTrain) {
        // During the training the player can neither leave nor change the team. Skipping it gives
        // both buttons back.
        _buttonClose->SetActive(false);
        _buttonLayout->SetActive(false);
        guide->OnSkipBeginnerTrain.Add(this, &BattleMainPageBase::OnSkipBeginnerTrain);
    }
    InitializeMainPage();
}

// Without lessons nobody is lent a team: the player's own takes the field.
Task<> BattleMainPageBase::OnSkipBeginnerTrain() {
    // Keeps the page's object in being across the wait below. Whether the page is still in use is
    // a separate question, which Alive() answers.
    Keep<BattleMainPageBase> self(*this);
    _buttonClose->SetActive(true);
    _buttonLayout->SetActive(true);
    auto battle = BattleManager::Instance();
    // A fight under way keeps the team it began with, so only the buttons return.
    if (battle->Fight()) co_return;
    // Hidden while the other team is loaded. The OnUIFocus call at the end shows it again.
    _panelBattleLayout->SetActive(false);
    co_await battle->SwitchMainLineTeam(KivoExtension::GetNowTeamId(User()));
    if (!Alive()) co_return;
    // Without this, OnUIFocus would leave the power and the counts of the lent team in place.
    _focusBattleInfoUpdate = true;
    OnUIFocus(true);
}

void BattleMainPageBase::InitializeMainPage() {
    SceneCamera().SetBool("IsNear", false);
    auto friends = FriendSupport::Friends();
    // The page must have a text for each friend, as at() throws beyond the last one.
    for (size_t i = 0; i < friends.size(); ++i) _textFriendDebut.at(i)->SetText(PlainText(friends[i].name));
    SetDataTextLanguage();
    SetDetaBattleInfo();
    BattleManager::Instance()->BeginPlayBattleMusic();
    // Started for every mode, but only AutoStartWait waits for it.
    Task<> stones = _lineUpView->SetDataSoulStoneLevel();
    if (!BattleKind::Now().startsByItself) return;
    // Whoever chose it may have played with another account.
    if (BattleManager::Instance()->Players().empty()) BattleSetting::SetTowerAuto(false);
    ShowTowerAuto(BattleSetting::TowerAuto());
    // The name is what OnStopBattle uses to stop the countdown.
    if (BattleSetting::TowerAuto()) StartRoutine(AutoStartWait(std::move(stones)), "AutoStartWait");
}

void BattleMainPageBase::SetDataTextLanguage() {
    const BattleKind& kind = BattleKind::Now();
    _groupTitle->SetActive(!kind.hell);
    _groupHellTitle->SetActive(kind.hell);
    (kind.hell ? _textHellTitle : _textTitle)->SetText(kind.name());
}

void BattleMainPageBase::SetDetaBattleInfo() {
    auto battle = BattleManager::Instance();
    SetTextBattlePower(battle->PlayerPower(), battle->EnemyPower());
    _player_OccupationCount->SetCount(BattleManager::GetDataOccupationCount(battle->Players()).count);
    _enemy_OccupationCount->SetCount(BattleManager::GetDataOccupationCount(battle->Enemys()).count);
}

void BattleMainPageBase::SetTextBattlePower(int64_t playerAP, int64_t enemyAP) {
    _textPlayerAP->SetText(std::to_string(playerAP));
    _textEnemyAP->SetText(std::to_string(enemyAP));
}

// ---------------------------------------------------------------- before the fight

void BattleMainPageBase::OnUIFocus(bool isFocus) {
    // Comes before anything else: a routine left from an earlier focus would otherwise unlock the
    // line-up and show the friends after the page has been covered again.
    StopRoutine("CheckState");
    if (!isFocus) return ShowFriends(false);
    // Focus can return during a fight, too, and then the panel of the preparations must stay
    // hidden.
    _panelBattleLayout->SetActive(!_panelBattle->Holder().ActiveSelf());
    // Reads the mark and clears it in one step, so the figures are set once for each visit to the
    // formation.
    if (std::exchange(_focusBattleInfoUpdate, false)) SetDetaBattleInfo();
    if (!BattleKind::Now().StartsByItself()) StartRoutine(CheckState(), "CheckState");
}

void BattleMainPageBase::ShowFriends(bool shown) {
    auto friends = FriendSupport::Friends();
    // Hiding reaches all friends, while showing reaches just those who come to this battle.
    for (size_t i = 0; i < friends.size(); ++i) _groupFriendDebut.at(i)->SetActive(shown && friends[i].comes);
}

Routine BattleMainPageBase::OnBeginnerTrainEnable(std::function<void()> callback) {
    co_await WaitSeconds(0.5f);
    callback();
}

// Once the camera has come back from the formation.
Routine BattleMainPageBase::CheckState() {
    constexpr float kCameraMoves = 1.25f;
    // Until the camera has arrived, the line-up stays locked as OpenOverField left it.
    co_await WaitSeconds(kCameraMoves);
    _lineUpView->SetUsable(true);
    ShowFriends(true);
}

// Wherever the player taps, something sparkles.
void BattleMainPageBase::OnUpdate() {
    constexpr int kShown = 1500;  // milliseconds
    if (!UIPointer::Pressed()) return;
    Vec3 place = UIManager::Instance()->ScreenPointToWorldPoint(UIPointer::Position());
    MonoObjectPool::GetAddressableParticleAuto("100002", place, kShown);
}

void BattleMainPageBase::OpenBeginOccCounterPage() { TipPop::Open(Content::Get<TipAsset>("Tip_Counter")); }

void BattleMainPageBase::OpenBeginBattleLayoutPage() {
    // The team may be another one when the player comes back.
    _focusBattleInfoUpdate = true;
    OpenOverField("Page_BattleLayout", "IsNear");
}

void BattleMainPageBase::OpenOverField(const std::string& page, const std::string& cameraFlag) {
    // Locked and reset before the page opens, so that nothing half done on the field remains
    // beneath it. CheckState unlocks it later.
    _lineUpView->SetUsable(false);
    _lineUpView->Reset();
    _panelBattleLayout->SetActive(false);
    // The camera moves only when the page is there. The flag is captured by value, since the
    // caller's string may be gone by then.
    UIManager::Instance()->OpenPanelAsync(page,
                                          [cameraFlag](UIBase&) { SceneCamera().SetBool(cameraFlag, true); });
}

// ---------------------------------------------------------------- the start

void BattleMainPageBase::OnBeginStartBattle() {
    auto battle = BattleManager::Instance();
    constexpr int kNote = 862, kNoEnemies = 632, kEmptyTeam = 511, kNobody = 509, kFull = 402, kTooMany = 403;
    // The first obstacle found is the one the player is told: no enemies, then nobody in the team,
    // then too many of a kind.
    if (battle->Enemys().empty()) return void(ShowNotice(kNote, kNoEnemies));
    if (battle->Players().empty()) return void(ShowNotice(kEmptyTeam, kNobody));
    // A limit that is just met passes: 5 of 5 may fight, 6 of 5 may not. Each kind is held to its
    // own limit, so room in one doesn't make up for excess in another.
    if (battle->PlayerGeneralOccupationQuantity() > battle->GeneralOccupationMaxQuantity() ||
        battle->PlayerSpecialOccupationQuantity() > battle->SpecialOccupationMaxQuantity() ||
        battle->PlayerMainBatleOccupationQuantity() > battle->MainBattleOccupationMaxQuantity())
        return void(ShowNotice(kFull, kTooMany));
    // Only some modes set this function, and an empty one must not be called. The others start
    // without a wait.
    if (BattleKind::Now().admit)
        StartIfAdmitted();
    else
        BeginStartBattle();
}

Task<> BattleMainPageBase::StartIfAdmitted() {
    Keep<BattleMainPageBase> self(*this);
    // The answer may take a while, and a page closed meanwhile must not start a fight.
    if (co_await BattleKind::Now().admit() && Alive()) BeginStartBattle();
}

void BattleMainPageBase::BeginStartBattle() {
    auto battle = BattleManager::Instance();
    _lineUpView->Reset();
    // Cleared before the start, so that what an earlier battle left there isn't taken for this
    // one's.
    BattleSetting::failed = {};
    // The battle is started before its panel is shown and begun, and the mode is told last, when
    // both are running.
    battle->StartBattle();
    _panelBattleLayout->SetActive(false);
    _panelBattle->SetActive(true);
    _panelBattle->Begin();
    BattleKind::Now().begun();
}

// ---------------------------------------------------------------- battles that start by themselves

void BattleMainPageBase::ShowTowerAuto(bool isAuto) {
    // Leaving, changing the team and starting by hand give way to the pause button, and come back
    // when isAuto is false.
    for (auto& button : {_buttonClose, _buttonLayout, _buttonStartBattle}) button->SetActive(!isAuto);
    _buttonTowerPause->SetActive(isAuto);
    _towerAutoStartVFX->SetActive(isAuto);
    _buttonOccCounterPage->SetInteractable(!isAuto);
    _lineUpView->SetUsable(!isAuto);
}

// The fight takes the soul stones' levels along.
Routine BattleMainPageBase::AutoStartWait(Task<> ready) {
    constexpr float kBeforeStart = 3;
    co_await WaitSeconds(kBeforeStart);
    // Three seconds are the least. If the levels are there after one second the fight starts at
    // three, and if they take five it starts at five.
    co_await WaitUntil([=] { return ready.Completed(); });
    BeginStartBattle();
}

void BattleMainPageBase::OnStopBattle() {
    // Stopped first, so the countdown can't run out. The setting is switched off as well, or the
    // next page of such a mode would count down again.
    StopRoutine("AutoStartWait");
    BattleSetting::SetTowerAuto(false);
    ShowTowerAuto(false);
}

void BattleMainPageBase::OnClose() {
    // Paused before the mode's own way out is taken, which decides where the player goes.
    BattleManager::Instance()->AudioSourceAmbientMusic()->Pause();
    BattleKind::Now().leave();
}

COMPONENTS(BattleMainPageBase)
