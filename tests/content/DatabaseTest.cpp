// Walks the whole sample game: whatever one table names in another, in the texts or among the content is
// there.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <regex>

#include "data/MonsterBattlePower.h"
#include "data/tables/Events.h"
#include "data/tables/GameTables.h"
#include "data/tables/Guilds.h"
#include "data/tables/Items.h"
#include "data/tables/Modes.h"
#include "data/tables/Shop.h"
#include "data/tables/Stages.h"
#include "data/tables/Tasks.h"
#include "data/tables/Texts.h"
#include "engine/audio/AudioClip.h"
#include "engine/content/FolderCatalog.h"
#include "engine/content/ReadFile.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "engine/ui/Sprite.h"
#include "framework/data/Table.h"
#include "tests/Sources.h"
#include "tools/tables/Database.h"

using namespace Zavel::Data;

namespace {

// Serves the sample tables in two ways from one database: as raw SQL through Values, and as typed
// rows through the Select functions that GameTables runs on Sql().
class SampleGame : public testing::Test, public GameTables {
protected:
    // Runs once for the whole suite, because building the tables is needed by each test but
    // changed by none. The tests share this database, so a test that wrote to it would alter what
    // the following ones see. The path is relative, so the tests have to start in the folder that
    // holds "content".
    static void SetUpTestSuite() {
        sql = std::make_unique<ZVSqlite>(":memory:");
        // A ":memory:" database lives inside its connection, so the same open connection must be
        // filled and then queried.
        sql->Open();
        MakeDatabase("content/tables", *sql);
    }
    // Closing the connection also drops the database; doing it here keeps that out of the
    // destruction of statics at program end.
    static void TearDownTestSuite() { sql.reset(); }
    ZVSqlite& Sql() override { return *sql; }

    // The first column of a statement, without empty places.
    static std::vector<std::string> Values(const std::string& select) {
        // The column is looked up by the name "v", so a select must call it that; in a UNION the
        // first part names it. Empty values and "0" are left out because tables use them for
        // "nothing", which spares the reference checks a condition of their own. A select that
        // hunts for faulty rows must therefore not report them by a value that can be 0.
        std::vector<std::string> values;
        sql->ExecuteReader(select, [&](const ZVSqlite::DataReader& row) {
            std::string value = ZVSqlite::GetString(row, "v", "");
            if (!value.empty() && value != "0") values.push_back(value);
        });
        return values;
    }

