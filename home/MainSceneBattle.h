// A monster on the player's isle: it can walk about and have a scuffle. Nothing of that counts anywhere.
#pragma once

#include <array>
#include <optional>

#include "engine/scene/SceneObject.h"

class MainSceneBattle : public Component {
    COMPONENT(MainSceneBattle, Component)

public:
    // One blow. Those who live here don't mind.
    virtual void Injured() {}
    virtual bool Beaten() const { return false; }
    // From which side that one may join the fight against it, in degrees from the straight way. None when two
    // already do: more would stand inside each other.
    std::optional<float> SideFor(MainSceneBattle& opponent);

    // Puts a model there, in the size of the isle, facing the player.
    static void Place(SceneObject& model, Vec3 place);

protected:
    Routine TurnTo(float heading);  // degrees; at 180 it faces the player
    Routine StrollTo(Vec3 target);
    // Goes there and strikes until the other is beaten or gone.
    Routine Fight(Ref<MainSceneBattle> enemy, float side = 0);

    static constexpr float kToPlayer = 180, kSize = 2;  // beside the cottage, a monster is a giant

private:
    float _heading = kToPlayer;
    std::array<Ref<MainSceneBattle>, 2> _opponents;
};

// Comes from beyond the isle, quarrels with whoever is nearest and vanishes after a few blows.
class WildMonster : public MainSceneBattle {
    COMPONENT(WildMonster, MainSceneBattle)

public:
    void Injured() override;
    bool Beaten() const override { return _hp == 0; }

protected:
    void OnStart() override { StartRoutine(Live()); }

private:
    Routine Live();
    Routine Die();

    int _hp = 5;
};
