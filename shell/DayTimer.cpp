// The game's day turns at midnight, and half of it at noon, by the server's clock.
#include "data/tables/Stages.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "framework/ZVDebugMsg.h"
#include "framework/ui/UIManager.h"
#include "shell/GameSetting.h"
#include "shell/Services.h"

static DateTime NextTurn(DateTime after, int hour) {
    DateTime turn = after.Date() + TimeSpan::FromHours(hour);
    return turn > after ? turn : turn + TimeSpan::FromDays(1);
}

// Open screens that show what was true yesterday see to it themselves, by one of these operations.
static void UpdatePanels(bool midnight) {
    auto ui = UIManager::Instance();
    if (!ui) return;
    ui->SendPanels("DailyReset");
    if (midnight) ui->SendPanels("CrossDayUpdate");
}

void GameApplication::CrossDayTimer() {
    UserDataModel& user = User();
    if (user.SessionKey.empty()) return;  // nobody is playing
    DateTime since = user.LoginTime, now = GameSetting::CurrentTime();
    bool noon = now >= NextTurn(since, 12), midnight = now >= NextTurn(since, 0);
    if (!noon && !midnight) return;
    ZVDebugMsg::CustomDebugLog(Format("The game's day turns: {0}", midnight ? "midnight" : "noon"));
    // From here on the next turns count; a clock that is set back does not bring these again.
    user.LoginTime = now;
    user.DareDailyMultiUse = user.DareDailyPersonalUse = user.DareDailyMultiRefresh =
        user.DareDailyPersonalRefresh = 0;
    if (midnight) {
        if (now.Month() != since.Month() || now.Year() != since.Year()) user.ResetDailyRecord();
        user._FreeCachaponCount1 = user._FreeCachaponCount2 = user._FreeCachaponCount3 = 0;
        user.FriendLoveCount = 0;
        std::erase(user.GameStage_Hard, kAfterTheLast);
    }
    // Services load their daily data anew, and open screens follow, also when a service fails.
    auto tell = [this](TimeUpdateType turn) {
        try {
            OnTimeUpdate(turn);
        } catch (...) {
            LogError("the day's turn: " + MessageOf(std::current_exception()));
        }
    };
    if (noon) tell(TimeUpdateType::Hour_12);
    if (midnight) tell(TimeUpdateType::Hour_24);
    UpdatePanels(midnight);
}
