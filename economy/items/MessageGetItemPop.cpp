/*
 * Shows received items, in a popup with fixed cells for up to five entries and in a scrolling one
 * for more. ShowReceived merges equal items and passes them on to OpenMessageGetItemScrollUIPop,
 * which picks the popup by their number. Either popup stores the message and starts ShowAll, which
 * plays the present if there is one and then calls ShowItems, the step in which the two differ.
 */
#include "economy/items/MessageGetItemPop.h"

#include "framework/ZVDebugMsg.h"
#include "framework/audio/AudioManager.h"
#include "framework/ui/UIManager.h"
#include "shell/GameApplication.h"

// No coroutine itself: `items` is read completely before the task is returned, so it need not live
// longer than this call.
Task<> ShowReceived(const std::vector<ZVItemList>& items, std::string content, int titleId, int present,
                    int showType) {
    constexpr int kConfirm = 9903;
    std::vector<ZVItemList> sums;  // what comes in many parts is one picture with its sum
    for (const ZVItemList& item : items) {
        auto known = std::ranges::find(sums, item._ItemId, &ZVItemList::_ItemId);
        // Items keep the order of their first appearance: 7 times 2, 9 times 1, 7 times 3 become 7
        // times 5, 9 times 1. As this precedes the choice of the popup, eight parts of four kinds
        // still fit the short one.
        if (known == sums.end())
            sums.push_back(item);
        else
            known->_Quantity += item._Quantity;
    }
    return GameApplication::Instance()->OpenMessageGetItemScrollUIPop(
        ColumnOf(sums, &ZVItemList::_ItemId), ColumnOf(sums, &ZVItemList::_Quantity), std::move(content),
        Text(titleId), Text(kConfirm), false, {}, present, showType);
}

Task<> GameApplication::OpenMessageGetItemScrollUIPop(std::vector<int> itemIds, std::vector<int> quantitys,
                                                      std::string content, std::string title,
                                                      std::string buttonText, bool itemGetAnim,
                                                      Action0 callback, int present, int showType) {
    constexpr size_t kMostWithoutList = 5;
    // The lists belong together by position. If their lengths differ, nothing is opened and the
    // callback does not run.
    if (itemIds.size() != quantitys.size())
        ZVDebugMsg::CustomDebugLog("itemIds 與 quantitys 長度不同", "white");
    else if (itemIds.size() <= kMostWithoutList)
        co_await OpenWith<MessageGetItemPop>(
            {title, content, itemIds, quantitys, callback, present, showType});
    else
        co_await OpenWith<MessageGetItemScrollUIPop>(
            {title, content, buttonText, itemIds, quantitys, itemGetAnim, callback, present, showType});
}

// ---------------------------------------------------------------- the present

void VFX_100041::Play(int state, const std::shared_ptr<AudioClip>& sound) {
    Vfx_Controller->SetInteger("100041", state);
    AudioManager::PlaySoundEffect(sound);
}

void ReceivedItemsPop::ShowTexts(const std::string& title, const std::string& content) {
    _titleText->SetText(title);
    _contentText->SetText(content);
    // Switched both ways, so an empty content takes no part in the layout and a later one shows
    // again.
    _contentText->SetActive(!content.empty());
}

Task<> ReceivedItemsPop::ShowAll(int present, int showType) {
    constexpr int kMilliseconds = 1500;
    if (present > 0) {
        // Hidden while the present plays, so this button cannot close the popup before the items
        // are out.
        _buttonClose->SetActive(false);
        VFX100041->SetActive(true);
        VFX100041->SetVFXContent(present);
        showType < 1 ? VFX100041->PlayNomal() : VFX100041->PlaySuper();
        co_await Delay(kMilliseconds);
        // The popup may have been destroyed during the delay, and everything below touches its
        // members.
        if (!Alive()) co_return;
        VFX100041->SetActive(false);
        _buttonClose->SetActive(true);
    }
    ShowItems();
}

// ---------------------------------------------------------------- a few items

void MessageGetItemPop::ReceiveMessage(const ValueList& parameters) {
    ShowTexts(parameters.at(0).As<std::string>(), parameters.at(1).As<std::string>());
    // Kept in members, because after a present ShowItems runs when this call is long over. They
    // must be stored before ShowAll starts.
    _itemIds = parameters.at(2).As<std::vector<int>>();
    _quantitys = parameters.at(3).As<std::vector<int>>();
    callback = CallbackIn(parameters, 4);
    ShowAll(parameters.at(5).As<int>(), parameters.at(6).As<int>());
}

void MessageGetItemPop::ShowItems() {
    for (size_t i = 0; i < _itemIds.size(); ++i) {
        // The panel needs a cell for each id, or `at` throws. Cells beyond the ids stay as the
        // panel has them.
        _itemDatas.at(i)->SetActive(true);
        _itemDatas[i]->SetData_ScrollCell(_itemIds[i], _quantitys.at(i));
    }
}

// ---------------------------------------------------------------- a list of them

void MessageGetItemScrollUIPop::Initialize() {
    _scrollRectItem->DataSetEvent.Add(this, &MessageGetItemScrollUIPop::FillCell);
}

void MessageGetItemScrollUIPop::ReceiveMessage(const ValueList& parameters) {
    ShowTexts(parameters.at(0).As<std::string>(), parameters.at(1).As<std::string>());
    _textClose->SetText(parameters.at(2).As<std::string>());
    _itemIds = parameters.at(3).As<std::vector<int>>();
    _quantitys = parameters.at(4).As<std::vector<int>>();
    // The button's caption at 2 and the flag at 5, which is not read, shift the places against the
    // short popup: the callback is at 6 here, at 4 there.
    callback = CallbackIn(parameters, 6);
    ShowAll(parameters.at(7).As<int>(), parameters.at(8).As<int>());
}

void MessageGetItemScrollUIPop::ShowItems() {
    // Set only now, so that the list is not filled before the present is over.
    _scrollRectItem->totalCount = int(_itemIds.size());
    _scrollRectItem->RefillCells();
}

void MessageGetItemScrollUIPop::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    // One index serves both lists, whose equal length was checked before opening.
    auto place = size_t(e.index);
    dynamic_cast<ScrollCell_GetItem&>(cell).SetData_ScrollCell(_itemIds.at(place), _quantitys.at(place));
}

COMPONENTS(VFX_100041, ReceivedItemsPop, MessageGetItemPop, MessageGetItemScrollUIPop)
