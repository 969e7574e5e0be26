/*
 * Raises a monster by one star in exchange for other monsters and gold. SetMainMonster loads the
 * monster, the price and the wanted numbers, and SetMaterialMonsters lists the candidates for the
 * toggle that is on. Presses on cells go through SelectMonster into _left (same kind) or _right
 * (same rarity), and UpdatePop shows the counts. Once CanGrow holds, OnEvolveAsync asks through
 * EvolveConfirmPop and EvolveAsync sends the request. After the answer SetMainMonster runs again,
 * which starts the choice afresh.
 */
#include "monsters/detail/EvolvePop.h"

#include "data/MonsterKeys.h"
#include "data/tables/Growth.h"
#include "economy/ItemSystem.h"
#include "framework/ui/UIManager.h"
#include "monsters/detail/EvolveResultUIPage.h"
#include "shell/Pictures.h"
#include "shell/Services.h"

void EvolvePop::Initialize() {
    Super::Initialize();
    for (auto& toggle : {_leftToggle, _rightToggle})
        toggle->onValueChanged.Add([this](bool isOn) {
            if (isOn) SetMaterialMonsters();
        });
    _scrollMonster->DataSetEvent.Add(this, &EvolvePop::FillCell);
    _scrollMonster->Clicked.Add(this, &EvolvePop::OnMonsterClicked);
}

void EvolvePop::ReceiveMessage(const ValueList& parameters) {
    // Must come first, as it builds the candidate list against which the optional helper is
    // checked.
    SetMainMonster(parameters.at(0).As<Monster>()->SequenceId);
    if (parameters.size() < 2 || !_mainMonster) return;
    Monster helper =
        System<MonsterSystem>()->GetMonsterBySequenceId(parameters.at(1).As<Monster>()->SequenceId);
    // A helper that isn't among the candidates, for instance a favourite or one with stars, is
    // passed over and the popup opens with nothing chosen.
    if (!std::ranges::count(_materialMonsters, helper)) return;
    SelectMonster(helper);
    _scrollMonster->RefreshCells();
    UpdatePop();
}

void EvolvePop::SetMainMonster(int sequenceId) {
    _mainMonster = System<MonsterSystem>()->GetMonsterBySequenceId(sequenceId);
    if (!_mainMonster) return;
    // Drops earlier choices too, since the monsters in them may have left with the last star.
    _left = _right = {};
    auto price = SelectStarupGrade(_mainMonster->OccupationId, _mainMonster->RarityId, _mainMonster->Star);
    // Without a price row there is no next star, and the lines below compare the monster with
    // itself and hide the materials.
    auto next = price ? MonsterSystem::WithNextStar(*_mainMonster) : nullptr;
    _textMaxLevel->SetText(next && next->MaxLevel() != _mainMonster->MaxLevel()
                               ? Format("Max {0} > {1}", _mainMonster->MaxLevel(), next->MaxLevel())
                               : Format("Max {0}", _mainMonster->MaxLevel()));
    for (auto& group : _materials) group->SetActive(bool(next));
    _MonsterInfo->SetScrollCell(*_mainMonster, false, false, false, false);
    _nextStars->SetStar(next ? next->Star : _mainMonster->Star);
    int64_t gain = _monsterDataDiffSet->SetMonsterDiffSet(*_mainMonster, next ? *next : *_mainMonster);
    if (!next) {
        constexpr int kAllStars = 2409_text;
        _slotBattlePowerInfo->SetActive(true);
        return _slotBattlePowerInfo->SetMaxTip(kAllStars);
    }
    // The wanted numbers have to stand before IsFull() is asked below, for it decides which toggle
    // opens.
    _left.wanted = price->OccupationQuantity, _right.wanted = price->RarityQuantity;
    _evolveCost = price->MoneyQuantity;
    ShowPicture(_leftIcon, MonsterIconKey(_mainMonster->MonsterId, _mainMonster->OccupationId));
    ShowPicture(_rightIcon, RarityIconKey(_mainMonster->RarityId));
    // Nothing is to be chosen where nobody of its kind is wanted.
    (_left.IsFull() ? _rightToggle : _leftToggle)->SetIsOn(true);
    // Called directly so that the list is fresh even if that toggle was on already.
    SetMaterialMonsters();
    UpdatePop();
    ShowTeam(*_mainMonster, gain);
}

