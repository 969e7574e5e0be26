/*
 * Plays through the popups and pages where a monster grows: levels, occupation, stars,
 * strengthening steps, skills, lock and equipment. The fixture loads the item list and then the
 * monster list, and keeps the first monster as partner for the popups to work on. A test opens a
 * window with a message, lets a script tap and wait on named widgets, and then compares the
 * client's data with the expected result. Where the server's view matters, the monsters are loaded
 * again and compared once more, which separates what was stored from what the client merely shows.
 */
#include <fstream>

#include "data/tables/Skills.h"
#include "economy/ItemSystem.h"
#include "engine/core/Format.h"
#include "engine/ui/Screen.h"
#include "monsters/EquipSystem.h"
#include "monsters/EvolveUIPage.h"
#include "monsters/MonsterTeamSystem.h"
#include "monsters/detail/EvolvePop.h"
#include "monsters/detail/MonsterDataListPop.h"
#include "monsters/detail/MonsterInfoUIPop.h"
#include "monsters/detail/MonsterLevelUpPop.h"
#include "monsters/detail/StrengthenListPop.h"
#include "monsters/detail/StrengthenUIPop.h"
#include "tests/app/PanelsFixture.h"

namespace {

// The partner changes its occupation at level 3, until then it costs 30 and 45 gold, and 40 and 60
// experience.
class MonsterInfo : public PanelsTest {
protected:
    void FillMore() override { FillGrowth(); }
    void SetUp() override {
        PanelsTest::SetUp();
        Await(items().SendGetItemListPacket({}, false));
        LoadMonsters();
    }
    // Asks the server for the list and takes partner from it anew. Tests call it again after a
    // change, so that partner then shows the stored state and not what a popup left in the client.
    void LoadMonsters() {
        Await(System<MonsterSystem>().SendGetMonsterListPacket({}, false));
        partner = User().UserMonsters.begin()->second;
    }
    ItemSystem& items() { return System<ItemSystem>(); }
    void OpenPartner() {
        // Keeps the first value of the popup's latest message, so a test can check what was
        // reported: UpdatePageMonster after growth, Refresh after a lock alone.
        MonsterInfoUIPop::Receiver receiver = [this](const ValueList& message) {
            told = message.at(0).As<std::string>();
        };
        Open<MonsterInfoUIPop>()->ReceiveMessage({"MonsterData", partner, receiver});
    }
    MonsterSystem::Monster partner;
    std::string told;
};

// The stage's bonus is for teams that are no stronger than this one is with its weapons alone.
class BonusLimit : public MonsterInfo {
protected:
    // The base call comes first, as this only adds to the growth tables. The update gives
    // equipment 7220 a bonus of 5000, enough for this one piece to lift the team over the stage's
    // limit when it is put on.
    void FillMore() override {
        MonsterInfo::FillMore();
        Fill("clientrparameter", {"Key", "Value"}, {{"MainLineMaxStage", "20"}});
        Fill("stagebonus", {"StageId", "StageType", "BonusType", "BonusValue"}, {{1, 1, 2, 3000.0f}});
        sql.ExecuteReader("UPDATE equipment SET BuffAdd1 = 1, BuffValue1 = 5000 WHERE EquipId = 7220", {});
    }
};

}  // namespace

// Whoever lets a monster grow is asked before; equipment is put on at once.
TEST_F(BonusLimit, IsWatchedWhileAMonsterIsDressed) {
    // SetUp loads neither equipment nor teams. Both must be there before the popup opens, since
    // the test dresses a monster and then looks at its team's strength.
    Await(System<EquipSystem>().SendAllGetMonsterEquipListPacket({}, false));
    Await(System<MonsterTeamSystem>().SendMonsterTeamListPacket({}, false));
    OpenPartner();
    // The warning is checked to be absent first, so its appearance comes from the tap that
    // dresses. Undressing must clear it again without the popup being reopened.
    Do(R"(wait SpeedAddBtn
          wait gone _groupTooStrong
          tap SpeedAddBtn
          wait _groupTooStrong
          tap SpeedRemoveBtn
          wait gone _groupTooStrong)");
}

