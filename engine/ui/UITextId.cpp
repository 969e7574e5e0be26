/*
 * Holds only the COMPONENTS entry of UITextId, a component showing numbered texts.
 */
#include "engine/ui/UITextId.h"

COMPONENTS(UITextId)
