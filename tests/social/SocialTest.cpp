/*
 * Checks the client's systems for friends, guilds, mail, ranking and the shared cup without a
 * screen. Tests may add tables of their own, then call Begin, and from there on ask the systems
 * and await their answers. OnServer and Keep change what the server stores, which the client
 * notices when it next asks; Meanwhile lets other players act. Red dots are derived from the
 * fetched data, so they are checked after the answers have come.
 */
#include "economy/ItemSystem.h"
#include "engine/core/Clock.h"
#include "monsters/MonsterSystem.h"
#include "server/Guilds.h"
#include "shell/RedDotSystem.h"
#include "social/friends/SocialSystem.h"
#include "social/guild/GuildSystem.h"
#include "social/mail/MailSystem.h"
#include "social/ranking/GrailSystem.h"
#include "social/ranking/RankSystem.h"
#include "tests/app/ServicesFixture.h"

namespace {

// Ten neighbours, who own the one monster there is.
class Social : public ServicesTest {
protected:
    // Tables are filled before Begin is called. The one monster gets a row for each of the
    // rarities 1 to 3, all with the same values, so lent monsters have values to reckon their
    // power from.
    Social() {
        FillNeighbours(10);
        Fill("clientrparameter", {"Key", "Value"},
             {{"Monster.Defender.EnemyATK", "100"}, {"Monster.Defender.DEFOffset", "100"}});
        Fill("monsterbase", {"Id", "Type", "InitialOccupation", "HighOccupation"},
             {{11101, 2, 111101, 111101}});
        for (int rarity = 1; rarity <= 3; ++rarity)
            Fill("occupationbase",
                 {"Id", "RarityId", "Star", "SizeScale", "Arms", "MaxLevel", "HP", "ATK", "DEF", "AS", "AR",
                  "CD"},
                 {{111101, rarity, 0, 1.0f, 2, 60, 1000, 100, 100, 1.0f, 1.0f, 1.5f}});
    }
    bool Dot(Enum_RedDotType type) { return System<RedDotSystem>().GetRedDot(type); }
    // What the server keeps of the player.
    template <class T>
    void Keep(T record) {
        // Replaces the whole record of that type. The client keeps its old view until it fetches
        // the data again.
        OnServer([&](Player& player) { player.Part<T>() = std::move(record); });
    }
};

}  // namespace

TEST_F(Social, FriendsAndWhoAsksToBecomeOne) {
    Begin();
    auto& social = System<SocialSystem>();
    int told = 0;
    // Callbacks are told once and then forgotten. The first answer makes told 1 and registers the
    // inner callback, the second adds 10. If the outer one were still there it would be 12, and if
    // the inner one were called in the round in which it was added, told would be 11 too early.
    social.OnSocialRequstReturn.Add([&] {
        ++told;
        social.OnSocialRequstReturn.Add([&] { told += 10; });
    });
    Await(social.UpdateMyFriendList(false));
    EXPECT_EQ(told, 1);
    ASSERT_EQ(social.MyFriendList.size(), 5u);
    for (size_t i = 0; i < 5; ++i) {
        const FriendData& other = *social.MyFriendList[i];
        EXPECT_FALSE(other.Name.empty());
        if (i > 0) EXPECT_LE(other.TimeTicks, social.MyFriendList[i - 1]->TimeTicks) << "the latest first";
        // Each neighbour lends five monsters, and the last is checked to see that the whole row
        // was filled.
        ASSERT_EQ(other.SupportMonsters.size(), 5u);
        EXPECT_EQ(other.SupportMonsters[4].MonsterId, 11101);
        EXPECT_GT(other.SupportMonsters[4].Power, 0);
    }
    EXPECT_TRUE(social.CheckGetGiftStatus());

    Await(social.UpdateWaitCheckList(false));
    EXPECT_EQ(told, 11) << "who asked while being told hears of the next answer";
    EXPECT_EQ(social.WaitCheckList.size(), 2u);
    EXPECT_TRUE(Dot(Enum_RedDotType::Social_WaitList));

    // A friend who had asked before is no request any more.
    social.MyFriendList.push_back(social.WaitCheckList[0]);
    Await(social.UpdateWaitCheckList(false));
    EXPECT_EQ(social.WaitCheckList.size(), 1u);

    social.OnSocialRequstReturn.Add([&] { told = -1; });
    // Hits the first of the two calls below. The callback is dropped with the failure, so the
    // second call, which succeeds, finds nobody to tell. It also brings the list back from six to
    // the server's five.
    server.SetFault({.errorCode = 301});
    Await(social.UpdateMyFriendList(false));
    Await(social.UpdateMyFriendList(false));
    EXPECT_EQ(told, 11) << "a failure forgets who waited";
    EXPECT_EQ(social.MyFriendList.size(), 5u);
}

