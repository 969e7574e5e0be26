// Recruitment: how likely each pool gives what.
#include "data/tables/GameTables.h"
#include "data/tables/Growth.h"
#include "data/tables/Shop.h"
#include "net/packets/CachaponPacket.h"
#include "server/GameServer.h"

static ZVRR_CachaponChanceList GetRates(Player&, const ZVR_CachaponChanceList&) {
    auto& tables = GameTables::Current();
    ZVRR_CachaponChanceList answer;
    for (const auto& [pool, row] : tables.SelectAllCachapon())
        for (const auto& chance : tables.SelectMonsterProbabilityByCachaponId(pool))
            answer._DataList.push_back(
                {pool, chance.MonsterId, chance.RarityId, chance.ClientChanceValue, chance.OrderBy});
    return answer;
}

SERVER_OPERATIONS({CachaponPacket::NetSysEvt::GetRateList, GetRates})