// Two single clicks lead from level 1 to level 3, where the level popup closes behind a message
// and the occupation change takes over. The prices add up to 30 + 45 = 75 gold and 40 + 60 = 100
// experience, taken from stocks of 5000 and 2000.
TEST_F(MonsterInfo, LevelsUpWithClicksUntilItsNextOccupation) {
    OpenPartner();
    Do(R"(tap _levelUp/_button
          wait Pop_LvUp
          expect _textLevelLow 1
          expect _textConsumeItem_101 30/5000
          tap _buttonLevelUp
          wait Pop_LvUp/"3"
          tap _buttonLevelUp
          wait Pop_MessageText
          expect Pop_MessageText/_contentText 50170
          tap Pop_MessageText/"9903"
          wait gone Pop_LvUp
          expect Pop_MonsterInfo/_textLevel 3/60
          tap _transfer/_button
          tap Pop_ConvertOccupation/_buttonConfirm
          tap Pop_MessageText/"9903"
          tap Page_RewardShow/"822"
          expect Pop_MessageText/_contentText 736
          tap Pop_MessageText/"9903"
          wait gone Pop_MessageText
          tap Pop_MonsterInfo/closer
          wait gone Pop_MonsterInfo)");
    EXPECT_EQ(told, "UpdatePageMonster");
    // The same checks run twice. The first round reads what the client made of the answers; the
    // loads at its end replace that, so the second round reads what the server kept.
    for (const char* when : {"as answered", "as loaded"}) {
        EXPECT_EQ(partner->Level, 3) << when;
        EXPECT_EQ(partner->OccupationId, 112101) << when;
        EXPECT_EQ(items().GetOwnItemCount(kSoulGold), 5000 - 75) << when;
        EXPECT_EQ(items().GetOwnItemCount(kMonsterExperience), 2000 - 100) << when;
        Await(items().SendGetItemListPacket({}, false));
        LoadMonsters();
    }
}

// A button that is held levels up here first; all is sent when no further level follows.
TEST_F(MonsterInfo, HeldButtonSendsAllLevelsAtOnce) {
    // Counts events, and hides the fixture's string of the same name. A single event for the climb
    // from level 1 to 3 is the sign that the levels were sent together.
    int told = 0;
    System<MonsterSystem>().MonsterLeveledUp.Add([&](const MonsterSystem::Monster&) { ++told; });
    Open<MonsterLevelUpPop>()->ReceiveMessage({"MonsterData", partner});
    // A drag by 0,0 keeps the press in place, so the button counts as held. The levels stop by
    // themselves at 3, where the message about the occupation comes up.
    Do("drag _buttonLevelUp 0,0 2\n wait Pop_MessageText");
    EXPECT_EQ(told, 1);
    EXPECT_EQ(partner->Level, 3);
    EXPECT_EQ(items().GetOwnItemCount(kSoulGold), 5000 - 75);
}

TEST_F(MonsterInfo, LevelsOfAHeldButtonOutliveTheClosedWindow) {
    Open<MonsterLevelUpPop>()->ReceiveMessage({"MonsterData", partner});
    // With no level pending, a request to close goes through at once. This is the counterpart to
    // the second request below, which has to wait.
    UIScreen::RequestClose();
    EXPECT_TRUE(UIScreen::CloseRequested()) << "nothing has changed";
    auto pop = Panels().GetSceneUI<MonsterLevelUpPop>();
    // The handler is called directly and no release follows, so the new level is still unknown to
    // the server when the close request arrives.
    pop->Holder().FindNamed("_buttonLevelUp")->Get<KivoZVButton>()->onLongPress();
    UIScreen::RequestClose();
    EXPECT_FALSE(UIScreen::CloseRequested()) << "not before the server knows";
    Do("wait 0.2");
    EXPECT_TRUE(UIScreen::CloseRequested());
    LoadMonsters();
    EXPECT_EQ(partner->Level, 2);
}

