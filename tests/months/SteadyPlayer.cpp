/*
 * Plays the game as a diligent player would, through the same systems and requests that the
 * screens use. Visit is one sitting: it collects what is free, grows the team, fights through the
 * modes that are open, spends what came in and then grows and fights again. Team decides who
 * matters and is worked out anew whenever it is asked for; growing, making room, sending out and
 * Missing all build on it. Battles take two steps, first starting one, which sets the shared
 * battle settings, and then Battle, which fights whatever was started last.
 */
#include "tests/months/SteadyPlayer.h"

#include <thread>

#include "battle/BattleKind.h"
#include "battle/flow/LineupQuota.h"
#include "data/MonsterBattlePower.h"
#include "data/UnLockLv.h"
#include "data/tables/Dispatches.h"
#include "data/tables/Events.h"
#include "data/tables/Items.h"
#include "data/tables/Modes.h"
#include "data/tables/Recruitment.h"
#include "data/tables/Stages.h"
#include "economy/ItemSystem.h"
#include "economy/gacha/CachaponSystem.h"
#include "economy/shop/Purchase.h"
#include "engine/scene/Loop.h"
#include "home/TaskSystem.h"
#include "modes/altar/AltarSystem.h"
#include "modes/arena/ArenaSystem.h"
#include "modes/crusade/CursadeSystem.h"
#include "modes/daily/DailyChallengeSystem.h"
#include "modes/dispatch/SendSystem.h"
#include "modes/events/NewActivitySystem.h"
#include "modes/material/ActionSystem.h"
#include "modes/tower/TowerSystem.h"
#include "monsters/EquipSystem.h"
#include "monsters/MonsterTeamSystem.h"
#include "monsters/detail/MonsterFeedPop.h"
#include "net/packets/ClientADPacket.h"
#include "net/packets/TaskPacket.h"
#include "shell/GameSetting.h"
#include "social/friends/SocialSystem.h"
#include "social/guild/GuildSystem.h"
#include "social/mail/MailSystem.h"
#include "social/ranking/GrailSystem.h"

// Checks `done` before the first step, so nothing is stepped if the condition already holds. Other
// threads get their turn through the yield. The limit on frames turns a wait that would never end
// into an exception.
void LetPass(const std::function<bool()>& done) {
    for (int frame = 0; !done(); ++frame) {
        if (frame == 2'000'000) throw Exception("nothing happens any more");
        Loop::Step(0);  // whatever a thread takes, two runs see the same times
        std::this_thread::yield();
    }
}

static int Owned(int item) { return System<ItemSystem>()->GetOwnItemCount(item); }
// GameStage is the stage to be fought next, so a feature bound to stage 30 opens when 30 has been
// won and GameStage is 31.
static bool Opened(int stage) { return User().GameStage() > stage; }

// Books the difference to the count seen last time. Just the net change between two calls shows:
// 50 gained and 30 spent in between count as 20 in and nothing out. Calling it more often
// therefore gives truer flows.
void SteadyPlayer::Note() {
    static const auto ids = ColumnOf(SelectRows<ItemDataModel>(), &ItemDataModel::ItemId);
    for (int id : ids) {
        int now = Owned(id), before = std::exchange(_known[id], now);
        if (now > before) _flows[id].in += now - before;
        if (now < before) _flows[id].out += before - now;
    }
}

// The order matters. Presents and finished tasks come first because recruiting and growing live on
// them. The modes follow with the grown team. Tasks are claimed again after the battles, which may
// have completed more of them, and the last four steps turn the day's income into strength for
// another go at the main line.
void SteadyPlayer::Visit() {
    Note();
    // Must come before the first battle, or one lost at the last visit would count as lost again
    // without a fight unless the team had grown enough.
    _memory.HopeAgain();
    TakePresents();
    ClaimTasks();
    Recruit();
    OpenPacks();
    Grow();
    FightOn();
    FightForMaterials();
    Crusade();
    Challenge();
    Climb();
    LightAltars();
    Compete();
    SendOut();
    HelpGuild();
    Celebrate();
    ClaimTasks();
    Shop();
    Recruit();
    OpenPacks();
    Grow();
    FightOn();
}

// ---------------------------------------------------------------- what is there for the taking

void SteadyPlayer::TakePresents() {
    auto items = System<ItemSystem>();
    Do(items->SendGetDailyLoginRewardRequest({}));
    Do(items->SendGetDailyCrystalAsync({}));
    Do(items->SendGetOffLineRewardPacket({}, 0));
    // The items of this answer are added to the player's stock here, and on success alone.
    Do(ClientADPacket().GetRewardbyViewAD([items](int error, const auto& answer) {
        if (error == 0) items->ModifyUserItems(answer->_DataList, QuantityChange::Add);
    }));
    auto mails = System<MailSystem>();
    Do(mails->SendMailGetListPacket({}));
    if (mails->MailCanRewardCount() > 0) Do(mails->SendMailGetRewardAllPacket());
    auto friends = System<SocialSystem>();
    // Loops over a list of its own, so that answering a request can change the waiting list
    // without disturbing the loop.
    for (const auto& asks : FriendList(friends->WaitCheckList))
        Do(friends->CheckPlayerInviteRequest(asks, true));
    if (friends->CheckGetGiftStatus() || friends->CheckCanSendGift()) Do(friends->GetAllFriendsGifts());
    if (friends->OffLineCount > 0) Do(friends->GetMyFReward({}));
    auto grail = System<GrailSystem>();
    // A reward is asked for when its condition is met and it isn't in the history yet, so a second
    // visit doesn't ask for it again.
    for (const auto& task : grail->GrailTasks())
        if (task->Condition.IsMet(grail->ServerCount(), grail->PersonalCount()) &&
            !std::ranges::count(grail->RewardHistory(), task->RewardId))
            Do(grail->SendGetGrailRewardAsync(task->RewardId));
    while (Owned(kRouletteTicket) > 0) Do(items->SendGetRouletteRewardPacket([items](int, const auto&) {}));
}

