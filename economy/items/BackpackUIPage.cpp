#include "economy/items/BackpackUIPage.h"

#include "app/GameApplication.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"

// Marks its place in the home page's menu, and shows what is spent with items.
void BackpackUIPage::OnUIFocus(bool isFocus) {
    if (!isFocus) return;
    if (auto home = UIManager::Instance()->GetSceneUI<MainMainPage>()) home->SwitchToItem();
    GameApplication::Instance()->SetPageTopBar(
        {{710, false}, {502, false}, {kOrvoCoin, false}, {kFriendPoints, false}, {kDiamondBalls, true}});
    _backpack->Reload();
}

void BackpackUIPage::Close() { UIManager::Instance()->CloseUI(*this, true); }
