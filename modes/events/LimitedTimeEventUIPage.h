// The festivals: a banner for each that is announced, running or paying out, and of the chosen one the ways
// to its game, its tasks, its lottery and its shop.
//
// Messages: ["SelectDefaultActivitySlot"], or ["SelectActivityTypeSlot", event type, whether its game opens
// too].
#pragma once

#include "economy/items/ItemWidgets.h"
#include "modes/events/EventScenery.h"
#include "modes/events/NewActivitySystem.h"
#include "story/help/HelperAsset.h"

class Slot_LimitedTimeEventBanner : public Component {
    PANEL(Slot_LimitedTimeEventBanner, Component, field(topFrameText), field(bannerBackgroundImage),
          field(bottomFrameObject), field(bottomFrameText), field(announcementStartDateText),
          field(maskObject), field(slotButton))

public:
    void Show(const MainActivityDataModel& event);
    // Until the event ends.
    void ShowTimeLeft(const MainActivityDataModel& event);
    void SetMaskActive(bool active) { maskObject->SetActive(active); }
    Ref<UIButton> SlotButton() const { return slotButton; }

private:
    Ref<UIText> topFrameText, bottomFrameText, announcementStartDateText;
    Ref<UIImage> bannerBackgroundImage;
    Ref<SceneObject> bottomFrameObject, maskObject;
    Ref<UIButton> slotButton;
};

class LimitedTimeEventUIPage : public UIPageBase {
    PANEL(LimitedTimeEventUIPage, UIPageBase, field(helperAsset), field(bannerSlots), field(mainVisualImage),
          field(startEndDateText), field(rewardExchangeTipTextFrame), field(rewardExchangeTipText),
          field(entranceButtonStyles), field(limitedTimeTaskButtonStyles), field(lotteryButtonStyles),
          field(rewardExchangeButtonStyles), field(leftPageButton), field(rightPageButton),
          action(OnHelperButtonClicked), action(OnEntranceButtonClicked),
          action(OnLimitedTimeTaskButtonClicked), action(OnLotteryButtonClicked),
          action(OnRewardExchangeButtonClicked), action(OnLeftPageButtonClicked),
          action(OnRightPageButtonClicked), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

    // The one that is running, or else the one that began last.
    void SelectDefaultActivitySlot();
    Task<> SelectActivityTypeSlot(int activityTypeId, bool withOpenActivityPage);
    // Back to what lies below, and to its music.
    void Close();

protected:
    void Initialize() override;

private:
    using Buttons = std::vector<Ref<UIButton>>;

    void SetPage();
    void SetSlotSelected(int index);
    void ShowMusic(const std::string& id);
    Routine CountDown(size_t banner);
    // The one of its style; an event may ask for a style that isn't there, and then has none.
    void SetButton(const Buttons& styles, int style, bool shown, int textId);
    const MainActivityDataModel* Selected() const;
    // Told when a window has closed while the page was open.
    bool StillOpen(bool isOpen);

    void OnHelperButtonClicked();
    Task<> OnEntranceButtonClicked();
    Task<> OpenActivityPage(MainActivityDataModel event, bool withTips);
    Task<> OnLimitedTimeTaskButtonClicked();
    void OnLotteryButtonClicked();
    void OnRewardExchangeButtonClicked();
    void OnLeftPageButtonClicked() { SetSlotSelected(selectedIndex - 1); }
    void OnRightPageButtonClicked() { SetSlotSelected(selectedIndex + 1); }

    std::shared_ptr<HelperAsset> helperAsset;
    std::vector<Ref<Slot_LimitedTimeEventBanner>> bannerSlots;  // as many events can be shown
    Ref<EventScenery> mainVisualImage;
    Ref<UIText> startEndDateText, rewardExchangeTipText;
    Ref<SceneObject> rewardExchangeTipTextFrame;
    Buttons entranceButtonStyles, limitedTimeTaskButtonStyles, lotteryButtonStyles,
        rewardExchangeButtonStyles;
    Ref<UIButton> leftPageButton, rightPageButton;

    RowsOf<MainActivityDataModel> activities;  // as they were when the page was made
    int selectedIndex = -1;
    std::string _music;     // the chosen event's, when it has some
    bool _opening = false;  // an event's own page
};