void SteadyPlayer::ClaimTasks() {
    auto tasks = System<TaskSystem>();
    Do(tasks->UpdateAllTaskInfo(false));
    for (auto page : {EnumTaskType::Daily, EnumTaskType::Weekly, EnumTaskType::Mainline,
                      EnumTaskType::Achievement, EnumTaskType::Active}) {
        const auto& all = tasks->TasksOf(page);
        // Pages without a completed task are passed over, which saves a request that could bring
        // nothing.
        if (std::ranges::none_of(all, [](auto& t) { return t->Taskstatus == EnumTaskStatus::Complete; }))
            continue;
        Do(TaskPacket().GetPageAllReward(int(page), [](int error, const auto& answer) {
            if (error == 0) System<ItemSystem>()->ReceiveRewards(answer->Rewards());
        }));
    }
}

// Spends in order of worth: free draws, whistles, the featured pool in tens and at last spare
// gold. The loops end when `draw` returns false, which it does both when the price can't be paid
// and when the request fails; without the second case a refused draw would be repeated forever.
void SteadyPlayer::Recruit() {
    constexpr int kFreePool = 1001, kForGold = 2001, kFeatured = 3001, kTen = 10;
    auto recruitment = System<CachaponSystem>();
    auto draw = [&](int pool, int quantity) {
        // Room is made before each draw and not once for all, since the loops below can bring in
        // far more than one bag holds.
        MakeRoom();
        int cost = recruitment->Pool(pool).ItemQuantity * quantity;
        // A pool without an item to pay with is free, so the stock isn't looked at.
        if (recruitment->Pool(pool).ItemId && Owned(recruitment->Pool(pool).ItemId) < cost) return false;
        int error = 0;
        Do(recruitment->Draw(pool, quantity, cost, [&](int code, const auto&) { error = code; }));
        return error == 0;
    };
    while (CachaponSystem::FreeDrawsUsed() < kFreeDraws && draw(kFreePool, 1)) {
    }
    // Tens as long as they last, then single draws: 23 whistles at one a draw go as 10, 10, 1, 1
    // and 1.
    for (auto [whistle, pool] : {std::pair(301, 4001), {302, 5001}, {303, 6001}, {306, 7001}})
        while (Owned(whistle) > 0 && draw(pool, Owned(whistle) >= kTen ? kTen : 1)) {
        }
    while (draw(kFeatured, kTen)) {
    }
    // Gold that nobody needs to grow.
    int64_t next = 0;
    // The reserve is three times the money for the next level of each team member. With a reserve
    // of 30000 and ten draws costing 10000, drawing goes on while there is more than 40000 gold.
    for (const auto& monster : Team()) next += 3 * monster->MonsterData.LevelMoney;
    while (Owned(kSoulGold) - kTen * recruitment->Pool(kForGold).ItemQuantity > next &&
           draw(kForGold, kTen)) {
    }
}

// The exchanges leave a reserve of 20 beyond the price: an offer of 10 is taken at 45 and at 35,
// and no more at 25. Item 4102 goes in turn for its offers 1, 2, 3 and 1 again, by a counter that
// is kept between visits. The loops rely on the owned count falling with each exchange.
void SteadyPlayer::OpenPacks() {
    auto items = System<ItemSystem>();
    // All packs of a kind are opened with one request.
    for (int pack = 4001; pack <= 4006; ++pack)
        if (int count = Owned(pack)) Do(items->SendGetGiftPackRewardPacket(pack, count, {}));
    // What the team has no use for.
    for (int item : {601, 709, 5101})
        for (const auto& offer : SelectItemExchange(item))
            while (Owned(item) >= offer.Quantity + 20)
                Do(items->SendGetItemExchangePacket(item, offer.SequenceId, offer.Quantity, {}));
    while (Owned(4101) >= 4) Do(items->SendGetItemExchangePacket(4101, 3, 4, {}));
    while (Owned(4102) >= 1) Do(items->SendGetItemExchangePacket(4102, 1 + _bought[4102]++ % 3, 1, {}));
}

// ---------------------------------------------------------------- growth

static constexpr int kPartnerKind = 2, kPartnerOccupation = 3, kTop = 2;

// The lasting worth of a monster, without its level, so that the choice of the team doesn't swing
// with whoever happens to be trained. Rarity 2 with three stars gives 1.3 * 1.36 = 1.77 and beats
// rarity 3 without stars at 1.7. RarityId indexes the table and must lie between 0 and 3.
static float Promise(const UserMonsterDataModel& monster) {
    constexpr float kByRarity[] = {0, 1, 1.3f, 1.7f};
    float partner = monster.MonsterData.MonsterType == kPartnerKind ? 1.1f : 1;
    return kByRarity[monster.RarityId] * (1 + 0.12f * float(monster.Star)) * partner;
}

