/*
 * Leads a monster through its strengthening steps, one at a time. ReceiveMessage stores the
 * monster, ShowNextStep puts its first open step on screen, and OnConfirm sends that step, takes
 * the grown monster from the answer and shows the step after it. The step kept in _strengthen is
 * both what is shown and what is sent, so ShowNextStep has to run before a confirm.
 */
#include "monsters/detail/StrengthenUIPop.h"

#include "economy/ItemSystem.h"
#include "economy/items/ItemWidgets.h"
#include "monsters/detail/GrowthEffects.h"
#include "monsters/detail/StrengthenListPop.h"
#include "shell/Notice.h"
#include "shell/Pictures.h"
#include "shell/Services.h"

void StrengthenUIPop::ReceiveMessage(const ValueList& parameters) {
    auto* tag = parameters.at(0).Try<std::string>();
    if (!tag || *tag != "Strengthen") return;
    _monsterData = parameters.at(2).As<MonsterSystem::Monster>();
    ShowNextStep();
}

void StrengthenUIPop::ShowNextStep() {
    constexpr int kNoMore = 2413, kAllDone = 2414, kNeedsStars = 2417;
    auto steps = _monsterData->Strengthens();
    auto next = steps.NextStrengthen();
    ShowLevel(*_textNowLevel, *_imageNowLevel, steps.StrengthenCount());
    ShowLevel(*_textNextLevel, *_imageNextLevel, steps.StrengthenCount() + 1);
    // Two cases end here: no step is left, or the next asks for more stars. At 3 stars, a step for
    // 4 gives the notice with a 4 in it, and closing follows from the notice's callback.
    if (next.empty() || _monsterData->Star < next.front()->Data.Star) {
        // CanGrow answers from this flag, so it is cleared before PowerCtrl runs.
        _isPaid = false;
        PowerCtrl();
        ShowNotice(kNoMore,
                   next.empty() ? Text(kAllDone) : Format(Text(kNeedsStars), next.front()->Data.Star),
                   [self = Ref<StrengthenUIPop>(this)] {
                       if (self) self->Close();
                   });
        return;
    }
    _strengthen = next.front()->Data;
    int owned = System<ItemSystem>()->GetOwnItemCount(_strengthen.ItemId);
    _isPaid = owned >= _strengthen.Quantity;
    ShowItemIcon(_imageItemIcon, _strengthen.ItemId);
    _textItemName->SetText(DataText("ITEM_NAME_", _strengthen.ItemId));
    ShowPicture(_imageStrengthenIcon, Format("{0}_LimitBreakIcon", _strengthen.QualityType));
    _textStrengthenContent->SetText(DescribeStep(_strengthen));
    ShowPrice(*_textItemQuantity, _strengthen.Quantity, owned);
    ShowTeam(*_monsterData, MonsterSystem::GetMonsterIncreaseAP(*_monsterData, MonsterSystem::Strengthen));
}

void StrengthenUIPop::ShowLevel(UIText& text, UIImage& badge, int count) {
    text.SetText(std::to_string(count));
    badge.SetSprite(_spritesStrengthen.at(StrengthenBadge(count)));
}

Task<> StrengthenUIPop::OnConfirm() {
    // A second tap while the request is under way ends here, so one step is not sent twice.
    if (std::exchange(_isSending, true)) co_return;
    MonsterSystem::Monster grown;
    co_await System<MonsterSystem>()->SendMonsterStrengthenPacket(
        _monsterData->SequenceId, _strengthen.StrengthenId, _strengthen.ItemId, _strengthen.Quantity,
        [&grown](int, const MonsterSystem::Monster& monster) { grown = monster; });
    if (!Alive()) co_return;
    _isSending = false;
    // Without a monster in the answer the same step stays on screen and can be tried again.
    if (!grown) co_return;
    _monsterData = grown;
    // The animation reads the count from _monsterData, so the grown monster must be stored first.
    PlayAnimationLevelUp();
    ShowNextStep();
}

void StrengthenUIPop::PlayAnimationLevelUp() {
    if (!_monsterData) return;  // a preview has none
    PlayGainOn(*_textNextLevel);
    PlayLevel(UIRect::Ensure(_textNowLevel->Holder()), _monsterData->Strengthens().StrengthenCount(), true);
}

COMPONENTS(StrengthenUIPop, StrengthenUIPopView)
