// The team that a mode keeps for itself in the player's state. Its monsters carry the mode's mark, so that
// lists can show where they fight.
#pragma once

#include "data/state/UserData.h"
#include "net/records/Team.h"

struct ModeTeam {
    UserDataModel::Team& places;
    bool UserMonsterDataModel::*mark;

    // Puts a monster into a place, or empties the place. One that the player doesn't own changes nothing.
    void Replace(int point, int sequenceId, bool isBattle) const;
    // The whole team, as the server keeps it.
    void Load(const std::vector<ZVMonsterTeamList>& team) const;
};
