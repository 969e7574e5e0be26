/*
 * Lets a simulated world live through hours, days or years and checks what its players and
 * neighbours find in the arena, in guilds, in chat and in their mailboxes. Tests change records
 * through Arena, Guilds and Chat, which work on the current World, and move time with Pass. Pass
 * saves, sets the calendar and builds a new World from the store, so references from before it are
 * no longer good; tests keep ids and look the records up again. Where neighbours act by themselves
 * the expectations are ranges, where the test acts they are mostly exact.
 */
#include <gmock/gmock.h>

#include "data/MonsterBattlePower.h"
#include "net/records/Chat.h"
#include "server/Arena.h"
#include "server/Belongings.h"
#include "server/Chat.h"
#include "server/Friendships.h"
#include "server/Guilds.h"
#include "server/Mailbox.h"
#include "server/Teams.h"
#include "server/World.h"
#include "tests/server/WorldFixture.h"

using namespace testing;

// ---------------------------------------------------------------- time

TEST_F(WorldTest, TheSameSaveTellsTheSameStoryHoweverOftenItIsAsked) {
    // With no time to pass this still runs CatchUp and Save once, so the player joins a world that
    // has already been caught up.
    Pass({});
    Player& player = NewPlayer(60);
    player.Part<ArenaTeams>()._Teams = {{ArenaTeams::kDefence, {{1, 1}, {2, 2}, {3, 3}}}};
    Arena(*world).TeamChanged(player);
    Pass({});
    std::string folder = testing::TempDir() + "worlds";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directory(folder);
    // VACUUM INTO writes a whole copy of the database but refuses a target that already has
    // content, which is why the folder was emptied first.
    for (const char* copy : {"/once", "/often"}) store.File().Run("VACUUM INTO ?", folder + copy);

    // Lives through 40 days in the given number of equal steps, each with a World freshly loaded
    // from the save, and returns all stored parts as one string.
    auto story = [&](const std::string& copy, int requests) {
        PlayerStore save(folder + copy);
        for (int i = 0; i < requests; ++i) {
            // 40 days are 3'456'000 seconds: one step of that length for 1 request, steps of 6'912
            // seconds for 500.
            Clock::Advance(40.0 * 24 * 60 * 60 / requests);
            World life(save, 1);
            life.CatchUp();
            life.Save();
        }
        std::string all;
        // Without the fixed order two equal saves could list their rows differently, and hex keeps
        // binary data comparable as text.
        for (auto rows = save.File().Query("SELECT player, name, hex(data) FROM part ORDER BY player, name");
             rows.Next();)
            all += std::to_string(rows.Int(0)) + rows.Text(1) + rows.Text(2);
        return all;
    };
    int64_t begin = Clock::CalendarTicks();
    std::string once = story("/once", 1);
    // The second copy must live through the same 40 days as the first, not the 40 after them.
    Clock::SetCalendar(begin);
    // Compared inside EXPECT_TRUE, so that a failure doesn't print two dumps of the whole save.
    EXPECT_TRUE(story("/often", 500) == once);
    std::filesystem::remove_all(folder);
}

