/*
 * Runs the backpack as a page: on gaining focus it sets the currencies in the top bar and then
 * reloads the list, so that counts changed in the meantime are read again. Losing focus does
 * nothing.
 */
#include "economy/items/BackpackUIPage.h"

#include "framework/ui/UIManager.h"
#include "shell/GameApplication.h"

// What is earned and spent beside items stands above it.
void BackpackUIPage::OnUIFocus(bool isFocus) {
    constexpr int kFestivalTokens = 710, kRubyDrops = 502;
    if (!isFocus) return;
    GameApplication::Instance()->SetPageTopBar({{kFestivalTokens, false},
                                                {kRubyDrops, false},
                                                {kOrvoCoin, false},
                                                {kFriendPoints, false},
                                                {kDiamondBalls, true}});
    _backpack->Reload();
}

void BackpackUIPage::Close() { UIManager::Instance()->CloseUI(*this, true); }

COMPONENTS(BackpackUIPage, NewItemBackpackPop)
