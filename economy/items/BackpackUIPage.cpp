#include "economy/items/BackpackUIPage.h"

#include "framework/ui/UIManager.h"

void BackpackUIPage::OnUIFocus(bool isFocus) {
    if (isFocus) _backpack->Reload();
}

void BackpackUIPage::Close() { UIManager::Instance()->CloseUI(*this, true); }
