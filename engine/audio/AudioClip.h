// A sound in memory: from a WAV, OGG or FLAC file, or from a text of notes (Composer.h).
#pragma once

#include <cstdint>
#include <vector>

struct AudioClip {
    int rate = 44100;              // frames a second
    std::vector<int16_t> samples;  // two a frame, the left one first

    size_t Frames() const { return samples.size() / 2; }
    float Length() const { return float(Frames()) / float(rate); }  // seconds
};
