// The material stages: what a player has used of them, and which were won.
#include "net/packets/ActionMenuPacket.h"
#include "server/GameServer.h"

using Purpose = ActionMenuPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GetMaterialRecord,
                   Kept<ZVRR_StageGetMaterialRecordList, ZVR_StageGetMaterialRecord>},
                  {Purpose::StageGetMaterialWinList,
                   Kept<ZVRR_StageGetMaterialWinList, ZVR_StageGetMaterialWinList>})
