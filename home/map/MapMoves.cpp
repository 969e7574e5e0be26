// What the map shows after a victory: the marker walks to the next node, or leaves for the next island. The
// states that are set here are those of Map_Marker.anim, Map_Flag.anim and Map_Cloud.anim.
#include "battle/BattleSetting.h"
#include "data/tables/Stages.h"
#include "engine/core/Format.h"
#include "engine/platform/StoredSettings.h"
#include "framework/ZVDebugMsg.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "home/map/MapUIPage.h"
#include "shell/Services.h"
#include "story/pages/DramaTalkUIPage.h"

// ---------------------------------------------------------------- which way

Task<> MapUIPage::BeginInItDataMoveToNextSmallIsland() {
    // The user's stage is the one to play next, so the won one lies below it: 12 gives won 11 and
    // next 12. The island of the won stage is drawn first, and a routine then moves the marker on.
    int user = GetDataUsreStage(), max = GetDataMaxStage();
    if (user < 1) {
        ZVDebugMsg::CustomLogWarn("BeginInItDataMoveToNextSmallIsland:關卡錯誤");
        EndMove(false);
        co_return co_await BeginInItDataGeneral();
    }
    bool allDone = user > max;
    auto won = GetTableStageData(allDone ? max - 1 : user - 1),
         next = allDone ? nullptr : GetTableStageData(user);
    if (!won || (!next && !allDone)) {
        WarnOfMissingStage();
        co_return EndMove(false);
    }
    // From here every way out that leaves the page alive has to reach EndMove(), which clears this
    // again.
    _animPlay = true;
    _stageInfo = won;
    int group = ConvertStageId(allDone ? user : user - 1);
    PlayIslandsMusic(won->IslandsId);
    SetDataMonsterIcon(group);
    auto widget = co_await InItDataSlotIslandsAsync(won->IslandsId, group, false);
    // The page may have been closed while the island was loading; nothing of it may be touched
    // then, so even EndMove() is left out.
    if (!Alive()) co_return;
    if (!widget || (next && next->NodeId == won->NodeId)) co_return EndMove(false);
    if (allDone) {
        StartRoutine(PlayAnimMaxStage(widget));
        co_return;
    }
    // The routines take _stageInfo as the goal, and the won stage comes as an argument. In the
    // branch above it stays the won one.
    _stageInfo = next;
    StartRoutine(next->IslandsId == won->IslandsId ? PlayAnimNodeId(widget, won)
                                                   : PlayAnimIslands(widget, won));
}

Task<> MapUIPage::BeginInItMainLineHardVicotory(int stageId) {
    auto hard = SelectStageInfo(stageId);
    int user = User().GameStage(), max = Tables().MainLineMaxStage();
    _stageInfo = SelectStageInfo(std::min(user, max));
    if (!hard || !_stageInfo) co_return EndMove(false);
    _animPlay = true;
    PlayIslandsMusic(_stageInfo->IslandsId);
    if (user <= max) SetDataMonsterIcon(ConvertStageId(user));
    auto widget =
        co_await InItDataSlotIslandsAsync(hard->IslandsId, ConvertStageId(user), user > max, stageId);
    if (!Alive()) co_return;
    if (!widget) co_return EndMove(false);
    StartRoutine(PlayAnimMainLineHardVictory(widget->GetAnimator_100016(hard->IslandsId, hard->NodeId)));
}

void MapUIPage::WarnOfMissingStage() const {
    ZVDebugMsg::CustomLogWarn(
        Format("資料表無該資料，StageId：{0}、HellGameStage：{1}", User().GameStage(), User().HellGameStage));
}

// The last of the ten stages that the marker stands on.
static std::string PlaceKey() { return "Map.Place_" + std::to_string(User().Id); }
void MapUIPage::KeepPlace() const {
    // Hell is left out, because HasToWalkOn() compares with the main line's GameStage().
    if (!IsHell()) StoredSettings::Set(PlaceKey(), ConvertStageId(User().GameStage()));
}
// With 20 kept, this holds at stage 21 and not at 22. With nothing kept it compares with 0.
bool MapUIPage::HasToWalkOn() { return User().GameStage() == StoredSettings::GetInt(PlaceKey(), -1) + 1; }

void MapUIPage::EndMove(bool checkGuide) {
    // Failed moves end here too: without it the masks would stay up and _animPlay set. Keeping the
    // place makes HasToWalkOn() false for the walk just shown.
    KeepPlace();
    _animPlay = false;
    _imageButtonMesk->SetActive(false);
    if (checkGuide) CheckStageForGuide();
    if (auto home = UIManager::Instance()->MainPage().As<MainMainPage>()) home->SetCanvasMaskActive(false);
}

// ---------------------------------------------------------------- the ways

Routine MapUIPage::PlayAnimNodeId(Ref<Slot_Islands> widget, std::shared_ptr<IStageData> low) {
    int island = _stageInfo->IslandsId, node = _stageInfo->NodeId, user = GetDataUsreStage();
    _animatorBattle->SetTrigger("Win");
    co_await WaitSeconds(2);
    if (auto cloud = widget->GetAnimator_100012(island, node)) cloud->SetTrigger("Win");
    co_await WaitSeconds(1);
    widget->SetData_Language(Progress(island, island, ConvertStageId(user)));

    _animatorBattle->SetBool("Move", true);
    // Half a second for each point: three points take 1.5 seconds. The step after it brings the
    // marker to the node also when there is no path.
    if (auto way = widget->GetMovePoint(island, node))
        for (auto& step : way->Holder().Children()) co_await Walk(step->Get<UIRect>(), 0.5f);
    co_await Walk(widget->GetNodePoint(island, node), 0);
    _animatorBattle->SetBool("Move", false);
    SetDataMonsterIcon(ConvertStageId(user));

    // The flag belongs to the node left behind, hence low and not _stageInfo.
    co_await RaiseFlag(widget->GetAnimator_100016(island, low->NodeId));
    widget->SetData_Hardmode(Progress(island, island, _stageInfo->StageId));
    EndMove(true);
}