// The most promising monsters that fill the places of each occupation, best first. Although const,
// it resets the shared battle settings, so it must not be called between starting a battle and
// Battle; the callers here ask for the team before they start one.
std::vector<SteadyPlayer::Monster> SteadyPlayer::Team() const {
    LineupQuota quota;
    BattleSetting::Forget();
    quota.InitializeCheckpoint(Content::Get<CheckpointDataAssets>("Lineup"), 0);
    auto monsters = System<MonsterSystem>()->GetUserMonsters();
    // Level decides between monsters of equal promise.
    std::ranges::stable_sort(monsters, std::greater(),
                             [](auto& m) { return std::pair(Promise(*m), m->Level); });
    std::map<int, int> places = {{1, quota.GeneralOccupationMaxQuantity()},
                                 {kTop, quota.SpecialOccupationMaxQuantity()},
                                 {kPartnerOccupation, quota.MainBattleOccupationMaxQuantity()}};
    // Counts the places down in sorted order, so the best take them: with 2 places the counter
    // goes to 1, 0 and -1, and the third is dropped. An occupation that isn't in the map starts at
    // 0 and gets nobody.
    std::erase_if(monsters, [&](auto& m) { return --places[m->MonsterData.OccupationType] < 0; });
    return monsters;
}

// Stars come before strengthening because a step can demand a number of stars. Levelling is
// repeated while it changes somebody's occupation, since that can open further levels. LeadOut
// comes last, to put the team as it is by then into its places.
void SteadyPlayer::Grow() {
    GiveStars();
    while (LevelUp()) {
    }
    Strengthen();
    Dress();
    Feed();
    LeadOut();
}

// Others of their kind help them, if they aren't needed themselves.
void SteadyPlayer::GiveStars() {
    auto monsters = System<MonsterSystem>();
    auto team = Team();
    for (const auto& monster : team) {
        auto price = SelectStarupGrade(monster->OccupationId, monster->RarityId, monster->Star);
        // Passed over if there is no price for this star, no next star, or too little gold.
        if (!price || !MonsterSystem::WithNextStar(*monster) || Owned(kSoulGold) < price->MoneyQuantity)
            continue;
        std::vector<int> ofKind, ofRarity;
        for (const auto& [id, other] : User().UserMonsters) {
            // Helpers are used up, so the team, anyone with a star of their own, those placed in a
            // battle team and those sent out are spared.
            if (std::ranges::count(team, other) || other->Star > 0 || other->RarityId != monster->RarityId ||
                other->InBattleTeam() || other->SendType == UserMonsterDataModel::IsSend)
                continue;
            // The two groups don't mix: surplus monsters of the same kind are not taken to fill
            // the places by rarity.
            bool same = other->MonsterId == monster->MonsterId;
            if (same && std::ssize(ofKind) < price->OccupationQuantity)
                ofKind.push_back(id);
            else if (!same && std::ssize(ofRarity) < price->RarityQuantity)
                ofRarity.push_back(id);
        }
        // Both groups must be complete. With a price of 2 of the kind and 3 of the rarity, four
        // helpers lead to no request.
        if (std::ssize(ofKind) < price->OccupationQuantity || std::ssize(ofRarity) < price->RarityQuantity)
            continue;
        Do(monsters->SendMonsterUpStar(monster->SequenceId, ofKind, ofRarity, [&](int error, const auto&) {
            // Gold is taken off the local stock here, and not when the request fails.
            if (error == 0)
                System<ItemSystem>()->ModifyUserItem(kSoulGold, price->MoneyQuantity, QuantityChange::Less);
        }));
    }
}

// The least grown first, as far as gold and sunbread last. Whether somebody has changed occupation and can go
// on.
bool SteadyPlayer::LevelUp() {
    // Works in two passes. The first plans on local copies of gold and bread, one level at a time,
    // without sending anything. The second sends one request for each monster that rises, with all
    // its levels at once. After that come the changes of occupation, and the result tells Grow
    // whether another round is worthwhile.
    auto monsters = System<MonsterSystem>();
    auto team = Team();
    std::map<Monster, int> level;
    for (const auto& monster : team) level[monster] = monster->Level;
    int gold = Owned(kSoulGold), bread = Owned(kMonsterExperience);
    for (std::vector<Monster> growing = team; !growing.empty();) {
        // From levels 10 and 12 the first rises to 12 alone; then they take turns, and the one
        // earlier in the team goes first when they are level.
        auto least = std::ranges::min_element(growing, {}, [&](auto& m) { return level[m]; });
        const Monster monster = *least;
        int exp = ConvertLevelExp(level[monster], monster->RarityId),
            money = ConvertLevelMoney(level[monster], monster->RarityId);
        // Whoever has reached the limit leaves the plan, so that the others can go on.
        if (level[monster] >= monster->LevelUpMax()) {
            growing.erase(least);
            continue;
        }
        // The plan ends when the lowest can't pay, even if another could. The rest is saved for
        // the one lagging behind.
        if (exp > bread || money > gold) break;
        bread -= exp, gold -= money;
        ++level[monster];
    }
    for (const auto& monster : team) {
        int target = level[monster];
        if (target == monster->Level) continue;
        // The request carries what is left afterwards and not the price: with 1000 gold and steps
        // of 100 and 120 it sends 780. The stock is read anew for each monster because the one
        // before has already spent some.
        int money = Owned(kSoulGold), exp = Owned(kMonsterExperience);
        for (int step = monster->Level; step < target; ++step) {
            money -= ConvertLevelMoney(step, monster->RarityId);
            exp -= ConvertLevelExp(step, monster->RarityId);
        }
        Do(monsters->SendMonsterLevelUpPacket(monster->SequenceId, target, money, exp, {}));
    }

    // The highest occupations have few places in a team.
    int top = int(std::ranges::count(team, kTop, [](auto& m) { return m->MonsterData.OccupationType; }));
    LineupQuota quota;
    quota.InitializeCheckpoint(Content::Get<CheckpointDataAssets>("Lineup"), 0);
    bool changed = false;
    for (const auto& monster : team) {
        if (!monster->CanTransfer()) continue;
        auto ways = SelectTransferOccupation(monster->MonsterId, monster->RarityId, monster->OccupationId);
        if (ways.empty()) continue;
        // The first way stands for all of them when asking whether the change leads to a top
        // occupation and which ribbon it takes.
        auto next =
            SelectOccupationBase(ways.front(), monster->RarityId, monster->Star, monster->SizeScale());
        // Counts those already at the top and those on their way there. With 2 places and one
        // taken, the first candidate makes it 2 and goes; the second makes it 3 and waits.
        if (next && next->Type == kTop && ++top > quota.SpecialOccupationMaxQuantity()) continue;
        // Who may choose does so, as far as there are ribbons.
        int ribbon = ways.size() > 1 && next ? next->TransferItem() : 0;
        // Without a ribbon, or with just one way, 0 is sent in place of a chosen occupation.
        bool chooses = ribbon && Owned(ribbon) > 0;
        // Spreads the monsters over the ways and yet gives the same choice in each run: number 7
        // with 3 ways takes the one at index 1.
        size_t choice = size_t(monster->SequenceId) % ways.size();
        Do(monsters->SendMonsterTransferPacket(
            monster->SequenceId, chooses ? ways[choice] : 0, [&](int error, const auto&) {
                if (error == 0 && chooses)
                    System<ItemSystem>()->ModifyUserItem(ribbon, 1, QuantityChange::Less);
            }));
        changed = true;
    }
    return changed;
}

