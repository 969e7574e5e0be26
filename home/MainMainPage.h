// The home page: who plays, what they own, and the ways to every part of the game.
#pragma once

#include "app/AutoSwitchTextService.h"
#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"
#include "framework/Names.h"
#include "framework/ui/UIBase.h"

class MainMainPage : public UIPageBase {
    PANEL(MainMainPage, UIPageBase, field(_userName), field(_userIcon), field(_stageText), field(_moneyText),
          field(_diamondText), field(_redDiamondText), field(_powerText), action(OpenProfile),
          action(OpenSetting), action(ShowLocked))

public:
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override {}
    void ZVEnable() override {}
    void OnEnable() override;
    void OnDisable() override;

private:
    void Refresh();
    // Whoever has no name yet chooses one.
    void CheckUserEditName();
    void OpenProfile();
    void OpenSetting();
    void ShowLocked();

    Ref<UIText> _userName, _stageText, _moneyText, _diamondText, _redDiamondText, _powerText;
    Ref<UIImage> _userIcon;
};
