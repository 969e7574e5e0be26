// Walks the whole sample game: whatever one table names in another, in the texts or among the content is
// there.
#include <gtest/gtest.h>

#include <filesystem>
#include <regex>

#include "data/tables/GameTables.h"
#include "engine/audio/AudioClip.h"
#include "engine/content/FolderCatalog.h"
#include "engine/content/ReadFile.h"
#include "engine/core/Text.h"
#include "engine/ui/Sprite.h"
#include "framework/data/Table.h"
#include "tools/tables/Database.h"

using namespace Zavel::Data;

namespace {

class SampleGame : public testing::Test, public GameTables {
protected:
    static void SetUpTestSuite() {
        sql = std::make_unique<ZVSqlite>(":memory:");
        sql->Open();
        MakeDatabase("content/tables", *sql);
    }
    static void TearDownTestSuite() { sql.reset(); }
    ZVSqlite& Sql() override { return *sql; }

    // The first column of a statement, without empty places.
    static std::vector<std::string> Values(const std::string& select) {
        std::vector<std::string> values;
        sql->ExecuteReader(select, [&](const ZVSqlite::DataReader& row) {
            std::string value = ZVSqlite::GetString(row, "v", "");
            if (!value.empty() && value != "0") values.push_back(value);
        });
        return values;
    }

    inline static std::unique_ptr<ZVSqlite> sql;
};

// "table.Column*" is every column of that beginning, "*.Column" that column of every table.
bool Fits(std::string_view pattern, std::string_view table, std::string_view column) {
    size_t dot = pattern.find('.');
    std::string_view wantedTable = pattern.substr(0, dot), wanted = pattern.substr(dot + 1);
    if (wantedTable != "*" && wantedTable != table) return false;
    return wanted.ends_with('*') ? column.starts_with(wanted.substr(0, wanted.size() - 1)) : column == wanted;
}

TEST_F(SampleGame, WhatTablesNameIsInOthers) {
    const std::string items = "SELECT ItemId FROM item UNION SELECT EquipId FROM equipment",
                      skills = "SELECT SkillId FROM skill WHERE SkillLevel = 1",
                      texts = "SELECT Id FROM lnterfacelanguage", stages = "SELECT StageId FROM stageinfo";
    // The first that fits counts.
    struct {
        const char* column;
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
            auto reference = std::ranges::find_if(
                references, [&](auto& r) { return Fits(r.column, table->TableName, column.name); });
            if (reference == std::end(references) || reference->targets.empty()) continue;
            std::string name(column.name), from(table->TableName);
            EXPECT_EQ(Join(" ", Values("SELECT DISTINCT `" + name + "` v FROM `" + from + "` WHERE `" + name +
                                       "` NOT IN (" + reference->targets + ")")),
                      "")
                << from << "." << name;
        }
}

TEST_F(SampleGame, EveryThingHasItsContent) {
    FolderCatalog catalog("content");
    const std::type_index picture = typeid(Sprite), sound = typeid(AudioClip),
                          object = typeid(ObjectTemplate);
    const std::string forms =
        "SELECT MonsterId || '-' || OccupationId v FROM illustratedbookoccupation UNION "
        "SELECT MonsterId || '-' || OccupationId FROM gamestage UNION "
        "SELECT MonsterId || '-' || OccupationId FROM hellstageenemy UNION "
        "SELECT Id || '-' || InitialOccupation FROM monsterbase";
    struct {
        std::string ids;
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

TEST_F(SampleGame, EveryTextIsThereInThreeLanguages) {
    struct {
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
        {"SELECT Id v FROM kivoserver", "SERVER_NAME_"},
        {"SELECT Id v FROM servergroup", "SERVERGROUP_NAME_"},
    };
    for (auto& c : cases)
        for (const std::string& id : Values(c.ids))
            EXPECT_TRUE(SelectDataLanguage(c.prefix + id)) << c.prefix << id;
    for (const char* table : {"datalanguage", "lnterfacelanguage", "defaultname"})
        EXPECT_EQ(Join(" ", Values("SELECT Id v FROM " + std::string(table) +
                                   " WHERE ZHTW = '' OR EN = '' OR JP = ''")),
                  "");
}

TEST_F(SampleGame, ScreensShowTextsThatExist) {
    const std::regex number("(?:text|caption|title)=([0-9]{3,5})\\b");
    for (const auto& entry : std::filesystem::directory_iterator("content/screens")) {
        std::string screen = ReadFile(entry.path().string());
        for (std::sregex_iterator found(screen.begin(), screen.end(), number), end; found != end; ++found)
            EXPECT_TRUE(SelectInterfaceLanguage(std::stoi((*found)[1])))
                << entry.path() << ": " << found->str();
    }
}

}  // namespace
