// Lessons over the game's own screens.
#include <fstream>

#include "economy/ItemSystem.h"
#include "shell/Notice.h"
#include "story/guide/GuidePop.h"
#include "story/guide/GuideSystem.h"
#include "story/help/HelperPops.h"
#include "story/help/SystemInstructionPop.h"
#include "story/help/TipPop.h"
#include "tests/app/PanelsFixture.h"

// Each test starts with Pop_Helper open, Pop_Guide loaded on a canvas of its own and three lessons
// on disk. A lesson is driven through the names in Pop_Guide: _targetButton answers a "point"
// step, _nextButton a "page" step and _skipButton offers to leave. Lessons a test needs beyond
// these are written by the test itself.
class Guide : public PanelsTest {
protected:
    static constexpr int kRefining = 5104;
    // Gives the item table its one row here, the item that ARefusedRefinementIsTriedAgain puts in
    // the player's bag.
    void FillMore() override { Fill("item", {"ItemId", "ItemType"}, {{kRefining, 1}}); }
    void SetUp() override {
        PanelsTest::SetUp();
        auto& canvas = SceneObject::Create("guide").Add<UICanvas>();
        canvas.SetOrder(50);
        Await(ZVAddressable::InstantiateAsync("Pop_Guide", {}, canvas.Holder()));
        guide = &System<GuideSystem>();
        guide->SetGuideCanvas(canvas);
        std::filesystem::create_directories(folder + "/lessons");
        // First leads on to Second through NextGuidebook, and Second ends the beginner training.
        // Only First and Other carry a SaveKey, so only they can show up in GuidebookPrefs.
        Write("First", "guidebook IsBeginnerTrain=true NextGuidebook=Second SaveKey=First",
              "point close TargetUI=Pop_Helper");
        Write("Second", "guidebook IsBeginnerTrain=true EndBeginnerTrain=true",
              "page NextButtonAudioClipType=Close");
        Write("Other", "guidebook SaveKey=Other", "point close TargetUI=Pop_Mail");
        // The files are written before the catalog is added. A test that writes another lesson
        // adds a catalog for the same folder again before opening it.
        Content::AddCatalog(std::make_unique<FolderCatalog>(folder + "/lessons"));
        HelperPop::Open(Content::Get<HelperAsset>("Help_Start"));
        Until([&] { return IsOpen("Pop_Helper"); });  // what comes later interrupts a lesson
    }
    // Writes one lesson, replacing a file of the same key. The stream is a temporary, so the file
    // is closed and complete on return. Indentation carries the structure: the book at the margin,
    // a step at four spaces, its part at eight. Only one part is appended, so a page argument with
    // several steps must bring the parts of all but the last.
    void Write(const std::string& key, const std::string& book, const std::string& page) {
        std::ofstream(folder + "/lessons/" + key + ".guide")
            << book << "\n    " << page << "\n        part TC=one EN=one JP=one\n";
    }
    bool IsOpen(const char* key) { return bool(Panels().GetSceneUI(key)); }

    GuideSystem* guide = nullptr;
};

// Follows the chain from First to Second: a point step that is answered on the game's own popup,
// then a page step, then the end of the training.
TEST_F(Guide, LeadsThePlayersFingerAndThenToTheNextLesson) {
    Await(guide->OpenGuidebook("First"));
    EXPECT_TRUE(guide->IsBeginnerTrain);
    EXPECT_EQ(guide->GuidebookPrefs(), "First");
    // First points at "close" in Pop_Helper. Button 9903 belongs to the same popup but is not the
    // target, so the tap must throw rather than get through.
    EXPECT_THROW(Do("tap Pop_Helper/9903"), InvalidOperationException) << "only the target takes taps";
    // The tap on the guide's button must also reach the real "close" button, otherwise Pop_Helper
    // would stay open and the wait would fail.
    Do("tap _targetButton\n wait gone Pop_Helper");
    EXPECT_EQ(guide->GuidebookPrefs(), "");
    // The lesson open now is Second. Finishing First has opened it without another call to
    // OpenGuidebook.
    EXPECT_TRUE(guide->HasGuidebook());
    Do("tap _nextButton");
    Until([&] { return guide->BeginnerTrainCompleted; });
    EXPECT_FALSE(guide->HasGuidebook() || guide->IsBeginnerTrain);
    Await(guide->OpenGuidebook("First"));
    EXPECT_FALSE(guide->HasGuidebook()) << "the first lessons are over";
}

