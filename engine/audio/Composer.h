// Makes sounds of a few lines of notes, so that anybody can change the music with a text editor:
//
//     # Two friendly notes up.
//     sound tempo=420
//         bell E6 A6:2 volume=0.4
//         flute
//             C4 . E4 . | C4+E4 . . .
//
// - A "sound" rings out; a "loop" goes round without a seam.
// - Below it stands one line for each instrument of Composer.cpp, with its notes behind it or on lines below.
// - C4 is the middle C, F#4 and Bb4 lie between; C4+E4 sound together, "." rests, ":2" lasts two steps, and
//   "|" only helps the eye. Who has fewer notes than the others begins again.
// - tempo= counts steps a minute, volume= runs from 0 to 1, pan= from -1, left, to 1, right.
#pragma once

#include <memory>
#include <string>

#include "engine/audio/AudioClip.h"

// Raises FormatException with the file and the line.
std::shared_ptr<AudioClip> Compose(std::string_view text, const std::string& file);
