/*
 * Holds just the component macro's line; the behaviour is in the header.
 */
#include "framework/ui/ZVScrollRect.h"

COMPONENTS(Zavel::UI::ZVScrollRect)
