// Where members give their guild something: one of the day's four sets, so many times. It raises the guild's
// experience and their own activity.
#pragma once

#include "economy/shop/CostPreview.h"
#include "engine/ui/UIInput.h"
#include "engine/world/Animator.h"
#include "framework/ui/ZVButton.h"
#include "shell/MessagePops.h"
#include "social/guild/GuildSystem.h"
#include "social/guild/GuildWidgets.h"

class Slot_GuildDonateItem : public Component {
    PANEL(Slot_GuildDonateItem, Component, field(itemImage), field(quantityText), field(expText))

public:
    void SetSlot(const GuildDailyExpItemDataModel::DonateItemSet& data);

private:
    Ref<UIImage> itemImage;
    Ref<UIText> quantityText, expText;
};

class GuildDonateUIPop : public MessagePopBase {
    PANEL(GuildDonateUIPop, MessagePopBase, field(headIconSlot), field(expBar), field(boxAnimator),
          field(boxImage), field(barAnimator), field(activeText), field(donateToggles),
          field(donateItemSlots), field(decreaseButton), field(increaseButton), field(scaleInput),
          field(costPreviewSlot), field(donateButton), action(DecreaseDonateScale),
          action(IncreaseDonateScale), action(TypeDonateScale), action(DonateGuild), action(CrossDayUpdate),
          action(Close))

protected:
    void Initialize() override;
    void OnEnable() override;

private:
    using DonateItemSet = GuildDailyExpItemDataModel::DonateItemSet;
    // The day's sets, and the guild as it is now.
    void Begin();
    void ShowGuild(const GuildDataModel& guild);
    void SetDonateItem(int index);
    void SetDonateScale(int value);
    // While a donation is under way nothing else can be chosen.
    void OnPropertyChanged();
    const DonateItemSet& Set() const { return donateItemSets.at(size_t(selectedIndex)); }
    int Owned() const;

    void DecreaseDonateScale() { SetDonateScale(donateScale - 1); }
    void IncreaseDonateScale() { SetDonateScale(donateScale + 1); }
    void TypeDonateScale();
    Task<> DonateGuild();
    Routine ShowDonation(int activeValue);
    void RaiseActivity(int activeValue);
    void CrossDayUpdate();

    Ref<Slot_GuildHeadIcon> headIconSlot;
    Ref<Slot_ProgressBar> expBar;
    Ref<Animator> boxAnimator, barAnimator;
    Ref<UIImage> boxImage;
    Ref<UIText> activeText;
    std::vector<Ref<UIToggle>> donateToggles;
    std::vector<Ref<Slot_GuildDonateItem>> donateItemSlots;
    Ref<ZVButton> decreaseButton, increaseButton;
    Ref<UIInput> scaleInput;
    Ref<Slot_CostPreview> costPreviewSlot;
    Ref<UIButton> donateButton;

    int weekly = 0;  // the day of the sets, 0 is Sunday
    std::array<DonateItemSet, 4> donateItemSets{};
    int selectedIndex = 0, donateScale = 1;
    bool donating = false;
};
