// The ways on from a battle's result: home, to the page it was begun from, or into the next battle.
#include "app/GameSetting.h"
#include "app/Pictures.h"
#include "app/Services.h"
#include "battle/screens/BattleResultUIPage.h"
#include "data/tables/Shop.h"
#include "data/tables/Stages.h"
#include "engine/ui/UISelectable.h"
#include "framework/ui/UIManager.h"
#include "modes/altar/AltarSystem.h"
#include "modes/crusade/CursadeSystem.h"
#include "modes/material/ActionSystem.h"

using Battle = BattleSetting;

struct BattleResultUIPage::Way {
    // Away from here, on to the next battle, and to what makes a team stronger.
    enum Kind { Leave, GoOn, Shortcut };
    Kind kind;
    int text;
    std::string icon;
    Action0 go;
};

static GameApplication& Application() { return *GameApplication::Instance(); }

// ---------------------------------------------------------------- where they lead

// The home page opens what the record names.
static void GoHome(const std::string& record = {}) {
    GameSetting::MainPageRecord = record;
    Application().LoadingScene("002_Main", true, false);
}
static Action0 Home(std::string record) {
    return [record] { GoHome(record); };
}

// The map opens over the result, and needs the scene loaded anew for its next battle.
static void OpenMap(const ValueList& message) {
    constexpr const char* kMap = "Page_Map";
    if (!UIManager::Instance()->HasPanel(kMap)) return GoHome();
    Battle::ResetBattleScene = true;
    UIManager::Instance()->OpenPanelAsync(kMap, [message](UIBase& map) { map.ReceiveMessage(message); });
}
static Action0 Map(std::string message) {
    return [message] { OpenMap({message}); };
}
static Action0 MapAtStage(std::string message) {
    return [message] { OpenMap({message, Tables().SelectStageInfo(Battle::StageId)->IslandsId}); };
}

static void OpenStore() {
    constexpr const char* kStore = "Pop_Shop";
    if (!UIManager::Instance()->HasPanel(kStore)) return GoHome("OpenStorePop");
    UIManager::Instance()->OpenPanelAsync(
        kStore, [](UIBase& store) { store.ReceiveMessage({EnumStoreType::CashShop}); });
}

static Action0 Stage(int stage, Battle::BattleType type) {
    return [=] { Application().StartBattle(stage, type); };
}
static void StartFloor(int layer) {
    Application().StartMagicTowerBattle(layer, Battle::MagicTowerTowerId, Battle::MagicTowerRewardId);
}
static void OnTowerNextLayer() { StartFloor(Battle::MagicTowerLayerId + 1); }

static void CursadeMultiBattleAgain() {
    Application().StartBattle(Battle::StageId, Battle::Cursade_Multi, Battle::FriendUserId1,
                              Battle::FriendUserId2, Battle::FriendName1, Battle::FriendName2,
                              Battle::SupportMonster1, Battle::SupportMonster2);
}

void BattleResultUIPage::OnReturnArenaPage() {
    if (_rankOld == _rankNew) return GoHome("OpenArenaPage");
    GameSetting::ArenaRankkOld = int(_rankOld);
    GameSetting::ArenaRankNew = int(_rankNew);
    GoHome("OpenArenaPageAnim");
}

// The connection says nothing of a refused guild battle.
void BattleResultUIPage::ShowGuildError(int errorCode) {
    constexpr int kTitle = 125, kConfirm = 9903;
    Application().OpenMessageText1Pop(DataText("PACKET_ERROR_", errorCode), Text(kTitle), Text(kConfirm),
                                      false, Home("OpenGuildPage"));
}

// ---------------------------------------------------------------- which there are

void BattleResultUIPage::SetDataButton(Status status) {
    constexpr int kPowersMatter = 11;  // from this stage on
    if (User().GameStage() == kPowersMatter) GameSetting::POWERSwitch = GameSetting::SwitchSetting::Open;
    for (const Way& way : WaysAfter(status)) CreateButton(way);
    if (status == AltarTower_Victory) AddNextAltar();
    if (status == Cursade_Multi_Victory)
        Application().GetSystem<CursadeSystem>()->GetCanHelpFriendList(false);
}

