// The extra rewards that the coming battle gives a team which isn't stronger than it must be.
#pragma once

#include <memory>

#include "data/tables/StageRows.h"

// None: this battle has no bonus.
std::shared_ptr<IStageBonus> BattleBonus();
