// The people whom a local server plays beside its own players: who they are, what they fight with, their
// guilds and what they say.
#pragma once

#include "data/tables/Questions.h"
#include "data/tables/StageRows.h"

enum class Speech { Chinese = 1, English, Japanese };

struct NeighbourDataModel {
    TABLE(NeighbourDataModel, "neighbour", key(Id), ints(Id), texts(Name, HeadMarkId),
          ints(Language,  // a Speech
               GuildId, Begin,
               Reach))  // the stages where they stand when a server begins, and where they settle
};
const std::vector<NeighbourDataModel>& SelectAllNeighbours();

struct NeighbourGuildDataModel {
    TABLE(NeighbourGuildDataModel, "neighbourguild", key(Id), ints(Id), texts(Name, Introduce),
          ints(Language, Level, HeadIconId, JoinType, PositionType, ClaimStage))
};
inline auto SelectAllNeighbourGuilds() { return SelectRows<NeighbourGuildDataModel>(); }

// The team of who has come to that stage. Where MonsterId is 0, each has a kind of its own.
struct NeighbourTeamDataModel : EquippedEnemy {
    TABLE(NeighbourTeamDataModel, "neighbourteam", key(Stage, SetPoint), ints(Stage),
          inherited(SetPoint, MonsterId, RarityId, OccupationId, Level, Star, SizeScale, StrengthCount,
                    EquipId1, EquipIdFluxing1, EquipId2, EquipIdFluxing2, EquipId3, EquipIdFluxing3, EquipId4,
                    EquipIdFluxing4, EquipId5, EquipIdFluxing5, EquipId6, EquipIdFluxing6))
};
// Of the last of the table's stages that isn't beyond this one.
const std::vector<NeighbourTeamDataModel>& SelectNeighbourTeam(int32_t stage);

enum class Occasion { Chat = 1, GuildChat, RoleTalk, Answer };

// {0} is the stage that the speaker has come to; in an answer, the name of who is answered.
struct NeighbourLineDataModel {
    TABLE(NeighbourLineDataModel, "neighbourline", key(Id), ints(Id, Occasion),
          ints(FromHour, ToHour),  // of the day, both included
          texts(Hears,  // answers only: a regular expression for what they answer; empty: anything else
                ZHTW, EN, JP))
    const std::string& In(Speech speech) const {
        return speech == Speech::Chinese ? ZHTW : speech == Speech::English ? EN : JP;
    }
};
const std::vector<NeighbourLineDataModel>& SelectNeighbourLines(Occasion occasion);
