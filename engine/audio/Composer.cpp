/*
 * Turns a text of notes into 16-bit stereo samples. Compose parses the text, and the constructor
 * of Piece does the rest in a fixed order: it reads the parts into notes timed in seconds, checks
 * their length and number, adds every note to a mix of floats, lays the echo over it and scales
 * the result into the clip. Mistakes in the text leave as FormatException with the line last read.
 * The loader registered for "sound" files goes through ComposeOnce, which shares short clips by
 * their text and may be entered by several threads.
 */
#include "engine/audio/Composer.h"

#include "engine/content/Content.h"
#include "engine/content/ReadFile.h"
#include "engine/content/Settings.h"
#include "engine/core/Number.h"
#include "engine/core/Text.h"

namespace {

constexpr int kRate = 44100;

struct Instrument {
    const char* name;
    std::array<float, 6> tones;  // how loud the ground tone and its overtones begin
    float attack;                // seconds until it is there,
    float decay;                 // until a third is left while it is held,
    float release;               // and after it is let go
    float noise = 0;             // breath and skin in place of tone
    float slide = 0;             // begins that much higher, as drums do
};
constexpr Instrument kInstruments[] = {
    {"bell", {1, 0, 0.35f, 0, 0.18f, 0.1f}, 0.002f, 0.35f, 0.3f},
    {"marimba", {1, 0.08f, 0, 0.3f, 0, 0}, 0.003f, 0.22f, 0.12f},
    {"harp", {1, 0.5f, 0.28f, 0.14f, 0.07f, 0.04f}, 0.003f, 0.5f, 0.25f},
    {"flute", {1, 0.22f, 0.1f, 0.03f, 0, 0}, 0.05f, 6, 0.09f, 0.012f},
    {"strings", {1, 0.55f, 0.4f, 0.22f, 0.16f, 0.1f}, 0.18f, 9, 0.3f},
    {"brass", {1, 0.8f, 0.65f, 0.45f, 0.3f, 0.2f}, 0.03f, 1.6f, 0.08f},
    {"bass", {1, 0.45f, 0.16f, 0.05f, 0, 0}, 0.006f, 0.6f, 0.08f},
    {"drum", {1, 0.1f, 0, 0, 0, 0}, 0.002f, 0.06f, 0.04f, 0.04f, 1.6f},
    {"snare", {0.5f, 0.2f, 0, 0, 0, 0}, 0.001f, 0.05f, 0.03f, 0.6f, 0.5f},
    {"shaker", {0, 0, 0, 0, 0, 0}, 0.006f, 0.025f, 0.02f, 1},
    {"hiss", {0, 0, 0, 0, 0, 0}, 0.03f, 0.5f, 0.05f, 1},
    {"wind", {0, 0, 0, 0, 0, 0}, 0.8f, 4, 1.2f, 0.5f},
};

// The start counts from the beginning of the part; Play adds where the repetition begins.
struct Note {
    float start, length;  // seconds
    float frequency;
};

struct PieceText {
    float tempo = 240, volume = 0.6f, echo = 0.15f;
    RECORD(PieceText, field(tempo), field(volume), field(echo))
};
struct PartText {
    float volume = 1, pan = 0;
    RECORD(PartText, field(volume), field(pan))
};

struct Part {
    const Instrument* instrument;
    PartText text;
    std::vector<Note> notes;
    float length = 0;  // seconds
};

// The constructor does all the work, and afterwards only the clip matters. _line follows the
// reading, so that Fail can name the place.
class Piece {
public:
    Piece(const Outline& top, const std::string& file)
        : _file(file), _line(top.line), _loops(top.Word(0) == "loop") {
        if (!_loops && top.Word(0) != "sound") Fail("a sound file begins with \"sound\" or \"loop\"");
        auto text = ReadSettings<PieceText>(top, file);
        // Asked this way round, the check also refuses a tempo that is not a number.
        if (!(text.tempo > 0)) Fail("tempo= must be above 0");
        // A tempo of 240 makes a step of 0.25 seconds.
        _step = 60 / text.tempo;

        std::vector<Part> parts;
        float longest = 0;
        for (const Outline& line : top.items)
            longest = std::max(longest, parts.emplace_back(ReadPart(line)).length);
        // Reading the parts has moved the line on; what fails from here on concerns the whole
        // sound.
        _line = top.line;
        constexpr float kLongest = 300;  // seconds
        // Must come before the cast below, since a float too large for size_t has no defined
        // result there.
        if (!(longest <= kLongest)) Fail("it takes longer than five minutes");
        _frames = size_t(longest * kRate);
        // Without frames a loop would divide by zero in Add.
        if (_frames == 0) Fail("there are no notes");
        constexpr float kMostNotes = 10'000;
        // Counts notes as often as they are played, plus one for each round, so that a part of
        // mere rests costs something too. A part of 3 seconds with 4 notes beside one of 8 seconds
        // counts 5 * 3 = 15. The division is sound because ReadPart lets no part of zero length
        // through.
        float notes = 0;
        for (const Part& part : parts)
            notes += float(part.notes.size() + 1) * std::ceil(longest / part.length);
        if (notes > kMostNotes) Fail("there are too many notes, those included that begin again");
        // Left and right samples alternate. A loop has exactly its own length, as Add wraps around
        // it; a sound gets three more seconds for echo and release.
        _mix.resize((_frames + (_loops ? 0 : kRate * 3)) * 2);
        // The small margin keeps summed rounding errors from starting one more round at the very
        // end. A last round may run past the end: its notes go into the tail of a sound or wrap to
        // the start of a loop.
        for (const Part& part : parts)
            for (float start = 0; start < longest - 0.001f; start += part.length) Play(part, start);
        AddEcho(text.echo);
        Finish(text.volume);
    }