// Gives each monster at most one step a round, those with the fewest steps first, and ends after a
// round in which nobody got one. Scarce items are spread this way, where taking one monster to its
// end would use them up.
void SteadyPlayer::Strengthen() {
    auto team = Team();
    std::ranges::stable_sort(team, {}, [](auto& m) { return m->Strengthens().StrengthenCount(); });
    for (bool more = true; more;) {
        more = false;
        for (const auto& monster : team) {
            auto next = monster->Strengthens().NextStrengthen();
            // A step that demands more stars than the monster has is left for later, when
            // GiveStars has done its part.
            if (next.empty() || next.front()->Data.Star > monster->Star) continue;
            auto step = next.front()->Data;
            if (Owned(step.ItemId) < step.Quantity) continue;
            Do(System<MonsterSystem>()->SendMonsterStrengthenPacket(monster->SequenceId, step.StrengthenId,
                                                                    step.ItemId, step.Quantity, {}));
            more = true;
        }
    }
}

// First puts on what is better, then refines what is worn, at most once for each piece in a call.
void SteadyPlayer::Dress() {
    constexpr int kSprout = 1, kRefined = 9;
    auto equipment = System<EquipSystem>();
    std::vector<EquipSystem::Piece> worn;
    for (const auto& monster : Team()) {
        if (monster->Arms() == kSprout) continue;
        bool better = std::ranges::any_of(
            equipment->GetSpecPlaceEquipList(Enum_EquipPlace::Max, -1, monster->Arms()), [&](auto& piece) {
                // The place of the piece leads to the one worn there now, or to null if the place
                // is empty. A free piece counts as better if it fills an empty place or has more
                // power; pieces worn by others don't count.
                auto* own = User().UserMonsterEquips.Find(monster->EquipItems[piece->EquipPlace()]);
                return piece->EquipMonsterSeqID == 0 && (!own || piece->Power() > (*own)->Power());
            });
        if (better)
            Do(equipment->SetMonsterAllEquipPacket(monster->SequenceId, Enum_SetEquipType::PUT_ON, {}));
        for (auto& piece : equipment->GetMonsterEquips(*monster)) worn.push_back(piece);
    }
    // The pieces of the whole team are refined together, lowest level first, so the items don't
    // all go to the first monster.
    std::ranges::stable_sort(worn, {}, [](auto& piece) { return piece->Level; });
    for (const auto& piece : worn) {
        // A copy, because the callback still needs the old row's price when the piece may already
        // have moved on to the next one.
        const auto row = *piece->EquipBaseData;
        if (row.Fluxing >= kRefined || Owned(row.FluxingItemId) < row.FluxingQuantity) continue;
        Do(equipment->UpgradeEquipPacket(piece->SequenceID, row.EquipId, row.Fluxing, [&](int, const auto&) {
            System<ItemSystem>()->ModifyUserItem(row.FluxingItemId, row.FluxingQuantity,
                                                 QuantityChange::Less);
        }));
    }
}

