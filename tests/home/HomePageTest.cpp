// The home page with its real screen, for players at different points of the game.
#include "app/PageRegistry.h"
#include "data/tables/Stages.h"
#include "economy/ItemSystem.h"
#include "engine/content/FolderCatalog.h"
#include "engine/ui/UIScreen.h"
#include "framework/content/ZVAddressable.h"
#include "framework/ui/UIManager.h"
#include "home/BeginnerTrain.h"
#include "home/IntroVideo.h"
#include "home/MainMainPage.h"
#include "monsters/MonsterSystem.h"
#include "net/packets/MailPacket.h"
#include "shell/GameSetting.h"
#include "shell/VideoController.h"
#include "social/mail/MailSystem.h"
#include "story/guide/GuideSystem.h"
#include "tests/app/StartersFixture.h"

namespace {

constexpr int kWeeklyPass = 9002;

class HomePage : public StartersTest {
protected:
    void FillMore() override {
        // The pass has to exist in the item table, since a test below gives it to the player.
        Fill("item", {"ItemId", "ItemType", "CycleType"}, {{kWeeklyPass, 1, 1}});
        // Makes 200 the last stage of the story; the tests that use the stages 200 and 201 depend
        // on it.
        Fill("clientrparameter", {"Key", "Value"}, {{"MainLineMaxStage", "200"}});
    }
    void SetUp() override {
        StartersTest::SetUp();
        Content::AddCatalog(std::make_unique<FolderCatalog>("content"));
        UIScreen::Set({540, 960});
        // The manager comes from the real content and must be there before the pages can be
        // registered with it.
        Await(ZVAddressable::InstantiateAsync("UIManager"));
        RegisterPages(*UIManager::Instance());
        // With 0 the player would still be asked for a name, and that popup would get in the way
        // of the other tests.
        User().UserNameEdit = 1;
        EndIntro();
    }
    ~HomePage() override {
        // The loop is cleared before the content, so that no waiting work can reach for assets
        // that are gone.
        Loop::Clear();
        Content::Clear();
    }
    void Open() {
        page = Await(UIManager::Instance()->CreateMainPageAsync<MainMainPage>());
        ASSERT_TRUE(page);
        // One more frame after the page is there, so that what it does on its first update is done
        // when the test looks.
        Loop::Step(0.02);
    }
    // Every entry asked about needs a child called "lockObj", which is active as long as the
    // feature is closed.
    bool Locked(const char* entry) {
        return page->Holder().FindNamed(entry)->FindNamed("lockObj")->IsActive();
    }
    Ref<MainMainPage> page;
};

}  // namespace

TEST_F(HomePage, OpensFeaturesByStageAndCelebratesNewOnes) {
    User().SetGameStage(activityUnLockLv);
    // The game stage is the one the player has reached, so a feature bound to a stage opens when
    // the next one is reached.
    EXPECT_FALSE(MainMainPage::CheckUnLock(activityUnLockLv)) << "not won yet";
    User().SetGameStage(activityUnLockLv + 1);
    EXPECT_TRUE(MainMainPage::CheckUnLock(activityUnLockLv));

    User().ShowCases = {20, 30};
    Open();
    EXPECT_FALSE(Locked("buttonTask"));
    EXPECT_TRUE(Locked("buttonAltar"));
    auto mask = page->Holder().FindNamed("_canvasMask");
    // At most 1000 frames of 0.02, that is 20 seconds of game time. The mask lies over the page
    // while new features are celebrated, and it must go even if one of them has nothing to show.
    for (int frame = 0; frame < 1000 && mask->IsActive(); ++frame) Loop::Step(0.02);
    EXPECT_FALSE(mask->IsActive()) << "whatever could be celebrated, the player goes on";
    EXPECT_TRUE(User().ShowCases.empty());
    for (const auto& entry : page->Holder().GetAll<HomeEntry>())
        if (auto stage = entry->Holder().FindNamed("stage"); stage->IsActive())
            EXPECT_GT(std::stoi(stage->Get<UIText>()->Text()), 20) << entry->Name() << ": it has been won";

    auto entry = page->Holder().FindNamed("buttonAltar")->Get<HomeEntry>();
    // Unlock() is a routine that runs over several frames, so it is started on its entry and the
    // lock is watched for up to 200 frames.
    entry->StartRoutine(entry->Unlock());
    for (int frame = 0; frame < 200 && Locked("buttonAltar"); ++frame) Loop::Step(0.02);
    EXPECT_FALSE(Locked("buttonAltar"));
}

