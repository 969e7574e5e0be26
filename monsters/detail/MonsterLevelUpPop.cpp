#include "monsters/detail/MonsterLevelUpPop.h"

#include "app/GameSetting.h"
#include "app/Notice.h"
#include "app/Services.h"
#include "battle/KivoExtension.h"
#include "data/MonsterBattlePower.h"
#include "economy/ItemSystem.h"

using Switch = GameSetting::SwitchSetting;

// Before that stage nobody has to watch the battle power.
static constexpr int kPowersMatter = 11;

static int Owned(int itemId) { return GameApplication::Instance()->GetSystem<ItemSystem>()->GetOwnItemCount(itemId); }

std::optional<MonsterLevelUpPop::State> MonsterLevelUpPop::State::Next() const {
    State next{{}, soulGold - monster.MonsterData.LevelMoney, experience - monster.MonsterData.LevelEXP};
    auto grown = MonsterSystem::WithNextLevel(monster);
    if (!grown || next.soulGold < 0 || next.experience < 0) return {};
    next.monster = *grown;
    return next;
}

void MonsterLevelUpPop::Initialize() {
    _buttonLevelUp->onClick.Add(this, &MonsterLevelUpPop::OnButtonLevelUpClick);
    _buttonLevelUp->onLongPress.Add(this, &MonsterLevelUpPop::OnButtonLevelUpLongPress);
    _buttonLevelUp->onLongPressUp.Add(this, &MonsterLevelUpPop::MonsterLevelUp);
    _buttonLevelUp->onExit.Add(this, &MonsterLevelUpPop::MonsterLevelUp);
    _togglePowerCtrl->onValueChanged.Add(this, &MonsterLevelUpPop::OnPowerValueChanged);
}

void MonsterLevelUpPop::OnStart() {
    Super::OnStart();
    bool matters = User().GameStage() >= kPowersMatter;
    _togglePowerCtrl->SetActive(matters);
    bool isOn = matters && GameSetting::POWERSwitch == Switch::Open;
    _togglePowerCtrl->SetIsOnWithoutNotify(isOn);
    OnPowerValueChanged(isOn);
}

void MonsterLevelUpPop::ReceiveMessage(const ValueList& parameters) {
    auto* tag = parameters.at(0).Try<std::string>();
    if (!tag || *tag != "MonsterData") return;
    _now = _confirmed = {*parameters.at(1).As<MonsterSystem::Monster>(), Owned(kSoulGold), Owned(kMonsterExperience)};
    ShowState();
    constexpr int kMainLine = 1;
    _slotBattlePowerInfo->SetActive(bool(Tables().SelectStageBonus(User().GameStage(), kMainLine)));
    ShowTeam(false);
}

// ---------------------------------------------------------------- display

void MonsterLevelUpPop::ShowState() {
    _textLevelLow->SetText(std::to_string(_now.monster.Level));
    _textLevelNew->SetText(std::to_string(_now.monster.Level + 1));
    ShowNextLevel();
    PowerCtrl();
}

void MonsterLevelUpPop::ShowNextLevel() {
    const UserMonsterDataModel& monster = _now.monster;
    auto next = MonsterSystem::WithNextLevel(monster);
    for (auto& group : _growth) group->SetActive(bool(next));
    if (!next) return;
    MonsterEquipment equipment(User(), monster);
    int64_t power = MonsterBattlePower::MonsterFullAP(monster, equipment);
    int64_t nextPower = MonsterBattlePower::MonsterFullAP(*next, equipment);
    _increasePower = nextPower - power;
    auto show = [](UIText& now, UIText& then, int64_t value, int64_t nextValue) {
        now.SetText(std::to_string(value));
        then.SetText(std::to_string(nextValue));
    };
    show(*_textBattlePower, *_textBattlePowerNew, power, nextPower);
    show(*_textHP, *_textHPNew, monster.BasicHP(), next->BasicHP());
    show(*_textATK, *_textATKNew, monster.BasicATK(), next->BasicATK());
    show(*_textDEF, *_textDEFNew, monster.BasicDEF(), next->BasicDEF());
    ShowPrice(*_textConsumeItem_101, monster.MonsterData.LevelMoney, _now.soulGold);
    ShowPrice(*_textConsumeItem_401, monster.MonsterData.LevelEXP, _now.experience);
}

