// The festivals: which of them are on, when the player last looked, and how far he is in their games. An
// event's row says what it has; its id is its type (EventType).
//
//     events->UpdateActivityData();
//     for (const auto& event : events->activities) ...
#pragma once

#include "data/tables/Events.h"
#include "economy/ItemSystem.h"
#include "net/packets/ActivityDrawPacket.h"
#include "net/packets/RichManPacket.h"
#include "net/packets/ThanSizePacket.h"
#include "shell/FeatureSystem.h"
#include "shell/GameSetting.h"

class NewActivitySystem : public FeatureSystem {
public:
    static constexpr int InValidActivityTypeId = -1;
    static constexpr int MaxThanSizeGameFightPerDay = 5;

    std::vector<LoginLoad> LoginLoads() override;

    // ---- the schedule, by the server's clock
    // Announced, running or paying out, in the order in which they are shown; as of the last update.
    RowsOf<MainActivityDataModel> activities;
    void UpdateActivityData();
    // The end doesn't belong to it any more.
    static bool IsOpen(DateTime start, DateTime end) { return IsDateExpired(start) && !IsDateExpired(end); }
    static bool IsDateExpired(DateTime date) { return GameSetting::CurrentTime() >= date; }
    static bool IsAnnounced(const MainActivityDataModel& event) {
        return IsOpen(event.BeforehandStartDay, event.BeforehandEndDay);
    }
    static bool IsRunning(const MainActivityDataModel& event) {
        return IsOpen(event.MainStartDay, event.MainEndDay);
    }
    static bool IsPayingOut(const MainActivityDataModel& event) {
        return IsOpen(event.ReceiveStartDay, event.ReceiveEndDay);
    }
    static bool HasTasks(const MainActivityDataModel& event) {
        return IsOpen(event.TaskStartDay, event.TaskEndDay);
    }
    // Of its game.
    static int GetSpecficActivityId(const MainActivityDataModel& event);

    // ---- visits: who enters an event for the first time since it began gets its tips
    Task<> CheckShowFirstTimeTipPop(MainActivityDataModel activity);
    std::optional<DateTime> LastVisitDate(int activityId) const;
    // The device keeps it at once.
    void SetActivityLastVisitDate(int activityId, DateTime date);
    void LoadActivityLastVisitDatePlayerPref();

    template <class TAnswer>
    using ReturnEvent = PacketCallback<TAnswer>;

    // ---- the dice board
    int AllRichManCount = 0;            // where the player stands, counted over all laps from 1
    int RichManDailyQuantity = 0;       // dice left
    std::vector<int> CycRewardHistory;  // the laps whose chests were opened
    std::vector<ZVRichManExploreHistory> RichManExploreHistoryList;
    int RichManBattleResult = 0;  // of the board's last battle, for its page: 1 won, 2 lost
    int savePreRichManCount = 0;  // where that battle was

    // Has the server bring the board up to date: a new day brings new dice.
    Task<bool> UpdateRichMan(bool isLoading) { return m_richmanPacket.UpdateRichMan({}, isLoading); }
    Task<bool> GetRichManExploreList(bool isLoading, Done callback);
    Task<bool> SendRichManDicePlay(ReturnEvent<ZVRR_RichManDice> callback);
    // The chest of a lap.
    Task<bool> GetRichManCycReward(int lap, ReturnEvent<ZVRR_RichManGetReward> callback);
    // How a battle on the board has ended: 0 won, 1 lost, 2 given up.
    Task<bool> SendRichManBattleAns(int NodeID, int BattleAns, int MyAP, int EnemyAP,
                                    ReturnEvent<ZVRR_RichManSendBattleAns> callback);

    // ---- the card duel
    int GetThanSizeDailyBattleUsed() const { return thanSizeDailyBattleUsed; }
    int GetThanSizeDailyBattleRemain() const {
        return std::max(0, MaxThanSizeGameFightPerDay - thanSizeDailyBattleUsed);
    }
    Task<bool> SendGetThanSizeDataAsync(ReturnEvent<ZVRR_ThanSizeGetData> callback);
    Task<bool> SendStartThanSizeBattleAsync(ReturnEvent<ZVRR_ThanSizeBattleStart> callback);
    Task<bool> SendGetThanSizeBattleAnswer(std::string completionKey, int userScore, int enemyScore,
                                           ReturnEvent<ZVRR_ThanSizeBattleAns> callback);
    // Opens the duel's page, or begins the game that is prepared there. Told when the event is over or no
    // duel is left today.
    Task<> StartThanSizeGame(int thanSizeActivityId);
    // For so many victories.
    Task<bool> SendGetThanSizeReward(int victories, ReturnEvent<ZVRR_ThanSizeGetReward> callback);

    // ---- the lottery
    enum DrawType { OneDraw = 1, MultiDraw };
    // The caller takes the price from the player.
    Task<bool> GetActivityDrawReward(int ActivityID, DrawType type,
                                     ReturnEvent<ZVRR_ActivityDrawGetReward> callback);

protected:
    void Initialize() override;

private:
    void KeepDice(int left);
    void UpdateActivityLastVisitDateData() const;

    RichManPacket m_richmanPacket;
    ThanSizePacket m_thanSizePacket;
    ActivityDrawPacket m_acDrawPacket;
    int thanSizeDailyBattleUsed = 0;
    OrderedMap<int, DateTime> _lastVisits;
};
