/*
 * Writes a cell's page number and start position into its two texts, unrounded by any code here.
 */
#include "economy/gacha/Slot_Banner.h"

#include "engine/core/Format.h"

void ScrollCell_Banner::SetBanner(int index, float horpos) {
    indexText->SetText(std::to_string(index));
    positionText->SetText(Format("{0}", horpos));
}

COMPONENTS(Slot_Banner, ScrollCell_Banner)
