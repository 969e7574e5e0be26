/*
 * Turns what the client holds of its player into plain text, so that the state before and after a
 * new login can be compared. A table lists the kinds of things; each has a function that writes
 * its things down by name and, where a login doesn't bring them, one that asks the server for
 * them. TakeStock runs the first sort over the client's systems, AskForPages the second for kinds
 * that were held, and Difference compares two stocks name by name. A kind that writes nothing
 * counts as not held, so the listing functions stay silent about data that is missing or out of
 * date.
 */
#include "tests/play/Holdings.h"

#include "data/state/UserData.h"
#include "economy/ItemSystem.h"
#include "economy/gacha/CachaponSystem.h"
#include "economy/shop/ShopSystem.h"
#include "engine/core/Format.h"
#include "home/TaskSystem.h"
#include "modes/altar/AltarSystem.h"
#include "modes/arena/ArenaSystem.h"
#include "modes/crusade/CursadeSystem.h"
#include "modes/daily/DailyChallengeSystem.h"
#include "modes/dispatch/SendSystem.h"
#include "modes/events/NewActivitySystem.h"
#include "modes/material/ActionSystem.h"
#include "modes/tower/TowerSystem.h"
#include "monsters/MonsterSystem.h"
#include "shell/RedDotSystem.h"
#include "social/friends/SocialSystem.h"
#include "social/guild/GuildSystem.h"
#include "social/mail/MailSystem.h"
#include "social/ranking/GrailSystem.h"

