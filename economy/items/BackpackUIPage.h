// The backpack as a page of the home scene, and as a popup over other pages.
#pragma once

#include "economy/items/Backpack.h"
#include "shell/MessagePops.h"

class BackpackUIPage : public UIPageBase {
    PANEL(BackpackUIPage, UIPageBase, field(_backpack), action(Close))

public:
    void OnUIFocus(bool isFocus) override;

private:
    void Close();
    Ref<Backpack> _backpack;
};

class NewItemBackpackPop : public MessagePopBase {
    PANEL(NewItemBackpackPop, MessagePopBase, field(_backpack), action(Close))

public:
    void OnUIFocus(bool isFocus) override {
        if (isFocus) _backpack->Reload();
    }

private:
    Ref<Backpack> _backpack;
};
