/*
 * Shows what a group of monsters would leave behind, free or paid, and sends them away once the
 * player confirms. Open hands over the list and a callback, ReceiveMessage unpacks them, and each
 * switch of a toggle computes the farewell anew through ShowFarewell. That keeps _curPayType and
 * _farewell in step, and OnConfirm sends exactly this pair, so the player gets what was on
 * display.
 */
#include "monsters/MonsterConvertUIPop.h"

#include "economy/ItemSystem.h"
#include "economy/items/MessageGetItemPop.h"
#include "framework/ui/UIManager.h"
#include "shell/KivoExtension.h"
#include "shell/Notice.h"

Task<> MonsterConvertUIPop::Open(MonsterList monsters, Action0 converted) {
    // The order matters: ReceiveMessage reads the list at 0 and the callback at 1.
    co_await OpenWith<MonsterConvertUIPop>({std::move(monsters), std::move(converted)});
}

void MonsterConvertUIPop::Initialize() {
    auto choose = [this](const Ref<ZVToggle>& toggle, MonsterSystem::Enum_ConvertPayType payType) {
        toggle->onValueChanged.Add([=, this](bool isOn) {
            // A toggle reports going off too; only the one that goes on may choose the kind of
            // payment.
            if (isOn) ShowFarewell(payType);
        });
    };
    choose(_toggleFreeConvert, MonsterSystem::Free);
    choose(_toggleDiamondBallConvert, MonsterSystem::DiamondBall);
}

void MonsterConvertUIPop::ReceiveMessage(const ValueList& parameters) {
    _monsters = parameters.at(0).As<MonsterList>();
    _converted = CallbackIn(parameters, 1);
    // Those who have hardly grown leave no more behind for diamonds.
    auto free = FarewellFor(MonsterSystem::Free).Yield(),
         paid = FarewellFor(MonsterSystem::DiamondBall).Yield();
    // Equal means the same items in the same order with the same quantities. If paying yields 3 of
    // an item where free yields 2, the paid toggle opens; if both yield 2, it stays shut.
    _toggleDiamondBallConvert->SetInteractable(!std::ranges::equal(free, paid, [](auto& a, auto& b) {
        return a.ItemId == b.ItemId && a.ItemQuantity == b.ItemQuantity;
    }));
    ShowFarewell(_curPayType);
}

Farewell MonsterConvertUIPop::FarewellFor(MonsterSystem::Enum_ConvertPayType payType) const {
    Farewell farewell(payType);
    for (const auto& monster : _monsters)
        farewell.Add(monster->Level, monster->RarityId, monster->Star, monster->OccupationId,
                     monster->Strengthens().StrengthenCount());
    return farewell;
}

void MonsterConvertUIPop::ShowFarewell(MonsterSystem::Enum_ConvertPayType payType) {
    _curPayType = payType;
    _farewell = FarewellFor(payType);
    auto yield = _farewell.Yield(), price = _farewell.Price();
    for (size_t i = 0; i < _slotItemDatas.size(); ++i) {
        // Slots past the end of the yield are hidden: with five slots and three items, the last
        // two go dark.
        _slotItemDatas[i]->SetActive(i < yield.size());
        if (i < yield.size()) _slotItemDatas[i]->SetItem(yield[i].ItemId, yield[i].ItemQuantity);
    }
    _objConsume->SetActive(!price.empty());
    // A farewell without a price ends here, as price[0] below needs an entry.
    if (price.empty()) return;
    int owned = System<ItemSystem>()->GetOwnItemCount(price[0].ItemId);
    _textConsumeQuantity->SetText(KivoExtension::CountFormat(price[0].ItemQuantity));
    // Owning exactly the price is enough: 50 of 50 takes the second colour, 49 the first.
    _textConsumeQuantity->SetColor(Color::Hex(owned < price[0].ItemQuantity ? 0xBF3732FF : 0x54351FFF));
    _textNowQuantity->SetText(KivoExtension::CountFormat(owned));
}

void MonsterConvertUIPop::OnDescription() {
    constexpr int kTitle = 755, kContent = 756;
    ShowNotice(kTitle, kContent);
}

Task<> MonsterConvertUIPop::OnConfirm() {
    constexpr int kNotEnough = 853, kTitle = 748, kLeftBehind = 749;
    auto items = System<ItemSystem>();
    // ShowFarewell only colours a price that is too high and leaves the button usable, so it is
    // checked again before anything is sent.
    for (const auto& [itemId, quantity] : _farewell.Price())
        if (items->GetOwnItemCount(itemId) < quantity)
            co_return void(ShowNotice(kNotEnough, kNotEnough, [self = Ref<MonsterConvertUIPop>(this)] {
                if (self) self->Close();
            }));
    std::vector<int> leaving;
    for (const auto& monster : _monsters) leaving.push_back(monster->SequenceId);
    // Locked before the wait, so that a second press can't send the same monsters again.
    _buttonConfirm->SetInteractable(false);
    std::shared_ptr<ZVRR_MonsterSaleReward> leftBehind;
    auto answered = [&leftBehind](int errorCode, const auto& answer) {
        // Filled only on success, so null after the wait means that the sale failed. The reference
        // holds because this coroutine keeps its locals while it waits.
        if (errorCode == 0) leftBehind = answer;
    };
    co_await System<MonsterSystem>()->SendMonsterSalePacket(leaving, _farewell, _curPayType, answered);
    // The pop may have gone during the wait, so its members are touched only after this check.
    if (!Alive()) co_return;
    // After a failure the pop stays open and the player can try again.
    if (!leftBehind) co_return _buttonConfirm->SetInteractable(true);
    if (_converted) _converted();
    ShowReceived(leftBehind->_DataList, Text(kLeftBehind), kTitle);
    Close();
}

COMPONENTS(MonsterConvertUIPop, MonsterConvertPopView)
