#include "app/Launchers.h"

#include "shell/GameSetting.h"
#include "shell/Services.h"
#include "account/StartMainPage.h"
#include "economy/ItemSystem.h"
#include "economy/gacha/CachaponSystem.h"
#include "economy/shop/ShopSystem.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "home/MainSceneManager.h"
#include "home/TaskSystem.h"
#include "modes/altar/AltarSystem.h"
#include "modes/arena/ArenaSystem.h"
#include "modes/crusade/CursadeSystem.h"
#include "modes/daily/DailyChallengeSystem.h"
#include "modes/events/NewActivitySystem.h"
#include "modes/material/ActionSystem.h"
#include "modes/tower/TowerSystem.h"
#include "monsters/EquipSystem.h"
#include "monsters/MonsterSystem.h"
#include "monsters/MonsterTeamSystem.h"
#include "social/friends/SocialSystem.h"
#include "social/ranking/GrailSystem.h"
#include "social/ranking/RankSystem.h"

void LoadingSceneLauncher::OnCreate() {
    ZVBehaviour::OnCreate();
    GameApplication::Instance()->FadeOutMainMusic();
    OpenPage();
}

Task<> LoadingSceneLauncher::OpenPage() {
    static const std::map<std::string, const char*> switches = {{"002_Main", "SwitchToMain"},
                                                                {"003_Battle", "SwitchToBattle"},
                                                                {"004_ReStart", "SwitchToReStart"},
                                                                {"005_BattleLayout", "SwitchToBattleLayout"}};
    auto next = switches.find(GameApplication::Instance()->NextSceneName());
    if (next == switches.end()) co_return;
    try {
        co_await UIManager::Instance()->CreateMainPageAsync<LoaingMainPage>(
            [message = next->second](LoaingMainPage& page) { page.ReceiveMessage({message}); });
    } catch (...) {
        GameApplication::Instance()->ShowFailure(std::current_exception());
    }
}

void ReStartSceneLauncher::OnCreate() {
    ZVBehaviour::OnCreate();
    OpenPage();
}

Task<> ReStartSceneLauncher::OpenPage() {
    try {
        co_await UIManager::Instance()->CreateMainPageAsync<StartMainPage>();
        GameApplication::Instance()->SceneReady();
    } catch (...) {
        GameApplication::Instance()->ShowFailure(std::current_exception());
    }
}

// ---------------------------------------------------------------- the home scene

// The scene's cameras are there from here on.
void MainSceneLauncher::OnStart() {
    SceneLauncher::OnStart();
    Launch();
}

Task<> MainSceneLauncher::SetUp() {
    auto& scene = SceneObject::Create("MainSceneManager").Add<MainSceneManager>();
    if (GameApplication::Instance()->IsGetData()) co_await LoadDataAsync();
    if (!Alive()) co_return;
    scene.InItManager(_vfxCamera, _monsterRoot);
    _isle->Open();
}

void MainSceneLauncher::OnUpdate() {
    if (IsEnd()) GameSetting::LoadingProgress = 1;
}

Task<> MainSceneLauncher::OpenMainPage() {
    co_await UIManager::Instance()->CreateMainPageAsync<MainMainPage>([](MainMainPage& page) {
        if (!GameSetting::MainPageRecord.empty())
            page.ReceiveMessage({std::exchange(GameSetting::MainPageRecord, "")});
    });
}

Task<bool> MainSceneLauncher::LoadClock() {
    return _commonClientPacket.SendGetSysTicksAsync([](int code, const auto& answer) {
        if (code == 0) GameSetting::TimeOffset = DateTime(answer->_SysTicks) - DateTime::Now();
    });
}

Task<bool> MainSceneLauncher::LoadHardStages() {
    return _stagePacket.SendGetStageHardRecord([](int code, const auto& answer) {
        if (code != 0) return;
        User().GameStage_Hard.clear();
        for (const auto& stage : answer->_DataList) User().GameStage_Hard.push_back(stage._StageId);
    });
}

