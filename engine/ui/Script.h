// Drives the client as a person would, for people and for tests: one command a line.
//
//     tap _closeButton            # an object by name, path (BlockListPop/_closeButton) or the text it shows;
//     tap "Team"/_slot#2          #   #2 is the second of them
//     tap _buyButton 2            # twice within a moment, whatever lies there by then
//     type "Hello"                # into the selected text field
//     key return
//     drag _list 0,-400           # by canvas units, to the right and up; a third word: seconds
//     wheel _list -3              # notches; below 0 towards the user
//     size 1600 900               # the window's from now on, in pixels
//     wait 1.5                    # seconds
//     wait _titleText             # until it shows
//     wait gone _titleText
//     expect _titleText "Blocked players"
//     print _list                 # the visible tree; without a name all of it
//     faults                      # prints what is cut, covered or out of the window (ScreenFaults.h)
//     picture build/list.png
//     show Pop_BlockList          # that screen or scene file alone, as its author sees it
//     draft BlockListPop          # prints a first screen file for a class
//
// What a command names may still be on its way: it has 10 seconds to appear, and more on a slow machine. A
// command that fails raises an exception that names the file, the line and what was there instead.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Task.h"

// Goes on while frames are stepped, in a window or without one:
//     Task<> script = RunScript(ReadFile(path), path);
//     while (!script.Completed()) Loop::Step(1.0 / 60);
//     script.Result();
Task<> RunScript(std::string text, std::string file, std::function<void(const std::string&)> print = {});

// A command of the program's own; it gets its words, its name first.
void AddScriptCommand(const std::string& name, std::function<void(const std::vector<std::string>&)> run);
// One that takes its time; the script goes on when it has ended.
void AddScriptTask(const std::string& name, std::function<Task<>(std::vector<std::string>)> run);

// The objects that are shown, one a line, with their texts; for messages and tests.
std::string VisibleTree(std::string_view from = {});
