// A server's world with the game's own tables, in a time that the test moves. What the test does between two
// calls of Pass belongs to one request.
#pragma once

#include <gtest/gtest.h>

#include <filesystem>

#include "data/tables/GameTables.h"
#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "framework/data/ZVSqlite.h"
#include "net/records/Account.h"
#include "server/Calendar.h"
#include "server/GameServer.h"
#include "server/NewPlayer.h"

class OwnTables : public GameTables {
public:
    OwnTables() { _sql.Open(); }

protected:
    Zavel::Data::ZVSqlite& Sql() override { return _sql; }

private:
    Zavel::Data::ZVSqlite _sql{std::filesystem::canonical("/proc/self/exe").parent_path() / "data.db"};
};

class WorldTest : public testing::Test {
protected:
    WorldTest() { Clock::TakeOver(DateTime(2026, 4, 1, 12).Ticks()); }  // a Wednesday
    ~WorldTest() override { Clock::GiveBack(); }

    // A player who has come that far, has a name and is there.
    Player& NewPlayer(int stage) {
        int64_t id = store.NewPlayer(1);
        Player& player = world->PlayerOf(id);
        FillNewPlayer(player);
        auto& profile = player.Part<ZVRR_AccountAUTH>();
        profile._UserName = "Mika";
        profile._GameStage = stage;
        player.Part<ZVFriendDetailList>()._LastRequestTime = world->Now();
        return player;
    }
    // The next request comes so much later; it is the player's, if one is named.
    void Pass(TimeSpan time, int64_t player = 0) {
        world->Save();
        Clock::SetCalendar(Clock::CalendarTicks() + time.Ticks());
        world.emplace(store, 1);
        world->CatchUp();
        if (player) Renew(*world, world->PlayerOf(player));
        world->Save();
    }

    OwnTables tables;
    PlayerStore store{":memory:"};
    std::optional<World> world{std::in_place, store, 1};
};
