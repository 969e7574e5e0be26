// What won battles give, as the tables of all modes have it.
#pragma once

#include "data/RewardScale.h"
#include "data/tables/StageBonus.h"
#include "server/Belongings.h"

// Each won battle puts something into the giant's tea cup.
inline void BringGrail(Player& player) { ++player.Part<ZVRR_GetGrailCount>()._PersonalCount; }

// Whether a team was weak enough for the stage's extra rewards. Requests carry the low half of battle powers.
inline bool EarnsBonus(const IStageBonus& bonus, int32_t power, int32_t enemyPower) {
    auto ceiling = PowerCeiling(bonus, uint32_t(enemyPower));
    return ceiling && uint32_t(power) <= *ceiling;
}