Routine MapUIPage::PlayAnimIslands(Ref<Slot_Islands> widget, std::shared_ptr<IStageData> low) {
    co_await LeaveIsland(widget);
    co_await RaiseFlag(widget->GetAnimator_100016(low->IslandsId, low->NodeId));
    widget->SetData_Hardmode(Progress(_stageInfo->IslandsId, low->IslandsId, _stageInfo->StageId));
    co_await WaitSeconds(0.75f);
    // The dialogue is picked by the main line's GameStage(), which says nothing about hell.
    if (!IsHell()) co_await PlayDrama();
    co_await ArriveOnIsland();
}

Routine MapUIPage::PlayAnimMaxStage(Ref<Slot_Islands> widget) {
    constexpr int kLastNode = 5;
    int island = _stageInfo->IslandsId;
    co_await LeaveIsland(widget);
    // There is no island to arrive on, so the marker, still teleporting, is hidden.
    _animatorBattle->SetActive(false);
    // The node id is the island times 100 plus the place on it: the fifth on island 20 is 2005.
    co_await RaiseFlag(widget->GetAnimator_100016(island, island * 100 + kLastNode));
    widget->SetData_Hardmode(Progress(island + 1, island, _stageInfo->StageId));
    if (!IsHell()) {
        co_await PlayDrama();  // the story's end
        PlayIslandsMusic(island);
    }
    EndMove(true);
}

Routine MapUIPage::PlayAnimMainLineHardVictory(Ref<Animator> flag) {
    co_await WaitSeconds(0.5f);
    if (flag) flag->SetTrigger("HardWin");
    co_await WaitSeconds(2);
    EndMove(false);
}

// ---------------------------------------------------------------- their steps

Routine MapUIPage::Walk(Ref<UIRect> point, float seconds) {
    // Without a point the marker stays where it is and no time passes, so the callers need not
    // check what the widget finds.
    if (!point) co_return;
    SceneObject& marker = _animatorBattle->Holder();
    Tween::Cancel(marker);  // the way before may still lack a moment
    Tween::Move(marker, point->WorldPosition(), seconds, {.ease = Ease::InSine});
    if (seconds > 0) co_await WaitSeconds(seconds);
}

Routine MapUIPage::LeaveIsland(Ref<Slot_Islands> widget) {
    _animatorBattle->SetTrigger("Win");
    co_await WaitSeconds(2);
    _animatorBattle->SetBool("Move", true);
    co_await Walk(widget->RectTransformPointEnd(), 1);
    _animatorBattle->SetBool("Move", false);
    // Teleport stays on at the end: ArriveOnIsland() turns it off once the marker is at its new
    // place, and PlayAnimMaxStage() hides the marker. The steps take 2, 1 and 1.5 seconds, 4.5 in
    // all.
    _animatorBattle->SetBool("Teleport", true);
    co_await WaitSeconds(1.5f);
}

Routine MapUIPage::ArriveOnIsland() {
    int island = _stageInfo->IslandsId, group = ConvertStageId(GetDataUsreStage());
    PlayIslandsMusic(island);
    auto widget = co_await InItDataSlotIslandsAsync(island, group, false);
    if (!widget) co_return EndMove(false);
    // The jump to the new island's start comes before Teleport is turned off, so the marker does
    // not reappear at the old spot.
    co_await Walk(widget->RectTransformPointStart(), 0);
    _animatorBattle->SetBool("Teleport", false);
    co_await WaitSeconds(1);
    _animatorBattle->SetBool("Move", true);
    co_await Walk(widget->GetNodePoint(island, _stageInfo->NodeId), 1);
    _animatorBattle->SetBool("Move", false);
    SetDataMonsterIcon(group);
    EndMove(true);
}

Routine MapUIPage::RaiseFlag(Ref<Animator> flag) {
    if (flag) {
        flag->SetActive(true);
        flag->SetTrigger(IsHell() ? "Hell_flag_loop" : "Win");
    }
    co_await WaitSeconds(0.75f);
}

std::vector<StageDialogueDataModel> GameApplication::StageDialogues(StageDramaTriggerType triggerType) const {
    int won = User().GameStage() - 1;
    // A win at 20 has made GameStage() 21, which gives 20 here. After a hard stage GameStage() has
    // not moved, so its lines would belong to an older victory.
    if (won <= 1 || BattleSetting::StageType == BattleSetting::Main_Line_Hard) return {};
    return SelectStageDialogue(won, int(triggerType));
}

// What is said when a big island has been won.
Routine MapUIPage::PlayDrama() {
    auto lines = GameApplication::Instance()->StageDialogues(StageDramaTriggerType::BigIsland);
    if (lines.empty()) co_return;
    // Shared, because the page's handler and this routine both hold it, and either may be gone
    // first.
    auto ended = std::make_shared<bool>(false);
    UIManager::Instance()->OpenPageAsync<DramaTalkUIPage>([=](DramaTalkUIPage& page) {
        page.OnDramaTalkEnd.Add([ended] { *ended = true; });
        page.ReceiveMessage({"StageDialogueData", lines});
    });
    co_await WaitUntil([ended] { return *ended; });
}
