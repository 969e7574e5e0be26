// The statistics of one battle: from them the result page tells a player who didn't win what went wrong.
#pragma once

#include <cstdint>

struct Failed {
    // What the player's fighters did to the enemies' hit points, by who did it ...
    int32_t _URdamage = 0, _Specialdamage = 0, _Nomaldamage = 0;
    // ... by the class that was hit, and how much of it only because the attacker's class beats it.
    int32_t _Sworddamage = 0, _Speardamage = 0, _Rougedamage = 0, _Magedamage = 0, _Archerdamage = 0;
    int32_t _SworddamageAdd = 0, _SpeardamageAdd = 0, _RougedamageAdd = 0, _MagedamageAdd = 0,
            _ArcherdamageAdd = 0;
    // The hit points of the enemies of each class in a battle that wasn't won, and what was left of them.
    int32_t _SwordHp = 0, _SpearHp = 0, _RougeHp = 0, _MageHp = 0, _ArcherHp = 0;
    int32_t _SwordHpLast = 0, _SpearHpLast = 0, _RougeHpLast = 0, _MageHpLast = 0, _ArcherHpLast = 0;
};
