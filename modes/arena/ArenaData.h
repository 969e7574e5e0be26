// Players as the arena knows them: the player, opponents, the ranking and who has attacked. Some opponents
// are virtual: nobody plays them.
#pragma once

#include <cstdint>
#include <string>

// Tiers, a higher one is better.
enum class ArenaRank {
    Bronze_1 = 1,
    Bronze_2,
    Bronze_3,
    Bronze_4,
    Bronze_5,
    Silver_1,
    Silver_2,
    Silver_3,
    Silver_4,
    Silver_5,
    Gold_1,
    Gold_2,
    Gold_3,
    Gold_4,
    Gold_5,
    Diamond_1,
    Diamond_2,
    Diamond_3,
    Diamond_4,
    Diamond_5
};

struct ArenaPlayer {
    int64_t m_UserId = 0;
    int32_t m_ServerId = 0;
    std::string m_UserName, m_GuildName, m_UserHeadId;
    int32_t m_UserHeadFrameId = 0;
    bool m_IsVirtual = false;
    int32_t m_VirtualNameId = 0;
    int32_t m_DefBattlePower = 0;
    int32_t m_Fraction = 0;  // points
    ArenaRank m_Rank = ArenaRank::Bronze_1;
    int32_t m_LastRank = 0;

    std::string Name() const;  // as screens show it
};

struct ArenaUserDataModel : ArenaPlayer {
    static constexpr int32_t kUnranked = 99'999;  // and whatever is above
    int32_t m_Ranking = kUnranked;
    bool IsRanked() const { return m_Ranking > 0 && m_Ranking < kUnranked; }
};

struct ArenaRankingDataModel : ArenaUserDataModel {
    int32_t m_GuildId = 0;
};

struct ArenaBattleEnemyDataModel : ArenaPlayer {};

// A battle against the player's defence, and what that has won or lost by it.
struct ArenaHistoryDataModel : ArenaPlayer {
    enum class BattleResultStatus { Tie, Victory, Failed };

    int32_t m_Score = 0;
    BattleResultStatus ResultStatus() const {
        using enum BattleResultStatus;
        return m_Score > 0 ? Victory : m_Score < 0 ? Failed : Tie;
    }
};
