// A player's way through guilds: finding one, founding one, giving, leading, and being sent away.
#include <gmock/gmock.h>

#include "economy/ItemSystem.h"
#include "server/Belongings.h"
#include "server/Guilds.h"
#include "social/guild/GuildDonateUIPop.h"
#include "social/guild/GuildListUIPage.h"
#include "social/guild/GuildMemberPops.h"
#include "social/guild/GuildSettingsPops.h"
#include "social/guild/GuildSystem.h"
#include "social/guild/GuildUIPage.h"
#include "tests/app/PanelsFixture.h"

namespace {

// What guilds take as their first gift, ten pieces at a time.
constexpr int kGift = 401;

// Prepares a player for guild life on both sides of the connection. Tests start with Prepare,
// which gives stage and items, then let a neighbour found a guild or found one themselves through
// GuildSystem.
class GuildTest : public PanelsTest {
protected:
    // Level 1 needs 100 points for the next level and has 20 places. The one guild battle runs
    // from 2000 to 2099, so it is under way whatever the clock says.
    void FillMore() override {
        FillNeighbours(12);
        Fill("guildupgrade", {"GuildLevel", "GuildUpgradeExp", "GuildMembers"}, {{1, 100, 20}, {2, 900, 22}});
        Fill("guildhead", {"GuildHeadId", "GuildHeadName"}, {{1, "Guild_1"}, {2, "Guild_2"}});
        Fill("guildschedule", {"GuildBattleId", "RewardId", "StartTime", "EndTime"},
             {{7, 1, "2000/01/01 00:00:00 000", "2099/12/31 00:00:00 000"}});
        Fill("guildstage",
             {"GuildStageId", "MonsterId", "RarityId", "OccupationId", "Level", "Star", "SizeScale"},
             {{1, 12001, 1, 120001, 1, 0, 1.0f}, {2, 12002, 1, 120001, 1, 0, 1.0f}});
        // One row for each weekday, all alike, so the result doesn't depend on the day the tests
        // run. Giving 10 pieces of kGift once brings 5 activity and 50 points for the guild.
        for (int day = 0; day < 7; ++day)
            Fill("guilddailyexpitem",
                 {"Weekly", "GuildDonateItem1", "GuildDonateQuantity1", "GetActiveValue1", "GuildGetExp1",
                  "GuildDonateItem2", "GuildDonateQuantity2", "GuildDonateItem3", "GuildDonateQuantity3",
                  "GuildDonateItem4", "GuildDonateQuantity4"},
                 {{day, kGift, 10, 5, 50, 101, 10, 201, 10, 9001, 10}});
    }
    // The player has come that far and has these items, here and on the server.
    void Prepare(int stage, const std::vector<ZVItemList>& items) {
        // The items are set on the server and then fetched, but the stage has to be set on both
        // sides by hand, because the item list doesn't carry it. A second call replaces the items
        // of the first.
        OnServer([&](Player& player) {
            player.Part<ZVRR_AccountAUTH>()._GameStage = stage;
            player.Part<ZVRR_ItemList>()._DataList = items;
        });
        User().SetGameStage(stage);
        Await(System<ItemSystem>().SendGetItemListPacket({}, false));
    }
    // Neighbour 5 becomes the leader, and tests rely on that when they let the same neighbour
    // answer or expel. The id is written inside Meanwhile and is valid once that has returned.
    int FoundByNeighbour(const std::string& name, const GuildSettings& settings) {
        int id = 0;
        Meanwhile([&](World& world) {
            id = Guilds(world).Found(world.Neighbours()[5], name, settings)._SequenceId;
        });
        return id;
    }
    // Head icon 1 is one of the two in the guildhead table.
    GuildDataModel Settings(const std::string& name) {
        GuildDataModel guild;
        guild.Name = name;
        guild.HeadIconId = 1;
        return guild;
    }
    GuildSystem& Own() { return System<GuildSystem>(); }
    int Count(int item) { return System<ItemSystem>().GetOwnItemCount(item); }
};

// Join type 1 means that the leader has to agree, so the tap sends an application and the cell
// shows sentText until neighbour 5 has answered. The player then is the second of 20 members and,
// being no leader, sees no settingsButton.
TEST_F(GuildTest, ApplicantsAreLedInAndOutAgain) {
    Prepare(50, {});
    int id = FoundByNeighbour("Crumbs", {.introduce = "<b>Hello", .joinType = 1, .claimStage = 30});
    Await(Panels().OpenPageAsync<GuildListUIPage>());
    Do(R"(
        expect ScrollCell_0/nameText Crumbs
        tap ScrollCell_0/confirmButton
        tap Pop_MessageText/_button1
        wait gone Pop_MessageText
        wait ScrollCell_0/sentText
    )");
    Meanwhile([&](World& world) { Guilds(world).Answer(world.Neighbours()[5], User().Id, true); });
    Do(R"(
        wait "15"
        tap Page_GuildList/refreshText
        wait Page_Guild/nameText
        wait gone Page_GuildList
        expect Page_Guild/memberCountText "1705 2/20"
        wait gone Page_Guild/settingsButton
    )");
    EXPECT_EQ(User().GuildSequenceId, id);

    // Sent away, it is told so once.
    Meanwhile([&](World& world) { Guilds(world).Expel(world.Neighbours()[5], User().Id); });
    Do(R"(
        wait "5"
        tap Page_Guild/1706
        wait gone Pop_GuildMemberList
        wait gone Page_Guild
    )");
    // Exactly one error may be reported, although both the member list and the page have to close.
    EXPECT_THAT(application->Errors, testing::ElementsAre(kNoGuild));
    EXPECT_EQ(User().GuildSequenceId, 0);
    // Its page closes while it opens, and others open afterwards.
    Await(Panels().OpenPageAsync<GuildUIPage>());
    Await(Panels().OpenPageAsync<GuildListUIPage>());
    Do("wait gone Page_Guild\n wait Page_GuildList");
}

// The stage of a player is the one that comes next, so the one asked for has to lie below it: 50
// isn't enough for a claim of 50, and 51 is. The button and the server have to agree on this.
TEST_F(GuildTest, AGuildAsksForStagesThatAreWon) {
    Prepare(50, {});
    int id = FoundByNeighbour("Crumbs", {.claimStage = 50});
    Await(Panels().OpenPageAsync<GuildListUIPage>());
    Do("wait ScrollCell_0/nameText");
    EXPECT_NE(VisibleTree("ScrollCell_0").find("confirmButton (disabled)"), std::string::npos);
    EXPECT_FALSE(Await(Own().JoinGuildAsync(id))) << "the fiftieth comes next";
    Prepare(51, {});
    EXPECT_TRUE(Await(Own().JoinGuildAsync(id)));
}

// Founding needs stage 151 and costs 500 diamond balls: 150 is refused in spite of 620 balls, 499
// balls are refused at 151, and with both in order 620 - 500 = 120 remain.
TEST_F(GuildTest, FoundingAndGivingCostTheSameOnBothSides) {
    Prepare(150, {{kDiamondBalls, 620}, {kGift, 35}});
    EXPECT_FALSE(Await(Own().CreateGuildAsync(Settings("Crumbs")))) << "too early";
    Prepare(151, {{kDiamondBalls, 499}});
    EXPECT_FALSE(Await(Own().CreateGuildAsync(Settings("Crumbs")))) << "too dear";
    Prepare(151, {{kDiamondBalls, 620}, {kGift, 35}});
    ASSERT_TRUE(Await(Own().CreateGuildAsync(Settings("Crumbs"))));
    EXPECT_EQ(Count(kDiamondBalls), 120);
    EXPECT_EQ(User().GuildName, "Crumbs");
    Await(Own().GetGuildDetailAsync());

    Open<GuildDonateUIPop>();
    // The 7 typed is cut to 3, since 35 pieces are enough for three gifts of 10, and
    // increaseButton can't go beyond that either. Three gifts bring 3 * 5 = 15 activity.
    Do(R"(
        tap scaleInput
        key end
        key backspace
        type 7
        expect scaleInput/textComponent 3
        tap increaseButton
        expect scaleInput/textComponent 3
        tap donateButton
        wait activeText
        expect activeText 1815+15
        wait "2"
        expect contentText 1799
        wait gone donateButton
    )");
    // Counted twice: first as the client reckoned it, 35 - 30 = 5, then as the server tells it. A
    // difference would mean that the two sides charge differently.
    EXPECT_EQ(Count(kGift), 5);
    Await(System<ItemSystem>().SendGetItemListPacket({}, false));
    EXPECT_EQ(Count(kGift), 5);
    EXPECT_EQ(Count(kDiamondBalls), 120);
    EXPECT_EQ(Own().TryGetSelfGuildMemberData(User().Id)->WeekActiveValue, 15);

    // Three gifts brought 150 points, and level 1 needs 100 to go up.
    EXPECT_TRUE(Await(Own().UpgradeGuildAsync()));
    EXPECT_EQ(Own().TryGetSelfGuildData()->Level, 2);
}

// The leader isn't counted among the vice masters. Two applications are equal when their UserId is
// the same, whatever the name, so someone who was renamed isn't taken for another.
TEST_F(GuildTest, LeadersAndApplicantsAreToldApart) {
    GuildDataModel guild;
    for (auto [id, role] :
         {std::pair(1, GuildRoleType::Master), {2, GuildRoleType::Member}, {3, GuildRoleType::ViceMaster}}) {
        GuildMemberDataModel member;
        member.UserId = id, member.RoleType = role;
        guild.AllMemberDataByUserId.Set(id, member);
    }
    ASSERT_EQ(guild.GetViceMasters().size(), 1u);
    EXPECT_EQ(guild.GetViceMasters()[0].UserId, 3);
    GuildApplyDataModel one, renamed, other;
    renamed.UserName = "Hazel", other.UserId = 4;
    EXPECT_EQ(one, renamed);
    EXPECT_FALSE(one == other);
}

TEST_F(GuildTest, WhatTheServerRefusesStaysAsItWas) {
    Prepare(151, {{kDiamondBalls, 620}});
    ASSERT_TRUE(Await(Own().CreateGuildAsync(Settings("Crumbs"))));
    Await(Own().GetGuildDetailAsync());
    auto guild = Own().TryGetSelfGuildData();
    // A copy, so that editing it doesn't touch the guild the client shows. That one may change
    // when the server agrees, and not before.
    GuildDataModel changed = *guild;
    changed.RoleTalk = "Hello";
    server.SetFault(
        {.purpose = int(GuildPacket::NetSysEvt::MODIFY_GUILD_SETTINGS), .errorCode = kNotAllowed});
    EXPECT_FALSE(Await(Own().ModifyGuildSettingsAsync(changed)));
    EXPECT_EQ(guild->RoleTalk, "");
    // The fault was used up by the first try, so the same change now succeeds.
    EXPECT_TRUE(Await(Own().ModifyGuildSettingsAsync(changed)));
    EXPECT_EQ(guild->RoleTalk, "Hello");
    Open<GuildRoleTalkEditUIPop>();
    Do("key end\n type \" all\"\n tap saveButton\n wait gone Pop_GuildRoleTalkEdit");
    EXPECT_EQ(guild->RoleTalk, "Hello all") << "who opens it can write at once";

    // One who applies may change their mind, and another come in their place.
    int64_t withdrawn = 0, comes = 0;
    Meanwhile([&](World& world) {
        withdrawn = world.Neighbours()[8], comes = world.Neighbours()[9];
        Guilds(world).Apply(withdrawn, guild->SequenceId);
    });
    // The client now knows of the first applicant. Right after this that one founds a guild of
    // their own and another applies.
    Await(Own().GetGuildApplyListAsync());
    Meanwhile([&](World& world) {
        Guilds(world).Found(withdrawn, "Other", {});
        Guilds(world).Apply(comes, guild->SequenceId);
    });
    Open<GuildApplyListUIPop>();
    int error = 0;
    Await(Own().ReplyGuildApplyListAsync({{withdrawn, true}}, [&](int code) { error = code; }));
    EXPECT_EQ(error, kNotOnTheList);
    // Without this wait the tap could hit a cell of the old list instead of the one for the
    // newcomer.
    Until([] { return KivoClientSocketController::Current()->IsIdle(); });  // the list comes anew
    Do("tap ScrollCell_0/acceptButton\n wait gone ScrollCell_0");
    EXPECT_TRUE(guild->Member(comes));
    EXPECT_EQ(guild->MemberCount, 2);

    Open<GuildMemberListUIPop>();
    // The first role toggle hands the leadership over. The player is a plain member afterwards,
    // which is why leaveButton appears and expelling is refused.
    Do(R"(
        tap memberScrollRect/ScrollCell_0/manageButton
        tap roleToggles
        tap saveButton
        tap Pop_MessageText/_button1
        wait gone Pop_GuildMemberManagement
        wait leaveButton
    )");
    EXPECT_EQ(guild->GetMaster()->UserId, comes);
    EXPECT_FALSE(Await(Own().ExpelGuildMemberAsync(comes))) << "members have no say";
}

}  // namespace
