/*
 * Fills three popups that only inform: one item, a list of items, and a price. Each is opened with
 * a list of values that its ReceiveMessage reads by position, so the order in the opening call and
 * the order there must change together. The list popup leaves its rows to an
 * ItemBackpackController, which first takes the data in SetItemDatas and then draws it in
 * UpdatePage.
 */
#include "economy/items/ItemPops.h"

#include "data/tables/Equipment.h"
#include "economy/items/ItemCells.h"
#include "framework/ui/UIManager.h"
#include "shell/GameApplication.h"
#include "shell/Services.h"

// ---------------------------------------------------------------- one item

void ItemShowPop::Open(int itemId) { OpenWith<ItemShowPop>({itemId, Action0()}); }

void ItemShowPop::ReceiveMessage(const ValueList& parameters) {
    int itemId = parameters.at(0).As<int>();
    // Open passes an empty action here, so closing then has nothing more to run.
    callback = CallbackIn(parameters, 1);
    ShowItemIcon(_imageItemIcon, itemId);
    _textItemName->SetText(DataText("ITEM_NAME_", itemId));
    _textContent->SetText(DataText("ITEM_INFO_", itemId));
}

// ---------------------------------------------------------------- a list of items

static constexpr int kWhatYouGet = 2407;

void ItemBackpackController::Initialize() {
    // Only a first title; ItemBackpackUIPop writes its own into the same text when a message
    // brings one.
    m_ItemView.TextTitle->SetText(Text(kWhatYouGet));
    m_ItemView.ScrollRect->DataSetEvent.Add(this, &ItemBackpackController::FillCell);
}

void ItemBackpackController::SetItemDatas(const std::vector<int>& itemIDs,
                                          const std::vector<int>& itemQuantitys) {
    _items.clear();
    // Stops at the shorter list and drops what has no quantity: ids 1, 2, 3 with quantities 5, 0
    // leave only item 1.
    for (size_t i = 0; i < std::min(itemIDs.size(), itemQuantitys.size()); ++i)
        if (itemQuantitys[i] > 0) _items.push_back({itemIDs[i], itemQuantitys[i]});
}

void ItemBackpackController::UpdatePage() {
    m_ItemView.ScrollRect->totalCount = int(_items.size());
    m_ItemView.ScrollRect->RefillCells();
}

void ItemBackpackController::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    const auto& [itemId, quantity] = _items.at(size_t(e.index));
    // The id may belong to a piece of equipment, whose rank the cell then gets; -1 says that it is
    // none.
    auto equipment = SelectEquipMent(itemId, 0);
    dynamic_cast<ScrollCell_Item&>(cell).SetScrollCell(itemId, quantity,
                                                       equipment ? equipment->EquipRank : -1);
}

void ItemBackpackUIPop::Open(std::vector<int> itemIds, std::vector<int> quantitys, std::string title) {
    if (title.empty()) title = Text(kWhatYouGet);  // or it would be the last one's
    OpenWith<ItemBackpackUIPop>({itemIds, quantitys, title});
}

void ItemBackpackUIPop::Initialize() {
    // The controller works on this panel's own text and list. It has to exist before
    // ReceiveMessage and ZVEnable, which both fetch it by its type.
    AddController<ItemBackpackController>(Ref<ZVBehaviour>(this), ItemBackpackView{TitleText, _scrollRect});
}

void ItemBackpackUIPop::ReceiveMessage(const ValueList& parameters) {
    auto list = GetController<ItemBackpackController>();
    list->SetItemDatas(parameters.at(0).As<std::vector<int>>(), parameters.at(1).As<std::vector<int>>());
    list->UpdatePage();
    // A place that holds no string counts like an empty title, but the place itself has to be
    // there, as `at` throws otherwise.
    const std::string* title = parameters.at(2).Try<std::string>();
    if (title && !title->empty()) TitleText->SetText(*title);
}

// It is only hidden: lists of rewards open it again and again.
void ItemBackpackUIPop::Close() { UIManager::Instance()->CloseUI(*this, false); }

// ---------------------------------------------------------------- a price

Task<> GameApplication::OpenitemComsumeUIPop(std::string content, std::string title, std::string cost,
                                             std::string owned, Action0 callback) {
    co_await OpenWith<ItemUIPop>({content, title, cost, owned, callback});
}

void ItemUIPop::ReceiveMessage(const ValueList& parameters) {
    _textContent->SetText(parameters.at(0).As<std::string>());
    _textTitle->SetText(parameters.at(1).As<std::string>());
    _Comsume_Gem_Count_Text->SetText(parameters.at(2).As<std::string>());
    _User_Gem_Count_Text->SetText(parameters.at(3).As<std::string>());
    // Only ForwardEvent, the agreeing button, uses it. Close is not overridden in this class and
    // does not get it.
    callback = CallbackIn(parameters, 4);
}

COMPONENTS(ItemShowPop, ItemBackpackUIPop, ItemUIPop)
