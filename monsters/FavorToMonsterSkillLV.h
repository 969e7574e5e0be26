// What the favour table says of a monster at a favour level, which may be one above the table's last. Raises
// ZVException when the table has no such row.
#pragma once

class FavorToMonsterSkillLV {
public:
    // The level of its skills, which follow the favour one level behind.
    static int ConvertToMonsterSkillLevel(int MonsterID, int RairtyID, int FavorLevel);
    // The highest favour level it can reach.
    static int GetFavorLevelMax(int MonsterID, int RairtyID, int FavorLevel);
};