TEST_F(MonsterInfo, RefusedLevelsAreTakenBack) {
    // Exactly the price of level 2, so one tap is affordable, and 30/30 at the end shows that the
    // gold has come back.
    items().ModifyUserItem(kSoulGold, 30, QuantityChange::Replace);
    Open<MonsterLevelUpPop>()->ReceiveMessage({"MonsterData", partner});
    // Meanwhile it has grown on another device.
    Await(System<MonsterSystem>().SendMonsterLevelUpPacket(partner->SequenceId, 2, 30, 2000, {}));
    // The server already has the level that this tap asks for, so it refuses. The level and the
    // gold on display must both return to what they were before the tap, and the refusal is
    // recorded as one error.
    Do("tap _buttonLevelUp\n wait 0.5\n expect _textLevelLow 1\n expect _textConsumeItem_101 30/30");
    EXPECT_EQ(application->Errors.size(), 1u);
}

TEST_F(MonsterInfo, LockIsSentOnceWhenThePopupCloses) {
    // The toggle flips whatever is set, so the first round locks and the second unlocks. The
    // script waits until the popup has gone before anything is compared, because the lock is sent
    // on closing.
    for (bool locked : {true, false}) {
        OpenPartner();
        Do("tap _toggleLock\n tap Pop_MonsterInfo/closer\n wait gone Pop_MonsterInfo");
        EXPECT_EQ(told, "Refresh");
        EXPECT_EQ(partner->MyFavourite, locked);
        LoadMonsters();
        EXPECT_EQ(partner->MyFavourite, locked) << "as the server knows it";
    }
}

TEST_F(MonsterInfo, LockIsSentBeforeTheWindowCloses) {
    OpenPartner();
    UIScreen::RequestClose();
    EXPECT_TRUE(UIScreen::CloseRequested()) << "nothing has changed";
    Do("tap _toggleLock");
    // Unlike the request above, this one finds an unsent lock. It is held back until the popup has
    // gone, and only then takes effect.
    UIScreen::RequestClose();
    EXPECT_FALSE(UIScreen::CloseRequested());
    Do("wait gone Pop_MonsterInfo");
    EXPECT_TRUE(UIScreen::CloseRequested());
    LoadMonsters();
    EXPECT_TRUE(partner->MyFavourite);
}

TEST_F(MonsterInfo, AnotherOfItsRarityLeavesForAStar) {
    MonsterSystem::Monster wild;
    for (const auto& [id, monster] : User().UserMonsters)
        if (monster->RarityId == 1 && !wild) wild = monster;
    // Taken before the popup opens, as the second monster is used up and the bag must hold one
    // less afterwards.
    auto count = User().UserMonsters.Count();
    Open<EvolvePop>()->ReceiveMessage({wild});
    // Tapping a chosen cell lets go of it again, so the counter goes to 1 and back to 0 before the
    // final choice. The confirmation shows what will be left and not the price: 5000 - 900 = 4100,
    // the same amount the bag holds at the end.
    Do(R"(tap _rightToggle
          expect _rightCount 0/1
          tap _scrollMonster/ScrollCell_0
          expect _rightCount 1/1
          tap _scrollMonster/ScrollCell_0
          expect _rightCount 0/1
          tap _scrollMonster/ScrollCell_0
          tap _buttonGrow
          expect Pop_EvolveConfirm/_textCost 4100
          tap Pop_EvolveConfirm/confirm
          wait Page_EvolveResult/_stage
          wait 1
          tap Page_EvolveResult
          wait gone Page_EvolveResult
          wait Pop_Evolve/MaxTipContent)");
    EXPECT_EQ(User().UserMonsters.Count(), count - 1);
    EXPECT_EQ(wild->Star, 1);
    EXPECT_EQ(items().GetOwnItemCount(kSoulGold), 4100);
}

TEST_F(MonsterInfo, StarsOpenBehindTheSameStageOnTheirOwnPage) {
    constexpr int kNotYet = 2490, kChooseWhom = 2001;
    // Stage 40 is still too early and 41 is the first at which the page asks for a choice. Closing
    // the page at the end of each round makes the next one open anew under the other stage.
    for (auto [stage, title] : {std::pair(40, kNotYet), {41, kChooseWhom}}) {
        User().SetGameStage(stage);
        auto page = Await(Panels().OpenPageAsync<EvolveUIPage>());
        Do(Format("expect Page_Evolve/MiddleTitle {0}", title));
        Panels().CloseUI(*page, true);
    }
}

