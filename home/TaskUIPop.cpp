/*
 * Shows one of five task lists at a time and claims the rewards in it, for one task or the whole
 * list. The lists stay with the task service; the popup keeps the current type and looks its list
 * up anew, so a refresh is enough after a change. A claim passes MayClaim, goes out as a packet
 * and comes back to the handler from Claim, which books the rewards, marks and sorts the tasks and
 * refreshes the popup. The cells draw a single task each, filled through the list's DataSetEvent.
 */
#include "home/TaskUIPop.h"

#include "economy/ItemSystem.h"
#include "economy/items/ItemPops.h"
#include "economy/items/ItemWidgets.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "shell/GameSetting.h"
#include "shell/KivoExtension.h"
#include "shell/Notice.h"
#include "shell/RedDotSystem.h"
#include "shell/Services.h"

using enum EnumTaskType;
using enum EnumTaskStatus;

// ---------------------------------------------------------------- the lists

void TaskUIPop::Initialize() {
    // List types count from 1 and toggles from 0, so Daily belongs to toggle 0 and Active to
    // toggle 4; other methods here rely on the same shift.
    for (int type = int(Daily); type <= int(Active); ++type)
        TaskTypes.at(size_t(type - 1))->onValueChanged.Add([this, type](bool isOn) {
            if (isOn) SwitchTask(EnumTaskType(type));
        });
    TaskList->DataSetEvent.Add([this](ScrollCellBase& cell, const DataSetEventArgs& e) {
        dynamic_cast<ScrollCell_Task&>(cell).SetTask(Shown().at(size_t(e.index)));
    });
    TaskList->Clicked.Add([this](ScrollCellBase&, const MyButtonEventArgs& e) { TaskRewardGet(e.index); });
    // A claim may be what another task waited for, and a new day brings its own.
    System<TaskSystem>()->ListsUpdated.Add(this, &TaskUIPop::RefreshPop);
}

TaskSystem::Tasks& TaskUIPop::Shown() const { return System<TaskSystem>()->TasksOf(m_curTaskType); }

bool TaskUIPop::CanClaim(const Tasks& tasks) {
    return std::any_of(tasks.begin(), tasks.end(),
                       [](const auto& task) { return task->Taskstatus == Complete; });
}

void TaskUIPop::SetActiveTaskSwitched() {
    auto& toggle = TaskTypes.at(size_t(Active) - 1);
    if (toggle->Interactable()) toggle->SetIsOn(true);
}

void TaskUIPop::SwitchTask(EnumTaskType type) {
    // Set first, as Shown() and the cells that RefillCells asks for go by it.
    m_curTaskType = type;
    TaskTip->SetActive(type == Daily || type == Weekly);
    TaskList->totalCount = int(Shown().size());
    TaskList->RefillCells();
    PageAllGetBtn->SetInteractable(CanClaim(Shown()));
}

void TaskUIPop::RefreshPop() {
    bool events = !System<TaskSystem>()->StageActiveTasks.empty();
    if (m_curTaskType == Active && !events) m_curTaskType = Daily;
    TaskTypes.at(size_t(Active) - 1)->SetInteractable(events);
    ActiveRunSet->SetActive(events);
    // Done without notice because SwitchTask follows anyway: the list must be filled again also
    // when the toggle was already on.
    TaskTypes.at(size_t(m_curTaskType) - 1)->SetIsOnWithoutNotify(true);
    SwitchTask(m_curTaskType);
    CheckTips();
}

// The task service lights the dots, and this puts them out.
void TaskUIPop::CheckTips() {
    using enum Enum_RedDotType;
    constexpr Enum_RedDotType kDots[] = {Task_Daily, Task_Weekly, Task_Mainline, Task_Achievement,
                                         Task_Active};
    for (size_t i = 0; i < Tips.size(); ++i) {
        bool waits = CanClaim(System<TaskSystem>()->TasksOf(EnumTaskType(i + 1)));
        Tips[i]->SetActive(waits);
        if (!waits) System<RedDotSystem>()->SetRedDot(kDots[i], false);
    }
}

// Yesterday's tasks make way for the new day's.
void TaskUIPop::CrossDayUpdate() { System<TaskSystem>()->UpdateAllTaskInfo(true); }

// ---------------------------------------------------------------- claiming

bool TaskUIPop::IsDayOver() const {
    // Compares calendar days, not hours: after a login at 23:50 the daily list is over at 00:00.
    // Mainline, achievement and event tasks never count as over here.
    if (m_curTaskType == Daily) return GameSetting::CurrentTime().Date() > User().LoginTime.Date();
    return m_curTaskType == Weekly && System<TaskSystem>()->CheckOverWeekTime();
}

bool TaskUIPop::MayClaim(const Tasks& tasks, DateTime end) {
    constexpr int kEnded = 250, kEndedText = 249, kNewDay = 262, kNewDayText = 261;
    Action0 close = [self = Ref<TaskUIPop>(this)] {
        if (self) self->Close();
    };
    std::vector<ZVItemList> rewards;
    for (const auto& task : tasks)
        for (const auto& [id, quantity] : task->Rewards) rewards.push_back({id, quantity});
    // A lack of room ends the matter here. Of the two notices below one at most appears: the first
    // needs the event list, the second the daily or weekly one.
    if (!System<ItemSystem>()->HasRoomFor(rewards, close)) return false;
    bool ended = m_curTaskType == Active && GameSetting::CurrentTime() > end;
    if (ended) ShowNotice(kEnded, kEndedText, close);
    if (IsDayOver()) ShowNotice(kNewDay, kNewDayText, close);
    return !ended && !IsDayOver();
}

