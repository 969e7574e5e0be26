// What the player has just received: a short popup, and one with a list for more items.
//
//     ShowReceived(answer->_ItemList);
#pragma once

#include "economy/items/ItemCells.h"
#include "engine/audio/AudioClip.h"
#include "engine/world/Animator.h"
#include "framework/ui/RecycleScrollRect.h"
#include "net/records/Rewards.h"
#include "shell/MessagePops.h"
#include "shell/Strings.h"

// Done once the popup is open. With a present the items come out of it, from show type 1 on with a fanfare.
constexpr int kYouGot = 728_text;
Task<> ShowReceived(const std::vector<ZVItemList>& items, std::string content = {}, int titleId = kYouGot,
                    int present = 0, int showType = 0);

// The present that the items come out of.
class VFX_100041 : public Component {
    PANEL(VFX_100041, Component, field(_giftPackageIcon), field(Vfx_Controller), field(_grab_success),
          field(_grab_fail))

public:
    void SetVFXContent(int itemId) { ShowItemIcon(_giftPackageIcon, itemId); }
    void PlayNomal() { Play(1, _grab_fail); }
    void PlaySuper() { Play(2, _grab_success); }

private:
    void Play(int state, const std::shared_ptr<AudioClip>& sound);

    Ref<UIImage> _giftPackageIcon;
    Ref<Animator> Vfx_Controller;
    std::shared_ptr<AudioClip> _grab_success, _grab_fail;
};

class ReceivedItemsPop : public MessagePopBase, public UIMessage {
    PANEL(ReceivedItemsPop, MessagePopBase, field(_titleText), field(_contentText), field(_buttonClose),
          field(VFX100041), action(Close))

protected:
    void Close() override { CloseThen(callback); }
    void ShowTexts(const std::string& title, const std::string& content);
    // The items come after the present.
    Task<> ShowAll(int present, int showType);
    virtual void ShowItems() = 0;

    std::vector<int> _itemIds, _quantitys;
    Action0 callback;

private:
    Ref<UIText> _titleText, _contentText;
    Ref<UIButton> _buttonClose;
    Ref<VFX_100041> VFX100041;
};

// Up to five items: [title, content, item ids, quantities, what runs after closing, present (0: none), show
// type]
class MessageGetItemPop : public ReceivedItemsPop {
    PANEL(MessageGetItemPop, ReceivedItemsPop, field(_itemDatas))

public:
    void ReceiveMessage(const ValueList& parameters) override;

private:
    void ShowItems() override;
    std::vector<Ref<ScrollCell_GetItem>> _itemDatas;
};

// Any number of them: [title, content, caption of the button, item ids, quantities, a flag without a meaning,
// what runs after closing, present, show type]
class MessageGetItemScrollUIPop : public ReceivedItemsPop {
    PANEL(MessageGetItemScrollUIPop, ReceivedItemsPop, field(_textClose), field(_scrollRectItem))

public:
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    void ShowItems() override;
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);

    Ref<UIText> _textClose;
    Ref<RecycleVerticalScrollRect> _scrollRectItem;
};
