/*
 * Takes one request from each connection and answers it. Handle applies a test's faults and then
 * holds the lock, so that requests run one after another; HandleOnce turns unexpected exceptions
 * into refusals; AnswerOnce admits the sender, looks for an answer already given, and otherwise
 * runs the operation within a transaction. Answer does the work there: it renews what a new day
 * brings, enforces the rules, calls the operation and saves the world. The operations come from a
 * table that other files fill while the program starts.
 */
#include "server/GameServer.h"

#include <sys/socket.h>

#include <sstream>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "net/records/Account.h"
#include "net/wire/Frame.h"
#include "server/Calendar.h"
#include "server/CollectionBook.h"
#include "server/Errands.h"
#include "server/TaskBook.h"
#include "server/Upkeep.h"

static std::map<int, ServerOperation>& Operations() {
    static std::map<int, ServerOperation> operations;
    return operations;
}

bool AddServerOperations(const char* file, std::initializer_list<ServerOperation> operations) {
    for (const ServerOperation& operation : operations) {
        auto [known, added] = Operations().emplace(operation.purpose, operation);
        if (!added)
            throw ArgumentException(
                Format("{0} and {1} both answer the purpose {2}", known->second.file, file, known->first));
        known->second.file = file;
    }
    return true;
}

const ServerOperation* FindServerOperation(int purpose) {
    auto found = Operations().find(purpose);
    return found == Operations().end() ? nullptr : &found->second;
}

// ---------------------------------------------------------------- connections

// When the machine's clock was set back since the last change, the game's goes on from there: nothing that a
// day brings comes twice, and nobody waits until the machine has caught up.
static int64_t AheadOfMachine(PlayerStore::Time last) {
    // If game and machine both stood at 1000 and the machine now says 400, the result is 600, and
    // the game is at 1000 again. If the game stood at 1000 and the machine at 900 and now at 950,
    // it is 1000 + 50 - 950 = 100, as before. Once the machine has reached the game's time, it is
    // 0.
    int64_t now = Clock::CalendarTicks();
    if (now >= last.game) return 0;
    return last.game + std::max<int64_t>(now - last.machine, 0) - now;
}

// Members are built in the order of their declaration: the store first, as _ahead is worked out
// from it, and the listener last, as its callback uses the others.
GameServer::GameServer(const std::string& databasePath, int port)
    : _store(databasePath),
      _ahead(AheadOfMachine(_store.LastTime())),
      _listener("game server", port, [this](int connection) { Serve(connection); }) {}

// The listener still runs here, as members go only after this body; the lock keeps requests from
// writing during the copy.
GameServer::~GameServer() {
    std::lock_guard lock(_lock);
    CopySave(_store.File());
}

void GameServer::Serve(int connection) {
    FrameReader frame(Zavel::Runtime::Serializations::kRequestLimits);
    char buffer[16 * 1024];
    for (bool complete = false; !complete;) {
        ssize_t size = recv(connection, buffer, sizeof buffer, 0);
        if (size <= 0) return;
        complete = frame.Add({buffer, size_t(size)});
    }
    auto request = frame.Envelope().As<RequestInfo>();
    if (!request) throw Exception("it holds no request");
    Listener::Send(connection, Handle(*request));
}

// ---------------------------------------------------------------- requests

void GameServer::SetFault(Fault fault) {
    std::lock_guard lock(_lock);
    _faults.push_back(fault);
}

std::optional<GameServer::Fault> GameServer::ReadFault(std::string line) {
    std::istringstream words(std::move(line));
    Fault fault;
    std::string kind;
    words >> kind;
    if (kind == "late")
        words >> fault.delay;
    else if (kind == "error" || kind == "failure")
        words >> fault.errorCode;
    else if (kind != "lost")
        return std::nullopt;
    if (!words) return std::nullopt;
    fault.silent = kind == "lost";
    fault.serverFailure = kind == "failure";
    // The purpose may be left out, and then 0 stands for any: "late 500" delays whatever is asked
    // next, "late 500 20106" only that purpose. A word there that is no number makes the line
    // invalid.
    if (!(words >> std::ws).eof() && !(words >> fault.purpose)) return std::nullopt;
    return fault;
}

