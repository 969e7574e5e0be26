/*
 * Keeps the schedule of the two festivals, the date of the player's last visit to each, and his
 * progress in their games. Requests to the server share one shape: a small apply function takes
 * what this class needs from the answer, and Receive joins it with the caller's callback before a
 * packet object sends it. The schedule is a snapshot that changes only when UpdateActivityData
 * runs again, while the visits are written to the device's settings with each change. The board's
 * fields stay at their defaults until GetRichManExploreList has been answered, and the count of
 * duels until SendGetThanSizeDataAsync has.
 */
#include "modes/events/NewActivitySystem.h"

#include "engine/core/Number.h"
#include "engine/core/Text.h"
#include "engine/platform/StoredSettings.h"
#include "framework/content/ZVAddressable.h"
#include "framework/ui/UIManager.h"
#include "modes/events/card_duel/ThanSizeGamePage.h"
#include "shell/Notice.h"
#include "story/help/TipPop.h"

// UpdateRichMan is sent without a callback, so its answer changes no field here; the board's state
// comes in later through GetRichManExploreList. The function holds this, so the system must
// outlive the list.
std::vector<LoginLoad> NewActivitySystem::LoginLoads() {
    return {{30, 0.97f, [this] { return UpdateRichMan(false); }}};
}

void NewActivitySystem::Initialize() {
    // The schedule is taken by the clock at this moment, so a festival that begins or ends later
    // shows up only after another update.
    UpdateActivityData();
    LoadActivityLastVisitDatePlayerPref();
}

// ---------------------------------------------------------------- the schedule

void NewActivitySystem::UpdateActivityData() {
    // Emptied first, so that the update can be repeated without doubling events. An event outside
    // its three periods is left out, as is one with an id other than the two known here.
    activities.clear();
    for (const auto& [id, row] : SelectAllMainActivity())
        if ((id == kDiceBoardEvent || id == kCardDuelEvent) &&
            (IsAnnounced(row) || IsRunning(row) || IsPayingOut(row)))
            activities.push_back(row);
    // Of equals, the one whose end is nearest.
    auto key = [](const MainActivityDataModel& row) {
        // False sorts before true, so announced events come first, then running ones, then those
        // that are just paying out; one that is both announced and running counts as announced.
        // The negated start puts the later beginning first: of two running events begun on 1 May
        // and 5 May, that of 5 May leads. The distance to the end decides only between equal
        // starts.
        return std::tuple(!IsAnnounced(row), !IsRunning(row), -row.MainStartDay.Ticks(),
                          std::abs((GameSetting::CurrentTime() - row.MainEndDay).Ticks()));
    };
    // The sort is stable, so events with equal keys keep the order of the table.
    std::stable_sort(activities.begin(), activities.end(),
                     [&](const auto& a, const auto& b) { return key(a) < key(b); });
}

// Each game has its own column in the row, and 0 means that the event has no game known here.
// StartThanSizeGame compares its argument with the same column, ThanSizeActivityId.
int NewActivitySystem::GetSpecficActivityId(const MainActivityDataModel& event) {
    return event.Id == kDiceBoardEvent  ? event.RichManActivityId
           : event.Id == kCardDuelEvent ? event.ThanSizeActivityId
                                        : 0;
}

// ---------------------------------------------------------------- visits

static constexpr const char *kLastVisits = "MainActivity.LastVisitDate",
                            *kPattern = "yyyy/MM/dd HH:mm:ss fff";

std::optional<DateTime> NewActivitySystem::LastVisitDate(int activityId) const {
    auto* date = _lastVisits.Find(activityId);
    return date ? std::optional(*date) : std::nullopt;
}

void NewActivitySystem::SetActivityLastVisitDate(int activityId, DateTime date) {
    // Replaces the earlier date of this event, and then the whole list is written anew, not just
    // this entry.
    _lastVisits.Set(activityId, date);
    UpdateActivityLastVisitDateData();
}

// "1,2024/05/01 13:05:09 042;2,..."; what is spoilt is left out, and the first of an event counts.
void NewActivitySystem::LoadActivityLastVisitDatePlayerPref() {
    // Starts from an empty list, so what was in memory and not stored is gone after loading.
    _lastVisits = {};
    for (const std::string& entry : Split(StoredSettings::GetString(kLastVisits), ";")) {
        auto parts = Split(entry, ",");
        auto id = TryParse<int32_t>(parts[0]);
        // An entry such as "7" has no second part and so yields no date; the check of the size
        // must come before parts[1] is read.
        auto date = parts.size() > 1 ? DateTime::TryParseExact(parts[1], kPattern) : std::nullopt;
        // With "1,A;1,B", both dates being readable, A stays, because Find already knows event 1
        // when B is reached.
        if (id && date && !_lastVisits.Find(*id)) _lastVisits.Set(*id, *date);
    }
}

