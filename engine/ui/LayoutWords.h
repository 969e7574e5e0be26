// The settings of a screen file that place a widget:
//
//     at=top-right       where it hangs in the widget around it: center, an edge (top), a corner
//     (bottom-left), over
//                        all of it (fill), along one edge (fill-top) or down its middle (fill-center)
//     margin=20          from the edges it hangs on; also left,right,top,bottom
//     width=300 height=80
//     x=10 y=-5          moved from there, to the right and up
//     grow=1             in a row or a column: takes its share of the space that is left
//     align=center       of a row or a column: where its contents gather; also left and right
//     free=true          its row or column passes it over
//     position=1,0,2     of a thing of the world, in its parent
//     turn=0,90,0        degrees about each axis; of widgets too, like
//     scale=1.5          or along each axis; 1,1,-1 turns what lies inside into its mirror image
#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"

// False when it is no such word. Raises FormatException for a bad value.
bool ApplyLayoutWord(SceneObject& object, std::string_view word, std::string_view value);
// The order in which the words of one widget take effect; others come last.
int LayoutWordOrder(std::string_view word);
