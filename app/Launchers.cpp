#include "app/Launchers.h"

#include "app/GameSetting.h"
#include "app/Services.h"
#include "app/account/StartMainPage.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"

void LoadingSceneLauncher::OnCreate() {
    ZVBehaviour::OnCreate();
    GameApplication::Instance()->FadeOutMainMusic();
    static const std::map<std::string, const char*> switches = {{"002_Main", "SwitchToMain"},
                                                                {"003_Battle", "SwitchToBattle"},
                                                                {"004_ReStart", "SwitchToReStart"},
                                                                {"005_BattleLayout", "SwitchToBattleLayout"}};
    auto next = switches.find(GameApplication::Instance()->NextSceneName());
    if (next == switches.end()) return;
    UIManager::Instance()->CreateMainPageAsync<LoaingMainPage>(
        [message = next->second](LoaingMainPage& page) { page.ReceiveMessage({message}); });
}

void ReStartSceneLauncher::OnCreate() {
    ZVBehaviour::OnCreate();
    UIManager::Instance()->CreateMainPageAsync<StartMainPage>();
    GameApplication::Instance()->SceneReady();
}

// ---------------------------------------------------------------- the home scene

void MainSceneLauncher::OnCreate() {
    SceneLauncher::OnCreate();
    GameApplication::Instance()->ReStart();
    Launch();
}

Task<> MainSceneLauncher::Launch() {
    try {
        if (GameApplication::Instance()->IsGetData()) co_await LoadDataAsync();
        if (!Alive()) co_return;
        loaded = true;
        GameApplication::Instance()->SceneReady();
    } catch (...) {
        if (Alive()) GameApplication::Instance()->ShowFailure(std::current_exception());
    }
}

void MainSceneLauncher::OnUpdate() {
    if (loaded) GameSetting::LoadingProgress = 1;
}

void MainSceneLauncher::CreateMainPage() {
    GameApplication::Instance()->SetLoadSafeMask(true);
    UIManager::Instance()->CreateMainPageAsync<MainMainPage>([](MainMainPage& page) {
        if (!GameSetting::MainPageRecord.empty())
            page.ReceiveMessage({std::exchange(GameSetting::MainPageRecord, "")});
        GameApplication::Instance()->TriggerLoadSafeMask();
    });
}

Task<> MainSceneLauncher::LoadDataAsync() {
    // One request after the other; the bar follows. Whoever returns to the start page meanwhile ends this.
    struct Step {
        std::function<Task<bool>()> load;
        float progress;
    };
    std::vector<Step> steps = {
        {[this] {
             return _commonClientPacket.SendGetSysTicksAsync([](int code, const auto& answer) {
                 if (code == 0) GameSetting::TimeOffset = DateTime(answer->_SysTicks) - DateTime::Now();
             });
         },
         0.04f},
        {[this] {
             return _stagePacket.SendGetStageHardRecord([](int code, const auto& answer) {
                 if (code != 0) return;
                 User().GameStage_Hard.clear();
                 for (const auto& stage : answer->_DataList) User().GameStage_Hard.push_back(stage._StageId);
             });
         },
         1},
    };
    int session = GameApplication::Instance()->Session();
    for (const Step& step : steps) {
        co_await step.load();
        if (!Alive() || session != GameApplication::Instance()->Session()) co_return;
        GameSetting::LoadingProgress = step.progress;
    }
    User().InitializeTreasureChest(GameSetting::CurrentTime());
    User().GetPerfectPower();
    User().GetBattlePower(User().NowTeamId);
}
