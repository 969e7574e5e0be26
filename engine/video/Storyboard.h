// A film without film: pictures, and how the camera moves over them. Small enough to write by hand, and sharp
// on every screen.
//
//     video music=10001_Login
//         shot seconds=6
//             picture Story_Sky from=0,0,1.2 to=0,0.04,1.3
//             picture Story_Island from=0,-0.2,0.9 to=0,-0.1,1 appear=1.5
//
// The frame is 9 wide and 16 high, and as high as the window: in a wider one more shows beside it. from= and
// to= are the place of a picture's middle, seen from the frame's, and its width, all in widths of the frame.
// Shots melt into each other.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/ui/Sprite.h"

struct Storyboard {
    static constexpr float kMelt = 0.8f;  // seconds

    struct Layer {
        std::shared_ptr<Sprite> sprite;
        Vec3 from{0, 0, 1}, to;  // x, y and width; without a width the picture stays where it is
        float appear = 0;        // seconds into the shot
        RECORD(Layer, field(from), field(to), field(appear))
    };
    struct Shot {
        float start = 0, seconds = 0;
        std::vector<Layer> layers;
        RECORD(Shot, field(seconds))
    };
    std::shared_ptr<AudioClip> music;
    std::vector<Shot> shots;
    RECORD(Storyboard, field(music))

    float Length() const { return shots.back().start + shots.back().seconds; }
    void Draw(Painter& painter, Vec2 size, float time, const Color& tint) const;
};
