// How the guilds stand against the week's giants, and what the ranks bring.
#pragma once

#include "economy/items/ItemWidgets.h"
#include "framework/ui/RecycleScrollRect.h"
#include "shell/MessagePops.h"
#include "social/guild/GuildSystem.h"
#include "social/guild/GuildWidgets.h"

// Declares the row for one guild's standing and the popups for the ranking and its rewards. The
// same row class draws the player's own guild and the guilds in the list. The ranking popup loads
// from OnStart and leads on to the rewards popup, which needs no such step because Initialize
// prepares all its data. Each popup keeps a vector whose positions are the row indexes.
class ScrollCell_GuildRank : public ScrollCellBase {
    PANEL(ScrollCell_GuildRank, ScrollCellBase, field(rankFrameImage), field(rankFrameText),
          field(headIconSlot), field(nameText), field(content1Text), field(content2Text),
          field(rankFrameSprites))

public:
    void SetScrollCell(const GuildDataModel& data);
    // None: the rank has no frame.
    std::shared_ptr<Sprite> GetRankFrameSprite(int ranking) const;

private:
    Ref<UIImage> rankFrameImage;
    Ref<UIText> rankFrameText, nameText, content1Text, content2Text;
    Ref<Slot_GuildHeadIcon> headIconSlot;
    // GetRankFrameSprite reaches for positions 0 to 3 with at(), so fewer than four sprites would
    // throw for some ranks.
    std::vector<std::shared_ptr<Sprite>> rankFrameSprites;  // the best last
};

class GuildRankingUIPop : public MessagePopBase {
    PANEL(GuildRankingUIPop, MessagePopBase, field(selfScrollCell), field(rankingScrollRect),
          action(OpenGuildRankingRewardListPop), action(Close))

protected:
    void Initialize() override;
    void OnStart() override { Begin(); }

private:
    Task<> Begin();
    void OnRankingScrollRectDataSet(ScrollCellBase& cell, DataSetEventArgs e);
    void OpenGuildRankingRewardListPop();

    Ref<ScrollCell_GuildRank> selfScrollCell;
    Ref<RecycleVerticalScrollRect> rankingScrollRect;
    // Only guilds with a rank, lowest number first. These are handles from GuildSystem, not copies
    // of the guild data.
    std::vector<GuildSystem::Guild> allGuildData;
};

// For each range of ranks; the player's own guild stands above.
class GuildRankingRewardsListUIPop : public MessagePopBase {
    PANEL(GuildRankingRewardsListUIPop, MessagePopBase, field(selfScrollCell), field(rewardsScrollRect),
          action(ShowOwnReward), action(Close))

protected:
    void Initialize() override;

private:
    void ShowOwnReward();
    void OnRewardsScrollRectDataSet(ScrollCellBase& cell, DataSetEventArgs e);
    void OnRewardsScrollRectClicked(ScrollCellBase& cell, MyButtonEventArgs e);

    Ref<ScrollCell_Reward> selfScrollCell;
    Ref<RecycleVerticalScrollRect> rewardsScrollRect;
    // Filled once in Initialize; ShowOwnReward depends on it.
    std::optional<GuildRewardDataModel> ownReward;  // none without a rank
    RowsOf<GuildRewardDataModel> allRewardData;
};
