/*
 * Reads effects from text, plays them and draws their particles. No particle is stored: each Draw
 * works out from the effect's time which ones live and where they are, with random numbers that
 * follow from a seed. OnLateUpdate moves that time on, raises finished once the last particle must
 * have died, and keeps the path of the object, which is the only history that trails need. Play
 * starts it all over, and Stop only ends new births.
 */
#include "engine/world/ParticleEffect.h"

#include "engine/content/ReadFile.h"
#include "engine/content/Settings.h"
#include "engine/core/Clock.h"
#include "engine/world/Visible.h"

static const bool g_declared = RegisterAsset<ObjectTemplate>({"effect"}, [](const AssetLocation& location) {
    return std::function([text = ReadText(location), location] {
        // Parsing comes before the object is created, so a faulty text throws without leaving one
        // behind.
        auto data = EffectData::Parse(text, location.file);
        SceneObject& object = SceneObject::Create(location.key, ObjectTemplate::Home());
        object.Add<ParticleEffect>().data = std::move(data);
        return std::make_shared<ObjectTemplate>(object);
    });
});

// ---------------------------------------------------------------- reading

std::shared_ptr<EffectData> EffectData::Parse(std::string_view text, const std::string& file) {
    // The settings of the effect come from its top item, and each item within must be an emitter.
    // Errors name the file, and for a wrong item its line as well.
    Outline outline = Outline::Parse(text, file);
    if (outline.items.size() != 1 || outline.items[0].words != std::vector<std::string>{"effect"})
        throw FormatException(file + ": an effect file has one effect at the top");
    const Outline& top = outline.items[0];
    auto data = std::make_shared<EffectData>(ReadSettings<EffectData>(top, file));
    for (const Outline& item : top.items) {
        if (item.words != std::vector<std::string>{"emit"})
            throw FormatException(file + ":" + std::to_string(item.line) + ": expected: emit <settings>");
        data->emitters.push_back(ReadSettings<Emitter>(item, file));
    }
    return data;
}

// ---------------------------------------------------------------- playing

void ParticleEffect::OnEnable() {
    Visible::effects.Add(*this);
    Play();
}
void ParticleEffect::OnDisable() {
    Visible::effects.Remove(*this);
    _playing = false;
}

void ParticleEffect::Play() {
    _time = 0;
    // A time so far off that it holds no birth back until Stop sets a real one.
    _stopped = 1e9f;
    _playing = data != nullptr;
    _path.clear();
}
// The earliest stop counts, so calling it again doesn't let more particles be born. Those alive
// fly on to their end.
void ParticleEffect::Stop() { _stopped = std::min(_stopped, _time); }

void ParticleEffect::OnLateUpdate() {
    if (!_playing) return;
    float longest = 0;
    bool trails = false;
    for (const Emitter& emitter : data->emitters) {
        // The longest life Fly can deal out: a life of 2 that varies by 0.25 lasts 2.5 seconds at
        // most.
        longest = std::max(longest, emitter.life * (1 + emitter.vary));
        trails |= emitter.trail;
    }
    if (trails) {
        // While time stands still nothing is added, or the path would fill up with one moment. An
        // old place goes only when the one after it is old enough too, so that there is still one
        // before the oldest birth to blend from.
        if (_path.empty() || Clock::FrameTime() > 0) _path.push_back({_time, Holder().WorldPosition()});
        while (_path.size() > 2 && _path[1].time < _time - longest) _path.erase(_path.begin());
    }
    _time += Clock::FrameTime();
    // A loop goes on until Stop. Otherwise births count as over at the effect's length or at an
    // earlier Stop: with length 3 and a longest life of 2.5 it finishes at 5.5.
    float born = data->loop ? _stopped : std::min(_stopped, data->length);
    if (_time < born + longest) return;
    // Cleared before the event, so that a listener may call Play again without this undoing it.
    _playing = false;
    finished.Raise();
}

Vec3 ParticleEffect::PositionAt(float time) const {
    auto after = std::find_if(_path.begin(), _path.end(), [=](const Trace& t) { return t.time > time; });
    if (after == _path.end()) return Holder().WorldPosition();
    if (after == _path.begin()) return after->position;
    auto before = after - 1;
    return Lerp(before->position, after->position, (time - before->time) / (after->time - before->time));
}

// ---------------------------------------------------------------- drawing

