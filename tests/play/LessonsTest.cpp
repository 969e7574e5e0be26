// All lessons, as players meet them: each page comes, says its text without hiding what it points to, and
// leads on to the next.
#include <functional>
#include <future>
#include <map>
#include <set>

#include "engine/content/Outline.h"
#include "engine/content/ReadFile.h"
#include "server/World.h"
#include "tests/play/PlayFixture.h"

// Each language in another shape of the window.
struct Edition {
    const char *language, *text, *skip, *shape;
};
// Later works out an edition's place from its address in this array, so pass references to these
// elements and not copies. The second column is both the key of a page's text and the name of the
// device's data folder, so it has to differ from row to row.
static constexpr Edition kEditions[] = {
    {"1", "TC", "跳過", "540 960"}, {"3", "EN", "Skip", "430 960"}, {"4", "JP", "スキップ", "1280 800"}};

// The first setting of that name wins. A missing setting and one with an empty value look the same
// to the caller, which is why Read can test for a missing translation by comparing with "".
static std::string ValueOf(const Outline& item, std::string_view name) {
    for (const auto& setting : item.settings)
        if (setting.name == name) return setting.value;
    return "";
}

class LessonsTest : public PlayTest {
protected:
    // All editions at once.
    void Play(const std::function<std::string(const Edition&)>& scriptFor) {
        std::map<std::string, std::future<std::string>> outputs;
        // The script is built in the lambda's capture, on this thread, before the client's thread
        // starts. That lets Read insert into the member `read` without a lock.
        for (const Edition& edition : kEditions)
            outputs[edition.text] =
                std::async(std::launch::async, [this, &edition, script = scriptFor(edition)] {
                    return PlayTest::Play(script, edition.text);
                });
        for (auto& [name, output] : outputs) EXPECT_EQ(FaultsIn(output.get()), "") << name;
    }
    static std::string Choose(const Edition& edition) {
        return Format("language {0}\n size {1}\n", edition.language, edition.shape);
    }

    // What the player does before the page comes.
    static std::string Before(const Outline& page, const Edition& edition) {
        if (ValueOf(page, "WaitMonsterTransferAnimations") == "true")
            // Who says no at first is led back to where it was asked.
            return "tap Pop_MessageText/_declineButton\n wait gone Pop_MessageText\n tap _targetButton\n"
                   "tap Pop_MessageText/_button2\n wait TalkBG\n call SkipShow\n tap "
                   "Pop_MessageText/_button1\n";
        if (ValueOf(page, "WaitCachaponAnimations") == "true")
            return Format("tap Page_CachaponPlay/{0}\n wait TalkBG\n call SkipShow\n tap screenBtn\n",
                          edition.skip);
        return "";
    }
    // `gone`: how many points the player needs no more, who is already there.
    std::string Read(const std::string& lesson, const Edition& edition, int gone = 0) {
        std::string file = "content/guides/Guidebook_" + lesson + ".guide", script;
        // The test's last step looks for the directory's own entries in this set, so the path must
        // be spelled the way directory_iterator gives it.
        read.insert(file);
        const Outline guide = Outline::Parse(ReadFile(file), file);
        for (const Outline& page : guide.items.at(0).items) {
            for (const Edition& each : kEditions)
                EXPECT_NE(ValueOf(page.items.at(0), each.text), "") << file << ":" << page.line;
            // The count falls only at pages that are points. With `gone` 2 the first two points
            // are left out and the third is played, while other pages between them stay. The check
            // for all languages has run by now, so it covers skipped pages as well.
            if (page.Word(0) == "point" && gone-- > 0) continue;
            std::string text = ValueOf(page.items.at(0), edition.text);
            script += Before(page, edition) + "wait Pop_Guide/\"" + text + "\"\n hurry on\n wait 0.6\n";
            script +=
                "hurry off\n wait gone _pagePacketWait\n say \"at " + lesson + ": " + text + "\"\n faults\n";
            bool grows = ValueOf(page, "WaitMonsterLevelUp") == "true";  // twice
            if (grows) script += "tap _targetButton\n wait 1\n";
            // A point is left by tapping the very thing it points to, so the next page finds the
            // game where that tap has led.
            script += page.Word(0) == "point" ? "tap _targetButton\n" : "tap _nextButton\n";
        }
        return script;
    }

