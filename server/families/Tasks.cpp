// Tasks: how far each has come follows from what the player has done this day, this week and ever.
#include "data/tables/Tasks.h"

#include "data/tables/Monsters.h"
#include "net/packets/TaskPacket.h"
#include "net/records/Account.h"
#include "server/Belongings.h"
#include "server/Calendar.h"
#include "server/CollectionBook.h"
#include "server/TaskBook.h"

// Keeps a book for each player of what was done, and works out from it the state of each task
// whenever that is needed. Counts come in through CountForTasks; BookOf opens the book and first
// clears what a new day, week or festival ends, so counting and reading must go through it.
// VisibleTasks joins the counts with the tables, and the answers to clients as well as the claims
// are built on its result. A status isn't stored, only which tasks were claimed and what the
// client was last told.
enum { kRunning = 1, kComplete = 2, kClaimed = 4 };
enum { kDaily = 1, kWeekly, kMainline, kActive, kAchievement };  // by the task's id
// Task 30012 belongs to list 3, the main line.
static int ListOf(int taskId) { return taskId / 10000; }

// One entry for each pair of condition and id. All four totals grow together, and each is set back
// on its own when its period begins.
struct TaskCount {
    int32_t _Condition = 0, _Id = 0;
    int32_t _Ever = 0, _Festival = 0, _Week = 0, _Day = 0;
    WIRE(TaskCount, property(_Condition), property(_Id), property(_Ever), property(_Festival),
         property(_Week), property(_Day))
};

struct TaskBook {
    int64_t _Day = 0;       // of the counts, since year 1
    int64_t _Festival = 0;  // when it began, in ticks
    int32_t _Changed = 0;   // since the client last asked
    std::vector<TaskCount> _Counts;
    std::vector<int32_t> _Claimed;
    std::vector<ZVTaskProgress> _Told;  // as the client knows them
    WIRE(TaskBook, property(_Day), property(_Festival), property(_Changed), plain(_Counts), plain(_Claimed),
         plain(_Told))

    void Count(EnumConditionType condition, int id, int quantity) {
        auto count = std::find_if(_Counts.begin(), _Counts.end(), [&](const TaskCount& other) {
            return other._Condition == int(condition) && other._Id == id;
        });
        // Inserting may move the whole vector, so the iterator must be taken anew from insert.
        if (count == _Counts.end()) count = _Counts.insert(count, {int(condition), id});
        for (auto period : {&TaskCount::_Ever, &TaskCount::_Festival, &TaskCount::_Week, &TaskCount::_Day})
            (*count).*period += quantity;
        _Changed = 1;
    }
    int Counted(int condition, int id, int32_t TaskCount::*period) const {
        int total = 0;
        // An id of 0 asks for the sum over all ids of the condition.
        for (const TaskCount& count : _Counts)
            if (count._Condition == condition && (id == 0 || count._Id == id)) total += count.*period;
        return total;
    }
    bool Claimed(int taskId) const {
        return std::find(_Claimed.begin(), _Claimed.end(), taskId) != _Claimed.end();
    }
    // Counts and claims must go together: a claim that stayed would keep the task claimed in the
    // new period, and a count that stayed could complete it at once.
    void Begin(int list, int32_t TaskCount::*period) {
        for (TaskCount& count : _Counts) count.*period = 0;
        std::erase_if(_Claimed, [&](int id) { return ListOf(id) == list; });
    }
};

WIRE_RECORDS(TaskCount, TaskBook)

static int64_t BeginOfFestival() {
    DateTime now = DateTime::Now(), begin;
    // Takes the latest start that has passed and doesn't look at the end. Counts of a festival
    // therefore stay until another one starts.
    for (const auto& [id, row] : SelectAllActiveTask())
        if (row.StartTime <= now) begin = std::max(begin, row.StartTime);
    return begin.Ticks();
}

// With a new day's first request its tasks begin, on Mondays the week's, and now and then a festival's. A
// clock that was set back brings no day again.
static TaskBook& BookOf(Player& player) {
    constexpr int kWeek = 7;  // days; the first of all was a Monday
    auto& book = player.Part<TaskBook>();
    int64_t today = DateTime::Now().Ticks() / TimeSpan::FromDays(1).Ticks();
    // Nearly all calls end here. With >= instead of a test for equality, an earlier date changes
    // nothing.
    if (book._Day >= today) return book;
    book.Begin(kDaily, &TaskCount::_Day);
    // Whole weeks are compared, so it works after a long absence too: days 13 and 14 fall into
    // weeks 1 and 2, days 7 and 13 both into week 1.
    if (book._Day / kWeek != today / kWeek) book.Begin(kWeekly, &TaskCount::_Week);
    // Stores the new start and compares the old one in one step.
    if (int64_t festival = BeginOfFestival(); std::exchange(book._Festival, festival) != festival)
        book.Begin(kActive, &TaskCount::_Festival);
    book._Day = today;
    // Comes after the clearing, or the login would be wiped from the day that it opens. Count also
    // sets _Changed, so the client learns of the new day.
    book.Count(EnumConditionType::LoginDays, 0, 1);
    return book;
}