TEST_F(MonsterInfo, AStarsPriceIsKnownOnceBothAreChosen) {
    MonsterSystem::Monster wild;
    // Thins the bag to a single monster of rarity 1. With the second of the same kind added below,
    // cells 0 and 1 are a valid pair in whichever order they stand.
    for (const auto& monster : System<MonsterSystem>().GetUserMonsters()) {
        if (monster->RarityId == 1 && !wild)
            wild = monster;
        else
            User().UserMonsters.Remove(monster->SequenceId);
    }
    System<MonsterSystem>().ReplaceMonsters({{900, wild->MonsterId, 1, wild->OccupationId, 1, 1, 0}});
    User().SetGameStage(41);
    auto page = Await(Panels().OpenPageAsync<EvolveUIPage>());
    EXPECT_FALSE(page->Holder().FindNamed("CostSet")->IsActive());
    Do("tap MonsterList/ScrollCell_0\n tap MonsterList/ScrollCell_1");
    // One gold below the price and exactly the price: 899 leaves the button dead, 900 is enough.
    // The price itself is shown in both cases.
    for (auto [gold, canPay] : {std::pair(899, false), {900, true}}) {
        items().ModifyUserItem(kSoulGold, gold, QuantityChange::Replace);
        page->OnUIFocus(true);  // whom one has chosen stays chosen
        Do("expect Page_Evolve/MoneyCost 900");
        EXPECT_EQ(page->Holder().FindNamed("btnUpStar")->Get<UIButton>()->Interactable(), canPay) << gold;
    }

    // A page may have prices of its own.
    std::string costs = folder + "/costs";
    std::filesystem::create_directory(costs);
    // The row for rarity 2 stands first, so a price of 80 and not 70 proves that the lookup goes
    // by rarity and doesn't just take the first row.
    ReplaceFile(costs + "/Test.costs", "cost rairtyID=2 star=1 cost=70\ncost rairtyID=1 star=1 cost=80");
    Content::AddCatalog(std::make_unique<FolderCatalog>(costs));
    // Sets the page's CostList by text through its type description. The catalog has to be added
    // before, as the name Test leads to the file only through it.
    const Field* field = page->Type().FindField("CostList");
    field->type->parse(field->at(&*page), "Test");
    page->OnUIFocus(true);
    Do("expect Page_Evolve/MoneyCost 80");
    // A filled table answers with nothing for a star it has no row for, while an empty table
    // answers with a price of 0.
    EXPECT_EQ(Content::Get<EvolveCostAssets>("Test")->GetCost(1, 2), std::nullopt);
    EXPECT_EQ(EvolveCostAssets().GetCost(1, 2), 0);
}

TEST_F(MonsterInfo, WhoseTeamNeedsThemDontLeaveForAStar) {
    // Holds the pointer itself, so the ids stay readable after the bag is cleared below. The
    // starters have to include a monster of rarity 1 for the search to hit.
    auto wild =
        std::ranges::find(User().UserMonsters, 1, [](auto& entry) { return entry.second->RarityId; })->second;
    User().UserMonsters.Clear();
    for (int id : {900, 901, 902})
        System<MonsterSystem>().ReplaceMonsters({{id, wild->MonsterId, 1, wild->OccupationId, 1, 1, 0}});
    // With 900 and 901 in team 1, only 902 is free to leave. The script tries the second cell both
    // before and after the third one is chosen, and the answer differs: a title first, a message
    // later.
    for (int id : {900, 901}) User().UserMonsters.At(id)->AddMonsterBattle(1);
    User().SetGameStage(41);
    Await(Panels().OpenPageAsync<EvolveUIPage>());
    Do(R"(tap MonsterList/ScrollCell_0
          tap MonsterList/ScrollCell_1
          expect Page_Evolve/MiddleTitle 2010
          tap MonsterList/ScrollCell_2
          expect Page_Evolve/MiddleTitle 2003
          tap MonsterList/ScrollCell_1
          expect Pop_MessageText/_contentText 2005)");
}

