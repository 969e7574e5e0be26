// Over a fight, for whoever looks for a fault: what the first fighter of a side can do, and the values that
// code notes down with KivoCommon::SetShowValue. KivoCommon::_ShowValues and _ShowEnemyValues show it.
#pragma once

#include "engine/ui/UIText.h"

class BattleValues : public UIText {
    COMPONENT(BattleValues, UIText)

protected:
    void OnUpdate() override;
};