TEST_F(WorldTest, AWeekAwayBringsWhatAWeekWould) {
    Pass({});
    Player& player = NewPlayer(60);
    int64_t id = player.Id;
    player.Part<ArenaTeams>()._Teams = {{ArenaTeams::kDefence, {{1, 1}, {2, 2}, {3, 3}}}};
    // Offers a monster for friends to borrow; the rewards expected below come from that.
    player.Part<ZVRR_FriendGetSupportTeam>()._MonsterSequence1 = 1;
    Arena(*world).TeamChanged(player);
    Arena(*world).FightStandIn(id, 700, true);
    Pass({}, id);
    // All gifts are marked as collected, so those that wait after the week must have come during
    // it.
    for (auto& row : FriendsOf(*world, world->PlayerOf(id))._DataList)
        row._RecommendedStatus = kGiftCollected;
    // A copy from before the week; its stages are compared further down with what Meet tells
    // afterwards.
    auto others = world->Everyone();

    Pass(TimeSpan::FromDays(7), id);
    Player& back = world->PlayerOf(id);
    EXPECT_THAT(Arena(*world).AttacksOn(back), SizeIs(Ge(1)));
    for (const ArenaAttack& attack : Arena(*world).AttacksOn(back)) EXPECT_NE(attack._PT, 0);
    EXPECT_THAT(back.Part<ZVRR_FriendGetReward>()._DataList, SizeIs(Ge(2)))
        << "friends have borrowed monsters";
    EXPECT_THAT(FriendsOf(*world, back)._DataList,
                AllOf(SizeIs(Ge(5)), Each(Field(&ZVFriendList::_RecommendedStatus, kGiftWaits))));
    std::vector<int> mails;
    for (const auto& mail : MailsOf(*world, back)) mails.push_back(mail._MailTitle);
    EXPECT_THAT(mails, AllOf(Contains(50002).Times(Ge(5)), Contains(50003).Times(AnyOf(1, 2))))
        << "the arena's rewards; frames for the best come in a mail of their own";
    int risen = 0;
    // Each comparison adds 0 or 1, so this counts the people who got further during the week.
    for (const Person& other : others) risen += world->Meet(other.id).gameStage > other.gameStage;
    EXPECT_GT(risen, 15);

    // Who never comes back finds no mountain of mails.
    Pass(TimeSpan::FromDays(365), id);
    // The week brought at least 5 arena mails. At that rate a year would leave 260 or more, so the
    // box has to stay bounded by itself.
    EXPECT_LT(MailsOf(*world, world->PlayerOf(id)).size(), 30u);
}

TEST_F(WorldTest, APassBringsItsGiftOnceForEachOfItsDaysAlsoWhileItsOwnerIsAway) {
    constexpr int kPass = 9001, kOnItsDays = 61710, kGems = 30, kDays = 30;
    int64_t id = NewPlayer(60).Id;
    // Adds up the gems of all the pass's mails so far. The numbers expected below are therefore
    // totals since the first purchase, not what the last Pass brought.
    auto gems = [&] {
        int gems = 0;
        for (const auto& mail : MailsOf(*world, world->PlayerOf(id)))
            if (mail._MailTitle == kOnItsDays) gems += mail._AttachQuantity1;
        return gems;
    };
    auto buy = [&] { Give(world->PlayerOf(id), {{kPass, 1}}); };
    buy();
    Pass({}, id);
    EXPECT_EQ(gems(), kGems);
    Pass(TimeSpan::FromHours(1), id);
    EXPECT_EQ(gems(), kGems) << "once a day";
    Pass(TimeSpan::FromDays(3), id);
    // The day of the purchase counts as the first, and three more have begun: 4 * 30 = 120 gems.
    EXPECT_EQ(gems(), 4 * kGems);
    buy();  // while the first still lasts
    Pass(TimeSpan::FromDays(100), id);
    // The second pass adds its 30 days to those of the first instead of running beside it or
    // replacing it. After 100 more days both have ended: 60 * 30 = 1800 gems, and no more however
    // long the player was away.
    EXPECT_EQ(gems(), 2 * kDays * kGems);
    buy();
    Pass(TimeSpan::FromDays(1), id);
    // Both old passes have run out, so the new one pays for the day of its purchase and for the
    // next: 62 * 30 = 1860 gems in all.
    EXPECT_EQ(gems(), (2 * kDays + 2) * kGems) << "a new one begins with its own first day";
}

// ---------------------------------------------------------------- neighbours

TEST_F(WorldTest, AtEveryStageSomeAreWeakerAndSomeStronger) {
    // The passes add up, because all rounds use the same store: the world is looked at after 0, 30
    // and 395 days.
    for (int days : {0, 30, 365}) {
        Pass(TimeSpan::FromDays(days));
        Arena arena(*world);
        int32_t weakest = INT32_MAX, strongest = 0;
        for (int64_t id : world->Neighbours()) {
            weakest = std::min(weakest, arena.PowerOf(id));
            strongest = std::max(strongest, arena.PowerOf(id));
        }
        // Made anew in each round, so the comparison is with somebody who starts on that day and
        // has only four monsters to defend with.
        Player& beginner = NewPlayer(1);
        beginner.Part<ArenaTeams>()._Teams = {{ArenaTeams::kDefence, {{1, 1}, {2, 2}, {3, 3}, {4, 4}}}};
        EXPECT_LT(weakest, PowerOf(DefenceOf(*world, beginner.Id))) << days;
        EXPECT_GT(strongest, MonsterBattlePower::GetStageBattlePower(200)) << days;
        for (int stage : {10, 40, 80, 120, 160}) {
            int near = 0;
            // Counts the neighbours at most 20 stages away; for stage 40 these are the ones who
            // have won 20 to 60.
            for (int64_t id : world->Neighbours()) near += std::abs(world->StagesWon(id) - stage) <= 20;
            EXPECT_GE(near, 1) << "around stage " << stage << " after days " << days;
        }
    }
}

