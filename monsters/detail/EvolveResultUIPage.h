// A monster gets its star: those who leave fly to it as lights, and it shows itself anew.
#pragma once

#include "monsters/MonsterCells.h"
#include "monsters/MonsterLists.h"
#include "monsters/detail/MonsterStage.h"
#include "monsters/detail/MonsterWidgets.h"
#include "shell/MessagePops.h"

class EvolveResultUIPage : public UIPageBase {
    PANEL(EvolveResultUIPage, UIPageBase, field(_before), field(_materials), field(_rays), field(_result),
          field(_stage), field(_name), field(_stars), field(_textLevel), action(ClosePage))

public:
    static Task<> Open(int sequenceId, MonsterList::value_type before, MonsterList used);
    void ReceiveMessage(const ValueList& parameters) override;

private:
    Routine StartShowResult();
    void ClosePage();

    Ref<ScrollCell_Monster> _before;
    std::vector<Ref<ScrollCell_Monster>> _materials;
    Ref<UIImage> _rays;
    Ref<SceneObject> _result;  // seen once all lights have arrived
    Ref<MonsterStage> _stage;
    Ref<UIText> _name, _textLevel;
    Ref<Group_EvolveStar> _stars;
    MonsterList::value_type _monster;
    bool _canClose = false;
};
