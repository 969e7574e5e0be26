/*
 * Shows three boards, one at a time: the global ranking, the arena's and the grail's tasks. The
 * rows stay in their systems and the popup only remembers which board is open. Initialize connects
 * lists and toggles and draws what is already held; OnStart then fetches the data, and Refresh
 * redraws the open board after each answer. CountOf and FillCell have to read the same source for
 * a board, or rows would be asked for that aren't there.
 */
#include "social/ranking/RankBoardPop.h"

#include "framework/ui/UIManager.h"
#include "modes/arena/ArenaSystem.h"
#include "shell/Services.h"
#include "social/ranking/RankSystem.h"
#include "story/help/HelperPops.h"

void RankBoardPop::Initialize() {
    personalIcon->SetSlotAsync(User());
    // A Board is also the index into scrollLists, toggles, boards and Prepare, so these have to
    // keep the same order. Each listener captures its own board by value.
    for (Board board : {Global, Arena, Grail}) {
        scrollLists.at(board)->DataSetEvent.Add(
            [this, board](ScrollCellBase& cell, const DataSetEventArgs& e) {
                FillCell(board, cell, size_t(e.index));
            });
        ToggleGroupAddListener(std::vector{toggles.at(board)}, [this, board](ZVToggle&) { ToggleTo(board); });
    }
    ToggleTo(curBoard);
}

void RankBoardPop::OnStart() {
    MessagePopBase::OnStart();
    Load();
}

// What a board holds shows as soon as it is there; those that don't come keep what they had.
Task<> RankBoardPop::Load() {
    std::function<Task<bool>()> requests[] = {
        [] { return System<GrailSystem>()->SendGetGrailCountAsync({}); },
        [] { return System<RankSystem>()->GetRankList(1, true, {}); },
        [] { return System<ArenaSystem>()->SendArenaGetDataAsync(); },
        [] { return System<ArenaSystem>()->SendArenaRankingListAsync(); }};
    for (auto& request : requests) {
        // One request at a time. The result isn't looked at, so a failure doesn't hold up the
        // others.
        co_await request();
        // The popup may have been closed during the wait, so this comes before its members are
        // used again.
        if (!Alive()) co_return;
        Refresh();
    }
}

void RankBoardPop::OnUIFocus(bool isFocus) {
    if (isFocus) scrollLists.at(curBoard)->RefreshCells();
}

void RankBoardPop::ToggleTo(Board board) {
    curBoard = board;
    Refresh();
}

void RankBoardPop::Refresh() {
    constexpr int kAllPlayers = 641, kPersonal = 642;
    for (int board = 0; board < kBoards; ++board) boards.at(size_t(board))->SetActive(board == curBoard);
    BtnLinkHelper->SetActive(curBoard != Arena);
    auto grails = System<GrailSystem>();
    // Sorted before the list is drawn, because FillCell takes the tasks by row.
    if (curBoard == Grail) grails->UpdateGrailTasks();
    allPlayerText->SetText(Format(Text(kAllPlayers), grails->ServerCount()));
    personalText->SetText(Format(Text(kPersonal), grails->PersonalCount()));
    ShowOwnRow();
    auto& list = *scrollLists.at(curBoard);
    // Sets the new count and keeps the old one: from 0 to 50 or from 50 to 51 the list is filled
    // anew, from 50 to 50 it is only refreshed.
    int before = std::exchange(list.totalCount, CountOf(curBoard));
    // Rows that are there already stay under the finger while answers come.
    before > 0 && before == list.totalCount ? list.RefreshCells() : list.RefillCells();
    Prepare.at(curBoard)->SetActive(list.totalCount == 0);
}

// Who isn't in the ranking stands behind it.
void RankBoardPop::ShowOwnRow() {
    constexpr int kBehind = 999;
    const auto& ranks = System<RankSystem>()->RankList;
    auto own = std::ranges::find(ranks, User().Id, &ZVDailyStageList::_UserId);
    ZVDailyStageList behind;
    behind._ListId = kBehind;
    behind._UserId = User().Id;
    // One less than the player's stage, but not below zero: 25 gives 24, and both 1 and 0 give 0.
    behind._GameStage = std::max(User().GameStage() - 1, 0);
    SelfGlobalSlot->SetScrollCell(own == ranks.end() ? behind : *own);

    const auto& arena = System<ArenaSystem>()->UserArenaRankData;
    // Without arena data of the player's own the row stays hidden.
    SelfArenaRankSlot->SetActive(bool(arena));
    if (arena) SelfArenaRankSlot->SetScrollCell(*arena);
}

int RankBoardPop::CountOf(Board board) const {
    return int(board == Global  ? System<RankSystem>()->RankList.size()
               : board == Arena ? System<ArenaSystem>()->ArenaRankings.size()
                                : System<GrailSystem>()->GrailTasks().size());
}

// Each list needs cells of its board's type, since a cast to the wrong one throws, as does a row
// past the end.
void RankBoardPop::FillCell(Board board, ScrollCellBase& cell, size_t row) {
    if (board == Global)
        dynamic_cast<ScrollCell_Rank&>(cell).SetScrollCell(System<RankSystem>()->RankList.at(row));
    else if (board == Arena)
        dynamic_cast<ScrollCell_ArenaRank&>(cell).SetScrollCell(System<ArenaSystem>()->ArenaRankings.at(row));
    else
        dynamic_cast<ScrollCell_GrailCollection&>(cell).SetScrollCell(
            System<GrailSystem>()->GrailTasks().at(row));
}

// The grail has a help page of its own; the other boards share one.
void RankBoardPop::LinkHelper() { HelperPop::Open(curBoard == Grail ? GrailHelperPage : ThisHelperPage); }
void RankBoardPop::LinkRewardHelper() { HelperPop::Open(RewardHelperPage); }

COMPONENTS(RankBoardPop)