// The defence, the card and the arena each give out a neighbour's monsters or their power, and a
// player can compare them, so all three must agree.
TEST_F(WorldTest, NeighboursShowTheSameMonstersEverywhere) {
    Pass({});
    int64_t id = world->Neighbours()[8];  // has come far
    Team team = DefenceOf(*world, id);
    // The loop below reads five places of the team, so a shorter one must end the test here.
    ASSERT_GE(team.size(), 5u);
    auto card = world->Card(id);
    for (size_t i = 0; i < 5; ++i) {
        EXPECT_EQ(card.Places()[i].MonsterId, team[i]._MonsterId);
        EXPECT_EQ(card.Places()[i].MonsterAp, team[i]._AP);
    }
    EXPECT_EQ(Arena(*world).PowerOf(id), PowerOf(team));
    EXPECT_GT(StonesOf(*world, id)._SunstoneLv, 0);
}

// ---------------------------------------------------------------- the arena

TEST_F(WorldTest, PointsGoToWhoWasNotExpectedToWin) {
    int64_t weak = NewPlayer(1).Id, strong = NewPlayer(1).Id;
    Arena arena(*world);
    EXPECT_EQ(arena.RankOf(weak), 0) << "without a battle";
    // Far more points than the other has, which makes a victory of the weak one the surprise.
    arena.Of(strong)._PT = 1500;
    int surprise = arena.Fight(weak, strong, true);
    EXPECT_GT(surprise, 25);
    // The defender loses half of what the attacker wins. The division drops the fraction: 31
    // points won would be 15 lost.
    EXPECT_EQ(arena.AttacksOn(world->PlayerOf(strong))[0]._PT, -surprise / 2);
    int expected = arena.Fight(strong, weak, true);
    EXPECT_EQ(expected, 1);
    // Half of 1 would be rounded to 0, so a defender's loss is at least 1.
    EXPECT_EQ(arena.AttacksOn(world->PlayerOf(weak))[0]._PT, -1) << "0 would be no defeat";
    EXPECT_EQ(arena.RankOf(strong), 1);
    EXPECT_EQ(arena.RankOf(weak), 2);
}

TEST_F(WorldTest, TheWeakestLoseFewPointsAndReadTheTruth) {
    int64_t weak = NewPlayer(1).Id, other = NewPlayer(1).Id;
    Arena arena(*world);
    arena.Of(weak)._PT = 505;
    // The points go from 505 to 500, then to 499 and 498: losses shrink to 1 at 500 but never to
    // 0.
    for (int lost : {5, 1, 1}) {
        int before = arena.Of(weak)._PT;
        EXPECT_EQ(arena.FightStandIn(weak, 505, false), -lost);
        EXPECT_EQ(arena.Of(weak)._PT, before - lost);
    }
    int before = arena.Of(weak)._PT;
    arena.Fight(other, weak, true);
    // The defender's report must name the points that really went, also where the loss was cut
    // down.
    EXPECT_EQ(arena.AttacksOn(world->PlayerOf(weak))[0]._PT, arena.Of(weak)._PT - before);
    EXPECT_LT(arena.Of(weak)._PT, before) << "0 would be no defeat";
}

