/*
 * Lists what the player owns, one shelf at a time, in two scroll lists of which one is active. A
 * tab or Reload leads to Show, which switches the widgets and has ShowItems or ShowEquipment
 * rebuild _items or _pieces. The lists then ask for rows by index through FillItem and
 * FillEquipment, and a tap comes back with such an index too, so a vector and the row count of its
 * list have to change together.
 */
#include "economy/items/Backpack.h"

#include "data/tables/Items.h"
#include "economy/items/FilterPop.h"
#include "economy/items/ItemCells.h"
#include "economy/items/ItemPops.h"
#include "economy/items/OpenGiftPackagePop.h"
#include "framework/ui/UIManager.h"
#include "monsters/EquipmentCells.h"
#include "monsters/equipment/EquipmentPops.h"
#include "shell/GameSetting.h"
#include "shell/Services.h"

void Backpack::OnCreate() {
    static constexpr ItemConfirmType kShelves[] = {ItemConfirmType::Item, ItemConfirmType::Itemcycle,
                                                   ItemConfirmType::Giftpackage, ItemConfirmType::MonsterCoin,
                                                   ItemConfirmType::PackEquip};
    // Tabs are matched to shelves by position: _tabs needs at least five entries in the order of
    // kShelves, or at() throws.
    for (size_t i = 0; i < std::size(kShelves); ++i)
        _tabs.at(i)->onValueChanged.Add([this, shelf = kShelves[i]](bool isOn) {
            // The tab that goes off reports too, and the shelf already shown needn't be built
            // again.
            if (isOn && shelf != _shelf) Show(shelf);
        });
    _scrollRectItem->DataSetEvent.Add(this, &Backpack::FillItem);
    _scrollRectItem->Clicked.Add(this, &Backpack::OpenItem);
    EqScrollList->DataSetEvent.Add(this, &Backpack::FillEquipment);
    EqScrollList->Clicked.Add(this, &Backpack::OpenEquipment);
}

void Backpack::OnDestroy() {
    auto game = GameApplication::Instance();  // which may have ended first
    // The condition is kept by the system, not by this component, so it would outlast the
    // backpack.
    if (auto equipment = game ? game->GetSystem<EquipSystem>() : nullptr) equipment->SetFilterCondition();
    Component::OnDestroy();
}

void Backpack::Reload() { Show(_shelf); }

void Backpack::Show(ItemConfirmType shelf) {
    constexpr int kNothingHere = 61520, kFilteredOut = 61524;
    // exchange gives back the shelf shown before, so the cells are cleared on a change of shelf
    // but not on a Reload of the same one.
    if (std::exchange(_shelf, shelf) != shelf) _scrollRectItem->ClearCells();
    bool equipment = shelf == ItemConfirmType::PackEquip;
    _scrollRectItem->SetActive(!equipment);
    EqScrollList->SetActive(equipment);
    _buttonFilter->SetActive(equipment);
    _buttonOpenPacks->SetActive(shelf == ItemConfirmType::Giftpackage);
    // Has to come before the empty text is decided below, which looks at the vector filled here.
    equipment ? ShowEquipment() : ShowItems();
    // With 12 pieces owned and none listed, the filter is to blame and the text says so; with none
    // owned, it is the general one.
    bool filtered = equipment && User().UserMonsterEquips.Count() > 0;
    _textNothing->SetText(Text(filtered ? kFilteredOut : kNothingHere));
    _textNothing->SetActive(equipment ? _pieces.empty() : _items.empty());
}

// ---------------------------------------------------------------- items

bool Backpack::IsOnShelf(const ItemDataModel& row) const {
    bool coin = row.ItemType == int(ItemType::MonsterCoin), passing = row.CycleType == 1;
    bool pack = row.ItemType == int(ItemType::GiftPack) ||
                (row.ItemType == int(ItemType::Exchange) && !VouchersAreItems);
    // Shelves may overlap: a gift pack whose CycleType is 1 is on both Itemcycle and Giftpackage.
    // The general shelf takes just what none of the others claims.
    switch (_shelf) {
        case ItemConfirmType::Itemcycle:
            return passing;
        case ItemConfirmType::Giftpackage:
            return pack;
        case ItemConfirmType::MonsterCoin:
            return coin;
        default:
            return !pack && !coin && !passing;
    }
}

