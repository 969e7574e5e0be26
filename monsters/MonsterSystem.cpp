/*
 * Turns server answers into changes of the player's roster, which lives in the shared user record
 * under each monster's sequence id. A request gives Receive a function that applies the answer and
 * a callback for the caller. Level, star and occupation changes find the monster anew when the
 * answer comes, fetch its new row of stats from the tables and update it in place. The roster has
 * to load before the strengthen list, whose steps are put on monsters found by id. Previews of
 * growth run the same updates on a copy and leave the roster alone.
 */
#include "monsters/MonsterSystem.h"

#include "data/MonsterBattlePower.h"
#include "data/MonsterKeys.h"
#include "data/state/SimpleMonsterData.h"
#include "data/tables/Growth.h"
#include "data/tables/Monsters.h"
#include "data/tables/Skills.h"
#include "data/tables/Stages.h"
#include "data/tables/Texts.h"
#include "economy/ItemSystem.h"
#include "engine/core/Format.h"

// Length of the equipment lists built here: one less than Max.
static constexpr size_t kEquipPlaces = size_t(Enum_EquipPlace::Max) - 1;

// ---------------------------------------------------------------- loading

std::vector<LoginLoad> MonsterSystem::LoginLoads() {
    return {{4, 0.16f, [this] { return SendGetMonsterListPacket({}, false); }, true},
            {6, 0.28f, [this] { return SendGetStrengthenList({}, false); }, true}};
}

// TakeRoster is bound to this system, so the system must still exist when the answer arrives.
Task<bool> MonsterSystem::SendGetMonsterListPacket(Done callback, bool isLoading) {
    return m_MonsterPacket.SendGetMonsterListPacket(
        Receive<ZVRR_MonsterList>([this](const auto& answer) { TakeRoster(answer); }, std::move(callback)),
        isLoading);
}

// Builds the roster from nothing. Whoever still holds a monster from before the Clear holds an
// object that the roster no longer knows, so look it up again by its id. The new monsters don't
// have their strengthen steps yet; SendGetStrengthenList adds those.
void MonsterSystem::TakeRoster(const ZVRR_MonsterList& answer) {
    UserDataModel& user = User();
    GetOccupationBaseData();
    user.UserMonsters.Clear();
    for (const ZVMonsterList& m : answer._DataList) {
        std::vector<int> equipment = m._EquipList;
        // A shorter list is filled up with 0 and a longer one is cut, so the number of places
        // doesn't depend on the server.
        equipment.resize(kEquipPlaces);
        auto monster =
            user.ReplaceMonster({.key = {m._SequenceId, m._MonsterId, m._RarityId, m._OccupationId},
                                 .level = m._Level,
                                 .star = m._Star,
                                 .sizeScale = m._SizeScale,
                                 .myFavourite = m._MyFavourite == 1,
                                 .favour = {m._FavorabilityLevel, m._FavorabilityExp, m._HaveReward == 1},
                                 .equipList = equipment});
        // A skill id of 0 means that none was chosen, and the monster then keeps what
        // ReplaceMonster gave it.
        if (monster && m._VocationSkillId) monster->SelectSkill(m._VocationSkillId);
    }
}

// Each pair is one call of StrengthenAbility, in the order sent. Pairs whose monster isn't in the
// roster are passed over, so an answer that came before the roster would have no effect.
Task<bool> MonsterSystem::SendGetStrengthenList(Done callback, bool isLoading) {
    auto apply = [this](const ZVRR_MonsterStrengthenList& answer) {
        for (const auto& [sequenceId, strengthenId] : answer._DataList)
            if (auto monster = GetMonsterBySequenceId(sequenceId)) monster->StrengthenAbility(strengthenId);
    };
    return m_MonsterPacket.SendGetStrengthenList(
        Receive<ZVRR_MonsterStrengthenList>(apply, std::move(callback), "取得強化列表錯誤:{0}"), isLoading);
}

// ---------------------------------------------------------------- new monsters

void MonsterSystem::ReplaceMonsters(const std::vector<ZVSequenceList>& monsters) {
    for (const ZVSequenceList& monster : monsters) ReplaceMonster(monster, false);
}

// The values are given by position and have to follow the field order of ZVSequenceList. The
// reward supplies all but the last, which is 0.
void MonsterSystem::AddMonsterInPacket(const ZVCachaponRewardList& drawn) {
    ReplaceMonster({drawn._SequenceId, drawn._MonsterId, drawn._RarityId, drawn._OccupationId,
                    drawn._SizeScale, drawn._Level, 0},
                   true);
}