// Nobody can go back to a page that has gone unseen.
TEST_F(Guide, TakesOneStepForTwoQuickTaps) {
    // Makes a step with its part, ending in the four spaces that indent the next step. The text is
    // the same in all three languages, so the checks don't depend on the language set.
    auto step = [](const std::string& step, const std::string& text) {
        return step + "\n        part TC=" + text + " EN=" + text + " JP=" + text + "\n    ";
    };
    const std::string kOnward = "point _buttonright TargetUI=Pop_Tip";
    // Five steps: two pages, two points at the same button, and a last page whose text "one" comes
    // from Write.
    Write("Steps", "guidebook",
          step("page", "first") + step("page", "second") + step(kOnward, "third") + step(kOnward, "fourth") +
              "page");
    Content::AddCatalog(std::make_unique<FolderCatalog>(folder + "/lessons"));
    TipPop::Open(Content::Get<TipAsset>("Tip_Counter"));
    Do("wait Pop_Tip");
    Await(guide->OpenGuidebook("Steps"));
    // Two quick taps on "first" must stop at "second"; if both counted, "third" would show after
    // the half second. The same is tried with the target button: two taps on "third" must stop at
    // "fourth". The waits of 0.5 give a wrong second step time to appear before the text is
    // checked.
    Do("wait first\n tap _nextButton 2\n wait 0.5\n expect _contentTexts second\n tap _nextButton\n"
       "wait third\n tap _targetButton 2\n wait 0.5\n expect _contentTexts fourth\n"
       "wait _buttonright\n tap _targetButton\n wait one\n wait gone _buttonright");
}

// Pop_Mail is never opened here, so the first step could wait forever. Pop_Helper, the screen of
// the second step, is open already, and the tap can close it only if the lesson has gone straight
// to that step.
TEST_F(Guide, LeavesOutTheWayToWhereThePlayerIs) {
    Write("Way", "guidebook",
          "point nobody TargetUI=Pop_Mail WaitUILoad=true\n        part TC=one EN=one JP=one\n"
          "    point close TargetUI=Pop_Helper");
    Content::AddCatalog(std::make_unique<FolderCatalog>(folder + "/lessons"));
    Await(guide->OpenGuidebook("Way"));
    Do("tap _targetButton\n wait gone Pop_Helper");
}

TEST_F(Guide, ExplainsAScreenInPlaceOfItsOwnInstruction) {
    // The hook is static and outlives the test, so it is emptied again at the end.
    UIBase::ShowInstruction = &SystemInstructionPop::ShowOnce;
    // The three frames leave time for an instruction to open after the panel itself.
    auto visit = [] {
        Await(Panels().OpenPanelAsync("Pop_PersonalProfile"));
        for (int i = 0; i < 3; ++i) Loop::Step(0.01);
    };
    Await(guide->OpenGuidebook("First"));
    visit();
    guide->CloseGuidebook(true);
    Panels().Previous();
    // No lesson is open on this second visit, so nothing holds the instruction back now. It stays
    // away only if the visit during the lesson has already counted as the one showing.
    visit();
    EXPECT_FALSE(IsOpen("Pop_SystemInstruction"));
    UIBase::ShowInstruction = {};
}

TEST_F(Guide, StepsAsideForQuestionsAndErrors) {
    Await(guide->OpenGuidebook("First"));
    // The notice opens above a lesson that blocks other buttons. It must still take its own tap,
    // and the lesson must then go on with the same target.
    ShowNotice(1, 2);
    Do("tap Pop_MessageText/9903\n wait gone Pop_MessageText\n tap _targetButton\n wait gone Pop_Helper");
}

TEST_F(Guide, CanBeSkippedForGood) {
    Await(guide->OpenGuidebook("First"));
    // Skipping asks first. "close" declines and keeps the lesson, while 9903 in the second round
    // confirms.
    Do("tap _skipButton\n tap Pop_MessageText/close\n wait gone Pop_MessageText");
    EXPECT_TRUE(guide->HasGuidebook());
    Do("tap _skipButton\n tap Pop_MessageText/9903\n wait gone _skipButton");
    EXPECT_TRUE(guide->SkipBeginnerTrain());
    EXPECT_FALSE(guide->HasGuidebook() || guide->IsBeginnerTrain);
    Await(guide->OpenGuidebook("First"));
    EXPECT_FALSE(guide->HasGuidebook());
    // Opening through the asset works even though the skip is set, whereas the same lesson opened
    // through the system was refused just above.
    Content::Get<GuidebookAsset>("First")->OpenGuidebook();
    EXPECT_TRUE(guide->HasGuidebook()) << "its author tries it out";
}

// The player is neither locked in nor told that he has learned what he hasn't seen.
TEST_F(Guide, BreaksOffWhereItsTargetIsMissing) {
    Await(guide->OpenGuidebook("Other"));
    // An answer stays away, and nobody has told the game yet whether to ask once more.
    server.SetFault({.silent = true});
    System<MonsterSystem>().SendGetMonsterListPacket({}, true);
    // A minute of game time passes with the request unanswered. The missing Pop_Mail must not end
    // the lesson while an answer is still outstanding.
    for (int second = 0; second < 60; ++second) Loop::Step(1);
    EXPECT_TRUE(guide->HasGuidebook());
    // With the request dropped nothing is pending any more, and from here the lesson may give up
    // on its target.
    KivoClientSocketController::Current()->ForgetRequests();
    Until([&] {
        Loop::Step(1);
        return !guide->HasGuidebook();
    });
    // Breaking off keeps the saved key, unlike finishing, which clears it in the first test.
    EXPECT_EQ(guide->GuidebookPrefs(), "Other");
    // This button is not a target of the lesson, so the tap works only if the guide has let go of
    // the screen.
    Do("tap Pop_Helper/9903\n wait gone Pop_Helper");
}

