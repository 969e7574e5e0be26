#include "monsters/detail/StrengthenUIPop.h"

#include "shell/Notice.h"
#include "shell/Pictures.h"
#include "shell/Services.h"
#include "economy/ItemSystem.h"
#include "economy/items/ItemWidgets.h"

// As the player reads it: rates and factors are percentages.
static float ShownValue(const StrengthenDataModel& step) {
    constexpr int kAmount = 1;
    int type = step.QualityType;
    bool isRate = type == 104 || type == 105 || (type >= 109 && type <= 113) || (type >= 115 && type <= 124);
    return step.DataType == kAmount && !isRate ? step.QualityNumber : step.QualityNumber * 100;
}

static std::string Describe(const StrengthenDataModel& step) {
    constexpr int kUnlocksSkill = 107, kRaisesSkill = 108;
    if (step.QualityType == kUnlocksSkill || step.QualityType == kRaisesSkill)
        return DataText(Format("SKILL_NAME_{0}-{1}", step.SkillId, step.SkillLevel));
    return Format(DataText(Format("STRENGTHEN_INFO_{0}-{1}", step.StrengthenId, step.OccupationId)),
                  ShownValue(step));
}

void StrengthenUIPop::ReceiveMessage(const ValueList& parameters) {
    auto* tag = parameters.at(0).Try<std::string>();
    if (!tag || *tag != "Strengthen") return;
    _monsterData = parameters.at(2).As<MonsterSystem::Monster>();
    ShowNextStep();
}

void StrengthenUIPop::ShowNextStep() {
    constexpr int kNoMore = 2413, kAllDone = 2414;
    auto steps = _monsterData->Strengthens();
    auto next = steps.NextStrengthen();
    ShowLevel(*_textNowLevel, *_imageNowLevel, steps.StrengthenCount());
    ShowLevel(*_textNextLevel, *_imageNextLevel, steps.StrengthenCount() + 1);
    if (next.empty() || _monsterData->Star < next.front()->Data.Star) {
        _isPaid = false;
        PowerCtrl();
        ShowNotice(kNoMore, kAllDone, [self = Ref<StrengthenUIPop>(this)] {
            if (self) self->Close();
        });
        return;
    }
    _strengthen = next.front()->Data;
    int owned = GameApplication::Instance()->GetSystem<ItemSystem>()->GetOwnItemCount(_strengthen.ItemId);
    _isPaid = owned >= _strengthen.Quantity;
    ShowItemIcon(_imageItemIcon, _strengthen.ItemId);
    ShowPicture(_imageStrengthenIcon, Format("{0}_LimitBreakIcon", _strengthen.QualityType));
    _textStrengthenContent->SetText(Describe(_strengthen));
    ShowPrice(*_textItemQuantity, _strengthen.Quantity, owned);
    ShowTeam(*_monsterData, MonsterSystem::GetMonsterIncreaseAP(*_monsterData, MonsterSystem::Strengthen));
}

void StrengthenUIPop::ShowLevel(UIText& text, UIImage& badge, int count) {
    text.SetText(std::to_string(count));
    badge.SetSprite(_spritesStrengthen.at(count < 20 ? 0 : count < 30 ? 1 : 2));
}

void StrengthenUIPop::PowerCtrl() {
    constexpr int kConfirm = 1063, kStrongEnough = 768;
    bool enough = IsStrongEnough();
    _textConfirm->SetText(Text(enough ? kStrongEnough : kConfirm));
    _buttonConfirm->SetInteractable(!enough && _isPaid);
}

Task<> StrengthenUIPop::OnConfirm() {
    if (std::exchange(_isSending, true)) co_return;
    MonsterSystem::Monster grown;
    co_await GameApplication::Instance()->GetSystem<MonsterSystem>()->SendMonsterStrengthenPacket(
        _monsterData->SequenceId, _strengthen.StrengthenId, _strengthen.ItemId, _strengthen.Quantity,
        [&grown](int, const MonsterSystem::Monster& monster) { grown = monster; });
    if (!Alive()) co_return;
    _isSending = false;
    if (!grown) co_return;
    _monsterData = grown;
    PlayGainOn(*_textNextLevel);
    ShowNextStep();
}

COMPONENTS(StrengthenUIPop)
