// The player's equipment: what there is, who wears it, and which suits are complete.
//
// A piece's EquipMonsterSeqID names a monster exactly when that monster has the piece at its place.
#pragma once

#include "data/tables/Equipment.h"
#include "data/tables/Monsters.h"
#include "net/packets/EquipmentPacket.h"
#include "shell/FeatureSystem.h"

enum class Enum_SetEquipType { PUT_ON, TAKE_OFF };

class EquipSystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    using Piece = std::shared_ptr<UserMonsterEquipDataModel>;

    // ---- loading
    Task<bool> SendAllGetMonsterEquipListPacket(Done callback, bool isLoading);

    // ---- changes; callbacks run only when the server has agreed, with 0
    Task<bool> SetMonsterEquipPacket(const Piece& piece, int monsterSeqID, Enum_SetEquipType type,
                                     Done callback);
    // The whole set; the server chooses what is put on.
    Task<bool> SetMonsterAllEquipPacket(int monsterSeqID, Enum_SetEquipType type, Done callback);
    // One try for the next level; the answer says whether it worked. The screen pays for it.
    Task<bool> UpgradeEquipPacket(int equipSeqID, int equipID, int level,
                                  PacketCallback<ZVRR_UpgareEquipMent> callback);

    // ---- lists
    std::vector<Piece> GetSortDatas() const;  // worn ones first, then by class, rank and place
    // Max: any place; -1: any rank, any class.
    std::vector<Piece> GetSpecPlaceEquipList(Enum_EquipPlace place, int rank, int arms) const;
    // The only ones that the backpack lists, until it closes.
    void SetFilterCondition(Enum_EquipPlace place = Enum_EquipPlace::Max, int rank = -1, int arms = -1);
    Enum_EquipPlace GetFilterEqPlace() const { return _filter.place; }
    int GetFilterEqRank() const { return _filter.rank; }
    int GetFilterEqArms() const { return _filter.arms; }
    bool MeetsFilterCondition(const Piece& piece) const { return _filter.Admits(*piece); }
    std::vector<Piece> GetMonsterEquips(const UserMonsterDataModel& monster) const;
    // Every kind for a place, as it is when it is new; the player may have none of them.
    static std::vector<MonsterEquipDataModel> GetAllSepcPlaceList(Enum_EquipPlace place);
    // The text for a place for which the player has nothing: whoever has no class can't wear anything.
    static int NothingToWear(int arms);
    // By the flags of GameSetting's equipment filters.
    static void FilterEquipmentList(std::vector<Piece>& pieces, int ranks, int classes, int parts);
    static std::vector<Piece> GetFilterEquipmentList(int ranks, int classes, int parts);

    // ---- suits, by the sequence ids of worn pieces; 0: an empty place
    std::shared_ptr<MonsterEquipSuitDataModel> CheckSuitActiveState(const std::vector<int>& eqSeqIDs) const;
    int GetSuitLevel(const std::vector<int>& eqSeqIDs) const;  // the lowest among them; -1: nothing is worn

    // ---- bonuses as the player reads them, each with its interface text: amounts, or shares as percentages
    using Line = OccupationQualityDataModel::Number;
    static std::string GetBuffNameID(int stat);     // the text that names an Enum_BuffAddType; "0": none
    static std::string GetArmsNameKey(int armsID);  // the text that names a class
    static bool isInteger(float share);             // it is a whole percentage
    static std::vector<Line> GetEquipBuffNumbers(const MonsterEquipDataModel& row);
    // The same of one of the player's own: without signs, shares as "4.6%".
    static std::vector<Line> GetEachOwnEquipBuffs(const UserMonsterEquipDataModel& piece);
    // Suits bring a skill and no bonuses of their own.
    static std::vector<Line> GetSuitBuffNumbers(const MonsterEquipSuitDataModel&) { return {}; }
    static std::vector<Line> GetSuitBuffAddNumbers(const MonsterEquipSuitDataModel&) { return {}; }
    // Summed over all that the monster wears, a line for every stat, in the order of a monster's own.
    std::vector<Line> GetEquipNumbers(const UserMonsterDataModel& monster) const;
    // The battle power of all that it wears.
    int64_t GetAllPowerInMonster(const UserMonsterDataModel& monster) const;

private:
    using Purpose = EquipmentPacket::NetSysEvt;
    std::vector<Piece> PiecesOf(const std::vector<int>& eqSeqIDs) const;

    struct Filter {
        Enum_EquipPlace place = Enum_EquipPlace::Max;
        int rank = -1, arms = -1;
        bool Admits(const UserMonsterEquipDataModel& piece) const;
    };

    EquipmentPacket m_EquipmentPacket;
    Filter _filter;
};
