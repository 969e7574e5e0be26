// The battles that are chosen on the map: the main line's stages, their hard twins and hell's. They lead back
// to the map.
#include "battle/BattleKind.h"
#include "battle/screens/BattleResultUIPage.h"
#include "data/tables/Stages.h"
#include "economy/ItemSystem.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "home/map/MapUIPage.h"
#include "net/packets/StagePacket.h"
#include "shell/Services.h"
#include "story/guide/GuideSystem.h"

using Battle = BattleSetting;
// Travels to the server with each report and picks the bonus table. Hard stages count as
// kMainLine, since Table() asks for hell alone.
enum StageTable { kMainLine = 1, kHell };

static bool Hell() { return BattleKind::Now().hell; }
static StageTable Table() { return Hell() ? kHell : kMainLine; }

// ---------------------------------------------------------------- before the fight

static std::string StageName() {
    constexpr int kStage = 203;
    return Format(Text(kStage), Battle::StageId);
}
static std::string MainLineName() {
    constexpr int kAllIslesAwake = 228;
    return User().GameStage() > Tables().MainLineMaxStage() ? Text(kAllIslesAwake) : StageName();
}
static std::string HardName() {
    constexpr int kHardStage = 1610;
    auto stage = SelectStageInfo(Battle::StageId);
    return stage ? Format(Text(kHardStage), DataText("NODE_NAME_", stage->NodeId)) : "";
}

// The fight behind the last stage pays little more on a day on which it has been won.
static bool Again() { return !Hell() && std::ranges::count(User().GameStage_Hard, Battle::StageId) > 0; }

static std::shared_ptr<IStageBonus> Bonus() {
    return Again() ? nullptr : SelectStageBonus(Battle::StageId, Table());
}

static std::string Note() {
    constexpr int kFullRewardTomorrow = 61522;
    return Again() ? Text(kFullRewardTomorrow) : "";
}

static RewardItems StageItems() {
    if (!Hell()) return MainLineRewards(Battle::StageId, Again());
    auto stage = SelectHellStage(Battle::StageId);
    return stage ? stage->GetItemDataEnumerable() : RewardItems();
}
static BattlePrizes Prizes() { return PrizesOf(StageItems()); }

static void OpenMap(const ValueList& message) {
    // The message is copied into the callback, as the page may open after this has returned.
    UIManager::Instance()->OpenPageAsync<MapUIPage>(
        [message](MapUIPage& map) { map.ReceiveMessage(message); });
}
static void LeaveHard() {
    auto stage = SelectStageInfo(Battle::StageId);
    stage ? OpenMap({"GoToIslands", int(stage->IslandsId)}) : GoHome();
}

// ---------------------------------------------------------------- the report

// Some stages open something new; the home page celebrates it.
static void MoveOn() {
    // Changes what Again(), StageItems() and the ways on find afterwards, so it may run just once
    // for a victory.
    UserDataModel& user = User();
    if (Hell()) return void(++user.HellGameStage);
    // Hard stages and the fight behind the last leave GameStage alone and go onto a list instead;
    // the check keeps a second win from entering the stage twice.
    if (Battle::StageType == Battle::Main_Line_Hard || Battle::StageId == kAfterTheLast) {
        if (!Again()) user.GameStage_Hard.push_back(Battle::StageId);
        return;
    }
    // Compared before the step up: a win at GameStage 20 notes 20, and then the player stands at
    // 21.
    for (int milestone : {20, 30, 40, 60, 200})
        if (user.GameStage() == milestone) user.ShowCases.push_back(milestone);
    user.SetGameStage(user.GameStage() + 1);
}

// What the page shows is what the tables promise.
static Task<int> ReportStage(BattleEnd ended) {
    Answer<ZVRR_StageGetRewardList> answer;
    int team = Hell() ? User().NowHellTeamId : User().NowTeamId;
    co_await StagePacket().SendGetStageReward(Table(), Battle::StageId, ended.Won(), ended.power,
                                              ended.enemyPower, team, answer.Taken());
    // A defeat is reported too, but its answer is not looked at: the page for a lost battle opens
    // and 0 goes back.
    if (!ended.Won()) co_return co_await BattleResultUIPage::OpenFailed(), 0;
    // Leaves before anything is booked, so a refused report neither pays nor moves the player on.
    if (answer.error != 0) co_return answer.error;
    int extra = answer.data->_BounsReward;
    // Bonus and items have to be worked out before MoveOn(), which may add the stage to
    // GameStage_Hard. Again() would then be true for a first win, and the page would show a
    // repeat's rewards and no bonus.
    auto row = extra == 1 ? Bonus() : nullptr;
    RewardItems items = Filled(StageItems()),
                bonus = Filled(row ? row->GetBonusItemDataEnumerable() : RewardItems());
    System<ItemSystem>()->ReceiveRewards(answer.data->Rewards());
    MoveOn();
    // The order is fixed: title, item ids, quantities, bonus ids, bonus quantities, then three
    // notices and the extra. Hell leaves the notices out, so there the extra is entry 5 instead of
    // 8, counted from 0.
    ValueList message = {Hell() ? "HellMainLineVictory" : "MainLineVictory",
                         ColumnOf(items, &RewardItem::ItemId), ColumnOf(items, &RewardItem::ItemQuantity),
                         ColumnOf(bonus, &RewardItem::ItemId), ColumnOf(bonus, &RewardItem::ItemQuantity)};
    if (!Hell())
        for (int notice : {answer.data->_NoticeId1, answer.data->_NoticeId2, answer.data->_NoticeId3})
            message.push_back(notice);
    message.push_back(extra);
    co_await BattleResultUIPage::Open(std::move(message));
    co_return 0;
}

