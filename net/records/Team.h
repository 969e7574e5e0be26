// The player's five teams, and the form in which every mode sends its own team.
#pragma once

#include "net/wire/Wire.h"

// A place in a team and the monster that stands there.
struct ZVMonsterTeamList {
    int32_t _Point = 0;
    int32_t _SequenceId = 0;
    WIRE(ZVMonsterTeamList, property(_Point), property(_SequenceId))
};

// The form in which a team travels, from any collection of (place, monster) pairs.
template <class Pairs>
std::vector<ZVMonsterTeamList> ToTeamList(const Pairs& team) {
    std::vector<ZVMonsterTeamList> list;
    for (auto& [place, monster] : team) list.push_back({place, monster});
    return list;
}

struct ZVRR_MonsterTeamList {
    int32_t _NowTeamId = 0;
    std::vector<ZVMonsterTeamList> _DataList1, _DataList2, _DataList3, _DataList4, _DataList5;
    WIRE(ZVRR_MonsterTeamList, property(_NowTeamId), fivePlain(_DataList))
};

// The player's five teams, and which one is in use. The hell mode has five of its own.
struct ZVR_MonsterTeamModify {
    int32_t _NowTeamId = 0;
    std::vector<ZVMonsterTeamList> _DataList1, _DataList2, _DataList3, _DataList4, _DataList5;
    WIRE(ZVR_MonsterTeamModify, property(_NowTeamId), fivePlain(_DataList))
};

struct ZVR_MonsterTeamBattle {
    int32_t _BattleResult = 0;
    std::vector<ZVMonsterTeamList> _DataList;
    WIRE(ZVR_MonsterTeamBattle, property(_BattleResult), plain(_DataList))
};

struct ZVRR_HellTeamGet {
    int32_t _NowTeamId = 0;
    std::vector<ZVMonsterTeamList> _DataList1, _DataList2, _DataList3, _DataList4, _DataList5;
    WIRE(ZVRR_HellTeamGet, property(_NowTeamId), fivePlain(_DataList))
};

struct ZVR_HellTeamSet {
    int32_t _NowTeamId = 0;
    std::vector<ZVMonsterTeamList> _DataList1, _DataList2, _DataList3, _DataList4, _DataList5;
    WIRE(ZVR_HellTeamSet, property(_NowTeamId), fivePlain(_DataList))
};

// Without members.
WIRE_EMPTY(ZVR_MonsterTeamGet, ZVRR_MonsterTeamModify, ZVRR_MonsterTeamBattle, ZVR_HellTeamGet,
           ZVRR_HellTeamSet)
