#include "economy/gacha/Slot_Banner.h"

COMPONENTS(Slot_Banner)