    std::shared_ptr<AudioClip> clip = std::make_shared<AudioClip>();

private:
    [[noreturn]] void Fail(const std::string& text) const {
        throw FormatException(_file + ":" + std::to_string(_line) + ": " + text);
    }

    // Words behind the instrument and those on the lines below it form one run of time, in the
    // order they are written.
    Part ReadPart(const Outline& line) {
        _line = line.line;
        auto* instrument = std::find_if(std::begin(kInstruments), std::end(kInstruments),
                                        [&](auto& known) { return known.name == line.Word(0); });
        if (instrument == std::end(kInstruments)) Fail("there is no instrument \"" + line.Word(0) + "\"");
        Part part{instrument, ReadSettings<PartText>(line, _file), {}};
        ReadNotes(std::span(line.words).subspan(1), part);
        for (const Outline& more : line.items) {
            _line = more.line;
            ReadNotes(more.words, part);
        }
        // Rests alone are enough to pass. Zero length must not, because the constructor divides by
        // it and steps from round to round by it.
        if (part.length == 0) Fail("the " + line.Word(0) + " has no notes");
        return part;
    }

    // part.length is the point in time reached so far. At 240 steps a minute "C4+E4:2" adds two
    // notes with the same start, each 0.5 seconds long, and then moves that point on by 0.5.
    void ReadNotes(std::span<const std::string> words, Part& part) {
        for (const std::string& word : words) {
            if (word == "|") continue;
            size_t colon = word.find(':');
            // A length that can't be read becomes 0 and is refused by the next check.
            float steps = colon == word.npos ? 1 : TryParse<float>(word.substr(colon + 1)).value_or(0);
            if (!(steps > 0)) Fail("\"" + word + "\" has no length");
            // A rest adds no note but still moves the time on.
            if (word[0] != '.')
                for (const std::string& name : Split(word.substr(0, colon), "+"))
                    part.notes.push_back({part.length, steps * _step, Pitch(name)});
            part.length += steps * _step;
        }
    }