// ---------------------------------------------------------------- the ways on

static Action0 Start(int stage) {
    // The stage is fixed when the way is built, the type is read when it is taken.
    return [=] { GameApplication::Instance()->StartBattle(stage, Battle::StageType); };
}
static void Repeat() { Start(Battle::StageId)(); }

// The map opens over the result, and needs the scene loaded anew for its next battle.
static Action0 Map(const ValueList& message) {
    return [message] {
        Battle::ResetBattleScene = true;
        OpenMap(message);
    };
}
static WayOn ToMap(Action0 go) { return {WayOn::Leave, 1609, "Place_Map", go}; }
static WayOn ToMapAtStage(std::string message) {
    return ToMap([message] {
        // Read on the tap, not when the button is made. Both rows are used unchecked, so the stage
        // must be in its table.
        int stage = Battle::StageId,
            isle = Hell() ? SelectHellStage(stage)->IslandsId : SelectStageInfo(stage)->IslandsId;
        Map({message, isle})();
    });
}
static WayOn NextIsle(const char* message) { return {WayOn::GoOn, 1607, "Icon_Onward", Map({message})}; }

// An isle has ten stages at a time, and nothing lies behind the last one.
static bool BeginsIsle(int stage, int last) { return stage % 10 == 1 && stage <= last; }

static std::vector<WayOn> AfterMainLine() {
    // The page opens after MoveOn(), so this is already the next stage: a win at 10 gives 11,
    // which begins an isle, and the march there is the only way offered. The order of the checks
    // matters, since the first that fits decides.
    int stage = User().GameStage(), last = Tables().MainLineMaxStage();
    bool training = System<GuideSystem>()->IsBeginnerTrain;
    WayOn next = WayOn::Next(Start(stage));
    if (BeginsIsle(stage, last)) return {NextIsle("MoveToNextSmallIsland")};
    // The story ends on the map, which then leads home.
    if (Battle::StageId == last) return {ToMap(Map({"MoveToNextSmallIsland"}))};
    // The first lessons lead players from stage to stage, and then home.
    if (training && stage <= 5) return {next};
    // Stage 6 means that the fifth has just been won: wins of 1 to 4 lead straight to the next
    // stage, this one home.
    if (training && stage == 6) return {WayOn::Home()};
    // Here the map has a lesson of its own.
    if (!training && (stage == 26 || stage == 36))
        return {ToMapAtStage("GoToIslandsResetBattleAndCheckForGuide")};
    std::vector<WayOn> ways = {WayOn::Home(), ToMapAtStage("GoToIslandsResetBattle")};
    // Beyond the last stage there is nothing to start, so just home and map remain.
    if (stage <= last) ways.push_back(next);
    return ways;
}

static std::vector<WayOn> AfterHell() {
    int stage = User().HellGameStage, last = Tables().HellMainLineMaxStage();
    // As in the main line, a win at 20 gives 21 and leaves one way, as long as 21 exists.
    if (BeginsIsle(stage, last)) return {NextIsle("MoveToNextSmallHellIsland")};
    // After the last one nobody comes again, so the map hoists its last flag.
    WayOn map = stage > last ? ToMap(Map({"MoveToNextSmallHellIsland"}))
                             : ToMapAtStage("GoToIslandsResetHellBattle");
    std::vector<WayOn> ways = {WayOn::Home(), map};
    if (stage <= last) ways.push_back(WayOn::Next(Start(stage)));
    return ways;
}

static void WaysOn(BattleResultUIPage& page, bool won) {
    // A victory in the main line or hell has its own rules above. The rest get home first; a hard
    // victory adds the map, told which stage was won, and a defeat adds another try and the
    // shortcuts.
    bool hard = Battle::StageType == Battle::Main_Line_Hard;
    if (won && !hard) return page.Add(Hell() ? AfterHell() : AfterMainLine());
    page.Add({WayOn::Home()});
    if (won) return page.Add({ToMap(Map({"MainLineHardVictory", int(Battle::StageId)}))});
    if (hard) page.Add({ToMapAtStage("GoToIslandsResetBattle")});
    page.Add({WayOn::Again(Repeat)});
    page.AddShortcuts();
}

// Filling this array is what registers the three kinds, while the program's static data is set up;
// the values are not read. All three share ReportStage and WaysOn, which tell them apart by Hell()
// and StageType.
static const bool declared[] = {
    BattleKind::Register({Battle::Main_Line},
                         {.name = MainLineName,
                          .isTraining = true,
                          .prizes = Prizes,
                          .bonus = Bonus,
                          .note = Note,
                          .leave = [] { OpenMap({"GeneralBattleScene"}); },
                          .report = {ReportStage, StagePacket::NetSysEvt::GetStageReward},
                          .waysOn = WaysOn}),
    BattleKind::Register({Battle::Main_Line_Hard},
                         {.name = HardName,
                          .prizes = Prizes,
                          .bonus = Bonus,
                          .leave = LeaveHard,
                          .report = {ReportStage, StagePacket::NetSysEvt::GetStageReward},
                          .waysOn = WaysOn}),
    BattleKind::Register({Battle::Hell_Main_Line},
                         {.name = StageName,
                          .stage = [] { return SelectHellStage(Battle::StageId); },
                          .enemies = [] { return OpponentsOf(SelectHellStageEnemy(Battle::StageId)); },
                          .hell = true,
                          .quota = &CheckpointDataAssets::HellMainLine,
                          .prizes = Prizes,
                          .bonus = Bonus,
                          .leave = [] { OpenMap({"HellGeneralBattleScene"}); },
                          .report = {ReportStage, StagePacket::NetSysEvt::GetStageReward},
                          .waysOn = WaysOn})};
