// How strong a team may be at most to earn a stage's extra rewards.
#pragma once

#include "data/tables/StageRows.h"
#include "engine/core/Number.h"

// Against enemies of that battle power together. None where nobody can earn them: without enemies to compare
// with, and for a type that isn't known.
inline std::optional<int64_t> PowerCeiling(const IStageBonus& bonus, int64_t enemyPower) {
    if (bonus.BonusType == IStageBonus::Fixed) return TryConvert<int64_t>(std::trunc(bonus.BonusValue));
    if (bonus.BonusType != IStageBonus::TimesEnemies || enemyPower <= 0) return std::nullopt;
    return TryConvert<int64_t>(bonus.BonusValue * float(enemyPower));
}