// What can be used comes last. Soul gold stands beside the monsters' food, with which it is spent.
void Backpack::SortItems() {
    bool general = _shelf == ItemConfirmType::Item;
    std::sort(_items.begin(), _items.end(), [general](const ItemStack& a, const ItemStack& b) {
        auto key = [general](const ItemStack& s) {
            // On the general shelf UseConsumable 0 goes before 1, then the higher ItemType first,
            // then the lower id: (0, -5, 30) stands before (0, -3, 10), and that before (1, -9,
            // 2). Elsewhere the id alone decides.
            return general ? std::tuple(s->Data->UseConsumable, -s->Data->ItemType, s->ItemId)
                           : std::tuple(0, 0, s->ItemId);
        };
        return key(a) < key(b);
    });
    auto find = [this](int id) {
        return std::find_if(_items.begin(), _items.end(), [id](const auto& s) { return s->ItemId == id; });
    };
    auto gold = find(kSoulGold);
    if (!general || gold == _items.end() || find(kMonsterExperience) == _items.end()) return;
    // Copied first, as erase destroys the element, and the food is looked up again because erasing
    // shifts it: gold, A, food becomes A, food, and then A, food, gold.
    ItemStack moved = *gold;
    _items.erase(gold);
    _items.insert(find(kMonsterExperience) + 1, moved);
}

void Backpack::ShowItems() {
    _items.clear();
    for (const auto& [id, stack] : User().UserItem)
        if (stack->Data->Place == 1 && stack->Quantity > 0 && IsOnShelf(*stack->Data))
            _items.push_back(stack);
    SortItems();
    // Vouchers may share this shelf but don't count here: with nothing but vouchers on it the
    // button is shown and can't be pressed.
    _buttonOpenPacks->SetInteractable(std::any_of(_items.begin(), _items.end(), [](const ItemStack& stack) {
        return stack->Data->ItemType == int(ItemType::GiftPack);
    }));
    _scrollRectItem->ShowRows(int(_items.size()));
}

void Backpack::FillItem(ScrollCellBase& cell, DataSetEventArgs e) {
    const ItemStack& stack = _items.at(size_t(e.index));
    dynamic_cast<ScrollCell_ToggleItem&>(cell).SetData_ScrollCell(stack->ItemId, stack->Quantity);
}

void Backpack::OpenItem(ScrollCellBase&, MyButtonEventArgs e) {
    // The popup may call this after the backpack is gone, hence the check of the reference.
    Action0 reload = [self = Ref<Backpack>(this)] {
        if (self) self->Reload();
    };
    // Stack and shelf are copied at the tap: the popup opens asynchronously, and by then _items
    // may have been rebuilt.
    UIManager::Instance()->OpenPopAsync<ItemConfirmPop>(
        [stack = _items.at(size_t(e.index)), shelf = _shelf, reload](ItemConfirmPop& pop) {
            pop.ReceiveMessage({stack, shelf, reload});
        });
}

// ---------------------------------------------------------------- equipment

void Backpack::ShowEquipment() {
    auto equipment = System<EquipSystem>();
    _pieces = equipment->GetSortDatas();
    // Two filters apply in turn: the condition held by the system, then the stored choice of
    // ranks, classes and parts.
    std::erase_if(_pieces, [&](const auto& piece) { return !equipment->MeetsFilterCondition(piece); });
    EquipSystem::FilterEquipmentList(_pieces, GameSetting::EquipmentsRanksFilters,
                                     GameSetting::EquipmentsClassesFilters,
                                     GameSetting::EquipmentsPartsFilters);
    // The new count is set and compared with the old in one step: from 40 pieces to 40 the cells
    // are refreshed, from 40 to 12 they are refilled.
    bool same = std::exchange(EqScrollList->totalCount, int(_pieces.size())) == int(_pieces.size());
    same ? EqScrollList->RefreshCells() : EqScrollList->RefillCells();  // the filter may be another one
}

void Backpack::FillEquipment(ScrollCellBase& cell, DataSetEventArgs e) {
    dynamic_cast<ScrollCell_Equipment&>(cell).SetPackEquip(*_pieces.at(size_t(e.index)));
}

void Backpack::OpenEquipment(ScrollCellBase&, MyButtonEventArgs e) {
    EquipmentConfirmPop::Open("Info", _pieces.at(size_t(e.index)));
}

// Neither popup is given a callback; the page and the popup around the backpack call Reload when
// they gain focus.
void Backpack::OpenFilter() { UIManager::Instance()->OpenPopAsync<FilterPop>(); }
void Backpack::OpenPacks() { UIManager::Instance()->OpenPopAsync<OpenGiftPackagePop>(); }

COMPONENTS(Backpack)