// Its bonuses are listed where it wears nothing too.
TEST_F(MonsterInfo, EquipmentListsEveryStat) {
    // 0 stands for an empty place, so the places stay in the map and only lose their pieces. The
    // list must then show +0 instead of leaving the row out.
    for (const auto& [place, piece] : partner->EquipItems) partner->EquipItems[place] = 0;
    MonsterDataListPop::Open(*partner, true);
    Do("tap Pop_MonsterDataList/_toggles#3\n expect Pop_MonsterDataList/_numbers#14 +0");
}

// The finger hides what is below it, so the text stands beside it, and goes with it.
TEST_F(MonsterInfo, AStatIsExplainedWhileItIsHeld) {
    MonsterDataListPop::Open(*partner, true);
    Do("wait Pop_MonsterDataList/_numbers#5");
    auto list = Panels().GetSceneUI<MonsterDataListPop>();
    // A script counts widgets from 1 and the vector counts from 0, so at(4) belongs to the row
    // that the script calls #5.
    auto attackSpeed = list->Holder().GetAll<KivoZVButton>().at(4);
    // Lifting the finger and sliding off the button both end the hold, and either one alone has to
    // hide the text.
    for (auto* end : {&attackSpeed->onLongPressUp, &attackSpeed->onExit}) {
        attackSpeed->onLongPress();
        Do("expect Pop_MonsterDataList/description 4005");
        end->Raise();
        EXPECT_FALSE(list->Holder().FindNamed("_descriptionHover")->ActiveSelf());
    }
    // This time neither end is raised, and the text has to go all the same. A plain tap on the row
    // then shows 3007 in front of the same text 4005.
    attackSpeed->onLongPress();
    Do("wait gone Pop_MonsterDataList/description\n tap _rows#5\n expect _descriptionText \"3007 - 4005\"");
}

TEST_F(MonsterInfo, ThereAreAsManyTabsAsStepsAsk) {
    std::vector<StrengthenDataModel> steps(45);
    for (int i = 0; i < 45; ++i) steps[size_t(i)].StrengthenId = i + 1;
    auto trained = std::make_shared<UserMonsterDataModel>(UserMonsterDataModel::Key{}, partner->MonsterData,
                                                          steps, std::vector<SkillDataModel>());
    // With 30 steps taken the list opens at the next one, so cell 0 shows 31 and not 1. The last
    // tab ends with the last step: cell 4 of 41-45 is step 45.
    trained->StrengthenAbilitys(30);
    StrengthenListPop::Open(trained);
    Do(R"(expect Pop_StrengthenList/ScrollCell_0/_textIndex 31
          tap Pop_StrengthenList/"41-45"
          expect Pop_StrengthenList/ScrollCell_4/_textIndex 45)");
}

// A screen may have two pages in place of one long one.
TEST_F(MonsterInfo, OneOfTwoPagesIsShown) {
    constexpr std::string_view kClass = "panel MonsterInfoUIPop";
    std::stringstream file;
    // Appends a second layout to the real screen, so the test follows later changes to that
    // screen. The path is relative, so the test has to run where content/ lies.
    file << std::ifstream("content/screens/Pop_MonsterInfo.screen").rdbuf() << R"(
    tabs pages
        tab skills group=pages change=OnFavorAndSkillSwitch isOn=true
        tab worn group=pages change=OnEquipmentSwitch
    text NormalPageText
    text EquipPageText
    group _groupFavorAndSkill
    group _groupEquipment)";
    std::string screen = file.str();
    screen.insert(screen.find(kClass) + kClass.size(), " TogglePage_ON=#FFFFFF TogglePage_OFF=#000000");
    auto authored = BuildScreen(screen, "test", "test");
    auto& pages = SceneObject::Clone(authored->Object());
    auto shown = [&](const char* name) { return pages.FindNamed(name)->ActiveSelf(); };
    auto color = [&](const char* name) { return pages.FindNamed(name)->Get<UIText>()->GetColor(); };
    // The skills tab starts switched on, so the other one comes first; turning on what is already
    // on would be no change. Going back then covers the other direction.
    for (const char* tab : {"worn", "skills"}) {
        pages.FindNamed(tab)->Get<ZVToggle>()->SetIsOn(true);
        bool worn = tab == std::string("worn");
        EXPECT_EQ(shown("_groupEquipment"), worn);
        EXPECT_EQ(shown("_groupFavorAndSkill"), !worn);
        // The text of the open page takes TogglePage_ON, white like a default Color, and the text
        // of the other page must differ from it.
        EXPECT_EQ(color(worn ? "EquipPageText" : "NormalPageText"), Color());
        EXPECT_NE(color(worn ? "NormalPageText" : "EquipPageText"), Color());
    }
}

