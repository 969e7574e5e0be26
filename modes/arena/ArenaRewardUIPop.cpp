/*
 * Shows the arena's rewards, daily or for the season, with the player's own above the choice of
 * rows. SetArenaData loads the rows once on start, and SwitchReward filters them into `_shown`,
 * which feeds the list, the clicks and the search for the player's own row. Cells find their row
 * by index, so `_shown` and the list's count must always change together.
 */
#include "modes/arena/ArenaRewardUIPop.h"

#include "battle/flow/BattleReport.h"
#include "engine/core/Format.h"
#include "modes/arena/ArenaSystem.h"
#include "shell/GameSetting.h"

// Compared with the type in the reward rows, so the values must match the table.
enum RewardType { kDaily = 1, kSeason };

void ArenaRewardUIPop::Initialize() {
    _scrollCellRewad->DataSetEvent.Add(this, &ArenaRewardUIPop::FillCell);
    _scrollCellRewad->Clicked.Add(this, &ArenaRewardUIPop::OnClicked);
    // Both toggles share one handler, which reads their state itself and so ignores the argument.
    ToggleGroupAddListener(std::vector{_toggleDailyReward, _toggleSeasonReward},
                           [this](ZVToggle&) { SwitchReward(); });
}

void ArenaRewardUIPop::OnStart() {
    MessagePopBase::OnStart();
    SetArenaData();
}

// The schedule may have nothing for now, and a season may give nothing. It ends with the week, however long
// the schedule lets it go on.
void ArenaRewardUIPop::SetArenaData() {
    constexpr int kSeasonText = 634, kDays = 7;
    constexpr const char* kDay = "MM/dd";
    auto seasons = SelectArenaSchedule(GameSetting::CurrentTime());
    if (!seasons.empty()) {
        _arenaRewards = SelectArenaReward(seasons.front().ArenaId);
        // The last day shown is the one before SeasonEnd, and the first lies seven days before it;
        // the schedule can narrow both. With SeasonEnd on the 15th that is the 8th to the 14th, or
        // the 10th to the 14th if the schedule starts on the 10th.
        DateTime end = std::min(ArenaSystem::SeasonEnd() - TimeSpan::FromDays(1), seasons.front().EndTime);
        DateTime start =
            std::max(ArenaSystem::SeasonEnd() - TimeSpan::FromDays(kDays), seasons.front().StartTime);
        _textSeasonTime->SetText(
            Format("{0}{1}~{2}", Text(kSeasonText), start.ToString(kDay), end.ToString(kDay)));
    }
    // Runs without a schedule too, so that the list is then refilled with no rows.
    SwitchReward();
}

void ArenaRewardUIPop::SwitchReward() {
    int type = _toggleSeasonReward->IsOn() ? kSeason : kDaily;
    // Filters a copy, because `_arenaRewards` must keep both types for the next switch.
    _shown = _arenaRewards;
    std::erase_if(_shown, [type](auto& row) { return row.RewardType != type; });
    // The rows and their count must be in place before RefillCells, as FillCell looks them up by
    // index.
    _scrollCellRewad->totalCount = int(_shown.size());
    _scrollCellRewad->RefillCells();
    SetUserReward();
}

static void ShowReward(ScrollCell_Reward& cell, const ArenaRewardDataModel& row) {
    cell.SetRewardRank(row.StartListId, row.EndListId);
    auto items = Filled(row.GetItemIdAndQuantitys());
    const auto& slots = cell.SlotItemReward();
    for (size_t i = 0; i < slots.size(); ++i) {
        // Slots beyond the items are hidden, so a cell that is filled again keeps nothing from its
        // former row. Two items in three slots leave the third hidden.
        slots[i]->SetActive(i < items.size());
        if (i < items.size()) slots[i]->SetItem(items[i].ItemId, items[i].ItemQuantity);
    }
}

void ArenaRewardUIPop::SetUserReward() {
    const auto& player = System<ArenaSystem>()->UserArenaRankData;
    // Place 0 stands for no rank and matches no range that begins at 1 or higher.
    int place = player && player->IsRanked() ? player->m_Ranking : 0;
    // Both ends belong to the range: in 4 to 10, place 10 matches and 11 does not. The first match
    // is taken.
    auto row = std::ranges::find_if(
        _shown, [place](auto& other) { return other.StartListId <= place && place <= other.EndListId; });
    // Kept as a copy, so it doesn't depend on `_shown`, which the next switch replaces.
    _ownReward = row == _shown.end() ? std::nullopt : std::optional(*row);
    _slotUserReward->SetActive(_ownReward.has_value());
    if (_ownReward) ShowReward(*_slotUserReward, *_ownReward);
}

void ArenaRewardUIPop::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    // A cell of another type or an index outside `_shown` throws here instead of showing a wrong
    // row.
    ShowReward(dynamic_cast<ScrollCell_Reward&>(cell), _shown.at(size_t(e.index)));
}

static void TellItems(ScrollCellBase& cell, const ArenaRewardDataModel& row) {
    auto items = Filled(row.GetItemIdAndQuantitys());
    // Both lists come from the same items in the same order, so each id keeps its quantity.
    dynamic_cast<ScrollCell_Reward&>(cell).ShowReward(ColumnOf(items, &RewardItem::ItemId),
                                                      ColumnOf(items, &RewardItem::ItemQuantity));
}
void ArenaRewardUIPop::OnClicked(ScrollCellBase& cell, MyButtonEventArgs e) {
    TellItems(cell, _shown.at(size_t(e.index)));
}
void ArenaRewardUIPop::ShowOwnReward() {
    // Without a row of their own the player has nothing to be told.
    if (_ownReward) TellItems(*_slotUserReward, *_ownReward);
}

COMPONENTS(ArenaRewardUIPop)