void SteadyPlayer::Feed() {
    if (!Opened(MonsterFeedPop::kOpensBehind)) return;
    for (const auto& monster : Team()) {
        auto row = SelectFavorabilityExp(monster->MonsterId, monster->RarityId, monster->FavorabilityLevel);
        if (!row || monster->FavorabilityLevel >= row->MaxLevel) continue;
        for (auto [treat, exp] : row->Treats(GameSetting::CurrentTime())) {
            // Rounds up to the number that completes the level: with 100 needed, 35 there and
            // treats worth 20, (65 + 19) / 20 gives 4. A treat worth nothing gives 0, which also
            // avoids dividing by zero.
            int wanted = exp > 0 ? (row->LevelExp - monster->FavorabilityExp + exp - 1) / exp : 0;
            int count = std::min(wanted, Owned(treat));
            if (count < 1) continue;
            Do(System<MonsterSystem>()->SendMonsterFavorUp(
                monster->SequenceId, treat, count, [&](int error, const auto&) {
                    if (error == 0) System<ItemSystem>()->ModifyUserItem(treat, count, QuantityChange::Less);
                }));
            // One kind of treat for each monster in a call: `row` describes the level before
            // feeding and may no longer hold.
            break;
        }
    }
}

void SteadyPlayer::LeadOut() {
    // Team numbers start at 1, the array at 0.
    auto& team = User().UserMosterTeams[size_t(User().NowTeamId - 1)];
    // The old members are released before the list is cleared, since their ids are found nowhere
    // else. Anyone left marked would still count as placed and be spared by GiveStars and
    // MakeRoom.
    for (const auto& [place, id] : team)
        if (auto* monster = User().UserMonsters.Find(id)) (*monster)->RemoveMonsterBattle(User().NowTeamId);
    team.Clear();
    int place = 0;
    for (const auto& monster : Team()) {
        // Those sent out are left out before the place is counted, so the places run on without
        // gaps.
        if (monster->SendType == UserMonsterDataModel::IsSend) continue;
        monster->AddMonsterBattle(User().NowTeamId);
        team.Set(++place, monster->SequenceId);
    }
    Do(System<MonsterTeamSystem>()->SendMonsterTeamModifyPacket({}));
}

// Those who are of no use leave: the common ones first, and none who may still give somebody a star.
void SteadyPlayer::MakeRoom() {
    // Asks for one place more than ten draws can fill.
    constexpr int kTen = 11;
    auto monsters = System<MonsterSystem>();
    if (monsters->CheckMonsterBagEnough(kTen)) return;
    auto team = Team();
    std::vector<Monster> leaving;
    // Besides the team, those placed for battle or for the arena's defence and those sent out stay
    // in any case.
    for (const auto& [id, monster] : User().UserMonsters)
        if (!std::ranges::count(team, monster) && !monster->InBattleTeam() && !monster->IsArenaDefBattle &&
            monster->SendType != UserMonsterDataModel::IsSend)
            leaving.push_back(monster);
    // Sorted by rarity first, then those who can't help, then by stars and level. As rarity leads,
    // being of help protects a monster only among others of its rarity.
    std::ranges::stable_sort(leaving, {}, [&](auto& m) {
        // Someone helps if the team has the same monster in the same rarity; other rarities are
        // mapped to 0 and don't match.
        bool helps = std::ranges::count(
            team, m->MonsterId, [&](auto& t) { return t->RarityId == m->RarityId ? t->MonsterId : 0; });
        return std::tuple(m->RarityId, helps, m->Star, m->Level);
    });
    // At most 15 leave at a time, so a crowded bag isn't emptied at one go.
    leaving.resize(std::min<size_t>(leaving.size(), 15));
    if (leaving.empty()) return;
    Farewell farewell(MonsterSystem::Free);
    std::vector<int> ids;
    for (const auto& m : leaving) {
        farewell.Add(m->Level, m->RarityId, m->Star, m->OccupationId, m->Strengthens().StrengthenCount());
        ids.push_back(m->SequenceId);
    }
    Do(monsters->SendMonsterSalePacket(ids, farewell, MonsterSystem::Free, {}));
}

// Counts for each item how many team members can't pay for their next step with it. Each is
// compared with the whole stock: three who need 40 each aren't missing anything while 50 are
// there.
std::map<int, int> SteadyPlayer::Missing() const {
    std::map<int, int> missing;
    for (const auto& monster : Team()) {
        if (monster->Level < monster->LevelUpMax()) {
            missing[kMonsterExperience] += monster->MonsterData.LevelEXP > Owned(kMonsterExperience);
            missing[kSoulGold] += monster->MonsterData.LevelMoney > Owned(kSoulGold);
        }
        auto next = monster->Strengthens().NextStrengthen();
        // A step that waits for stars isn't held up by its item and doesn't count.
        if (!next.empty() && next.front()->Data.Star <= monster->Star)
            missing[next.front()->Data.ItemId] +=
                next.front()->Data.Quantity > Owned(next.front()->Data.ItemId);
    }
    // Adding 0 has created entries for items that aren't missing. They must go, because callers
    // ask with contains().
    std::erase_if(missing, [](auto& entry) { return entry.second == 0; });
    return missing;
}

// ---------------------------------------------------------------- battles

bool SteadyPlayer::Battle(int tries) {
    const BattleKind& kind = BattleKind::Now();
    // Some kinds of battle must be admitted first. A refusal counts as not won, and nothing is
    // fought or reported.
    if (kind.admit && !Do(kind.admit())) return false;
    // Chooses from all monsters and not from Team, since the kind of battle may exclude some and
    // have other places.
    auto team = LineUp(System<MonsterSystem>()->GetUserMonsters(), int(kind.enemies().size()));
    if (team.empty()) return false;
    BattleEnd end = _memory.Fight(team, tries);
    try {
        // Defeats are reported too; the result tells about the fight and not about the report.
        Do(kind.report(end));
    } catch (const NullReferenceException&) {
        Note();  // there is no page that could show it; all that counts has been done by then
    }
    return end.Won();
}

