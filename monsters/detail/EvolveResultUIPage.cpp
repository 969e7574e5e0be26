/*
 * Shows a monster's new star as a timed scene. ReceiveMessage fills the effect and the texts while
 * StartShowResult plays the steps: first the effect, then the still result with the model, last
 * the stars. _canClose is set at the end and until then holds ClosePage back.
 */
#include "monsters/detail/EvolveResultUIPage.h"

#include "data/MonsterKeys.h"
#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioManager.h"
#include "framework/ui/UIManager.h"
#include "monsters/MonsterSystem.h"
#include "shell/Services.h"

Task<> EvolveResultUIPage::Open(int sequenceId, MonsterList::value_type before, MonsterList used) {
    co_await OpenWith<EvolveResultUIPage>({sequenceId, std::move(before), std::move(used)});
}

void EvolveResultUIPage::ReceiveMessage(const ValueList& parameters) {
    _monster = System<MonsterSystem>()->GetMonsterBySequenceId(parameters.at(0).As<int>());
    // ClosePage lets this through although _canClose is still false, because _monster is null;
    // otherwise the page couldn't be left.
    if (!_monster) return ClosePage();
    const auto& before = *parameters.at(1).As<MonsterList::value_type>();
    EvolveVFX->SetContent(before, parameters.at(2).As<MonsterList>(), *_monster);
    _name->SetText(DataText("MONSTER_NAME_", _monster->MonsterId));
    _stars->SetStar(_monster->Star);
    _textLevel->SetText(Format("Lv.{0}/{1}", _monster->Level, _monster->MaxLevel()));
    StartRoutine(StartShowResult());
}

Routine EvolveResultUIPage::StartShowResult() {
    Tween::TurnBy(_rays->Holder(), {0, 0, -360}, 30);
    AudioManager::PlaySoundEffect("Sound_Reward");
    co_await WaitSeconds(2.26f);
    EvolveVFX->SetActive(false);
    StaticResult->SetActive(true);
    _stage->Show(ModelKey(*_monster));
    constexpr int kShown = 3000;  // ms
    GameApplication::Instance()->VFXset("Fx_Triumph", UIRect::Ensure(_stage->Holder()), kShown);
    AudioManager::PlaySoundEffect("Sound_LevelUp");
    // The stars start at a tenth of their size and grow for 0.6 seconds, the same time the routine
    // waits before closing is allowed.
    _stars->Holder().scale = {0.1f, 0.1f, 1};
    Tween::Scale(_stars->Holder(), {1, 1, 1}, 0.6f, {.ease = Ease::OutBack});
    co_await WaitSeconds(0.6f);
    _canClose = true;
}

void EvolveResultUIPage::ClosePage() {
    if (_canClose || !_monster) UIManager::Instance()->CloseUI(*this, true);
}

COMPONENTS(EvolveResultUIPage)
