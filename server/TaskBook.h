// What players have done, counted for their tasks. Families tell it, and the client asks for the tasks anew:
//     CountForTasks(context, player, EnumConditionType::LvUpMonster);
#pragma once

#include "data/tables/Tasks.h"
#include "server/GameServer.h"

// `id` says which one, where tasks ask for a certain stage, monster or page.
void CountForTasks(RequestContext& context, Player& player, EnumConditionType condition, int id = 0,
                   int quantity = 1);
