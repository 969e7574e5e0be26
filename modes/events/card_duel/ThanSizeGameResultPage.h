// How a card duel ended and what it earned, with the ways on.
#pragma once

#include "account/profile/Slot_HeadIcon.h"
#include "economy/items/ItemWidgets.h"
#include "engine/audio/AudioClip.h"
#include "engine/world/Animator.h"
#include "framework/ui/UIBase.h"
#include "modes/events/card_duel/DuelRules.h"

// The page receives all it shows in one PageConfig: the result, the score text, two lists of
// rewards and whether another fight is on offer. Open passes that bundle in from outside, SetPage
// takes the same type, and the page has a _config of its own beside them. Normal and bonus rewards
// have separate slot lists, while a single SetReward serves both and is told by isBonus which it
// has.
class ThanSizeGameResultPage : public UIPageBase {
    PANEL(ThanSizeGameResultPage, UIPageBase, field(victoryAnimator), field(_perfect), field(failedObject),
          field(tieObject), field(userHeadSlot), field(scoreboardText), field(gainText), field(itemSlots),
          field(bonusItemSlots), field(previewRewardsButton), field(fightAgainButton),
          field(fightChancesText), field(victoryAudioClip), field(failedAudioClip),
          action(OnPreviewRewardsButtonClicked), action(OnReturnButtonClicked),
          action(OnFightAgainButtonClicked))

public:
    using Result = DuelResult;
    struct PageConfig {
        MainActivityDataModel activityData;
        Result result;
        std::string scoreText;
        RewardItems rewardData, bonusRewardData;
        bool fightAgainButtonEnabled = false;
        int fightChances = 0;  // left today
    };
    // Taken by value, since a coroutine may be suspended long after the caller's own config is
    // gone.
    static Task<> Open(PageConfig config);
    void SetPage(const PageConfig& config);

private:
    using Slots = std::vector<Ref<Slot_Item>>;
    void SetResult(Result result);
    void SetReward(const Slots& slots, const RewardItems& items, bool isBonus);
    // The slot comes as a Ref by value, so the routine doesn't depend on a variable of its caller
    // after the first wait.
    Routine PlayVfxLater(Ref<UIRect> slot);
    // This page and the game below it.
    void CloseGame();

    void OnPreviewRewardsButtonClicked();
    void OnReturnButtonClicked();
    void OnFightAgainButtonClicked();

    Ref<Animator> victoryAnimator;
    Ref<SceneObject> _perfect, failedObject, tieObject;
    Ref<Slot_HeadIcon> userHeadSlot;
    Ref<UIText> scoreboardText, gainText, fightChancesText;
    Slots itemSlots, bonusItemSlots;
    Ref<UIButton> previewRewardsButton, fightAgainButton;
    std::shared_ptr<AudioClip> victoryAudioClip, failedAudioClip;
    PageConfig _config;
};
