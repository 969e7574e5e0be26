/*
 * Lists the list cell's class as a component under its qualified name.
 */
#include "framework/ui/ScrollCellBase.h"

COMPONENTS(Zavel::UI::ScrollCellBase)
