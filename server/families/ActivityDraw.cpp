// The festivals' lottery.
#include "net/packets/ActivityDrawPacket.h"
#include "server/Belongings.h"
#include "server/Festival.h"
#include "server/Mailbox.h"

// The client takes the price from its own count.
static ZVRR_ActivityDrawGetReward Draw(RequestContext& context, Player& player,
                                       const ZVR_ActivityDrawGetReward& request) {
    constexpr int kOne = 1, kTen = 2, kPrice = 10;
    // Refused before anything is charged, so from here on the type stands for one draw or ten.
    if (request._RewardType != kOne && request._RewardType != kTen) throw ServerError(kBadRequest);
    auto event = OpenEvent(request._ActivityId, &MainActivityDataModel::ReceiveStartDay,
                           &MainActivityDataModel::ReceiveEndDay);
    int times = request._RewardType == kOne ? 1 : 10;
    // The price is per draw, so one costs 10 of the event's item and ten cost 100.
    TakeItem(player, event.ActivityItemId, kPrice * times);
    auto prizes = SelectActivityDraw(event.ActivityDrawId);
    ZVRR_ActivityDrawGetReward answer;
    std::vector<ZVItemList> won;
    while (times-- > 0) {
        // The rows stay as they are between draws, so one prize can come up several times in ten.
        // Each time it adds its index and its items again.
        const auto& prize =
            DrawRow(prizes, &ActivityDrawDataModel::StartChanceValue, &ActivityDrawDataModel::EndChanceValue);
        answer._ListId.push_back(prize.Index);
        won.push_back({prize.RewardItemId1, prize.RewardQuantity1});
    }
    // Only what MailWhatHasNoRoom hands back is given here, while _ListId still names every draw
    // in its order.
    auto gifts = Give(player, MailWhatHasNoRoom(context.world, player, won));
    return {answer._ListId, gifts._ItemList, gifts._MonsterList, gifts._MonsterEquipList};
}

SERVER_OPERATIONS({ActivityDrawPacket::NetSysEvt::GetReward, Draw})
