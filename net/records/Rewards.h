// What most answers give the player: items, monsters and equipment.
#pragma once

#include "net/wire/Wire.h"

// An item and how many of it.
struct ZVItemList {
    int32_t _ItemId = 0;
    int32_t _Quantity = 0;
    WIRE(ZVItemList, property(_ItemId), property(_Quantity))
};

// A new monster of the player's.
struct ZVSequenceList {
    int32_t _MonsterSequenceId = 0;  // under which the player owns it
    int32_t _MonsterId = 0;
    int32_t _RarityId = 0;
    int32_t _OccupationId = 0;
    float _SizeScale = 0;
    int32_t _Level = 0;
    int32_t _Star = 0;
    WIRE(ZVSequenceList, property(_MonsterSequenceId), property(_MonsterId), property(_RarityId),
         property(_OccupationId), property(_SizeScale), property(_Level), property(_Star))
};

// A piece of equipment of the player's.
struct ZVEquipList {
    int32_t _EquipSequenceId = 0;
    int32_t _EquipId = 0;
    int32_t _MonsterSequenceId = 0;  // who wears it; 0: nobody
    int32_t _Fluxing = 0;            // refinement level
    WIRE(ZVEquipList, property(_EquipSequenceId), property(_EquipId), property(_MonsterSequenceId),
         property(_Fluxing))
};

// The three lists of a reward answer, whatever it calls them.
struct RewardLists {
    const std::vector<ZVItemList>& items;
    const std::vector<ZVSequenceList>& monsters;
    const std::vector<ZVEquipList>& equipment;
};

// Declares them in an answer; WIRE names them with rewards(_ItemList). Answers differ in the first one's
// name.
#define REWARDS(_ItemList)                      \
    std::vector<ZVItemList> _ItemList;          \
    std::vector<ZVSequenceList> _MonsterList;   \
    std::vector<ZVEquipList> _MonsterEquipList; \
    RewardLists Rewards() const { return {_ItemList, _MonsterList, _MonsterEquipList}; }
#define WIRE_rewards(_ItemList) WIRE_plain(_ItemList) WIRE_plain(_MonsterList) WIRE_plain(_MonsterEquipList)