// ---------------------------------------------------------------- who leaves

// Those that would be missed least come first.
void EvolvePop::SetMaterialMonsters() {
    constexpr int kOfItsKind = 2402, kOfItsRarity = 2403;
    if (!_mainMonster) return;
    bool ofItsKind = _leftToggle->IsOn();
    _materialMonsters.clear();
    // Candidates share the main monster's rarity, have no star and are no favourites. The left
    // toggle also asks for the same MonsterId, so one monster can appear under both toggles.
    for (const auto& [id, monster] : User().UserMonsters)
        if (id != _mainMonster->SequenceId && monster->RarityId == _mainMonster->RarityId &&
            monster->Star == 0 && !monster->MyFavourite &&
            (!ofItsKind || monster->MonsterId == _mainMonster->MonsterId))
            _materialMonsters.push_back(monster);
    // Compared from left to right, with false before true: an idle monster of level 9 comes before
    // a team member of level 1. Under the right toggle MonsterId counts first, so this order holds
    // within each kind.
    std::ranges::stable_sort(_materialMonsters, {}, [&](const Monster& m) {
        return std::tuple(ofItsKind ? 0 : m->MonsterId, m->InBattleTeam(), m->Strengthens().StrengthenCount(),
                          m->Level);
    });
    _textChoose->SetText(Text(ofItsKind ? kOfItsKind : kOfItsRarity));
    _noMaterials->SetActive(_materialMonsters.empty());
    _scrollMonster->totalCount = int(_materialMonsters.size());
    _scrollMonster->RefillCells();
}

bool EvolvePop::IsChosen(const Monster& monster) const {
    // Both groups are searched because a monster chosen under one toggle may also be listed under
    // the other.
    return std::ranges::count(_left.monsters, monster) + std::ranges::count(_right.monsters, monster) > 0;
}

void EvolvePop::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    const Monster& monster = _materialMonsters.at(size_t(e.index));
    dynamic_cast<ScrollCell_Monster&>(cell).SetScrollCell(*monster, IsNeeded(*monster), true,
                                                          IsChosen(monster), false);
}

void EvolvePop::OnMonsterClicked(ScrollCellBase& cell, MyButtonEventArgs e) {
    // A copy, because SelectMonster can switch the toggle, which clears and rebuilds
    // _materialMonsters.
    Monster monster = _materialMonsters.at(size_t(e.index));
    if (dynamic_cast<ScrollCell_Monster&>(cell).ImageCanSelect().ActiveSelf()) return;
    SelectMonster(monster);
    _scrollMonster->RefreshCells();
    UpdatePop();
}

// Once nobody is missing, the last one chosen makes room for the next.
void EvolvePop::SelectMonster(const Monster& monster) {
    // A second press takes the monster back, whichever group holds it. This also keeps it from
    // standing in both.
    if (std::erase(_left.monsters, monster) + std::erase(_right.monsters, monster) > 0) return;
    Choice& choice = _leftToggle->IsOn() ? _left : _right;
    // With 1 wanted on the left and 2 on the right, A fills the left and the toggle moves on; B
    // and C fill the right, and D then replaces C. Where wanted is 0 the list is empty, so back()
    // must not be reached.
    if (!choice.IsFull())
        choice.monsters.push_back(monster);
    else if (_left.IsFull() && _right.IsFull() && choice.wanted > 0)
        choice.monsters.back() = monster;
    // Moves on to the group that still lacks someone. When both are full or both lack, the toggle
    // stays where it is.
    if (_left.IsFull() && !_right.IsFull()) _rightToggle->SetIsOn(true);
    if (!_left.IsFull() && _right.IsFull()) _leftToggle->SetIsOn(true);
}

void EvolvePop::UpdatePop() {
    auto show = [](UIText& text, const Choice& choice) {
        text.SetText(Format("{0}/{1}", choice.monsters.size(), choice.wanted));
    };
    show(*_leftCount, _left);
    show(*_rightCount, _right);
    ShowPrice(*_textCost, _evolveCost, User().OwnMoney);
    PowerCtrl();
}

