// The local game server: speaks the client's protocol, keeps its players in a file and answers each request
// exactly once. It runs inside the client when that starts alone, or as a program of its own.
//
// Operations stand in files by family, each a function from a request record to its answer:
//     static ZVRR_GetSysTicks Clock(Player&, const ZVR_GetSysTicks&) { ... }
//     SERVER_OPERATIONS({CommonClientPacket::NetSysEvt::GetSysTicks, Clock})
// What nobody may do, or not so often, is refused before they run (Rules.h).
// They ask the game's tables through GameTables::Current().
#pragma once

#include <deque>
#include <functional>
#include <mutex>

#include "engine/core/CalendarAhead.h"
#include "engine/core/DateTime.h"
#include "engine/core/Errors.h"
#include "net/Envelopes.h"
#include "server/Listener.h"
#include "server/PlayerStore.h"
#include "server/Rules.h"
#include "server/ServerTables.h"
#include "server/World.h"

class GameServer;

// What the client gets instead of an answer; the texts "PACKET_ERROR_<code>" tell players what is wrong.
class ServerError : public Exception {
public:
    explicit ServerError(int code) : Exception("error " + std::to_string(code)), Code(code) {}
    const int Code;
};

enum ServerErrorCode {
    kUnknownOperation = 90001,
    kBadRequest = 90002,
    kServerFailed = 90003,  // nothing has changed, as with the next one
    kDiskFull = 90004,
    kCannotWrite = 90005,     // to the folder of players
    kSaveDamaged = 90006,     // the next start mends it
    kSessionExpired = 91006,  // sends the player back to the start page
    kUnknownAccount = 10001,
    kWrongPassword = 10002,
    kWrongServer = 10003,
    kUnknownIdentity = 10004,
    kIdentityTaken = 10005,
    kFriendsFull = 10006,  // the player's list, or the other's
    kNoGuild = 23003,      // the client then forgets the player's
    kGuildGone = 23005,
    kGuildNameTaken = 23006,
    kNotOnTheList = 23014,  // another player
    kUnknownCode = 10011,
    kCodeUsed = 10012,
    kNotEnough = 10031,  // of an item
    kNotOwned = 10032,   // a monster or piece of equipment
    kNothingToClaim = 10033,
    kSoldOut = 10034,
    kMonsterAway = 10035,  // on an errand
    kNoPlaceLeft = 10036,  // for more monsters on errands
    kHouseFull = 10037,
    kTeamTooLarge = 10038,
    kNotOpenYet = 10039,  // a part of the game
    kTooFast = 10040,
    kNotAllowed = 10041,  // by the rules of a guild
    kArenaClosed = 10051,
    kPoolClosed = 20705,
    kNoFreeDraw = 20706,  // the client then counts them as used
};

struct RequestContext {
    GameServer& server;
    PlayerStore& store;
    World& world;          // the players and what they share
    RequestInfo& request;  // a login may name another player here
    ReturnData& answer;    // for its flags
};

struct ServerOperation {
    int purpose;
    const WireClass* takes;
    std::function<WireObject(RequestContext&, Player&, const WireObject&)> run;
    OperationRules rules;
    const char* file = nullptr;  // where it stands

    template <class Purpose, WireRecord TRequest, class TAnswer>
    ServerOperation(Purpose purpose, TAnswer (*handler)(Player&, const TRequest&), OperationRules rules = {})
        : purpose(int(purpose)),
          takes(&TRequest::Wire()),
          run([handler](RequestContext&, Player& player, const WireObject& request) {
              return WireObject(handler(player, *request.As<TRequest>()));
          }),
          rules(rules) {}
    template <class Purpose, WireRecord TRequest, class TAnswer>
    ServerOperation(Purpose purpose, TAnswer (*handler)(RequestContext&, Player&, const TRequest&),
                    OperationRules rules = {})
        : purpose(int(purpose)),
          takes(&TRequest::Wire()),
          run([handler](RequestContext& context, Player& player, const WireObject& request) {
              return WireObject(handler(context, player, *request.As<TRequest>()));
          }),
          rules(rules) {}
};

