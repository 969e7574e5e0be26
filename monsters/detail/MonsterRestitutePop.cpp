/*
 * Shows what a monster would lose and the price of it, then sends the request and presents what
 * comes back. One price row, found by level, rarity and star, decides both whether this is
 * possible and what it costs. ReceiveMessage stores the monster and the row, and OnConfirm relies
 * on both.
 */
#include "monsters/detail/MonsterRestitutePop.h"

#include "economy/ItemSystem.h"
#include "economy/items/MessageGetItemPop.h"
#include "framework/ui/UIManager.h"
#include "shell/Services.h"

static RowOf<MonsterDecomposeLDataModel> PriceOf(const UserMonsterDataModel& monster) {
    return SelectMonsterDecomposeL(monster.Level, monster.RarityId, monster.Star, MonsterSystem::Restitute);
}

Task<> MonsterRestitutePop::Open(MonsterSystem::Monster monster) {
    co_await OpenWith<MonsterRestitutePop>({std::move(monster)});
}

bool MonsterRestitutePop::IsPossible(const UserMonsterDataModel& monster) {
    // Level 1 without steps leaves nothing to undo. Level 1 with a single step qualifies, as does
    // level 2 with none, but only if a price row exists for that monster.
    return (monster.Level > 1 || monster.Strengthens().StrengthenCount() > 0) && PriceOf(monster);
}

void MonsterRestitutePop::ReceiveMessage(const ValueList& parameters) {
    _monster = parameters.at(0).As<MonsterSystem::Monster>();
    _price = PriceOf(*_monster);
    if (!_price) return;
    bool isFree = User().GameStage() < MonsterSystem::kRestitutionCosts;
    int owned = System<ItemSystem>()->GetOwnItemCount(_price->NeedItem);
    SelMonster->SetScrollCell(*_monster, false);
    _textNowLevel->SetText(std::to_string(_monster->Level));
    _textNowStrengthen->SetText(std::to_string(_monster->Strengthens().StrengthenCount()));
    _textFree->SetActive(isFree);
    _groupConsume->SetActive(!isFree);
    _textCost->SetText(std::to_string(_price->NeedQuantity));
    _textOwn->SetText(std::to_string(owned));
    // With a price of 10, owning 9 disables the button and owning 10 enables it. While it is free,
    // the amount owned doesn't matter.
    _buttonConfirm->SetInteractable(isFree || owned >= _price->NeedQuantity);
}

Task<> MonsterRestitutePop::OnConfirm() {
    constexpr int kTitle = 323, kCameBack = 749;
    // Disabled before the wait, so that a second click can't send the same request again.
    _buttonConfirm->SetInteractable(false);
    std::shared_ptr<ZVRR_MonsterSaleReward> returned;
    auto answered = [&returned](int errorCode, const auto& answer) {
        if (errorCode == 0) returned = answer;
    };
    co_await System<MonsterSystem>()->SendMonsterRestitutePacket({_monster->SequenceId}, *_price, answered);
    if (!Alive()) co_return;
    // Copies the shared pointer, so the items outlive this coroutine. After an error it is null
    // and the popup closes without a list of items.
    CloseThen([returned] {
        if (returned && !returned->_DataList.empty())
            ShowReceived(returned->_DataList, Text(kCameBack), kTitle);
    });
}

COMPONENTS(MonsterRestitutePop)
