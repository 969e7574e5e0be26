// The material stages: what a player has used of them, and which were won.
#include "net/packets/ActionMenuPacket.h"
#include "server/GameServer.h"

static ZVRR_StageGetMaterialRecordList GetRecords(Player& player, const ZVR_StageGetMaterialRecord&) {
    return player.Part<ZVRR_StageGetMaterialRecordList>();
}
static ZVRR_StageGetMaterialWinList GetWinList(Player& player, const ZVR_StageGetMaterialWinList&) {
    return player.Part<ZVRR_StageGetMaterialWinList>();
}

using Purpose = ActionMenuPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GetMaterialRecord, GetRecords}, {Purpose::StageGetMaterialWinList, GetWinList})
