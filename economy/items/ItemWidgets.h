// The small widgets that show an item with its count wherever rewards, costs and currencies are listed.
//
//     Slot_Item _rewards copies=3              # in a screen file
//     _rewards[0]->SetItem(kSoulGold, 500);
#pragma once

#include "data/tables/StageRows.h"
#include "framework/Names.h"
#include "framework/ui/ScrollCellBase.h"
#include "shell/Pictures.h"

struct GuildRewardDataModel;

// The picture of an item or of a piece of equipment; an item that stands for a monster has that one's.
std::string ItemIconKey(int itemId);
inline Task<> ShowItemIcon(Ref<UIImage> image, int itemId) { return ShowPicture(image, ItemIconKey(itemId)); }

class Slot_Item : public Component {
    PANEL(Slot_Item, Component, field(ItemIcon), field(ItemCount), field(ItemFrame), field(FrameColor),
          field(_spriteGeneralFrame), field(_spriteBonusFrame))

public:
    // Large counts are shortened. `IsColor` lets the frame and the count stand out.
    void SetItem(int ItemID, int Count, bool IsColor = false, bool isBonus = false, float alpha = 1);
    void SetSlot(const RewardItem& data);  // every digit of the count

private:
    void Frame(const std::shared_ptr<Sprite>& frame, const Color& color);

    Ref<UIImage> ItemIcon, ItemFrame;
    Ref<UIText> ItemCount;
    Color FrameColor;
    std::shared_ptr<Sprite> _spriteGeneralFrame, _spriteBonusFrame;
};

// What the player owns of a currency. Whoever shows it calls UpdateCount when that changes.
class Slot_Currency : public Component {
    PANEL(Slot_Currency, Component, field(CostItem), field(CostCount), field(Link), action(LinkEvent))

public:
    void SetCurrencySlot(int ItemID, bool bShowLink);

protected:
    void OnUpdate() override;

private:
    void UpdateCount();
    void LinkEvent();

    Ref<UIImage> CostItem;
    Ref<UIText> CostCount;
    Ref<SceneObject> Link;
    int thisItemID = 0, _shown = 0;
};

class Slot_RewardItem : public Component {
    PANEL(Slot_RewardItem, Component, field(icon), field(count), field(highlight), field(mask),
          field(dispatchSetting))

public:
    enum DispatchType { Small, Medium, Large };
    // Lit when it can be claimed, dark when not.
    void SetSlot(const RewardItem& reward, bool canReward);
    void SetSlot(const RewardItem& rewardPreview, DispatchType dispatchType);
    static std::string GetItemKey(int itemId) { return ItemIconKey(itemId); }

private:
    void Set(const RewardItem& reward, bool canReward);

    struct DispatchSetting {
        std::shared_ptr<Sprite> smallFrame, mediumFrame, largeFrame;
        RECORD(DispatchSetting, field(smallFrame), field(mediumFrame), field(largeFrame))
    };
    Ref<UIImage> icon, highlight, mask;
    Ref<UIText> count;
    DispatchSetting dispatchSetting;
};

// A row of a reward list: a range of ranks and what they get.
class ScrollCell_Reward : public ScrollCellBase {
    PANEL(ScrollCell_Reward, ScrollCellBase, field(_textRangge), field(_slotItemReward))

public:
    void SetRewardRank(int starRank, int endRank);
    void SetScrollCell(const GuildRewardDataModel& data);
    // With their names and what they are for.
    void ShowReward(std::vector<int> RewardID, std::vector<int> RewardCount);
    const std::vector<Ref<Slot_Item>>& SlotItemReward() const { return _slotItemReward; }

private:
    Ref<UIText> _textRangge;
    std::vector<Ref<Slot_Item>> _slotItemReward;
};
