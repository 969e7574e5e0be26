// A recruitment pool in the strip of pools.
#pragma once

#include "economy/gacha/CachaponSystem.h"
#include "engine/ui/UIGraphic.h"
#include "engine/ui/UIText.h"
#include "framework/Names.h"
#include "framework/ui/ScrollCellBase.h"

class Slot_Banner : public Component {
    PANEL(Slot_Banner, Component, field(BannerBG), field(RoleImage), field(CoinImage), field(BannerText),
          field(BannerSubText), field(AlphaCtrl))

public:
    // Pools without a monster of their own have the picture and the name of the one that they feature.
    void SetBanner(const CachaponDataModel& pool, const std::optional<cachaponMonsterData>& featured);
    // Those beside the selected one are pale, and without words, as a phone shows only their edges.
    void SetAlpha(bool bActive) {
        AlphaCtrl->alpha = bActive ? 1 : 0.5f;
        BannerText->SetActive(bActive);
        BannerSubText->SetActive(bActive);
    }

private:
    Ref<UIImage> BannerBG, RoleImage, CoinImage;  // who is featured, if anyone, and what the pool costs
    Ref<UIText> BannerText, BannerSubText;
    Ref<UICanvasGroup> AlphaCtrl;
};

// A page of the strip in a list: its number, and where it begins, from 0 to 1.
class ScrollCell_Banner : public ScrollCellBase {
    PANEL(ScrollCell_Banner, ScrollCellBase, field(indexText), field(positionText))

public:
    void SetBanner(int index, float horpos);

private:
    Ref<UIText> indexText, positionText;
};
