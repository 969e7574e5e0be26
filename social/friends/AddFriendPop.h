// Finds players by their number, recommends some, and asks them to become friends.
#pragma once

#include "engine/ui/UIInput.h"
#include "shell/MessagePops.h"
#include "social/friends/FriendCells.h"

// Joins two ways to find a player, the search field and the recommended slots, whose cells share
// one click handler. FindPlayer shows the search result and holds no player until a search has
// found one.
class AddFriendPop : public MessagePopBase {
    PANEL(AddFriendPop, MessagePopBase, field(ID), field(PlayerID), field(SearchResult), field(NoFindStr),
          field(FindPlayer), field(RecommandSlots), field(btnAllApply), action(SearchPlayer),
          action(AllSendFriendApply), action(RefreshList), action(Close))

protected:
    void OnStart() override;

private:
    void SetPopView();
    void ShowFound(const std::shared_ptr<FriendData>& found);
    void AddFriendRequest(ScrollCellBase& cell, MyButtonEventArgs e);
    void Asked(int64_t player);
    void SearchPlayer();
    void AllSendFriendApply();
    // Starts the task without waiting; the slots change when it has succeeded.
    void RefreshList() { RefreshStrangers(); }
    Task<> RefreshStrangers();

    Ref<UIText> ID;
    Ref<UIInput> PlayerID;
    Ref<SceneObject> SearchResult, NoFindStr;
    Ref<ScrollCell_Friend> FindPlayer;
    std::vector<Ref<ScrollCell_Friend>> RecommandSlots;
    Ref<UIButton> btnAllApply;
};
