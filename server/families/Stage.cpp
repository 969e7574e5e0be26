// The main line's stages.
#include "net/packets/StagePacket.h"
#include "server/GameServer.h"

static ZVRR_StageGetDifficultRecord GetHardStages(Player& player, const ZVR_StageGetDifficultRecord&) {
    return player.Part<ZVRR_StageGetDifficultRecord>();
}

SERVER_OPERATIONS({StagePacket::NetSysEvt::GetDifficultRecord, GetHardStages})
