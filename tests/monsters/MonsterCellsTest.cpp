/*
 * Tests the small parts that monster screens are made of, by creating them from the content
 * folder, handing them data and reading which of their parts are shown and with what text. No
 * screen is opened and no script is run. Cells are mostly filled several times in one test, since
 * a cell in a scrolling list is reused and must not keep anything of the monster it showed before.
 * Rules that stand behind the display, such as who may join a team, are tested here as well, as
 * tables of cases.
 */
#include "data/tables/Stages.h"
#include "engine/content/FolderCatalog.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UIScreen.h"
#include "framework/content/ZVAddressable.h"
#include "monsters/MonsterCells.h"
#include "monsters/MonsterConvertUIPop.h"
#include "monsters/book/OccupationTrees.h"
#include "monsters/detail/MonsterFeedPop.h"
#include "monsters/detail/MonsterWidgets.h"
#include "monsters/detail/SkillWidgets.h"
#include "monsters/detail/StrengthenUIPop.h"
#include "monsters/equipment/EquipmentWidgets.h"
#include "server/BattleRewards.h"
#include "tests/app/StartersFixture.h"

namespace {

using Monster = UserMonsterDataModel;

class MonsterCells : public StartersTest {
protected:
    // Cells are looked up by key in the catalog, so it has to be there before the first one is
    // created. The destructor clears it again, which keeps it from reaching the next test.
    MonsterCells() {
        UIScreen::Set({1080, 1920});
        Content::AddCatalog(std::make_unique<FolderCatalog>("content"));
    }
    ~MonsterCells() override { Content::Clear(); }
    void FillMore() override {
        Fill("clientrparameter", {"Key", "Value"}, {{"MainLineMaxStage", "200"}});
        // The bonus of stage 1 is tied to a power of 100000, the edge that the test of the team's
        // growth works around.
        Fill("stagebonus", {"StageId", "StageType", "BonusType", "BonusValue"}, {{1, 1, 2, 100'000.0f}});
    }

    template <class T>
    T& Cell(const std::string& key) {
        return *Await(ZVAddressable::InstantiateAsync(key))->Get<T>();
    }
    static bool Shown(Component& cell, const char* name) {
        return cell.Holder().FindNamed(name)->ActiveSelf();
    }
    static std::string Text(Component& cell, const char* name) {
        return cell.Holder().FindNamed(name)->Get<UIText>()->Text();
    }
    // Level 5 of 60, so neither new nor fully grown. The rarity and the class type are what the
    // cases vary.
    static Monster Fighter(int rarity = 1, int type = 1) {
        Monster m;
        m.MonsterId = 12001, m.RarityId = rarity, m.OccupationId = 120001, m.Level = 5;
        m.MonsterData.OccupationType = type, m.MonsterData.MaxLevel = 60;
        return m;
    }
};

}  // namespace

TEST_F(MonsterCells, ShowWhereAMonsterIsAndWhetherItCanBeChosen) {
    auto& cell = Cell<ScrollCell_Monster>("Cell_Monster");
    struct {
        const char* name;
        bool inTeam, locked;
        Monster::SendState state;
        bool conversion, select, allowBattle;
        std::string text;
        bool unavailable, selected;
    } cases[] = {
        {"idle", false, false, Monster::NoSend, false, true, false, "", false, false},
        {"in the team, which counts most", true, false, Monster::IsSend, false, false, false, "517", false,
         false},
        {"away", false, false, Monster::IsSend, false, false, false, "21524", false, false},
        {"ready to leave", false, false, Monster::IsSet, false, false, false, "21554", false, false},
        {"locked, to convert", false, true, Monster::NoSend, true, true, false, "", true, false},
        {"in the team, to convert", true, false, Monster::NoSend, true, true, false, "517", true, false},
        {"where teams may be touched", true, false, Monster::NoSend, true, true, true, "517", false, true},
    };
    // One cell goes through all cases in order, so each call has to undo what the one before it
    // left behind.
    for (auto& c : cases) {
        Monster m = Fighter();
        if (c.inTeam) m.AddMonsterBattle(1), m.IsArenaDefBattle = true;
        m.MyFavourite = c.locked, m.SendType = c.state;
        cell.SetScrollCell(m, c.inTeam, c.conversion, c.select, c.allowBattle);
        EXPECT_EQ(Text(cell, "_textInBattle"), c.text) << c.name;
        EXPECT_EQ(cell.ImageInBattle().ActiveSelf(), !c.text.empty()) << c.name;
        EXPECT_EQ(cell.ImageCanSelect().ActiveSelf(), c.unavailable) << c.name;
        EXPECT_EQ(cell.ImageSelected().ActiveSelf(), c.selected) << c.name;
    }
}

TEST_F(MonsterCells, TeamsAdmitWhomTheyHaveAPlaceFor) {
    struct {
        const char* name;
        Monster monster;
        LineupState team;
        bool admitted;
    } cases[] = {
        {"an empty team", Fighter(3), {}, true},
        {"a fifth of the best", Fighter(3), {.playerAllURQuantity = 5}, true},
        {"a seventh of the best", Fighter(3), {.playerAllURQuantity = 6}, false},
        {"another kind of monster", Fighter(2), {.playerAllURQuantity = 6}, true},
        {"its twin is there", Fighter(3), {.highestOccupationId = {12001}}, false},
        {"its kind is full", Fighter(1, 2), {.isSpecialMaxQuantity = true}, false},
        {"another kind is full", Fighter(1, 2), {.isGeneralMaxQuantity = true}, true},
        {"full together, but counted apart", Fighter(), {.isGeneralAndSpecialCommonQuantity = true}, true},
        {"full together",
         Fighter(),
         {.isGeneralAndSpecialCommonQuantity = true, .isGeneralAndSpecialTogether = true},
         false},
    };
    for (auto& c : cases) EXPECT_EQ(c.team.Admits(c.monster), c.admitted) << c.name;
}

TEST_F(MonsterCells, HideWhatAMonsterDoesNotHave) {
    auto& cell = Cell<ScrollCell_SimpleMonster>("Cell_SimpleMonster");
    cell.SetMonsterData({12001, 120001, 1, 5, 0, 0, 0, 1}, true);
    for (const char* part : {"EvolveStars", "StarIcon", "HasEqIcon"}) EXPECT_FALSE(Shown(cell, part)) << part;
    EXPECT_TRUE(Shown(cell, "MaskSet"));
    // A single piece among the equipment is enough for the icon, even with an entry of zeroes
    // beside it. Leaving out the second argument takes the mask of the first call away again.
    cell.SetMonsterData({12001, 120001, 1, 5, 7, 31, 0, 1, {{0, 0}, {2301, 1}}});
    for (const char* part : {"EvolveStars", "StarIcon", "HasEqIcon"}) EXPECT_TRUE(Shown(cell, part)) << part;
    EXPECT_FALSE(Shown(cell, "MaskSet"));
    EXPECT_EQ(Text(cell, "LimitBreak"), "31");

    auto& own = Cell<ScrollCell_Monster>("Cell_Monster");
    Monster m = Fighter();
    own.SetScrollCell(m, false);
    EXPECT_EQ(Text(own, "textLevelContent"), "5");
    EXPECT_FALSE(Shown(own, "FavorLV"));
    // 60 is the highest level of this monster, so the text becomes Max in place of the number.
    m.Level = 60, m.FavorabilityLevel = 2;
    own.SetScrollCell(m, true);
    EXPECT_EQ(Text(own, "textLevelContent"), "Max");
    EXPECT_TRUE(Shown(own, "FavorLV"));
    EXPECT_TRUE(own.ImageInBattle().ActiveSelf());
    // The other way of filling the cell has to clear the favour mark as well, for this monster has
    // none and the one before it had.
    own.SetScrollCell_PageDownBattle(Fighter(), false);
    EXPECT_FALSE(Shown(own, "FavorLV")) << "that was another monster's";
}

TEST_F(MonsterCells, TreesPlaceTheOccupationsOfAClass) {
    auto& tree = Cell<Slot_OccupationTree_N>("Slot_OccupationTree_N");
    // Asks for the slots with false, so those not in use are left out and the number of names is
    // the number of occupations placed.
    auto names = [&] {
        std::vector<std::string> names;
        for (const auto& slot : tree.Holder().GetAll<Slot_MonsterFile>(false))
            names.push_back(Text(*slot, "MonsterName"));
        return names;
    };
    tree.SetTreeSlots({{12001, 1, 1}, {12001, 2, 1}, {12001, 3, 1}}, 2, 1);
    EXPECT_EQ(names(),
              (std::vector<std::string>{"OCCUPATION_NAME_1", "OCCUPATION_NAME_2", "OCCUPATION_NAME_3"}));
    tree.SetTreeSlots({{12001, 1, 1}, {12001, 2, 1}, {12001, 3, 1}, {12001, 4, 1}}, 2, 1);
    EXPECT_EQ(names().size(), 4u);
    EXPECT_EQ(names().back(), "OCCUPATION_NAME_4");
    // A single entry is ignored and the slots keep what they had: the first still names occupation
    // 1, not 9.
    tree.SetTreeSlots({{12001, 9, 1}}, 2, 1);
    EXPECT_EQ(names().front(), "OCCUPATION_NAME_1") << "there is no tree of one";

    auto& rows = Cell<Slot_OccupationTree_R>("Slot_OccupationTree_R");
    // Five entries fit without the third row and seven need it. The first and the last slot are
    // there in both cases.
    for (size_t entries : {5, 7}) {
        rows.SetTreeSlots(std::vector<IllustrateMonsterData>(entries, {12001, 1, 2, 2}), 2, 1);
        EXPECT_EQ(Shown(rows, "Row3set"), entries == 7);
        EXPECT_TRUE(Shown(rows, "first") && Shown(rows, "last"));
    }
}

// Its power now is the current team's, whoever grows.
TEST_F(MonsterCells, TheTeamGrowsWithItsMembersAlone) {
    auto& slot = Cell<Slot_BattlePowerInfo>("Slot_BattlePowerInfo");
    int64_t power = User().GetBattlePower(User().NowTeamId);
    // SetSlot announces 500 and UpdateSlot makes them real while announcing 300 more. For a team
    // member the current power becomes power + 500 and the preview power + 800; for anyone else
    // the current power stays as it was.
    for (bool inTeam : {false, true}) {
        slot.SetSlot(500, inTeam);
        slot.UpdateSlot(300, inTeam);
        EXPECT_EQ(Text(slot, "currentPowerText"), std::to_string(power + (inTeam ? 500 : 0))) << inTeam;
    }
    EXPECT_EQ(Text(slot, "previewPowerText"), std::to_string(power + 800));
}

TEST_F(MonsterCells, ATeamMayGrowAsFarAsItsBonusIsPaid) {
    auto& slot = Cell<Slot_BattlePowerInfo>("Slot_BattlePowerInfo");
    int64_t power = User().GetBattlePower(User().NowTeamId);
    // The gain handed over is the wanted total less the team's present power, so the total lands
    // just below, on and just above the edge. What is expected comes from EarnsBonus, so the
    // warning and the payment of the bonus cannot drift apart on what happens at 100000 itself.
    for (int64_t grown : {99'999, 100'000, 100'001}) {
        slot.SetSlot(grown - power, true);
        EXPECT_EQ(slot.powerOver, !EarnsBonus(*SelectStageBonus(1, 1), int32_t(grown), 0)) << grown;
    }
}

// Widgets that no screen of ours has; whoever writes one may use them.
TEST_F(MonsterCells, SkillsAreListedBelowTheirKinds) {
    auto& cell = Cell<ScrollCell_Skill>("Cell_Skill");
    struct {
        const char* name;
        int index, type;
        bool locked;
        std::string title;
        bool fires;
    } cases[] = {{"its own", 0, 1, false, "707", false},
                 {"the first of its class", 1, 2, false, "708", true},
                 {"one that a step unlocks", 2, 3, true, "", false}};
    // All three skills are selected, yet only the second lights its fire. The index is set before
    // the data, since the title depends on where a skill stands in the list: the third has none,
    // as it heads no kind.
    for (auto& c : cases) {
        MonsterSkill skill(20, c.type, c.index);
        skill.IsLock = c.locked, skill.IsSelect = true;
        cell.ScrollCellIndex(c.index);
        cell.SetScrollCell(skill);
        EXPECT_EQ(Shown(cell, "_imageTitle"), !c.title.empty()) << c.name;
        if (!c.title.empty()) EXPECT_EQ(Text(cell, "_textTitle"), c.title) << c.name;
        EXPECT_EQ(Shown(cell, "_imageMask"), c.locked) << c.name;
        EXPECT_EQ(Shown(cell, "fire"), c.fires) << c.name;
    }
    auto& half = Cell<Slot_Skill>("Slot_Skill");
    half.SetData_Main(21, 1);
    EXPECT_EQ(Text(half, "_textName"), "SKILL_NAME_21-1");
    EXPECT_EQ(Text(half, "_textType"), "415");
}

TEST_F(MonsterCells, TreatsAndWearersAreShownInShort) {
    auto& treat = Cell<Slot_FeedItem>("Slot_FeedItem");
    // Value and favourite are shown even though the player owns none of the item; only the button
    // is switched off.
    Await(treat.SetFeedItem(101, 40, true, true));
    EXPECT_EQ(Text(treat, "value"), "+40");
    EXPECT_TRUE(Shown(treat, "favorite"));
    EXPECT_FALSE(treat.btnSlot->Interactable()) << "there is none";

    auto& wearer = Cell<Slot_EquipmentMonster>("Slot_EquipmentMonster");
    // The star icon follows the strengthening steps and not Star, which is 2 in both passes. The
    // mask follows the second argument.
    for (int steps : {0, 25}) {
        SimpleMonsterData data;
        data.MonsterId = 12001, data.OccupationId = 120001, data.RarityId = 1;
        data.Strength = steps, data.Star = 2;
        wearer.SetMonsterData(data, steps > 0);
        EXPECT_EQ(Shown(wearer, "StarIcon"), steps > 0);
        EXPECT_EQ(Text(wearer, "LimitBreak"), std::to_string(steps));
        EXPECT_EQ(Shown(wearer, "EquippingMask"), steps > 0);
    }
}

TEST_F(MonsterCells, AComparisonMayHaveBadges) {
    // The layout is written here because it needs badges, of which there are two: the first for
    // the old count and the second for the new one.
    auto authored =
        BuildScreen(R"(column MonsterDataDiffSet _spritesStrengthen=Badge_Steps-1;Badge_Steps-2;Badge_Steps-3
    text _now copies=4
    text _next copies=4
    image _badges copies=2
    text _badgeTexts copies=2)",
                    "test", "test");
    auto& both = *SceneObject::Clone(authored->Object()).Get<MonsterDataDiffSet>();
    both.SetData_OldStrengthenCount(0);
    both.SetData_NewStrengthenCount(20);
    auto badges = both.Holder().GetAll<UIImage>();
    // No steps means no badge, and 20 steps bring one up. Each side is decided by its own count.
    EXPECT_FALSE(badges.at(0)->IsActive());
    EXPECT_TRUE(badges.at(1)->IsActive());
}

TEST_F(MonsterCells, APieceShowsWhatItsScreenAsksFor) {
    auto& piece = Cell<Slot_SimpleEquipment>("Slot_SimpleEquipment");
    MonsterEquipDataModel sword;
    sword.EquipId = 7210, sword.Fluxing = 3;
    // One digit for each part in the order of the list, so "10000" is the level alone and "01011"
    // is mask, highlight and light.
    auto shown = [&] {
        std::string parts;
        for (const char* name : {"_level", "_mask", "VFX_SuitActive", "Highlight", "_light"})
            parts += Shown(piece, name) ? '1' : '0';
        return parts;
    };
    piece.SetSimpleEqData(&sword);
    EXPECT_EQ(shown(), "10000");
    piece.SetSimpleEqData(&sword, true, false, false, true, true);
    EXPECT_EQ(shown(), "01011");
    // Adds the suit effect, the third digit, and must leave the other parts as they were.
    piece.SetSuitActive(true);
    EXPECT_EQ(shown(), "01111");
    // Without a piece everything is hidden, even with every flag set.
    piece.SetSimpleEqData(nullptr, true, true, true, true, true);
    EXPECT_EQ(shown(), "00000") << "there is nothing";
}

TEST_F(MonsterCells, OtherLayoutsHaveAllTheirParts) {
    auto& step = Cell<StrengthenUIPopView>("View_Strengthen");
    EXPECT_EQ(step.TextTitle->Text(), "521");
    // Both icons have to be found, and as two different images; two fields that ended at the same
    // one would show one item twice.
    EXPECT_NE(step.ImageItemIcon1, step.ImageItemIcon2);
    auto& farewell = Cell<MonsterConvertPopView>("View_MonsterConvert");
    EXPECT_EQ(farewell.GroupItems.size(), 2u);
    // Before and after are shown side by side, so each text needs its counterpart.
    EXPECT_EQ(farewell.TextBefore.size(), farewell.TextAfter.size());
}