namespace {

// Writes down things of one kind, each by what tells it from the others.
class Stock {
public:
    explicit Stock(std::map<std::string, std::string>& things) : _things(things) {}
    // Appends to what the key already has, so several calls with one key build one text: values 5
    // and "level" and then 3 give "5 level 3". The order of calls is part of the text and counts
    // in the comparison.
    template <class Key, class... Values>
    void operator()(const Key& key, const Values&... values) const {
        std::string& told = _things[Format("{0}", key)];
        ((told += Format(told.empty() ? "{0}" : " {0}", values)), ...);
    }

private:
    // A reference into the map that TakeStock fills, which must outlive this object.
    std::map<std::string, std::string>& _things;
};

// The functions are plain pointers, so the lambdas in the table can't capture anything and reach
// the systems through User() and System.
struct Kind {
    // Serves as the key in Holdings, so two kinds with one name would run into each other.
    const char* name;
    void (*list)(const Stock& stock);
    // For what is held only once its page has asked for it, or no longer since the day has turned.
    Task<bool> (*ask)() = nullptr;
};

template <class List>
std::string Joined(const List& list) {
    std::string all;
    // The set sorts and drops repeats, so 3, 1, 3 becomes "1 3 ". A list that the server sends in
    // another order is then no difference.
    for (const auto& entry : std::set(list.begin(), list.end())) all += Format("{0} ", entry);
    return all;
}
std::string Places(const UserDataModel::Team& team) {
    std::string all;
    // Copying into a sorted map makes the text independent of the team's own order: monster 7 at
    // place 1 and 9 at place 2 always give "7 at 1 9 at 2 ".
    for (const auto& [place, monster] : std::map<int, int>(team.begin(), team.end()))
        all += Format("{0} at {1} ", monster, place);
    return all;
}
std::string Wears(const UserMonsterDataModel& monster) {
    std::string all;
    // Follows the order in which the monster holds its pieces, and writes the pieces without their
    // places.
    for (const auto& [place, piece] : monster.EquipItems) all += Format("{0} ", piece);
    return all;
}
void ListGoods(const Stock& stock, std::initializer_list<const ShopSystem::Goods*> lists) {
    // A good that stands in more than one of the lists gets the texts of all of them under its one
    // number.
    for (auto list : lists)
        for (const auto& good : *list)
            stock(good->_CommodityId, "bought", good->_BuyCount, "of", good->_MaxBuy, "price", good->_Price,
                  good->_DiscountPrice);
}

// The order here is the order of the requests in AskForPages and of the lines in Difference.
const Kind kKinds[] = {
    // ---- the player
    {"player",
     [](const Stock& stock) {
         const UserDataModel& user = User();
         stock("looks", user.UserName, user.HeadMarkId, user.HeadFrameId, user.UserIntroduction);
         stock("money", user.OwnMoney.Get(), user.OwnDiamond.Get(), user.OwnRedDiamond.Get(),
               user.OrvoCoin.Get(), user.FriendPoint);
         stock("stage", user.GameStage(), "night", user.HellGameStage, "tower", user.LayerId);
         stock("hard stages", Joined(user.GameStage_Hard));
         stock("room", user.MonsterBagSize);
         stock("recruits", user.CachaponNum, "free", user._FreeCachaponCount1, user._FreeCachaponCount2,
               user._FreeCachaponCount3);
         stock("errands", user.MaxSendRoleNum);
         stock("dares", user.DareDailyPersonalUse, user.DareDailyMultiUse, user.DareDailyPersonalRefresh,
               user.DareDailyMultiRefresh);
         stock("gift", user.CrystalADPoint, user.LastCrystalADTime);
         // Cut to whole seconds, so that a fraction lost on the way doesn't count as a difference.
         stock("chest since", user.OfflineRewardTime().Ticks() / TimeSpan::kSecond);
         stock("guild", user.GuildSequenceId);
     }},
    {"login gift",
     [](const Stock& stock) {
         // Days that aren't taken write nothing. Difference then shows them as "nothing" against
         // "taken".
         for (int day = 1; day <= 31; ++day)
             if (User().CheckIsGetDailyReward(day)) stock(day, "taken");
     }},
    {"draws without the best of pool",
     [](const Stock& stock) {
         // A pool with 0 draws is left out, so it equals a pool that isn't in the map at all.
         for (const auto& [pool, draws] : User().DiamondPoolUR_Gets)
             if (draws) stock(pool, draws);
     }},

    // ---- what it owns
    {"item",
     [](const Stock& stock) {
         // Unlike the draws above, a quantity of 0 is written down and so differs from an item
         // that is missing.
         for (const auto& [id, item] : User().UserItem) stock(id, item->Quantity);
     }},
    {"pass",
     [](const Stock& stock) {
         for (const auto& pass : System<ItemSystem>()->GetCycList()) stock(pass._ItemId, pass._RemoveTime);
     }},
    {"equipment",
     [](const Stock& stock) {
         for (const auto& [id, piece] : User().UserMonsterEquips)
             stock(id, piece->EquipID(), "level", piece->Level, "on", piece->EquipMonsterSeqID);
     }},
    {"monster",
     [](const Stock& stock) {
         // The key is the number of the single monster, not its MonsterId, since a player may own
         // several of one sort.
         for (const auto& [id, monster] : User().UserMonsters)
             stock(id, monster->MonsterId, monster->RarityId, monster->OccupationId, "level", monster->Level,
                   "star", monster->Star, "steps", monster->Strengthens().StrengthenCount(), "favour",
                   monster->FavorabilityLevel, monster->FavorabilityExp, "size", monster->SizeScale(),
                   monster->MyFavourite ? "locked" : "free", "wears", Wears(*monster));
     }},
    {"skills of monster",
     [](const Stock& stock) {
         for (const auto& [id, monster] : User().UserMonsters)
             for (const auto& [skill, own] : monster->Skills())
                 stock(id, skill, "level", own.SkillLevel(), own.IsSelect ? "chosen," : ",");
     }},
    {"engagements of monster",
     [](const Stock& stock) {
         for (const auto& [id, monster] : User().UserMonsters) {
             stock(id, "errand", int(monster->SendType), "arena", monster->IsArenaDefBattle, "tower",
                   monster->IsMagicTowerBattle, "altars");
             // The unary star binds tighter than .*, so this reads the marked member of the
             // monster pointed to. The marks follow the word "altars" written just before, and the
             // teams follow them.
             for (auto mark : UserMonsterDataModel::AltarMarks) stock(id, *monster.*mark);
             // Two values for each team from 1 to 5, the usual stages first and the nights second.
             for (int team = 1; team <= 5; ++team)
                 stock(id, "team", monster->CheakMonsterBattle(team), monster->CheakHellMonsterBattle(team));
         }
     }},
    {"team",
     [](const Stock& stock) {
         const UserDataModel& user = User();
         // One index serves three lists, so the teams of the nights and of the altars must be at
         // least as many as the usual ones. The names count from 1, as the team numbers above do.
         // A team without monsters keeps its entry, with an empty text.
         for (size_t i = 0; i < user.UserMosterTeams.size(); ++i) {
             stock(i + 1, Places(user.UserMosterTeams[i]));
             stock(Format("{0} of the nights", i + 1), Places(user.UserHellMonsterTeams[i]));
             stock(Format("{0} of the altars", i + 1), Places(user.UserAltarMonsterTeams[i]));
         }
         stock("of the arena", Places(user.UserArenaAtkMonsterTeam));
         stock("of the arena's defence", Places(user.UserArenaDefMonsterTeam));
         stock("of the tower", Places(user.UserMagicTowerMonsterTeam));
     }},

    // ---- what it is asked to do, and what waits
    {"task",
     [](const Stock& stock) {
         for (int type = 1; type <= 5; ++type)
             for (const auto& task : System<TaskSystem>()->TasksOf(EnumTaskType(type)))
                 stock(task->TaskId, task->ConditionProgress, "status", int(task->Taskstatus));
     }},
    {"grail",
     [](const Stock& stock) {
         stock("share", System<GrailSystem>()->PersonalCount());
         stock("claimed", Joined(System<GrailSystem>()->RewardHistory()));
     }},
    {"dot",
     [](const Stock& stock) {
         using enum Enum_RedDotType;
         // Only dots that shine are written; Max is the bound and no dot itself.
         for (int dot = 0; dot < int(Max); ++dot) {
             // The collection book lights its own whenever it opens.
             bool inBook = dot >= int(Set_MF_Career1_UR) && dot <= int(Set_MF_Career5_N);
             if (!inBook && System<RedDotSystem>()->GetRedDot(Enum_RedDotType(dot))) stock(dot, "shines");
         }
     }},
    {"mail",
     [](const Stock& stock) {
         for (const auto& [id, mail] : System<MailSystem>()->UserMails())
             stock(id, mail.MailTitle, "status", mail.MailStatus);
     },
     [] { return System<MailSystem>()->SendMailGetListPacket({}); }},
    {"book",
     [](const Stock& stock) {
         auto book = System<MonsterSystem>();
         // Rewards not yet claimed are left out. With none claimed the kind is empty, and the book
         // is neither asked for nor compared.
         for (const auto& [monster, occupation, rarity, status] : book->BookOccupationRewards)
             if (status == MonsterSystem::RewardClaimed)
                 stock(Format("{0} {1} {2}", monster, occupation, rarity), "claimed");
         for (const auto& [group, status] : book->BookGroupRewards)
             if (status == MonsterSystem::RewardClaimed) stock(Format("group {0}", group), "claimed");
     },
     [] { return System<MonsterSystem>()->SendGetBookRewardList({}, false); }},

    // ---- the modes
    {"material stage",
     [](const Stock& stock) {
         for (auto page : {Enum_ActionPageType::DailyPage, Enum_ActionPageType::ChallegePage,
                           Enum_ActionPageType::SpecialPage})
             for (const auto& stage : System<ActionSystem>()->GetCurPageDataList(page))
                 stock(stage->ActionID, "left", stage->CanChallegeTimes, "refills", stage->CBuseTimes,
                       stage->CanClearance ? "won" : "");
     }},
    {"crusade",
     [](const Stock& stock) {
         auto crusade = System<CursadeSystem>();
         // The flag says that the lists have to be fetched again, so what they still hold isn't
         // taken for the player's present state.
         if (crusade->bReGetStageList) return;
         for (auto list : {&crusade->DailyCursadeList_Single, &crusade->DailyCursadeList_Friend})
             for (const auto& stage : *list) stock(stage.Stage_ID, stage.IsClearToday ? "won" : "open");
     },
     [] { return System<CursadeSystem>()->GetCursadeStageList(false); }},
    {"challenge",
     [](const Stock& stock) {
         auto challenge = System<DailyChallengeSystem>();
         // Until it is ready the challenge writes nothing and counts as not held.
         if (challenge->Ready())
             stock(challenge->DailyChallengeStageId(), int(challenge->DailyChallengeStageStatus()));
     },
     [] { return System<DailyChallengeSystem>()->SendArenaGetDataAsync({}); }},
    {"errand",
     [](const Stock& stock) {
         for (const auto& [id, errand] : System<SendSystem>()->Errands())
             stock(id, Joined(errand->SequenceIds()), "friend", errand->FriendId, "back",
                   errand->FinishTime.Ticks());
     }},
    {"arena",
     [](const Stock& stock) {
         auto arena = System<ArenaSystem>();
         // Both are dereferenced below, and both are there only after the arena's data has come.
         if (!arena->UserArenaRankData || !arena->TodayBattle) return;
         const auto& me = *arena->UserArenaRankData;
         stock("today", "chances", *arena->TodayBattle, "refreshes", arena->TodayRefresh);
         stock("player", "points", me.m_Fraction, "rank", int(me.m_Rank));
         stock("shield", arena->ProtectEnd.Ticks());
     },
     [] { return System<ArenaSystem>()->SendArenaGetDataAsync(); }},
    {"altar",
     [](const Stock& stock) {
         for (const auto& [altar, set] : System<AltarSystem>()->StageDataSets())
             for (const auto& stage : set.StageDatas)
                 stock(Format("{0} stage {1}", int(altar), stage._StageOrder), stage._AltarId, stage._Status);
     },
     [] { return System<AltarSystem>()->UpdateChallengeStatusAsync(); }},
    {"soul stone",
     [](const Stock& stock) {
         for (auto altar : AltarSystem::kAltars)
             if (int level = System<AltarSystem>()->StoneLevel(altar)) stock(int(altar), level);
     },
     [] { return System<AltarSystem>()->UpdateSoulStoneDatas(false); }},
    {"tower",
     [](const Stock& stock) {
         if (int floor = System<TowerSystem>()->MaxLayer()) stock("floor", floor);
     },
     [] { return System<TowerSystem>()->GetTowerMaxLayerAsync(); }},
    {"tower chests",
     [](const Stock& stock) {
         const auto& opened = System<TowerSystem>()->AlreadyGetLayer();
         // Without this test an empty history would still make an entry, and the kind would pass
         // for held.
         if (!opened.empty()) stock("opened", Joined(opened));
     },
     [] { return System<TowerSystem>()->GetTowerReachRewardHistoryAsync(); }},
    {"dice board",
     [](const Stock& stock) {
         auto board = System<NewActivitySystem>();
         // A count of 0 can't be told from a board that was never loaded, so neither is written.
         if (!board->AllRichManCount) return;
         stock("player", "at", board->AllRichManCount, "dice", board->RichManDailyQuantity);
         stock("chests", Joined(board->CycRewardHistory));
     },
     [] { return System<NewActivitySystem>()->GetRichManExploreList(false, {}); }},

    // ---- others; what they have done since isn't told
    {"friend",
     [](const Stock& stock) {
         for (const auto& other : System<SocialSystem>()->MyFriendList)
             stock(other->UserId, other->Name, other->RecommendStatus == 1 ? "has a gift" : "",
                   other->RecommendedStatus == 2 ? "has given one" : "");
     }},
    {"friends",
     [](const Stock& stock) {
         auto social = System<SocialSystem>();
         stock("gifts", social->DailySendGiftCount, social->DailyGetGiftCount);
         // How they have grown since is asked for when their page opens.
         for (const auto& monster : social->MonsterSequences) stock("borrow", monster.Sequence);
         // Rewards that are merely within reach are left out; claimed ones must still be claimed
         // after the login.
         for (const auto& reward : social->StagePointRewardList)
             if (reward.RewardState == StagePointRewardData::Claimed)
                 stock(Format("reward {0}", reward.StagePoint), "claimed");
     }},
    {"guild",
     [](const Stock& stock) {
         auto guild = System<GuildSystem>()->TryGetSelfGuildData();
         // A player without a guild, or one the guild doesn't list, leaves the kind empty, and the
         // guild isn't asked for.
         const GuildMemberDataModel* me = guild ? guild->Member(User().Id) : nullptr;
         if (!me) return;
         stock("itself", guild->Name, guild->RoleTalk, guild->Introduce, guild->HeadIconId, "level",
               guild->Level, "exp", guild->Exp, "opens", int(guild->JoinType), guild->ClaimStage, "giants",
               guild->ClearedGuildStageIds.size());
         stock("player", int(me->RoleType), me->WeekActiveValue, me->TotalActiveValue, "fights",
               User().CanChallengeTimes());
     },
     [] { return System<GuildSystem>()->GetGuildDetailAsync(); }},

    // ---- what it may buy, and draw
    {"good",
     [](const Stock& stock) {
         auto shop = System<ShopSystem>();
         ListGoods(stock, {&shop->NewTWD_shopList, &shop->DiamondBall_shopList, &shop->RedDiamond_shopList,
                           &shop->StageSpec_shopList, &shop->Activity_shopList});
     }},
    {"game's good",
     [](const Stock& stock) {
         auto shop = System<ShopSystem>();
         ListGoods(stock, {&shop->TWD_shopList, &shop->SoulGold_shopList, &shop->Baoyu_shopList,
                           &shop->FriendPT_shopList, &shop->OrvoCoin_shopList, &shop->MonsterCoin_shopList,
                           &shop->Grail_shopList, &shop->Guild_shopList, &shop->EquipCoupon_shopList});
     },
     [] { return System<ShopSystem>()->GetCommodityList(EnumStoreType::GameShop, false); }},
    {"chance",
     [](const Stock& stock) {
         auto pools = System<CachaponSystem>();
         // Old rates would differ from fresh ones for good reason, so they count as not held.
         if (pools->RatesAreOld()) return;
         // The name joins pool, monster and rarity, because a pool has many monsters and a monster
         // can be in many pools.
         for (const auto& rate : pools->datalist)
             stock(Format("{0} {1} {2}", rate._CachaponId, rate._MonsterId, rate._RarityId),
                   rate._ClientChanceValue, rate._ThisWeekChanceBouns, rate._CloseTime);
     },
     [] { return System<CachaponSystem>()->GetAllPoolRateList(false); }},
};

}  // namespace

