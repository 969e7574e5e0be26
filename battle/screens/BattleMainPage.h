// The page of a battle: before the fight who will meet whom, then how it goes.
#pragma once

#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"
#include "framework/Names.h"
#include "framework/ui/UIBase.h"

class BattleMainPage : public UIPageBase {
    PANEL(BattleMainPage, UIPageBase, field(_panelBattleLayout), field(_panelBattle), field(_textTime),
          field(_textPlayerAP), field(_textEnemyAP), field(_textPlayerQuantity), field(_textEnemyQuantity),
          action(OnBeginStartBattle), action(OnClose))

public:
    void ReceiveMessage(const ValueList&) override {}
    void OnUIFocus(bool) override {}

protected:
    void Initialize() override {}
    void ZVEnable() override {}
    void OnStart() override;
    void OnUpdate() override;

private:
    void OnBeginStartBattle();
    void OnClose();

    Ref<SceneObject> _panelBattleLayout, _panelBattle;
    Ref<UIText> _textTime, _textPlayerAP, _textEnemyAP, _textPlayerQuantity, _textEnemyQuantity;
};
