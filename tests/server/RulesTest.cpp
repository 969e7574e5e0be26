// What the server refuses, whatever a client asks for. With the game's own tables.
#include <gmock/gmock.h>

#include <filesystem>

#include "data/CheckpointDataAssets.h"
#include "data/tables/Growth.h"
#include "data/tables/Modes.h"
#include "data/tables/Stages.h"
#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "engine/platform/Files.h"
#include "net/packets/AltarPacket.h"
#include "net/packets/ArenaPacket.h"
#include "net/packets/CachaponPacket.h"
#include "net/packets/ChatPacket.h"
#include "net/packets/FriendPacket.h"
#include "net/packets/MonsterPacket.h"
#include "net/packets/MonsterTeamPacket.h"
#include "net/packets/StagePacket.h"
#include "net/packets/TaskPacket.h"
#include "net/packets/TowerPacket.h"
#include "server/Arena.h"
#include "server/Belongings.h"
#include "server/Rules.h"
#include "tests/server/Device.h"

namespace {

constexpr int kSoulGold = 101, kGoldenWhistle = 303;

// Every test gets its own server and one device that has begun a game on it. A test puts the
// player into a state straight through the store with OnServer, then asks over the port as a
// client would with Try, and compares the code that comes back.
class Rules : public testing::Test {
protected:
    Rules() {
        // The members below exist before this body runs, so the server is already up when the
        // clock is taken over. The tests of pace count on time standing still but for
        // Clock::Advance.
        Clock::TakeOver(DateTime(2026, 12, 23, 10).Ticks());
        // /proc/self/exe leads to the running program, so the tables are looked for beside it,
        // whatever folder the tests are started in.
        SetShippedFolder(std::filesystem::canonical("/proc/self/exe").parent_path());
        device.Begin();
    }
    ~Rules() override { Clock::GiveBack(); }

    // A change that returns nothing is saved. One that returns a value counts as a question: its
    // value is handed on without a Save, so a lambda that both alters the player and returns
    // something has to save by itself.
    template <class Change>
    auto OnServer(Change change) {
        return server.BetweenRequests([&](PlayerStore& store) {
            Player player(store, device.user);
            if constexpr (std::is_void_v<decltype(change(player))>) {
                change(player);
                player.Save();
            } else {
                return change(player);
            }
        });
    }
    void ComeTo(int stage) {
        OnServer([=](Player& player) { player.Part<ZVRR_AccountAUTH>()._GameStage = stage; });
    }
    int Owned(int item) {
        return OnServer([=](Player& player) { return ItemCount(player, item); });
    }
    // The code of the answer.
    template <class TPurpose, class TRequest>
    int Try(TPurpose purpose, TRequest request) {
        return device.Ask<ZVRR_ReturnSpace>(purpose, request).first;
    }
    // The stage is read anew at every call, so repeated calls follow the player up the main line
    // instead of claiming one stage over and over.
    int WinNextStage() {
        constexpr int kMainLine = 1;
        int stage = OnServer([](Player& player) { return player.Part<ZVRR_AccountAUTH>()._GameStage; });
        return Try(StagePacket::NetSysEvt::GetStageReward,
                   ZVR_StageGetReward{kMainLine, stage, true, 100, 100, 1});
    }

    // Held in memory, so nothing outlives the test. Port 0 lets the system choose a free one,
    // which device asks for next; server must therefore stay declared before it.
    GameServer server{":memory:", 0};
    Device device{server.Port()};
};

using Members = std::vector<ZVMonsterTeamList>;

}  // namespace