std::optional<GameServer::Fault> GameServer::TakeFault(int purpose) {
    std::lock_guard lock(_lock);
    for (auto it = _faults.begin(); it != _faults.end(); ++it) {
        if (it->purpose != 0 && it->purpose != purpose) continue;
        // With skip 1 and times 2 the first matching request goes well, the next two get the
        // fault, and then it is removed. A fault that still skips leaves the request to those
        // after it in the list.
        if (it->skip-- > 0) continue;
        Fault fault = *it;
        if (--it->times <= 0) _faults.erase(it);
        return fault;
    }
    return std::nullopt;
}

static ReturnData EmptyAnswer(const RequestInfo& request) {
    ReturnData answer;
    answer._Type1 = request._Type1;
    answer._Type2 = request._Type2;
    answer._Type3 = request._Type3;
    answer._RequestNumber = request._RequestNumber;
    return answer;
}

std::string GameServer::Handle(RequestInfo request) {
    // TakeFault locks _lock itself, so it must come before the lock below, which isn't recursive.
    // The delay, also outside the lock, holds up this request alone.
    auto fault = TakeFault(request._Type3);
    if (fault && fault->delay) std::this_thread::sleep_for(std::chrono::milliseconds(fault->delay));
    std::lock_guard lock(_lock);
    CopyWhenHourTurns();  // the machine's, as files have its time
    CalendarAhead calendar(_ahead);
    std::string frame;
    if (fault && fault->errorCode) {
        ReturnData answer = Refusal(request, fault->errorCode);
        if (fault->serverFailure) answer._RequestNumber = 0;
        frame = MakeFrame(answer);
    } else {
        frame = HandleOnce(request);
    }
    // A silent fault without an error code comes after the work: what was done is stored, and a
    // client that asks again gets the kept answer.
    return fault && fault->silent ? std::string() : frame;
}

std::string GameServer::HandleOnce(RequestInfo& request) {
    // Unlike a ServerError, these failures aren't remembered under the request's number, so the
    // client may send the same request again and have it run.
    auto fail = [&](int errorCode, const std::exception& e) {
        LogError("game server, operation " + std::to_string(request._Type3) + ": " + e.what());
        return MakeFrame(Refusal(request, errorCode));
    };
    try {
        return AnswerOnce(request);
    } catch (const StorageException& e) {
        return fail(e.IsFull ? kDiskFull : kCannotWrite, e);
    } catch (const Zavel::Data::DamagedDatabaseException& e) {
        return fail(kSaveDamaged, e);
    } catch (const std::exception& e) {
        return fail(kServerFailed, e);
    }
}

// What was answered once is answered the same again: nothing is bought or drawn twice.
std::string GameServer::AnswerOnce(RequestInfo& request) {
    // Strangers' answers are kept apart, as they could read a player's, or push them out.
    int64_t sender = IsPlayer(request) ? request._UserId : 0, number = request._RequestNumber;
    try {
        const ServerOperation& operation = Admit(request);
        if (auto given = GivenAnswer(sender, number)) return *given;
        CatchUp(request);
        // The change, its kept answer and the time are committed together, and an exception before
        // Commit undoes them all. A purchase thus isn't stored without the answer that stops a
        // second one.
        Zavel::Data::Sqlite::Transaction change(_store.File());
        ReturnData answer = EmptyAnswer(request);
        Answer(operation, request, answer);
        std::string frame = MakeFrame(answer);
        const bool isSecret = operation.rules.withoutSession;
        if (!isSecret) _store.KeepAnswer(sender, number, frame);
        _store.KeepTime({Clock::CalendarTicks() - _ahead, Clock::CalendarTicks()});
        change.Commit();
        // This waits for Commit, as a failed one wouldn't undo what is in memory.
        if (isSecret) KeepSecret({sender, number, frame});
        return frame;
    } catch (const ServerError& e) {
        // The transaction has ended by now and its changes are undone, so the marks are read from
        // the player as stored, and KeepAnswer writes outside of it.
        ReturnData answer = Refusal(request, e.Code);
        if (e.Code == kSessionExpired) answer._RequestNumber = 0;
        std::string frame = MakeFrame(answer);
        if (sender != 0) _store.KeepAnswer(sender, number, frame);
        return frame;
    }
}

