/*
 * Holds just the COMPONENTS line; the popup's methods are inline in its header.
 */
#include "economy/items/FilterPop.h"

COMPONENTS(FilterPop)