    // Static because SetUpTestSuite runs before any fixture object exists.
    inline static std::unique_ptr<ZVSqlite> sql;
};

// Every occupation, grown up as far as it can be, in the finest clothes of its class.
std::vector<std::pair<std::shared_ptr<UserMonsterDataModel>, MonsterEquipment>> StrongestMonsters() {
    // Rows are grouped under class and rank together, so one lookup yields a full set of clothes
    // for an occupation.
    std::map<std::pair<int, int>, std::vector<MonsterEquipDataModel>> clothes;  // by class and rank
    // The highest rank among all classes, not per class. A class that has no piece of that rank
    // goes undressed, since the lookup further down then creates an empty list.
    int finest = 0;
    for (const auto& piece : SelectEquipMent()) {
        // Skips a piece that has a further step, which leaves the last one: with steps 1 to 10,
        // step 9 finds 10 and is passed over, while 10 finds nothing and is kept. A gap in the
        // steps would let an earlier one through as well.
        if (SelectEquipMent(piece.EquipId, piece.Fluxing + 1)) continue;
        clothes[{piece.Arms, piece.EquipRank}].push_back(piece);
        finest = std::max(finest, piece.EquipRank);
    }
    std::map<int, OccupationBaseDataModel> occupations;
    for (const auto& [key, row] : SelectOccupationBaseAll())
        if (row.SizeScale == 1) occupations[row.Id] = row;  // the last has the highest rarity and star
    std::vector<std::pair<std::shared_ptr<UserMonsterDataModel>, MonsterEquipment>> strongest;
    for (const auto& [id, row] : occupations) {
        // Equipment and strength depend on the occupation here, so the first monster of the table
        // serves as the body for all of them. Rarity, level, star and size come from the chosen
        // row, because stats are looked up by that combination.
        auto monster =
            UserMonsterDataModel::Create({1, SelectAllMonsterIdMonsterBase()[0].Id, row.RarityId, id},
                                         row.MaxLevel, row.Star, row.SizeScale);
        // Takes the full number of strengthening steps, so that the monster is as strong as its
        // occupation allows.
        monster->StrengthenAbilitys(monster->Strengthens().Count());
        strongest.emplace_back(monster, MonsterEquipment(clothes[{row.Arms, finest}]));
    }
    return strongest;
}

// "table.Column*" is every column of that beginning, "*.Column" that column of every table.
bool Fits(std::string_view pattern, std::string_view table, std::string_view column) {
    // Splits at the first dot, so a pattern needs one. A star stands for any table when it is the
    // whole table part, and for any ending when it closes the column part: "*.ItemId*" takes
    // ItemId, ItemId1 and ItemId5 in whichever table they stand.
    size_t dot = pattern.find('.');
    std::string_view wantedTable = pattern.substr(0, dot), wanted = pattern.substr(dot + 1);
    if (wantedTable != "*" && wantedTable != table) return false;
    return wanted.ends_with('*') ? column.starts_with(wanted.substr(0, wanted.size() - 1)) : column == wanted;
}

TEST_F(SampleGame, WhatTablesNameIsInOthers) {
    // These selects become the right side of a NOT IN. Skills are asked for at level 1, so a skill
    // that exists at higher levels only does not count as a valid target.
    const std::string items = "SELECT ItemId FROM item UNION SELECT EquipId FROM equipment",
                      skills = "SELECT SkillId FROM skill WHERE SkillLevel = 1",
                      texts = "SELECT Id FROM lnterfacelanguage", stages = "SELECT StageId FROM stageinfo";
    // The first that fits counts.
    struct {
        const char* column;
        // A select of the ids that may be named. Left empty, it exempts the column, and the search
        // still stops at it.
        std::string targets;
    } references[] = {
        {"item.ItemId", ""},
        {"equipment.EquipId", ""},
        {"skill.SkillId", ""},
        {"occupationbase.SkillId*", skills},
        {"*.MonsterId", "SELECT Id FROM monsterbase"},
        {"*.OccupationId", "SELECT Id FROM occupationbase"},
        {"*.NextOccupationId", "SELECT Id FROM occupationbase"},
        {"monsterbase.*Occupation", "SELECT Id FROM occupationbase"},
        {"*.SkillId", skills},
        {"*.AttackId", skills},
        {"*.NextId", skills},
        {"*.EquipSkill", skills},
        {"*.EquipIdFluxing*", ""},
        {"*.EquipId*", "SELECT EquipId FROM equipment"},
        {"*.ItemId*", items},
        {"*.RewardItem*", items},
        {"*.BonusRewardItemId*", items},
        {"*.BonusItem", items},
        {"*.GuildDonateItem*", items},
        {"*.DiscountItemId*", items},
        {"*.NeedItem", items},
        {"*.FluxingItemId", items},
        {"*.SpecialItemId", items},
        {"*.ExchangeItemId", items},
        {"*.FavorabilityItemId", items},
        {"mainactivity.ActivityItemId", items},
        {"playerhead*.ItemId", items},
        {"neighbour.HeadMarkId", "SELECT IconId FROM playerhead"},
        {"neighbour.GuildId", "SELECT Id FROM neighbourguild"},
        {"*.SearchId*", "SELECT SearchId FROM senditem"},
        {"sendprobability.DifficultStage", "SELECT StageId FROM node"},
        {"richmanmap.StageId", "SELECT StageId FROM newstageinfo"},
        {"gamestage.StageId", stages},
        {"gametrain.StageId", stages},
        {"stagereward.StageId", stages},
        {"node.StageId", stages},
        {"arenaenemy.StageId", stages},
        {"darereward.StageId", stages},
        {"materialactive.StageId", stages},
        {"hellstageenemy.StageId", "SELECT StageId FROM hellstage"},
        {"newstageenemy.StageId", "SELECT StageId FROM newstageinfo"},
        {"dailychallenge.Stage*", "SELECT StageId FROM dailychallengestage"},
        {"dailychallengeenemy.StageId", "SELECT StageId FROM dailychallengestage"},
        {"altarstage.AltarId", "SELECT AltarId FROM altarreward"},
        {"towerstage.LayerId", "SELECT LayerId FROM towerreward"},
        {"*.IslandsId", "SELECT Id FROM islands"},
        {"stageinfo.NodeId", "SELECT Id FROM node"},
        {"hellstage.NodeId", "SELECT Id FROM node"},
        {"activityshop.CommodityId", "SELECT CommodityId FROM commodity"},
        {"dynamicpromotion.CommodityId", "SELECT CommodityId FROM commodity"},
        {"kivoserver.Groupid", "SELECT Id FROM servergroup"},
        {"*.IllustratedBookArmsId", "SELECT Id FROM illustratedbookarms"},
        {"*.IllustratedBookRarityId", "SELECT Id FROM illustratedbookrarity"},
        {"burstreward.MonsterTextId", "SELECT Id FROM datalanguage"},
        {"cachapon.*TitleTextId", texts},
        {"cachapon.MainTitleTextId", texts},
        {"cachapon.MinorTitleTextId", texts},
        {"illustratedbookarms.TitleTextId", texts},
        {"mainactivity.EntranceButtonTextId", texts},
        {"mainactivity.TaskButtonTextId", texts},
        {"mainactivity.DrawButtonTextId", texts},
        {"mainactivity.ShopButtonTextId", texts},
        {"stagedialogue.DialogueTextId",
         "SELECT substr(Id, 10) FROM datalanguage WHERE Id LIKE 'DIALOGUE_%'"},
    };
    for (auto* table : TableData::All())
        for (const TableColumn& column : table->Columns) {
            // Goes through the columns as the table classes declare them, so a new table is
            // checked as soon as its columns fit a pattern here.
            auto reference = std::ranges::find_if(
                references, [&](auto& r) { return Fits(r.column, table->TableName, column.name); });
            // Two kinds of columns are passed over: those that no pattern fits, and those exempted
            // by an empty target.
            if (reference == std::end(references) || reference->targets.empty()) continue;
            std::string name(column.name), from(table->TableName);
            // Collects the distinct values that the target lacks. Joined into one string, they all
            // show up in the failure message, for instance "1203 1207", rather than just the
            // first. A reference of 0 is dropped by Values and so means "none".
            EXPECT_EQ(Join(" ", Values("SELECT DISTINCT `" + name + "` v FROM `" + from + "` WHERE `" + name +
                                       "` NOT IN (" + reference->targets + ")")),
                      "")
                << from << "." << name;
        }
}

// Rules that the code relies on and that no single row shows. Each select finds what breaks one.
// Near to the point where no harm comes through, battle power grows beyond all bounds.
TEST_F(SampleGame, ClothesDontMakeTheMonster) {
    // The finest fighters are the ones to try, as they come closest to that point. The bounds are
    // relative: one with 1000 bare must have from 1000 to 1999 when dressed.
    for (const auto& [monster, equipment] : StrongestMonsters()) {
        int64_t bare = MonsterBattlePower::MonsterFullAP(*monster, {});
        int64_t dressed = MonsterBattlePower::MonsterFullAP(*monster, equipment);
        EXPECT_GE(dressed, bare) << monster->OccupationId;
        EXPECT_LT(dressed, 2 * bare) << monster->OccupationId;
    }
}

// Several rules look one stage ahead, because the game shows the next reward: for StageId 200 they
// ask for a row 201. When stages are added, the 200 in these selects has to move along with the
// rows behind the last stage.
TEST_F(SampleGame, KeepsWhatTheCodeReliesOn) {
    // The rule on skill texts builds a LIKE pattern from the ratio. With HarmRatio 0.5 a plain
    // skill must show "50%"; purposes 201 to 400 and 404 add 1, so the text must show "150%". The
    // "!" is the escape sign that makes the first percent sign a real one. The rule on pools takes
    // chances as running totals in ten-thousandths: totals of 7000 and 9700 leave 27 percent for
    // the second rarity, which the shown shares must reach to within 0.05.
    struct {
        // A breach returns the offending ids as v, so an empty result means that the rule holds;
        // the rule's text appears when it does not. The select for endless chains follows NextId
        // from skill to skill and reports one that reaches itself. Its UNION drops pairs already
        // seen, which makes the recursion stop even when the data does contain a circle.
        const char *rule, *breach;
    } rules[] = {
        {"every player has a chest, and sees that of the next stage",
         R"(SELECT StageId v FROM stageinfo WHERE StageId <= 200 AND StageId + 1 NOT IN (SELECT StageId FROM
            offlinereward))"},
        {"and it holds more behind each stage",
         R"(SELECT n.StageId v FROM offlinereward n JOIN offlinereward o ON n.StageId = o.StageId + 1 WHERE n.StageId <=
            200 AND (n.Quantity1 <= o.Quantity1 OR n.Quantity2 <= o.Quantity2 OR n.TransferScale < o.TransferScale))"},
        {"a day's gold is worth more than the same gems in the exchange",
         R"(SELECT CommodityId v FROM commodity JOIN offlinereward ON StageId BETWEEN MAX(StageOpen, 1) AND StageClose -
            1 WHERE CurrencyType = 4 AND ItemId1 = 101 AND commodity.Quantity1 <= Price * TransferScale)"},
        {"rewards count at once, not only from the next login on",
         "SELECT ItemId v FROM item WHERE ItemType = 6"},
        {"where answers tell only counts, no monster or equipment is given",
         R"(WITH given(v) AS (SELECT RewardItem1 FROM offlinereward UNION SELECT RewardItem2 FROM offlinereward UNION
            SELECT RewardItem1 FROM materialactive UNION SELECT RewardItem2 FROM materialactive UNION SELECT RewardItem3
            FROM materialactive UNION SELECT RewardItemId1 FROM altarreward UNION SELECT RewardItemId2 FROM altarreward
            UNION SELECT RewardItemId1 FROM towerreward UNION SELECT RewardItemId2 FROM towerreward UNION SELECT ItemId1
            FROM darereward UNION SELECT ItemId2 FROM darereward UNION SELECT ItemId3 FROM darereward UNION SELECT ItemId4
            FROM darereward UNION SELECT ItemId5 FROM darereward UNION SELECT ItemId FROM adreward UNION SELECT ItemId
            FROM dailyreward) SELECT v FROM given WHERE v > 0 AND v NOT IN (SELECT ItemId FROM item WHERE ItemType <> 3))"},
        {"what the shop puts forward is cheaper then, and everything on sale has its day",
         R"(SELECT CommodityId v FROM dynamicpromotion WHERE CommodityId NOT IN (SELECT CommodityId FROM commodity WHERE
            CommodityType = 2 AND DiscountPrice BETWEEN 1 AND Price - 1) UNION SELECT CommodityId FROM commodity
            WHERE CommodityType = 2 AND CommodityId NOT IN (SELECT CommodityId FROM dynamicpromotion))"},
        {"who is featured is in the pool",
         R"(SELECT MonsterId v FROM cachaponpickup p WHERE NOT EXISTS (SELECT 1 FROM monsterprobability m WHERE
            m.CachaponId = p.CachaponId AND m.MonsterId = p.MonsterId AND m.RarityId = 3))"},
        {"every stage has a bonus, also the one behind the last",
         R"(SELECT StageId v FROM stageinfo WHERE StageId <= 200 AND StageId + 1 NOT IN (SELECT StageId FROM
            stagebonus WHERE StageType = 1))"},
        {"every stage has enemies",
         "SELECT StageId v FROM stageinfo WHERE StageId NOT IN (SELECT StageId FROM gamestage)"},
        {"the training fights those that its stages have",
         R"(SELECT StageId v FROM gametrain t WHERE TeamType = 1 AND NOT EXISTS (SELECT 1 FROM gamestage s WHERE
            s.StageId = t.StageId AND s.SetPoint = t.SetPoint AND s.MonsterId = t.MonsterId AND s.OccupationId =
            t.OccupationId AND s.RarityId = t.RarityId AND s.Level = t.Level AND s.SizeScale = t.SizeScale AND
            s.Strength = t.Strength))"},
        {"an isle on the map has five places",
         R"(SELECT IslandsId v FROM stageinfo WHERE IslandsId > 0 AND 5 <> (SELECT COUNT(*) FROM node WHERE
            node.IslandsId = stageinfo.IslandsId))"},
        {"the first five stages are fought with set teams",
         R"(SELECT StageId v FROM stageinfo WHERE StageId <= 5 AND 2 <> (SELECT COUNT(DISTINCT TeamType)
            FROM gametrain WHERE gametrain.StageId = stageinfo.StageId))"},
        {"the coupons that the tailor takes can be won, and buy something",
         R"(SELECT DISTINCT ItemId v FROM item WHERE ItemId BETWEEN 211 AND 214 AND (ItemId NOT IN (SELECT ItemId5 FROM
            darereward) OR ItemId NOT IN (SELECT SpecialItemId FROM commodity)))"},
        {"occupations have all stars",
         R"(SELECT Id v FROM occupationbase WHERE Id <> 124001 GROUP BY Id, RarityId HAVING COUNT(DISTINCT
            Star) <> 6)"},
        {"fighters strike, and reach somebody",
         R"(SELECT Id v FROM occupationbase WHERE AttackId = 0 OR AR <= 0 OR `AS` <= 0)"},
        {"a star takes somebody", R"(SELECT OccupationId v FROM starupgrade WHERE OccupationQuantity < 1)"},
        {"steps of strengthening follow one another",
         R"(SELECT StrengthenId v FROM strengthen s WHERE PreposeId > 0 AND NOT EXISTS (SELECT 1 FROM
            strengthen p WHERE p.StrengthenId = s.PreposeId AND p.OccupationId = s.OccupationId AND
            p.RarityId = s.RarityId))"},
        {"skills can be trained as far as steps and treats do",
         R"(SELECT SkillId v FROM strengthen s WHERE SkillId > 0 AND NOT EXISTS (SELECT 1 FROM skill WHERE
            skill.SkillId = s.SkillId AND skill.SkillLevel = MAX(1, s.SkillLevel)) UNION SELECT m.SkillId
            FROM favorabilityexp f JOIN monsterbase m ON m.Id = f.MonsterId WHERE NOT EXISTS (SELECT 1 FROM
            skill WHERE skill.SkillId = m.SkillId AND skill.SkillLevel = f.SkillLevel))"},
        {"skills say how much they do, at each level and in each language",
         R"(SELECT DISTINCT SkillId v FROM (SELECT *, '%' || CAST(ROUND(100 * (HarmRatio + (PurposeType BETWEEN 201 AND
            400 OR PurposeType = 404))) AS INTEGER) || '!%%' much FROM skill WHERE PurposeType NOT IN (212, 403, 501)) JOIN
            datalanguage ON Id = 'SKILL_INFO_' || SkillId || '-' || SkillLevel WHERE NOT (ZHTW LIKE much ESCAPE '!' AND EN
            LIKE much ESCAPE '!' AND JP LIKE much ESCAPE '!'))"},
        {"effects of skills end", R"(SELECT SkillId v FROM skill WHERE CloseType NOT IN (1, 2, 3))"},
        {"chains of skills end",
         R"(WITH RECURSIVE chain(first, next) AS (SELECT SkillId, NextId FROM skill UNION SELECT first,
            NextId FROM chain JOIN skill ON SkillId = next) SELECT first v FROM chain WHERE first = next)"},
        {"equipment has ten levels and two bonuses",
         R"(SELECT EquipId v FROM equipment GROUP BY EquipId HAVING COUNT(*) <> 10 OR MAX(BuffAdd1 =
            BuffAdd2))"},
        {"pools are listed in one order",
         R"(SELECT OrderBy v FROM cachapon GROUP BY OrderBy HAVING COUNT(*) > 1)"},
        {"a pool's monsters share its chance of their rarity",
         R"(SELECT CachaponId v FROM monsterprobability m JOIN cachapon c USING (CachaponId) GROUP BY CachaponId,
            RarityId HAVING ABS(SUM(CAST(m.ClientChanceValue AS REAL)) - CASE RarityId WHEN 1 THEN ChanceValue1
            WHEN 2 THEN ChanceValue2 - ChanceValue1 ELSE ChanceValue3 - ChanceValue2 END / 100.0) > 0.05)"},
        {"chances are shown as percentages",
         R"(SELECT ItemId v FROM giftpackprobability WHERE ShowChance NOT GLOB '[0-9]*%')"},
        {"packs and vouchers hold something",
         R"(SELECT ItemId v FROM item WHERE ItemType = 4 AND ItemId NOT IN (SELECT ItemId FROM
            giftpackprobability) OR ItemType = 5 AND ItemId NOT IN (SELECT ItemId FROM itemexchange))"},
        {"every level that can be reached has its price",
         R"(SELECT MaxLevel v FROM occupationbase WHERE MaxLevel - 1 NOT IN (SELECT Level FROM MonsterLevel))"},
        {"friends help from wherever they are",
         R"(SELECT StageId v FROM offlinereward WHERE StageId > 0 AND StageId NOT IN (SELECT GameStage FROM
            sendfriendIncrease))"},
        {"dispatches open on the way", R"(SELECT SendId v FROM sendprobability WHERE GameStage > 200)"},
        {"the card duel's rewards bear its id",
         R"(SELECT Id v FROM thansizeactivity WHERE ThanSizeRewardId <> Id OR ThanSizeDeckCardsId <> Id)"},
        {"neighbours' monsters have levels and steps that players could give them",
         R"(SELECT Stage v FROM neighbourteam t JOIN occupationbase o ON o.Id = t.OccupationId AND o.RarityId =
            t.RarityId AND o.Star = t.Star AND o.SizeScale = t.SizeScale WHERE Level > MaxLevel OR TransferLevel
            BETWEEN 1 AND Level - 1 OR StrengthCount > 6 * (t.Star + 1) OR Level < (SELECT MAX(TransferLevel) FROM occupationbase b WHERE b.Id IN (SELECT
            OccupationId FROM transfer WHERE NextOccupationId = o.Id)))"},
        {"some of each occasion's lines are good at any hour",
         R"(SELECT Occasion v FROM neighbourline GROUP BY Occasion HAVING MAX(ToHour - FromHour) < 23)"},
        {"frames can be won or bought",
         R"(SELECT ItemId v FROM playerheadframe WHERE GetType = 1 AND RankRange < 1 OR GetType = 2 AND ItemId NOT
            IN (SELECT ItemId1 FROM commodity))"},
        {"the book asks for no monster that nobody can have",
         R"(SELECT DISTINCT MonsterId v FROM illustratedbookoccupation b WHERE NOT EXISTS (SELECT 1 FROM item i
            WHERE i.ItemType = 3 AND i.MonsterId = b.MonsterId AND i.RarityId = b.RarityId))"},
        {"what opens a pool is sold or won",
         R"(SELECT ItemId v FROM cachapon WHERE ItemId > 0 AND ItemId NOT IN (SELECT ItemId1 FROM commodity UNION
            SELECT ItemId4 FROM arenareward))"},
        {"there are coins of every monster that takes them",
         R"(SELECT DISTINCT SpecialItemId v FROM commodity WHERE SpecialItemId IN (SELECT ItemId FROM item WHERE
            ItemType = 7) AND SpecialItemId NOT IN (SELECT ItemId4 FROM darereward))"},
        {"the code's own goods are sold everywhere",
         R"(SELECT Id v FROM kivoserver WHERE 4 <> (SELECT COUNT(*) FROM commodity WHERE ServerId =
            kivoserver.Id AND CommodityId IN (15313, 15407, 15408, 15501) AND StoreType = 1 AND CurrencyType
            = 2))"},
    };
    // Each rule is tried even if an earlier one failed, so one run lists all the broken ones.
    for (auto& r : rules) EXPECT_EQ(Join(" ", Values(r.breach)), "") << r.rule;

    // Stats are stored per occupation, rarity, star and size, so a fighter needs a row that agrees
    // in all four. Matching the occupation alone is not enough: one placed with a star that its
    // size lacks would still have no stats. A table added to this list must have these four
    // columns and MonsterId.
    for (std::string table :
         {"gamestage", "gametrain", "hellstageenemy", "newstageenemy", "towerstage", "altarstage",
          "dailychallengeenemy", "guildstage", "monstercall", "neighbourteam"})
        EXPECT_EQ(Join(" ", Values("SELECT DISTINCT MonsterId v FROM " + table +
                                   " t WHERE NOT EXISTS (SELECT 1 FROM occupationbase o WHERE o.Id = "
                                   "t.OccupationId AND o.RarityId = t.RarityId AND o.Star = t.Star AND "
                                   "o.SizeScale = t.SizeScale)")),
                  "")
            << table << " has fighters without stats";
    // Tried for today and for a year from now, so a schedule that runs out within the year can
    // show up before players meet it. The result depends on the day the test runs.
    for (auto now : {DateTime::Now(), DateTime::Now() + TimeSpan::FromDays(365)}) {
        // Exactly one: none would leave the mode without a season, and two would mean overlapping
        // periods.
        EXPECT_EQ(SelectArenaSchedule(now).size(), 1u);
        EXPECT_EQ(SelectTowerSchedule(now).size(), 1u);
        EXPECT_EQ(SelectGuildSchedule(now).size(), 1u);
    }
    // Compares the number of rows only, not which stages they belong to.
    EXPECT_GE(SelectAllFriendStageReward().size(), 200u);
}