    // The first lessons, to their end.
    std::string First(const Edition& edition) {
        const std::string kOnward = "tap _groupButtonBotttom/caption\n";
        std::string script = Read("mainquest", edition);
        // Stage 1 follows the main quest's guide directly, and the later ones are reached through
        // the result page's button. After stage5 that button has to wait until the reward windows
        // below are closed.
        for (const char* stage : {"stage1", "stage2", "stage3", "stage4", "stage5"})
            script += (stage != std::string("stage1") ? kOnward : "") + Read(stage, edition) +
                      "hurry on\n wait _groupButtonBotttom/caption\n hurry off\n";
        script += "wait Pop_BurstReward\n call Confirm\n tap Pop_MessageGetItem/_buttonClose\n" +
                  ("wait gone Pop_MessageGetItem\n" + kOnward);
        // The number is passed to Read as `gone`. Only the first pair is spelled out, because a
        // bare braced pair has no type from which the list's could be deduced.
        for (auto [lesson, gone] : {std::pair("lvup1", 0),
                                    {"equip", 2},
                                    {"transfer1", 1},
                                    {"lvup2", 0},
                                    {"transfer2", 0},
                                    {"gacha", 0},
                                    {"farewell", 0}})
            script += Read(lesson, edition, gone);
        return script + "wait gone Pop_Guide\n tap ZVToggle_MainPage\n";
    }

    // Those that come with what the player opens later, before a battle or on the map after one. They are
    // shared out among the editions.
    std::string Later(const Edition& edition) {
        // The row's stage replaces {0} further down. kMap ends in a space, since the strings built
        // on it add the argument for Page_Map.
        const std::string kBattle = "stage {0}\n battle {0} 1\n",
                          kMap =
                              "stage 1\n battle 1 1\n wait gone MainPage_Battle\n wait MainPage_Battle\n "
                              "wait 0.5\n stage {0}\n open Page_Map ",
                          kOnward = kMap + "MoveToNextSmallIsland\n",
                          kBack = kMap + "GoToIslandsResetBattleAndCheckForGuide\n",
                          kStory =
                              kOnward + "hurry on\n wait _buttonScreen\n hurry off\n tap _buttonScreen\n";
        const struct {
            int stage;
            const char* lesson;
            std::string comes;
        } kLater[] = {{11, "stage11", kBattle},  {21, "Material", kOnward}, {26, "Material2", kBack},
                      {31, "dispatch", kOnward}, {31, "stage31", kBattle},  {36, "difficult", kBack},
                      {41, "Guild", kOnward},    {41, "stage41", kBattle},  {51, "cursade", kStory},
                      {61, "arena", kOnward},    {101, "tower", kStory},    {150, "stage150", kBattle},
                      {151, "Hell", kStory},     {201, "altar", kStory}};
        std::string script;
        // Starts at the edition's own index and goes on in steps of three. Of the 14 rows the
        // first edition gets 0, 3, 6, 9 and 12, the second 1, 4, 7, 10 and 13, and the third 2, 5,
        // 8 and 11.
        for (size_t i = size_t(&edition - kEditions); i < std::size(kLater); i += std::size(kEditions))
            script += Format(kLater[i].comes, kLater[i].stage) + "hurry on\n wait Pop_Guide\n hurry off\n" +
                      Read(kLater[i].lesson, edition) + "wait gone Pop_Guide\n";
        return script;
    }

    std::set<std::string> read;  // the lessons' files
};

TEST_F(LessonsTest, LeadThroughTheLivingScreensToTheirEnd) {
    Play([&](const Edition& edition) {
        return kFirstLaunch + kLogIn + kInputName + Choose(edition) + kSkipIntro + First(edition);
    });
    // Called for what it does besides: it starts the server anew and opens `store`, which is null
    // until then.
    Restarted("Hazel");
    {
        World world(*store, 1);
        // The loop doesn't stop at the first match, because several devices have played. 201 is
        // the highest stage in kLater.
        for (int64_t id : store->Players(1))
            if (auto& account = world.PlayerOf(id).Part<ZVRR_AccountAUTH>(); account._UserName == "Hazel")
                account._GameStage = 201;
        world.Save();
    }
    Play([&](const Edition& edition) {
        return kLaunch + Choose(edition) + kLogIn + "wait MainPage_Main\n wait 1\n close Pop_BigGift\n" +
               Later(edition);
    });
    // This has to come after both runs, as First and Later fill `read` while they build their
    // scripts.
    for (const auto& file : fs::directory_iterator("content/guides"))
        EXPECT_TRUE(read.contains(file.path())) << "nobody meets " << file.path();
}