TEST_F(WorldTest, OpponentsAreAboutAsGood) {
    Pass({});
    Arena arena(*world);
    int64_t player = NewPlayer(80).Id;
    arena.Of(player)._PT = 1200;
    auto dealt = arena.Opponents(player, 5, 7);
    EXPECT_THAT(dealt, AllOf(SizeIs(5), Not(Contains(player))));
    // With 1200 points of their own, players meet opponents who have 950 to 1450.
    for (int64_t other : dealt) EXPECT_NEAR(arena.Of(other)._PT, 1200, 250);
    // The last argument decides the deal: the same number gives the same opponents again, another
    // number gives others.
    EXPECT_EQ(arena.Opponents(player, 5, 7), dealt);
    EXPECT_NE(arena.Opponents(player, 5, 8), dealt);
}

// ---------------------------------------------------------------- guilds

class GuildsTest : public WorldTest {
protected:
    // Founds a guild that takes members by application and from stage 40 on. Master, helper and
    // member are at stage 90 and meet that, the beginner at 10 does not. The helper is already
    // vice master when a test begins, the member and the beginner are still outside.
    GuildsTest() {
        for (int64_t* id : {&master, &helper, &member, &beginner})
            *id = NewPlayer(id == &beginner ? 10 : 90).Id;
        own = guilds().Found(master, "Crumbs", {.joinType = 1, .claimStage = 40})._SequenceId;
        guilds().Apply(helper, own);
        guilds().Answer(master, helper, true);
        guilds().SetRole(master, helper, kViceMaster);
    }
    // Made anew for each call, because Pass replaces the World that a Guilds object works on.
    Guilds guilds() { return Guilds(*world); }
    // 0: it went well.
    static int Error(const std::function<void()>& action) {
        // Only a ServerError becomes a number; any other exception leaves this function and fails
        // the test.
        try {
            action();
            return 0;
        } catch (const ServerError& e) {
            return e.Code;
        }
    }
    std::vector<int> Titles(int64_t player) {
        std::vector<int> titles;
        for (const auto& mail : MailsOf(*world, world->PlayerOf(player))) titles.push_back(mail._MailTitle);
        return titles;
    }

    int64_t master, helper, member, beginner;
    int own;
};

TEST_F(GuildsTest, RulesHoldForEverybody) {
    guilds().Apply(member, own);
    // The steps form one story and must run in this order. The member can only be answered after
    // applying, for instance, and the master can only leave after handing over.
    struct {
        const char* what;
        int error;
        std::function<void()> action;
    } steps[] = {
        {"another application changes nothing", 0, [&] { guilds().Apply(member, own); }},
        {"it takes nobody without being asked", kNotAllowed, [&] { guilds().Join(member, own); }},
        {"nor beginners", kNotAllowed, [&] { guilds().Apply(beginner, own); }},
        {"nobody is in two guilds", kNotAllowed, [&] { guilds().Found(helper, "Other", {}); }},
        {"names are taken once", kGuildNameTaken, [&] { guilds().Found(beginner, "Crumbs", {}); }},
        {"strangers don't answer", kNoGuild, [&] { guilds().Answer(beginner, member, true); }},
        {"a vice master does", 0, [&] { guilds().Answer(helper, member, true); }},
        {"once", kNotOnTheList, [&] { guilds().Answer(master, member, true); }},
        {"members have no say", kNotAllowed, [&] { guilds().Expel(member, helper); }},
        {"nor do vice masters over the master", kNotAllowed, [&] { guilds().Expel(helper, master); }},
        {"or over roles", kNotAllowed, [&] { guilds().SetRole(helper, member, kViceMaster); }},
        {"a master can't just leave", kNotAllowed, [&] { guilds().Leave(master); }},
        {"but hand over", 0, [&] { guilds().SetRole(master, member, kMaster); }},
        {"and then leave", 0, [&] { guilds().Leave(master); }},
        {"and come back the next day", kNotAllowed, [&] { guilds().Apply(master, own); }},
        {"the new master sends people away", 0, [&] { guilds().Expel(member, helper); }},
        {"who were members", kNotOnTheList, [&] { guilds().Expel(member, helper); }},
        {"and closes the house", 0, [&] { guilds().Disband(member); }},
    };
    for (auto& step : steps) EXPECT_EQ(Error(step.action), step.error) << step.what;
    EXPECT_EQ(guilds().Find(own), nullptr);
    EXPECT_THAT(Titles(member), IsSupersetOf({50021, 50023})) << "accepted, and given a role";
    EXPECT_THAT(Titles(helper), Contains(50025));
}