// So that clients hear of it.
RENEWAL(Period::Day, [](World&, Player& player) { BookOf(player); })

void CountForTasks(Player& player, EnumConditionType condition, int id, int quantity) {
    // BookOf comes first so that a deed after midnight is counted in the new day and not cleared
    // with the old one.
    BookOf(player).Count(condition, id, quantity);
}

// Reads the flag without opening a new day; the renewal above does that.
bool TasksHaveChanged(Player& player) { return player.Part<TaskBook>()._Changed; }

// ---------------------------------------------------------------- states

// finished: of the tasks before it; those that ask for others are the last of their list.
template <class Row>
static ZVTaskProgress StateOf(Player& player, const TaskBook& book, const std::set<int>& finished,
                              const Row& task) {
    int list = ListOf(task.TaskId), progress = 0;
    switch (EnumConditionType(task.ConditionType)) {
        case EnumConditionType::MainLineStage:
            // 1 or 0: a task for stage 20 is fulfilled once _GameStage is 21.
            progress = player.Part<ZVRR_AccountAUTH>()._GameStage > task.ConditionId;
            break;
        case EnumConditionType::FinishDailyTasks:
            // Counts the finished tasks whose id lies in the daily list. The 0 that VisibleTasks
            // puts into the set belongs to no list and doesn't count.
            progress = int(std::ranges::count(finished, int(kDaily), ListOf));
            break;
        case EnumConditionType::FinishWeeklyTasks:
            progress = int(std::ranges::count(finished, int(kWeekly), ListOf));
            break;
        case EnumConditionType::MonsterRaceCount:
            progress = KindsEverOwned(player);
            break;
        default:
            // The list of the task decides which of the four totals is read; main line tasks and
            // achievements use the one that is never set back.
            progress = book.Counted(task.ConditionType, task.ConditionId,
                                    list == kDaily    ? &TaskCount::_Day
                                    : list == kWeekly ? &TaskCount::_Week
                                    : list == kActive ? &TaskCount::_Festival
                                                      : &TaskCount::_Ever);
    }
    // Claimed is asked first, so a task with enough progress can't become claimable again within
    // its period.
    int status = book.Claimed(task.TaskId)            ? kClaimed
                 : progress >= task.ConditionQuantity ? kComplete
                                                      : kRunning;
    // Progress is capped for display: 7 of 5 is told as 5.
    return {task.TaskId, status, std::min(progress, task.ConditionQuantity)};
}

// All that the player can see now, and what claiming each would give.
struct VisibleTask {
    ZVTaskProgress state;
    RewardItems rewards;
};
static std::vector<VisibleTask> VisibleTasks(Player& player) {
    const TaskBook& book = BookOf(player);
    std::vector<VisibleTask> tasks;
    // With 0 in the set, achievements that have no task before them are visible from the start.
    std::set<int> finished{0};
    // The reference holds only until the next add, since the vector may move then.
    auto add = [&](const auto& row) -> ZVTaskProgress& {
        tasks.push_back(
            {StateOf(player, book, finished, row), REWARDS_3(row.RewardItemId, row.RewardQuantity)});
        // Complete is enough, claimed or not, to open the next achievement and to count for the
        // tasks that ask for others.
        if (tasks.back().state._TaskStatus != kRunning) finished.insert(row.TaskId);
        return tasks.back().state;
    };
    for (const auto& [id, row] : SelectAllTask()) add(row);
    // One pass can open several links of a chain, but only if each stands behind its FrontTaskId
    // in the table's order.
    for (const auto& [id, row] : SelectAllAchievementTask())
        if (finished.contains(row.FrontTaskId)) add(row);
    int stage = player.Part<ZVRR_AccountAUTH>()._GameStage;
    DateTime now = DateTime::Now();
    // Both stage limits are included, while the end time is not.
    for (const auto& [id, row] : SelectAllActiveTask())
        if (row.StartTime <= now && now < row.EndTime && row.StageMin <= stage && stage <= row.StageMax)
            add(row)._CloseTime = row.EndTime.Ticks();
    return tasks;
}

