// Whether a monster shall begin anew: without its levels and steps, for all that they have cost.
#pragma once

#include "monsters/MonsterCells.h"
#include "monsters/MonsterSystem.h"
#include "shell/MessagePops.h"

class MonsterRestitutePop : public MessagePopBase {
    PANEL(MonsterRestitutePop, MessagePopBase, field(SelMonster), field(_textNowLevel),
          field(_textNowStrengthen), field(_textFree), field(_groupConsume), field(_textCost),
          field(_textOwn), field(_buttonConfirm), action(OnConfirm), action(Close))

public:
    static Task<> Open(MonsterSystem::Monster monster);
    // Whether there is anything to go back from.
    static bool IsPossible(const UserMonsterDataModel& monster);
    void ReceiveMessage(const ValueList& parameters) override;

private:
    Task<> OnConfirm();

    Ref<ScrollCell_Monster> SelMonster;
    Ref<UIText> _textNowLevel, _textNowStrengthen, _textCost, _textOwn;
    Ref<SceneObject> _textFree, _groupConsume;
    Ref<UIButton> _buttonConfirm;
    MonsterSystem::Monster _monster;
    RowOf<MonsterDecomposeLDataModel> _price;
};