// Also hands over the picture that belongs to the form. Its quantity is set to 1, not raised by 1,
// so a second monster of the same form still leaves one. Mind the order of the ids: the picture is
// looked up by monster, occupation, rarity, but the key holds monster, rarity, occupation. All are
// numbers, so the compiler won't notice a swap.
void MonsterSystem::ReplaceMonster(const ZVSequenceList& m, bool cachapon) {
    UserDataModel& user = User();
    if (auto head = SelectPlayerHeadOf(m._MonsterId, m._OccupationId, m._RarityId)) {
        System<ItemSystem>()->ModifyUserItem(head->ItemId, 1, QuantityChange::Replace);
        // The very first monster that is drawn alone becomes the player's picture.
        if (cachapon && user.CachaponNum == 1) user.HeadMarkId = head->IconId;
    }
    // Equipment starts as a full list of zeros, the same length that TakeRoster makes.
    user.ReplaceMonster({.key = {m._MonsterSequenceId, m._MonsterId, m._RarityId, m._OccupationId},
                         .level = m._Level,
                         .star = m._Star,
                         .sizeScale = m._SizeScale,
                         .equipList = std::vector<int>(kEquipPlaces)});
}

// ---------------------------------------------------------------- growth

RowOf<OccupationQualityDataModel> MonsterSystem::StatsOf(const UserMonsterDataModel& monster, int level,
                                                         int star) {
    // Keeps form and size and varies just level and star. The tables may have no such row, so
    // callers test the result before they use it.
    return SelectMonster(monster.MonsterId, monster.RarityId, monster.OccupationId, level, star,
                         monster.SizeScale(), 1);
}

// Call it after the monster has changed. It only marks the battle power as out of date, and a
// monster outside the battle team doesn't affect the mark.
void MonsterSystem::TeamsChanged(const UserMonsterDataModel& monster) {
    if (monster.InBattleTeam()) User().BattlePowerIsDirty = true;
}

// Joins a caller's callback and an event into one Done. The monster is looked up when the answer
// is there, not when the request leaves, since it may have been replaced or removed in between.
// The callback runs first, also after an error, and then gets no monster; the event follows only
// if there is one. The event is held by reference, so pass a member of this system, not a local.
MonsterSystem::Done MonsterSystem::Tell(int sequenceId, MonsterDone callback, Event<Monster>& event) {
    return [this, sequenceId, callback = std::move(callback), &event](int errorCode) {
        Monster monster = errorCode == 0 ? GetMonsterBySequenceId(sequenceId) : nullptr;
        if (callback) callback(errorCode, monster);
        if (monster) event(monster);
    };
}

Task<bool> MonsterSystem::SendMonsterLevelUpPacket(int sequenceId, int targetLevel, int soulGold,
                                                   int experience, MonsterDone callback) {
    // The answer carries nothing that is used, so the level and amounts come from the request. The
    // row of stats is fetched before anything is written: if it is missing, items and monster both
    // stay as they were. The amounts replace the old ones: with 800 in the bag and 500 passed, 500
    // remain.
    auto apply = [=, this](const ZVRR_ReturnSpace&) {
        auto m = GetMonsterBySequenceId(sequenceId);
        if (!m) return true;
        auto stats = StatsOf(*m, targetLevel, m->Star);
        if (!stats) return false;
        System<ItemSystem>()->ModifyUserItem(kSoulGold, soulGold, QuantityChange::Replace);
        System<ItemSystem>()->ModifyUserItem(kMonsterExperience, experience, QuantityChange::Replace);
        m->LevelUpdate(*stats);
        TeamsChanged(*m);
        return true;
    };
    return m_MonsterPacket.SendMonsterLevelUpPacket(
        sequenceId, targetLevel,
        Receive<ZVRR_ReturnSpace>(apply, Tell(sequenceId, std::move(callback), MonsterLeveledUp),
                                  "ErrorCode:{0}"));
}

Task<bool> MonsterSystem::SendMonsterStrengthenPacket(int sequenceId, int strengthenId, int lessItemId,
                                                      int lessQuantity, MonsterDone callback) {
    auto apply = [=, this](const ZVRR_ReturnSpace&) {
        // Here the amount is the price, not the rest as for a level up. It is taken before the
        // monster is looked up, so the item is paid even if the monster has left the roster.
        System<ItemSystem>()->ModifyUserItem(lessItemId, lessQuantity, QuantityChange::Less);
        auto monster = GetMonsterBySequenceId(sequenceId);
        if (!monster) return;
        monster->StrengthenAbility(strengthenId);
        TeamsChanged(*monster);
    };
    return m_MonsterPacket.SendMonsterStrengthenPacket(
        sequenceId, strengthenId,
        Receive<ZVRR_ReturnSpace>(apply, Tell(sequenceId, std::move(callback), MonsterStrengthened),
                                  PacketError(Purpose::MONSTER_STRENGTHEN)));
}