// What one piece of each thing costs at the least, by the item that pays for it.
std::map<int, std::map<int, double>> Prices(bool inAnyNumber) {
    // Outer key: the item paid with. Inner key: the thing bought. The value is the price of a
    // single piece, counted in the item paid with.
    std::map<int, std::map<int, double>> prices;
    for (const auto& good : SelectCommodityAll()) {
        // Zero means that no item pays for the good, so there is nothing to express its price in.
        int paying = PayingItem(EnumCurrencyType(good.CurrencyType), good.SpecialItemId);
        // With inAnyNumber, goods that have a purchase limit are left out, since they cannot carry
        // a price for arbitrarily many pieces.
        if (!paying || (inAnyNumber && good.MaxBuy > 0)) continue;
        // A discount counts when there is one. The cast comes before the division, so 100 for 30
        // pieces is 3.33 and not 3.
        double price = double(good.DiscountPrice > 0 ? good.DiscountPrice : good.Price) / good.Quantity1;
        // What is paid with costs exactly one of itself. Without this entry, pools that take the
        // currency directly, and packs that give some of it back, would have no price.
        prices[paying][paying] = 1;
        // try_emplace leaves an existing entry alone and returns it either way, so the line below
        // can lower it. With 5 pieces for 100 and then 10 for 150, the price goes from 20 to 15.
        double& least = prices[paying].try_emplace(good.ItemId1, price).first->second;
        least = std::min(least, price);
    }
    return prices;
}

