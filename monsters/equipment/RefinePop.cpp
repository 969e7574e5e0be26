/*
 * Tries to raise a piece by one level at a time and shows what comes of it. SetPop fills the
 * screen from the piece and its next level, RefineEvent sends a try, and PlayResult shows success
 * or failure before it fetches the piece again and calls SetPop. _isBusy covers this whole path,
 * holding back further tries and closing until the result has been seen.
 */
#include "monsters/equipment/RefinePop.h"

#include "data/MonsterBattlePower.h"
#include "economy/ItemSystem.h"
#include "economy/items/ItemWidgets.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioManager.h"
#include "framework/ui/UIManager.h"
#include "monsters/equipment/EquipmentPops.h"
#include "shell/Services.h"
#include "story/guide/GuideSystem.h"

Task<> RefinePop::Open(EquipSystem::Piece piece) { co_await OpenWith<RefinePop>({std::move(piece)}); }

void RefinePop::ReceiveMessage(const ValueList& parameters) {
    ThisMonsterEqData = parameters.at(0).As<EquipSystem::Piece>();
    SetPop();
}

void RefinePop::SetPop() {
    constexpr int kChance = 2592, kNothingBreaks = 2807, kMasterpiece = 2809;
    const auto& row = ThisMonsterEqData->EquipBaseData;
    if (!row) return;
    // No next level, be it at level 9 or for want of a row, switches the whole popup to its
    // finished state: no chance, no price, no gain.
    auto next = row->Fluxing < EquipmentConfirmPop::kMaxRefineLevel
                    ? SelectEquipMent(row->EquipId, row->Fluxing + 1)
                    : nullptr;
    _icon->SetSimpleEqData(row.get());
    _textName->SetText(DataText("ITEM_NAME_", row->EquipId));
    _textRank->SetText(EquipRankName(row->EquipRank));
    _textRank->SetColor(EquipRankColor(row->EquipRank));
    _textNow->SetText(Format("+{0}", row->Fluxing));
    _now->SetPropertyDatas(EquipSystem::GetEquipBuffNumbers(*row));
    _groupNext->SetActive(bool(next));
    _textTip->SetText(Text(next ? kNothingBreaks : kMasterpiece));
    // The chance is a fraction and is rounded to whole percent: 0.35 reads 35, and 0.125 reads 13.
    _textChance->SetText(next ? Format(Text(kChance), std::lround(row->FluxingChance * 100)) : "");
    int owned = System<ItemSystem>()->GetOwnItemCount(row->FluxingItemId);
    _isPaid = next && owned >= row->FluxingQuantity;
    ShowItemIcon(_imageMaterial, row->FluxingItemId);
    ShowPrice(*_textMaterial, next ? row->FluxingQuantity : 0, next ? owned : 0);
    if (next) {
        _textNext->SetText(Format("+{0}", next->Fluxing));
        _next->SetPropertyDatas(EquipSystem::GetEquipBuffNumbers(*next));
    }
    // A piece that nobody wears finds no monster here, and the team's power is left as it is.
    auto* wearer = User().UserMonsters.Find(ThisMonsterEqData->EquipMonsterSeqID);
    if (wearer) ShowTeam(**wearer, next ? PowerGain(**wearer, *next) : 0);
}

int64_t RefinePop::PowerGain(const UserMonsterDataModel& wearer, const MonsterEquipDataModel& next) const {
    MonsterEquipment before(User(), wearer);
    // Works on a copy, so that `before` still holds the old piece when the two totals are
    // compared. With 12400 after and 12150 before, the gain is 250.
    auto refined = before.pieces;
    for (auto& piece : refined)
        if (piece.EquipId == next.EquipId) piece = next;
    return MonsterBattlePower::MonsterFullAP(wearer, MonsterEquipment(refined)) -
           MonsterBattlePower::MonsterFullAP(wearer, before);
}

int RefinePop::GrowCaption() const {
    constexpr int kRefine = 2805, kHighest = 2806;
    // Reads what SetPop has switched on or off, so the caption is right only after SetPop has run.
    return _groupNext->ActiveSelf() ? kRefine : kHighest;
}

// A try is paid whether it works or not, and whatever has become of this popup.
Task<> RefinePop::RefineEvent() {
    if (std::exchange(_isBusy, true)) co_return;
    // CanGrow looks at _isBusy, so this comes after the flag is set, and again once it is cleared.
    PowerCtrl();
    // A copy, because the answer must charge the item and quantity of the level that was sent,
    // even if the piece has been replaced or the popup is gone by then.
    const MonsterEquipDataModel row = *ThisMonsterEqData->EquipBaseData;
    int sequenceId = ThisMonsterEqData->SequenceID;
    // Has three states: empty if no answer came, false for a failed try, true for a success. Empty
    // skips the animation and tells the guide of a refusal.
    std::optional<bool> worked;
    co_await System<EquipSystem>()->UpgradeEquipPacket(
        sequenceId, row.EquipId, row.Fluxing, [&worked, row](int, const auto& answer) {
            constexpr int kWorked = 1;
            worked = answer->_Ans == kWorked;
            System<ItemSystem>()->ModifyUserItem(row.FluxingItemId, row.FluxingQuantity,
                                                 QuantityChange::Less);
            User().BattlePowerIsDirty = true;
        });
    if (!Alive()) co_return;
    if (worked) co_await PlayResult(*worked, sequenceId);
    // PlayResult waits too, so the popup may have gone since the check above.
    if (!Alive()) co_return;
    _isBusy = false;
    PowerCtrl();
    auto guide = System<GuideSystem>();
    if (!guide->IsBeginnerTrain) co_return;
    if (worked)
        guide->OnAfterEquipUpgradeAnimationsFinished();
    else
        guide->OnEquipUpgradeRefused();
}

// It jumps and shines, or shakes in a puff of smoke, before the numbers tell.
Task<> RefinePop::PlayResult(bool worked, int sequenceId) {
    constexpr int kEffect = 1600, kNumbers = 700;  // ms
    ZVDebugMsg::CustomDebugLog(worked ? "精煉成功" : "精煉失敗", worked ? "yellow" : "red");
    SceneObject& piece = _icon->Holder();
    AudioManager::PlaySoundEffect(worked ? "Sound_LevelUp" : "Sound_Cancel");
    GameApplication::Instance()->VFXset(worked ? "100605" : "100502", UIRect::Ensure(piece), kEffect);
    if (worked) {
        piece.scale = {1.5f, 1.5f, 1};
        Tween::Scale(piece, {1, 1, 1}, 1.2f, {.ease = Ease::OutBounce});
    } else {
        piece.rotation = Quat::Euler({0, 0, 24});
        Tween::Turn(piece, Quat(), 1.2f, {.ease = Ease::OutElastic});
    }
    co_await Delay(kEffect);
    if (!Alive()) co_return;
    // Fetched only after the effect, so the old numbers stay up until then. A failed try finds the
    // piece at its old level, and SetPop still has to run to show what is left of the material.
    if (auto* refined = User().UserMonsterEquips.Find(sequenceId)) ThisMonsterEqData = *refined;
    SetPop();
    // The popup stays busy a little longer, so the new numbers can be read before another try or a
    // close.
    co_await Delay(kNumbers);
}

void RefinePop::Close() {
    if (!_isBusy) CloseThen({});
}

COMPONENTS(RefinePop)