static std::vector<ZVTaskProgress> StatesOf(Player& player) {
    std::vector<ZVTaskProgress> states;
    for (const auto& task : VisibleTasks(player)) states.push_back(task.state);
    return states;
}

static ZVRR_TaskAll GetAll(Player& player, const ZVR_TaskGetAll&) {
    // BookOf runs before the flag is cleared, so a day that begins with this request leaves no
    // flag behind; its tasks are in the answer already.
    BookOf(player)._Changed = 0;
    return {BookOf(player)._Told = StatesOf(player)};
}

static ZVRR_TaskChange GetChanges(Player& player, const ZVR_TaskGetChange&) {
    BookOf(player)._Changed = 0;
    auto& told = BookOf(player)._Told;
    // The new states are worked out first, then they take the place of the old ones, which remain
    // in before for the comparison.
    auto before = std::exchange(told, StatesOf(player));
    ZVRR_TaskChange answer;
    for (const ZVTaskProgress& task : told)
        if (std::none_of(before.begin(), before.end(), [&](const ZVTaskProgress& other) {
                // A task that is new to the client matches nothing and is sent. One that has
                // vanished isn't reported, and a change of the closing time alone isn't either.
                return other._TaskId == task._TaskId && other._TaskStatus == task._TaskStatus &&
                       other._ConditionProgress == task._ConditionProgress;
            }))
            answer._DataList.push_back(task);
    return answer;
}

// ---------------------------------------------------------------- rewards

// Gives what the chosen tasks have earned; none of them has: an error.
template <class Chosen>
static Gifts Claim(Player& player, Chosen chosen) {
    std::vector<ZVItemList> items;
    // Walks over a finished copy, so marking tasks as claimed doesn't disturb the loop.
    for (const auto& [state, rewards] : VisibleTasks(player)) {
        if (state._TaskStatus != kComplete || !chosen(state._TaskId)) continue;
        BookOf(player)._Claimed.push_back(state._TaskId);
        // An item id of 0 is an unused reward slot.
        for (const auto& [id, quantity] : rewards)
            if (id != 0) items.push_back({id, quantity});
    }
    if (items.empty()) throw ServerError(kNothingToClaim);
    // The claimed states differ from what the client was told, so it has to ask again.
    BookOf(player)._Changed = 1;
    return Give(player, items);
}

static ZVRR_TaskGetReward ClaimOne(Player& player, const ZVR_TaskGetReward& request) {
    return Claim(player, [&](int id) { return id == request._TaskId; });
}

static ZVRR_TaskGetAllReward ClaimPage(Player& player, const ZVR_TaskGetAllReward& request) {
    // Pages follow another order than the lists: page 4 is achievements (5) and page 5 is the
    // festival's (4). Page 0 doesn't exist.
    constexpr int kLists[] = {0, kDaily, kWeekly, kMainline, kAchievement, kActive};  // by the page
    if (request._TaskType < 1 || request._TaskType >= std::ssize(kLists)) throw ServerError(kBadRequest);
    return Claim(player, [&](int id) { return ListOf(id) == kLists[request._TaskType]; });
}

// What can be seen on a client only: the forms of monsters, the steps of the training, and pages of the help.
static bool CanBeSeen(EnumConditionType what, int id) {
    constexpr int kTrainingSteps = 14, kMostPages = 100;
    using enum EnumConditionType;
    // Each new id that passes here adds an entry to the book, so the limits also bound how far
    // reports can make it grow. Other conditions are refused.
    return what == ViewSpecRoleTimes ? SelectOccupationBaseConvertArms(id).has_value()
                                     : id >= 1 && ((what == NewTrainStep && id <= kTrainingSteps) ||
                                                   (what == ViewHelper && id <= kMostPages));
}

// Each counts once, also when another device tells of it.
static ZVRR_TaskSend Report(Player& player, const ZVR_TaskSend& request) {
    constexpr int64_t kBase = 90500;
    // The client adds 90500 to the condition: 90507 stands for condition 7.
    auto what = EnumConditionType(request._TaskType - kBase);
    if (!CanBeSeen(what, request._ConditionId)) throw ServerError(kBadRequest);
    // _Ever is never set back, so a second report in a later week changes nothing either.
    if (BookOf(player).Counted(int(what), request._ConditionId, &TaskCount::_Ever) == 0)
        CountForTasks(player, what, request._ConditionId);
    return {};
}

using Purpose = TaskPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GetAllUpateTasks, GetAll}, {Purpose::GetUpateTasks, GetChanges},
                  {Purpose::GetTaskReward, ClaimOne}, {Purpose::GetPageAllReward, ClaimPage},
                  {Purpose::SendTaskResponse, Report})