TEST_F(Rules, TeamsAreWhatTheClientLetsStandThere) {
    constexpr int kOthers = 99;
    OnServer([](Player& player) {
        // Enough for the crowd below to consist of 25 different monsters of the player's own, so
        // that its size alone can be refused.
        for (int i = 0; i < 25; ++i) GiveMonster(player, 12001, 1, 120001);
    });
    Members copies, crowd;
    for (int place = 1; place <= 6; ++place) copies.push_back({place, 1});
    for (int place = 1; place <= 25; ++place) crowd.push_back({place, place});
    // Places run from 1 to 40: the fair team stands on both ends, while 0 and 41 are refused. Each
    // refused team breaks a single rule, so its code tells which check has answered.
    struct {
        const char* name;
        Members team;
        int code;
    } teams[] = {{"a fair one", {{1, 1}, {40, 2}}, 0},
                 {"none", {}, 0},
                 {"copies of one monster", copies, kBadRequest},
                 {"somebody else's monster", {{1, kOthers}}, kNotOwned},
                 {"two on one place", {{1, 1}, {1, 2}}, kBadRequest},
                 {"beside the field", {{41, 1}}, kBadRequest},
                 {"before the field", {{0, 1}}, kBadRequest},
                 {"more than may fight", crowd, kTeamTooLarge}};
    using Teams = MonsterTeamPacket::NetSysEvt;
    for (auto& [name, team, code] : teams) {
        EXPECT_EQ(Try(Teams::MONSTER_TEAM_MODIFY, ZVR_MonsterTeamModify{1, {}, {}, team}), code) << name;
        EXPECT_EQ(Try(Teams::MONSTER_HELL_TEAM_MODIFY, ZVR_HellTeamSet{1, team}), code) << name;
        EXPECT_EQ(Try(TowerPacket::NetSysEvt::Tower_Set_Team, ZVR_TowerTeamSet{team}), code) << name;
        EXPECT_EQ(Try(AltarPacket::NetSysEvt::AltarTeamSet, ZVR_AltarTeamSet{3, team}), code) << name;
        for (int type : {ArenaTeams::kAttack, ArenaTeams::kDefence})
            EXPECT_EQ(Try(ArenaPacket::NetSysEvt::Arena_Team_Set, ZVR_ArenaTeamSet{type, team}), code)
                << name;
    }
    using Friend = FriendPacket::NetSysEvt;
    // A 0 between two monsters is accepted as a gap; monster 1 in two places is refused like the
    // copies above.
    EXPECT_EQ(Try(Friend::SetSupportTeam, ZVR_FriendSetSupportTeam{1, 0, 2}), 0);
    EXPECT_EQ(Try(Friend::SetSupportTeam, ZVR_FriendSetSupportTeam{1, 2, 1}), kBadRequest);
}

// Else a fair team for them would be refused.
TEST_F(Rules, NightsAndChallengesAreFoughtByNoMoreThanProgressAllows) {
    server.BetweenRequests([](PlayerStore&) {
        const auto& limits = CheckpointDataAssets::InFile();
        // Capacity at the first stage where daily challenges are open. If it were 12 with an
        // offset of 2, a stage with 10 enemies would pass and one with 11 fail.
        int most = EntryFor(limits.CheckpointDatas, dailyChallengeUnLockLv + 1).Capacity();
        for (int stage = 1; stage <= GameTables::Current().HellMainLineMaxStage(); ++stage)
            EXPECT_LE(int(SelectHellStageEnemy(stage).size()) + limits.HellOffset, most) << stage;
        for (int stage = 1; stage <= 14; ++stage)
            EXPECT_LE(int(SelectDailyChallengeEnemyByStageId(stage).size()) + limits.HellOffset, most)
                << stage;
    });
}

// The daily challenge takes the main line's team, and as many of each kind as it has places in all.
TEST_F(Rules, TheMainTeamIsLetIntoDailyChallenges) {
    server.BetweenRequests([](PlayerStore&) {
        const auto& limits = CheckpointDataAssets::InFile();
        for (int stage = 1; stage <= 14; ++stage) {
            int most = int(SelectDailyChallengeEnemyByStageId(stage).size()) + limits.HellOffset;
            // Every row is held against each of the 14 challenges, and each kind is compared on
            // its own, not the sum of the three.
            for (const auto& team : limits.CheckpointDatas)
                for (int kind : {team.GeneralQuantity, team.SpecialQuantity, team.MainBattleQuantity})
                    EXPECT_LE(kind, most) << "from stage " << team.Checkpoint << " on";
        }
    });
}

