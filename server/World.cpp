/*
 * Puts one view over two kinds of inhabitants: neighbours, kept together in the shared
 * NeighbourBook, and players, each with a record loaded through PlayerOf. Meet, StagesWon and Card
 * ask NeighbourOf first and fall back to the player's record when it finds nobody. Whatever was
 * loaded stays in _players, so changes made anywhere during the request meet in the same objects
 * until Save writes them out.
 */
#include "server/World.h"

#include "data/tables/Answers.h"
#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "net/records/Account.h"
#include "net/records/Item.h"
#include "net/records/Monster.h"
#include "server/Calendar.h"
#include "server/Neighbours.h"
#include "server/Teams.h"

World::World(PlayerStore& store, int serverNumber)
    : Number(serverNumber), _store(store), _now(Clock::CalendarTicks()) {}

// Loads a player at the first call only. References stay valid while others are added, because a
// std::map doesn't move its elements.
Player& World::PlayerOf(int64_t player) { return _players.try_emplace(player, _store, player).first->second; }

void World::Save() {
    for (auto& [id, player] : _players) player.Save();
}

// ---------------------------------------------------------------- who lives here

const NeighbourDataModel* Neighbour::Row() const {
    const auto& rows = SelectAllNeighbours();
    auto row = std::ranges::find(rows, _Id, &NeighbourDataModel::Id);
    return row == rows.end() ? nullptr : &*row;
}

Neighbour* World::NeighbourOf(int64_t player) {
    auto& all = Shared<NeighbourBook>()._Neighbours;
    // A binary search, so the book must stay sorted by _UserId. The result points into the book
    // itself, and changes through it are kept by Save.
    auto found = std::ranges::lower_bound(all, player, {}, &Neighbour::_UserId);
    return found != all.end() && found->_UserId == player ? &*found : nullptr;
}

std::vector<int64_t> World::Players() { return _store.Players(Number); }

std::vector<int64_t> World::Neighbours() {
    std::vector<int64_t> ids;
    for (const Neighbour& neighbour : Shared<NeighbourBook>()._Neighbours) ids.push_back(neighbour._UserId);
    return ids;
}

// Of the main line; neighbours grow on behind it.
static int LastStage() {
    static Cache<std::monostate, int> s_last;
    return s_last.Get({}, [] { return GameTables::Current().MainLineMaxStage(); });
}

int World::StagesWon(int64_t id) {
    if (const Neighbour* neighbour = NeighbourOf(id)) return std::min(neighbour->Stage(), LastStage());
    // The record holds the next stage to win: 42 means 41 won, and a record still at 0 gives 0
    // rather than -1.
    return std::max(PlayerOf(id).Part<ZVRR_AccountAUTH>()._GameStage - 1, 0);
}

Person World::Meet(int64_t id) {
    constexpr int kFrame = 2601, kGloryAStage = 10;
    if (const Neighbour* neighbour = NeighbourOf(id)) {
        const auto* row = neighbour->Row();
        // Counted like a player's _GameStage: 41 stages won give stage 42 and 420 glory points.
        int stage = StagesWon(id) + 1;
        return {id,    row ? row->Name : "", row ? row->HeadMarkId : "", kFrame,
                stage, kGloryAStage * stage, neighbour->_LastSeen,       neighbour->_Grails};
    }
    Player& player = PlayerOf(id);
    const auto& profile = player.Part<ZVRR_AccountAUTH>();
    return {id,
            profile._UserName,
            profile._HeadMarkId,
            profile._HeadFrameId,
            profile._GameStage,
            profile._GloryPoints,
            player.Part<ZVFriendDetailList>()._LastRequestTime,
            player.Part<ZVRR_GetGrailCount>()._PersonalCount};
}

// Exactly seven days still count. While the world catches up, _now is a past moment, and the week
// is measured from there.
bool World::IsAround(int64_t player) { return _now - Meet(player).lastSeen <= 7 * TimeSpan::kDay; }

std::vector<Person> World::Everyone() {
    std::vector<Person> everyone;
    for (int64_t id : Players())
        if (Person person = Meet(id); !person.name.empty()) everyone.push_back(std::move(person));
    return everyone;
}

// As they are now; who has gone since is lent no more.
static SupportMonsters LentBy(Player& player) {
    const auto& lent = player.Part<ZVRR_FriendGetSupportTeam>();
    const auto& owned = player.Part<ZVRR_MonsterList>()._DataList;
    Team team;
    // A slot whose monster is no longer owned is skipped, so the team can have fewer than five.
    for (int sequence : {lent._MonsterSequence1, lent._MonsterSequence2, lent._MonsterSequence3,
                         lent._MonsterSequence4, lent._MonsterSequence5})
        if (std::ranges::count(owned, sequence, &ZVMonsterList::_SequenceId))
            team.push_back(MonsterForOthers(player, sequence));
    return Lend(team);
}

ZVFriendDetailList World::Card(int64_t id) {
    ZVFriendDetailList card;
    // The cast assigns just the base part of the card, the lent monsters; the card's own fields
    // follow below.
    static_cast<SupportMonsters&>(card) = IsNeighbour(id) ? Lend(DefenceOf(*this, id)) : LentBy(PlayerOf(id));
    Person person = Meet(id);
    card._FriendUserId = id;
    card._FriendName = person.name;
    card._HeadMarkId = person.headMarkId;
    card._HeadFrameId = person.headFrameId;
    // Stages won, not person.gameStage, which is the next one to win.
    card._GameStage = StagesWon(id);
    card._LastRequestTime = person.lastSeen;
    return card;
}

// Lists of friends and members show it.
RENEWAL(Period::Minute, [](World& world, Player& player) {
    // IsAround measures its week from this stamp too; without it, a player who keeps coming would
    // count as gone.
    player.Part<ZVFriendDetailList>()._LastRequestTime = world.Now();
})
