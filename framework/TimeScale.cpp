/*
 * Registers the component; its whole behaviour stands inline in the header.
 */
#include "framework/TimeScale.h"

COMPONENTS(TimeScale)