Task<> MainSceneLauncher::LoadDataAsync() {
    // One request after the other; the bar follows. Whoever returns to the start page meanwhile ends this.
    struct Step {
        std::function<Task<bool>()> load;
        float progress;
    };
    auto& app = *GameApplication::Instance();
    auto item = app.GetSystem<ItemSystem>();
    auto monster = app.GetSystem<MonsterSystem>();
    auto equip = app.GetSystem<EquipSystem>();
    auto team = app.GetSystem<MonsterTeamSystem>();
    auto arena = app.GetSystem<ArenaSystem>();
    auto altar = app.GetSystem<AltarSystem>();
    auto tower = app.GetSystem<TowerSystem>();
    auto action = app.GetSystem<ActionSystem>();
    auto crusade = app.GetSystem<CursadeSystem>();
    auto social = app.GetSystem<SocialSystem>();
    auto shop = app.GetSystem<ShopSystem>();
    auto task = app.GetSystem<TaskSystem>();
    auto rank = app.GetSystem<RankSystem>();
    auto cachapon = app.GetSystem<CachaponSystem>();
    auto activity = app.GetSystem<NewActivitySystem>();
    auto daily = app.GetSystem<DailyChallengeSystem>();
    auto grail = app.GetSystem<GrailSystem>();
    auto door = [&](BattleSetting::AltarType type) {
        return [=] { return altar->SendGetAltarBattleTeamAsync(type, {}, false); };
    };
    const Step steps[] = {
        {[this] { return LoadClock(); }, 0.04f},
        {[&] { return item->SendGetItemListPacket({}, false); }, 0.08f},
        {[&] { return item->SendGetCycleItemListPacket({}); }, 0.12f},
        {[&] { return monster->SendGetMonsterListPacket({}, false); }, 0.16f},
        {[&] { return equip->SendAllGetMonsterEquipListPacket({}, false); }, 0.2f},
        {[&] { return monster->SendGetStrengthenList({}, false); }, 0.28f},
        {[&] { return team->SendMonsterTeamListPacket({}, false); }, 0.32f},
        {[&] { return arena->SendArenaTeamGetAsync(1, {}, false); }, 0.34f},
        {[&] { return arena->SendArenaTeamGetAsync(2, {}, false); }, 0.36f},
        {door(BattleSetting::Sun_Door), 0.37f},
        {door(BattleSetting::Cloud_Door), 0.39f},
        {door(BattleSetting::Wind_Door), 0.4f},
        {door(BattleSetting::Thunder_Door), 0.42f},
        {door(BattleSetting::Rain_Door), 0.44f},
        {[&] { return tower->SendTowerGetTeamAsync({}, false); }, 0.48f},
        {[&] { return action->SendAllMaterialRecordGet({}, false); }, 0.52f},
        {[&] { return action->SendStageGetMaterialWinListAsync({}, false); }, 0.56f},
        {[&] { return crusade->GetCursadeStageList(false); }, 0.6f},
        {[&] { return crusade->GetCanHelpFriendList(false); }, 0.64f},
        {[&] { return social->UpdateMyFriendList(false); }, 0.68f},
        {[&] { return social->UpdateWaitCheckList(false); }, 0.72f},
        {[&] { return shop->GetCommodityList(EnumStoreType::CashShop, false); }, 0.72f},
        {[&] { return shop->GetCommodityList(EnumStoreType::LimitActivityShop, false); }, 0.76f},
        {[&] { return social->CheckOfflineReward(false); }, 0.76f},
        {[&] { return social->GetSupportTeam(); }, 0.8f},
        {[&] { return task->UpdateAllTaskInfo(false); }, 0.84f},
        {[&] { return rank->GetRankList(1, false, {}); }, 0.88f},
        {[&] { return cachapon->GetAllPoolRateList(false); }, 0.92f},
        {[&] { return social->UpdateStagePointRewardList({}, false); }, 0.95f},
        {[&] { return activity->UpdateRichMan(false); }, 0.97f},
        {[&] { return social->GetFriendLoveInfo({}, false); }, 1},
        {[this] { return LoadHardStages(); }, 1},
        {[&] { return daily->SendArenaGetDataAsync({}); }, 1},
        {[&] { return grail->SendGetGrailCountAsync({}); }, 1},
        {[&] { return grail->SendGetGrailHistoryAsync({}); }, 1},
        {[&] { return team->SendHellMonsterTeamListPacket({}, false); }, 1},
    };
    int session = app.Session();
    for (const Step& step : steps) {
        co_await step.load();
        if (!Alive() || session != app.Session()) throw TaskCanceledException("the player has left");
        GameSetting::LoadingProgress = step.progress;
    }
    User().InitializeTreasureChest(GameSetting::CurrentTime());
    User().GetPerfectPower();
    User().GetBattlePower(User().NowTeamId);
}

COMPONENTS(LoadingSceneLauncher, ReStartSceneLauncher, MainSceneLauncher)
