/*
 * Raises levels on two copies of the same state: `_now`, which is shown and may run ahead, and
 * `_confirmed`, which the server has agreed to. A click sends one level at once. A long press
 * moves `_now` forward locally, and the sum goes out when the press ends, the pointer leaves, no
 * further level can be paid or the popup closes. Send then sets `_now` back to `_confirmed`, which
 * has moved on only if the server agreed.
 */
#include "monsters/detail/MonsterLevelUpPop.h"

#include "economy/ItemSystem.h"
#include "monsters/detail/GrowthEffects.h"
#include "shell/Notice.h"
#include "shell/Services.h"
#include "story/guide/GuideSystem.h"

static int Owned(int itemId) { return System<ItemSystem>()->GetOwnItemCount(itemId); }

std::optional<MonsterLevelUpPop::State> MonsterLevelUpPop::State::Next() const {
    // The price comes from the level being left, not the one reached. With 500 gold and 300
    // experience, a level that costs 200 and 100 leaves 300 and 200. With 150 gold the rest would
    // be -50, so there is no next state; a rest of exactly 0 is allowed.
    State next{{}, soulGold - monster.MonsterData.LevelMoney, experience - monster.MonsterData.LevelEXP};
    auto grown = MonsterSystem::WithNextLevel(monster);
    if (!grown || next.soulGold < 0 || next.experience < 0) return {};
    next.monster = *grown;
    return next;
}

void MonsterLevelUpPop::Initialize() {
    Super::Initialize();
    _buttonLevelUp->onClick.Add(this, &MonsterLevelUpPop::OnButtonLevelUpClick);
    _buttonLevelUp->onLongPress.Add(this, &MonsterLevelUpPop::OnButtonLevelUpLongPress);
    _buttonLevelUp->onLongPressUp.Add(this, &MonsterLevelUpPop::MonsterLevelUp);
    // Leaving the button ends a hold just as letting go does. If both events arrive, the second
    // finds `_isLevelUp` already cleared and sends nothing.
    _buttonLevelUp->onExit.Add(this, &MonsterLevelUpPop::MonsterLevelUp);
}

void MonsterLevelUpPop::ReceiveMessage(const ValueList& parameters) {
    auto* tag = parameters.at(0).Try<std::string>();
    if (!tag || *tag != "MonsterData") return;
    _now = _confirmed = {*parameters.at(1).As<MonsterSystem::Monster>(), Owned(kSoulGold),
                         Owned(kMonsterExperience)};
    // ShowState comes first because it works out the `_increasePower` that ShowTeam is given.
    ShowState();
    ShowTeam(_now.monster, _increasePower);
}

// ---------------------------------------------------------------- display

void MonsterLevelUpPop::ShowState() {
    const UserMonsterDataModel& monster = _now.monster;
    _textLevelLow->SetText(std::to_string(monster.Level));
    _textLevelNew->SetText(std::to_string(monster.Level + 1));
    auto next = MonsterSystem::WithNextLevel(monster);
    for (auto& group : _growth) group->SetActive(bool(next));
    _increasePower = next ? _monsterDataDiffSet->SetMonsterDiffSet(monster, *next) : 0;
    ShowPrice(*_textConsumeItem_101, monster.MonsterData.LevelMoney, _now.soulGold);
    ShowPrice(*_textConsumeItem_401, monster.MonsterData.LevelEXP, _now.experience);
}

void MonsterLevelUpPop::PlayAnimationLevelUp() {
    PlayGainOn(*_textLevelNew);
    PlayLevel(UIRect::Ensure(_textLevelLow->Holder()), _now.monster.Level + 1, false);
    _monsterDataDiffSet->PlayGain();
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
    if (!next) return void(MonsterLevelUp());
    // Has to run before `_now` moves on, since it takes its target from the level shown plus one:
    // at level 7 it plays towards 8.
    PlayAnimationLevelUp();
    _isLevelUp = true;
    _now = *next;
    ShowState();
    ShowTeam(_now.monster, _increasePower, true);
    // Sends as soon as the last payable level is reached, without waiting for the button to be let
    // go.
    if (!_now.Next()) MonsterLevelUp();
}

void MonsterLevelUpPop::Close() {
    MonsterLevelUp();
    CloseThen({});
}

Task<> MonsterLevelUpPop::MonsterLevelUp() {
    // Clearing the flag while reading it makes this harmless to call repeatedly: release, exit,
    // closing and quitting all come through here, and only the first after a hold sends.
    if (std::exchange(_isLevelUp, false)) co_await Send(_now);
}

// What the server refuses is as it was before.
Task<> MonsterLevelUpPop::Send(State wanted) {
    _isSending = true;
    _isLevelUp = false;  // what a long press has added up goes with it
    // Stays empty unless the answer brings a grown monster, and that emptiness is what marks a
    // refusal below.
    MonsterSystem::Monster monster;
    auto answered = [&monster](int, const MonsterSystem::Monster& grown) { monster = grown; };
    co_await System<MonsterSystem>()->SendMonsterLevelUpPacket(
        wanted.monster.SequenceId, wanted.monster.Level, wanted.soulGold, wanted.experience, answered);
    if (!Alive()) co_return;
    _isSending = false;
    // The monster is the server's, but gold and experience are the amounts worked out here before
    // sending. After a refusal `_confirmed` is untouched, so the next line undoes all levels added
    // by the hold.
    if (monster) _confirmed = {*monster, wanted.soulGold, wanted.experience};
    _now = _confirmed;
    ShowState();
    ShowTeam(_now.monster, _increasePower);
    if (monster && monster->Level >= monster->LevelUpMax()) ShowHighestLevel();
}

void MonsterLevelUpPop::ShowHighestLevel() {
    constexpr int kHighest = 2411, kStarHelps = 2412, kNoFurther = 62062, kOccupation = 733,
                  kReadyForOccupation = 50170;
    bool transfer = _now.monster.CanTransfer();
    bool allStars = _now.monster.Star >= MonsterSystem::MaxMonsterStar;
    ShowNotice(transfer ? kOccupation : kHighest,
               transfer   ? kReadyForOccupation
               : allStars ? kNoFurther
                          : kStarHelps,
               [self = Ref<MonsterLevelUpPop>(this)] {
                   // The popup may be gone by the time the notice calls back, hence the check. The
                   // guide is told either way.
                   if (self) self->Close();
                   auto guide = System<GuideSystem>();
                   if (guide->IsBeginnerTrain) guide->OnMonsterCanTransfer();
               });
}

COMPONENTS(MonsterLevelUpPop)
