// A battle against the giant that a guild wears down together.
#include "battle/BattleKind.h"
#include "battle/flow/BattleManager.h"
#include "battle/screens/BattleResultUIPage.h"
#include "data/tables/Guilds.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"
#include "social/guild/GuildSystem.h"

using Battle = BattleSetting;

// Looked up by the current stage id at each call, so it follows a change of giant.
static auto Stage() { return SelectGuildStage(Battle::GuildBattle.StageId()); }

// Takes the first enemy for the giant. Without one it logs a warning and returns an empty name.
static std::string Name() {
    const auto& enemies = BattleManager::Instance()->Enemys();
    if (!enemies.empty()) {
        const auto& giant = *enemies.begin()->second.Data;
        return Format("{0} - {1}", DataText("OCCUPATION_NAME_", giant.OccupationId),
                      DataText("MONSTER_NAME_", giant.MonsterId));
    }
    ZVDebugMsg::CustomLogWarn("BattleMainPageBase.SetDataTextLanguage Error 敵人數量小於等於 0");
    return {};
}
static std::string NameInPause() {
    constexpr int kGuildBattle = 1773;
    std::string name = Name();
    // An empty name stays empty, so the prefix doesn't stand alone.
    return name.empty() ? name : Text(kGuildBattle) + name;
}

static Opponents Giant() {
    Opponents giant;
    // Without a row for the stage the battle gets no opponents.
    if (auto row = Stage()) AddOpponent(giant, *row);
    return giant;
}

static void WearDown() {
    // The giant starts with the life that ReportBegin stored. ReportGuild measures the damage from
    // the same number, so the two must stay equal.
    if (!KivoCommon::_EnemyRole.empty())
        KivoCommon::_EnemyRole.begin()->second->SetHP(Battle::GuildBattle.RemainHp);
}

static int Today() { return GameSetting::CurrentTime().DayOfWeek(); }

// The connection says nothing of a refused guild battle. The rules refuse one when the giant has fallen, or
// gone with its week.
static void ShowGuildError(int errorCode) {
    constexpr int kRefusedByRules = 10041, kTitle = 125, kIsOver = 1807;
    // Only this code has a text of its own here; the others are looked up by number. Either way
    // the notice is given LeaveToPage to go on with.
    bool isOver = errorCode == kRefusedByRules;
    ShowNotice(kTitle, isOver ? Text(kIsOver) : DataText("PACKET_ERROR_", errorCode),
               BattleKind::LeaveToPage);
}

// Others have fought the giant since the player chose to.
static Task<bool> ReportBegin() {
    constexpr int kBegins = 0;
    Answer<ZVRR_GuildSendAns> answer;
    // The same request serves for the beginning and the end. The beginning sends a damage of 0
    // with kBegins.
    co_await System<GuildSystem>()->GuildSendAnsAsync(
        User().GuildBattleId, Today(), Battle::GuildBattle.StageId(), 0, kBegins, answer.Taken());
    if (answer.error != 0)
        ShowGuildError(answer.error);
    else
        Battle::GuildBattle.RemainHp = answer.data->_GuildStageHP;
    // False refuses the battle, and the player has been told why by then. RemainHp changes only on
    // success.
    co_return answer.error == 0;
}

// Whatever the giant has lost counts, also when it still stands.
static Task<int> ReportGuild(BattleEnd ended) {
    constexpr int kEnded = 1;
    int active = Stage()->ActiveValue;
    int64_t left = 0;
    // Summed in 64 bits over all enemies, so that several large values don't overflow.
    for (const auto& [point, enemy] : KivoCommon::_EnemyRole) left += enemy->HP();
    // From 1000 at the start with 400 left, 600 is reported. A giant with more life than at the
    // start gives 0, and the top is held at what an int can carry.
    int damage = int(std::clamp<int64_t>(Battle::GuildBattle.RemainHp - left, 0, INT32_MAX));
    Answer<ZVRR_GuildSendAns> answer;
    co_await System<GuildSystem>()->GuildSendAnsAsync(
        User().GuildBattleId, Today(), Battle::GuildBattle.StageId(), damage, kEnded, answer.Taken());
    // Handing the error back leaves it to the caller to report again, so no result is shown yet.
    // Any other error is dealt with here and ends in 0.
    if (CanBeToldAgain(answer.error)) co_return answer.error;
    if (answer.error != 0) {
        // The result page is opened before the notice about the error, and the notice then leads
        // away.
        co_await BattleResultUIPage::Open({"GuildError"});
        ShowGuildError(answer.error);
    } else if (ended.Won()) {
        // The result page reads these by position: kind, ranking, life left, damage, activity. A
        // fallen giant has 0 left.
        co_await BattleResultUIPage::Open({"GuildVictory", answer.data->_WeekRanking, 0, damage, active});
    } else {
        // Another one stands there by now: this one has fallen meanwhile.
        bool stands = answer.data->_GuildStageId == Battle::GuildBattle.StageId();
        co_await BattleResultUIPage::Open({"GuildFailed", answer.data->_WeekRanking,
                                           stands ? answer.data->_GuildStageHP : 0, damage, active});
    }
    co_return 0;
}

// Its value isn't needed; initializing it registers the battle when the program starts. The named
// fields must stay in the order in which the struct declares them.
static const bool declared =
    BattleKind::Register({Battle::Guild}, {.name = Name,
                                           .nameInPause = NameInPause,
                                           .stage = Stage,
                                           .enemies = Giant,
                                           .page = "MainPage_GuildBattle",
                                           .admit = ReportBegin,
                                           .begun = WearDown,
                                           .report = {ReportGuild, GuildPacket::NetSysEvt::GUILD_SEND_ANS},
                                           .back = {1780, "OpenGuildPage"}});