TEST_F(HomePage, EveryButtonHasItsWayAndEveryWayItsButton) {
    Open();
    // Compares the buttons in the content with the list in code in both directions: a button
    // without a line would do nothing, and a line without a button could never be used.
    auto ways = MainMainPage::Entries();
    for (const auto& entry : page->Holder().GetAll<HomeEntry>())
        EXPECT_TRUE(entry->Name() == "ZVToggle_MainPage" || std::ranges::count(ways, entry->Name()))
            << entry->Name() << " leads nowhere: give it a line in home/MainMainPage.cpp";
    for (const std::string& way : ways)  // other menus may also have a place for help
        EXPECT_TRUE(way == "ZVToggle_Helper" || page->Holder().FindNamed(way))
            << way << " is no button of the home page";
}

TEST_F(HomePage, GivesUpAVideoThatCannotPlay) {
    auto video = Await(GameApplication::Instance()->OpenVideoController());
    CancellationSource end;
    // The lambda holds a copy of the source, yet cancelling it reaches the token handed out below,
    // because copies share their state. The error thus ends the preparation instead of leaving the
    // player waiting.
    video->ErrorReceived.Add([end](const auto&, const auto&) mutable { end.Cancel(); });
    video->SetVideo("Video/missing.webm", {});
    EXPECT_THROW(Await(video->PrepareAsync(end.Token())), TaskCanceledException);
}

// The finger may slip off the button before it is lifted: that isn't to skip the video either.
TEST_F(HomePage, SkipsAVideoOnlyWhileItsButtonIsHeld) {
    auto video = Await(GameApplication::Instance()->OpenVideoController());
    video->SetVideo("intro", {});
    Await(video->PrepareAsync({}));
    auto played = video->PlayAsync({});
    const UIRect& button = *video->Holder().FindNamed("skipButton")->Get<UIRect>();
    // Screen positions are taken from the button's own rectangle, so the test holds when the
    // layout moves it. The middle of the screen serves as a place off the button.
    Vec2 on = button.LocalToScreen(button.LocalRect().Center()), off = UIScreen::Size() / 2;
    // Feeds one event and then lets the given time pass in steps of 0.05, because holding is
    // measured over frames.
    auto point = [](InputKind kind, Vec2 at, double seconds) {
        UIPointer::Feed({.kind = kind, .position = at});
        for (double passed = 0; passed < seconds; passed += 0.05) Loop::Step(0.05);
    };
    point(InputKind::PointerDown, on, 0.7);
    point(InputKind::PointerMove, off, 0.1);
    // The 2 seconds after lifting give a hold that wrongly went on the time to finish; it must not
    // skip.
    point(InputKind::PointerUp, off, 2);
    EXPECT_FALSE(video->WasSkipped());
    // The same 2 seconds with the finger on the button are enough.
    point(InputKind::PointerDown, on, 2);
    EXPECT_TRUE(video->WasSkipped());
    // Playing must end by itself once the video is skipped, or this would not return.
    Await(played);
}

TEST_F(HomePage, ItsControlsMayAskForANameAndTellThatTheFirstLessonIsOver) {
    Open();
    struct {
        const char *action, *pop;
    } cases[] = {{"CheckUserEditName", "Pop_InputUserName"},
                 {"CheckBeginnerTrainCompleted", "Pop_MessageText"}};
    // The round with nothing due comes first, while neither popup has been opened yet. Afterwards
    // their presence would prove nothing.
    for (bool due : {false, true}) {
        // A name that was never edited is what makes the first question due.
        User().UserNameEdit = !due;
        System<GuideSystem>().BeginnerTrainCompleted = due;
        for (auto& c : cases) {
            MainMainPage::StaticType().FindAction(c.action)->call(*page, {});
            auto shown = [&] { return bool(UIManager::Instance()->GetSceneUI(c.pop)); };
            // Gives a popup that should not come 20 frames to show up. When one is due, the wait
            // below goes on until it is there.
            for (int frame = 0; frame < 20; ++frame) Loop::Step(0.02);
            if (due) Until(shown);
            EXPECT_EQ(shown(), due) << c.action;
        }
    }
}

TEST_F(HomePage, ItsControlsMayShowTheWeeklyPass) {
    Open();
    // Without the pass the control leads to the backpack popup, with one to the popup that
    // confirms.
    struct {
        int owned;
        const char* pop;
    } cases[] = {{0, "Pop_ItemBackpack"}, {1, "Pop_ItemConfirm"}};
    for (auto& c : cases) {
        // Replace sets the amount instead of adding to it, so each case starts from exactly its
        // own number.
        System<ItemSystem>().ModifyUserItem(kWeeklyPass, c.owned, QuantityChange::Replace);
        MainMainPage::StaticType().FindAction("OnClickCard_Week")->call(*page, {});
        Until([&] { return bool(UIManager::Instance()->GetSceneUI(c.pop)); });
    }
}

