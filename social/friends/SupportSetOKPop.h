// Shows the monsters that a player lends: a friend's, or the player's own once they are set. Opened through
// GameApplication::OpenMonstersPop.
#pragma once

#include "data/state/SimpleMonsterData.h"
#include "shell/MessagePops.h"

// One of them at full length, on the sign of the suit that it wears. A tap tells more of it.
class Slot_SupportMonster : public Component {
    PANEL(Slot_SupportMonster, Component, field(OccClassIcon), field(Border), field(MonsterFullIcon),
          field(Rank0_SuitBorders), field(Rank1_SuitBorders), field(Rank2_SuitBorders), field(HasEqIcon),
          action(OpenSupportMonsterInfo))

public:
    void SetSupportMonster(const SimpleMonsterData& monster);

private:
    void OpenSupportMonsterInfo();

    Ref<UIImage> OccClassIcon, Border, MonsterFullIcon;
    // By the suit's rank, and each from new to fully refined.
    std::vector<std::shared_ptr<Sprite>> Rank0_SuitBorders, Rank1_SuitBorders, Rank2_SuitBorders;
    Ref<SceneObject> HasEqIcon;
    SimpleMonsterData m_saveSimpleMonsterData;
};

// The message is [title, content, monsters, type]; the type makes no difference here.
class SupportSetOKPop : public MessagePopBase {
    PANEL(SupportSetOKPop, MessagePopBase, field(Title), field(Content), field(MonsList), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

private:
    Ref<UIText> Title, Content;
    std::vector<Ref<Slot_SupportMonster>> MonsList;
};
