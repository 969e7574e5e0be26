// The ways on from a battle's result: home, to the page it was begun from, or into the next battle.
#include "shell/GameSetting.h"
#include "shell/Pictures.h"
#include "shell/Services.h"
#include "battle/screens/BattleResultUIPage.h"
#include "data/tables/Shop.h"
#include "data/tables/Stages.h"
#include "engine/ui/UISelectable.h"
#include "framework/ui/UIManager.h"
#include "modes/altar/AltarSystem.h"
#include "modes/crusade/CursadeSystem.h"
#include "modes/material/ActionSystem.h"
#include "story/guide/GuideSystem.h"

using Battle = BattleSetting;

struct BattleResultUIPage::Way {
    // Away from here, on to the next battle, and to what makes a team stronger.
    enum Kind { Leave, GoOn, Shortcut };
    Kind kind;
    int text;
    std::string icon;
    Action0 go;
};

using Way = BattleResultUIPage::Way;
using Ways = std::vector<Way>;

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
    return [message] { OpenMap({message, SelectStageInfo(Battle::StageId)->IslandsId}); };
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

static void ChallengeAgain() {
    auto [stageId, time] = Battle::DailyChallenge;
    Application().StartDailyChallengeBattle(stageId, time);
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

static Way ToHome() { return {Way::Leave, 1602, "Place_Home", Home("")}; }
static Way Back(int text, std::string record) { return {Way::Leave, text, "Icon_Back", Home(record)}; }
static Way ToMap(Action0 go) { return {Way::Leave, 1609, "Place_Map", go}; }
static Way Next(Action0 go) { return {Way::GoOn, 1603, "Icon_Onward", go}; }
static Way Again(Action0 go) { return {Way::GoOn, 531, "Icon_Again", go}; }

// Whoever lost may want to get stronger first.
static Ways Stronger(Ways ways) {
    ways.push_back({Way::Shortcut, 1604, "Place_Monster", Home("OpenMonsterPage")});
    ways.push_back({Way::Shortcut, 801, "Place_Gacha", Home("OpenRecruitPage")});
    ways.push_back({Way::Shortcut, 1354, "Place_Shop", OpenStore});
    return ways;
}

static Ways AfterMaterial(Ways ways) {
    auto stage = Application().GetSystem<ActionSystem>()->GetActivityData(Battle::ActionId);
    if (stage && stage->CanChallegeTimes >= 1)
        ways.push_back(
            Again([] { Application().StartBattle(Battle::StageId, Battle::Material, Battle::ActionId); }));
    return ways;
}

// An isle has ten stages at a time.
static bool IsleIsDone(int stage) { return stage % 10 == 1; }

static Ways AfterMainLine() {
    int stage = User().GameStage();
    bool training = Application().GetSystem<GuideSystem>()->IsBeginnerTrain;
    Way next = Next(Stage(stage, Battle::Main_Line));
    bool movedOn = Battle::StageId < stage;  // the one behind the last stage is fought again and again
    if (movedOn && IsleIsDone(stage)) return {{Way::GoOn, 1607, "Icon_Onward", Map("MoveToNextSmallIsland")}};
    // The first lessons lead players from stage to stage, and then home.
    if (training && stage <= 5) return {next};
    if (training && stage == 6) return {ToHome()};
    // Here the map has a lesson of its own.
    if (!training && (stage == 26 || stage == 36))
        return {ToMap(MapAtStage("GoToIslandsResetBattleAndCheckForGuide"))};
    Ways ways = {ToHome(), ToMap(MapAtStage("GoToIslandsResetBattle"))};
    if (stage <= Tables().MainLineMaxStage()) ways.push_back(next);
    return ways;
}

static Ways AfterHell() {
    int stage = User().HellGameStage;
    if (IsleIsDone(stage)) return {{Way::GoOn, 1607, "Icon_Onward", Map("MoveToNextSmallHellIsland")}};
    Ways ways = {
        ToHome(), ToMap([] {
            OpenMap({"GoToIslandsResetHellBattle", SelectHellStage(Battle::StageId)->IslandsId});
        })};
    if (stage <= Tables().HellMainLineMaxStage()) ways.push_back(Next(Stage(stage, Battle::Hell_Main_Line)));
    return ways;
}

Ways BattleResultUIPage::AfterArena() {
    return {{Way::Leave, 1606, "Icon_Back", [this] { OnReturnArenaPage(); }}};
}

Ways BattleResultUIPage::WaysAfter(Status status) {
    int stage = Battle::StageId;
    switch (status) {
        case MainLine_Victory:
            return AfterMainLine();
        case MainLine_Failed:
            return Stronger({ToHome(), Again(Stage(stage, Battle::Main_Line))});
        case MainLineHard_Victory:
            return {ToHome(), ToMap([=] { OpenMap({"MainLineHardVictory", stage}); })};
        case MainLineHard_Failed:
            return Stronger({ToHome(), ToMap(MapAtStage("GoToIslandsResetBattle")),
                             Again(Stage(stage, Battle::Main_Line_Hard))});
        case HellMainLine_Victory:
            return AfterHell();
        case HellMainLine_Failed:
            return Stronger({ToHome(), Again(Stage(stage, Battle::Hell_Main_Line))});
        case Material_Victory:
            return AfterMaterial({Back(1605, "OpenActionPage")});
        case Material_Failed:
            return AfterMaterial(Stronger({ToHome()}));
        case Cursade_Victory:
        case Cursade_Multi_Victory:
            return {Back(290, "OpenCursadePage")};
        case Cursade_Fail:
            return Stronger({Back(290, "OpenCursadePage"), Again(Stage(stage, Battle::Cursade))});
        case Cursade_Multi_Fail:
            return Stronger({Back(290, "OpenCursadePage"), Again(CursadeMultiBattleAgain)});
        case Arena_Victory:
            return AfterArena();
        case Arena_Failed:
            return Stronger(AfterArena());
        case MagicTower_Victory:
            return AfterTower();
        case MagicTower_Failed:
            Battle::SetTowerAuto(false);
            return Stronger(
                {Back(423, "OpenTowerPage"), Again([] { StartFloor(Battle::MagicTowerLayerId); })});
        case AltarTower_Victory:
        case AltarTower_Failed:
            return {Back(2575, "OpenAltarPage")};
        case DailyChallenge_Victory:
            return {Back(290, "OpenBattleListPage")};
        case DailyChallenge_Failed:
            return Stronger({Back(290, "OpenBattleListPage"), Again(ChallengeAgain)});
        case Guild_Victory:
        case Guild_Failed:
        case Guild_Error:
            return {Back(1780, "OpenGuildPage")};
        case Activity_RichMan_Victory:
        case Activity_RichMan_Failed:
            return {Back(40106, "OpenActivityRichMan")};
    }
    return {};
}

// ---------------------------------------------------------------- the tower climbs by itself

Ways BattleResultUIPage::AfterTower() {
    constexpr int kLastFloor = 200, kGoesOn = 2494;
    const Way tower = Back(423, "OpenTowerPage");
    bool done = User().LayerId > kLastFloor;
    if (Battle::TowerAuto()) {
        if (done) return {tower};
        SetDataNotice({kGoesOn});
        AutoStart = StartRoutine(AutoStartWait());
        return {{Way::GoOn, 2493, "Icon_Pause", [this] { OnStopTowerAuto(); }}};
    }
    Ways ways = {ToHome(), tower};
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
