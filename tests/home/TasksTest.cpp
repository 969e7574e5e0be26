/*
 * Checks which tasks a player is shown and in what state, first in the lists of TaskSystem and
 * then in the task popup. The tables are filled first; a full UpdateAllTaskInfo or a later
 * SendTasksUpdateRequest then brings the server's answers into the lists that the tests read.
 * Rewards are claimed through TaskPacket in the first fixture and by taps in the second, which
 * also takes over the clock and has to give it back.
 */
#include "home/TaskSystem.h"
#include "home/TaskUIPop.h"
#include "shell/GameSetting.h"
#include "shell/RedDotSystem.h"
#include "tests/app/PanelsFixture.h"

namespace {

class TaskStates : public StartersTest {
protected:
    void FillMore() override {
        // TaskType 1 lands in the daily list and 2 in the weekly one. Logging in advances
        // condition 4 and reading help condition 44, so 10001 is complete from the start and 10002
        // is not.
        Fill("task",
             {"TaskId", "ServerId", "TaskType", "ConditionType", "ConditionQuantity", "RewardItemId1",
              "RewardQuantity1"},
             {{10001, 1, 1, 4, 1, 401, 5},
              {10002, 1, 1, 44, 2, 401, 5},
              {10003, 1, 1, 37, 1, 401, 5},
              {20001, 1, 2, 4, 3, 401, 5},
              {20002, 1, 2, 15, 1, 401, 5}});
        // PageType 1 goes to the mainline list and 2 to the achievements. A task with a
        // FrontTaskId stays out of its list until that one is complete, as 50002 does behind
        // 50001.
        Fill("achievementtask",
             {"TaskId", "ServerId", "ConditionType", "ConditionId", "ConditionQuantity", "FrontTaskId",
              "PageType", "RewardItemId1", "RewardQuantity1"},
             {{30001, 1, 3, 5, 1, 0, 1, 0, 0},
              {30002, 1, 3, 10, 1, 30001, 1, 0, 0},
              {50001, 1, 44, 7, 1, 0, 2, 401, 50},
              {50002, 1, 44, 0, 5, 50001, 2, 0, 0}});
        Fill("activetask",
             {"TaskId", "ServerId", "StarTime", "EndTime", "ConditionType", "ConditionQuantity", "StageMin",
              "StageMax"},
             {{40001, 1, "2000/01/01 00:00:00 000", "2099/12/31 23:59:59 999", 44, 3, 1, 10},
              {40002, 1, "2098/01/01 00:00:00 000", "2099/12/31 23:59:59 999", 44, 3, 1, 10}});
    }
    void SetUp() override {
        StartersTest::SetUp();
        tasks = &System<TaskSystem>();
    }
    static std::vector<int> Ids(const TaskSystem::Tasks& list) {
        std::vector<int> ids;
        for (const auto& task : list) ids.push_back(task->TaskId);
        return ids;
    }
    // The player opens a page of the help, and the answer says that tasks have moved on.
    void ReadHelp(int page) {
        Await(packet.SendTaskResponse(90544, page, 1, {}));
        // This is not awaited, so the caller has to let the game run on until the lists have
        // changed.
        tasks->SendTasksUpdateRequest();
    }

    Ref<TaskSystem> tasks;
    TaskPacket packet;
};

}  // namespace

using testing::ElementsAre;

TEST_F(TaskStates, FollowWhatThePlayerDoes) {
    int opened = 0;
    tasks->OnGetAllTasksUpdateReturn.Add([&] { ++opened; });
    Await(tasks->UpdateAllTaskInfo(false));
    EXPECT_THAT(Ids(tasks->DailyTasks), ElementsAre(10001, 10002));
    EXPECT_EQ(tasks->DailyTasks[0]->Taskstatus, EnumTaskStatus::Complete) << "logged in today";
    EXPECT_EQ(tasks->DailyTasks[1]->Taskstatus, EnumTaskStatus::Running);
    EXPECT_EQ(tasks->WeeklyTasks[0]->TaskId, 20002) << "one is finished, though its reward waits";
    EXPECT_TRUE(System<RedDotSystem>().GetRedDot(Enum_RedDotType::Task_Main));
    EXPECT_THAT(Ids(tasks->MainlineTasks), ElementsAre(30001)) << "the next one waits for it";
    EXPECT_THAT(tasks->WorkActiveIDs(), ElementsAre(40001)) << "the other event is still to come";
    EXPECT_EQ(tasks->MainlineTasks[0]->TaskType, EnumTaskType::Mainline);

    ReadHelp(7);
    Until([&] { return tasks->DailyTasks[1]->ConditionProgress == 1; });
    Until([&] { return tasks->AchievementTasks.size() == 2; });
    EXPECT_EQ(tasks->AchievementTasks[0]->Taskstatus, EnumTaskStatus::Complete);
    EXPECT_EQ(tasks->AchievementTasks[1]->TaskId, 50002) << "it waits no longer";

    Await(packet.GetPageAllReward(int(EnumTaskType::Achievement), {}));
    tasks->SendTasksUpdateRequest();
    // A claimed task sinks to the end: 50001 stood first while its reward waited and now comes
    // after 50002.
    Until([&] { return tasks->AchievementTasks.back()->Taskstatus == EnumTaskStatus::RewardGet; });
    EXPECT_THAT(Ids(tasks->AchievementTasks), ElementsAre(50002, 50001));
    int again = 0;
    Await(packet.GetTaskReward(50001, int(EnumTaskType::Achievement),
                               [&](int errorCode, const auto&) { again = errorCode; }));
    EXPECT_EQ(again, kNothingToClaim);
    // The full update and the two later requests together raise the event once.
    EXPECT_EQ(opened, 1);
}

