// What a draw has brought: cards turn over one after another, and whoever is new or of the highest rarity
// steps out of its card. Ten more can be drawn from here.
#pragma once

#include "economy/gacha/CachaponSystem.h"
#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"

// A card with a drawn monster; its back tells the rarity.
class Slot_CachaponResult : public Component {
    PANEL(Slot_CachaponResult, Component, field(itemIconImage), field(frameImage), field(monsterArmsImage),
          field(extraItemImage), field(maskImage), field(backImage))

public:
    // Face down.
    void SetSlot(const cachaponMonsterData& monster);
    void SetRevealed(bool revealed);
    Routine Flip();
    void StopFlip();

private:
    Ref<UIImage> itemIconImage, frameImage, monsterArmsImage, extraItemImage;
    Ref<UIImage> maskImage, backImage;  // lies over the face, and behind it
};

class CachaponResultUIPage : public UIPageBase {
    PANEL(CachaponResultUIPage, UIPageBase, field(oneGetSlotRoot), field(oneGetSlot), field(OneNameSet),
          field(OneName), field(OneRarity), field(OneIcon), field(multiGetSlotRoot), field(multiGetSlots),
          field(BottomSet), field(MultiBtn), field(RepeatText), field(MultiCost), field(MultiCostItem),
          field(MultiTime), field(btnSkip), field(screenBtn), action(SKIPevent), action(ExitResult),
          action(MultiCachapon))

public:
    static Task<> Open(DrawnMonsters monsters, int pool);

    // ["datalist", monsters, "CachaponPoolID", pool]
    void ReceiveMessage(const ValueList& parameters) override;

    // What a card shows of a monster; without an item that came along, that image is hidden.
    static void SetRewardContent(const Ref<UIImage>& mask, const Ref<UIImage>& border,
                                 const Ref<UIImage>& monsterIcon, const Ref<UIImage>& occupation,
                                 const cachaponMonsterData& monster, const Ref<UIImage>& extraItem);

private:
    Routine SetCachaponResult();
    Routine ShowCard(Slot_CachaponResult& card, const cachaponMonsterData& monster, float pause);
    void ShowName();
    void ShowRepeat();
    Routine ShowEnd();
    void SKIPevent();
    void ExitResult();
    void MultiCachapon();
    static void CloseCachaponRelateUI();
    bool IsOne() const { return RewardList.size() == 1; }
    const CachaponDataModel& Pool() const;

    DrawnMonsters RewardList;
    int SelectPool = 0;

    Ref<SceneObject> oneGetSlotRoot, multiGetSlotRoot, OneNameSet, BottomSet, MultiBtn, btnSkip, screenBtn;
    Ref<Slot_CachaponResult> oneGetSlot;
    std::vector<Ref<Slot_CachaponResult>> multiGetSlots;
    Ref<UIText> OneName, RepeatText, MultiCost, MultiTime;
    Ref<UIImage> OneRarity, OneIcon, MultiCostItem;
};
