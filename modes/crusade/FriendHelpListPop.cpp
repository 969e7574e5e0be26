/*
 * Lets the player choose up to two friends for a crusade stage and starts the battle with them.
 * Open fetches who can help and then passes the stage id to the popup as a message; OnStart builds
 * the sorted list once and lets the scroll list ask for its rows. Clicks change only
 * SelFriendIDList, from which the marks, the points and the battle are taken.
 */
#include "modes/crusade/FriendHelpListPop.h"

#include "framework/ui/UIManager.h"
#include "modes/crusade/CursadeSystem.h"
#include "shell/Services.h"
#include "social/friends/SocialSystem.h"

// Who may help changes with each battle, half day and new friend.
Task<> FriendHelpListPop::Open(int stageId) {
    // If the fetch fails, no popup opens.
    if (co_await System<CursadeSystem>()->GetCanHelpFriendList(true))
        co_await OpenWith<FriendHelpListPop>({"Set_StageId", stageId});
}

void FriendHelpListPop::ReceiveMessage(const ValueList& parameters) {
    auto* tag = parameters.at(0).Try<std::string>();
    if (tag && *tag == "Set_StageId") StageId = parameters.at(1).As<int>();
}

void FriendHelpListPop::OnStart() {
    // Handlers and count come before RefillCells, which needs them to fill the rows.
    HelpFriendList->DataSetEvent.Add(this, &FriendHelpListPop::FriendDataSetSlot);
    HelpFriendList->Clicked.Add(this, &FriendHelpListPop::FriendSelClick);
    BuildSelectList();
    HelpFriendList->totalCount = int(CanHelpFriendList.size());
    HelpFriendList->RefillCells();
    Non_Friends->SetActive(CanHelpFriendList.empty());
    ShowPoints();
}

// The strongest first; among equals who has been away longest.
void FriendHelpListPop::BuildSelectList() {
    const auto& able = System<CursadeSystem>()->CanHelpFriendIDList;
    // A friend needs both: monsters to lend, and a place in the server's list.
    for (const auto& other : System<SocialSystem>()->MyFriendList)
        if (!other->SupportMonsters.empty() && std::ranges::count(able, other->UserId))
            CanHelpFriendList.push_back(other);
    std::ranges::stable_sort(CanHelpFriendList, {},
                             [](auto& other) { return std::pair(-other->AvgLevel, other->TimeTicks); });
}

void FriendHelpListPop::FriendDataSetSlot(ScrollCellBase& cell, DataSetEventArgs e) {
    const auto& other = CanHelpFriendList.at(size_t(e.index));
    auto& row = dynamic_cast<ScrollCell_Friend&>(cell);
    row.SetFriendData(other, Enum_FriendMode::FriendHelp);
    // Taken from the selection each time, so a row that is filled again gets the right mark.
    row.SetSelectMask(std::ranges::count(SelFriendIDList, other) > 0);
}

void FriendHelpListPop::FriendSelClick(ScrollCellBase& cell, MyButtonEventArgs e) {
    constexpr size_t kMost = 2;
    const auto& other = CanHelpFriendList.at(size_t(e.index));
    // The erase is also the test: 1 removed means the friend was chosen and now leaves, 0 means he
    // joins.
    bool joins = std::erase(SelFriendIDList, other) == 0;
    // A third choice is refused before anything has changed.
    if (joins && SelFriendIDList.size() >= kMost) return;
    if (joins) SelFriendIDList.push_back(other);
    dynamic_cast<ScrollCell_Friend&>(cell).SetSelectMask(joins);
    ShowPoints();
}

void FriendHelpListPop::ShowPoints() {
    constexpr int kTeaLeaves = 588;
    FriendPointCost->SetText(Text(kTeaLeaves) +
                             std::to_string(CursadeSystem::kPointsAFriend * int(SelFriendIDList.size())));
}

void FriendHelpListPop::StartCursade() {
    // Helpers go in the order of the clicks; with none chosen the battle starts alone.
    System<CursadeSystem>()->StartCursadeBattle(StageId, Enum_CursadeType::Friend, SelFriendIDList);
}

COMPONENTS(FriendHelpListPop)
