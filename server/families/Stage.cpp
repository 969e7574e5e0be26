// The main line's stages.
#include "net/packets/StagePacket.h"
#include "server/GameServer.h"

SERVER_OPERATIONS({StagePacket::NetSysEvt::GetDifficultRecord,
                   Kept<ZVRR_StageGetDifficultRecord, ZVR_StageGetDifficultRecord>})
