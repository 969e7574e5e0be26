/*
 * Holds just the COMPONENTS line; the chooser's methods are inline in its header.
 */
#include "economy/items/CountChooser.h"

COMPONENTS(CountChooser)
