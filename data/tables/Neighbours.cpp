/*
 * Reads the tables of the neighbours, their teams and their lines through caches and returns const
 * references to what these hold, so callers share the rows and don't copy them.
 */
#include "data/tables/Neighbours.h"

#include "data/tables/Answers.h"

using namespace Zavel::Data;

TABLES(NeighbourDataModel, NeighbourGuildDataModel, NeighbourTeamDataModel, NeighbourLineDataModel)

const std::vector<NeighbourDataModel>& SelectAllNeighbours() {
    static Cache<std::monostate, std::vector<NeighbourDataModel>> s_all;
    return s_all.Get({}, [] { return SelectRows<NeighbourDataModel>(); });
}

const std::vector<NeighbourTeamDataModel>& SelectNeighbourTeam(int32_t stage) {
    static Cache<int32_t, std::vector<NeighbourTeamDataModel>> s_teams;
    return s_teams.Get(stage, [&] {
        // Takes the nearest stage at or below the one asked: with rows for 5 and 10, stage 7 gets
        // those of 5. Below the lowest, MAX is NULL, which equals nothing, and the team is empty.
        return QueryRows<NeighbourTeamDataModel>(Sql(),
                                                 "SELECT * FROM neighbourteam WHERE Stage = (SELECT "
                                                 "MAX(Stage) FROM neighbourteam WHERE Stage <= ?)",
                                                 {stage});
    });
}

const std::vector<NeighbourLineDataModel>& SelectNeighbourLines(Occasion occasion) {
    static Cache<int, std::vector<NeighbourLineDataModel>> s_lines;
    return s_lines.Get(int(occasion),
                       [&] { return SelectRows<NeighbourLineDataModel>({"Occasion"}, {int32_t(occasion)}); });
}
