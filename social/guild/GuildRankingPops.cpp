/*
 * Shows the week's guild ranking and the rewards for its ranks. The ranking popup first draws the
 * player's guild from data already held, then waits for the list, keeps the ranked guilds in order
 * and lets the scroll rect ask for rows by index. The rewards popup works from table rows and the
 * held guild data, so it fills itself completely in Initialize. In both, the vector must be sorted
 * and totalCount set before RefillCells.
 */
#include "social/guild/GuildRankingPops.h"

#include "framework/ui/UIManager.h"

static GuildSystem& Guilds() { return *System<GuildSystem>(); }

// ---------------------------------------------------------------- a guild

void ScrollCell_GuildRank::SetScrollCell(const GuildDataModel& data) {
    constexpr int kBeaten = 1782, kLifeLeft = 1783;
    auto frame = GetRankFrameSprite(data.WeekRanking);
    // Switched both ways, because a row that had a frame may next be given a guild without one.
    rankFrameImage->SetActive(bool(frame));
    if (frame) rankFrameImage->SetSprite(frame);
    rankFrameText->SetText(data.WeekRanking < 1 ? "-" : std::to_string(data.WeekRanking));
    headIconSlot->SetSlot(data, false);
    nameText->SetText(PlainText(data.Name));
    content1Text->SetText(Format("{0}{1}", Text(kBeaten), data.ClearedGuildStageCount));
    // P2 writes a fraction as a percentage with two decimals: 0.4567 becomes 45.67 percent.
    content2Text->SetText(Format("{0}{1:P2}", Text(kLifeLeft), data.GuildStageHPRate));
}

std::shared_ptr<Sprite> ScrollCell_GuildRank::GetRankFrameSprite(int ranking) const {
    static constexpr int kLastOf[] = {30, 15, 3, 1};  // by frame
    // Goes from the narrowest bound to the widest, since rank 1 would also pass the test for 30.
    // Rank 1 gets frame 3, rank 2 fails against 1 and gets frame 2, rank 10 gets frame 1, rank 16
    // gets frame 0, and rank 31 gets none. A rank of 0 or less skips the loop.
    for (size_t frame = std::size(kLastOf); ranking > 0 && frame-- > 0;)
        if (ranking <= kLastOf[frame]) return rankFrameSprites.at(frame);
    return nullptr;
}

// ---------------------------------------------------------------- all guilds

void GuildRankingUIPop::Initialize() {
    rankingScrollRect->DataSetEvent.Add(this, &GuildRankingUIPop::OnRankingScrollRectDataSet);
    if (auto own = Guilds().TryGetSelfGuildData()) selfScrollCell->SetScrollCell(*own);
}

Task<> GuildRankingUIPop::Begin() {
    bool arrived = co_await Guilds().GetGuildRankingListAsync();
    // The popup may have been closed during the request, so this comes before any member is
    // touched.
    if (!Alive()) co_return;
    // Looked up after the wait, as the request may have changed the standing and the player may no
    // longer have a guild.
    auto own = Guilds().TryGetSelfGuildData();
    if (!arrived || !own) co_return CloseThen({});
    selfScrollCell->SetScrollCell(*own);
    allGuildData.clear();
    // Unranked guilds have to go: a rank of 0 would sort ahead of the first.
    for (const auto& [id, guild] : Guilds().AllGuildDataByGuildId)
        if (guild->WeekRanking > 0) allGuildData.push_back(guild);
    std::ranges::stable_sort(allGuildData, {}, &GuildDataModel::WeekRanking);
    rankingScrollRect->totalCount = int(allGuildData.size());
    rankingScrollRect->RefillCells();
}

void GuildRankingUIPop::OnRankingScrollRectDataSet(ScrollCellBase& cell, DataSetEventArgs e) {
    if (e.index >= 0 && size_t(e.index) < allGuildData.size())
        dynamic_cast<ScrollCell_GuildRank&>(cell).SetScrollCell(*allGuildData[size_t(e.index)]);
}

void GuildRankingUIPop::OpenGuildRankingRewardListPop() {
    UIManager::Instance()->OpenPopAsync<GuildRankingRewardsListUIPop>();
}

// ---------------------------------------------------------------- rewards

void GuildRankingRewardsListUIPop::Initialize() {
    rewardsScrollRect->DataSetEvent.Add(this, &GuildRankingRewardsListUIPop::OnRewardsScrollRectDataSet);
    rewardsScrollRect->Clicked.Add(this, &GuildRankingRewardsListUIPop::OnRewardsScrollRectClicked);
    auto own = Guilds().TryGetSelfGuildData();
    auto schedule = SelectGuildSchedule(User().GuildBattleId);
    // Without a schedule the reward id is 0, and without a guild the rank is 0.
    int rewardId = schedule ? schedule->RewardId : 0, ranking = own ? own->WeekRanking : 0;
    // Rows found for a rank of 0 are dropped, so ownReward stays empty for an unranked guild.
    if (auto rows = SelectGuildSendRewardWeekly(rewardId, ranking); !rows.empty() && ranking > 0)
        ownReward = rows.front();
    // An empty model still fills the row when there is no reward.
    selfScrollCell->SetScrollCell(ownReward.value_or(GuildRewardDataModel()));
    for (const auto& row : SelectGuildSendReward(rewardId))
        if (row.SendType == int(GuildSendType::WeekRanking)) allRewardData.push_back(row);
    std::ranges::stable_sort(allRewardData, {}, &GuildRewardDataModel::StartListId);
    rewardsScrollRect->totalCount = int(allRewardData.size());
    rewardsScrollRect->RefillCells();
}

static void ShowReward(ScrollCellBase& cell, const GuildRewardDataModel& reward) {
    dynamic_cast<ScrollCell_Reward&>(cell).ShowReward(reward.GetRewardItemIds(),
                                                      reward.GetRewardQuantities());
}

void GuildRankingRewardsListUIPop::ShowOwnReward() {
    // Without a reward of its own, the player's row does nothing when pressed.
    if (ownReward) ShowReward(*selfScrollCell, *ownReward);
}

void GuildRankingRewardsListUIPop::OnRewardsScrollRectDataSet(ScrollCellBase& cell, DataSetEventArgs e) {
    if (e.index >= 0) dynamic_cast<ScrollCell_Reward&>(cell).SetScrollCell(allRewardData.at(size_t(e.index)));
}

void GuildRankingRewardsListUIPop::OnRewardsScrollRectClicked(ScrollCellBase& cell, MyButtonEventArgs e) {
    if (e.index >= 0) ShowReward(cell, allRewardData.at(size_t(e.index)));
}

COMPONENTS(ScrollCell_GuildRank, GuildRankingUIPop, GuildRankingRewardsListUIPop)