void BattleResultUIPage::CreateButton(const Way& way) {
    auto original = std::array{_templateButton_1, _templateButton_2, _templateButton_3}[way.kind];
    SceneObject& button =
        SceneObject::Clone(*original, way.kind == Way::Shortcut ? _groupButtonMid : _groupButtonBotttom);
    button.GetInChildren<UIText>()->SetText(Text(way.text));
    ShowPicture(button.FindNamed("icon")->Get<UIImage>(), way.icon);
    button.Get<UIButton>()->onClick.Add(way.go);
    button.SetActive(true);
}

std::vector<BattleResultUIPage::Way> BattleResultUIPage::WaysAfter(Status status) {
    const Way home{Way::Leave, 1602, "Place_Home", Home("")};
    const Way actions{Way::Leave, 1605, "Place_Bag", Home("OpenActionPage")};
    const Way crusade{Way::Leave, 290, "Icon_Back", Home("OpenCursadePage")};
    const Way tower{Way::Leave, 423, "Icon_Back", Home("OpenTowerPage")};
    const Way battles{Way::Leave, 290, "Icon_Back", Home("OpenBattleListPage")};
    auto map = [](Action0 go) { return Way{Way::Leave, 1609, "Place_Map", go}; };
    auto next = [](Action0 go) { return Way{Way::GoOn, 1603, "Icon_Onward", go}; };
    auto again = [](Action0 go) { return Way{Way::GoOn, 531, "Icon_Again", go}; };
    // Whoever lost may want to get stronger first.
    auto stronger = [](std::vector<Way> ways) {
        ways.push_back({Way::Shortcut, 1604, "Place_Monster", Home("OpenMonsterPage")});
        ways.push_back({Way::Shortcut, 801, "Place_Gacha", Home("OpenRecruitPage")});
        ways.push_back({Way::Shortcut, 1354, "Place_Shop", OpenStore});
        return ways;
    };
    auto material = [&](std::vector<Way> ways) {
        auto stage = Application().GetSystem<ActionSystem>()->GetActivityData(Battle::ActionId);
        if (stage && stage->CanChallegeTimes >= 1)
            ways.push_back(again(
                [] { Application().StartBattle(Battle::StageId, Battle::Material, Battle::ActionId); }));
        return ways;
    };
    auto line = [&](int stage, int last, Battle::BattleType type, Action0 nextIsle, Action0 toMap) {
        constexpr int kNode = 10;  // stages
        if (stage % kNode == 1) return std::vector{Way{Way::GoOn, 1607, "Icon_Onward", nextIsle}};
        std::vector ways = {home, map(toMap)};
        if (stage <= last) ways.push_back(next(Stage(stage, type)));
        return ways;
    };
    int stage = User().GameStage(), hell = User().HellGameStage;

    switch (status) {
        case MainLine_Victory:
            // Here the map has a lesson for the player.
            if (stage == 26 || stage == 36)
                return {map(MapAtStage("GoToIslandsResetBattleAndCheckForGuide"))};
            return line(stage, Tables().MainLineMaxStage(), Battle::Main_Line, Map("MoveToNextSmallIsland"),
                        MapAtStage("GoToIslandsResetBattle"));
        case HellMainLine_Victory:
            return line(hell, Tables().HellMainLineMaxStage(), Battle::Hell_Main_Line,
                        Map("MoveToNextSmallHellIsland"), [] {
                            OpenMap({"GoToIslandsResetHellBattle",
                                     Tables().SelectHellStage(Battle::StageId)->IslandsId});
                        });
        case MainLineHard_Victory:
            return {home, map([] { OpenMap({"MainLineHardVictory", Battle::StageId}); })};
        case MainLine_Failed:
            return stronger({home, again(Stage(Battle::StageId, Battle::Main_Line))});
        case HellMainLine_Failed:
            return stronger({home, again(Stage(Battle::StageId, Battle::Hell_Main_Line))});
        case MainLineHard_Failed:
            return stronger({home, map(MapAtStage("GoToIslandsResetBattle")),
                             again(Stage(Battle::StageId, Battle::Main_Line_Hard))});
        case Material_Victory:
            return material({actions});
        case Material_Failed:
            return material(stronger({home}));
        case Cursade_Victory:
        case Cursade_Multi_Victory:
            return {crusade};
        case Cursade_Fail:
            return stronger({crusade, again(Stage(Battle::StageId, Battle::Cursade))});
        case Cursade_Multi_Fail:
            return stronger({crusade, again(CursadeMultiBattleAgain)});
        case Arena_Victory:
            return {{Way::Leave, 1606, "Icon_Back", [this] { OnReturnArenaPage(); }}};
        case Arena_Failed:
            return stronger({{Way::Leave, 1606, "Icon_Back", [this] { OnReturnArenaPage(); }}});
        case MagicTower_Victory:
            return AfterTower();
        case MagicTower_Failed:
            Battle::SetTowerAuto(false);
            return stronger({tower, again([] { StartFloor(Battle::MagicTowerLayerId); })});
        case AltarTower_Victory:
        case AltarTower_Failed:
            return {{Way::Leave, 2575, "Icon_Back", Home("OpenAltarPage")}};
        case DailyChallenge_Victory:
            return {battles};
        case DailyChallenge_Failed:
            return stronger({battles, again([] {
                                 auto [stageId, time] = Battle::DailyChallenge;
                                 Application().StartDailyChallengeBattle(stageId, time);
                             })});
        case Guild_Victory:
        case Guild_Failed:
        case Guild_Error:
            return {{Way::Leave, 1780, "Icon_Back", Home("OpenGuildPage")}};
        case Activity_RichMan_Victory:
        case Activity_RichMan_Failed:
            return {{Way::Leave, 40106, "Icon_Back", Home("OpenActivityRichMan")}};
    }
    return {};
}

