// The arena, where players fight each other's teams.
#pragma once

#include "app/FeatureSystem.h"
#include "net/packets/ArenaPacket.h"

class ArenaSystem : public FeatureSystem {
public:
    enum TeamType { AttackTeam = 1, DefenceTeam };

    Task<bool> SendArenaTeamGetAsync(int teamType, Done callback, bool isLoading);
    // Saves that team as it stands in the player's record.
    Task<bool> SendArenaTeamSetAsync(int teamType, Done callback);

    void ReplaceUserMonsterAtkTeam(int point, int sequenceId, bool isBattle);
    void ReplaceUserMonsterDefTeam(int point, int sequenceId, bool isBattle);

    // Uses up a shield: nobody can attack the player until ProtectEnd.
    Task<bool> SendArenaProtectAsync(PacketCallback<ZVRR_ArenaProtect> callback);
    DateTime ProtectEnd;

private:
    ArenaPacket m_ArenaPacket;
};
