// What a place does to the sounds in it.
#pragma once

#include <array>
#include <span>
#include <vector>

// Takes away what is above a frequency, as a door does, or water.
class LowPass {
public:
    void Run(std::span<float> stereo, float hertz);

private:
    float _left = 0, _right = 0;
};

// The walls of a large room.
class Echo {
public:
    Echo();
    // Turns a sound into what comes back of it.
    void Run(std::span<float> stereo);

private:
    struct Wall {
        std::vector<float> way;  // the sound on its way back
        size_t at = 0;
    };
    std::array<Wall, 8> _walls;  // the first half is heard on the left
};