void NewActivitySystem::UpdateActivityLastVisitDateData() const {
    std::string entries;
    // The semicolon goes before an entry unless it is the first, so none trails at the end. The
    // date pattern must contain neither a comma nor a semicolon, since loading splits at both, and
    // it must be the one that loading parses with. Anything finer than a millisecond is lost.
    for (const auto& [id, date] : _lastVisits)
        entries += (entries.empty() ? "" : ";") + std::to_string(id) + "," + date.ToString(kPattern);
    StoredSettings::Set(kLastVisits, entries);
}

// Compares the last visit with the start of the event, not just whether there was one: a visit
// from April doesn't count for a run that begins on 1 May, so its tips come up again. The row is
// taken by value because the coroutine may outlast the caller's copy.
Task<> NewActivitySystem::CheckShowFirstTimeTipPop(MainActivityDataModel activity) {
    auto last = LastVisitDate(activity.Id);
    if (last && *last > activity.MainStartDay) co_return;
    // Stored before the tips are loaded, so a second call during the wait returns at once instead
    // of opening them twice. It also means that an event without a tips asset counts as visited.
    SetActivityLastVisitDate(activity.Id, GameSetting::CurrentTime());
    if (auto tips = co_await ZVAddressable::LoadAssetAsync<TipAsset>(Format("{0}_Activity_Tip", activity.Id)))
        co_await TipPop::Open(tips);
}

// ---------------------------------------------------------------- the dice board

// The day's dice are thrown before those that the player owns.
void NewActivitySystem::KeepDice(int left) {
    constexpr int kDie = 1004;
    RichManDailyQuantity = left;
    // The item count is only ever lowered here: with 3 left, 5 owned dice become 3, but 2 stay 2.
    // Replace sets the amount instead of adding to it.
    if (System<ItemSystem>()->GetOwnItemCount(kDie) > left)
        System<ItemSystem>()->ModifyUserItem(kDie, left, QuantityChange::Replace);
}

// Fills the whole state of the board in one go, replacing the lists rather than adding to them.
// GetRichManCycReward relies on the history that is set here.
Task<bool> NewActivitySystem::GetRichManExploreList(bool isLoading, Done callback) {
    auto apply = [this](const ZVRR_RichManGetData& answer) {
        AllRichManCount = answer._RichManCount;
        KeepDice(answer._RichManDailyQuantity);
        CycRewardHistory = answer._CycleRewardHistory;
        RichManExploreHistoryList = answer._MapExploreHistory;
    };
    return m_richmanPacket.GetAllRecordDatas(Receive<ZVRR_RichManGetData>(apply, std::move(callback)),
                                             isLoading);
}

Task<bool> NewActivitySystem::SendRichManDicePlay(ReturnEvent<ZVRR_RichManDice> callback) {
    auto apply = [this](const ZVRR_RichManDice& answer) {
        AllRichManCount = answer._AllCount;
        // Rewards are booked before KeepDice, so that dice among them are already in the count
        // which it compares with the server's number.
        System<ItemSystem>()->ReceiveRewards(answer.Rewards());
        KeepDice(answer._RichManDailyQuantity);
    };
    return m_richmanPacket.RichManDicePlay(Receive<ZVRR_RichManDice>(apply, std::move(callback)));
}

Task<bool> NewActivitySystem::GetRichManCycReward(int lap, ReturnEvent<ZVRR_RichManGetReward> callback) {
    constexpr int kLap = 1;
    // A lap found in the history ends here with false: nothing is sent and the callback isn't run.
    // The history is only as good as the last answer, so the board should be loaded first.
    if (std::ranges::find(CycRewardHistory, lap) != CycRewardHistory.end()) {
        ZVDebugMsg::CustomDebugLog(Format("已領過{0}輪獎勵", lap), "white");
        co_return false;
    }
    auto apply = [this, lap](const ZVRR_RichManGetReward& answer) {
        System<ItemSystem>()->ReceiveRewards(answer.Rewards());
        // Remembered at once, so a second claim for the same lap is stopped above without loading
        // the board again.
        CycRewardHistory.push_back(lap);
    };
    co_return co_await m_richmanPacket.GetCycReward(
        kLap, lap, Receive<ZVRR_RichManGetReward>(apply, std::move(callback)));
}

// Takes over the position and the rewards but leaves the dice as they are, for a battle's answer
// is not used to count them.
Task<bool> NewActivitySystem::SendRichManBattleAns(int NodeID, int BattleAns, int MyAP, int EnemyAP,
                                                   ReturnEvent<ZVRR_RichManSendBattleAns> callback) {
    auto apply = [this](const ZVRR_RichManSendBattleAns& answer) {
        AllRichManCount = answer._AllCount;
        System<ItemSystem>()->ReceiveRewards(answer.Rewards());
    };
    return m_richmanPacket.SendRichManBattleAns(
        NodeID, BattleAns, MyAP, EnemyAP, Receive<ZVRR_RichManSendBattleAns>(apply, std::move(callback)));
}