// Who falls to a lower league of the arena doesn't have to send monsters away.
TEST_F(Rules, ArenaTeamsStayAsLargeAsTheyWere) {
    constexpr int kBronze = 9, kDiamond = 16;
    auto setTeam = [&](int size) {
        Members team;
        for (int place = 1; place <= size; ++place) team.push_back({place, place});
        return Try(ArenaPacket::NetSysEvt::Arena_Team_Set, ZVR_ArenaTeamSet{ArenaTeams::kAttack, team});
    };
    // Points belong to the arena and not to the player's own parts, hence the way through World
    // and its Save instead of OnServer.
    auto reach = [&](int points) {
        server.BetweenRequests([&](PlayerStore& store) {
            World world(store, 1);
            Arena(world).Of(device.user)._PT = points;
            world.Save();
        });
    };
    OnServer([](Player& player) {
        for (int i = 0; i < kDiamond; ++i) GiveMonster(player, 12001, 1, 120001);
    });
    EXPECT_EQ(setTeam(kBronze + 1), kTeamTooLarge);
    reach(2500);
    EXPECT_EQ(setTeam(kDiamond), 0);
    reach(700);
    // 700 points no longer earn 16 places, yet the stored team of 16 still sets the limit. Once 9
    // are stored, that allowance is gone and 10 are too many again, as at the start; so the order
    // of these three requests matters.
    EXPECT_EQ(setTeam(kDiamond), 0);
    EXPECT_EQ(setTeam(kBronze), 0);
    EXPECT_EQ(setTeam(kBronze + 1), kTeamTooLarge);
}

TEST_F(Rules, ModesPayOnceTheyAreOpen) {
    auto climb = [&] { return Try(TowerPacket::NetSysEvt::Tower_Get_Reward, ZVR_GetTowerReward{1, 1, 1}); };
    ComeTo(TowerUnLockLv);
    EXPECT_EQ(climb(), kNotOpenYet) << "its stage is the next";
    ComeTo(TowerUnLockLv + 1);
    EXPECT_NE(climb(), kNotOpenYet);
}

TEST_F(Rules, VictoriesTakeTime) {
    auto winMany = [&] {
        int won = 0;
        while (WinNextStage() == 0) ++won;
        return won;
    };
    EXPECT_EQ(winMany(), 150) << "as who hurries through the main line";
    EXPECT_EQ(WinNextStage(), kTooFast);
    // The 150 at once are a reserve that refills with time: 60 on the clock bring back 20, one for
    // every 3.
    Clock::Advance(60);
    EXPECT_EQ(winMany(), 20);
    EXPECT_EQ(Try(ChatPacket::NetSysEvt::TalkGetLockList, ZVR_TalkGetLockList{}), 0) << "all else goes on";
}

TEST_F(Rules, ChatLinesHaveAPace) {
    auto say = [&] {
        ZVR_TalkSendMessage line;
        line._ChannelId = 1;
        line._Message = "tea?";
        return Try(ChatPacket::NetSysEvt::TalkSendMessage, line);
    };
    EXPECT_EQ(say(), kNotOpenYet);
    ComeTo(ChatUnLockLv + 1);
    // The bound of 100 ends the loop even if no line is refused. Ten pass without the clock
    // moving, then an advance of 2 makes room for one more and not for two.
    int said = 0;
    while (said < 100 && say() == 0) ++said;
    EXPECT_EQ(said, 10);
    Clock::Advance(2);
    EXPECT_EQ(say(), 0);
    EXPECT_EQ(say(), kTooFast);
}

TEST_F(Rules, CountsStopAtTheirEnd) {
    // Leaves room for a single piece: with 500 held, 2147483146 are added, which makes 2147483646.
    // The victory's gold must then fill the count up to INT32_MAX without wrapping round, and the
    // victory itself still succeeds.
    OnServer(
        [](Player& player) { AddItem(player, kSoulGold, INT32_MAX - ItemCount(player, kSoulGold) - 1); });
    EXPECT_EQ(WinNextStage(), 0);
    EXPECT_EQ(Owned(kSoulGold), INT32_MAX);
}

TEST_F(Rules, NobodyIsRecruitedIntoAFullHouse) {
    constexpr int kPool = 6001;
    auto draw = [&](int quantity) {
        return Try(CachaponPacket::NetSysEvt::GetCachapon, ZVR_Cachapon{kPool, quantity});
    };
    OnServer([](Player& player) {
        // Whistles for both draws, so that the second can fail for want of room alone. Gifts stop
        // when 10 places are left, which the first draw fills exactly.
        AddItem(player, kGoldenWhistle, 20);
        while (RoomLeft(player) > 10) GiveMonster(player, 12001, 1, 120001);
    });
    int whistles = Owned(kGoldenWhistle);
    EXPECT_EQ(draw(10), 0);
    EXPECT_EQ(draw(1), kHouseFull);
    EXPECT_EQ(Owned(kGoldenWhistle), whistles - 10) << "the refused one costs nothing";
}

