/*
 * Opens the first page of the loading, restart and home scenes. The loading launcher turns the
 * next scene's name into a message for its page; the restart launcher opens the start page and
 * then reports the scene ready. The home launcher runs the login requests in order when data is
 * due, filling User() and GameSetting, and then hands over to the manager and the isle.
 */
#include "app/Launchers.h"

#include "account/StartMainPage.h"
#include "engine/core/Log.h"
#include "framework/EagerFrames.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "home/MainSceneManager.h"
#include "shell/FeatureSystem.h"
#include "shell/GameSetting.h"

void LoadingSceneLauncher::OnCreate() {
    ZVBehaviour::OnCreate();
    GameApplication::Instance()->FadeOutMainMusic();
    GameApplication::Instance()->SeeThrough(OpenPage());
}

Task<> LoadingSceneLauncher::OpenPage() {
    static const std::map<std::string, const char*> switches = {{"002_Main", "SwitchToMain"},
                                                                {"003_Battle", "SwitchToBattle"},
                                                                {"004_ReStart", "SwitchToReStart"},
                                                                {"005_BattleLayout", "SwitchToBattleLayout"},
                                                                {"006_Story", "SwitchToStory"}};
    auto next = switches.find(GameApplication::Instance()->NextSceneName());
    // A scene name outside the table opens no page, and the mask below stays as it was.
    if (next == switches.end()) co_return;
    co_await UIManager::Instance()->CreateMainPageAsync<LoaingMainPage>(
        [message = next->second](LoaingMainPage& page) { page.ReceiveMessage({message}); });
    GameApplication::Instance()->SetLoadSafeMask(false);
}

void ReStartSceneLauncher::OnCreate() {
    ZVBehaviour::OnCreate();
    GameApplication::Instance()->SeeThrough(OpenPage());
}

Task<> ReStartSceneLauncher::OpenPage() {
    co_await StartMainPage::Open();
    GameApplication::Instance()->SceneReady();
}

// ---------------------------------------------------------------- the home scene

// The scene's cameras are there from here on.
void MainSceneLauncher::OnStart() {
    SceneLauncher::OnStart();
    Launch();
}

Task<> MainSceneLauncher::SetUp() {
    if (GameApplication::Instance()->IsGetData()) {
        // Comes first because LoadDataAsync notes the session number and compares it after each
        // load.
        GameApplication::Instance()->BeginSession();
        co_await LoadDataAsync();
    }
    if (!Alive()) co_return;
    _manager->InItManager(_vfxCamera, _monsterRoot);
    _isle->Open();
}

void MainSceneLauncher::OnUpdate() {
    if (IsEnd()) GameSetting::LoadingProgress = 1;
}

Task<> MainSceneLauncher::OpenMainPage() {
    // Prepare needs the record still filled: the lambda below empties it while passing it on, so
    // that a later opening doesn't repeat the message.
    co_await MainMainPage::Prepare(GameSetting::MainPageRecord);
    co_await UIManager::Instance()->CreateMainPageAsync<MainMainPage>([](MainMainPage& page) {
        if (!GameSetting::MainPageRecord.empty())
            page.ReceiveMessage({std::exchange(GameSetting::MainPageRecord, "")});
    });
}

Task<bool> MainSceneLauncher::LoadClock() {
    return _commonClientPacket.SendGetSysTicksAsync([](int code, const auto& answer) {
        if (code == 0) GameSetting::SetCurrentTime(answer->_SysTicks);
    });
}

Task<bool> MainSceneLauncher::LoadHardStages() {
    return _stagePacket.SendGetStageHardRecord([](int code, const auto& answer) {
        if (code != 0) return;
        // Cleared only on code 0, so a refused request keeps the old list and a repeated one adds
        // no duplicates.
        User().GameStage_Hard.clear();
        for (const auto& stage : answer->_DataList) User().GameStage_Hard.push_back(stage._StageId);
    });
}

// What can't be applied is as good as an answer that never came.
static Task<bool> Came(const LoginLoad& load) {
    EagerFrames eager(SocketThreadBehaviour::Instance());
    try {
        // Awaited inside the try, so that an exception from the request turns into false here and
        // the caller can ask again.
        co_return co_await load.send();
    } catch (...) {
        LogError("what the player has: " + MessageOf(std::current_exception()));
        GameApplication::Instance()->ShowPacketError(kUselessAnswerCode);
    }
    co_return false;
}

// One request after the other; the bar follows. Whoever returns to the start page meanwhile ends this.
Task<> MainSceneLauncher::LoadDataAsync() {
    auto& app = *GameApplication::Instance();
    std::vector<LoginLoad> loads = {{1, 0.04f, [this] { return LoadClock(); }},
                                    {32, 1, [this] { return LoadHardStages(); }}};
    for (const auto& service : app.Systems())
        if (auto* feature = dynamic_cast<FeatureSystem*>(service.Get()))
            for (LoginLoad& load : feature->LoginLoads()) loads.push_back(std::move(load));
    // Equal places keep the order in which they were added, the launcher's own before the
    // features'. A feature's load at place 5 runs between the clock at 1 and the hard stages at
    // 32.
    std::stable_sort(loads.begin(), loads.end(), [](auto& a, auto& b) { return a.place < b.place; });
    int session = app.Session();
    // A failed load that is needed is sent again after AskToTryAgain; one that isn't is passed
    // over, and the bar moves on all the same.
    for (const LoginLoad& load : loads) {
        while (!co_await Came(load) && load.needed) co_await app.AskToTryAgain();
        // Thrown rather than returned, so that SetUp doesn't go on to the manager and the isle.
        if (!Alive() || session != app.Session()) throw TaskCanceledException("the player has left");
        GameSetting::LoadingProgress = load.progress;
    }
    // Has to follow the loop, because the chests take the time that LoadClock sets.
    User().InitializeTreasureChest(GameSetting::CurrentTime());
    User().GetPerfectPower();
    User().GetBattlePower(User().NowTeamId);
}

COMPONENTS(LoadingSceneLauncher, ReStartSceneLauncher, MainSceneLauncher)
