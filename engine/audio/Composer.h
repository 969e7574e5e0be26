// Makes sounds of a few lines of notes, so that anybody can change the music with a text editor:
//
//     # Two friendly notes up.
//     sound tempo=420
//         part bell notes="E6 A6:2"
//
// - A "sound" rings out; a "loop" goes round without a seam.
// - Each part is an instrument of Composer.cpp with its notes, one a step; tempo= counts steps a minute.
// - C4 is the middle C, F#4 and Bb4 lie between; C4+E4 sound together, "." rests, ":3" lasts three steps,
//   and "|" only helps the eye. A part that is shorter than the longest begins again.
// - part: volume= pan= (-1 left to 1 right). sound, loop: volume= of the loudest moment, echo= from 0 to 1.
#pragma once

#include <memory>
#include <string>

#include "engine/audio/AudioClip.h"

// Raises FormatException with the file and the line.
std::shared_ptr<AudioClip> Compose(std::string_view text, const std::string& file);
