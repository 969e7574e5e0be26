// A monster gets its star: those who leave fly to it as lights, and it shows itself anew.
#pragma once

#include "monsters/detail/GrowthEffects.h"
#include "monsters/detail/MonsterStage.h"
#include "shell/MessagePops.h"

class EvolveResultUIPage : public UIPageBase {
    PANEL(EvolveResultUIPage, UIPageBase, field(EvolveVFX), field(_rays), field(StaticResult), field(_stage),
          field(_name), field(_stars), field(_textLevel), action(ClosePage))

public:
    static Task<> Open(int sequenceId, MonsterList::value_type before, MonsterList used);
    void ReceiveMessage(const ValueList& parameters) override;

private:
    Routine StartShowResult();
    void ClosePage();

    Ref<VFX_100092> EvolveVFX;
    Ref<UIImage> _rays;
    Ref<SceneObject> StaticResult;  // seen once all lights have arrived
    Ref<MonsterStage> _stage;
    Ref<UIText> _name, _textLevel;
    Ref<Group_EvolveStar> _stars;
    MonsterList::value_type _monster;
    bool _canClose = false;
};
