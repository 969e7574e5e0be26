// Pages through tips.
//     TipPop::Open(_tipAsset);          # _tipAsset=Tip_Counter in the screen file
#pragma once

#include "shell/MessagePops.h"
#include "story/help/TipAsset.h"

// A popup that keeps the tips and the index of the one on show. The buttons change the index
// through Turn, and DataSet brings the widgets in line with it, so it has to run after each change
// of either.
class TipPop : public MessagePopBase {
    PANEL(TipPop, MessagePopBase, field(_textContent), field(_textBottomContent), field(_smallImage),
          field(_bigImage), field(_buttonLeft), field(_buttonright), action(DataSet_Left),
          action(DataSet_Right), action(Confirm), action(Close))

public:
    static Task<> Open(std::shared_ptr<TipAsset> tips);
    // [the tips]
    void ReceiveMessage(const ValueList& parameters) override;

private:
    void DataSet_Left() { Turn(-1); }
    void DataSet_Right() { Turn(1); }
    void Confirm();  // leads through all tips before it closes
    void Turn(int step);
    void DataSet();

    Ref<UIText> _textContent, _textBottomContent;
    Ref<UIImage> _smallImage, _bigImage;
    Ref<UIButton> _buttonLeft, _buttonright;
    std::shared_ptr<TipAsset> tipAsset;
    // Counts from 0; Turn keeps it within the tips.
    int assetIndex = 0;
};
