// A monster that the player has just received. It takes no message:
//     OpenPopAsync<MessageGetMonsterPop>([=](auto& pop) { pop.InitBySimpleMonsterData(data); });
#pragma once

#include "monsters/MonsterCells.h"
#include "shell/MessagePops.h"

class MessageGetMonsterPop : public MessagePopBase, public UIMessage {
    PANEL(MessageGetMonsterPop, MessagePopBase, field(monsterCell), field(monsterName), action(Close))

public:
    void InitBySimpleMonsterData(const SimpleMonsterData& data);

private:
    Ref<ScrollCell_SimpleMonster> monsterCell;
    Ref<UIText> monsterName;
};