void SteadyPlayer::FightOn() {
    constexpr int kTries = 3;
    while (User().GameStage() <= Tables().MainLineMaxStage()) {
        int stage = User().GameStage();
        GameApplication::Instance()->StartBattle(stage, BattleSetting::Main_Line);
        // A victory that doesn't move the stage on also ends the loop, which would otherwise fight
        // the same stage for ever.
        if (!Battle(kTries) || User().GameStage() == stage) break;
        // The rewards of each victory go into the team before the next, stronger or not, is tried.
        Grow();
    }
    // Fought when the main line is through, and again at later visits until it appears among the
    // hard stages done.
    if (User().GameStage() > Tables().MainLineMaxStage() &&
        !std::ranges::count(User().GameStage_Hard, kAfterTheLast)) {
        GameApplication::Instance()->StartBattle(kAfterTheLast, BattleSetting::Main_Line);
        Battle();
    }
    // The hard stage of each node that lies behind.
    for (int hard = 10; hard < User().GameStage(); hard += 10) {
        // The hard stage of node 10 is 100010. With GameStage at 35, the nodes 10, 20 and 30 are
        // gone through, and those already recorded are skipped.
        int stage = 100'000 + hard;
        if (std::ranges::count(User().GameStage_Hard, stage)) continue;
        GameApplication::Instance()->StartBattle(stage, BattleSetting::Main_Line_Hard);
        if (!Battle()) break;
    }
    while (Opened(HellUnLockLv) && User().HellGameStage <= Tables().HellMainLineMaxStage()) {
        GameApplication::Instance()->StartBattle(User().HellGameStage, BattleSetting::Hell_Main_Line);
        if (!Battle(kTries)) break;
    }
}

// Picks one stage for each material and fights it until its attempts for now are used up or a
// battle is lost.
void SteadyPlayer::FightForMaterials() {
    if (!Opened(activityUnLockLv)) return;
    auto stages = System<ActionSystem>();
    auto missing = Missing();
    // How many of the stage's reward items the team is waiting for.
    auto helps = [&](const ActionSystem::Stage& stage) {
        return std::ranges::count_if(stage->ActionRewardItems,
                                     [&](int item) { return missing.contains(item); });
    };
    std::map<int, ActionSystem::Stage> best;  // of each material: what is missed, and then the highest
    for (auto page : {Enum_ActionPageType::DailyPage, Enum_ActionPageType::ChallegePage,
                      Enum_ActionPageType::SpecialPage})
        for (const auto& stage : stages->GetCurPageDataList(page))
            if (auto& chosen = best[stage->BackPicId];
                stage->IsUnlocked() && (!chosen || helps(stage) >= helps(chosen)))
                chosen = stage;
    // An entry is null if none of the material's stages is unlocked, because looking it up above
    // already creates it.
    for (const auto& [material, stage] : best)
        while (stage && stage->CanChallegeTimes > 0) {
            GameApplication::Instance()->StartBattle(stage->StageID, BattleSetting::Material,
                                                     stage->ActionID);
            if (!Battle()) break;
        }
}

void SteadyPlayer::Crusade() {
    if (!Opened(cursadeUnLockLv)) return;
    auto crusade = System<CursadeSystem>();
    for (auto type : {Enum_CursadeType::Single, Enum_CursadeType::Friend}) {
        bool alone = type == Enum_CursadeType::Single;
        // A copy of the list, so that the battles reported inside the loop can't change what it
        // runs over.
        auto stages = alone ? crusade->DailyCursadeList_Single : crusade->DailyCursadeList_Friend;
        for (const auto& stage : stages) {
            // Worked out anew before each stage, since the battle before may have used up an
            // attempt.
            int left = alone ? User().DarePersonalMax - User().DareDailyPersonalUse
                             : User().DareMultiMax - User().DareDailyMultiUse;
            if (left < 1) break;
            if (stage.IsClearToday) continue;
            crusade->StartCursadeBattle(stage.Stage_ID, type);
            // Set after the start so that this value holds. FightMemory takes it into its key and
            // so keeps the two kinds of crusade apart.
            BattleSetting::StageType = alone ? BattleSetting::Cursade : BattleSetting::Cursade_Multi;
            if (!Battle()) break;
        }
    }
}

void SteadyPlayer::Challenge() {
    if (!Opened(dailyChallengeUnLockLv)) return;
    auto challenge = System<DailyChallengeSystem>();
    if (!challenge->Ready()) Do(challenge->SendArenaGetDataAsync({}));
    // Asked again after the request, which may have failed. A challenge already cleared isn't
    // repeated.
    if (!challenge->Ready() ||
        challenge->DailyChallengeStageStatus() == DailyChallengeSystem::StageStatus::Clearance)
        return;
    GameApplication::Instance()->StartDailyChallengeBattle(challenge->DailyChallengeStageId(),
                                                           challenge->LastDateTime());
    Battle();
}

void SteadyPlayer::Climb() {
    if (!Opened(TowerUnLockLv)) return;
    constexpr int kFloors = 200;
    auto season = SelectTowerSchedule(GameSetting::CurrentTime());
    // Goes on only while the floor has changed since the last battle, so a victory that doesn't
    // lead higher ends the climb instead of repeating it. Without a season there is nothing to
    // climb.
    for (int floor = 0; !season.empty() && User().LayerId <= kFloors && User().LayerId != floor;) {
        floor = User().LayerId;
        GameApplication::Instance()->StartMagicTowerBattle(floor, season.front().TowerId,
                                                           season.front().RewardId);
        if (!Battle()) break;
    }
}

