// The steps that make monsters stronger. Apart from the other tables of their growth, as every monster holds
// its own.
#pragma once

#include "data/tables/Questions.h"

// A step that raises one stat or skill of an occupation.
struct StrengthenDataModel {
    TABLE(StrengthenDataModel, "strengthen", key(OccupationId, StrengthenId),
          ints(StrengthenId, OccupationId, RarityId,
               PreposeId,  // the step that comes before; below 1: none
               Star,       // that the monster must have
               QualityType, SkillId, SkillLevel,
               DataType),  // 1: QualityNumber is an amount, otherwise a factor of the stat
          floats(QualityNumber), ints(ItemId, Quantity, CPId))
};
const RowsOf<StrengthenDataModel>& SelectStrengthen(int32_t occupationId, int32_t rarityId);
