// Sparks, smoke, hearts: what an effect file describes. Showing its object plays it from the start; its
// rotation and scale turn and scale everything in it.
//
//     # A hit: sparks fly, a flash stays a moment.
//     effect length=0.8
//         emit burst=20 life=0.5 out=2 gravity=-4 size=0.05;0 color=#FFF2B0;#FF7B2E00 glow=true
//         emit rate=30 over=0.2 sprite=Fx_Smoke size=0.1;0.3 velocity=0,0.4,0
//
// Lists separated by semicolons are passed through over the life of a particle.
//
// An effect is a function of its time: nothing is computed until a camera draws it.
#pragma once

#include "engine/content/Content.h"
#include "engine/core/Event.h"
#include "engine/render/WorldPainter.h"

struct Emitter {
    int burst = 0;                // all at once, or
    float rate = 0;               // so many a second
    float start = 0, over = -1;   // seconds; over: how long it goes on; below 0 to the end of the effect
    float life = 1;               // seconds
    float vary = 0.3f;            // how much lives, speeds and sizes differ: 0.3 is up to 30% more or less
    float ball = 0, ring = 0;     // radius of where they begin; a ring lies flat
    Vec3 at, box;                 // the middle of that place; the size of a box to begin in
    Vec3 velocity;                // the same for all
    float out = 0, spread = 0;    // away from the middle; in any direction
    float gravity = 0, drag = 0;  // drag: share of the speed lost in a second, roughly
    float orbit = 0, spin = 0,
          tilt = 0;  // degrees a second about the effect's axis and their own; first tilt
    std::vector<float> size{0.1f};
    std::vector<Color> color{Color{}};
    std::shared_ptr<Texture> sprite;  // none: a soft dot
    bool glow = false;                // adds light
    bool trail = false;               // stays behind when the effect moves
    RECORD(Emitter, field(burst), field(rate), field(start), field(over), field(life), field(vary),
           field(ball), field(ring), field(at), field(box), field(velocity), field(out), field(spread),
           field(gravity), field(drag), field(orbit), field(spin), field(tilt), field(size), field(color),
           field(sprite), field(glow), field(trail))
};

struct EffectData {
    float length = 1;  // for how long particles are born
    bool loop = false;
    std::vector<Emitter> emitters;
    RECORD(EffectData, field(length), field(loop))
    static std::shared_ptr<EffectData> Parse(std::string_view text, const std::string& file);
};

class ParticleEffect : public Component {
    COMPONENT(ParticleEffect, Component, field(data), field(startColor))

public:
    std::shared_ptr<EffectData> data;
    Color startColor;  // multiplies all colours
    // All particles are gone. A looping effect ends only after Stop.
    Event<> finished;

    // From the start.
    void Play();
    // No more particles are born; those there are live on.
    void Stop();
    bool Playing() const { return _playing; }
    void Draw(WorldPainter& painter) const;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

private:
    struct Trace {
        float time;
        Vec3 position;
    };
    void DrawEmitter(WorldPainter& painter, const Emitter& emitter, uint32_t seed) const;
    Vec3 PositionAt(float time) const;

    float _time = 0, _stopped = 1e9f;
    bool _playing = false;
    std::vector<Trace> _path;  // where a moving effect was, for trails
};