// ---------------------------------------------------------------- the tower climbs by itself

std::vector<BattleResultUIPage::Way> BattleResultUIPage::AfterTower() {
    constexpr int kLastFloor = 200, kGoesOn = 2494;
    const Way tower{Way::Leave, 423, "Icon_Back", Home("OpenTowerPage")};
    bool done = User().LayerId > kLastFloor;
    if (Battle::TowerAuto()) {
        if (done) return {tower};
        SetDataNotice({kGoesOn});
        AutoStart = StartRoutine(AutoStartWait());
        return {{Way::GoOn, 2493, "Icon_Pause", [this] { OnStopTowerAuto(); }}};
    }
    std::vector<Way> ways = {{Way::Leave, 1602, "Place_Home", Home("")}, tower};
    if (!done) ways.push_back({Way::GoOn, 424, "Icon_Onward", OnTowerNextLayer});
    return ways;
}

Routine BattleResultUIPage::AutoStartWait() {
    co_await WaitSeconds(2.4f);
    OnTowerNextLayer();
}

void BattleResultUIPage::OnStopTowerAuto() {
    Battle::SetTowerAuto(false);
    StopRoutine(AutoStart);
    OnTowerNextLayer();
}

// ---------------------------------------------------------------- the altar's next stage

// Another day has other stages.
Task<> BattleResultUIPage::AddNextAltar() {
    auto altars = Application().GetSystem<AltarSystem>();
    auto door = Battle::StageAltarType;
    if (altars->CheckDateSpan()) co_return;
    auto stage = co_await altars->GetNextAvailableAltarStage(door);
    if (!stage || !Alive()) co_return;
    CreateButton({Way::GoOn, 1603, "Icon_Onward", [altars, stage = *stage, door] {
                      if (altars->CheckDateSpan()) return GoHome("OpenAltarPage");
                      Application().StartAltarBattle(stage._AltarId, stage._StageOrder, door);
                  }});
}
