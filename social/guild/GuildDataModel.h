// A guild as the client knows it.
#pragma once

#include "net/records/Guild.h"

enum class GuildJoinType { Free, Apply };  // at once, or when a leader agrees
enum class GuildPositionType { None, Hardcore, Casual };

struct GuildDataModel {
    int SequenceId = 0;
    std::string Name, Introduce;
    int Level = 1, HeadIconId = 0;
    GuildJoinType JoinType = GuildJoinType::Free;
    GuildPositionType PositionType = GuildPositionType::None;
    int ClaimStage = 30;  // the stage that whoever joins must have cleared
    int MemberCount = 0;

    GuildDataModel() = default;
    explicit GuildDataModel(const ZVGuildList& row)
        : SequenceId(row._SequenceId),
          Name(row._Name),
          Introduce(row._Introduce),
          Level(row._Level),
          HeadIconId(row._HeadIconId),
          JoinType(GuildJoinType(row._JoinType)),
          PositionType(GuildPositionType(row._PositionType)),
          ClaimStage(row._ClaimStage),
          MemberCount(row._MemberCount) {}
};