TEST_F(Social, FriendsComeAndGo) {
    Begin();
    auto& social = System<SocialSystem>();
    Await(social.UpdateMyFriendList(false));
    Await(social.UpdateWaitCheckList(false));
    Await(social.GetRecommandFriendList());
    // Ten neighbours less five friends and two who have asked.
    ASSERT_EQ(social.RecommandList.size(), 3u) << "neither friends nor who has asked already";

    // Neighbours are glad to be asked.
    int64_t stranger = social.RecommandList[0]->UserId;
    std::shared_ptr<FriendData> found;
    Await(social.SearchFriend(stranger, [&](const auto& player) { found = player; }));
    ASSERT_TRUE(found);
    EXPECT_EQ(found->Name, social.RecommandList[0]->Name);
    // Uses the same variable again: it still holds the stranger found above, so it becomes empty
    // only if the callback is called with nothing.
    Await(social.SearchFriend(7654321, [&](const auto& player) { found = player; }));
    EXPECT_FALSE(found);
    Await(social.SendFriendApplyAsync({{stranger}}, {}));

    int accepted = 0, refused = 0;
    social.AfterCheckYesReturn.Add([&] { ++accepted; });
    social.AfterCheckNoReturn.Add([&] { ++refused; });
    // Both are kept before the first answer, because the list shrinks with it and index 1 would no
    // longer exist.
    auto first = social.WaitCheckList[0], second = social.WaitCheckList[1];
    Await(social.CheckPlayerInviteRequest(first, true));
    Await(social.CheckPlayerInviteRequest(second, false));
    // Tens count the accepted and ones the refused, so 11 means that each callback came exactly
    // once.
    EXPECT_EQ(accepted * 10 + refused, 11);
    ASSERT_TRUE(social.Find(first->UserId));
    EXPECT_EQ(social.Find(first->UserId)->RecommendedStatus, 1) << "who brings a gift";
    EXPECT_FALSE(Dot(Enum_RedDotType::Social_WaitList));

    Await(social.UpdateMyFriendList(false));
    // Five from the start, one whose request was accepted and the stranger, who agreed at once.
    // The stranger shows up with this fetch.
    EXPECT_EQ(social.MyFriendList.size(), 7u);
    Await(social.DelFriends({social.MyFriendList[0]->UserId, social.MyFriendList[1]->UserId}));
    EXPECT_EQ(social.MyFriendList.size(), 5u);
    // Asks the server as well, so that the deletion isn't just a change in the client's list.
    Await(social.UpdateMyFriendList(false));
    EXPECT_EQ(social.MyFriendList.size(), 5u);
}

TEST_F(Social, GiftsGoBothWaysOnceADay) {
    Begin();
    Await(System<ItemSystem>().SendGetItemListPacket({}, false));
    auto& social = System<SocialSystem>();
    Await(social.UpdateMyFriendList(false));
    // The first round collects 25 points from five friends, 5 each. The second finds nothing left,
    // and the number of gifts sent stays at 5 instead of growing to 10.
    for (int expected : {25, 0}) {
        Await(social.GetAllFriendsGifts());
        EXPECT_EQ(social.FriendPoint_DiffCount, expected);
        EXPECT_EQ(social.DailySendGiftCount, 5);
        EXPECT_FALSE(social.CheckCanSendGift());
    }
    Await(social.UpdateMyFriendList(false));
    EXPECT_EQ(social.MyFriendList[4]->RecommendedStatus, 2) << "collected";
}

