// Screens, cells and shared widgets are text files: a tree of widgets, each with an optional name and
// settings.
//
//     # The players whose chat lines are hidden.
//     window BlockListPop title=2712 close.click=Close
//         group height=800
//             list _blockListScrollRect at=fill cell=Cell_BlockedPlayer
//             text _nobodyText at=fill text=60801 style=center active=false
//
// - The first word is a kind of the style file, or the key of another screen file.
// - The top widget's second word is the class of the screen; class= gives a widget inside it its own.
// - A name is the object's name, and binds the field of that name of the nearest class around it.
//   The same name again, or copies=20, adds to a list. _slots[2].icon reaches into a list of records;
//   item _slots price=12 adds a record.
// - A setting is a field of one of the widget's components, or of a named part (caption.color=...),
//   or one of: style active tag layer and the layout words (LayoutWords.h). Where a field refers to a
//   widget the value is its name, or the key of a template; where it is an event, an operation of a
//   class around it: Close, Open(3). none leaves a reference of the class empty on purpose. A list's
//   values are separated by semicolons.
//
// Whatever doesn't fit, and every reference of a class that is bound to nothing (unless declared optional),
// is an error that names the file, the line, the field and the class.
#pragma once

#include <memory>
#include <string>

#include "engine/content/Content.h"

// Screen files load as ObjectTemplates by themselves; this is for texts from elsewhere.
std::shared_ptr<ObjectTemplate> BuildScreen(std::string_view text, const std::string& file,
                                            const std::string& key);

// The first draft of a class's screen file: one widget for each of its fields.
std::string DraftScreen(const ComponentType& type);
