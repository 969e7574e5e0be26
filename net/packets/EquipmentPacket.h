// Owned equipment: who wears it, and its upgrades.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Monster.h"

// Reads the owned equipment through AskAsync and changes it through SendAsync, where a change is
// either one piece put on a monster, a whole set at once, or an upgrade. Pieces and monsters are
// named by their sequence ids, and the class holds no list of its own to bring up to date
// afterwards.
class EquipmentPacket : public PacketBase {
public:
    PURPOSES(EquipmentPacket, GetAllEquipments = 21901, SetMonsterEquipment = 21902, SpeedEquipment = 21903,
             UpgareEquipMent = 21904)

    Task<bool> GetAllEquipmentList(PacketCallback<ZVRR_GetEquipMentList> callback, bool isLoading) {
        return AskAsync(NetSysEvt::GetAllEquipments, ZVR_GetEquipMentList{}, std::move(callback),
                        {.isLoading = isLoading});
    }
    Task<bool> SetMonsterEquipment(int equipSequenceId, int equipId, int monsterSequenceId, int equipType,
                                   int fluxing, PacketCallback<ZVRR_SetMonsterEquipMent> callback) {
        // The purpose shares its name with this method; NetSysEvt:: tells them apart. All five
        // values are ints, so only their order gives them meaning.
        return SendAsync(
            NetSysEvt::SetMonsterEquipment,
            ZVR_SetMonsterEquipMent{equipSequenceId, equipId, monsterSequenceId, equipType, fluxing},
            std::move(callback));
    }
    Task<bool> SetMonsterAllEquipment(int monsterSequenceId, int equipType,
                                      PacketCallback<ZVRR_SetMonsterAllEquipMent> callback) {
        // The purpose for the whole set is SpeedEquipment. No piece is named, only the monster and
        // equipType.
        return SendAsync(NetSysEvt::SpeedEquipment, ZVR_SetMonsterAllEquipMent{monsterSequenceId, equipType},
                         std::move(callback));
    }
    Task<bool> UpgradeMonsterEquipment(int equipSequenceId, int equipId, int fluxing,
                                       PacketCallback<ZVRR_UpgareEquipMent> callback) {
        return SendAsync(NetSysEvt::UpgareEquipMent, ZVR_UpgareEquipMent{equipSequenceId, equipId, fluxing},
                         std::move(callback));
    }
};
