// The daily challenge: the table names a stage for each half of a weekday.
#include "data/tables/GameTables.h"
#include "data/tables/Modes.h"
#include "net/packets/DailyChallengePacket.h"
#include "server/GameServer.h"

static ZVRR_DailyChallengeGetData GetData(Player&, const ZVR_DailyChallengeGetData&) {
    DateTime now = DateTime::Now();
    auto row = GameTables::Current().SelectDailyChallenge(now.DayOfWeek() == 0 ? 7 : now.DayOfWeek());
    if (!row) throw ServerError(kServerFailed);
    ZVRR_DailyChallengeGetData answer;
    answer._StageId = now.Hour() < 12 ? row->StageAMId : row->StagePMId;
    return answer;
}

SERVER_OPERATIONS({DailyChallengePacket::NetSysEvt::DailyChallenge_Get_Data, GetData})
