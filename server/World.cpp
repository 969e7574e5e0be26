#include "server/World.h"

#include "data/MonsterBattlePower.h"
#include "data/tables/Monsters.h"
#include "data/tables/Texts.h"
#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "net/records/Account.h"
#include "net/records/Item.h"

// _JoinType: 0 at once, 1 by application. _PositionType: 1 hardcore, 2 casual.
static std::vector<ZVGuildList> FirstGuilds() {
    return {
        {1, "野餐毯同好會", "帶上點心就好。", 6, 1, 0, 2, 10},
        {2, "Crumb Collectors", "No crumb left behind.", 5, 2, 0, 2, 5},
        {3, "星空ピクニック", "夜の島をいっしょに歩こう。", 4, 3, 1, 1, 40},
        {4, "晚睡俱樂部", "呵欠大王的剋星。", 3, 4, 1, 1, 30},
        {5, "The Second Kettle", "Always on.", 1, 5, 0, 2, 1},
    };
}

World::World(PlayerStore& store, int serverNumber) : _store(store), _server(serverNumber) {
    // A server's own parts stand under its number, below all players'.
    Player server(store, -serverNumber);
    auto& guilds = server.Part<ZVRR_GetGuildList>([&](ZVRR_GetGuildList& first) {
        first._DataList = FirstGuilds();
        Settle(first._DataList);
    });
    _guilds = guilds._DataList;
    server.Save();
}

// ---------------------------------------------------------------- neighbours

// The monsters of someone who has come that far.
static void Lend(SupportMonsters& lent, size_t neighbour, int stage) {
    auto kinds = SelectAllMonsterIdMonsterBase();
    std::erase_if(kinds, [](auto& kind) { return kind.Type != 1 && kind.Type != 2; });
    int rarity = std::min(1 + stage / 35, 3), level = std::min(5 + stage / 2, 50), count = 0;
    for (auto& place : lent.Places()) {
        if (kinds.empty()) return;
        const auto& kind = kinds[(neighbour + 3 * count) % kinds.size()];
        int occupation = stage < 50 ? kind.InitialOccupation : kind.HighOccupation;
        auto monster = UserMonsterDataModel::Create({0, kind.Id, rarity, occupation}, level, 0, 1);
        if (!monster) continue;
        place.MonsterArm = monster->Arms();
        place.MonsterId = kind.Id;
        place.OccupationId = occupation;
        place.RarityId = rarity;
        place.Level = level;
        place.SizeScale = 1;
        place.MonsterAp =
            int32_t(std::min<int64_t>(MonsterBattlePower::MonsterFullAP(*monster, {}), INT32_MAX));
        ++count;
    }
    lent._LevelAvg = count ? level : 0;
}

void World::Settle(const std::vector<ZVGuildList>& guilds) {
    std::vector<std::string> avatars;
    for (const auto& [id, head] : SelectPlayerHeadAll()) avatars.push_back(head.IconId);
    auto names = SelectDefaultNameAll();
    for (size_t i = 0; i < names.size(); ++i) {
        int stage = 4 + 6 * int(i);
        Player neighbour(_store, _store.NewPlayer(_server));
        auto& profile = neighbour.Part<ZVRR_AccountAUTH>();
        profile._UserName = std::array{names[i].ZHTW, names[i].EN, names[i].JP}[i % 3];
        if (!avatars.empty()) profile._HeadMarkId = avatars[i % avatars.size()];
        profile._GameStage = stage;
        profile._GloryPoints = 10 * stage;
        profile._GuildSequenceId = guilds[i % guilds.size()]._SequenceId;
        neighbour.Part<ZVRR_GetGrailCount>()._PersonalCount = 2 * stage;
        Lend(neighbour.Part<ZVFriendDetailList>(), i, stage);
        neighbour.Save();
    }
}

std::vector<int64_t> World::Neighbours() const {
    std::vector<int64_t> ids;
    auto rows = _store.File().Query(
        "SELECT id FROM player WHERE server = ? AND id NOT IN (SELECT player FROM password) ORDER BY id",
        _server);
    while (rows.Next()) ids.push_back(rows.Int(0));
    return ids;
}

// ---------------------------------------------------------------- what others see

ZVFriendDetailList World::Card(int64_t id) const {
    Player player(_store, id);
    const auto& profile = player.Part<ZVRR_AccountAUTH>();
    ZVFriendDetailList card = player.Part<ZVFriendDetailList>();
    card._FriendUserId = id;
    card._FriendName = profile._UserName;
    card._HeadMarkId = profile._HeadMarkId;
    card._HeadFrameId = profile._HeadFrameId;
    card._GameStage = profile._GameStage;
    // Neighbours never log in; each was here some time within the last day.
    if (card._LastRequestTime == 0)
        card._LastRequestTime = Clock::CalendarTicks() - id * 97 % (24 * 60) * TimeSpan::kMinute;
    return card;
}

ZVRR_FriendGetList& World::Friends(Player& player) const {
    return player.Part<ZVRR_FriendGetList>([&](ZVRR_FriendGetList& friends) {
        constexpr int kGiftWaits = 1;
        for (int64_t id : Neighbours()) {
            if (friends._DataList.size() == kFirstFriends) return;
            auto& row = friends._DataList.emplace_back();
            row._FriendUserId = id;
            row._RecommendedStatus = kGiftWaits;
        }
    });
}
