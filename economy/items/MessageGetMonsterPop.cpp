/*
 * Fills the popup with one monster: its cell, and its name looked up by MonsterId.
 */
#include "economy/items/MessageGetMonsterPop.h"

#include "shell/Strings.h"

void MessageGetMonsterPop::InitBySimpleMonsterData(const SimpleMonsterData& data) {
    monsterCell->SetMonsterData(data);
    monsterName->SetText(DataText("MONSTER_NAME_", data.MonsterId));
}

COMPONENTS(MessageGetMonsterPop)
