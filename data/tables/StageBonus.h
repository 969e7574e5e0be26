// How strong a team may be at most to earn a stage's extra rewards.
#pragma once

#include "data/tables/StageRows.h"
#include "engine/core/Number.h"

// Against enemies of that battle power together. A type that the tables don't know raises
// ArgumentOutOfRangeException.
inline int64_t PowerCeiling(const IStageBonus& bonus, int64_t enemyPower) {
    enum { kTimesEnemies = 1, kFixed };
    if (bonus.BonusType == kFixed) return int64_t(bonus.BonusValue);
    if (bonus.BonusType == kTimesEnemies) return Convert<int64_t>(bonus.BonusValue * float(enemyPower));
    throw ArgumentOutOfRangeException("BonusType");
}