std::optional<std::string> GameServer::GivenAnswer(int64_t sender, int64_t request) {
    for (const SecretAnswer& answer : _secretAnswers)
        if (answer.sender == sender && answer.request == request) return answer.frame;
    return _store.Answer(sender, request);
}

void GameServer::KeepSecret(SecretAnswer answer) {
    constexpr size_t kMost = 64;
    _secretAnswers.push_back(std::move(answer));
    if (_secretAnswers.size() > kMost) _secretAnswers.pop_front();
}

void GameServer::CopyWhenHourTurns() {
    const int64_t hour = DateTime::Now().Ticks() / TimeSpan::kHour;
    // The exchange stores the new hour and returns the old, so the first request in another hour
    // makes the copy and the rest of that hour's don't.
    if (std::exchange(_hour, hour) != hour) CopySave(_store.File());
}

bool GameServer::IsPlayer(const RequestInfo& request) {
    return _store.HasSession(request._UserId, request._SessionKey);
}

// The client believes the marks of every answer.
static void Mark(ReturnData& answer, Player& player) {
    answer._IllustratedbookCheck = BookRewardWaits(player);
    answer._SendReward = ErrandIsOver(player);
}

ReturnData GameServer::Refusal(const RequestInfo& request, int errorCode) {
    ReturnData answer = EmptyAnswer(request);
    answer._ErrorCode = errorCode;
    try {
        if (!IsPlayer(request)) return answer;
        GameTables::InUse tables(_tables);
        Player player(_store, request._UserId);
        Mark(answer, player);
    } catch (const std::exception& e) {  // without its marks it is still an answer
        LogError(std::string("game server, refusing: ") + e.what());
    }
    return answer;
}

const ServerOperation& GameServer::Admit(const RequestInfo& request) {
    const ServerOperation* found = FindServerOperation(request._Type3);
    if (!found) {
        LogError("game server: unknown operation " + std::to_string(request._Type3));
        throw ServerError(kUnknownOperation);
    }
    const ServerOperation& operation = *found;
    // Handlers dereference the record as the type they take, so a request of another class has to
    // stop here.
    if (request._RequestObject.Class() != operation.takes) throw ServerError(kBadRequest);
    if (operation.rules.withoutSession) return operation;
    if (!IsPlayer(request)) throw ServerError(kSessionExpired);
    if (_store.ServerOf(request._UserId) != request._ServerId) throw ServerError(kWrongServer);
    return operation;
}

// Kept whatever becomes of the request. Should it fail, players can play on.
void GameServer::CatchUp(const RequestInfo& request) {
    if (!BelongsThere(request)) return;
    try {
        GameTables::InUse tables(_tables);
        // This transaction is committed before that of the request begins; a failure half way
        // leaves nothing of it.
        Zavel::Data::Sqlite::Transaction change(_store.File());
        World world(_store, request._ServerId);
        world.CatchUp();
        world.Save();
        change.Commit();
    } catch (const std::exception& e) {
        LogError(std::string("game server, catching up: ") + e.what());
    }
}

// An account without a player yet doesn't count.
bool GameServer::BelongsThere(const RequestInfo& request) {
    return _store.ServerOf(request._UserId) == request._ServerId &&
           Player(_store, request._UserId).Part<ZVRR_AccountAUTH>()._GameStage > 0;
}

void GameServer::Answer(const ServerOperation& operation, RequestInfo& request, ReturnData& answer) {
    GameTables::InUse tables(_tables);
    World world(_store, request._ServerId);
    Player& player = world.PlayerOf(request._UserId);
    RequestContext context{*this, _store, world, request, answer};
    // Renewal comes before the rules, so that they and the operation already see what the new day
    // has brought.
    if (BelongsThere(request)) Renew(world, player);
    Enforce(operation.rules, context, player);
    answer._ReturnObject = operation.run(context, player, request._RequestObject);
    // An operation without a session may put another player into the request, while `player` is
    // still the one named at first, so nothing is marked from it.
    if (!operation.rules.withoutSession) {
        Mark(answer, player);
        answer._TaskCheck = TasksHaveChanged(player);
    }
    world.Save();
}
