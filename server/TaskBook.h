// What players have done, counted for their tasks where it happens:
//     CountForTasks(context, player, EnumConditionType::LvUpMonster);
#pragma once

#include "data/tables/Tasks.h"
#include "server/GameServer.h"

// `id` says which one, where tasks ask for a certain stage, monster or page.
void CountForTasks(Player& player, EnumConditionType condition, int id = 0, int quantity = 1);
inline void CountForTasks(RequestContext&, Player& player, EnumConditionType condition, int id = 0,
                          int quantity = 1) {
    CountForTasks(player, condition, id, quantity);
}
// Something was counted since the client last asked for the tasks.
bool TasksHaveChanged(Player& player);