Task<bool> MonsterSystem::SendMonsterUpStar(int sequenceId, std::vector<int> idsA, std::vector<int> idsB,
                                            PacketCallback<ZVRR_MonsterStarUpgrade> callback) {
    // Tell doesn't fit here because this callback wants the whole answer. The answer is read only
    // when the error code is 0, and the monster is the one it names.
    auto tell = [this, callback = std::move(callback)](int errorCode, const auto& answer) {
        if (callback) callback(errorCode, answer);
        auto monster = errorCode == 0 ? GetMonsterBySequenceId(answer->_SequenceId) : nullptr;
        if (monster) MonsterEvolved(monster);
    };
    return m_MonsterPacket.SendMonsterStarUp(
        sequenceId, std::move(idsA), std::move(idsB),
        Receive<ZVRR_MonsterStarUpgrade>([this](const auto& answer) { return TakeStar(answer); },
                                         PacketCallback<ZVRR_MonsterStarUpgrade>(tell)));
}

// Monsters used up leave first, whatever happens afterwards. Rarity, occupation, level, star and
// size come from the answer; only the monster id is taken from the record.
bool MonsterSystem::TakeStar(const ZVRR_MonsterStarUpgrade& answer) {
    for (int usedUp : answer._RemoveSequenceId) RemoveMonster(usedUp);
    auto m = GetMonsterBySequenceId(answer._SequenceId);
    if (!m) return true;
    auto stats = SelectMonster(m->MonsterId, answer._RarityId, answer._OccupationId, answer._Level,
                               answer._Star, answer._SizeScale, 1);
    if (!stats) return false;
    m->StarUpdate(*stats, FirstLevelSkills(*stats));
    // The star is set apart from StarUpdate, just as WithNextStar does it.
    m->Star = answer._Star;
    TeamsChanged(*m);
    return true;
}

// Walks the stars from 0 upwards and keeps a skill where it first turns up. If star 0 has skills
// 11 and 12 and star 1 has 11, 12 and 13, the result is 11 and 12 with star 0 and 13 with star 1.
// The list is stored in the monster and the reference points into it, so keep the monster alive
// while using it. Levels are those at the time of the first call.
const std::vector<std::pair<MonsterSkill, int>>& MonsterSystem::GetSkillsByStar(
    UserMonsterDataModel& monster) const {
    if (monster.SkillsByStar) return *monster.SkillsByStar;
    std::vector<std::pair<MonsterSkill, int>> skills;
    std::set<int> seen{0};  // no skill
    for (int star = 0; star <= MaxMonsterStar; ++star) {
        auto stats = SelectMonster(monster.MonsterId, monster.RarityId, monster.OccupationId,
                                   monster.MaxLevel(), star, monster.SizeScale(), 1);
        if (!stats) continue;
        int place = 0;
        for (int id : stats->GetSkillIds()) {
            // Counted before anything is skipped, so that a place stays true: ids 11, 0, 13 give
            // places 1 and 3.
            ++place;
            const auto& row = SelectSkill(id, 1);
            // The insert comes first, so an id without a row is remembered too and not tried again
            // at later stars.
            if (!seen.insert(id).second || !row) continue;
            MonsterSkill skill(id, row->SkillTemp, place);
            if (const MonsterSkill* own = monster.Skill(id)) skill.StoredLevel = own->SkillLevel();
            skills.emplace_back(skill, star);
        }
    }
    return monster.SkillsByStar.emplace(std::move(skills));
}

Task<bool> MonsterSystem::SendMonsterTransferPacket(int sequenceId, int occupationId,
                                                    PacketCallback<ZVRR_MonsterTransfer> callback) {
    return m_MonsterPacket.SendMonsterTransferPacket(
        sequenceId, occupationId,
        Receive<ZVRR_MonsterTransfer>([this](const auto& answer) { return TakeOccupation(answer); },
                                      std::move(callback), PacketError(Purpose::MONSTER_TRANSFER)));
}

