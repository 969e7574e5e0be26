// The classes that monsters fight as, by the number that the tables name them with (Arms).
#pragma once

namespace WeaponClass {

enum : int { Rookie = 1, Sword, Archer, Mage, Rogue, Spear = 7 };

// Each beats one other, round in a ring; rookies stand outside, and beat none (0).
constexpr int BeatenBy(int winner) {
    switch (winner) {
        case Sword:
            return Archer;
        case Archer:
            return Rogue;
        case Rogue:
            return Mage;
        case Mage:
            return Spear;
        case Spear:
            return Sword;
        default:
            return 0;
    }
}

}  // namespace WeaponClass