// The operation that answers with a part of the player as it is kept.
template <class TAnswer, class TRequest>
TAnswer Kept(Player& player, const TRequest&) {
    return player.Part<TAnswer>();
}

// The teams of a mode, numbered from 1, each kept as it was sent.
template <class TTeams>
auto& TeamOf(Player& player, int number, int count) {
    if (number < 1 || number > count) throw ServerError(kBadRequest);
    auto& teams = player.Part<TTeams>()._Teams;
    teams.resize(size_t(count));
    return teams[size_t(number - 1)];
}

// Two that answer the same purpose end the program at its start, with ArgumentException.
bool AddServerOperations(const char* file, std::initializer_list<ServerOperation> operations);
// None: nobody answers that purpose.
const ServerOperation* FindServerOperation(int purpose);
#define SERVER_OPERATIONS(...) \
    [[maybe_unused]] static const bool g_operations = AddServerOperations(__FILE__, {__VA_ARGS__});

class GameServer {
public:
    // What a test or a person makes go wrong with the next answers.
    struct Fault {
        int purpose = 0;             // 0: any
        int delay = 0;               // milliseconds
        bool silent = false;         // never answered, though handled unless there is an error code
        int errorCode = 0;           // instead of handling it
        bool serverFailure = false;  // request number 0: answers no request
        int skip = 0;                // so many answers go well first
        int times = 1;
    };

    // Listens on the loopback interface; port 0 takes a free one.
    GameServer(const std::string& databasePath, int port);
    ~GameServer();
    int Port() const { return _listener.Port(); }
    void SetFault(Fault fault);
    // As people write it, such as "lost 20106" (server/main.cpp); none when it isn't understood.
    static std::optional<Fault> ReadFault(std::string line);
    // Looks at the players, or changes them, between two requests and with the tables that these use. Nobody
    // is served meanwhile: `visit` must not wait for an answer.
    template <class Visit>
    auto BetweenRequests(Visit visit) {
        std::lock_guard lock(_lock);
        CalendarAhead calendar(_ahead);
        GameTables::InUse tables(_tables);
        return visit(_store);
    }

private:
    void Serve(int connection);
    std::string Handle(RequestInfo request);
    std::string HandleOnce(RequestInfo& request);
    std::string AnswerOnce(RequestInfo& request);  // raises what goes wrong here
    ReturnData Refusal(const RequestInfo& request, int errorCode);
    // It has the key of the player's session.
    bool IsPlayer(const RequestInfo& request);
    // What is asked for; raises ServerError when the sender may not ask it.
    const ServerOperation& Admit(const RequestInfo& request);
    void CopyWhenHourTurns();
    // What happened on the player's server since the last request.
    void CatchUp(const RequestInfo& request);
    // The player has an account on the server that the request names.
    bool BelongsThere(const RequestInfo& request);
    // Raises ServerError, and then nothing has changed.
    void Answer(const ServerOperation& operation, RequestInfo& request, ReturnData& answer);
    std::optional<Fault> TakeFault(int purpose);

    // It tells a password, which is for no file. Who asks again finds it while this runs.
    struct SecretAnswer {
        int64_t sender, request;
        std::string frame;
    };
    std::optional<std::string> GivenAnswer(int64_t sender, int64_t request);
    void KeepSecret(SecretAnswer answer);

    PlayerStore _store;
    const int64_t _ahead;  // by so many ticks the game's calendar is ahead of the machine's
    ServerTables _tables;
    int64_t _hour = DateTime::Now().Ticks() / TimeSpan::kHour;
    std::deque<SecretAnswer> _secretAnswers;
    std::mutex _lock;  // one request is handled at a time
    std::vector<Fault> _faults;
    Listener _listener;  // last: it serves until it goes
};