TEST_F(HomePage, CountsWhatAPageAsksForUntilThePlayerIsBack) {
    Open();
    auto bar = page->Holder().FindNamed("Page_Top");
    GameApplication::Instance()->SetPageTopBar({{kFriendPoints, false}, {kDiamondBalls, true}});
    EXPECT_TRUE(bar->IsActive());
    std::vector<bool> shown;
    for (const auto& slot : bar->Children()) shown.push_back(slot->IsActive());
    // The bar has five slots, filled from the left: two things were asked for, so the first two
    // are shown and the others hidden.
    EXPECT_EQ(shown, (std::vector<bool>{true, true, false, false, false}));
    // Written straight into the data without telling the page; one frame later the bar must show
    // it all the same.
    User().FriendPoint = 77;  // whatever changes it
    Loop::Step(0.01);
    EXPECT_EQ(bar->Children()[0]->GetInChildren<UIText>()->Text(), "77");
    // The focus coming back to the home page is what takes the bar away again.
    page->OnUIFocus(true);
    EXPECT_FALSE(bar->IsActive());
}

// As a battle leaves them, or a button of whoever writes another home page.
TEST_F(HomePage, FollowsMessagesToWhereNoButtonLeads) {
    Open();
    page->ReceiveMessage({"OpenMonsterFilesPop"});
    Until([] { return bool(UIManager::Instance()->GetSceneUI("Pop_MonsterFiles")); });
}

TEST_F(HomePage, BringsAPresentOnceALessonIsRead) {
    // Stands for a battle that has just ended with a reward to show.
    GameSetting::BattleResultRecord = std::make_shared<BurstRewardDataModel>();
    User().SetGameStage(201);
    auto& canvas = SceneObject::Create("guide").Add<UICanvas>();
    Await(ZVAddressable::InstantiateAsync("Pop_Guide", {}, canvas.Holder()));
    auto& guide = System<GuideSystem>();
    guide.SetGuideCanvas(canvas);
    // The lesson is opened before the home page, so the page finds it already on the screen.
    Await(guide.OpenGuidebook("Guidebook_altar"));
    Open();
    // The page must leave the record alone while the lesson is open. If it used it up here, the
    // reward would be lost once the lesson is closed.
    EXPECT_TRUE(GameSetting::BattleResultRecord);
    guide.CloseGuidebook(false);
    Until([] { return bool(UIManager::Instance()->GetSceneUI("Pop_BurstReward")); });
}

TEST_F(HomePage, LeadsToTheStorysEndWhoeverMissedIt) {
    // Puts the player just past the given stage, with the map still remembering that stage as the
    // place. The setting is stored per user, hence the id in its key.
    auto openWithoutWalkAfter = [&](int stage) {
        User().SetGameStage(stage + 1);
        StoredSettings::Set("Map.Place_" + std::to_string(User().Id), stage);
        Open();
    };
    auto isAtMap = [] { return bool(UIManager::Instance()->GetSceneUI("Page_Map")); };
    // 190 is below the last stage, 200, so the page stays for 50 frames without opening the map.
    openWithoutWalkAfter(190);
    for (int frame = 0; frame < 50; ++frame) Loop::Step(0.02);
    EXPECT_FALSE(isAtMap()) << "other isles wait for the player";
    openWithoutWalkAfter(200);
    Until(isAtMap);
}

// A place that is marked can't be tapped, so a mark that stayed behind would close the way there.
TEST_F(HomePage, MarksInItsMenuWhereThePlayerIs) {
    Open();
    // Joins the names of all toggles that are on, without a separator, so a second mark makes the
    // text longer and fails the comparison.
    auto marked = [&] {
        std::string names;
        for (const auto& toggle : page->Holder().GetAll<ZVToggle>())
            if (toggle->IsOn()) names += toggle->Name();
        return names;
    };
    EXPECT_EQ(marked(), "ZVToggle_MainPage");
    UIManager& panels = *UIManager::Instance();
    Await(panels.OpenPanelAsync("Page_Evolve"));
    EXPECT_EQ(marked(), "ZVToggle_Evolve");
    Await(panels.OpenPanelAsync("Page_Backpack"));
    EXPECT_EQ(marked(), "ZVToggle_Backpack");
    panels.Previous();
    // The mark must follow the way back too, not only the opening of a page.
    EXPECT_EQ(marked(), "ZVToggle_Evolve");
    Await(panels.OpenPanelAsync("Page_BattleList"));
    // No toggle belongs to this page, so none may be marked, not even the last one.
    EXPECT_EQ(marked(), "") << "the menu doesn't lead there";
    // So does the group when it starts later than the page has come.
    page->Holder().GetAll<ZVToggle>().front()->Group()->EnsureValidState();
    EXPECT_EQ(marked(), "") << "the menu goes nowhere by itself";
    panels.Previous();
    EXPECT_EQ(marked(), "ZVToggle_MainPage");
    // A menu may have a place for help.
    page->Holder().FindNamed("ZVToggle_Evolve")->SetName("ZVToggle_Helper");
    Await(panels.OpenPanelAsync("Page_HelperList"));
    EXPECT_EQ(marked(), "ZVToggle_Helper");
}

