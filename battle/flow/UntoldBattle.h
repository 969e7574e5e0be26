// Who has fought loses neither what the battle has brought nor the chance that it has cost because the server
// was away, or the game was closed: an outcome is kept on this device until it has its answer, and told again
// with the player's next login.
#pragma once

#include "battle/flow/BattleReport.h"

// Keeps the reports that are sent as long as this is there.
class UntoldBattle {
public:
    explicit UntoldBattle(const BattleReport& report);
    ~UntoldBattle();
    UntoldBattle(const UntoldBattle&) = delete;

    // There is nothing to tell any more.
    static void Forget();
    // Of the player who has just logged in. True when the server has taken an outcome from before.
    static Task<bool> Tell();
};
