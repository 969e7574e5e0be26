/*
 * The class lives wholly in its header; only COMPONENTS is here.
 */
#include "engine/ui/ScreenLinks.h"

COMPONENTS(ScreenLinks)
