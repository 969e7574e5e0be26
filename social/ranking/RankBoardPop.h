// Who has come furthest, who is the best in the arena, and what all have put into the giant's tea cup.
#pragma once

#include "framework/ui/AudioControls.h"
#include "framework/ui/RecycleScrollRect.h"
#include "modes/arena/ArenaCells.h"
#include "shell/MessagePops.h"
#include "social/ranking/RankCells.h"
#include "story/help/HelperAsset.h"

class RankBoardPop : public MessagePopBase {
    PANEL(RankBoardPop, MessagePopBase, field(toggles), field(boards), field(scrollLists), field(Prepare),
          field(ThisHelperPage), field(GrailHelperPage), field(RewardHelperPage), field(BtnLinkHelper),
          field(SelfGlobalSlot), field(SelfArenaRankSlot), field(allPlayerText), field(personalText),
          field(personalIcon), action(LinkHelper), action(LinkRewardHelper), action(Close))

public:
    // A reward may have been claimed.
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;
    void OnStart() override;

private:
    enum Board { Global, Arena, Grail, kBoards };
    Task<> Load();
    void ToggleTo(Board board);
    void Refresh();
    int CountOf(Board board) const;
    void FillCell(Board board, ScrollCellBase& cell, size_t row);
    void ShowOwnRow();
    void LinkHelper();
    void LinkRewardHelper();

    // In the order of the boards.
    std::vector<Ref<ZVAudioToggle>> toggles;
    std::vector<Ref<SceneObject>> boards, Prepare;  // the latter say that a list is empty
    std::vector<Ref<RecycleVerticalScrollRect>> scrollLists;
    std::shared_ptr<HelperAsset> ThisHelperPage, GrailHelperPage;  // of the first and the last board
    std::shared_ptr<HelperAsset> RewardHelperPage;                 // what ranks bring
    Ref<SceneObject> BtnLinkHelper;
    Ref<ScrollCell_Rank> SelfGlobalSlot;
    Ref<ScrollCell_ArenaRank> SelfArenaRankSlot;
    Ref<UIText> allPlayerText, personalText;
    Board curBoard = Grail;
    Ref<Slot_HeadIcon> personalIcon;
};
