// The events for a limited time and their games.
#pragma once

#include "data/tables/Events.h"
#include "economy/ItemSystem.h"
#include "net/packets/RichManPacket.h"
#include "shell/FeatureSystem.h"
#include "shell/GameSetting.h"

class NewActivitySystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    // Announced, running or paying out, in the order in which they are shown; as of the last update.
    RowsOf<MainActivityDataModel> activities;
    void UpdateActivityData();
    // By the server's clock; the end doesn't belong to it any more.
    static bool IsOpen(DateTime start, DateTime end) { return IsDateExpired(start) && !IsDateExpired(end); }
    static bool IsDateExpired(DateTime date) { return GameSetting::CurrentTime() >= date; }

    // Has the server bring the player's dice board up to date: a new day brings new rolls.
    Task<bool> UpdateRichMan(bool isLoading) { return m_richmanPacket.UpdateRichMan({}, isLoading); }

    int AllRichManCount = 0;      // steps on the dice board so far
    int RichManBattleResult = 0;  // of the board's last battle, for its page: 1 won, 2 lost
    // How a battle on the board has ended: 0 won, 1 lost.
    Task<bool> SendRichManBattleAns(int NodeID, int BattleAns, int MyAP, int EnemyAP,
                                    PacketCallback<ZVRR_RichManSendBattleAns> ReturnEvent) {
        auto apply = [this](const ZVRR_RichManSendBattleAns& answer) {
            AllRichManCount = answer._AllCount;
            System<ItemSystem>()->ReceiveRewards(answer.Rewards());
        };
        return m_richmanPacket.SendRichManBattleAns(
            NodeID, BattleAns, MyAP, EnemyAP,
            Receive<ZVRR_RichManSendBattleAns>(apply, std::move(ReturnEvent)));
    }

protected:
    void Initialize() override { UpdateActivityData(); }

private:
    RichManPacket m_richmanPacket;
};