// For each altar, fights its stages until none is available or one is lost. If a restoring item is
// there, the list is renewed and the fighting starts over. Then the stones won are spent on
// upgrades.
void SteadyPlayer::LightAltars() {
    constexpr int kClovers = 2;
    if (!Opened(AltarUnLockLv)) return;
    auto altars = System<AltarSystem>();
    Do(altars->UpdateSoulStoneDatas(false));
    for (auto door : AltarSystem::kAltars) {
        for (bool lit = true; lit;) {
            while (Do(altars->GetNextAvailableAltarStageAsync(door))) {
                altars->StartAltarBattle(door);
                if (!Battle()) break;
            }
            lit = Owned(AltarSystem::GetSoulStoneData(door).StageRestoreItemId) > 0 &&
                  Do(altars->RefreshStageList(door, {}, false));
        }
        // The row is read anew after each upgrade, because the price belongs to the level. Up to
        // two clovers go into each: five of them are used as 2, 2 and 1.
        for (auto step = SelectSoulStone(door, altars->StoneLevel(door));
             step && altars->StoneLevel(door) < AltarSystem::MaxSoulStoneLevel &&
             Owned(AltarSystem::GetSoulStoneData(door).StoneItemId) >= step->UpgradeQuantity;
             step = SelectSoulStone(door, altars->StoneLevel(door)))
            Do(altars->SendUpgradeSoulStoneAsync(door, std::min(Owned(AltarSystem::CloverItemId), kClovers),
                                                 [](int, bool) {}));
    }
}

void SteadyPlayer::Compete() {
    if (!Opened(arenaUnLockLv) || ArenaSystem::IsClosed()) return;
    auto arena = System<ArenaSystem>();
    auto& defence = User().UserArenaDefMonsterTeam;
    auto defenders = ArenaSystem::Team(ArenaSystem::DefenceTeam);
    // Empties the defence before filling it. It goes over a copy, since Replace may change the
    // very team that is being read.
    for (const auto& [place, id] : std::vector(defence.begin(), defence.end()))
        defenders.Replace(place, id, false);
    int place = 0;
    // The first six of the team who aren't sent out defend.
    for (const auto& monster : Team())
        if (place < 6 && monster->SendType != UserMonsterDataModel::IsSend)
            defenders.Replace(++place, monster->SequenceId, true);
    Do(arena->SendArenaTeamSetAsync(ArenaSystem::DefenceTeam, {}));
    Do(arena->SendArenaGetDataAsync());
    Do(arena->SendArenaGetEnemyAsync(ArenaSystem::SameOpponents));
    while (arena->TodayBattle.value_or(0) > 0 && !arena->ArenaEnemys.empty()) {
        // Remembered to see below whether the battle has used up an attempt. If the number hasn't
        // fallen, the loop ends, as it might never do so otherwise.
        int before = *arena->TodayBattle;
        auto weakest =
            std::ranges::min_element(arena->ArenaEnemys, {}, &ArenaBattleEnemyDataModel::m_DefBattlePower);
        // A copy of its own, because the list of opponents is fetched again after the battle.
        auto enemy = std::make_shared<ArenaBattleEnemyDataModel>(*weakest);
        // Virtual opponents have their team in the local tables; that of a real player has to be
        // requested before the battle can start.
        if (enemy->m_IsVirtual) {
            auto row = SelectArenaEnemy(int32_t(enemy->m_UserId), int32_t(enemy->m_Rank));
            if (!row) break;
            GameApplication::Instance()->StartArenaBattle(row->StageId, arena->UserArenaRankData, enemy);
        } else {
            Do(arena->SendArenaGetEnemyTeamAsync(*enemy, [&](int error, const auto& answer) {
                if (error == 0)
                    GameApplication::Instance()->StartArenaBattle(answer->_DataList, arena->UserArenaRankData,
                                                                  enemy, answer->_StoneList);
            }));
        }
        Battle();
        Do(arena->SendArenaGetDataAsync());
        Do(arena->SendArenaGetEnemyAsync(ArenaSystem::AfterBattle));
        if (arena->TodayBattle.value_or(0) >= before) break;
    }
}

void SteadyPlayer::SendOut() {
    if (!Opened(DispatchUnLockLv)) return;
    auto errands = System<SendSystem>();
    Do(errands->SendGetListAsync());
    // Finished errands are collected first, which lets those monsters be chosen again below.
    for (const auto& errand : Do(errands->GetAllDispatchDataAsync()))
        if (errand->CurrentState() == DispatchDataModel::State::Finished)
            Do(errands->SendGetRewardAsync({errand->SendId}, {}));
    auto rows = SelectAllSendProbability();
    auto team = Team();
    // From the last errand in the table to the first, until as many monsters are out as may be.
    for (auto row = rows.rbegin(); row != rows.rend() && errands->MonstersOut() < User().MaxSendRoleNum;
         ++row) {
        // Leaves out errands whose stage hasn't been reached and those already taken on.
        if (row->GameStage > User().GameStage() || errands->Find(row->SendId)) continue;
        Monster goes;
        // The highest level among those with the right arms whom the team doesn't need. Unlike
        // elsewhere, being free is asked for exactly: any state but NoSend rules a monster out.
        for (const auto& [id, monster] : User().UserMonsters)
            if (SendSystem::MayGo(*monster) && monster->SendType == UserMonsterDataModel::NoSend &&
                monster->Arms() == row->Arms1 && !std::ranges::count(team, monster) &&
                (!goes || monster->Level > goes->Level))
                goes = monster;
        if (!goes) continue;
        Do(errands->SendSetAsync({{row->SendId, goes->SequenceId}}, {}));
        // Assigning and starting are separate requests; if the price can't be paid, the errand
        // stays assigned and isn't started.
        if (errands->StartPrice({row->SendId}).Affordable()) Do(errands->SendStarAsync({row->SendId}, {}));
    }
}

