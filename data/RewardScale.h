// Stages whose rows have a daily time of plenty give their rewards several times over then.
#pragma once

#include "engine/core/DateTime.h"

template <class Row>
int RewardScale(const Row& row, DateTime now = DateTime::Now()) {
    bool plenty = row.DoubleStart <= now && now <= row.DoubleEnd && row.DailyDoubleStart <= now.TimeOfDay() &&
                  now.TimeOfDay() <= row.DailyDoubleEnd;
    return plenty && row.DoubleScale > 1 ? row.DoubleScale : 1;
}
