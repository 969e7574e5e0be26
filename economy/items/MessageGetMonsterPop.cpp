#include "economy/items/MessageGetMonsterPop.h"

COMPONENTS(MessageGetMonsterPop)
