/*
 * Shows one tip at a time. Opening and turning both end in DataSet, which redraws everything from
 * the current index.
 */
#include "story/help/TipPop.h"

#include "framework/ui/UIManager.h"

Task<> TipPop::Open(std::shared_ptr<TipAsset> tips) { co_await OpenWith<TipPop>({std::move(tips)}); }

void TipPop::ReceiveMessage(const ValueList& parameters) {
    tipAsset = parameters.at(0).As<std::shared_ptr<TipAsset>>();
    DataSet();
}

void TipPop::Turn(int step) {
    // Stops at both ends: with three tips, a step on from index 2 stays at 2.
    assetIndex = std::clamp(assetIndex + step, 0, int(tipAsset->Content.size()) - 1);
    DataSet();
}

// The right button's state, set by DataSet, tells whether another tip follows.
void TipPop::Confirm() { _buttonright->IsActive() ? Turn(1) : Close(); }

void TipPop::DataSet() {
    const TipContent& tip = tipAsset->Content.at(size_t(assetIndex));
    auto& image = tip.BigImage ? _bigImage : _smallImage;
    image->SetSprite(tip.Image);
    _textContent->SetText(tip.BigImage ? "" : tip.Text());
    _textBottomContent->SetText(tip.BigImage ? tip.Text() : "");
    // Both layouts are switched each time, as the tip before may have used the other one.
    for (bool big : {false, true}) {
        (big ? _bigImage : _smallImage)->SetActive(tip.Image && tip.BigImage == big);
        (big ? _textBottomContent : _textContent)->SetActive(tip.BigImage == big);
    }
    _buttonLeft->SetActive(assetIndex > 0);
    _buttonright->SetActive(assetIndex + 1 < int(tipAsset->Content.size()));
}

COMPONENTS(TipPop)