TEST_F(Rules, NewBeginningsForManyCostTheSum) {
    constexpr int kRestitute = 3;
    int price = 0, paidWith = 0;
    ComeTo(200);
    OnServer([&](Player& player) {
        for (int id : {1, 2}) {
            // A reference, so that the new level goes into the player. Each monster is priced at
            // its own level, 20 or 40. Both prices have to be in the same item, as paidWith keeps
            // the last one.
            auto& monster = MonsterOf(player, id);
            monster._Level = 20 * id;
            auto row = SelectMonsterDecomposeL(monster._Level, monster._RarityId, monster._Star, kRestitute);
            ASSERT_TRUE(row);
            paidWith = row->NeedItem;
            price += row->NeedQuantity;
        }
        // Brings the player to one less than the sum. With a price of 300 and 50 held, 249 are
        // added, which makes 299.
        AddItem(player, paidWith, price - 1 - ItemCount(player, paidWith));
    });
    auto begin = [&] {
        return Try(MonsterPacket::NetSysEvt::MONSTER_RESTITUTE, ZVR_MonsterSale{kRestitute, {1, 2}});
    };
    EXPECT_EQ(begin(), kNotEnough);
    // One more is enough, which also shows that the refused request took nothing.
    OnServer([&](Player& player) { AddItem(player, paidWith, 1); });
    EXPECT_EQ(begin(), 0);
}

TEST_F(Rules, PlayersAreCalledAndLookAsTheyMay) {
    constexpr const char *kEveryones = "0_UserIcon", *kPartner = "11101-111101_MonsterIcon",
                         *kWild = "12005-120001_MonsterIcon";
    constexpr int kFrame = 2601, kChampions = 2605;
    struct {
        const char* what;
        ZVR_AccountModify profile;
        int code;
    } cases[] = {{"a name", {"小島主人", kEveryones, kFrame}, 0},
                 {"spaces", {"  \u3000", kEveryones, kFrame}, kBadRequest},
                 {"nothing", {"", kEveryones, kFrame}, kBadRequest},
                 {"a line break", {"Mi\nka", kEveryones, kFrame}, kBadRequest},
                 {"from right to left", {"Mi\u202Eka", kEveryones, kFrame}, kBadRequest},
                 {"the partner's face", {"Mika", kPartner, kFrame}, 0},
                 {"a stranger's face", {"Mika", kWild, kFrame}, kNotOwned},
                 {"the champion's frame", {"Mika", kPartner, kChampions}, kNotOwned}};
    for (auto& c : cases)
        EXPECT_EQ(Try(AccountPacket::NetSysEvt::ACCOUNT_MODIFY, c.profile), c.code) << c.what;
}

TEST_F(Rules, WhatOnlyClientsSeeCountsOnce) {
    constexpr int kHelp = 90544, kForm = 90538, kLogin = 90501;
    auto tell = [&](int type, int id) {
        return Try(TaskPacket::NetSysEvt::SendTaskResponse, ZVR_TaskSend{type, id, 1});
    };
    // Gives -1 when the player doesn't have the task at all, so that a missing task can't pass for
    // one without progress.
    auto progress = [&] {
        constexpr int kReadTwoPages = 50111;
        auto all = device.Ask<ZVRR_TaskAll>(TaskPacket::NetSysEvt::GetAllUpateTasks, ZVR_TaskGetAll{}).second;
        auto task = std::ranges::find(all->_DataList, kReadTwoPages, &ZVTaskProgress::_TaskId);
        return task == all->_DataList.end() ? -1 : task->_ConditionProgress;
    };
    EXPECT_EQ(tell(kHelp, 7), 0);
    EXPECT_EQ(tell(kHelp, 7), 0) << "another device says so";
    EXPECT_EQ(progress(), 1);
    EXPECT_EQ(tell(kHelp, 8), 0);
    EXPECT_EQ(progress(), 2);
    EXPECT_EQ(tell(kForm, 111101), 0);
    // The first pair is written out because the list's type is deduced from it. kForm with 1 is
    // refused where 111101 passed, so the id is looked at and not just the kind.
    for (auto [type, id] : {std::pair(kHelp, 0), {kHelp, 1'000'000}, {kForm, 1}, {kLogin, 1}})
        EXPECT_EQ(tell(type, id), kBadRequest) << type << " " << id;
}
