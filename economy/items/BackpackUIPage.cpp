#include "economy/items/BackpackUIPage.h"

#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "shell/GameApplication.h"

// Takes its place in the home page's menu, with what is earned and spent beside items above it.
void BackpackUIPage::OnUIFocus(bool isFocus) {
    constexpr int kFestivalTokens = 710, kRubyDrops = 502;
    if (!isFocus) return;
    if (auto home = UIManager::Instance()->GetSceneUI<MainMainPage>()) home->SwitchToItem();
    GameApplication::Instance()->SetPageTopBar({{kFestivalTokens, false},
                                                {kRubyDrops, false},
                                                {kOrvoCoin, false},
                                                {kFriendPoints, false},
                                                {kDiamondBalls, true}});
    _backpack->Reload();
}

void BackpackUIPage::Close() { UIManager::Instance()->CloseUI(*this, true); }

COMPONENTS(BackpackUIPage, NewItemBackpackPop)