Holdings TakeStock() {
    Holdings all;
    // Indexing by name makes an entry for each kind, even one that writes nothing. AskForPages and
    // Difference rely on this when they call at(), which throws for a name that is missing.
    for (const Kind& kind : kKinds) kind.list(Stock(all[kind.name]));
    return all;
}

// Takes the stock by reference and reads it again after each wait, so the caller must keep it
// alive until the task is done.
Task<> AskForPages(const Holdings& held) {
    // The pages are asked one after another. The bool each gives is dropped: a page that fails to
    // load shows up as missing things in Difference.
    for (const Kind& kind : kKinds)
        if (kind.ask && !held.at(kind.name).empty()) co_await kind.ask();
}

std::string Difference(const Holdings& held, const Holdings& owned) {
    std::string told;
    for (const Kind& kind : kKinds) {
        const auto &before = held.at(kind.name), &after = owned.at(kind.name);
        // Nobody asked for such a page, so whatever the new login happens to hold of it proves
        // nothing. A kind without a question is compared even when it was empty, so things that
        // appear from nowhere are told too.
        if (kind.ask && before.empty()) continue;
        auto all = before;
        // The insert keeps values that are already there, but only the names are used from here
        // on: those of both sides, so that lost things and new ones are both found.
        all.insert(after.begin(), after.end());
        // Gives a copy, as the text and the word "nothing" have to meet in one type, a string.
        auto of = [](const auto& side, const std::string& name) {
            return side.contains(name) ? side.at(name) : "nothing";
        };
        // An item 301 of which 5 were held and that is gone afterwards gives "item 301 is 5, after
        // a new login nothing".
        for (const auto& [name, value] : all)
            if (of(before, name) != of(after, name))
                told += Format("{0} {1} is {2}, after a new login {3}\n", kind.name, name, of(before, name),
                               of(after, name));
    }
    // Empty when both stocks agree.
    return told;
}