// Or nobody would use the pools.
TEST_F(SampleGame, CertainMonstersCostMoreThanUncertainOnes) {
    // Uses unlimited goods only: somebody who keeps drawing soon exhausts a limited offer, and its
    // low price would distort the comparison.
    for (const auto& [paying, prices] : Prices(true)) {
        // The starting values let a currency pass that has pools of one sort only: infinity
        // exceeds any price, and a real price exceeds 0.
        double certain = INFINITY, uncertain = 0;  // for one of the highest rarity
        for (const auto& [id, pool] : SelectAllCachapon()) {
            // ChanceValue2 is the running total of the two lower rarities in ten-thousandths, so
            // the rest belongs to the highest: 9700 leaves 0.03. A total of 0 gives exactly 1,
            // which is why the comparison with 1 below can be exact.
            double chance = 1 - pool.ChanceValue2 / 10'000.0;
            // A pool whose ticket is not sold for this currency has no price in it; one without a
            // chance for the highest rarity would need a division by zero.
            auto ticket = prices.find(pool.ItemId);
            if (ticket == prices.end() || chance <= 0) continue;
            // On average 1 / chance draws are needed. A ticket at 300 and a chance of 0.03 make
            // 300 / 0.03 = 10,000 for one monster.
            double price = pool.ItemQuantity * ticket->second / chance;
            // Keeps the cheapest certain pool and the dearest uncertain one. If those two are in
            // the right order, any other pair is as well.
            chance == 1 ? certain = std::min(certain, price) : uncertain = std::max(uncertain, price);
        }
        EXPECT_GT(certain, uncertain) << "paid with item " << paying;
    }
}

