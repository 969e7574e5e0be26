/*
 * Shows which battle modes are open and which are done, and leads into them. Locks are set once in
 * OnStart; the tips are renewed when the page gets the focus and when the game reports a change of
 * time, while a routine counts down every second. The ways in test the unlock stage again before
 * they open a page, and the daily challenge fetches its data first if needed and then starts the
 * battle directly.
 */
#include "modes/hub/BattleListUIPage.h"

#include "data/UnLockLv.h"
#include "economy/ItemSystem.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "modes/altar/AltarSystem.h"
#include "modes/daily/DailyChallengeSystem.h"
#include "modes/material/ActionSystem.h"
#include "shell/GameSetting.h"
#include "shell/RedDotSystem.h"
#include "shell/Services.h"

using Home = MainMainPage;
using StageStatus = DailyChallengeSystem::StageStatus;

// ---------------------------------------------------------------- locks

void UnLockAnimDataModel::Initialize(int stage, int unlockStage) {
    constexpr int kOpensBehind = 2401;
    // The unlock stage itself is still locked: with 20 as the limit, a player at stage 20 sees the
    // lock and one at 21 doesn't. The tips below compare in the same way.
    LockObj->SetActive(unlockStage >= stage);
    TextTitle->SetText(Text(kOpensBehind));
    StageNumber->SetText(std::to_string(unlockStage));
}

void BattleListUIPage::InitializetLockStatus() {
    int stage = User().GameStage();
    _activityLockData->Initialize(stage, activityUnLockLv);
    _cursadeLockData->Initialize(stage, cursadeUnLockLv);
    _dailyChallengeLockData->Initialize(stage, dailyChallengeUnLockLv);
    _towerLockData->Initialize(stage, TowerUnLockLv);
    _altarLockData->Initialize(stage, AltarUnLockLv);
}

// ---------------------------------------------------------------- life

void BattleListUIPage::OnStart() {
    UIPageBase::OnStart();
    InitializetLockStatus();
}

void BattleListUIPage::OnEnable() {
    UIPageBase::OnEnable();
    GameApplication::Instance()->OnTimeUpdate.Add(this, &BattleListUIPage::OnTimeUpdate);
    StartRoutine(UpdateTime());
}

void BattleListUIPage::OnDisable() {
    // Counterpart of the Add in OnEnable, so a hidden page isn't called when the time changes.
    GameApplication::Instance()->OnTimeUpdate.Remove(this, &BattleListUIPage::OnTimeUpdate);
    UIPageBase::OnDisable();
}

void BattleListUIPage::OnUIFocus(bool isFocus) {
    constexpr int kFestivalTokens = 710;
    if (!isFocus) return;
    GameApplication::Instance()->SetPageTopBar({{kFestivalTokens, false}, {kDiamondBalls, true}});
    SetString();  // whoever left by the menu may have chosen another language meanwhile, or it is afternoon
    // After a refusal the focus no longer asks; the next try comes with the 24 hour update.
    if (!_altarsRefused) CheckAltarTip();
    CheckActiveTip();
    SetDailyChallenge();
    CheckCursadeTip();
}

// The services have turned the day by now.
void BattleListUIPage::OnTimeUpdate(GameApplication::TimeUpdateType type) {
    SetDailyChallenge();
    CheckCursadeTip();
    SetDailyChallengeBannerText();
    // The daily challenge and the crusade are renewed at each update, materials and altars only
    // when the day ends.
    if (type != GameApplication::TimeUpdateType::Hour_24) return;
    CheckActiveTip();
    CheckAltarTip();
}

// ---------------------------------------------------------------- what is done

void BattleListUIPage::SetString() {
    // The order must be that of BannerNames. The first name is replaced right away by the one that
    // belongs to the current time.
    constexpr int kNames[] = {2487_text, 2557_text, 204_text, 282_text, 419_text}, kAllDone = 1256;
    for (size_t mode = 0; mode < std::size(kNames); ++mode) BannerNames.at(mode)->SetText(Text(kNames[mode]));
    SetDailyChallengeBannerText();
    CaveTip->SetText(Text(kAllDone));
    ActiveTip->SetText(Text(kAllDone));
}

void BattleListUIPage::SetDailyChallengeBannerText() {
    BannerNames.at(0)->SetText(DailyChallengeSystem::NameAt(GameSetting::CurrentTime()));
}

void BattleListUIPage::SetDailyChallenge() {
    auto challenge = System<DailyChallengeSystem>();
    // Ready is tested before the status, so the status is read only once the data is there.
    DailyChallengeTip->SetActive(User().GameStage() > dailyChallengeUnLockLv && challenge->Ready() &&
                                 challenge->DailyChallengeStageStatus() == StageStatus::Clearance);
}

