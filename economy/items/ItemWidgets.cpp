/*
 * Draws items, currencies, rewards and rows of ranked rewards into small reusable widgets. Icons
 * go through ItemIconKey, which turns an item id into the key of a picture. The setters overwrite
 * what an earlier use left, because list rows and slots are filled repeatedly. Slot_Currency also
 * watches the player's count by itself on every update, while the others stay as they were set.
 */
#include "economy/items/ItemWidgets.h"

#include "data/MonsterKeys.h"
#include "data/tables/Guilds.h"
#include "data/tables/Items.h"
#include "economy/ItemSystem.h"
#include "economy/items/ItemPops.h"
#include "framework/ui/UIManager.h"
#include "shell/KivoExtension.h"

// ---------------------------------------------------------------- an item

std::string ItemIconKey(int itemId) {
    // An id without an item row, or whose item has no monster, gets a key made from the number: 12
    // gives "12_ItemIcon".
    auto item = SelectItem(itemId);
    return item && item->MonsterId ? MonsterIconKey(item->MonsterId, item->OccupationId)
                                   : std::to_string(itemId) + "_ItemIcon";
}

void Slot_Item::Frame(const std::shared_ptr<Sprite>& frame, const Color& color) {
    ItemFrame->SetSprite(frame);
    ItemFrame->SetColor(color);
    ItemCount->SetColor(color);
}

void Slot_Item::SetItem(int ItemID, int Count, bool IsColor, bool isBonus, float alpha) {
    ShowItemIcon(ItemIcon, ItemID);
    ItemCount->SetText(KivoExtension::CountFormat(Count));
    // The plain colour is set as well, so that a slot used before loses its highlight.
    Frame(isBonus ? _spriteBonusFrame : _spriteGeneralFrame, IsColor ? FrameColor : Color());
    ItemIcon->SetAlpha(alpha);
    ItemFrame->SetAlpha(alpha);
    ItemCount->SetAlpha(alpha);
}

void Slot_Item::SetSlot(const RewardItem& data) {
    ShowItemIcon(ItemIcon, data.ItemId);
    ItemCount->SetText(std::to_string(data.ItemQuantity));
    Frame(_spriteGeneralFrame, Color());
}

// ---------------------------------------------------------------- a currency

void Slot_Currency::SetCurrencySlot(int ItemID, bool bShowLink) {
    // Has to be set before UpdateCount, which looks the count up by it.
    thisItemID = ItemID;
    ShowItemIcon(CostItem, ItemID);
    UpdateCount();
    Link->SetActive(bShowLink);
}

void Slot_Currency::UpdateCount() {
    // The exact count is kept, since the shortened text could look the same after a small change.
    _shown = System<ItemSystem>()->GetOwnItemCount(thisItemID);
    CostCount->SetText(KivoExtension::CountFormat(_shown));
}

// Many things change what a player has, also while other panels lie over this one.
void Slot_Currency::OnUpdate() {
    // Id 0 is a slot that was not set yet. The text is written only when the number differs.
    if (thisItemID && System<ItemSystem>()->GetOwnItemCount(thisItemID) != _shown) UpdateCount();
}

void Slot_Currency::LinkEvent() {
    if (thisItemID == kDiamondBalls) UIManager::Instance()->OpenPanelAsync("Pop_TradeStore");
}

// ---------------------------------------------------------------- a reward

void Slot_RewardItem::Set(const RewardItem& reward, bool canReward) {
    ShowItemIcon(icon, reward.ItemId);
    count->SetText(std::to_string(reward.ItemQuantity));
    highlight->SetActive(canReward);
    mask->SetActive(!canReward);
}

void Slot_RewardItem::SetSlot(const RewardItem& reward, bool canReward) { Set(reward, canReward); }

void Slot_RewardItem::SetSlot(const RewardItem& rewardPreview, DispatchType dispatchType) {
    // Comes first because it switches the highlight on; the lines below only choose its sprite.
    Set(rewardPreview, true);
    // Bound by position: the names follow the order of the fields in DispatchSetting, and
    // reordering those would swap the frames without an error.
    const auto& [small, medium, large] = dispatchSetting;
    highlight->SetSprite(dispatchType == Small    ? small
                         : dispatchType == Medium ? medium
                         : dispatchType == Large  ? large
                                                  : nullptr);
}

// ---------------------------------------------------------------- rewards by rank

static std::string Range(int from, int to) {
    // 3 to 3 gives "3", 4 to 10 gives "4~10".
    return from == to ? std::to_string(from) : std::to_string(from) + "~" + std::to_string(to);
}

void ScrollCell_Reward::SetRewardRank(int starRank, int endRank) {
    constexpr int kLastTold = 1000;
    // 1001 to 2000 gives "1000+", but 1000 to 2000 is written out, and so is a single rank such as
    // 1500.
    bool beyond = starRank > kLastTold && starRank != endRank;
    _textRangge->SetText(beyond ? "1000+" : Range(starRank, endRank));
}

void ScrollCell_Reward::SetScrollCell(const GuildRewardDataModel& data) {
    constexpr int kLastTold = 500;
    // Here the limit itself is included: 500 to 900 gives "500+", 499 to 900 is written out.
    bool beyond = data.StartListId >= kLastTold && data.StartListId != data.EndListId;
    _textRangge->SetText(data.StartListId < 1 ? "-"
                         : beyond             ? "500+"
                                              : Range(data.StartListId, data.EndListId));

    RewardItems rewards = data.GetRewardItemSets();
    // Blank entries go first, so the rest close up: ids 7, 0, 9 fill the first two slots.
    std::erase_if(rewards, [](const RewardItem& reward) { return reward.ItemId <= 0; });
    // Runs over the slots, not the rewards: spare slots are hidden, and rewards beyond the last
    // slot are not shown.
    for (size_t i = 0; i < _slotItemReward.size(); ++i) {
        _slotItemReward[i]->SetActive(i < rewards.size());
        if (i < rewards.size()) _slotItemReward[i]->SetSlot(rewards[i]);
    }
}

void ScrollCell_Reward::ShowReward(std::vector<int> RewardID, std::vector<int> RewardCount) {
    ItemBackpackUIPop::Open(std::move(RewardID), std::move(RewardCount));
}

COMPONENTS(Slot_Item, Slot_Currency, Slot_RewardItem, ScrollCell_Reward)
