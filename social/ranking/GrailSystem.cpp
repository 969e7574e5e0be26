/*
 * Keeps the grail's counts and tasks and claims their rewards. The counts decide which tasks can
 * be claimed and the history which ones have been; a successful claim updates both its task and
 * the history and hands over the items. Every such answer ends in CheckReddot, so the order in
 * which they come doesn't matter. Sorting is separate: RankBoardPop asks for it before it shows
 * the tasks.
 */
#include "social/ranking/GrailSystem.h"

#include "economy/ItemSystem.h"
#include "framework/ZVDebugMsg.h"
#include "shell/RedDotSystem.h"

std::vector<LoginLoad> GrailSystem::LoginLoads() {
    // The red dot needs both answers, so both are fetched at login.
    return {{34, 1, [this] { return SendGetGrailCountAsync({}); }},
            {35, 1, [this] { return SendGetGrailHistoryAsync({}); }}};
}

void GrailSystem::Initialize() {
    // The tasks have to exist before an answer comes, since answers only mark those in the list.
    // They are shared, so sorting moves pointers and not the tasks themselves.
    for (const auto& row : SelectAllGrailTasks())
        grailTasks.push_back(std::make_shared<GrailTaskDataModel>(row));
}

using Purpose = ItemPacket::NetSysEvt;

Task<bool> GrailSystem::SendGetGrailCountAsync(PacketCallback<ZVRR_GetGrailCount> callback) {
    return m_ItemPacket.GetGrailCountAsync(
        Receive<ZVRR_GetGrailCount>([this](const auto& answer) { SetCounts(answer); }, std::move(callback),
                                    PacketError(Purpose::GET_GRAIL_COUNT)));
}
Task<bool> GrailSystem::SendGetGrailHistoryAsync(PacketCallback<ZVRR_GetGrailHistory> callback) {
    return m_ItemPacket.GetGrailHistoryAsync(
        Receive<ZVRR_GetGrailHistory>([this](const auto& answer) { SetHistory(answer); }, std::move(callback),
                                      PacketError(Purpose::GET_GRAIL_HISTORY)));
}

Task<bool> GrailSystem::SendGetGrailRewardAsync(int rewardId) {
    auto apply = [this, rewardId](const ZVRR_GetGrailReward& answer) {
        rewardHistory.push_back(rewardId);
        for (auto& task : grailTasks)
            if (task->RewardId == rewardId) task->Rewarded = true;
        System<ItemSystem>()->ReceiveRewards(answer.Rewards());
        CheckReddot();
    };
    return m_ItemPacket.GetGrailRewardAsync(
        rewardId, Receive<ZVRR_GetGrailReward>(apply, {}, PacketError(Purpose::GET_GRAIL_REWARD)));
}

void GrailSystem::UpdateGrailTasks() {
    std::ranges::stable_sort(grailTasks, {}, [](const GrailTask& task) {
        // False sorts before true: if task 1 is claimed, 2 isn't reached and 3 can be claimed, the
        // order is 3, 2, 1.
        return std::tuple(task->Rewarded, !task->CanReward, task->RewardId);
    });
}

void GrailSystem::SetCounts(const ZVRR_GetGrailCount& answer) {
    serverCount = answer._ServerCount;
    personalCount = answer._PersonalCount;
    // CanReward stays true after a claim, which is why the red dot looks at Rewarded too.
    for (auto& task : grailTasks) task->CanReward = task->Condition.IsMet(serverCount, personalCount);
    CheckReddot();
}

// The answer names all of them.
void GrailSystem::SetHistory(const ZVRR_GetGrailHistory& answer) {
    auto claimed = [this](int id) {
        return std::find(rewardHistory.begin(), rewardHistory.end(), id) != rewardHistory.end();
    };
    rewardHistory.clear();
    // The check runs against the list as it grows, so 4, 7, 4 is kept as 4, 7.
    for (int id : answer._DataList)
        if (!claimed(id)) rewardHistory.push_back(id);
    // Sets the flag both ways, so a task that the answer leaves out counts as unclaimed again.
    for (auto& task : grailTasks) task->Rewarded = claimed(task->RewardId);
    CheckReddot();
}

void GrailSystem::CheckReddot() {
    bool claimable = std::any_of(grailTasks.begin(), grailTasks.end(),
                                 [](auto& task) { return task->CanReward && !task->Rewarded; });
    System<RedDotSystem>()->SetRedDot(Enum_RedDotType::RankBoard_Main, claimable);
}