namespace {

// The same numbers for the same particle in every frame.
class Dice {
public:
    // What a particle looks like depends on the order of the draws, so one put in between changes
    // all those after it.
    explicit Dice(uint32_t seed) : _state(seed * 747796405u + 2891336453u) {}
    float Between(float low, float high) {
        _state = _state * 747796405u + 2891336453u;
        uint32_t word = ((_state >> ((_state >> 28) + 4)) ^ _state) * 277803737u;
        word = word >> 22 ^ word;
        // 24 bits fit a float exactly, and the fraction stays below 1.
        return low + (high - low) * float(word >> 8) / float(0x1000000);
    }
    Vec3 Direction() {
        // Even heights with even angles spread directions evenly over a sphere; two even angles
        // would crowd them at the poles.
        float y = Between(-1, 1), angle = Between(0, 2 * kPi), flat = std::sqrt(1 - y * y);
        return {flat * std::cos(angle), y, flat * std::sin(angle)};
    }

private:
    uint32_t _state;
};

// The values are spread evenly over t from 0 to 1, and there must be at least one. With three
// values, t = 0.75 gives place 1.5, halfway between the second and the third.
template <class T>
T Along(const std::vector<T>& values, float t) {
    float place = t * float(values.size() - 1);
    size_t index = std::min(size_t(place), values.size() - 1), next = std::min(index + 1, values.size() - 1);
    return Lerp(values[index], values[next], place - float(index));
}

struct Flight {
    Particle particle;
    bool alive;
};

// A particle in the effect's own space, `age` seconds after its birth.
Flight Fly(const Emitter& e, float age, uint32_t seed) {
    Dice dice(seed);
    float life = e.life * dice.Between(1 - e.vary, 1 + e.vary), t = age / life;
    if (t < 0 || t >= 1) return {{}, false};
    Vec3 way = dice.Direction();
    Vec3 place = e.at;
    if (e.ring > 0) way = Vec3{way.x, 0, way.z}.Normalized();
    // A ring puts particles on its rim. In a ball the cube root fills the volume evenly: a draw of
    // 0.125 gives half the radius, within which an eighth of the volume lies.
    place += way * (e.ring > 0 ? e.ring : e.ball * std::cbrt(dice.Between(0, 1)));
    place += e.box * Vec3{dice.Between(-0.5f, 0.5f), dice.Between(-0.5f, 0.5f), dice.Between(-0.5f, 0.5f)};
    Vec3 velocity =
        (e.velocity + way * e.out + dice.Direction() * e.spread) * dice.Between(1 - e.vary, 1 + e.vary);
    // The way flown while drag eats the speed away. With drag 2, a second carries it 0.43 times
    // its velocity instead of once; gravity is added without drag.
    float flown = e.drag > 0 ? (1 - std::exp(-e.drag * age)) / e.drag : age;
    place += velocity * flown + Vec3{0, e.gravity * age * age / 2, 0};
    if (e.orbit != 0) place = Quat::AngleAxis(e.orbit * age, {0, 1, 0}) * place;
    float size = Along(e.size, t) * dice.Between(1 - e.vary, 1 + e.vary);
    float turn = dice.Between(-e.tilt, e.tilt) + e.spin * age * (dice.Between(0, 1) < 0.5f ? -1.0f : 1.0f);
    return {{place, size, turn, Along(e.color, t)}, true};
}

}  // namespace

void ParticleEffect::DrawEmitter(WorldPainter& painter, const Emitter& emitter, uint32_t seed) const {
    Matrix4 placement = Holder().WorldMatrix();
    float scale = placement.Direction({0, 1, 0}).Length(),
          over = emitter.over < 0 ? data->length : emitter.over;
    // A burst of 5 and a rate of 10 over 1.5 seconds make 20 particles a round.
    int count = emitter.burst + int(emitter.rate * over + 0.5f);
    float longest = emitter.life * (1 + emitter.vary);
    int lastRound = data->loop ? int(_time / data->length) : 0;
    // Earlier rounds have died out and are skipped. With length 2, births over 1 second and a
    // longest life of 1.5, at time 7 rounds 2 and 3 are looked at; round 1 was gone by 4.5.
    int firstRound = std::max(0, int((_time - longest - over - emitter.start) / data->length));
    std::vector<Particle> particles;
    for (int round = data->loop ? firstRound : 0; round <= lastRound; ++round) {
        for (int i = 0; i < count; ++i) {
            float wait =
                i < emitter.burst ? 0 : over * float(i - emitter.burst) / float(count - emitter.burst);
            float born = float(round) * data->length + emitter.start + wait;
            // Births only get later within a round, so the rest can be skipped as well.
            if (born > _time || born >= _stopped) break;
            auto [particle, alive] = Fly(emitter, _time - born, seed + uint32_t(round * count + i));
            if (!alive) continue;
            particle.position = placement.Point(particle.position);
            // The placement is that of now, so the particle is moved back to where the object was
            // at its birth and stays behind as the object moves on.
            if (emitter.trail) particle.position += PositionAt(born) - Holder().WorldPosition();
            particle.size *= scale;
            particle.color = particle.color * startColor;
            particles.push_back(particle);
        }
    }
    painter.Draw(particles, emitter.sprite ? *emitter.sprite : Texture(),
                 emitter.glow ? Blend::Additive : Blend::Alpha);
}

void ParticleEffect::Draw(WorldPainter& painter) const {
    if (!_playing) return;
    uint32_t seed = 1;
    // Each emitter gets a seed of its own, so two alike don't draw the same particles on top of
    // each other.
    for (const Emitter& emitter : data->emitters) DrawEmitter(painter, emitter, seed += 7919);
}

COMPONENTS(ParticleEffect)
