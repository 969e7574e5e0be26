// The events for a limited time and their games.
#pragma once

#include "app/FeatureSystem.h"
#include "net/packets/RichManPacket.h"

class NewActivitySystem : public FeatureSystem {
public:
    // Has the server bring the player's dice board up to date: a new day brings new rolls.
    Task<bool> UpdateRichMan(bool isLoading) { return m_richmanPacket.UpdateRichMan({}, isLoading); }

private:
    RichManPacket m_richmanPacket;
};
