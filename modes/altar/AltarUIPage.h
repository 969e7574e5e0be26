// The altars: one side shows how the day's runs stand and leads into the next stage of each, the other shows
// the soul stones that they strengthen.
#pragma once

#include "economy/items/ItemWidgets.h"
#include "framework/ui/AudioControls.h"
#include "modes/altar/AltarSystem.h"
#include "shell/MessagePops.h"
#include "story/help/HelperAsset.h"

class AltarUIPage;

// One altar: its next stage, or the candle that lights it again.
class AltarUIPageSlot : public Component {
    PANEL(AltarUIPageSlot, Component, field(_soulStoneImage), field(_stageEnterButton),
          field(_stageRestoreButton), field(_restoreItemImage), field(_stageRestoreButtonTextPrefix),
          field(_stageRestoreButtonTextSuffix), field(_stageChallengeChancesText),
          field(_stageChallengeTimerText), field(_stageBannerText), field(_soulStoneStockText), action(Enter),
          action(Restore))

public:
    void Show(AltarSystem::AltarType type, AltarUIPage& page);
    void OnTimeUpdated(TimeSpan left);

private:
    void Enter();
    void Restore();

    Ref<UIImage> _soulStoneImage, _restoreItemImage;
    Ref<UIButton> _stageEnterButton, _stageRestoreButton;
    Ref<UIText> _stageRestoreButtonTextPrefix, _stageRestoreButtonTextSuffix, _stageChallengeChancesText,
        _stageChallengeTimerText, _stageBannerText, _soulStoneStockText;
    AltarSystem::AltarType _stoneType = BattleSetting::Sun_Door;
    Ref<AltarUIPage> _page;
};

// One soul stone, and the way to strengthen it.
class Slot_SoulStone : public Component {
    PANEL(Slot_SoulStone, Component, field(_soulStoneImage), field(_stoneFeatureTitleText),
          field(_stoneLevel), action(Upgrade))

public:
    void Show(AltarSystem::AltarType type);

private:
    Task<> Upgrade();

    Ref<UIImage> _soulStoneImage;
    Ref<UIText> _stoneFeatureTitleText, _stoneLevel;
    AltarSystem::AltarType _stoneType = BattleSetting::Sun_Door;
};

class AltarUIPage : public UIPageBase {
    PANEL(AltarUIPage, UIPageBase, field(_altarHelper), field(_cavesToggleButton),
          field(_stoneUpgradeToggleButton), field(_panelCaves), field(_panelStoneUpgrade), field(_pageSlots),
          field(_soulStones), action(CrossDayUpdate), action(OpenHelper), action(Close))

public:
    // ["Caves"] or ["StoneUpgrade"]: the side to show.
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

    void UpdateUI();
    // The day has turned: says so, and asks for what it has brought.
    void TellNewDay();

protected:
    void Initialize() override;
    void OnEnable() override;

private:
    Task<> Load();
    Routine TimeUpdateTask();
    void CrossDayUpdate();
    void OpenHelper();
    void Close();

    std::shared_ptr<HelperAsset> _altarHelper;
    Ref<ZVToggle> _cavesToggleButton, _stoneUpgradeToggleButton;
    Ref<SceneObject> _panelCaves, _panelStoneUpgrade;
    // Both in the order of the altars.
    std::vector<Ref<AltarUIPageSlot>> _pageSlots;
    std::vector<Ref<Slot_SoulStone>> _soulStones;
};

// Lights an altar again for one of its candles.
class RestoreChallengeChancePop : public MessagePopBase {
    PANEL(RestoreChallengeChancePop, MessagePopBase, field(_subTitleText), field(_soulStoneImage),
          field(_currentCardAmountText), field(_arrowObject), field(_nextCardAmountText),
          field(_confirmButton), action(Confirm), action(Close))

public:
    static Task<> Open(AltarSystem::AltarType type, Action0 closed);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Close() override { CloseThen(OnCloseAction); }

private:
    Task<> Confirm();

    Ref<UIText> _subTitleText, _currentCardAmountText, _nextCardAmountText;
    Ref<UIImage> _soulStoneImage;
    Ref<SceneObject> _arrowObject;
    Ref<UIButton> _confirmButton;
    AltarSystem::AltarType _currentType = BattleSetting::Sun_Door;
    Action0 OnCloseAction;
};

// For a button on another screen that leads to the soul stones:
//     button stones class=AltarUIPageCoordinator
class AltarUIPageCoordinator : public Component {
    PANEL(AltarUIPageCoordinator, Component)

protected:
    void OnStart() override;
};