TEST_F(TaskStates, NobodyIsAskedForWhatIsNotOpen) {
    Await(tasks->UpdateAllTaskInfo(false));
    EXPECT_THAT(Ids(tasks->DailyTasks), ElementsAre(10001, 10002)) << "treats come later";
    User().SetGameStage(101);
    Await(tasks->UpdateAllTaskInfo(false));
    EXPECT_THAT(Ids(tasks->DailyTasks), ElementsAre(10001, 10002, 10003));
}

TEST_F(TaskStates, AFailedAnswerOpensNothingLater) {
    int opened = 0;
    tasks->OnGetAllTasksUpdateReturn.Add([&] { ++opened; });
    server.SetFault({.purpose = 20901, .errorCode = 301});
    // The fault makes an answer fail. The event has to stay silent through the second update as
    // well, so nothing left pending by the failure may go off then.
    Await(tasks->UpdateAllTaskInfo(false));
    Await(tasks->UpdateAllTaskInfo(false));
    EXPECT_EQ(opened, 0);
}

TEST_F(TaskStates, ANewDayBeginsWithItsTasks) {
    Await(tasks->UpdateAllTaskInfo(false));
    // 20002 is complete and stands first, so the last weekly task is 20001, with one of the three
    // steps it needs.
    EXPECT_EQ(tasks->WeeklyTasks.back()->ConditionProgress, 1);
    application->OnTimeUpdate(GameApplication::TimeUpdateType::Hour_12);
    EXPECT_EQ(tasks->DailyTasks[0]->ConditionProgress, 1);
    // With the answer failing, the zero below can be seen: it is the client's own reset. A later
    // request gets through and brings the progress back to 1.
    server.SetFault({.purpose = 20901, .errorCode = 301});
    application->OnTimeUpdate(GameApplication::TimeUpdateType::Hour_24);
    EXPECT_EQ(tasks->DailyTasks[0]->ConditionProgress, 0);
    EXPECT_EQ(tasks->WeeklyTasks.back()->ConditionProgress, 1) << "the same week";
    Until([&] { return tasks->DailyTasks[0]->ConditionProgress == 1; });
    // Seven days on is another week, whatever day the test runs. The offset is shared by the whole
    // game, so it is put back before the test ends.
    GameSetting::TimeOffset = TimeSpan::FromDays(7);
    application->OnTimeUpdate(GameApplication::TimeUpdateType::Hour_24);
    GameSetting::TimeOffset = {};
    EXPECT_EQ(tasks->WeeklyTasks.back()->ConditionProgress, 0);
}

class TaskScreen : public PanelsTest {
protected:
    void FillMore() override {
        Fill("task",
             {"TaskId", "ServerId", "TaskType", "ConditionType", "ConditionQuantity", "RewardItemId1",
              "RewardQuantity1"},
             {{10001, 1, 1, 4, 1, 401, 5}, {10002, 1, 1, 44, 1, 401, 5}, {10003, 1, 1, 15, 1, 401, 5}});
        Fill("achievementtask",
             {"TaskId", "ServerId", "ConditionType", "ConditionQuantity", "FrontTaskId", "PageType",
              "RewardItemId1", "RewardQuantity1"},
             {{50001, 1, 15, 1, 0, 2, 401, 5}, {50002, 1, 4, 1, 50001, 2, 401, 5}});
    }
    void SetUp() override {
        // Has to come before the base SetUp, so that the game starts at this time, ten minutes
        // before midnight.
        Clock::TakeOver(DateTime(2026, 5, 4, 23, 50, 0).Ticks());
        PanelsTest::SetUp();
    }
    ~TaskScreen() override { Clock::GiveBack(); }
};

// The first claim is what the third task and the first achievement ask for, and a second one waits for that.
TEST_F(TaskScreen, WhatAClaimBringsCanBeClaimedAtOnce) {
    User().LoginTime = DateTime::Now();
    Await(System<TaskSystem>().UpdateAllTaskInfo(false));
    Open<TaskUIPop>();
    Do(R"(
        tap Pop_Task/10004
        tap Pop_MessageGetItem/9903
        wait gone Pop_MessageGetItem
    )");
    System<TaskSystem>().SendTasksUpdateRequest();  // as the connection does when an answer says so
    // The same button now claims 10003, which the first claim completed. That claim completed
    // 50001 too, which lights the red dot and lets 50002 into the list.
    Do("tap Pop_Task/10004");
    EXPECT_TRUE(System<RedDotSystem>().GetRedDot(Enum_RedDotType::Task_Achievement));
    EXPECT_EQ(System<TaskSystem>().AchievementTasks.size(), 2u);
}

// What can be claimed after midnight is the new day's.
TEST_F(TaskScreen, ANewDayBringsItsTasksToTheOpenPopup) {
    User().LoginTime = DateTime::Now();
    Await(System<TaskSystem>().UpdateAllTaskInfo(false));
    Open<TaskUIPop>();
    const char* claim = R"(
        tap Pop_Task/10004
        tap Pop_MessageGetItem/9903
        wait gone Pop_MessageGetItem
        wait ScrollCell_2/CompleteMask
    )";
    Do(claim);
    // 900 seconds lead from 23:50 to 00:05, and CrossDayTimer then deals with the new day. The
    // popup is not opened again, so the mask has to go by itself before the same claim can work
    // twice.
    Clock::Advance(900);
    application->CrossDayTimer();
    Do("wait gone ScrollCell_2/CompleteMask");
    Do(claim);
}
