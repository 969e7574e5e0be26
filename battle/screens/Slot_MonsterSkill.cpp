/*
 * Keeps one skill button in step with its fighter. The fighter's events redraw the bars for health
 * and shield and show the ready sign, while charge and sparks are read anew in each update. Follow
 * must come first, as the event handlers use _fighter unchecked. A press queues the skill and
 * hides the ready sign.
 */
#include "battle/screens/Slot_MonsterSkill.h"

#include "battle/fighters/KivoCommon.h"
#include "data/MonsterKeys.h"
#include "framework/content/MonoObjectPool.h"
#include "framework/ui/UIManager.h"
#include "shell/Pictures.h"
#include "shell/Services.h"

Task<> Slot_MonsterSkill::Follow(KivoRoleObject& fighter, const UserMonsterDataModel& monster) {
    _fighter = &fighter;
    // Kept because the cooldown image is painted over when the fighter falls.
    _colorCharging = _imageMonsterSkillCd->GetColor();
    fighter.HpChanged.Add(this, &Slot_MonsterSkill::OnPlayerHpChanged);
    fighter.SvChanged.Add(this, &Slot_MonsterSkill::OnPlayerSVChanged);
    fighter.SkillCompleted.Add(this, &Slot_MonsterSkill::OnBeginPlayerSkillCompleted);
    OnPlayerHpChanged();
    OnPlayerSVChanged();
    ShowPicture(_imageMonsterIcon, MonsterIconKey(monster.MonsterId, monster.OccupationId));
    // The button may be gone once the effect has loaded, hence Alive(). Until then _loadedVFX is
    // empty and no sparks are shown.
    auto effect = co_await MonoObjectPool::GetAddressableParticleAsync("100606");
    if (effect) effect->SetActive(false);
    if (Alive()) _loadedVFX = effect;
}

void Slot_MonsterSkill::OnUpdate() {
    if (!_fighter) return;
    // The sparks fly over all windows, also over the one of the pause.
    bool runs = !KivoCommon::BattleEnd && !KivoCommon::_Pause;
    PlaySkillLoadedVFX(runs && _fighter->CheckVocationSkillOnPlay());
    SetDataImageMonsterSkillCd();
}

void Slot_MonsterSkill::PlaySkillLoadedVFX(bool queued) {
    // Acts only on a change, so the running effect isn't placed and started again in each update.
    if (!_loadedVFX || _loadedVFX->Holder().ActiveSelf() == queued) return;
    Vec2 place = UIRect::Ensure(Holder()).LocalToScreen({});
    _loadedVFX->Holder().SetWorldPosition(UIManager::Instance()->ScreenPointToWorldPoint(place));
    _loadedVFX->SetActive(queued);
}

void Slot_MonsterSkill::SetDataImageMonsterSkillCd() {
    bool lives = _fighter->HP() > 0;
    _imageMonsterSkillCd->SetColor(lives ? _colorCharging : _colorSkillBlack);
    // Covers what is still missing: a charge of 0.25 leaves 0.75 covered. Who has fallen is
    // covered fully.
    _imageMonsterSkillCd->SetFillAmount(lives ? 1 - _fighter->Percent() : 1);
}

void Slot_MonsterSkill::OnPlayMonsterSkill() {
    constexpr int kShown = 1500;  // milliseconds
    if (!_fighter || _fighter->HP() <= 0 || _fighter->Percent() < 1) return;
    GameApplication::Instance()->VFXset("100605", Holder().Get<UIRect>(), kShown);
    _fighter->AddVocationSkillToPlay();
    HideReady();
}

Task<> Slot_MonsterSkill::OnBeginPlayerSkillCompleted() {
    constexpr int kShownWhenAuto = 500;  // milliseconds
    _animatorMonsterSkill->SetActive(true);
    if (!KivoCommon::_SkillAuto) co_return;
    co_await Delay(kShownWhenAuto);
    // Asked again after the wait: if automatic play has been switched off meanwhile, the sign must
    // stay for the player to press.
    if (Alive() && KivoCommon::_SkillAuto) HideReady();
}

void Slot_MonsterSkill::OnPlayerHpChanged() {
    _imageMonsterHPBar->SetFillAmount(float(_fighter->HP()) / float(_fighter->_HPMax));
    if (_fighter->HP() <= 0) HideReady();
}

void Slot_MonsterSkill::OnPlayerSVChanged() {
    // Without a greatest shield there is nothing to divide by, so the share is 0 and the bar is
    // hidden.
    float shield = _fighter->_SVMax > 0 ? float(_fighter->SV()) / float(_fighter->_SVMax) : 0;
    _imageMonsterSVBar->SetFillAmount(shield);
    _imageMonsterSVBar->SetActive(shield > 0);
}

COMPONENTS(Slot_MonsterSkill)
