/*
 * Shows stage point rewards page by page and sends the claims for them. SocialSystem holds the
 * rewards, their states and the total; the pop keeps page numbers of its own and reads the rest
 * anew at each fill. OnStart draws what is at hand and then asks for a new list, and
 * StagePointRewardsUpdated leads back to UpdatePop, which redraws toggles, chests and rows. A
 * claim first checks for room in ItemSystem, and its answer decides what is shown as received.
 */
#include "social/friends/StagePointRewardPop.h"

#include "economy/ItemSystem.h"
#include "economy/items/ItemPops.h"
#include "economy/items/MessageGetItemPop.h"
#include "engine/core/Format.h"
#include "shell/Notice.h"

static constexpr int kYouGotText = 10008, kRewards = 10009;
using State = StagePointRewardData::State;

static Ref<SocialSystem> Social() { return System<SocialSystem>(); }
static Ref<ItemSystem> Items() { return System<ItemSystem>(); }

static std::vector<ZVItemList> RewardsOf(const StagePointRewardData& data) {
    std::vector<ZVItemList> rewards;
    // A place whose id is not above 0 is empty and is dropped: the ids 5, 0, 7 give two rewards,
    // and the last one moves up.
    for (const auto& [id, quantity] : data.GetItemIdAndQuantitys())
        if (id > 0) rewards.push_back({id, quantity});
    return rewards;
}

// ---------------------------------------------------------------- a reward

void ScrollCell_StagePointReward::SetStagePointRewardData(const StagePointRewardData& data, int stageCount) {
    ThisData = data;
    ConditionPoint->SetText(std::to_string(data.StagePoint));
    auto rewards = RewardsOf(data);
    // The list reuses its cells, so places past the last reward have to be hidden again, not just
    // the others shown.
    for (size_t i = 0; i < Rewards.size(); ++i) {
        Rewards[i]->SetActive(i < rewards.size());
        if (i < rewards.size()) Rewards[i]->SetItem(rewards[i]._ItemId, rewards[i]._Quantity);
    }
    ProgressSet->SetActive(data.RewardState == State::Locked);
    ProcessText->SetText(Format("{0}/{1}", stageCount, data.StagePoint));
    // The floor of 1 keeps a reward at 0 points from dividing by zero. 30 of 40 points fill 0.75.
    Process->SetFillAmount(float(stageCount) / float(std::max(data.StagePoint, 1)));
    btnGet->SetActive(data.RewardState == State::Reached);
    FinishMask->SetActive(data.RewardState == State::Claimed);
}

void ScrollCell_StagePointReward::GetReward() {
    if (!Items()->HasRoomFor(RewardsOf(ThisData))) return;
    // StagePoint is the key of the reward. The callback captures nothing of the cell, which may
    // hold another reward by the time the answer comes.
    Social()->GetStagePointReward(ThisData.StagePoint, [](int, const auto& answer) {
        ShowReceived(answer->_DataList, Text(kYouGotText), kRewards);
    });
}

void ScrollCell_StagePointReward::ShowReward() {
    auto rewards = RewardsOf(ThisData);
    ItemBackpackUIPop::Open(ColumnOf(rewards, &ZVItemList::_ItemId),
                            ColumnOf(rewards, &ZVItemList::_Quantity));
}

// ---------------------------------------------------------------- the list

void StagePointRewardPop::Initialize() {
    for (size_t page = 0; page < PageToggles.size(); ++page)
        PageToggles[page]->onValueChanged.Add([this, page](bool isOn) {
            // The toggle that goes off reports as well; only the one that goes on chooses the
            // page.
            if (!isOn) return;
            selPageIndex = int(page);
            SetContentSlots();
        });
    SlotList->DataSetEvent.Add(this, &StagePointRewardPop::DataSetSlot);
    Social()->StagePointRewardsUpdated.Add(this, &StagePointRewardPop::UpdatePop);
}

void StagePointRewardPop::OnStart() {
    // Both start out equal, so that UpdatePop takes the player to be on the open page and moves on
    // with it.
    selPageIndex = _openPage = Social()->OpenPageIndex;
    UpdatePop();
    Social()->UpdateStagePointRewardList({}, true);
}

// A group that has just been emptied gives way to the next; whoever looks at an earlier one stays there.
void StagePointRewardPop::UpdatePop() {
    // With page 1 open and shown, a list that opens page 2 moves the pop to 2; with page 0 shown
    // it stays at 0.
    int before = std::exchange(_openPage, Social()->OpenPageIndex);
    if (selPageIndex == before) selPageIndex = _openPage;
    SumPoint->SetText(std::to_string(Social()->TotalStagePoints));
    SetGroupTgWork();
    SetContentSlots();
}

void StagePointRewardPop::SetGroupTgWork() {
    for (int page = 0; page < std::ssize(PageToggles); ++page) {
        auto& toggle = PageToggles[size_t(page)];
        auto rewards = Social()->Page(page);
        // This holds for a page without rewards too, but the toggle of such a page is hidden.
        bool emptied =
            std::ranges::all_of(rewards, [](auto& reward) { return reward.RewardState == State::Claimed; });
        toggle->SetActive(!rewards.empty());
        toggle->SetInteractable(page <= _openPage);
        GroupChest.at(size_t(page))->SetSprite(emptied ? ChestOpen : ChestClose);
    }
    // Without notice, as the listener would fill the rows, which UpdatePop does next anyway.
    PageToggles.at(size_t(selPageIndex))->SetIsOnWithoutNotify(true);
}

void StagePointRewardPop::SetContentSlots() {
    auto rewards = Social()->Page(selPageIndex);
    // _filledPage starts at -1, so the first fill takes the RefillCells branch, as does each
    // change of page.
    if (std::exchange(_filledPage, selPageIndex) == selPageIndex) {
        SlotList->ShowRows(int(rewards.size()));
    } else {
        SlotList->totalCount = int(rewards.size());
        SlotList->RefillCells();
    }
    AllGetBtn->SetInteractable(
        std::ranges::any_of(rewards, [](auto& reward) { return reward.RewardState == State::Reached; }));
}

void StagePointRewardPop::DataSetSlot(ScrollCellBase& cell, DataSetEventArgs e) {
    // The index counts within the page: row 3 of page 2 is entry 53 of the whole list.
    dynamic_cast<ScrollCell_StagePointReward&>(cell).SetStagePointRewardData(
        Social()->Page(selPageIndex)[size_t(e.index)], Social()->TotalStagePoints);
}

void StagePointRewardPop::GroupAllGetStageReward() {
    std::vector<ZVItemList> rewards;
    for (const auto& reward : Social()->Page(selPageIndex))
        if (reward.RewardState == State::Reached)
            std::ranges::copy(RewardsOf(reward), std::back_inserter(rewards));
    // There must be room for everything reached on the page together, or no request goes out.
    if (!Items()->HasRoomFor(rewards)) return;
    Social()->GetAllStagePointReward(selPageIndex, [](int, const auto& answer) {
        constexpr int kTitle = 2308, kNothing = 2306;
        if (answer->_DataList.empty()) return void(ShowNotice(kTitle, kNothing));
        ShowReceived(answer->_DataList, Text(kYouGotText), kRewards);
    });
}

COMPONENTS(ScrollCell_StagePointReward, StagePointRewardPop)