// ---------------------------------------------------------------- the star

bool EvolvePop::CanGrow() const {
    // A group that wants nobody counts as full from the start, and gold equal to the cost is
    // enough. _isSending blocks another request while one is under way.
    return _left.IsFull() && _right.IsFull() && User().OwnMoney >= _evolveCost && !_isSending;
}

void EvolvePop::OnEvolveAsync() {
    constexpr int kTitle = 2006, kQuestion = 2007, kConfirm = 2008;
    Action0 confirmed = [self = Ref<EvolvePop>(this)] {
        if (self) self->EvolveAsync();
    };
    // EvolveConfirmPop reads this list by position and type, so order and types must match its
    // ReceiveMessage; hence the gold is cast to int.
    UIManager::Instance()->OpenPopAsync<EvolveConfirmPop>(
        [message = ValueList{Text(kTitle), Text(kQuestion), Text(kConfirm), int(User().OwnMoney), _evolveCost,
                             _left.monsters, _right.monsters, confirmed}](EvolveConfirmPop& pop) {
            pop.ReceiveMessage(message);
        });
}

// The gold is gone once the server has agreed, whatever has become of this popup.
Task<> EvolvePop::EvolveAsync() {
    auto ids = [](const Choice& choice) {
        std::vector<int> ids;
        for (const auto& monster : choice.monsters) ids.push_back(monster->SequenceId);
        return ids;
    };
    int sequenceId = _mainMonster->SequenceId;
    // A deep copy keeps the old values for the result page, whatever the answer does to the stored
    // monster. The lists are joined now as well, because SetMainMonster empties both choices
    // before that page opens.
    Monster before = std::make_shared<UserMonsterDataModel>(*_mainMonster);
    MonsterList used = _left.monsters;
    used.insert(used.end(), _right.monsters.begin(), _right.monsters.end());
    bool evolved = false;
    _isSending = true;
    PowerCtrl();
    // The cost goes into the callback by value, so paying doesn't depend on the popup.
    co_await System<MonsterSystem>()->SendMonsterUpStar(
        sequenceId, ids(_left), ids(_right), [&evolved, cost = _evolveCost](int errorCode, const auto&) {
            evolved = errorCode == 0;
            if (evolved) System<ItemSystem>()->ModifyUserItem(kSoulGold, cost, QuantityChange::Less);
        });
    if (!Alive()) co_return;
    _isSending = false;
    // Runs after a refusal too, so the player then has to choose again.
    SetMainMonster(sequenceId);
    if (evolved) EvolveResultUIPage::Open(sequenceId, before, used);
}

void EvolveConfirmPop::ReceiveMessage(const ValueList& parameters) {
    _textTitle->SetText(parameters.at(0).As<std::string>());
    _textContent->SetText(parameters.at(1).As<std::string>());
    _textButton->SetText(parameters.at(2).As<std::string>());
    int owned = parameters.at(3).As<int>(), cost = parameters.at(4).As<int>();
    _textOwn->SetText(std::to_string(owned));
    // Shows the gold that would remain, not the price: 5000 owned at a cost of 1200 gives 3800.
    _textCost->SetText(std::to_string(owned - cost));
    _monsters = parameters.at(5).As<MonsterList>();
    const auto& others = parameters.at(6).As<MonsterList>();
    // Those of its kind come first, then those of its rarity, and the cells below index this
    // joined list.
    _monsters.insert(_monsters.end(), others.begin(), others.end());
    _confirmed = CallbackIn(parameters, 7);
    _scrollRectItem->DataSetEvent.Add([this](ScrollCellBase& cell, DataSetEventArgs e) {
        dynamic_cast<ScrollCell_Monster&>(cell).SetScrollCell(*_monsters.at(size_t(e.index)), false);
    });
    _scrollRectItem->totalCount = int(_monsters.size());
    _scrollRectItem->RefillCells();
}

COMPONENTS(EvolvePop, EvolveConfirmPop)
