#include "account/profile/Slot_HeadIcon.h"

COMPONENTS(Slot_HeadIcon)