TEST_F(GuildsTest, GrowByDonationsUntilALeaderLetsThem) {
    auto set = guilds().SetsToday().at(3);
    // With a set that gives no exp the checks below would prove nothing.
    ASSERT_GT(set.exp, 0);
    guilds().Donate(helper, set, 1);
    EXPECT_EQ(guilds().Own(helper)._Exp, set.exp);
    EXPECT_EQ(guilds().Own(helper).Member(helper)->_WeekActiveValue, set.activeValue);
    // One donation doesn't fill the level, and until it is full even the master can't upgrade.
    EXPECT_EQ(Error([&] { guilds().Upgrade(master); }), kNotAllowed);
    // Enough to fill the level at one go; from then on donations are refused until somebody
    // upgrades.
    guilds().Donate(helper, set, 10'000);
    EXPECT_EQ(Error([&] { guilds().Donate(helper, set, 1); }), kNotAllowed) << "full";
    guilds().Upgrade(master);
    EXPECT_EQ(guilds().Own(master)._Level, 2);
    guilds().Own(master)._Level = 10;
    // A refusal would throw a ServerError and fail the test, so getting through the loop is the
    // check.
    for (int i = 0; i < 3; ++i) guilds().Donate(helper, set, 10'000);  // the last level is never full
}

TEST_F(GuildsTest, WearTheirGiantsDownTogether) {
    int64_t life = guilds().Own(master)._GuildStageHP;
    guilds().BeginFight(master, 1);
    // A request can arrive twice. The repetition must neither fail nor use up a second fight.
    guilds().BeginFight(master, 1);  // told twice
    guilds().EndFight(master, 1, life / 2);
    EXPECT_EQ(Error([&] { guilds().BeginFight(master, 1); }), kNotAllowed) << "one a week";
    // This member's fight has already ended, so the damage is not counted; otherwise the giant
    // would fall here instead of keeping half its life.
    guilds().EndFight(master, 1, life);
    EXPECT_FLOAT_EQ(guilds().Own(helper).LifeLeft(), 0.5f) << "nobody ends a fight twice";
    guilds().BeginFight(helper, 1);
    // The greatest possible damage must not overflow. It takes the life that is left, and the next
    // giant starts with a full one.
    const Guild& guild = guilds().EndFight(helper, 1, INT64_MAX);
    EXPECT_THAT(guild._ClearedStageList, ElementsAre(1));
    EXPECT_EQ(guild._GuildStageId, 2);
    EXPECT_EQ(guild.LifeLeft(), 1);
    EXPECT_EQ(guilds().RankOf(guild), 1);
    EXPECT_THAT(Titles(master), Contains(50018));
    guilds().Apply(member, own);
    guilds().Answer(master, member, true);
    EXPECT_EQ(Error([&] { guilds().BeginFight(member, 1); }), kNotAllowed) << "it has fallen";
    // The refused attempt must not count as this week's fight.
    EXPECT_EQ(guilds().FightsThisWeek(member), 0);
    // Nobody can be in two guilds, so the member has to be out before founding one below.
    guilds().Expel(master, member);

    // One that begins before the week's end harms no giant of the next.
    int fight = guilds().Join(beginner, guilds().Found(member, "New", {})._SequenceId)._GuildStageId;
    guilds().BeginFight(beginner, fight);
    // Ends the week between the beginning and the end of the beginner's fight. The damage of 10 is
    // then refused and the giant keeps its full life.
    guilds().EndWeek();
    EXPECT_EQ(Error([&] { guilds().EndFight(beginner, fight, 10); }), kNotAllowed);
    EXPECT_EQ(guilds().Own(beginner).LifeLeft(), 1);
    EXPECT_EQ(guilds().Own(master)._LastWeekRanking, 1);
    EXPECT_THAT(Titles(master), Contains(50020));
    // The new week gives each member a fight again.
    EXPECT_EQ(guilds().FightsThisWeek(master), 0);
}

// Each request would meet the same refusal again, and nothing else would happen any more.
TEST_F(GuildsTest, WhoIsRefusedDoesNotHoldUpTheWorld) {
    guilds().Change(master, {.joinType = 1});
    // These 30 wait for the master, a player who doesn't answer them. Neighbours apply to such a
    // guild, as the next test shows, but the list must not grow beyond these.
    for (int64_t stranger = 1; stranger <= 30; ++stranger)
        guilds().Own(master)._Applicants.push_back({stranger, world->Now()});
    Pass({});
    guilds().All().back()._Applicants.assign(2, {member, world->Now()});  // its leader answers him twice
    Pass(TimeSpan::FromDays(20));
    EXPECT_EQ(guilds().Own(master)._Applicants.size(), 30u);
    // A neighbour seen within the last two days shows that the world lived on to the end of the 20
    // days.
    EXPECT_GT(world->Meet(world->Neighbours().front()).lastSeen, world->Now() - 2 * TimeSpan::kDay);
}

TEST_F(GuildsTest, NeighboursComeToAPlayersGuild) {
    Pass({});
    guilds().Change(master, {.joinType = 1});
    Pass(TimeSpan::FromDays(30));
    const Guild& guild = guilds().Own(master);
    EXPECT_FALSE(guild._Applicants.empty());
    // The reference points into the current World, so it is used before the next Pass replaces
    // that.
    Guilds(*world).Answer(master, guild._Applicants[0]._UserId, true);
    Pass(TimeSpan::FromDays(7));
    auto lines = Chat(*world).Read(master, kGuildChannel, 0);
    EXPECT_THAT(lines, Contains(Field(&ChatLine::_MessageOption, int(GuildNews::Join))));
}

// ---------------------------------------------------------------- chat

TEST_F(WorldTest, NeighboursSayNothingThatWasSaidLately) {
    Pass({});
    int64_t id = NewPlayer(30).Id;
    Pass(TimeSpan::FromDays(7), id);
    for (ChatChannel channel : {kChinese, kJapanese, kInternational}) {
        auto lines = Chat(*world).Read(id, channel, 0);
        EXPECT_THAT(lines, SizeIs(Ge(10)));
        std::set<std::string> said;
        // Looks at the last 20 lines, or at all if there are fewer, since a span can't give more
        // than it has. The insertion fails for a text that is already in the set.
        for (const ChatLine& line : std::span(lines).last(std::min<size_t>(lines.size(), 20)))
            EXPECT_TRUE(said.insert(line._Message).second) << line._Message;
    }
}

TEST_F(WorldTest, SomebodyAnswersInThePlayersLanguage) {
    Pass({});
    Player& player = NewPlayer(30);
    int64_t id = player.Id;
    // What is heard is only a part of the answer: the name that the fixture gives its players, or
    // the usual reply to thanks.
    struct {
        ChatChannel channel;
        const char *says, *hears;
    } cases[] = {{kChinese, "大家好！", "Mika"},
                 {kJapanese, "ありがとう！", "どういたしまして"},
                 {kInternational, "The weather", "Mika"}};
    for (auto& c : cases) {
        Chat(*world).Say(id, c.channel, c.says);
        auto lines = Chat(*world).Read(id, c.channel, 0);
        int said = lines.back()._Sequence;
        EXPECT_EQ(lines.back()._Message, c.says);
        Pass(TimeSpan::FromSeconds(50));
        // Reads only what came after the player's own line, so that line can't pass for an answer.
        lines = Chat(*world).Read(id, c.channel, said);
        // Others may speak up meanwhile.
        ASSERT_THAT(lines, Contains(Field(&ChatLine::_Message, HasSubstr(c.hears)))) << c.says;

        // Whoever spoke first is blocked, and the lines must vanish from what the player reads.
        // The list is replaced in each round, so nobody blocked in an earlier channel stays
        // blocked.
        world->PlayerOf(id).Part<ZVRR_TalkGetLockList>()._DataList = {{lines[0]._UserId, 1}};
        EXPECT_THAT(Chat(*world).Read(id, c.channel, 0),
                    Each(Field(&ChatLine::_UserId, Ne(lines[0]._UserId))));
    }
    // A player without a guild reads an empty guild channel but gets an error when writing to it.
    EXPECT_THAT(Chat(*world).Read(id, kGuildChannel, 0), IsEmpty());
    EXPECT_THROW(Chat(*world).Say(id, kGuildChannel, "?"), ServerError);
}