TEST_F(Social, WhoPlaysOnIsSeenAndHearsOfTheNewDaysGifts) {
    // Set before Begin, so the login falls on the evening before the day that the test moves on
    // to.
    Clock::TakeOver(DateTime(2026, 5, 4, 20).Ticks());
    Begin();
    auto& social = System<SocialSystem>();
    Await(social.UpdateMyFriendList(false));
    Await(social.GetAllFriendsGifts());
    EXPECT_FALSE(social.CheckGetGiftStatus());

    Clock::SetCalendar(DateTime(2026, 5, 5, 0, 1).Ticks());
    // One request is refused during the change of day, and the dot for the new gifts has to appear
    // all the same.
    server.SetFault({.purpose = 21307, .errorCode = 301});
    application->OnTimeUpdate(GameApplication::TimeUpdateType::Hour_24);
    Until([&] { return Dot(Enum_RedDotType::Social_FriedGift); });
    std::shared_ptr<FriendData> self;
    Await(social.SearchFriend(User().Id, [&](const auto& found) { self = found; }));
    // The login was before midnight, so a time after it shows that the server noted the player
    // again.
    EXPECT_GE(self->TimeTicks, DateTime(2026, 5, 5).Ticks()) << "not only since the login";
    // Later tests would otherwise run on the clock set here.
    Clock::GiveBack();
}

TEST_F(Social, WhoAsksManyGetsAsManyFriendsAsThereArePlaces) {
    Begin();
    auto& social = System<SocialSystem>();
    // Fills 29 of the 30 places. The negative ids belong to no neighbour, so the strangers stay
    // strangers.
    OnServer([](Player& player) {
        ZVRR_FriendGetList friends;
        for (int64_t id = 1; id < 30; ++id) friends._DataList.emplace_back()._FriendUserId = -id;
        player.Part<ZVRR_FriendGetList>() = friends;
    });
    Await(social.GetRecommandFriendList());
    std::vector<ZVFriendIdList> strangers;
    for (const auto& other : social.RecommandList) strangers.push_back({other->UserId});
    ASSERT_GE(strangers.size(), 2u);
    int error = -1;
    // One place is left for at least two strangers. Asking them together counts as a success as
    // long as somebody fits in; the next request finds the list full and gets an error.
    Await(social.SendFriendApplyAsync(strangers, [&](int code) { error = code; }));
    EXPECT_EQ(error, 0);
    Await(social.SendFriendApplyAsync({strangers.back()}, [&](int code) { error = code; }));
    EXPECT_EQ(error, 10006) << "the list is full";
}

