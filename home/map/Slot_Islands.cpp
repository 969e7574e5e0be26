/*
 * Fills a big island from one IslandProgress: flags on passed nodes, clouds over those ahead,
 * names, and buttons for hard stages still to be won. The four SetData methods keep no progress of
 * their own; they set the widgets anew from what they are given and from the player's won hard
 * stages. The getters find a node's things by its id, for which the lists must be in node order. A
 * hard stage button leads back to MapUIPage::GoToBattle.
 */
#include "home/map/Slot_Islands.h"

#include "data/tables/Stages.h"
#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"
#include "home/map/MapUIPage.h"
#include "shell/Services.h"

// ---------------------------------------------------------------- a node's own things

// `first`: the node that the first slot belongs to.
template <class T>
static Ref<T> SlotOf(const std::vector<Ref<T>>& slots, int first, int islandsId, int nodeId) {
    // Node ids are the island's id times 100 plus the node's number. Node 304 of island 3 has slot
    // 304 - 300 - 1 = 3 in a list that starts at the first node, and slot 2 in one that starts at
    // the second.
    int slot = nodeId - islandsId * 100 - first;
    if (slot >= 0 && slot < int(slots.size())) return slots[size_t(slot)];
    // Reached also by the first node in a list that starts at the second, as its slot is -1. The
    // caller gets an empty reference and has to check it.
    ZVDebugMsg::CustomLogWarn(Format("資料異常，IslandsId：{0}、ＮodeId：{1}", islandsId, nodeId));
    return {};
}
Ref<UIRect> Slot_Islands::GetNodePoint(int islandsId, int nodeId) const {
    return SlotOf(rectTransformPoints, 1, islandsId, nodeId);
}
Ref<UIRect> Slot_Islands::GetMovePoint(int islandsId, int nodeId) const {
    return SlotOf(rectTransformMoves, 2, islandsId, nodeId);
}
Ref<Animator> Slot_Islands::GetAnimator_100012(int islandsId, int nodeId) const {
    return SlotOf(_animators100012, 2, islandsId, nodeId);
}
Ref<Animator> Slot_Islands::GetAnimator_100016(int islandsId, int nodeId) const {
    return SlotOf(_animators100016, 1, islandsId, nodeId);
}
Ref<Slot_HardMode_Button> Slot_Islands::GetSlot_Hardmode(int islandsId, int nodeId) const {
    return SlotOf(_hardMode_Button, 1, islandsId, nodeId);
}

// ---------------------------------------------------------------- what the player has reached

// The hard stage of each node of an island, and whether it was won.
static std::vector<std::pair<int, bool>> HardStages(int islandsId, int exclude = 0) {
    // A copy, so that leaving out the excluded win doesn't touch the player's data.
    std::vector<int> won = User().GameStage_Hard;
    if (auto one = std::find(won.begin(), won.end(), exclude); one != won.end()) won.erase(one);
    std::vector<std::pair<int, bool>> stages;
    for (const auto& node : SelectNodeByIslandsId(islandsId))
        stages.emplace_back(node.StageId, std::find(won.begin(), won.end(), node.StageId) != won.end());
    return stages;
}

void Slot_Islands::SetData_Flag(const IslandProgress& progress, int exclude) {
    auto stages = HardStages(progress.nowIslandsId, exclude);
    // The table and the screen may differ in number; only nodes that have both a row and a flag
    // are handled.
    for (size_t i = 0; i < std::min(stages.size(), _animators100016.size()); ++i) {
        // With the player at node 4 the indexes 0 to 2 pass, so nodes 1 to 3 carry flags. If the
        // island isn't current, each of its nodes does.
        bool passed = !progress.IsCurrent() || int(i) < progress.Node() - 1;
        _animators100016[i]->SetActive(passed);
        if (!passed) continue;
        bool won = stages[i].second;
        // Hell comes first: its flag doesn't depend on hard wins, which belong to the day map.
        _animators100016[i]->SetTrigger(progress.hell ? "Hell_flag_loop"
                                        : won         ? "Hard_flag_loop"
                                                      : "NotWin_loop");
    }
}

