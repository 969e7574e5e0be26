#include <gmock/gmock.h>

#include "data/ArenaTiers.h"
#include "server/Arena.h"
#include "server/Chat.h"
#include "server/Friendships.h"
#include "server/Guilds.h"
#include "server/Mailbox.h"
#include "server/Teams.h"
#include "tests/server/WorldFixture.h"

TEST_F(WorldTest, Look) {
    auto show = [&] {
        std::printf("==== %s\n", DateTime(world->Now()).ToString().c_str());
        Arena arena(*world);
        Guilds guilds(*world);
        for (auto& r : arena.Ranking()) {
            Person p = world->Meet(r._UserId);
            auto* g = guilds.GuildOf(p.id);
            auto team = DefenceOf(*world, p.id);
            std::printf("%s stage %d pt %d tier %d power %d team %zu lv %d guild %s battles %d\n",
                        p.name.c_str(), p.gameStage, r._PT, ArenaTierOf(r._PT), arena.PowerOf(p.id),
                        team.size(), team.empty() ? 0 : team.back()._RoleLevel, g ? g->_Name.c_str() : "-",
                        r._Battles);
        }
        for (auto& g : guilds.All()) {
            std::printf(
                "%s: level %d exp %d members %zu applicants %zu giant %d life %.2f cleared %zu last rank %d "
                "/ %s\n",
                g._Name.c_str(), g._Level, g._Exp, g._Members.size(), g._Applicants.size(), g._GuildStageId,
                g.LifeLeft(), g._ClearedStageList.size(), g._LastWeekRanking, g._RoleTalk.c_str());
        }
        for (int c : {1, 2, 3})
            for (auto& line : Chat(*world).Read(0, ChatChannel(c), 0))
                std::printf("%d %s %s: %s\n", c, DateTime(line._SendTicks).ToString("MM/dd HH:mm").c_str(),
                            world->Meet(line._UserId).name.c_str(), line._Message.c_str());
    };
    Pass({});
    show();
    Pass(TimeSpan::FromDays(7));
    Pass(TimeSpan::FromDays(90));
    show();
    Pass(TimeSpan::FromDays(365));
    show();
}