TEST_F(SampleGame, NothingTurnsIntoMoreThanItCost) {
    // One way of changing things into others: quantity pieces of item go in, and the map tells
    // what comes out.
    struct Turn {
        int item, quantity;
        std::map<int, double> into;  // on average
    };
    std::vector<Turn> turns;
    // Both ends belong to the range, hence the + 1: from 1 to 500 are 500 of 10,000 numbers, a
    // chance of 0.05.
    auto chance = [](const auto& row) { return (row.ChanceEnd - row.ChanceStar + 1) / 10'000.0; };
    // One piece of item 605 goes in per spin. Amounts are added up because several places of the
    // wheel may hold the same thing.
    Turn wheel{605, 1, {}};
    for (const auto& place : SelectRouletteReward())
        wheel.into[place.ItemId] += chance(place) * place.Quantity;
    turns.push_back(wheel);
    std::map<int, Turn> packs;
    // A pack's contents are spread over several rows. The first row of an item creates its turn,
    // and further rows add to it, each weighted with its chance.
    for (const auto& row : SelectRows<GiftPackProbabilityDataModel>()) {
        Turn& pack = packs.try_emplace(row.ItemId, Turn{row.ItemId, 1, {}}).first->second;
        pack.into[row.RewardItemId] += chance(row) * row.RewardQuantity;
    }
    for (const auto& [item, pack] : packs) turns.push_back(pack);
    // Exchanges have no chance in them, so their amounts go in as they are.
    for (const auto& row : SelectRows<ItemExchangeDataModel>())
        turns.push_back({row.ItemId, row.Quantity, {{row.ExchangeItemId, row.ExchangeQuantity}}});

    // Limited goods count here, unlike in the comparison of pools, because a gain that can be made
    // just once is still a gain.
    for (const auto& [paying, prices] : Prices(false))
        for (const Turn& turn : turns) {
            // What cannot be bought with this currency cannot be a way of multiplying it.
            auto price = prices.find(turn.item);
            if (price == prices.end()) continue;
            // Adds up what comes out at its cheapest price in the same currency; things not on
            // sale for it add nothing. A pack that gives a thing worth 120 or one worth 60 at even
            // chances is worth 90, so it may cost 90 or more.
            double worth = 0;
            for (auto [item, quantity] : turn.into)
                if (auto sold = prices.find(item); sold != prices.end()) worth += quantity * sold->second;
            // Equal worth is allowed, which lets plain one-to-one exchanges pass.
            EXPECT_LE(worth, price->second * turn.quantity) << turn.item << " paid with item " << paying;
        }
}

// A task that nothing counts would never be done.
TEST_F(SampleGame, WhatTasksAskForIsCounted) {
    // Reads the enum as text, because the names of enumerators cannot be had from the compiled
    // type.
    std::string conditions = ReadFile("data/tables/Tasks.h"), server;
    conditions = conditions.substr(conditions.find("enum class EnumConditionType {"));
    // Takes each word before a comma, and a last one that has none before the closing brace. A
    // name's place in the list is then used as its number, so the enumerators must count up from 0
    // without values of their own, and a comma in a comment between them would shift the rest.
    const std::regex name("\\w+(?=,|\\n\\};)");
    std::vector<std::string> names;
    // Cuts behind the closing "};", which has to stay in the text: the pattern looks ahead to it
    // for the last name.
    conditions = conditions.substr(0, conditions.find("};") + 2);
    for (std::sregex_iterator found(conditions.begin(), conditions.end(), name), end; found != end; ++found)
        names.push_back(found->str());
    // The server's files are joined into one string, since it does not matter which of them counts
    // a condition.
    for (const auto& entry : std::filesystem::recursive_directory_iterator("server"))
        if (entry.is_regular_file()) server += ReadFile(entry.path().string());
    // Looks for the name as a whole word, so a longer name that merely contains it doesn't do. A
    // number beyond the enum makes at() throw, which fails the test too. Type 0 is not looked for,
    // as Values leaves it out.
    for (const std::string& condition :
         Values("SELECT ConditionType v FROM task UNION SELECT ConditionType FROM activetask UNION SELECT "
                "ConditionType FROM achievementtask"))
        EXPECT_TRUE(std::regex_search(server, std::regex("\\b" + names.at(std::stoul(condition)) + "\\b")))
            << names.at(std::stoul(condition));
}

TEST_F(SampleGame, TasksSayHowMuchTheyAskFor) {
    // Generic because the three lists have row types of their own; they share the fields that are
    // read here.
    auto check = [](const char* list, const auto& tasks) {
        for (const auto& [id, task] : tasks) {
            // For a stage the title names which one, and that stands in ConditionId; for other
            // tasks it names how many.
            bool stage = task.ConditionType == int(EnumConditionType::MainLineStage);
            int asked = stage ? task.ConditionId : task.ConditionQuantity;
            auto texts = SelectDataLanguage(Format("{0}_TITLE_{1}", list, id));
            // ASSERT keeps the loop below from using a missing text. It leaves this lambda alone,
            // so the other lists are still checked.
            ASSERT_TRUE(texts) << id;
            for (const std::string& title : {texts->ZHTW, texts->EN, texts->JP}) {
                std::smatch number;
                // The first run of digits counts, and a title without digits asks for 1. A title
                // must therefore name the amount before any other number and write it without
                // separators: "1,000" would be read as 1.
                bool any = std::regex_search(title, number, std::regex("\\d+"));
                EXPECT_EQ(any ? std::stoi(number.str()) : 1, asked) << title;
            }
        }
    };
    check("TASK", SelectAllTask());
    check("ACTIVETASK", SelectAllActiveTask());
    check("ACHIEVEMENTTASK", SelectAllAchievementTask());
}

// Content is found by key, made of an id from a table and a fixed ending, so a row added to a
// table may need new pictures, sounds or objects before this test passes again.
TEST_F(SampleGame, EveryThingHasItsContent) {
    FolderCatalog catalog("content");
    // The kind is part of the question: a sound under the right key does not satisfy a search for
    // a picture.
    const std::type_index picture = typeid(Sprite), sound = typeid(AudioClip),
                          object = typeid(ObjectTemplate);
    // A form is a monster in a certain occupation, written as "monster-occupation". The pairs come
    // from places that show them rather than from multiplying the tables, which would ask for
    // forms that nobody meets. UNION removes pairs that occur in several places.
    const std::string forms =
        "SELECT MonsterId || '-' || OccupationId v FROM illustratedbookoccupation UNION "
        "SELECT MonsterId || '-' || OccupationId FROM gamestage UNION "
        "SELECT MonsterId || '-' || OccupationId FROM hellstageenemy UNION "
        "SELECT Id || '-' || InitialOccupation FROM monsterbase";
    // The dispatch banner's number comes from an integer division: stages 1 to 50 give 101, 51 to
    // 100 give 102, and 200 gives 104.
    struct {
        std::string ids;
        // Empty where the column already holds the whole key. Rows that leave such a column blank
        // ask for nothing, because Values skips them.
        const char* ending;
        std::type_index kind;
    } cases[] = {
        {"SELECT ItemId v FROM item UNION SELECT EquipId FROM equipment", "_ItemIcon", picture},
        {"SELECT DISTINCT SkillId v FROM skill", "_SkillIcon", picture},
        {"SELECT DISTINCT Id v FROM occupationbase", "_OccupationIcon", picture},
        {"SELECT DISTINCT Arms v FROM occupationbase", "_ClassIcon", picture},
        {"SELECT DISTINCT QualityType v FROM strengthen", "_LimitBreakIcon", picture},
        {"SELECT DISTINCT RarityId v FROM occupationbase", "_RarityIcon", picture},
        {"SELECT DISTINCT ConditionType v FROM task UNION SELECT ConditionType FROM achievementtask",
         "_TaskConditionIcon", picture},
        {"SELECT DISTINCT DegreeType v FROM darereward", "_CrusadeDifficulty", picture},
        {"SELECT DISTINCT BackPicId v FROM materialactive", "_Material_BG", picture},
        {"SELECT DISTINCT DialogueBGId v FROM stagedialogue", "_StoryBG", picture},
        {"SELECT Id v FROM islands", "_IslandsBG", picture},
        {"SELECT IslandsId v FROM stageinfo WHERE IslandsId > 0 UNION SELECT IslandsId FROM hellstage",
         "_Islands", object},
        {"SELECT (GameStage - 1) / 50 + 101 v FROM sendprobability", "_DispatchBanner", picture},
        {"SELECT Id v FROM mainactivity", "_Activity_Banner", picture},
        {"SELECT Id v FROM mainactivity", "_Activity_MainVisual", picture},
        {"SELECT Id v FROM richmanactivity", "_RichManActivity_BG", picture},
        {"SELECT Id v FROM richmanactivity", "_RichManActivity_Banner", picture},
        {forms, "_MonsterIcon", picture},
        {forms, "_Monster_Prefab", object},
        {"SELECT Id || '-' || InitialOccupation v FROM monsterbase WHERE Type = 2", "_Kivo_Prefab", object},
        {"SELECT StageObjectId v FROM stageinfo UNION SELECT StageObjectId FROM hellstage", "_Floor_Prefab",
         object},
        {"SELECT DISTINCT BattleMusic v FROM stageinfo UNION SELECT BattleMusic FROM towerreward",
         "_BattleMusic", sound},
        {"SELECT DISTINCT AmbientMusic v FROM stageinfo", "_AmbientMusic", sound},
        {"SELECT DISTINCT Music v FROM islands", "_Expedition", sound},
        {"SELECT DISTINCT ActivityMusicId v FROM mainactivity", "", sound},
        {"SELECT DISTINCT SoundEffectId v FROM skill", "_SkillSE", sound},
        // Columns with whole keys
        {"SELECT DISTINCT EffectName v FROM skill UNION SELECT HitEffectName FROM skill UNION SELECT "
         "CSEffectName FROM "
         "skill UNION SELECT SBEffectName FROM skill UNION SELECT DREffectName FROM skill",
         "", object},
        {"SELECT SuitVFXId0 v FROM equipmentsuit UNION SELECT SuitVFXId5 FROM equipmentsuit UNION SELECT "
         "SuitVFXId9 FROM "
         "equipmentsuit",
         "", object},
        {"SELECT SlotBGImageId v FROM cachapon UNION SELECT MonsterImageId FROM cachapon UNION SELECT "
         "MonsterCurrencyImageId FROM cachapon",
         "", picture},
        {"SELECT DISTINCT IconId v FROM commodity UNION SELECT IconId FROM playerhead UNION SELECT IconId "
         "FROM "
         "playerheadframe UNION SELECT GuildHeadName FROM guildhead",
         "", picture},
        {"SELECT DialogueIllustrationId v FROM stagedialogue UNION SELECT MonsterImageId FROM burstreward "
         "UNION SELECT "
         "MonsterImageId FROM thansizedeckcard UNION SELECT ActivityDrawImageId FROM mainactivity",
         "", picture},
    };
    for (auto& c : cases)
        for (const std::string& id : Values(c.ids))
            EXPECT_FALSE(catalog.Locate(id + c.ending, c.kind).empty()) << id << c.ending;
}

// What the game asks for by a key of its own, and not by one that a table gives it.
TEST(SampleContent, WhatTheGameNamesIsThere) {
    FolderCatalog catalog("content");
    struct {
        std::type_index kind;
        // Keys are separated by commas without blanks. The compiler joins neighbouring literals,
        // so a key may run over a line break, as "3_RarityIcon" does, but a comma forgotten at the
        // end of a line would melt two keys into one.
        const char* keys;
    } cases[] = {
        {typeid(Sprite),
         "Btn_EmeryPower,Btn_EmeryLineUp_Close,Btn_EmeryLineUp_Up,Pic_NoMonster,"
         "Pic_NoFriend,Pic_ChestOpen,Pic_ChestClose,Activityannounce_Banner,"
         "0_UserIcon,preset_HeadFrame,Frame_Monster_C,Frame_Monster_S,Frame_Monster_G,Frame_Monster_C_S,"
         "Frame_Monster_S_S,Frame_Monster_G_S,Frame_Monster_C_S_Back,Frame_Monster_S_S_Back,"
         "Frame_Monster_G_S_Back,1_EqptBorder,2_EqptBorder,3_EqptBorder,1_RarityIcon,2_RarityIcon,3_"
         "RarityIcon,"
         "1_Pic_Loading,11101_EthnicityIcon,11101_EthnicityStoryIcon,101_BuffIcon"},
        {typeid(AudioClip),
         "10001_Login,10002_Home,10004_Victory,10005_GashyaAnime,10006_Failed,20632_InBattle_Sword,"
         "20633_InBattle_Arrow,20634_InBattle_Cannon1,20636_InBattle_Spell,20642_InBattle_Sword2,"
         "20643_InBattle_Arrow2,20644_InBattle_Cannon3,20646_InBattle_Spell2"},
        {typeid(ObjectTemplate),
         "90002,90015,100002,100027,100028,100029,100030,100037,100207,100502,100605,100606,100617,101001,"
         "10901,40144,50054,60106,60301,70001,70002,70004,70005,70006,70011,71001,71002,71003,71004,71005,"
         "71006,71007,71008,71012,71013,71014,71015,71018,71026,71026_01,71026_02,72001,72002,72003,72004,"
         "73001,310001_Monster_Prefab,310002_Monster_Prefab,10100_Floor_Prefab,BattleManager,BattlePoint,"
         "VFX_100067"},
    };
    for (auto& c : cases)
        for (const std::string& key : Split(c.keys, ","))
            EXPECT_FALSE(catalog.Locate(key, c.kind).empty()) << key;
}

// Checks three things in turn: that a text exists for each id, that none of its languages is
// blank, and that the languages have the same places to fill in.
TEST_F(SampleGame, EveryTextIsThereInThreeLanguages) {
    struct {
        // The prefix goes before each value of the select. For texts that differ by level, the
        // select itself joins both parts, giving keys such as "SKILL_NAME_" + "1203-2".
        const char *ids, *prefix;
    } cases[] = {
        {"SELECT Id v FROM monsterbase", "MONSTER_NAME_"},
        {"SELECT DISTINCT Id v FROM occupationbase", "OCCUPATION_NAME_"},
        {"SELECT DISTINCT Id v FROM occupationbase", "OCCUPATION_INFO_"},
        {"SELECT DISTINCT Id v FROM occupationbase", "OCCUPATION_CHARACTERISTIC_"},
        {"SELECT DISTINCT OccupationId v FROM illustratedbookoccupation", "MONSTERBOOK_STORY_1_"},
        {"SELECT DISTINCT OccupationId v FROM illustratedbookoccupation", "MONSTERBOOK_LIKE_THING_"},
        {"SELECT ItemId v FROM item UNION SELECT EquipId FROM equipment", "ITEM_NAME_"},
        {"SELECT ItemId v FROM item UNION SELECT EquipId FROM equipment", "ITEM_INFO_"},
        {"SELECT SkillId || '-' || SkillLevel v FROM skill", "SKILL_NAME_"},
        {"SELECT SkillId || '-' || SkillLevel v FROM skill", "SKILL_INFO_"},
        {"SELECT StrengthenId || '-' || OccupationId v FROM strengthen", "STRENGTHEN_INFO_"},
        {"SELECT EquipSuitId v FROM equipmentsuit", "EQUIPMENTSUIT_NAME_"},
        {"SELECT EquipSuitId v FROM equipmentsuit", "EQUIPMENTSUIT_INFO_"},
        {"SELECT DISTINCT CommodityId v FROM commodity", "COMMODITY_NAME_"},
        {"SELECT DISTINCT CommodityId v FROM commodity", "COMMODITY_INFO_"},
        {"SELECT TaskId v FROM task", "TASK_TITLE_"},
        {"SELECT TaskId v FROM activetask", "ACTIVETASK_TITLE_"},
        {"SELECT TaskId v FROM achievementtask", "ACHIEVEMENTTASK_TITLE_"},
        {"SELECT Id v FROM islands", "ISLANDS_NAME_"},
        {"SELECT Id v FROM islands", "HELL_ISLANDS_NAME_"},
        {"SELECT Id v FROM node", "NODE_NAME_"},
        {"SELECT Id v FROM node", "HELL_NODE_NAME_"},
        {"SELECT DISTINCT WorldId v FROM islands", "WORLD_INFO_"},
        {"SELECT AltarId v FROM altarreward", "ALTARID_NAME_"},
        {"SELECT StageId v FROM darereward", "CURSADE_TITLE_"},
        {"SELECT ActiveId v FROM materialactive", "ACTIVEMATERIAL_NAME_"},
        {"SELECT TransferDialogueId v FROM monstertransferdialogue", "TRANSFERDIALOGUE_1_"},
        {"SELECT TransferDialogueId v FROM monstertransferdialogue", "TRANSFERDIALOGUE_3_"},
        {"SELECT Id v FROM arenaenemy", "ARENA_ENEMYNAME_"},
        {"SELECT (GameStage - 1) / 50 + 101 v FROM sendprobability", "ISLANDS_NAME_"},
        {"SELECT Id v FROM kivoserver", "SERVER_NAME_"},
        {"SELECT Id v FROM servergroup", "SERVERGROUP_NAME_"},
    };
    for (auto& c : cases)
        for (const std::string& id : Values(c.ids))
            EXPECT_TRUE(SelectDataLanguage(c.prefix + id)) << c.prefix << id;
    // These tables must have columns named Id, ZHTW, EN and JP, as one select serves all of them.
    for (const char* table : {"datalanguage", "lnterfacelanguage", "defaultname", "neighbourline"})
        EXPECT_EQ(Join(" ", Values("SELECT Id v FROM " + std::string(table) +
                                   " WHERE ZHTW = '' OR EN = '' OR JP = ''")),
                  "");
    // instr gives 0 for what it doesn't find, so MIN is 0 as soon as one language lacks the place,
    // and the second condition asks whether some language has it. With {1} in ZHTW and not in EN
    // the row is reported; with {1} nowhere it is not. The order of places may differ between
    // languages.
    for (std::string filled : {"'{0}'", "'{1}'", "'{2}'"})
        EXPECT_EQ(Join(" ", Values("SELECT Id v FROM lnterfacelanguage WHERE MIN(instr(ZHTW, " + filled +
                                   "), instr(EN, " + filled + "), instr(JP, " + filled +
                                   ")) = 0 AND instr(ZHTW || EN || JP, " + filled + ")")),
                  "")
            << filled << " is filled in some languages only";
}

// The numbers from 100 on that calls are given: those written there, and the constants named there, as they
// stand above the call.
std::set<int> NumbersGiven(const std::string& code, const std::regex& call) {
    // Group 1 is a number written out, group 2 the name of a constant. Numbers of one or two
    // digits are ignored, since calls also take small arguments that are no ids.
    static const std::regex given("\\b(?:([0-9]{3,})|(k[A-Z]\\w*))\\b");
    std::set<int> numbers;
    for (std::sregex_iterator found(code.begin(), code.end(), call), end; found != end; ++found) {
        // The call pattern has to end with its opening parenthesis, so the match ends where the
        // arguments begin.
        auto first = (*found)[0].second, last = first;
        // Starts with one parenthesis open and walks on until it is closed, so nested calls stay
        // part of the arguments: in "Text(Pick(120), 130)" the walk ends behind 130 and both
        // numbers are found.
        for (int open = 1; last != code.end() && (open += (*last == '(') - (*last == ')')) > 0;) ++last;
        for (std::sregex_iterator word(first, last, given); word != end; ++word) {
            std::string number = (*word)[1];
            if (number.empty()) {
                std::string declared = " " + word->str() + " = ";
                // Searches backwards from the call, so of several constants with one name the
                // nearest above it is taken, as is usual for one declared in the same function.
                size_t at = code.rfind(declared, size_t(first - code.begin()));
                // A name that isn't declared above with " = " is passed over rather than reported.
                if (at == code.npos) continue;
                // Nine characters are enough for the value, and nine digits still fit an int; atoi
                // stops at the semicolon or whatever else follows.
                number = code.substr(at + declared.size(), 9);
            }
            // A constant that does not begin with a number gives 0 here and drops out together
            // with the small ones.
            if (int value = std::atoi(number.c_str()); value >= 100) numbers.insert(value);
        }
    }
    return numbers;
}

TEST_F(SampleGame, CodeShowsTextsThatExist) {
    // Finds ids that do not stand in such a call: numbers with the suffix _text, and those that
    // open a list assigned to .back.
    const std::regex call("\\b(?:Text|ShowNotice|AskToConfirm)\\("),
        detour("\\b([0-9]+)_text\\b|\\.back = \\{([0-9]+)");
    for (const auto& [path, code] : ReadSources()) {
        std::set<int> ids = NumbersGiven(code, call);
        // One of the two groups matched and the other is empty, so joining them gives the number
        // without asking which it was. These ids have no lower limit, unlike those from
        // NumbersGiven.
        for (std::sregex_iterator found(code.begin(), code.end(), detour), end; found != end; ++found)
            ids.insert(std::stoi((*found)[1].str() + (*found)[2].str()));
        // The set asks for each id once per file, and the path in the message tells where to look.
        for (int id : ids) EXPECT_TRUE(SelectInterfaceLanguage(id)) << path << ": text " << id;
    }
}

// A translation far shorter than what it translates is another text's: numbers of different tables look
// alike.
TEST_F(SampleGame, TranslationsSayAsMuch) {
    // Chinese needs few characters, so for 20 of them at least 24 are expected in English and 12
    // in Japanese. Texts under 15 are left out, because the ratio says little about single words.
    for (const char* table : {"lnterfacelanguage", "datalanguage"})
        EXPECT_THAT(Values(Format("SELECT Id v FROM {0} WHERE length(ZHTW) >= 15 AND (length(EN) < 1.2 * "
                                  "length(ZHTW) OR length(JP) < 0.6 * length(ZHTW))",
                                  table)),
                    testing::IsEmpty())
            << table;
}

// "0 d 5 h left": of what there is none nothing is said, as in {0:0 d ;;''}. 626 always has a day.
TEST_F(SampleGame, TimesBeginWithWhatThereIs) {
    // Matches a unit that stands between two places to fill in, as in "{0} d {1} h", and would be
    // shown even beside a zero. With the unit inside the braces the pattern does not fit. The list
    // must be exactly this one id, so the test also fails if 626 loses its form.
    EXPECT_THAT(Values("SELECT Id v FROM lnterfacelanguage WHERE EN GLOB '*} [dh] {*'"),
                testing::ElementsAre("626"));
}

// Searches for a guild take a name's letters only.
TEST_F(SampleGame, GuildsCanBeFoundByTheirNames) {
    EXPECT_THAT(Values("SELECT Name v FROM neighbourguild WHERE Name LIKE '% %'"), testing::IsEmpty());
}

// Of two rows with one key only the first is ever found: the other's text, price or monster is lost.
TEST_F(SampleGame, KeysAreTakenOnce) {
    for (const TableData* table : TableData::All()) {
        std::string key;
        // Builds the list for GROUP BY, for instance "`Id`, `RarityId`, `Star`". Grouping by the
        // whole key lets rows share an Id as long as they differ in another key column.
        for (std::string_view column : table->PrimaryKey)
            key += Format("{0}`{1}`", key.empty() ? "" : ", ", column);
        // A table without a key makes no promise about its rows.
        if (key.empty()) continue;
        // The message shows the first column of a doubled key, which is enough to find the rows.
        EXPECT_THAT(Values(Format("SELECT `{0}` v FROM `{1}` GROUP BY {2} HAVING COUNT(*) > 1",
                                  table->PrimaryKey[0], table->TableName, key)),
                    testing::IsEmpty())
            << table->TableName;
    }
}

// The column with the amount of what another one names: "RewardQuantity2" beside "RewardItemId2". None when
// there is no amount.
std::string AmountBeside(const TableData& table, const std::string& item) {
    // Group 1 is what stands before "Item" and group 2 the number at the end. "RewardItemId2"
    // gives "Reward" and "2", and RewardQuantity2 is tried first, then RewardIQuantity2, Quantity2
    // and ItemQuantity2.
    static const std::regex thing("(\\w*?)Item(?:Id)?(\\d*)");
    std::smatch parts;
    // The whole name has to fit, so a column such as "ItemType" isn't taken for a thing that is
    // given.
    if (!std::regex_match(item, parts, thing)) return "";
    // The closest name comes first: in a table with both RewardQuantity1 and Quantity1, the reward
    // must get its own amount and not the general one.
    for (const std::string& name : {parts[1].str() + "Quantity", parts[1].str() + "IQuantity",
                                    std::string("Quantity"), std::string("ItemQuantity")})
        if (std::string amount = name + parts[2].str();
            std::ranges::count(table.Columns, amount, &TableColumn::name))
            return amount;
    return "";
}

// Whoever forgets how much of it there is promises something that never comes.
TEST_F(SampleGame, WhatIsGivenHasAnAmount) {
    // Counts the pairs that were compared, for the check at the end.
    int found = 0;
    for (const TableData* table : TableData::All())
        for (const TableColumn& column : table->Columns) {
            std::string item(column.name), amount = AmountBeside(*table, item);
            // What young monsters leave is rounded down to nothing.
            if (amount.empty() || table->TableName.starts_with("monsterdecompose")) continue;
            ++found;
            // Compares two yes-or-no answers, so both a thing without an amount and an amount
            // without a thing are reported. The word "row" before the key keeps a key of 0 from
            // being dropped by Values. A table that gets here must have a primary key, as its
            // first column names the row.
            EXPECT_THAT(Values(Format("SELECT 'row ' || `{0}` v FROM `{1}` WHERE (`{2}` > 0) <> (`{3}` > 0)",
                                      table->PrimaryKey[0], table->TableName, item, amount)),
                        testing::IsEmpty())
                << table->TableName << "." << amount;
        }
    // Without this the test would pass while comparing nothing, for example after the columns were
    // renamed so that AmountBeside no longer recognised them.
    EXPECT_GT(found, 100);
}

// An error number becomes a text key, "PACKET_ERROR_" and the number, so a new number in the code
// needs a text before this passes.
TEST_F(SampleGame, PlayersAreToldWhatTheServerRefuses) {
    const std::regex call("\\bServerError\\(");
    auto sources = ReadSources();
    for (const auto& [path, code] : sources)
        for (int error : NumbersGiven(sources.at("server/GameServer.h") + code, call))
            EXPECT_TRUE(SelectDataLanguage("PACKET_ERROR_" + std::to_string(error))) << path << ": " << error;
}

}  // namespace
