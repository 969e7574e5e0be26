// On a button: opens the player's profile.
#pragma once

#include "engine/ui/UISelectable.h"

class PersonalProfilePopCoordinator : public Component {
    COMPONENT(PersonalProfilePopCoordinator, Component)

protected:
    void OnStart() override;
};
