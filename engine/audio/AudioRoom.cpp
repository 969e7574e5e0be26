#include "engine/audio/AudioRoom.h"

#include "engine/audio/AudioMixer.h"

// Keeps a sound that dies away above the numbers that processors are slow with.
static constexpr float kNothing = 1e-18f;

void LowPass::Run(std::span<float> stereo, float hertz) {
    const float share = 1 - std::exp(-2 * kPi * hertz / AudioMixer::kRate);
    for (size_t i = 0; i < stereo.size(); i += 2) {
        stereo[i] = _left += share * (stereo[i] - _left) + kNothing;
        stereo[i + 1] = _right += share * (stereo[i + 1] - _right) + kNothing;
    }
}

// Frames there and back. They have no common divisor, or the room would ring like a bell.
Echo::Echo() {
    constexpr size_t kWays[] = {1557, 1617, 1491, 1422, 1580, 1640, 1514, 1445};
    for (size_t i = 0; i < _walls.size(); ++i) _walls[i].way.assign(kWays[i], 0);
}

void Echo::Run(std::span<float> stereo) {
    constexpr float kBack = 0.84f;  // of the sound, each time
    for (size_t i = 0; i < stereo.size(); i += 2) {
        float in = (stereo[i] + stereo[i + 1]) / 2 + kNothing, out[2] = {};
        for (size_t wall = 0; wall < _walls.size(); ++wall) {
            auto& [way, at] = _walls[wall];
            float back = way[at];
            out[wall >= _walls.size() / 2] += back;
            way[at] = in + back * kBack;
            at = at + 1 < way.size() ? at + 1 : 0;
        }
        stereo[i] = out[0] / 4;
        stereo[i + 1] = out[1] / 4;
    }
}
