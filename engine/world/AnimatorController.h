// What an Animator can play: timed states, read from a text file. Each is named like the trigger or the flag
// that starts it. The first one runs when nothing else is asked for.
//
//     include Monster                    # the states of another file; those below replace them
//     state Idle loop=2.4                # seconds; goes on until another state is asked for
//         at 1.2 body.scale=1.03,0.96,1.03
//     state Atk_* length=0.7 blend=0.1   # Atk_0, Atk_1 ...; takes 0.1 seconds to come from the last pose
//         at 0.2 ease=OutBack body.turn=-20,0,0 body.move=0,0,-0.1
//         at 0.3 call=Hit(2)             # an operation of a component beside the animator
//     state Die length=0.9 hold=true     # stays in its last pose
//     state open next=opened             # goes on with another state
//     state Stage:2                      # runs while the number Stage is 2
//
// A pose names what differs from rest: node.move, turn (degrees), scale, alpha or color (of models); without
// a node, of the animator's own object. What a state moves begins at rest, and ends there unless it holds.
#pragma once

#include "engine/content/Content.h"
#include "engine/scene/Tween.h"

struct Outline;

// A name of a state or parameter, or the hash of one.
struct AnimatorName {
    AnimatorName(std::string_view name) : text(name), hash(Hash(name)) {}
    AnimatorName(const char* name) : AnimatorName(std::string_view(name)) {}
    AnimatorName(const std::string& name) : AnimatorName(std::string_view(name)) {}
    AnimatorName(int hash) : hash(hash) {}
    static constexpr int Hash(std::string_view name) {
        uint32_t hash = 2166136261u;
        for (char c : name) hash = (hash ^ uint8_t(c)) * 16777619u;
        return int(hash);
    }
    std::string text;  // empty when only the hash is known
    int hash;
};

enum class AnimatedPart : uint8_t { Move, Turn, Scale, Alpha, Color };

class AnimatorController {
public:
    struct Key {
        float time;
        Ease ease;  // of the way to this key
        Color value;
    };
    struct Track {
        int node;  // of Nodes()
        AnimatedPart part;
        std::vector<Key> keys;
        Color At(float time) const;
    };
    struct Call {
        float time;
        std::string operation;
        std::vector<std::string> arguments;
    };
    struct State {
        std::string name;
        float length = 1, blend = 0;
        bool loop = false, hold = false;
        std::string next;
        std::vector<Track> tracks;
        std::vector<Call> calls;
    };

    // Raises FormatException with the file and the line.
    static std::shared_ptr<AnimatorController> Parse(std::string_view text, const std::string& file);

    const std::vector<std::string>& Nodes() const { return _nodes; }
    const std::vector<std::shared_ptr<const State>>& States() const { return _states; }
    // None when there is no such state.
    std::shared_ptr<const State> Find(const AnimatorName& name) const;

private:
    void Include(const AnimatorController& other);
    void Add(std::shared_ptr<const State> state);
    void ReadPose(State& state, const Outline& pose);
    int Node(std::string_view name);

    std::vector<std::string> _nodes;
    std::vector<std::shared_ptr<const State>> _states;
};