// The end of a session closes the lesson but leaves its saved key, which marks it as unfinished.
TEST_F(Guide, ComesBackAfterALostSession) {
    Await(guide->OpenGuidebook("First"));
    application->OnSessionEnd();
    EXPECT_FALSE(guide->HasGuidebook());
    EXPECT_EQ(guide->GuidebookPrefs(), "First") << "home opens it again";
}

// Their triggers may still come when another lesson is open, or none.
TEST_F(Guide, LeavesNothingBehindThatWaits) {
    Write("Waits", "guidebook", "page WaitMonsterTransferAnimations=true");
    Content::AddCatalog(std::make_unique<FolderCatalog>(folder + "/lessons"));
    Await(guide->OpenGuidebook("Waits"));
    guide->CloseGuidebook(true);
    Await(guide->OpenGuidebook("First"));
    // The trigger belongs to Waits, which was closed while waiting for it. If it still had an
    // effect, First would move on and its target button would be gone.
    guide->OnMonsterTrasferAnimationsFinished();
    Do("tap _targetButton\n wait gone Pop_Helper");
}

TEST_F(Guide, ARefusedRefinementIsTriedAgain) {
    Write("Refine", "guidebook",
          "point close TargetUI=Pop_Helper\n        part TC=one EN=one JP=one\n"
          "    page WaitEquipUpgradeAnimations=true");
    Content::AddCatalog(std::make_unique<FolderCatalog>(folder + "/lessons"));
    System<ItemSystem>().ModifyUserItem(kRefining, 1, QuantityChange::Add);
    auto target = Panels().GetSceneUI("Pop_Helper")->Holder().FindNamed("close")->Get<UIButton>();
    // Without its own handler the button no longer closes Pop_Helper, so the target is still there
    // for the second try.
    target->onClick.Clear();
    Await(guide->OpenGuidebook("Refine"));
    // After each tap the lesson waits on its second step with neither button shown. In round one
    // the refusal takes it back to the first step, which is why round two finds _targetButton
    // again. Round two is not refused, so the wait lasts until the animations are reported
    // finished.
    for (int tries : {1, 2}) {
        Do("tap _targetButton\n wait gone _targetButton\n wait 0.2\n wait gone _nextButton");
        if (tries == 1) guide->OnEquipUpgradeRefused();
    }
    guide->OnAfterEquipUpgradeAnimationsFinished();
    Do("tap _nextButton\n wait gone _nextButton");
    EXPECT_FALSE(guide->HasGuidebook());
}

// Whoever left the screen in the second before the lesson leads back would never meet it again.
TEST_F(Guide, HoldsWhoeverSaysNoUntilItLeadsBack) {
    Write("Transfer", "guidebook",
          "point close TargetUI=Pop_Helper\n        part TC=one EN=one JP=one\n"
          "    page WaitMonsterTransferAnimations=true");
    Content::AddCatalog(std::make_unique<FolderCatalog>(folder + "/lessons"));
    auto target = Panels().GetSceneUI("Pop_Helper")->Holder().FindNamed("close")->Get<UIButton>();
    target->onClick.Clear();
    // The target now asks a question instead of closing Pop_Helper, so the lesson has a notice to
    // wait for and a screen to return to.
    target->onClick.Add([] { ShowNotice(1, 2); });
    Await(guide->OpenGuidebook("Transfer"));
    Do("tap _targetButton\n tap Pop_MessageText/9903\n wait gone Pop_MessageText");
    // The screen is covered first and the target button appears later. Checking in this order
    // shows that there is no gap in which the player could tap something else.
    Until([&] { return UIPointer::IsCovered(target->Holder()); });
    EXPECT_EQ(VisibleTree("Pop_Guide").find("_targetButton"), std::string::npos) << "only now";
    Do("wait _targetButton");
}

TEST_F(Guide, FindsAMonsterWhereverItStands) {
    Write("Monster", "guidebook", "point Monster_1 TargetUI=Page_Monster WaitUILoad=true");
    Content::AddCatalog(std::make_unique<FolderCatalog>(folder + "/lessons"));
    Do("tap Pop_Helper/9903\n wait gone Pop_Helper");
    Await(System<MonsterSystem>().SendGetMonsterListPacket({}, false));
    // The lesson opens before its page does. Its only step has WaitUILoad and no later step to
    // jump to, so it has to wait until Page_Monster opens and then find Monster_1 there.
    Await(guide->OpenGuidebook("Monster"));
    Await(Panels().OpenPanelAsync("Page_Monster"));
    Do("tap _targetButton\n wait Pop_MonsterInfo");
}