TEST_F(Social, LentMonstersAreSeenByOthers) {
    Begin();
    auto& social = System<SocialSystem>();
    Await(System<MonsterSystem>().SendGetMonsterListPacket({}, false));
    // The list has to be fetched first, or there would be no monster to lend.
    auto monster = System<MonsterSystem>().GetUserMonsters().at(0);
    bool told = false;
    Await(social.SetSupportFriendTeam({SocialSystem::Lent(*monster)}, [&] { told = true; }));
    EXPECT_TRUE(told);
    EXPECT_GT(social.MonsterSequences.at(0).Power, 0);
    EXPECT_FALSE(Dot(Enum_RedDotType::Social_Support));
    Await(social.SearchFriend(User().Id, [&](const auto& self) {
        ASSERT_EQ(self->SupportMonsters.size(), 1u);
        EXPECT_EQ(self->SupportMonsters[0].MonsterId, monster->MonsterId);
    }));
    // As it is now, also on an errand; and not any more once it has gone.
    auto lent = [&](std::function<void(std::vector<ZVMonsterList>&)> change) {
        OnServer([&](Player& player) { change(player.Part<ZVRR_MonsterList>()._DataList); });
        std::vector<int> levels;
        Await(social.SearchFriend(User().Id, [&](const auto& self) {
            for (const auto& seen : self->SupportMonsters) levels.push_back(seen.Level);
        }));
        return levels;
    };
    EXPECT_EQ(lent([&](auto& owned) { owned.front()._Level = 9; }), std::vector{9});
    EXPECT_EQ(lent([&](auto& owned) { owned.erase(owned.begin()); }), std::vector<int>());
    // Reset, as it is still true from the first call. The callback must not come for a number that
    // belongs to none of the player's monsters.
    told = false;
    Await(
        social.SetSupportFriendTeam({SimpleMonsterData(1, 1, 1, 1, 0, 0, 999'999, 1)}, [&] { told = true; }));
    EXPECT_FALSE(told) << "nobody lends what they don't own";
}

TEST_F(Social, TheSupportTeamIsMadeOfOwnMonsters) {
    Fill("equipment", {"EquipId", "Fluxing", "EquipPlace"}, {{7, 2, 1}});
    Begin();
    auto& social = System<SocialSystem>();
    Await(social.GetSupportTeam());
    EXPECT_TRUE(Dot(Enum_RedDotType::Social_Support)) << "nobody is lent yet";

    // The monster exists in the client's data alone, which is where the team takes its details
    // from: the server sends just the numbers. Item 9009 is in the first of six places.
    ASSERT_TRUE(User().ReplaceMonster({.key = {7007, 11101, 1, 111101}, .equipList = {9009, 0, 0, 0, 0, 0}}));
    User().ReplaceMonsterEquip(9009, 7, 7007, 2);
    // Three places come from the server: 0 is an empty one and 999999 belongs to no monster. Both
    // are left out, so the team has one member.
    Keep(ZVRR_FriendGetSupportTeam{0, 7007, 999'999});
    Await(social.GetSupportTeam());
    ASSERT_EQ(social.MonsterSequences.size(), 1u);
    const SimpleMonsterData& lent = social.MonsterSequences[0];
    EXPECT_EQ(lent.Sequence, 7007);
    ASSERT_EQ(lent.EquipDatas.size(), 6u);
    // The six places are kept in order, with 0 for those that are empty, so an index still tells
    // the place.
    EXPECT_EQ(lent.EquipDatas[0]._EquipId, 7);
    EXPECT_EQ(lent.EquipDatas[0]._EquipFluxing, 2);
    EXPECT_EQ(lent.EquipDatas[1]._EquipId, 0);
    EXPECT_FALSE(Dot(Enum_RedDotType::Social_Support));
}

TEST_F(Social, WhatFriendsHaveDone) {
    // Out of order on purpose for the checks below, which need the list by ListId: index 1 is the
    // reward for 75 points and index 2 the one for 76.
    Fill("friendstagereward", {"StagePoint", "ListId"}, {{75, 2}, {10, 1}, {76, 3}});
    Begin();
    auto& social = System<SocialSystem>();
    Keep(ZVRR_FriendGetReward{{{kFriendPoints, 10}, {kFriendPoints, 5}}});
    Await(social.CheckOfflineReward(false));
    EXPECT_TRUE(social.HasOffLine());
    // A failed check must not leave the rewards found before on show.
    server.SetFault({.errorCode = 301});
    Await(social.CheckOfflineReward(false));
    EXPECT_FALSE(social.HasOffLine());

    int code = -1;
    Await(social.UpdateStagePointRewardList([&](int errorCode) { code = errorCode; }, false));
    EXPECT_EQ(code, 0);
    // The five friends have 75 stages together. That is just enough for the second reward and one
    // short of the third, so two are reached.
    EXPECT_EQ(social.TotalStagePoints, 3 + 9 + 15 + 21 + 27);
    EXPECT_EQ(social.CurSlotIndex, 2);
    EXPECT_EQ(social.StagePointRewardList[1].RewardState, StagePointRewardData::Reached);
    EXPECT_EQ(social.StagePointRewardList[2].RewardState, StagePointRewardData::Locked);
    // The recount after a new friend runs on its own and may end after the application has been
    // answered. The callback ends this task, and awaiting it keeps the check below from coming too
    // early.
    TaskCompletionSource<> counted;
    social.StagePointRewardsUpdated.Add([=] { counted.SetResult(); });
    Await(social.GetRecommandFriendList());
    Await(social.SendFriendApplyAsync({{social.RecommandList.at(0)->UserId}}, {}));
    Await(counted.GetTask());
    EXPECT_EQ(social.StagePointRewardList[2].RewardState, StagePointRewardData::Reached)
        << "a new friend's stages count, too";

    OnServer([](Player& player) { player.Part<ZVRR_AccountAUTH>()._FriendLoveCount = 4; });
    Await(social.GetFriendLoveInfo({}, false));
    EXPECT_EQ(User().FriendLoveCount, 4);
}

// Pages hold 25 rewards and are counted from 0. LimitPageIndex is the last page with something
// reached, OpenPageIndex the one where the next reward to claim is found.
TEST_F(Social, StageRewardsComeInPages) {
    for (int id = 1; id <= 210; ++id) Fill("friendstagereward", {"StagePoint", "ListId"}, {{id, id}});
    StagePointRewards rewards;
    rewards.Load();
    // With 60 reached, two pages are full and a third is begun, so the limit is 2. With 50 claimed
    // the next is number 51 on page 2, with 49 it is number 50 on page 1. 199 leads to page 7, and
    // 210 stays there, as 7 is the highest index.
    struct {
        int total, claimed, limitPage, openPages;
    } cases[] = {{0, 0, 0, 0},   {24, 24, 0, 0}, {60, 50, 2, 2},
                 {60, 49, 2, 1}, {199, 0, 7, 0}, {210, 210, 7, 7}};
    for (auto& c : cases) {
        ZVRR_FriendGetStageRewardFinishList answer{c.total, {}};
        // Claims the first rewards one after the other, which works because in this table a
        // reward's points equal its number.
        for (int point = 1; point <= c.claimed; ++point) answer._DataList.push_back(point);
        rewards.Update(answer);
        EXPECT_EQ(rewards.CurSlotIndex, c.total);
        EXPECT_EQ(rewards.LimitPageIndex, c.limitPage) << c.total;
        EXPECT_EQ(rewards.OpenPageIndex, c.openPages) << c.claimed;
    }
    // A fresh answer with nothing claimed wipes out what the last case left behind.
    rewards.Update({60, {}});
    rewards.SetGroupStageRewardGetState(2);
    auto claimed = [&](int page) {
        return std::ranges::count(rewards.Page(page), int(StagePointRewardData::Claimed),
                                  &StagePointRewardData::RewardState);
    };
    // Page 2 runs from 51 to 75, and of these 51 to 60 are reached. Claiming the group may mark
    // those ten and no others.
    EXPECT_EQ(claimed(2), 10) << "the others of the page are still to come";
    EXPECT_EQ(claimed(1), 0);
}

TEST_F(Social, TheRankingCountsClearedStages) {
    Begin();
    auto& ranking = System<RankSystem>();
    // Ten neighbours are ranked; a player appears after choosing a name, which the next call does.
    Await(ranking.GetRankList(1, false, {}));
    ASSERT_EQ(ranking.RankList.size(), 10u) << "the player has no name yet";
    EXPECT_EQ(ranking.RankList[0]._ListId, 1);
    EXPECT_EQ(ranking.RankList[0]._GameStage, 57);

    Await(System<AccountSystem>().SendAccountModifyPacket("Mika", User().HeadMarkId, User().HeadFrameId, "",
                                                          {}));
    Await(ranking.GetRankList(1, false, {}));
    ASSERT_EQ(ranking.RankList.size(), 11u);
    // With fewer stages than the neighbours the player comes last.
    EXPECT_EQ(ranking.RankList[10]._UserId, User().Id);
}

TEST_F(Social, TheGrailIsFilledByAll) {
    // The neighbours have brought some hundreds.
    Fill("grailtask", {"GrailId", "ServerGoal", "PersonalGoal"}, {{1, 600, 5}, {2, 9999, 5}, {3, 600, 6}});
    Begin();
    auto& grail = System<GrailSystem>();
    Await(grail.SendGetGrailCountAsync({}));
    int neighbours = grail.ServerCount();
    EXPECT_GE(neighbours, 600);
    EXPECT_FALSE(Dot(Enum_RedDotType::RankBoard_Main));

    // Five of the player's own. The server adds them to what the neighbours brought, so the common
    // count grows by 5 as well.
    Keep(ZVRR_GetGrailCount{0, 5});
    Await(grail.SendGetGrailCountAsync({}));
    EXPECT_EQ(grail.PersonalCount(), 5);
    EXPECT_EQ(grail.ServerCount(), neighbours + 5);
    EXPECT_TRUE(grail.GrailTasks()[0]->CanReward);
    EXPECT_FALSE(grail.GrailTasks()[1]->CanReward);
    EXPECT_FALSE(grail.GrailTasks()[2]->CanReward);
    EXPECT_TRUE(Dot(Enum_RedDotType::RankBoard_Main));

    // The double 1 is dropped, while 99, which has no goal in the table, is kept. With goal 1
    // claimed nothing is left to fetch and the dot goes out.
    Keep(ZVRR_GetGrailHistory{{1, 99, 1}});
    Await(grail.SendGetGrailHistoryAsync({}));
    EXPECT_EQ(grail.RewardHistory(), (std::vector{1, 99}));
    EXPECT_FALSE(Dot(Enum_RedDotType::RankBoard_Main));

    // An empty history replaces the old one instead of being added to it, so goal 1 counts as
    // unclaimed again.
    Keep(ZVRR_GetGrailHistory{});
    Await(grail.SendGetGrailHistoryAsync({}));
    EXPECT_TRUE(Dot(Enum_RedDotType::RankBoard_Main)) << "the server's list counts";
}

TEST_F(Social, NewMailShowsADot) {
    Begin();
    auto& mail = System<MailSystem>();
    Await(mail.SendMailGetListPacket({}));
    EXPECT_EQ(mail.MailNewCount(), 1) << "the welcome";
    mail.CheckMailRedDot();
    EXPECT_TRUE(Dot(Enum_RedDotType::Mail_Main));

    // Two entries share number 1 and the first, already read, has to win. The third has a date
    // without a time, can't be read as one and is left out. If either new letter got through, the
    // dot would stay on.
    ZVUserMailList read, twice, undated;
    read._MailId = twice._MailId = 1;
    undated._MailId = 2;
    read._SendTime = twice._SendTime = "2026/12/01 08:00:00 000";
    undated._SendTime = "2026/12/01";
    read._MailStatus = UserMail::OpenedLetter;
    twice._MailStatus = undated._MailStatus = UserMail::NewLetter;
    Keep(ZVRR_MailList{{read, twice, undated}});
    Await(mail.SendMailGetListPacket({}));
    EXPECT_EQ(mail.UserMails().Count(), 1);
    mail.CheckMailRedDot();
    EXPECT_FALSE(Dot(Enum_RedDotType::Mail_Main));
}

TEST_F(Social, GuildsKnowTheirMembers) {
    Fill("guildupgrade", {"GuildLevel", "GuildUpgradeExp", "GuildMembers"}, {{1, 100, 20}});
    Begin();
    auto& guilds = System<GuildSystem>();
    Await(guilds.GetGuildListAsync({}));
    EXPECT_FALSE(guilds.TryGetSelfGuildData());
    EXPECT_EQ(User().GuildName, "");

    // The player is put into the guild on the server without having asked, so the client finds out
    // from the next guild list. The founder and two who join make three members.
    Meanwhile([](World& world) {
        auto neighbours = world.Neighbours();
        int id = Guilds(world).Found(neighbours[0], "Crumbs", {})._SequenceId;
        for (int64_t player : {neighbours[1], User().Id}) Guilds(world).Join(player, id);
    });
    Await(guilds.GetGuildListAsync({}));
    ASSERT_TRUE(guilds.TryGetSelfGuildData());
    EXPECT_EQ(guilds.TryGetSelfGuildData()->MemberCount, 3);

    // This error tells the client that it has no guild any more, and it has to forget the one it
    // knew instead of keeping it as it would after other failures.
    server.SetFault({.errorCode = 23004});
    Await(guilds.GetGuildListAsync({}));
    EXPECT_EQ(User().GuildSequenceId, 0) << "thrown out";
}
