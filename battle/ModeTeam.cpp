/*
 * Keeps a mode's places and the marks on its monsters in step; Load goes through Replace for each
 * member.
 */
#include "battle/ModeTeam.h"

#include "shell/Services.h"

void ModeTeam::Replace(int point, int sequenceId, bool isBattle) const {
    auto monster = User().UserMonsters.Find(sequenceId);
    if (!monster) return;
    (**monster).*mark = isBattle;
    if (isBattle)
        places.Set(point, sequenceId);
    else
        places.Remove(point);
}

void ModeTeam::Load(const std::vector<ZVMonsterTeamList>& team) const {
    // Emptied first, so that places the new team doesn't name don't keep their old monster.
    places.Clear();
    for (const auto& member : team) Replace(member._Point, member._SequenceId, true);
}
