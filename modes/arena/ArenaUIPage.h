// The arena: the player's place in it, opponents, and what is left of the day and of the season.
#pragma once

#include "engine/world/Animator.h"
#include "modes/arena/FindOpponentUIPop.h"
#include "story/help/HelperAsset.h"

// The tier's emblem rises or falls into the next one.
class VFX_100047 : public Component {
    PANEL(VFX_100047, Component, field(_animRank), field(_imageArenaRankOld), field(_imageArenaNumberOld),
          field(_imageArenaRankNew), field(_imageArenaNumberNew))

public:
    // Expects two different tiers. It neither waits for the end nor blocks input; PlayAnimRank
    // does both.
    void Play(ArenaRank rankOld, ArenaRank rankNew);

private:
    Ref<Animator> _animRank;
    Ref<UIImage> _imageArenaRankOld, _imageArenaNumberOld, _imageArenaRankNew, _imageArenaNumberNew;
};

// Holds widgets only; record, chances and shield time live in ArenaSystem and are read anew at
// each redraw. That is why the Show methods take no parameters and can be called at any time the
// page exists.
class ArenaUIPage : public UIPageBase {
    PANEL(ArenaUIPage, UIPageBase, field(_scrollCellUserArenaRank), field(_opponents), field(_textEndTime),
          field(_textChallengeChances), field(_buttonHistory), field(_buttonRewardItem),
          field(_buttonDefensive), field(_safetyShieldButtonText), field(_safetyShieldTimeLeftText),
          field(_resumeChallengeChancesButton), field(_vfx100047), field(_imageMask),
          field(_helperAssetArena), action(BeginOpenSearchOpponentPop), action(BeginOpenHistoryPop),
          action(BeginOpenRewardItemPop), action(BeginOpenHelperPop), action(OnSettingDefensive),
          action(OnProtectedShieldButtonClicked), action(OnResumeChallengeChancesButtonClicked),
          action(CrossDayUpdate), action(OnClosePage))

public:
    // ["General"], or ["PlayAnimRank", the tier before a battle, and after it].
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

protected:
    // Subscribes to the guide system; OnDisable has to undo it.
    void OnEnable() override;
    void OnDisable() override;

private:
    Task<> UpdateUIPage();
    // A hidden page can skip this, because OnEnable requests everything again when it comes back.
    void CrossDayUpdate() {
        if (IsActive()) UpdateUIPage();
    }
    void ShowRecord();
    // Also called by ShowRecord, so calling that one is enough.
    void ShowChances();
    // Runs without end, one round a second, and sets only the two time texts.
    Routine FollowTime();
    void SetTextEndTime();
    void SetTextDefensiveTime();
    Task<> PlayAnimRank(ArenaRank before, ArenaRank after);
    // Reached from two sides, after loading and after the guidebook, so it checks its own
    // conditions.
    void BeginCheakDefLayout();
    void GuideSystem_AfterGuidebook(const std::string& bookKey);

    void BeginOpenSearchOpponentPop();
    void BeginOpenHistoryPop();
    void BeginOpenRewardItemPop();
    void BeginOpenHelperPop();
    void OnSettingDefensive();
    void OnProtectedShieldButtonClicked();
    void OnResumeChallengeChancesButtonClicked();
    void OnClosePage();

    Ref<ScrollCell_ArenaRank> _scrollCellUserArenaRank;
    // Loads and shows the opponents; the page only tells it when.
    Ref<ArenaOpponents> _opponents;
    Ref<UIText> _textEndTime, _textChallengeChances, _safetyShieldButtonText, _safetyShieldTimeLeftText;
    // The resume button is visible only at a known zero of chances, while the other three stay
    // visible and are just disabled.
    Ref<UIButton> _buttonHistory, _buttonRewardItem, _buttonDefensive, _resumeChallengeChancesButton;
    Ref<VFX_100047> _vfx100047;
    Ref<SceneObject> _imageMask;  // nothing can be tapped while the tier changes
    std::shared_ptr<HelperAsset> _helperAssetArena;
};
