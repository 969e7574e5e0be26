// Who has fought loses neither what the battle has brought nor the chance that it has cost because the server
// was away: an outcome that gets no answer is kept on this device, and told again with the player's next
// login.
#pragma once

#include "battle/flow/BattleReport.h"

// Keeps a report that gets no answer as long as this is there.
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