// The test data has a single step, so the window closes by itself after it, and the script waits
// for that instead of closing it.
TEST_F(MonsterInfo, StrengthensUntilNoStepIsLeft) {
    Open<StrengthenUIPop>()->ReceiveMessage({"Strengthen", partner->SequenceId, partner});
    Do(R"(expect _textNextLevel 1
          tap _buttonGrow
          wait Pop_MessageText
          tap Pop_MessageText/"9903"
          wait gone Pop_Strengthen)");
    EXPECT_EQ(partner->Strengthens().StrengthenCount(), 1);
}

class MonsterSkills : public MonsterInfo {
protected:
    // Gives the occupations two skills, 21 and 22, to choose from. The base call comes first,
    // because the update changes rows that must already be there.
    void FillMore() override {
        MonsterInfo::FillMore();
        Fill("skill", {"SkillId", "SkillLevel", "SkillTemp"}, {{22, 1, 2}});
        sql.ExecuteReader("UPDATE occupationbase SET SkillId1 = 21, SkillId2 = 22, Star = 5 * Star", {});
    }
};

// What it was born with stands last, as nobody has to fire it.
TEST_F(MonsterSkills, TheBookListsTheKindsOwnToo) {
    constexpr int kSwords = 2;
    // The book shows a monster nobody owns, so the message carries numbers instead of a monster.
    // Skills 21 and 22 come from the occupation, which leaves button 3 for the kind's own skill
    // 20, and there must be no button 4.
    Open<MonsterInfoUIPop>()->ReceiveMessage({"MonsterDataByBook", 11101, 111101, 2, kSwords});
    Do(R"(tap Pop_MonsterInfo/_buttonSkill#3
          expect Pop_SkillConfirm/_textName SKILL_NAME_20-1
          tap Pop_SkillConfirm/"9903"
          wait gone Pop_MonsterInfo/_buttonSkill#4)");
}

TEST_F(MonsterSkills, OneOfItsKindIsChosen) {
    OpenPartner();
    // Only the first attempt to save meets the fault. The popup then stays open with the choice
    // still marked, and the second tap on 9903 sends it again and succeeds.
    server.SetFault({.purpose = 20311, .errorCode = kServerFailed});
    Do(R"(tap Pop_MonsterInfo/ObjSkillChange
          tap Pop_ActiveSkillSelectInfo/ScrollCell_1
          wait ScrollCell_1/_imageSelete
          tap Pop_ActiveSkillSelectInfo/9903
          wait 0.5
          wait ScrollCell_1/_imageSelete
          tap Pop_ActiveSkillSelectInfo/9903
          wait gone Pop_ActiveSkillSelectInfo)");
    for (const char* when : {"as answered", "as loaded"}) {
        EXPECT_EQ(partner->SkillSelect()->SkillId, 22) << when;
        LoadMonsters();
    }
}

TEST_F(MonsterSkills, TheChoiceOutlivesTheClosedWindow) {
    OpenPartner();
    Do(R"(tap Pop_MonsterInfo/ObjSkillChange
          tap Pop_ActiveSkillSelectInfo/ScrollCell_1
          wait ScrollCell_1/_imageSelete)");
    // The choice is marked but not yet stored, so the request has to wait, just as it does for a
    // pending level or lock.
    UIScreen::RequestClose();
    EXPECT_FALSE(UIScreen::CloseRequested()) << "not before the server knows";
    Do("wait 0.2");
    EXPECT_TRUE(UIScreen::CloseRequested());
    LoadMonsters();
    EXPECT_EQ(partner->SkillSelect()->SkillId, 22);
}
