// How a battle has ended, and what its kind needs to tell the server so (BattleKind::report).
#pragma once

#include "data/tables/StageRows.h"
#include "net/PacketBase.h"

enum class BattleResultStatus { Victory, Failed, Tie, TimeOver };

struct BattleEnd {
    BattleResultStatus status;
    int32_t power, enemyPower;  // as much as requests carry
    bool Won() const { return status == BattleResultStatus::Victory; }
};

// Tells the server how a battle has ended, with a request of that purpose: one that gets no answer is told
// again later (UntoldBattle). Gives the error code of a report that the server has refused.
class BattleReport {
public:
    using Send = Task<int> (*)(BattleEnd);
    BattleReport() = default;  // there is nothing to tell
    template <class Purpose>
    BattleReport(Send send, Purpose request) : request(int(request)), _send(send) {}
    Task<int> operator()(BattleEnd ended) const {
        if (_send) co_return co_await _send(ended);
        co_return 0;
    }
    int request = 0;

private:
    Send _send = nullptr;
};

// The server has failed or could save nothing, so all is as before. The next start mends a damaged save.
constexpr bool CanBeToldAgain(int error) { return error >= 90003 && error <= 90006; }

// What became of a request, for whoever has awaited it.
struct Outcome {
    int error = 0;
    auto Told() {
        return [this](int errorCode) { error = errorCode; };
    }
};
template <class T>
struct Answer : Outcome {
    std::shared_ptr<T> data;
    PacketCallback<T> Taken() {
        return [this](int errorCode, const std::shared_ptr<T>& answer) {
            error = errorCode;
            data = answer;
        };
    }
};

// Without the places that hold nothing.
inline RewardItems Filled(RewardItems items) {
    std::erase_if(items, [](const RewardItem& item) { return item.ItemId <= 0 || item.ItemQuantity <= 0; });
    return items;
}