// Each item once, with all of it.
static OrderedMap<int, int> RewardsOf(const TaskSystem::Tasks& tasks) {
    OrderedMap<int, int> rewards;
    // Two tasks that give 50 and 30 of one item yield a single entry of 80; places with id 0 are
    // left out.
    for (const auto& task : tasks)
        for (const auto& [id, quantity] : task->Rewards)
            if (id > 0) rewards[id] += quantity;
    return rewards;
}

static std::pair<std::vector<int>, std::vector<int>> Columns(const OrderedMap<int, int>& rewards) {
    std::pair<std::vector<int>, std::vector<int>> columns;
    for (const auto& [id, quantity] : rewards)
        columns.first.push_back(id), columns.second.push_back(quantity);
    return columns;
}

// What becomes of the answer, also when the popup has been closed meanwhile.
auto TaskUIPop::Claim(Tasks tasks) {
    // Takes the list type along as it is at sending, because the player may switch lists before
    // the answer comes. The return type is deduced, so this definition has to stay above the two
    // methods that call it.
    return [self = Ref<TaskUIPop>(this), type = m_curTaskType, tasks](int errorCode, const auto& answer) {
        if (errorCode != 0)
            return ZVDebugMsg::CustomLogWarn(Format("任務獎勵取得錯誤 錯誤碼:{0}", errorCode));
        System<ItemSystem>()->ReceiveRewards(answer->Rewards());
        // The service's lists share these objects, so the new state is there when ReSortList moves
        // the tasks down and RefreshPop redraws them.
        for (const auto& task : tasks) task->Taskstatus = RewardGet;
        System<TaskSystem>()->ReSortList(type);
        if (self) self->RefreshPop();
        auto [items, quantities] = Columns(RewardsOf(tasks));
        constexpr int kYouGot = 10008, kRewards = 10009, kConfirm = 9903;
        GameApplication::Instance()->OpenMessageGetItemScrollUIPop(items, quantities, Text(kYouGot),
                                                                   Text(kRewards), Text(kConfirm));
    };
}

void TaskUIPop::TaskRewardGet(int index) {
    if (index < 0 || index >= std::ssize(Shown())) return;
    auto task = Shown()[size_t(index)];
    if (task->Taskstatus == Complete && MayClaim({task}, task->EndTime))
        m_taskPacket.GetTaskReward(task->TaskId, int(m_curTaskType), Claim({task}));
}

void TaskUIPop::GetPageAllRewardEvent() {
    // A copy, because the filter below would otherwise throw the unfinished tasks out of the
    // service's own list.
    Tasks tasks = Shown();
    DateTime end;
    // Looks at all tasks before the filter: with ends at 10:00 and 12:00 the page can be claimed
    // until 12:00, whereas a tap goes by the task's own end.
    for (const auto& task : tasks) end = std::max(end, task->EndTime);
    std::erase_if(tasks, [](const auto& task) { return task->Taskstatus != Complete; });
    if (!tasks.empty() && MayClaim(tasks, end))
        m_taskPacket.GetPageAllReward(int(m_curTaskType), Claim(tasks));
}

// ---------------------------------------------------------------- a task in the list

void ScrollCell_Task::SetTask(std::shared_ptr<TaskData> task) {
    ThisTaskData = std::move(task);
    ShowPicture(TaskIcon, std::to_string(ThisTaskData->ConditionType) + "_TaskConditionIcon");
    SetTitle();
    SetRewards();
    const auto& [status, progress, quantity] = std::tuple(
        ThisTaskData->Taskstatus, ThisTaskData->ConditionProgress, ThisTaskData->ConditionQuantity);
    // Cells are used again for other tasks, so each part is switched both on and off. A failed
    // task shows none of the three.
    GetRewardSet->SetActive(status == Complete);
    ProgressSet->SetActive(status == Running);
    CompleteMask->SetActive(status == RewardGet);
    ProgressStr->SetText(Format("{0}/{1}", progress, quantity));
    // 3 of 5 gives 0.6. A quantity of 0 leaves the bar empty instead of dividing by zero.
    ProgressBar->SetFillAmount(quantity > 0 ? float(progress) / float(quantity) : 0);
}

void ScrollCell_Task::SetTitle() {
    constexpr int kUntil = 257;
    static constexpr const char* kTitles[] = {"TASK_TITLE_", "TASK_TITLE_", "ACHIEVEMENTTASK_TITLE_",
                                              "ACTIVETASK_TITLE_", "ACHIEVEMENTTASK_TITLE_"};
    // The id's ten thousands name the list: 30012 gives 3 and so the third prefix. Ids must lie
    // from 10000 to 59999, or the lookup leaves the table.
    int list = ThisTaskData->TaskId / 10000;
    TaskName->SetText(DataText(kTitles[list - 1], ThisTaskData->TaskId));
    bool ends = ThisTaskData->EndTime != DateTime();
    ActiveDateLine->SetActive(ends);
    if (ends)
        ActiveDateLine->SetText(
            Format(Text(kUntil), ThisTaskData->EndTime.Local().ToString("yyyy/MM/dd HH:mm")));
}

void ScrollCell_Task::SetRewards() {
    for (size_t i = 0; i < RewardIcon.size(); ++i) {
        const auto& [id, quantity] = ThisTaskData->Rewards.at(i);
        RewardIcon[i]->SetActive(id != 0);
        if (id == 0) continue;
        ShowItemIcon(RewardIcon[i], id);
        bool monster = ItemSystem::GetMonsterItemCount({id}) > 0;
        RewardCounts.at(i)->SetText(monster ? "" : KivoExtension::CountFormat(quantity));
    }
}

void ScrollCell_Task::ShowReward() {
    auto [items, quantities] = Columns(RewardsOf({ThisTaskData}));
    ItemBackpackUIPop::Open(items, quantities);
}

COMPONENTS(TaskUIPop, ScrollCell_Task)