void SteadyPlayer::HelpGuild() {
    if (!Opened(GuildUnLockLv)) return;
    auto guilds = System<GuildSystem>();
    Do(guilds->GetGuildListAsync());
    // Joins the first guild that is open to all and whose demanded stage has been reached. If
    // joining doesn't lead to membership, the next one is tried; a member looks no further.
    if (User().GuildSequenceId == 0)
        for (const auto& [id, guild] : guilds->AllGuildDataByGuildId)
            if (guild->JoinType == GuildJoinType::Free && guild->ClaimStage <= User().GameStage() &&
                Do(guilds->JoinGuildAsync(id)) && User().GuildSequenceId != 0)
                break;
}

// The dice board, the lottery and the festival's shop.
void SteadyPlayer::Celebrate() {
    constexpr int kTokens = 710, kTenDraws = 100;
    auto events = System<NewActivitySystem>();
    events->UpdateActivityData();
    for (const auto& event : events->activities) {
        if (event.Id == kDiceBoardEvent && NewActivitySystem::IsRunning(event)) {
            auto isles = SelectRichManMapAllNode(event.RichManActivityId);
            Do(events->GetRichManExploreList(false, {}));
            // Rolls as long as there are daily throws or dice items.
            while (events->RichManDailyQuantity > 0 || Owned(1004) > 0) {
                int error = 0;
                Do(events->SendRichManDicePlay([&](int code, const auto&) { error = code; }));
                auto place = RichManPlaceAt(events->AllRichManCount, int(isles.size()));
                // Nodes count from 1. On an isle with a battle, an error from the dice doesn't end
                // the loop: the battle is fought and the dice are thrown again. Elsewhere an error
                // ends it.
                if (int stage = isles.at(size_t(place.node - 1)).StageId) {
                    GameApplication::Instance()->StartRichManBattle(stage, place.node);
                    Battle();
                } else if (error) {
                    break;
                }
                // Claims the laps already completed, up to the seventh, that aren't in the
                // history: on lap 4 these are 1, 2 and 3.
                for (int lap = 1; lap < place.lap; ++lap)
                    if (!std::ranges::count(events->CycRewardHistory, lap) && lap <= 7)
                        Do(events->GetRichManCycReward(lap, {}));
            }
        }
        // Draws cost 100 tokens at a time, so 250 allow two and leave 50. The tokens are taken off
        // here after a success; on an error they wouldn't fall, so the loop has to be left.
        while (NewActivitySystem::IsPayingOut(event) && Owned(kTokens) >= kTenDraws) {
            int error = 0;
            Do(events->GetActivityDrawReward(event.Id, NewActivitySystem::MultiDraw,
                                             [&](int code, const auto&) { error = code; }));
            if (error) break;
            System<ItemSystem>()->ModifyUserItem(kTokens, kTenDraws, QuantityChange::Less);
        }
    }
}

// ---------------------------------------------------------------- shops

// Each currency buys one good after the other. Gold, sunbread and dew gems have better uses.
void SteadyPlayer::Shop() {
    auto shop = System<ShopSystem>();
    Do(shop->GetCommodityList(EnumStoreType::GameShop, false));
    for (const auto* goods : {&shop->Baoyu_shopList, &shop->TWD_shopList, &shop->FriendPT_shopList,
                              &shop->OrvoCoin_shopList, &shop->MonsterCoin_shopList, &shop->Grail_shopList,
                              &shop->Guild_shopList, &shop->EquipCoupon_shopList}) {
        // Grouped by currency so that each can be spent on its own, whatever the others can still
        // afford.
        std::map<int, std::vector<Good>> offers;  // by what pays for them
        for (const auto& good : *goods) offers[PayingItemOf(*good)].push_back(good);
        // Sunbread is kept back while somebody in the team lacks it for the next level.
        if (Missing().contains(kMonsterExperience)) offers.erase(kMonsterExperience);
        // An altar's stones pay for nothing here until that altar has reached its highest level.
        for (auto door : AltarSystem::kAltars)
            if (System<AltarSystem>()->StoneLevel(door) < AltarSystem::MaxSoulStoneLevel)
                offers.erase(AltarSystem::GetSoulStoneData(door).StoneItemId);
        for (auto& [item, all] : offers)
            for (bool bought = true; bought;) {
                // Sold out goods leave the round; a _MaxBuy of 0 sets no limit.
                std::erase_if(
                    all, [](auto& good) { return good->_MaxBuy > 0 && good->_BuyCount >= good->_MaxBuy; });
                if (all.empty()) break;
                // The number of purchases so far picks the good: with three on offer, purchases 0,
                // 1, 2 and 3 take the goods at 0, 1, 2 and 0. The count is kept, so the next visit
                // goes on where this one ended.
                auto good = all[size_t(_bought[item]) % all.size()];
                // If the good whose turn it is costs too much, this currency is done for now, even
                // if a cheaper one is there. It is saved up for that good.
                bought = Owned(item) >= PriceOf(*good) && Do(Purchase(good));
                _bought[item] += bought;
            }
    }
}