void MonsterLevelUpPop::ShowPrice(UIText& text, int price, int owned) {
    text.SetText(Format("{0}/{1}", KivoExtension::CountFormat(price), KivoExtension::CountFormat(owned)));
    text.SetColor(owned < price ? _colorInsufficient : _colorAdequate);
}

void MonsterLevelUpPop::ShowTeam(bool afterStep) {
    if (_slotBattlePowerInfo->IsActive() && (!afterStep || _levelNum != _now.monster.Level)) {
        bool inTeam = _now.monster.CheakMonsterBattle(User().NowTeamId);
        if (afterStep)
            _slotBattlePowerInfo->UpdateSlot(_increasePower, inTeam);
        else
            _slotBattlePowerInfo->SetSlot(_increasePower, inTeam);
        _levelNum = _now.monster.Level;
    }
    PowerCtrl();
}

// Whoever wants it stops here when the team is strong enough: a stronger one would lose the stage's bonus.
void MonsterLevelUpPop::PowerCtrl() {
    constexpr int kLevelUp = 713, kStrongEnough = 768;
    bool enough = _slotBattlePowerInfo->IsActive() && _slotBattlePowerInfo->powerOver &&
                  GameSetting::POWERSwitch == Switch::Open;
    _textLevelUp->SetText(Text(enough ? kStrongEnough : kLevelUp));
    if (enough) MonsterLevelUp();
    _buttonLevelUp->SetInteractable(!enough && _now.Next().has_value());
}

void MonsterLevelUpPop::OnPowerValueChanged(bool isOn) {
    constexpr int kOn = 766, kOff = 767;
    GameSetting::POWERSwitch = isOn ? Switch::Open : Switch::Close;
    _textPowerCtrl->SetText(Text(isOn ? kOn : kOff));
    PowerCtrl();
}

void MonsterLevelUpPop::PlayAnimationLevelUp() {
    constexpr int kShown = 1000;  // ms
    for (auto& number : {_textLevelNew, _textBattlePowerNew, _textHPNew, _textATKNew, _textDEFNew})
        GameApplication::Instance()->VFXset("100066", Ref<UIRect>(UIRect::Of(number->Holder())), kShown);
}

// ---------------------------------------------------------------- levels

void MonsterLevelUpPop::OnButtonLevelUpClick() {
    auto next = _now.Next();
    if (!next || _isSending) return;
    PlayAnimationLevelUp();
    Send(*next);
}

void MonsterLevelUpPop::OnButtonLevelUpLongPress() {
    if (_isSending) return;
    auto next = _now.Next();
    if (!next) return MonsterLevelUp();
    PlayAnimationLevelUp();
    _isLevelUp = true;
    _now = *next;
    ShowState();
    ShowTeam(true);
    if (!_now.Next()) MonsterLevelUp();
}

void MonsterLevelUpPop::Close() {
    MonsterLevelUp();
    CloseThen({});
}

void MonsterLevelUpPop::MonsterLevelUp() {
    if (std::exchange(_isLevelUp, false)) Send(_now);
}

// What the server refuses is as it was before.
Task<> MonsterLevelUpPop::Send(State wanted) {
    _isSending = true;
    MonsterSystem::Monster monster;
    auto answered = [&monster](int, const MonsterSystem::Monster& grown) { monster = grown; };
    co_await GameApplication::Instance()->GetSystem<MonsterSystem>()->SendMonsterLevelUpPacket(
        wanted.monster.SequenceId, wanted.monster.Level, wanted.soulGold, wanted.experience, answered);
    if (!Alive()) co_return;
    _isSending = false;
    if (monster) _confirmed = {*monster, wanted.soulGold, wanted.experience};
    _now = _confirmed;
    ShowState();
    ShowTeam(bool(monster));
    if (monster && monster->Level >= monster->LevelUpMax()) ShowHighestLevel();
}

void MonsterLevelUpPop::ShowHighestLevel() {
    constexpr int kHighest = 2411, kNoFurther = 2412, kOccupation = 733, kReadyForOccupation = 50170;
    bool transfer = _now.monster.CanTransfer();
    ShowNotice(transfer ? kOccupation : kHighest, transfer ? kReadyForOccupation : kNoFurther,
               [self = Ref<MonsterLevelUpPop>(this)] {
                   if (self) self->Close();
               });
}
