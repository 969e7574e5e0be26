// The ways on from a battle's result that most kinds share.
#include "battle/BattleKind.h"
#include "battle/screens/BattleResultUIPage.h"
#include "data/UnLockLv.h"
#include "data/tables/Shop.h"
#include "engine/ui/UISelectable.h"
#include "framework/ui/UIManager.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"
#include "shell/Pictures.h"
#include "shell/Services.h"

// The record is written before the load starts, so that the new scene can find it. An empty one
// replaces what an earlier call left.
void GoHome(const std::string& record) {
    GameSetting::MainPageRecord = record;
    GameApplication::Instance()->LoadingScene("002_Main", true, false);
}

// The page is looked up when the callback runs, not when the notice is asked for. The answer is
// false in every case.
Task<bool> TurnBack(int titleId, int contentId) {
    co_await ShowNotice(titleId, contentId, [] { GoHome(BattleKind::Now().back.page); });
    co_return false;
}

WayOn WayOn::Home() {
    return {Leave, 1602_text, "Place_Home", [] { GoHome(); }};
}
// The lambda holds its own copy of the page, so the button keeps its goal even if the battle kind
// changes later.
WayOn WayOn::Back() {
    const auto& [text, page] = BattleKind::Now().back;
    return {Leave, text, "Icon_Back", [page] { GoHome(page); }};
}
WayOn WayOn::Next(std::function<void()> go) { return {GoOn, 1603_text, "Icon_Onward", go}; }
WayOn WayOn::Again(std::function<void()> go) { return {GoOn, 531_text, "Icon_Again", go}; }

static void OpenStore() {
    UIManager::Instance()->OpenPanelAsync(
        "Pop_Shop", [](UIBase& store) { store.ReceiveMessage({EnumStoreType::CashShop}); });
}

void BattleResultUIPage::AddShortcuts() {
    Add({{WayOn::Shortcut, 1604_text, "Place_Monster", [] { GoHome("OpenMonsterPage"); }},
         {WayOn::Shortcut, 801_text, "Place_Gacha", [] { GoHome("OpenRecruitPage"); }},
         {WayOn::Shortcut, 1354_text, "Place_Shop", OpenStore}});
}

void BattleResultUIPage::Add(const std::vector<WayOn>& ways) {
    for (const WayOn& way : ways) {
        // The kind is the index, so the templates must stand in the order of WayOn::Kind: Leave
        // takes the first, GoOn the second, Shortcut the third.
        auto original = std::array{_templateButton_1, _templateButton_2, _templateButton_3}[way.kind];
        SceneObject& button = SceneObject::Clone(
            *original, way.kind == WayOn::Shortcut ? _groupButtonMid : _groupButtonBotttom);
        button.GetInChildren<UIText>()->SetText(Text(way.text));
        ShowPicture(button.FindNamed("icon")->Get<UIImage>(), way.icon);
        button.Get<UIButton>()->onClick.Add(way.go);
        // Comes last, when text, picture and click are in place; the clone of a hidden template
        // would otherwise stay hidden.
        button.SetActive(true);
    }
}

void BattleResultUIPage::SetDataButton(bool won) {
    using Switch = GameSetting::SwitchSetting;
    // The order matters: a defeat at this stage opens the switch here and closes it below, so it
    // ends closed.
    if (User().GameStage() == kPowersMatter) GameSetting::POWERSwitch = Switch::Open;
    // Who has lost wants to grow, and isn't held back for the sake of a bonus. To leave a guild's giant
    // standing is no defeat.
    if (!won && BattleSetting::StageType != BattleSetting::Guild) GameSetting::POWERSwitch = Switch::Close;
    BattleKind::Now().waysOn(*this, won);
}
