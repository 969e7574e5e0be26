// What players are in the arena. Opponents come from the server; virtual ones are made up.
#pragma once

#include <cstdint>
#include <string>

// Tiers, a higher one is better.
enum class ArenaRank {
    Bronze_1 = 1, Bronze_2, Bronze_3, Bronze_4, Bronze_5,
    Silver_1, Silver_2, Silver_3, Silver_4, Silver_5,
    Gold_1, Gold_2, Gold_3, Gold_4, Gold_5,
    Diamond_1, Diamond_2, Diamond_3, Diamond_4, Diamond_5
};

struct ArenaPlayer {
    int64_t m_UserId = 0;
    int32_t m_ServerId = 0;
    std::string m_UserName, m_GuildName, m_UserHeadId;
    int32_t m_UserHeadFrameId = 0;
    bool m_IsVirtual = false;
    int32_t m_DefBattlePower = 0;
    int32_t m_Fraction = 0;  // points
    ArenaRank m_Rank = ArenaRank::Bronze_1;
    int32_t m_LastRank = 0;
};

struct ArenaUserDataModel : ArenaPlayer {
    int32_t m_Ranking = 0;
};

struct ArenaBattleEnemyDataModel : ArenaPlayer {
    int32_t m_VirtualNameId = 0;
};