TEST_F(HomePage, RefusedMailsAreNotAskedForAgainByReadingWhy) {
    // Up to nine refusals in a row, so that every request made in this test fails and adds an
    // error that can be counted.
    server.SetFault(
        {.purpose = int(MailPacket::NetSysEvt::MAIL_GET_ARRAY), .errorCode = kServerFailed, .times = 9});
    Open();
    auto idle = [] { return KivoClientSocketController::Current()->IsIdle(); };
    Until([&] { return !application->Errors.empty() && idle(); });
    // The focus returns here because the player has closed the error. Asking again at this point
    // would bring the same error at once, without end.
    page->OnUIFocus(true);
    EXPECT_TRUE(idle());
    // The second return is an ordinary one and does ask again, which the second error proves.
    page->OnUIFocus(true);
    Until([&] { return application->Errors.size() > 1; });
    EXPECT_EQ(application->Errors.size(), 2u) << "the next time is another try";
}

TEST_F(HomePage, ANewDaysMailsComeThoughOnceRefused) {
    Open();
    Until([] { return KivoClientSocketController::Current()->IsIdle(); });
    int came = 0;
    System<MailSystem>().MailsChanged.Add([&came] { ++came; });
    server.SetFault({.purpose = int(MailPacket::NetSysEvt::MAIL_GET_ARRAY), .errorCode = kServerFailed});
    // Tells the panels that a new day has begun, upon which the mails are asked for.
    UIManager::Instance()->SendPanels("CrossDayUpdate");
    Until([&] { return came > 0; });
    // The mails came in spite of the refusal, and the player was not bothered with it.
    EXPECT_TRUE(application->Errors.empty());
}

TEST_F(HomePage, KnowsWhichLessonIsDue) {
    // The monsters have to be loaded first, since the lessons depend on their level, equipment and
    // rank.
    Await(System<MonsterSystem>().SendGetMonsterListPacket({}, false));
    User().ReplaceMonsterEquip(1, 7210, 0, 0);
    User().SetGameStage(5);
    EXPECT_EQ(DueGuidebook(), "Guidebook_mainquest");
    User().SetGameStage(6);
    EXPECT_EQ(DueGuidebook(), "Guidebook_lvup1");
    // The level shows that the first lesson about levelling is learnt, so at the same stage the
    // next one is due.
    User().UserMonsters.At(1)->Level = 3;
    EXPECT_EQ(DueGuidebook(), "Guidebook_equip");
    // One stage later the equipment lesson no longer starts by itself, though the equipment hasn't
    // changed.
    User().SetGameStage(7);
    EXPECT_EQ(DueGuidebook(), "");

    // One that was broken off goes on while it still fits.
    StoredSettings::Set("Guidebook_" + std::to_string(User().Id), "Guidebook_transfer1");
    User().UserMonsters.At(2)->MonsterData.OccupationHierarchy = 1;
    // The stored lesson fits at level 10 only: at 9 it is too early and at 11 too late, and then
    // nothing is due.
    for (int level : {9, 10, 11}) {
        User().UserMonsters.At(2)->Level = level;
        EXPECT_EQ(DueGuidebook(), level == 10 ? "Guidebook_transfer1" : "") << level;
    }
    // What it taught was done before it ended.
    User().UserMonsters.At(2)->MonsterData.OccupationHierarchy = 2;
    // With the transfer already made, the stored lesson is passed over and the following one
    // comes.
    EXPECT_EQ(DueGuidebook(), "Guidebook_lvup2");
    StoredSettings::Set("Guidebook_" + std::to_string(User().Id), "Guidebook_equip");
    EXPECT_EQ(DueGuidebook(), "Guidebook_equip");
    // The last argument changes from 0 to 1 against the call at the start, and the equipment
    // lesson counts as done.
    User().ReplaceMonsterEquip(1, 7210, 0, 1);
    EXPECT_EQ(DueGuidebook(), "Guidebook_lvup2");

    // Who left right after the first recruit gets the end of it all.
    User().SetGameStage(6);
    StoredSettings::Set("Guidebook_" + std::to_string(User().Id), "Guidebook_farewell");
    EXPECT_EQ(DueGuidebook(), "") << "nobody has been recruited";
    User().CachaponNum = 1;
    EXPECT_EQ(DueGuidebook(), "Guidebook_farewell");
}