bool MonsterSystem::TakeOccupation(const ZVRR_MonsterTransfer& answer) {
    constexpr int kSpecial = 2, kHighestRarity = 3;
    auto m = GetMonsterBySequenceId(answer._SequenceId);
    if (!m) return true;
    // The occupation comes from the answer, since the server may have chosen it. Level, star and
    // size stay the monster's own.
    auto stats =
        SelectMonster(m->MonsterId, m->RarityId, answer._OccupationId, m->Level, m->Star, m->SizeScale(), 1);
    if (!stats) return false;
    m->Transfer(*stats, SelectStrengthen(answer._OccupationId, m->RarityId), FirstLevelSkills(*stats));
    // Has to follow Transfer, because it judges the monster by its new class.
    LeaveAltars(*m);
    int hierarchy = stats->OccupationHierarchy;
    // A form is noted for its type at any rarity, or for its hierarchy at the highest one. Rarity
    // 3 with hierarchy 4 is noted; rarity 2 with hierarchy 4 only if its type is 2.
    if (stats->OccupationType == kSpecial ||
        (m->RarityId == kHighestRarity && (hierarchy == 4 || hierarchy == 5)))
        AddMonsterHistory(m->MonsterId, m->OccupationId, m->RarityId);
    return true;
}

Task<bool> MonsterSystem::SendMonsterActiveSkillSetPacket(int sequenceId, int vocationSkillId,
                                                          Done callback) {
    // The event is raised while the answer is applied, not through Tell, and passes the monster
    // with its new skill already selected.
    auto apply = [=, this](const ZVRR_ReturnSpace&) {
        auto monster = GetMonsterBySequenceId(sequenceId);
        if (!monster) return ZVDebugMsg::CustomLogWarn(Format("魔物背包無該流水號:{0}", sequenceId));
        monster->SelectSkill(vocationSkillId);
        AfterSkillChangeResult(monster);
    };
    return m_MonsterPacket.SendMonsterActiveSkillSetPacket(
        sequenceId, vocationSkillId,
        Receive<ZVRR_ReturnSpace>(apply, std::move(callback), PacketError(Purpose::MONSTER_ACTIVESKILL_SET)),
        true);
}

Task<bool> MonsterSystem::SendMonsterMyFavouritePacket(int sequenceId, int favouriteType, Done callback) {
    return m_MonsterPacket.SendMonsterMyFavouritePacket(
        sequenceId, favouriteType,
        Receive<ZVRR_ReturnSpace>([](const auto&) {}, std::move(callback), "ErrorCode:{0}"));
}

// ---------------------------------------------------------------- questions

std::vector<MonsterSystem::Monster> MonsterSystem::GetUserMonsters() const {
    // The list is a copy but the monsters in it are shared: the roster may change during a loop
    // over it, yet a change to a monster is seen everywhere.
    std::vector<Monster> monsters;
    for (const auto& [id, monster] : User().UserMonsters) monsters.push_back(monster);
    return monsters;
}

MonsterSystem::Monster MonsterSystem::GetMonsterBySequenceId(int sequenceId) const {
    auto* monster = User().UserMonsters.Find(sequenceId);
    // Find yields a pointer to the stored shared pointer, or null. The copy returned keeps the
    // monster alive even if it leaves the roster.
    return monster ? *monster : nullptr;
}

std::vector<MonsterSystem::Monster> MonsterSystem::GetMonster(int sequenceID) const {
    Monster monster = GetMonsterBySequenceId(sequenceID);
    return monster ? std::vector{monster} : std::vector<Monster>();
}

// Class 2 has no case of its own and gets the default text, as does any unknown number, such as 6.
std::string MonsterSystem::GetArmsNameByArmsId(int armsId) {
    constexpr int kSprout = 60251;
    switch (armsId) {
        case 1:
            return Text(kSprout);
        case 3:
            return Text(1039);
        case 4:
            return Text(1040);
        case 5:
            return Text(1041);
        case 7:
            return Text(1061);
        default:
            return Text(1038);
    }
}

std::optional<int> MonsterSystem::GetOccupationArms(int occupationId, int rarityId, int star,
                                                    float scaleSize) const {
    // The size is a float inside the lookup key, so it must be exactly the value in the table; a
    // rounded one finds nothing.
    auto* row = GetMonsterByOccupation(occupationId, rarityId, star, scaleSize);
    return row ? std::optional(row->Arms) : std::nullopt;
}
std::optional<int> MonsterSystem::GetOccupationArms(const SimpleMonsterData& data) const {
    return GetOccupationArms(data.OccupationId, data.RarityId, data.Star, data.ScaleSize);
}

