/*
 * Keeps the grow button, its caption and the power switch in step for the popups built on this
 * base. Opening, flipping the switch and showing a team all end in PowerCtrl, which combines the
 * slot's powerOver flag with the static switch in GameSetting and asks the derived class for the
 * caption and for permission.
 */
#include "monsters/detail/GrowthPopBase.h"

#include "data/UnLockLv.h"
#include "data/tables/Stages.h"
#include "engine/core/Format.h"
#include "shell/GameSetting.h"
#include "shell/KivoExtension.h"
#include "shell/Services.h"

using Switch = GameSetting::SwitchSetting;

void GrowthPopBase::Initialize() {
    _togglePowerCtrl->onValueChanged.Add(this, &GrowthPopBase::OnPowerValueChanged);
}

void GrowthPopBase::OnStart() {
    Super::OnStart();
    bool matters = User().GameStage() >= kPowersMatter;
    bool isOn = matters && GameSetting::POWERSwitch == Switch::Open;
    _togglePowerCtrl->SetActive(matters);
    // Set without notice, as the handler is called by hand right after: it has to fill the caption
    // even when the value didn't change.
    _togglePowerCtrl->SetIsOnWithoutNotify(isOn);
    OnPowerValueChanged(isOn);
}

void GrowthPopBase::OnPowerValueChanged(bool isOn) {
    constexpr int kOn = 766, kOff = 767;
    GameSetting::POWERSwitch = isOn ? Switch::Open : Switch::Close;
    _textPowerCtrl->SetText(Text(isOn ? kOn : kOff));
    PowerCtrl();
}

void GrowthPopBase::ShowPrice(UIText& text, int price, int owned) const {
    text.SetText(Format("{0}/{1}", KivoExtension::CountFormat(price), KivoExtension::CountFormat(owned)));
    // Owning exactly the price is enough: 499 of 500 is insufficient, 500 isn't.
    text.SetColor(owned < price ? _colorInsufficient : _colorAdequate);
}

void GrowthPopBase::ShowTeam(const UserMonsterDataModel& monster, int64_t gain, bool afterStep) {
    constexpr int kMainLine = 1;
    bool known = bool(SelectStageBonus(User().GameStage(), kMainLine));
    bool inTeam = monster.CheakMonsterBattle(User().NowTeamId);
    _slotBattlePowerInfo->SetActive(known);
    if (known && afterStep)
        _slotBattlePowerInfo->UpdateSlot(gain, inTeam);
    else if (known)
        _slotBattlePowerInfo->SetSlot(gain, inTeam);
    PowerCtrl();
}

void GrowthPopBase::PowerCtrl() {
    constexpr int kStrongEnough = 768;
    bool enough = _slotBattlePowerInfo->powerOver && GameSetting::POWERSwitch == Switch::Open;
    _textGrow->SetText(Text(enough ? kStrongEnough : GrowCaption()));
    // Runs on each call that finds the team strong enough, so an override must bear being
    // repeated.
    if (enough) OnStrongEnough();
    _buttonGrow->SetInteractable(!enough && CanGrow());
}

COMPONENTS(GrowthPopBase)