// ---------------------------------------------------------------- the card duel

using Duel = ThanSizePacket::NetSysEvt;

Task<bool> NewActivitySystem::SendGetThanSizeDataAsync(ReturnEvent<ZVRR_ThanSizeGetData> callback) {
    auto apply = [this](const ZVRR_ThanSizeGetData& answer) {
        thanSizeDailyBattleUsed = answer._DailyBattleUse;
    };
    return m_thanSizePacket.GetThanSizeDataAsync(
        Receive<ZVRR_ThanSizeGetData>(apply, std::move(callback), PacketError(Duel::GetThanSizeData)), true);
}

Task<bool> NewActivitySystem::SendStartThanSizeBattleAsync(ReturnEvent<ZVRR_ThanSizeBattleStart> callback) {
    // Counted up locally once the start is answered, without asking for the data again. With 4
    // used it becomes 5, GetThanSizeDailyBattleRemain gives 0, and StartThanSizeGame then shows
    // its notice.
    auto apply = [this](const ZVRR_ThanSizeBattleStart&) { ++thanSizeDailyBattleUsed; };
    return m_thanSizePacket.StartThanSizeBattleAsync(
        Receive<ZVRR_ThanSizeBattleStart>(apply, std::move(callback), PacketError(Duel::StartThanSizeBattle)),
        true);
}

// The day's count isn't touched here, since the duel was already counted when it started.
Task<bool> NewActivitySystem::SendGetThanSizeBattleAnswer(std::string completionKey, int userScore,
                                                          int enemyScore,
                                                          ReturnEvent<ZVRR_ThanSizeBattleAns> callback) {
    auto apply = [](const ZVRR_ThanSizeBattleAns& answer) {
        System<ItemSystem>()->ReceiveRewards(answer.Rewards());
    };
    return m_thanSizePacket.GetThanSizeBattleAnswerAsync(
        std::move(completionKey), userScore, enemyScore,
        Receive<ZVRR_ThanSizeBattleAns>(apply, std::move(callback),
                                        PacketError(Duel::GetThanSizeBattleAnswer)),
        true);
}

Task<> NewActivitySystem::StartThanSizeGame(int thanSizeActivityId) {
    constexpr int kTimeIsUp = 60851, kOver = 60852, kDuel = 8202, kNoneLeft = 60853;
    // The row is looked up anew and its period checked against the clock now, because the caller
    // may hold an id from a page opened before the event ended. An id that differs from the
    // current row's is treated like an event that is over.
    auto event = SelectMainActivity(kCardDuelEvent);
    if (!event || event->ThanSizeActivityId != thanSizeActivityId || !IsRunning(*event))
        co_return co_await ShowNotice(kTimeIsUp, kOver);
    if (GetThanSizeDailyBattleRemain() == 0) co_return co_await ShowNotice(kDuel, kNoneLeft);
    // A page that is already open has been prepared, so its game begins. Otherwise the page is
    // opened and prepared, and the game begins with a later call. This method counts no duel
    // itself.
    if (auto page = UIManager::Instance()->GetSceneUI<ThanSizeGamePage>())
        co_return co_await page->StartGame();
    co_await UIManager::Instance()->OpenPageAsync<ThanSizeGamePage>([&](ThanSizeGamePage& page) {
        // The page gets its event before it prepares the game. Taking the row by reference works
        // because this coroutine waits for the opening and keeps the row until then.
        page.SetThanSizeActivityData(*event);
        page.PrepareGame();
    });
}

Task<bool> NewActivitySystem::SendGetThanSizeReward(int victories,
                                                    ReturnEvent<ZVRR_ThanSizeGetReward> callback) {
    auto apply = [](const ZVRR_ThanSizeGetReward& answer) {
        System<ItemSystem>()->ReceiveRewards(answer.Rewards());
    };
    return m_thanSizePacket.GetThanSizeRewardAsync(
        ThanSizePacket::GetRewardType::AccumReward, victories,
        Receive<ZVRR_ThanSizeGetReward>(apply, std::move(callback), PacketError(Duel::GetThanSizeReward)),
        true);
}

// ---------------------------------------------------------------- the lottery

Task<bool> NewActivitySystem::GetActivityDrawReward(int ActivityID, DrawType type,
                                                    ReturnEvent<ZVRR_ActivityDrawGetReward> callback) {
    // Nothing about the draw is kept in this class, so a caller who wants to show the prizes must
    // take them from the answer in the callback.
    auto apply = [](const ZVRR_ActivityDrawGetReward& answer) {
        System<ItemSystem>()->ReceiveRewards(answer.Rewards());
    };
    return m_acDrawPacket.GetDrawReward(ActivityID, type,
                                        Receive<ZVRR_ActivityDrawGetReward>(apply, std::move(callback)));
}
