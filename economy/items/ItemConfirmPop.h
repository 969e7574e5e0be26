// One of the player's items and what can be done with it: open packs, exchange it, feed a monster, raise the
// arena's shield.
//
//     pop.ReceiveMessage({stack, ItemConfirmType::Item, Action0()});   // what runs after closing
#pragma once

#include "economy/items/CountChooser.h"
#include "economy/items/UseItems.h"

// From which shelf of the backpack it comes. For the two kinds of equipment the message begins with the
// sequence id of a piece.
enum class ItemConfirmType { Item, Itemcycle, Giftpackage, MonsterEquip, PackEquip, MonsterCoin };

class ItemConfirmPop : public MessagePopBase {
    PANEL(ItemConfirmPop, MessagePopBase, field(_textTitle), field(_imageItemIcon), field(_textItemName),
          field(_textContent), field(_textInfo), field(_textConfirm), field(_buttonClose),
          field(_buttonConfirm), field(_giftPackage), field(_buttonProbability), action(Confirm),
          action(OpenGoodRatePop), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;
    // After something was done with it: shows what is left, or closes.
    void Refresh();

protected:
    void Close() override { CloseThen(callback); }

private:
    enum class Use { None, OpenPacks, Exchange, ArenaShield, Feed };
    Use UseOfIt() const;
    void DataSet();
    std::string InfoLine() const;
    void Confirm();
    void OpenGoodRatePop();

    Ref<UIText> _textTitle, _textItemName, _textContent, _textInfo, _textConfirm;
    Ref<UIImage> _imageItemIcon;
    Ref<UIButton> _buttonClose, _buttonConfirm, _buttonProbability;
    Ref<CountChooser> _giftPackage;
    int _itemId = 0;
    ItemStack _itemData;  // none for a piece of equipment
    ItemConfirmType _ItemType = ItemConfirmType::Item;
    Action0 callback;
};
