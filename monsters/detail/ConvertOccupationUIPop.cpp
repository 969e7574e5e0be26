/*
 * Lets the player pick a monster's next occupation for an item or leave it to luck, and sends the
 * choice to the server. ReceiveMessage gathers the possible occupations and lays them on the
 * toggles. Each toggle leads to Pick, which sets _nextOccupationId and _itemId together with
 * everything on display. OnConfirm asks once more, and Transfer then sends what Pick stored last.
 */
#include "monsters/detail/ConvertOccupationUIPop.h"

#include "data/MonsterKeys.h"
#include "economy/ItemSystem.h"
#include "economy/items/ItemWidgets.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "shell/Notice.h"
#include "shell/Services.h"

static ItemSystem& Items() { return *System<ItemSystem>(); }

Task<> ConvertOccupationUIPop::Open(MonsterSystem::Monster monster, Action0 converted) {
    co_await OpenWith<ConvertOccupationUIPop>({std::move(monster), std::move(converted)});
}

void ConvertOccupationUIPop::Initialize() {
    for (size_t i = 0; i < _toggles.size(); ++i)
        _toggles[i]->onValueChanged.Add([=, this](bool isOn) {
            // The toggle being left reports too, with false, and must not overwrite the new pick.
            if (isOn) Pick(int(i));
        });
}

// Where there is a single way nothing is to be chosen, and luck leads there for nothing.
void ConvertOccupationUIPop::ReceiveMessage(const ValueList& parameters) {
    _monster = parameters.at(0).As<MonsterSystem::Monster>();
    _converted = CallbackIn(parameters, 1);
    for (int id : SelectTransferOccupation(_monster->MonsterId, _monster->RarityId, _monster->OccupationId))
        if (auto row = SelectOccupationBase(id, _monster->RarityId, _monster->Star, _monster->SizeScale()))
            _occupationDatas.push_back(*row);
    // Toggle 0 is luck and toggle i stands for _occupationDatas[i - 1]. Three occupations show
    // toggles 0 to 3; a single one makes choices 0 and hides them all.
    size_t choices = _occupationDatas.size() > 1 ? _occupationDatas.size() : 0;
    for (size_t i = 0; i < _toggles.size(); ++i) {
        _toggles[i]->SetActive(choices > 0 && i <= choices);
        if (i == 0 || i > choices) continue;
        int id = _occupationDatas[i - 1].Id;
        _names.at(i - 1)->SetText(DataText("OCCUPATION_NAME_", id));
        ShowPicture(_icons.at(i - 1), OccupationIconKey(id));
    }
    // Brings texts, price and button into line with luck before any toggle has been touched.
    Pick(0);
}

void ConvertOccupationUIPop::Pick(int place) {
    constexpr int kLuck = 753, kChange = 760, kToTheTop = 761, kOrLuck = 718, kSpecial = 2;
    // A single occupation is shown with name and portrait, yet _nextOccupationId and _itemId stay
    // 0, so it is sent as luck and costs nothing.
    bool single = _occupationDatas.size() == 1;
    const auto* next = place > 0 ? &_occupationDatas.at(size_t(place - 1)) : nullptr;
    _nextOccupationId = next ? next->Id : 0;
    _itemId = next ? next->TransferItem() : 0;
    int shown = next ? next->Id : single ? _occupationDatas[0].Id : 0;
    _textOccupationInfo->SetText(shown ? DataText("OCCUPATION_NAME_", shown) + "\n" +
                                             DataText("OCCUPATION_INFO_", shown)
                                       : Text(kOrLuck));
    _portrait->SetActive(shown > 0);
    if (shown) ShowPicture(_portrait, MonsterIconKey(_monster->MonsterId, shown));
    _groupItem->SetActive(_itemId > 0);
    int owned = _itemId ? Items().GetOwnItemCount(_itemId) : 0;
    if (_itemId) ShowItemIcon(_imageItem, _itemId);
    _textItemQuantity->SetText(Format("1/{0}", owned));
    _textItemQuantity->SetColor(Color::Hex(owned > 0 ? 0x54351FFF : 0xEB476FFF));
    // Luck needs no item; a chosen occupation needs at least one of its item in stock.
    bool enough = !next || owned > 0;
    _textAdequate->SetActive(!enough);
    _buttonConfirm->SetInteractable(enough);
    _textConfirm->SetText(Text(next && next->Type == kSpecial ? kToTheTop
                               : next || single               ? kChange
                                                              : kLuck));
}

void ConvertOccupationUIPop::OnCounter() {
    constexpr int kAbove = 23;  // its own layer lies under this popup's
    UIManager::Instance()->OpenPopAsync<OccupationCounterUIPop>({}, kAbove);
}

void ConvertOccupationUIPop::OnConfirm() {
    constexpr int kTitle = 733, kQuestion = 734, kNo = 9904, kYes = 9903;
    GameApplication::Instance()->OpenMessageTextPop(
        {.title = Text(kTitle),
         .content = Text(kQuestion),
         .button1 = Text(kNo),
         .button2 = Text(kYes),
         .button2Callback = [self = Ref<ConvertOccupationUIPop>(this)] {
             // The popup may have been closed while the question was open.
             if (self) self->Transfer();
         }});
}

// The ribbon is gone once the server has agreed, whatever has become of this popup.
Task<> ConvertOccupationUIPop::Transfer() {
    // Stays off until the answer is in, so that a second press can't send the request twice.
    _buttonConfirm->SetInteractable(false);
    bool changed = false;
    // The item id is copied into the callback because the popup's own fields may be gone by then.
    // The result goes into a local of this coroutine, which is read after the wait.
    co_await System<MonsterSystem>()->SendMonsterTransferPacket(
        _monster->SequenceId, _nextOccupationId, [&changed, item = _itemId](int errorCode, const auto&) {
            changed = errorCode == 0;
            if (changed && item) Items().ModifyUserItem(item, 1, QuantityChange::Less);
        });
    // From here on members are used, which needs a living popup.
    if (!Alive()) co_return;
    if (changed)
        CloseThen(_converted);
    else
        _buttonConfirm->SetInteractable(true);
}

void MonsterTransferPop::ReceiveMessage(const ValueList& parameters) {
    auto* tag = parameters.at(0).Try<std::string>();
    // Any other message leaves the popup without a notice.
    if (tag && *tag == "Transfer") Tell();
}

Task<> MonsterTransferPop::Tell() {
    constexpr int kBefore = 1000;  // ms
    constexpr int kTitle = 735, kNewSelf = 736;
    co_await Delay(kBefore);
    // The popup can be closed during the delay; otherwise it stays until the notice calls back and
    // closes it.
    if (Alive())
        ShowNotice(kTitle, kNewSelf, [self = Ref<MonsterTransferPop>(this)] {
            if (self) self->Close();
        });
}

COMPONENTS(ConvertOccupationUIPop, OccupationCounterUIPop, MonsterTransferPop)