std::optional<std::array<int, 3>> MonsterSystem::GetStageBoss(int stageId) {
    auto enemies = SelectGameStage(stageId);
    // Among equally large enemies the first wins: sizes 1, 2.5, 2.5 give the second enemy. An
    // empty stage yields end, which must be tested before boss is read.
    auto boss = std::ranges::max_element(enemies, {}, &GameStageDataModel::SizeScale);
    if (boss == enemies.end()) return {};
    return {{boss->RarityId, boss->MonsterId, boss->OccupationId}};
}

MonsterSystem::Monster MonsterSystem::WithNextLevel(const UserMonsterDataModel& monster) {
    // At level 29 of 30 the copy has level 30; at 30 there is none.
    if (monster.Level >= monster.LevelUpMax()) return nullptr;
    auto stats = StatsOf(monster, monster.Level + 1, monster.Star);
    if (!stats) return nullptr;
    auto next = std::make_shared<UserMonsterDataModel>(monster);
    next->LevelUpdate(*stats);
    return next;
}

MonsterSystem::Monster MonsterSystem::WithNextStar(const UserMonsterDataModel& monster) {
    if (monster.Star >= MaxMonsterStar) return nullptr;
    auto stats = StatsOf(monster, monster.Level, monster.Star + 1);
    if (!stats) return nullptr;
    auto next = std::make_shared<UserMonsterDataModel>(monster);
    next->StarUpdate(*stats, FirstLevelSkills(*stats));
    ++next->Star;
    return next;
}

// For a level up the gain is the difference of two full powers, both with the equipment the
// monster wears now: 1260 after and 1200 before give 60. The other kinds ask MonsterBattlePower
// for the step directly. With 3 of 10 steps done the next is 4; with all 10 done it would be 11,
// and the result is 0.
int64_t MonsterSystem::GetMonsterIncreaseAP(const UserMonsterDataModel& monster,
                                            Enum_MonsterAPPreviewType type) {
    MonsterEquipment equipment(User(), monster);
    switch (type) {
        case Evolve:
            return monster.Star < MaxMonsterStar
                       ? MonsterBattlePower::GetPowerByStar(monster, equipment, monster.Star + 1)
                       : 0;
        case Strengthen: {
            int next = monster.Strengthens().StrengthenCount() + 1;
            return next <= monster.Strengthens().Count()
                       ? MonsterBattlePower::GetPowerByStrengthen(monster, equipment, next)
                       : 0;
        }
        case LevelUp: {
            Monster next = WithNextLevel(monster);
            return next ? MonsterBattlePower::MonsterFullAP(*next, equipment) -
                              MonsterBattlePower::MonsterFullAP(monster, equipment)
                        : 0;
        }
    }
    throw ArgumentOutOfRangeException("type");
}

bool MonsterSystem::CheckSameOccupationMonster(int monsterId, int occupationId, int rarityId) const {
    const auto& monsters = User().UserMonsters;
    // The monster that prompts the question is counted as well, hence more than 1 and not more
    // than 0.
    return std::count_if(monsters.begin(), monsters.end(), [&](const auto& entry) {
               const UserMonsterDataModel& m = *entry.second;
               return m.MonsterId == monsterId && m.OccupationId == occupationId && m.RarityId == rarityId;
           }) > 1;
}

// ---------------------------------------------------------------- history

void MonsterSystem::AddMonsterHistory(int monsterId, int occupationId, int rarityId) {
    // The rarity is part of the key but not of the icon, so one monster and occupation owned at
    // two rarities makes two entries with the same icon.
    User().UserMonsterHistory.Add({monsterId, occupationId, rarityId},
                                  MonsterIconKey(monsterId, occupationId));
}

Task<bool> MonsterSystem::SendGetUesrMonsterHistoryPacket(Done callback, bool isLoading) {
    auto apply = [this](const ZVRR_MonsterHistory& answer) {
        // The server's order is monster, rarity, occupation, whereas AddMonsterHistory takes the
        // occupation second. Entries already in the record stay.
        for (const auto& [monsterId, rarityId, occupationId] : answer._DataList)
            AddMonsterHistory(monsterId, occupationId, rarityId);
    };
    return m_MonsterPacket.SendGetUesrMonsterHistoryPacket(
        Receive<ZVRR_MonsterHistory>(apply, std::move(callback),
                                     PacketError(Purpose::GET_UESR_MONSTERHISTORY)),
        isLoading);
}

std::vector<std::string> MonsterSystem::MonsterHistorys() const {
    // An icon can appear more than once; callers that need each one once must sort that out.
    std::vector<std::string> icons;
    for (const auto& [form, icon] : User().UserMonsterHistory) icons.push_back(icon);
    return icons;
}
