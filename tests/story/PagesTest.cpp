// The picture book, the talks between the isles, and the way to and from the story battle.
#include "engine/content/Scenes.h"
#include "story/pages/DramaTalkUIPage.h"
#include "story/pages/ProloguePage.h"
#include "story/story_battle/StorySceneLauncher.h"
#include "story/story_battle/StoryScript.h"
#include "tests/app/PanelsFixture.h"

class StoryPages : public PanelsTest {
protected:
    template <class TPage>
    Ref<TPage> OpenPage() {
        return Await(Panels().OpenPageAsync<TPage>());
    }
    // Moves game time in frames of 0.05 seconds without sleeping, so Pass(2.5f) is about fifty
    // frames.
    static void Pass(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.05f) Loop::Step(0.05);
    }
    // The text of each page is its index, in Traditional Chinese only. A test that reads the text
    // must set that language first.
    static std::shared_ptr<StorybookSO> Book(size_t pages) {
        auto book = std::make_shared<StorybookSO>();
        for (size_t i = 0; i < pages; ++i)
            book->pages.push_back({.traditionalChinese = std::to_string(i), .english = "", .japanese = ""});
        return book;
    }
};

TEST_F(StoryPages, ATapCompletesAPageOfTheBookOrTurnsIt) {
    GameSetting::SetGameLanguage(GameSetting::LanguageType::Traditional_Chinese);
    auto page = OpenPage<ProloguePage>();
    int closed = 0;
    page->OnStoryBookClosed.Add([&] { ++closed; });
    page->ReceiveMessage({Book(2)});
    Pass(0.3f);
    auto text = page->Holder().FindNamed("contentText")->Get<UIText>();
    // After 0.3 seconds the text is set but still fully transparent, so the next tap completes the
    // page instead of turning it.
    EXPECT_EQ(text->Tint().a, 0);
    Do("tap nextButton");
    EXPECT_EQ(text->Tint().a, 1) << "all of it at once";
    EXPECT_EQ(text->Text(), "0");
    Do("tap nextButton");
    // This time no tap helps: the page has time to appear by itself, so the following tap already
    // leaves the last page.
    Pass(2.5f);
    EXPECT_EQ(text->Text(), "1");
    Do("tap nextButton");
    // Leaving the last page starts a fade, and the book reports its closing only after it. A tap
    // during the fade cuts it short.
    EXPECT_EQ(closed, 0);
    Do("tap nextButton");  // while it fades
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(page);
}

// With no page to show there is nothing to tap, so the book must report its end by itself, and
// only once.
TEST_F(StoryPages, AnEmptyBookClosesAtOnce) {
    auto page = OpenPage<ProloguePage>();
    int closed = 0;
    page->OnStoryBookClosed.Add([&] { ++closed; });
    page->ReceiveMessage({Book(0)});
    Pass(0.1f);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(page);
}

TEST_F(StoryPages, ATalkIsWrittenToItsEndBeforeItCanBeLeft) {
    // The first case lists its rows out of order, so text 10 shows only if OrderBy decides and not
    // the position in the list.
    struct {
        const char* name;
        std::vector<StageDialogueDataModel> rows;
        bool shown;
    } cases[] = {{"the first by order",
                  {{.OrderBy = 2, .TriggerType = 1, .DialogueTextId = 20},
                   {.OrderBy = 1, .TriggerType = 1, .DialogueTextId = 10}},
                  true},
                 {"nothing to say", {}, false},
                 {"another occasion", {{.OrderBy = 1, .TriggerType = 2}}, false}};
    for (auto& c : cases) {
        SCOPED_TRACE(c.name);
        auto page = OpenPage<DramaTalkUIPage>();
        int ended = 0;
        page->OnDramaTalkEnd.Add([&] { ++ended; });
        page->ReceiveMessage({"StageDialogueData", c.rows});
        // A talk with nothing to show ends within ReceiveMessage itself, before another frame
        // runs.
        EXPECT_EQ(ended, c.shown ? 0 : 1);
        if (c.shown) {
            EXPECT_EQ(page->Holder().FindNamed("_textContent")->Get<UIText>()->Text(), "DIALOGUE_10");
            Do("tap _buttonScreen\n wait 0.05");
            EXPECT_EQ(ended, 1);
        }
        Pass(1.5f);
        Until([&] { return !page; });
        // Counted again once the page is gone, so that closing it doesn't report the end a second
        // time.
        EXPECT_EQ(ended, 1);
    }
}

TEST_F(StoryPages, TheStoryBattleLeadsHomeAtItsEndAndBefore) {
    // Both must outlive LoadScene, since the test goes on using them in the story scene and in the
    // second round.
    application->Holder().KeepAcrossScenes();
    Panels().Holder().KeepAcrossScenes();
    for (bool toTheEnd : {true, false}) {
        // Otherwise the "002_Main" left by the first round would satisfy the check of the second.
        application->Scene.clear();
        Await(LoadScene("006_Story"));
        Await(SceneLauncher::Instance()->CreateMainPage());
        Pass(4);
        auto story = SceneLauncher::Instance()->Holder().GetInChildren<StoryScript>();
        // Stops the test here if the script is missing, because the next lines dereference it.
        ASSERT_TRUE(story);
        EXPECT_EQ(story->GameStatus, StoryScript::Status::Dialogue);
        EXPECT_EQ(application->Scene, "");
        if (toTheEnd)
            story->GameStatus = StoryScript::Status::End;
        else
            Do("tap MainPage_Story/button");
        Pass(0.2f);
        EXPECT_EQ(application->Scene, "002_Main") << toTheEnd;
    }
}