void Slot_Islands::SetData_CloudNumber(const IslandProgress& progress) {
    bool here = progress.userIslandsId == progress.nowIslandsId;
    // A node id without a place on this island would give a wrong border, so the clouds stay as
    // they are.
    if (here && !GetNodePoint(progress.nowIslandsId, progress.nodeId)) return;
    // Cloud 0 lies over node 2, hence i + 2. At node 3 clouds 2 and 3 are shown, over nodes 4 and
    // 5; on another island none is.
    for (int i = 0; i < int(_animators100012.size()); ++i)
        _animators100012[size_t(i)]->SetActive(here && i + 2 > progress.Node());
}

void Slot_Islands::SetData_Language(const IslandProgress& progress) {
    constexpr int kOpensBehind = 21009;
    const char* hell = progress.hell ? "HELL_" : "";
    auto nodes = SelectNodeByIslandsId(progress.nowIslandsId);
    if (nodes.empty())
        ZVDebugMsg::CustomLogWarn(Format("(316)Node，找不到該資料，IslandsId:：{0}", progress.nowIslandsId));
    // The one after the player's says what opens it.
    int next = progress.userIslandsId == progress.nowIslandsId ? progress.Node() : 99;
    // At node 3 `next` is 3, and as indexes start at 0 that is the fourth node: the first three
    // show names, the fourth what opens it, the fifth question marks. On other islands 99 lies
    // beyond the nodes, so that names show throughout.
    for (int i = 0; i < int(std::min(nodes.size(), textIslandNames.size())); ++i)
        textIslandNames[size_t(i)]->SetText(
            i > next    ? "?????"
            : i == next ? Format(Text(kOpensBehind), progress.stage)
                        : DataText(Format("{0}NODE_NAME_", hell), nodes[size_t(i)].Id));
    _objHell->SetActive(progress.hell);
    _isle->SetNight(progress.hell);
    _imageTitleFrame->SetSprite(progress.hell ? _spriteHellTitleFrame : _spriteGeneralTitleFrame);
    _textTitle->SetText(DataText(Format("{0}ISLANDS_NAME_", hell), progress.nowIslandsId));
}

void Slot_Islands::SetData_Hardmode(const IslandProgress& progress) {
    if (progress.hell) {
        // Islands come from a pool and may have been filled for the day before, so the buttons are
        // hidden explicitly.
        for (auto& button : _hardMode_Button) button->SetActive(false);
        return;
    }
    auto stages = HardStages(progress.nowIslandsId);
    for (size_t i = 0; i < std::min(stages.size(), _hardMode_Button.size()); ++i) {
        auto [stage, won] = stages[i];
        // The same border as for the flags: a hard stage is offered once its node is passed, and
        // until it is won.
        bool ahead = progress.IsCurrent() && int(i) >= progress.Node() - 1;
        _hardMode_Button[i]->SetActive(!won && !ahead);
        if (!won && !ahead) _hardMode_Button[i]->SetData_Content(stage, SelectStageRewardByStageId(stage));
    }
}

// ---------------------------------------------------------------- hard stages

void Slot_HardMode_Button::SetData_Content(int stageId, const std::vector<StageRewardDataModel>& rewardList) {
    // Kept for StartBattle, which has no other way to know its stage.
    _stageId = stageId;
    for (size_t i = 0; i < std::min(rewardList.size(), _reward_item.size()); ++i) {
        _reward_item[i]->SetActive(true);
        _reward_item[i]->SetItem(rewardList[i].ItemId, rewardList[i].Quantity);
    }
}

// Takes the map's common way into battle, so a hard battle already set up under the map can go on.
void Slot_HardMode_Button::StartBattle() { MapUIPage::GoToBattle(_stageId, BattleSetting::Main_Line_Hard); }

COMPONENTS(Slot_HardMode_Button, Slot_Group_HardMode, Slot_Islands)
