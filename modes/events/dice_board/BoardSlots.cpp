/*
 * Draws the isles and lap chests of the dice board and hands out a chest's reward. The page passes
 * in table rows and progress; a chest keeps its row and whether it can be claimed, so that a later
 * tap can choose between a preview and a request to the server.
 */
#include "modes/events/dice_board/BoardSlots.h"

#include "battle/flow/BattleReport.h"
#include "economy/items/MessageGetItemPop.h"
#include "modes/events/NewActivitySystem.h"

void Slot_RichManActivityIsland::SetRichManActivityIsland(const RichManMapDataModel& node, bool explored) {
    // Type 0 has no picture and leaves the slot as it was; types count from 1, so type 3 takes the
    // sprite at index 2.
    if (node.NodeType == 0) return;
    Land->SetSprite(Land_Sprites.at(size_t(node.NodeType - 1)));
    Build->SetSprite(Build_Sprites.at(size_t(node.NodeType - 1)));
    Finished->SetActive(explored);
}

// ---------------------------------------------------------------- chests

void Slot_RichManActivityChest::SetRichManActivityChest(const RichManRewardDataModel& reward,
                                                        int completedLaps, bool claimed) {
    thisModel = reward;
    bool completed = reward.Cycle <= completedLaps;
    Index->SetText(std::to_string(reward.Cycle));
    Process->SetActive(completed);
    // With 2 laps completed, the chest of lap 2 is open if claimed and claimable if not, while
    // that of lap 3 is neither.
    Show(completed && claimed, completed && !claimed);
}

void Slot_RichManActivityChest::Show(bool open, bool claimable) {
    Chest->SetSprite(open ? ChestOpen : ChestClose);
    ChestBtn->SetInteractable(!open);
    ChestVFX->SetActive(_claimable = claimable);
}

Task<> Slot_RichManActivityChest::ClickChest() {
    constexpr int kFromTheChest = 40108_text, kInTheChest = 40118, kISee = 40119;
    auto promised = Filled(thisModel.GetItemDataEnumerable());
    // The lap isn't completed yet, so the tap only lists the contents and sends nothing.
    if (!_claimable)
        co_return co_await GameApplication::Instance()->OpenMessageGetItemScrollUIPop(
            ColumnOf(promised, &RewardItem::ItemId), ColumnOf(promised, &RewardItem::ItemQuantity), "",
            Text(kInTheChest), Text(kISee));
    Answer<ZVRR_RichManGetReward> answer;
    co_await System<NewActivitySystem>()->GetRichManCycReward(thisModel.Cycle, answer.Taken());
    if (!answer.data || answer.error) co_return;
    // The slot may be gone after the request; what was received is still shown, as that needs only
    // local values.
    if (Alive()) Show(true, false);
    // Monsters and equipment may come without an item of theirs.
    auto items = answer.data->_ItemList;
    if (items.empty())
        for (const auto& item : promised) items.push_back({item.ItemId, item.ItemQuantity});
    co_await ShowReceived(items, "", kFromTheChest);
}

COMPONENTS(Slot_RichManActivityIsland, Slot_RichManActivityChest)
