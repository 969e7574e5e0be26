// Hands a battle from the page that starts it to the battle scene. Pages that arrange a team read here what
// it is for. Values stay until the next battle's are written.
#pragma once

struct BattleSetting {
    enum BattleType {
        Main_Line = 1,
        Material,
        Cursade,
        Main_Line_Hard,
        Cursade_Multi,
        Arena,
        Arena_Virtual,
        Arena_BattleLayout,  // the player's own defence
        MagicTower,
        Altar,
        Daily_Challenge,
        Guild,
        Hell_Main_Line,
        Activity_RichMan
    };
    enum AltarType { Sun_Door = 1, Cloud_Door, Wind_Door, Thunder_Door, Rain_Door };

    static inline BattleType StageType = Main_Line;
    static inline AltarType StageAltarType = Sun_Door;  // for altars
};