void BattleListUIPage::CheckCursadeTip() {
    CursadeTip->SetActive(User().GameStage() > cursadeUnLockLv &&
                          User().DareDailyMultiUse == User().DareMultiMax);
}

// The hours of plenty call only whoever has battles left.
void BattleListUIPage::CheckActiveTip() {
    auto stages = System<ActionSystem>();
    stages->UpdateActiveTip();  // its timer stands still while a computer sleeps
    // The two signs exclude each other: done shows the tip, and not done may show the doubled
    // rewards if the red dot is set.
    bool open = User().GameStage() > activityUnLockLv, done = stages->GetBattleListActiveTipState();
    _activeDoubled->SetActive(open && !done &&
                              System<RedDotSystem>()->GetRedDot(Enum_RedDotType::Active_Main));
    ActiveTip->SetActive(open && done);
}

static bool HasAltarLeft() {
    return std::ranges::any_of(System<AltarSystem>()->StageDataSets(),
                               [](const auto& altar) { return !altar.second.ChallengeStatus.HasEnded(); });
}

Task<> BattleListUIPage::CheckAltarTip() {
    // Whoever hasn't opened the altars gets no tip, and no request is sent for them.
    if (User().GameStage() <= AltarUnLockLv) {
        CaveTip->SetActive(false);
        co_return;
    }
    _altarsRefused = !co_await System<AltarSystem>()->UpdateChallengeStatusAsync();
    // After a refusal the tip stays as it was, since the altars' state isn't known.
    if (Alive() && !_altarsRefused) CaveTip->SetActive(!HasAltarLeft());
}

// To the end of the half day.
Routine BattleListUIPage::UpdateTime() {
    constexpr int64_t kHalfDay = TimeSpan::kDay / 2;
    constexpr int kChangesIn = 2559;
    while (true) {
        // The one tick less keeps the value below a full half day: at 12:00:00 it shows 11:59:59,
        // and at 09:00:00 it shows 02:59:59.
        TimeSpan left(kHalfDay - 1 - GameSetting::CurrentTime().Ticks() % kHalfDay);
        for (auto& tip : {DailyChallengeTip, CursadeTip})
            tip->SetText(Format("{0}   {1}", Text(kChangesIn), left.ToString("hh\\:mm\\:ss")));
        co_await WaitSeconds(1);
    }
}

// ---------------------------------------------------------------- ways

static void Enter(int unlockStage, const char* page, ValueList message = {}) {
    // A locked mode ends here and no page is opened. The message moves into the callback because
    // the panel arrives later, and an empty one isn't delivered at all.
    if (!Home::CheckUnLock(unlockStage)) return;
    UIManager::Instance()->OpenPanelAsync(page, [message = std::move(message)](UIBase& panel) {
        if (!message.empty()) panel.ReceiveMessage(message);
    });
}

void BattleListUIPage::EnterMaterialGen() { Enter(activityUnLockLv, "Page_ActionMenu"); }
void BattleListUIPage::EnterCursade() { Enter(cursadeUnLockLv, "Page_Cursade"); }
void BattleListUIPage::EnterTower() { Enter(TowerUnLockLv, "Page_Tower", {"General"}); }
void BattleListUIPage::EnterAltar() { Enter(AltarUnLockLv, "Page_Altar", {"Caves"}); }

Task<> BattleListUIPage::OnDailyChallengeClick() {
    constexpr int kConfirm = 9903;
    if (!Home::CheckUnLock(dailyChallengeUnLockLv)) co_return;
    auto challenge = System<DailyChallengeSystem>();
    // Data already there is used without another request.
    if (!challenge->Ready() && !co_await challenge->SendArenaGetDataAsync({}))
        co_return;  // the player knows why
    if (!Alive()) co_return;
    // A request may succeed and still leave the data unready, which is reported here. A challenge
    // already cleared starts no battle and only renews its tip.
    if (!challenge->Ready())
        co_await GameApplication::Instance()->OpenMessageText1Pop("DailyChallenge Data Error", "Error",
                                                                  Text(kConfirm));
    else if (challenge->DailyChallengeStageStatus() != StageStatus::Clearance)
        GameApplication::Instance()->StartDailyChallengeBattle(challenge->DailyChallengeStageId(),
                                                               challenge->LastDateTime());
    else
        SetDailyChallenge();
}

void BattleListUIPage::ExitPage() { UIManager::Instance()->CloseUI(*this, true); }

COMPONENTS(UnLockAnimDataModel, BattleListUIPage)