    float Pitch(const std::string& name) const {
        // The place of a letter is its number of half tones above C; the blanks keep room for the
        // black keys.
        static constexpr std::string_view letters = "C D EF G A B";
        size_t tone = name.empty() ? letters.npos : letters.find(name[0]);
        if (name.size() < 2 || tone == letters.npos || name[0] == ' ' || !isdigit(name.back()))
            Fail("\"" + name + "\" is no note");
        // A4 gives 9 + 48 = 57 and so exactly 440 Hz; C4 gives 48, nine half tones lower, about
        // 261.6 Hz.
        int half = int(tone) + (name[1] == '#') - (name[1] == 'b') + 12 * (name.back() - '0');
        return 440 * std::exp2(float(half - 57) / 12);
    }

    void Play(const Part& part, float start) {
        // In the middle both sides are at full volume, and pan only takes away from the far side:
        // 0.5 leaves the left at half and the right as it is.
        float left = part.text.volume * std::min(1.0f, 1 - part.text.pan);
        float right = part.text.volume * std::min(1.0f, 1 + part.text.pan);
        for (const Note& note : part.notes)
            Play(*part.instrument, {start + note.start, note.length, note.frequency}, left, right);
    }

    // Adds one note to the mix frame by frame, until it has faded to a thousandth or the mix ends.
    // Once let go it needs at most about seven times the release, as the logarithm of 1000 is 6.9.
    void Play(const Instrument& by, const Note& note, float left, float right) {
        constexpr float seconds = 1.0f / kRate;
        float phase = 0, loudness = 1, air = 0;
        // Noise is as bright as its note is high, and always as loud.
        const float bright = 1 - std::exp(-2 * kPi * 8 * note.frequency * seconds);
        // Smoothing by `bright` shrinks the variance of white noise by bright / (2 - bright);
        // dividing by the root of that makes up for it.
        const float breath = by.noise * 0.58f / std::sqrt(bright / (2 - bright));
        // Factors for a single frame: multiplied up over `decay` seconds they leave 1/e, about
        // 0.37.
        const float held = std::exp(-seconds / by.decay), released = std::exp(-seconds / by.release);
        for (size_t i = 0; loudness > 0.001f; ++i) {
            float time = float(i) * seconds;
            // Phase counts whole turns. A slide of 1.6 begins at 2.6 times the frequency and is
            // down to about 1.59 times after a thirtieth of a second.
            phase += note.frequency * (by.slide > 0 ? 1 + by.slide * std::exp(-time * 30) : 1) * seconds;
            // Dropping whole turns keeps the float precise in long notes, and overtones don't
            // jump, being whole multiples.
            phase -= std::floor(phase);
            // Unsigned arithmetic wraps around by design. The state runs on from note to note, so
            // noises differ within a piece, yet the same text gives the same samples.
            _noise = _noise * 1664525 + 1013904223;
            air += (float(int32_t(_noise)) / 2147483648.0f - air) * bright;
            // Overtones fade sooner than the ground tone, which makes the sound mild.
            float sample = breath * air * loudness, share = loudness;
            // At loudness 0.5 the ground tone is weighted by 0.5, the next by 0.25, the third by
            // 0.125.
            for (size_t n = 0; n < by.tones.size(); ++n, share *= loudness)
                if (by.tones[n] > 0) sample += by.tones[n] * share * Sine(phase * float(n + 1));
            sample *= std::min(1.0f, time / by.attack);
            if (!Add(size_t(note.start * kRate) + i, sample * left, sample * right)) return;
            loudness *= time < note.length ? held : released;
        }
    }

    // Turns must not be negative. The mask drops whole turns: 1.25 becomes 5120, then 1024, a
    // quarter turn.
    static float Sine(float turns) {
        // Not on the heap: workers may still compose when the program ends.
        static const auto table = [] {
            std::array<float, 4096> values;
            for (size_t i = 0; i < values.size(); ++i) values[i] = std::sin(2 * kPi * float(i) / 4096);
            return values;
        }();
        return table[size_t(turns * 4096) & 4095];
    }

