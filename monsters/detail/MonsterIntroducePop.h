// Who a monster is: its story, and a large look at it.
#pragma once

#include "monsters/detail/MonsterStage.h"
#include "net/packets/TaskPacket.h"
#include "shell/MessagePops.h"

// The page that the collection book has of it.
class MonsterIntroducePop : public MessagePopBase {
    PANEL(MonsterIntroducePop, MessagePopBase, field(MonsterIcon), field(Name), field(Race), field(Expertise),
          field(Likes), field(Dislikes), field(Story), action(Close))

public:
    static Task<> Open(int monsterId, int rarityId, int occupationId);
    void ReceiveMessage(const ValueList& parameters) override;

private:
    void TellFirstView(int occupationId);

    Ref<UIImage> MonsterIcon;
    Ref<UIText> Name, Race, Expertise, Likes, Dislikes, Story;
    TaskPacket _taskPacket;
};

// The monster alone, as large as the screen; it turns and attacks as on its stage.
class MonsterInteractivePop : public MessagePopBase {
    PANEL(MonsterInteractivePop, MessagePopBase, field(_stage), action(Close))

public:
    static Task<> Open(std::string modelKey);
    void ReceiveMessage(const ValueList& parameters) override;

private:
    Ref<MonsterStage> _stage;
};
