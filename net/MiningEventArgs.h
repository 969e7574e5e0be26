// Where something can be mined: a site's id, or a miner's.
#pragma once

struct MiningEventArgs {
    explicit MiningEventArgs(int miningId) : MiningId(miningId) {}
    int MiningId;
};