    // What rings on past the end of a loop is heard at its start.
    bool Add(size_t frame, float left, float right) {
        if (_loops) frame %= _frames;
        if (frame * 2 >= _mix.size()) return false;
        _mix[frame * 2] += left;
        _mix[frame * 2 + 1] += right;
        return true;
    }

    void AddEcho(float amount) {
        // The echoes are taken from this copy, otherwise each would pick up those already added to
        // the mix.
        const std::vector<float> dry = _mix;
        const size_t delay = size_t(kRate * std::min(0.23f, _step * 1.5f));
        float loudness = amount;
        // Odd turns swap left and right, even ones don't. An amount of 0.5 gives echoes of 0.5,
        // 0.25 and 0.125.
        for (size_t turn = 1; turn <= 3; ++turn, loudness *= amount)
            for (size_t i = 0; i < dry.size(); i += 2)  // from side to side
                Add(i / 2 + delay * turn, dry[i + turn % 2] * loudness, dry[i + 1 - turn % 2] * loudness);
    }

    void Finish(float volume) {
        float peak = 0;
        for (float sample : _mix) peak = std::max(peak, std::abs(sample));
        if (peak == 0) Fail("nothing can be heard");
        // The loudest sample lands at volume * 32767, however many notes overlap, so the cast to
        // 16 bits can't overflow.
        float scale = Clamp01(volume) * 32767 / peak;
        size_t end = _mix.size();
        // Cuts the silent tail by whole frames, so that left and right stay paired, and leaves at
        // least one. A loop keeps its length, or its seam would shift.
        while (!_loops && end > 2 && std::abs(_mix[end - 1]) + std::abs(_mix[end - 2]) < peak * 0.002f)
            end -= 2;
        clip->samples.reserve(end);
        for (size_t i = 0; i < end; ++i) {
            // The last 200 frames fade out, so that a tail cut short doesn't click.
            float fade = _loops ? 1 : std::min(1.0f, float(end - i) / 400);
            clip->samples.push_back(int16_t(_mix[i] * scale * fade));
        }
    }

    // Refers to the caller's string, which must outlive the Piece.
    const std::string& _file;
    int _line;
    bool _loops;
    float _step = 0;     // seconds
    size_t _frames = 0;  // without what rings on
    std::vector<float> _mix;
    uint32_t _noise = 1;
};

// Composing takes long, and the same sounds are asked for again whenever content has been loaded anew. Music
// would take too much memory to be kept.
std::shared_ptr<AudioClip> ComposeOnce(const std::string& text, const std::string& file) {
    constexpr int kLongest = 3;  // seconds
    static std::mutex mutex;
    static std::unordered_map<std::string, std::shared_ptr<AudioClip>> composed;
    {
        std::scoped_lock lock(mutex);
        // The text alone is the key, so files of equal text share one clip.
        if (auto found = composed.find(text); found != composed.end()) return found->second;
    }
    // Composed without the lock, so others needn't wait. If two threads compose the same text at
    // once, emplace keeps the first clip and both get that one.
    auto clip = Compose(text, file);
    if (clip->Frames() > size_t(kLongest * clip->rate)) return clip;
    std::scoped_lock lock(mutex);
    return composed.emplace(text, std::move(clip)).first->second;
}

// The clip is composed while the inner function is being made, that is in the reading step;
// calling that function merely hands the clip over.
const bool g_declared = RegisterAsset<AudioClip>({"sound"}, [](const AssetLocation& at) {
    return std::function([clip = ComposeOnce(ReadText(at), at.file)] { return clip; });
});

}  // namespace

std::shared_ptr<AudioClip> Compose(std::string_view text, const std::string& file) {
    Outline outline = Outline::Parse(text, file);
    if (outline.items.size() != 1)
        throw FormatException(file + ": a sound file has one sound or loop at the top");
    return Piece(outline.items[0], file).clip;
}
