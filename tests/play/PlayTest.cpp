// The client as players start it, driven by scripts, with a game server and a web side that these tests own
// and make fail.
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <future>
#include <nlohmann/json.hpp>
#include <random>

#include "data/state/UserData.h"
#include "data/tables/Stages.h"
#include "engine/content/ReadFile.h"
#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"
#include "framework/data/Sqlite.h"
#include "net/packets/AccountPacket.h"
#include "net/packets/CachaponPacket.h"
#include "net/packets/ChatPacket.h"
#include "net/packets/CommonClientPacket.h"
#include "net/packets/GuildPacket.h"
#include "net/packets/ItemPacket.h"
#include "net/packets/MonsterPacket.h"
#include "net/packets/RankPacket.h"
#include "net/packets/RichManPacket.h"
#include "net/packets/ShopPacket.h"
#include "net/packets/StagePacket.h"
#include "net/records/Account.h"
#include "server/Belongings.h"
#include "server/Guilds.h"
#include "server/LocalSide.h"
#include "server/Mailbox.h"
#include "tests/play/PlayFixture.h"

// Asked for while the home scene loads.
static constexpr int kItemList = int(ItemPacket::NetSysEvt::GET_ITEM_ARRAY);
// These numbers are given to SetFault as the purpose, which picks the request that goes wrong.
static constexpr int kMonsters = int(MonsterPacket::NetSysEvt::GET_MONSTER_ARRAY);
static constexpr int kRanking = int(RankPacket::NetSysEvt::Get_RankList);
static constexpr int kCreate = int(AccountPacket::NetSysEvt::ACCOUNT_CREATE);

// Expects the layout page to be open or on its way, and stops at the result page with the hurry
// taken back. Where to go from there is left to the script that follows.
static const std::string kFight = R"(
    wait _panelBattleLayout
    tap "開始戰鬥"
    hurry on
    wait Page_BattleResult
    hurry off
)";

TEST_F(PlayTest, FirstLaunchLeadsHomeAndTheSecondRemembers) {
    Play(kFirstLaunch + kLogIn + kBegin + "expect PlayerName Hazel");
    Play(kLaunch + kLogIn + "wait MainPage_Main\n expect PlayerName Hazel");
}

// Whoever leaves the game on the way to the first lesson, and there, goes on where that is due.
TEST_F(PlayTest, TheFirstMinutesCanBeLeftAtEachStep) {
    std::string turnPages;
    for (int tap = 0; tap < 8; ++tap) turnPages += "tap nextButton\n wait 0.2\n";  // two for each page
    // Each of the first three holds the whole way from log-in to its point, so kBattle contains
    // kBook, and that contains kVideo. kLesson stands alone, for a player whose story is already
    // behind them.
    const std::string kVideo = "wait skipButton\n",
                      kBook = kVideo + "hurry on\n wait Page_Prologue\n hurry off\n",
                      kBattle = kBook + turnPages + "wait MainPage_Story\n", kLesson = "wait _skipButton\n";
    Play(kFirstLaunch + kLogIn + "wait Pop_InputUserName\n");
    // Each step is a launch of its own on the same device, and the client ends where the step
    // does. The fourth goes from the story into the lesson, so the fifth expects the lesson right
    // after log-in. The sixth leaves during a battle's preparation, and the seventh must find the
    // lesson again.
    for (const std::string& step :
         {kInputName + kVideo, kBook, kBattle, kBattle + "tap MainPage_Story/button\n" + kLesson, kLesson,
          kLesson + "battle 1 1\n wait _panelBattleLayout\n", kLesson})
        Play(kLaunch + kLogIn + step);
}

TEST_F(PlayTest, WhatNewPlayersAgreeToCanBeRead) {
    // Only the last part of the path is taken, because the pages name the folder below the
    // player's home and not where this machine has it.
    const std::string own = fs::path(OwnFolder()).filename();
    for (const char* page :
         {"zh-tw/service", "zh-tw/privacy", "en/service", "en/privacy", "jp/service", "jp/privacy"}) {
        std::string file = folder / "published/web/policies" / (page + std::string(".html"));
        EXPECT_NE(ReadFile(file).find("~/.local/share/" + own), std::string::npos)
            << page << " says where the game lies";
    }
}

TEST_F(PlayTest, HomePageLeadsToWhatIsThereAndSaysWhatIsLocked) {
    // The steps build on one another: the amount in the backpack is read after both rewards were
    // taken, and a closed window is waited away before the home page is used again.
    Play(kFirstLaunch + kLogIn + kBegin + R"(
        tap buttonTask
        tap Pop_Task/領取
        expect Pop_MessageGetItem/header/title 獲得獎勵
        tap Pop_MessageGetItem/確定
        tap Pop_Task/frame/close
        wait gone Pop_Task
        tap buttonOffineProfit
        tap _dailyCrystal/_receiveButton
        tap Pop_MessageGetItem/確定
        tap Pop_OfflineProfit/frame/close
        wait gone Pop_OfflineProfit
        tap ZVToggle_Backpack
        expect Page_Top/amount#5 355
        tap ZVToggle_MainPage
        wait gone Page_Backpack
        tap buttonGuild
        wait Pop_MessageText
    )");
}

TEST_F(PlayTest, FirstWhistleBringsAMonster) {
    Play(kFirstLaunch + kLogIn + kBegin + R"(
        tap ZVToggle_Recruit
        tap "招募一次"
        tap Page_CachaponPlay/"跳過"
        wait Page_RewardShow
        wait Page_RewardShow/TalkBG
        tap Page_RewardShow/"跳過"
        tap screenBtn
        wait gone Page_CachaponResult
        expect Page_Top/amount 0
        tap "機率說明"
        tap Pop_CachaponInfo/frame/close
        wait gone Pop_CachaponInfo
        tap ZVToggle_Monster
        expect Page_Monster/bag/amount 6/50
    )");
    // Restarted reads the database after the server was stopped, so this count is what was stored
    // and not merely what the client showed.
    Player player = Restarted("Hazel");
    EXPECT_EQ(player.Part<ZVRR_AccountAUTH>()._CachaponNum, 1);
}

TEST_F(PlayTest, LinkedAccountComesBackOnAnotherDevice) {
    // Used on both devices. The first time it links Hazel's account to the address, and the second
    // time the same address has to lead back to it.
    const std::string signIn = R"(
        tap _inputIdentity
        type "hazel@example.com"
        tap Pop_SignIn/_buttonConfirm
        wait Pop_MessageText
    )";
    Play(kFirstLaunch + kLogIn + kBegin + "tap buttonSetting\n tap Slot_Binding/_button\n" + signIn +
         "expect Slot_Binding/_textState 已綁定");
    // Another device name means another data folder, so nothing of the first device's settings is
    // at hand, and only the sign-in can bring Hazel back.
    Play(kFirstLaunch + R"(
        tap _buttonDataInherit
        tap Pop_AccountAndroid/_textServerName
        tap Pop_ServerSelect/台灣
        tap Pop_ServerSelect/餅屑森
        wait gone Pop_ServerSelect
        tap "使用 Google 登入"
    )" + signIn +
             R"(
        tap Pop_MessageText/確定
        wait gone Pop_MessageText
        tap Pop_AccountAndroid/frame/close
        wait gone Pop_AccountAndroid
    )" + kLogIn +
             "wait MainPage_Main\n expect PlayerName Hazel",
         "another");
}

TEST_F(PlayTest, MonsterBookPaysForWhomThePlayerHas) {
    Play(kFirstLaunch + kLogIn + kBegin + R"(
        tap buttonSetting
        tap Pop_SettingAndroid/book
        wait Pop_MonsterFiles/RowRedDots#3
        tap "草地瞌睡蟲"
        tap Pop_MonsterInfo/ChestBtn
        tap "確定"
        wait gone Pop_MessageGetItem
    )");
}

// A new account in its place would lose the player's game.
TEST_F(PlayTest, UnreadablePasswordIsKeptAndTold) {
    Play(kFirstLaunch + kLogIn + kBegin);
    std::ifstream file(folder / "player/settings.json");
    auto settings = nlohmann::json::parse(file);
    // The password is kept under the id of its server, so the key has to be put together from the
    // settings themselves.
    std::string key = "User.Password." + std::to_string(settings.at("User.ServerId").get<int>());
    settings.at(key) = "c3BvaWx0";
    settings.erase("Digest");
    std::ofstream(folder / "player/settings.json") << settings;
    // Logging in a second time has to end in a message again. Had the first attempt quietly made a
    // new account, the second would lead into the game.
    Play(kLaunch + kLogIn + "wait 哎呀！\n tap Pop_MessageText/確定\n wait gone Pop_MessageText\n" + kLogIn +
         "wait Pop_MessageText");
    std::ifstream after(folder / "player/settings.json");
    EXPECT_EQ(nlohmann::json::parse(after).at(key), "c3BvaWx0");
}

TEST_F(PlayTest, OutdatedClientAsksForItsUpdate) {
    // The folder belongs to version 1.0.0 and the file now asks for at least 1.0.1, so the script
    // meets the update window before there is anything to log in to.
    std::ofstream(folder / "published/web/1.0.0/GameData/app.json")
        << R"({"m_MinProgramVersionNumber": "1.0.1"})";
    Play("wait 更新遊戲\n tap 更新遊戲");
}

TEST_F(PlayTest, BrokenDownloadIsTriedAgain) {
    // The game has been published anew since this client was made.
    std::string changed = folder / "new.db";
    fs::copy(program / "data.db", changed);
    // The temporary connection ends with this statement, so the copy is closed before the
    // publishing program opens it.
    Zavel::Data::Sqlite(changed).Run("UPDATE lnterfacelanguage SET ZHTW = '新' WHERE Id = 101");
    fs::create_directories(folder / "packages/DownloadDependencies");
    std::ofstream(folder / "packages/DownloadDependencies/New.txt") << "a new text";
    std::string publish =
        Format("'{0}' '{1}' '{2}' '{3}' '{4}'", (program / "publish").string(), changed,
               (folder / "published").string(), (folder / "packages").string(), (program / "keys").string());
    // Without the new edition there would be nothing to download and the rest would say nothing,
    // so the test stops here.
    ASSERT_EQ(system(publish.c_str()), 0);
    // The fault is set once publishing is done. The first download breaks off and the second has
    // to bring the whole table, which shows in the caption that was changed above.
    side->web.SetFault({.path = "/1.0.0/GameData/data.db", .breakOff = true});
    Play("tap 開始下載\n wait 重試\n tap 重試\n wait _buttonStart\n expect _buttonStart/caption 新");
    EXPECT_FALSE(fs::is_empty(folder / "player/Packages"));
}

TEST_F(PlayTest, LostAnswerIsFetchedByTryingAgain) {
    // The request gets no answer, so the client offers to try again. The same run then goes on
    // into the game, without a new launch.
    side->game.SetFault({.purpose = kItemList, .silent = true});
    Play(kFirstLaunch + kLogIn + "tap _retryButton\n" + kBegin);
}

TEST_F(PlayTest, RestartDuringTheLoadBeginsAnew) {
    // The same silence as in the test before, but the player takes the other button. That gives up
    // the load, so the way through launch and log-in has to be gone again.
    side->game.SetFault({.purpose = kItemList, .silent = true});
    Play(kFirstLaunch + kLogIn + "tap _packetErrorPop/重新開始\n " + kLaunch + kLogIn + kBegin);
}

// With an empty roster, the next formation would be saved over the player's teams.
TEST_F(PlayTest, TheGameWaitsForWhatItCannotDoWithout) {
    // The two refusals are met differently. For the monsters the script must try again before the
    // home page comes, while for the ranking it is enough to confirm a message once that page is
    // there.
    side->game.SetFault({.purpose = kMonsters, .errorCode = 90003});
    side->game.SetFault({.purpose = kRanking, .errorCode = 90001});
    Play(kFirstLaunch + kLogIn + "tap _messageTextUIPop/再試一次\n wait MainPage_Main\n" +
         "tap _messageTextUIPop/確定\n" + kBegin);
}

TEST_F(PlayTest, AServerFailureIsToldAndLeavesAllUsable) {
    const std::string kTold = "tap Pop_MessageError/確定\n wait gone Pop_MessageError\n";
    constexpr int kReadChat =
        int(ChatPacket::NetSysEvt::TalkGetMessageList);  // refusals of it are kept quiet
    for (int purpose : {kCreate, kReadChat})
        side->game.SetFault({.purpose = purpose, .errorCode = 90003, .serverFailure = true});
    // The first failure hits the making of the account, so the player confirms it and logs in once
    // more. The second comes when the chat is opened, and the chat must still show its messages
    // afterwards.
    Play(kFirstLaunch + kLogIn + kTold + kLogIn + kBegin + "tap buttonChat\n" + kTold +
         "wait Pop_Chat/PlayerMessage");
}

// Its file is gone, with the copy of the first evening, and so is the account that this device knows.
TEST_F(PlayTest, DamagedPlayersArePutAsideAndThePlayerBeginsAnew) {
    Play(kFirstLaunch + kLogIn + kBegin);
    // The server has to be gone before its files are overwritten, or it could still have them open
    // and write to them.
    side.reset();
    // The copy is spoiled as well, since a readable one could be used in place of the damaged
    // file.
    for (const char* file : {"server/players.db", "server/players.db.copy"})
        std::ofstream(folder / file) << std::string(100'000, '?');
    side = std::make_unique<LocalSide>(folder / "server", folder / "published");
    EXPECT_TRUE(fs::exists(side->trouble.aside));
    Play(kLaunch + kLogIn + "tap Pop_MessageError/確定\n tap Pop_MessageText/確定\n" + kChooseName +
         "wait MainPage_Main");
}

// A newer version may keep things in places that this one would take for something else.
TEST_F(PlayTest, ANewerVersionsPlayersAreKeptAndExplained) {
    // Play names a server only while `side` is set. From here on the client runs its own, whose
    // database lies in the player's folder.
    side.reset();
    fs::create_directories(folder / "player/Server");
    const std::string path = folder / "player/Server/players.db";
    auto owner = [](const std::string& file) {
        Zavel::Data::Sqlite save(file);
        auto row = save.Query("SELECT owner FROM player");
        return row.Next() ? row.Text(0) : "";
    };
    {
        // The block closes the database before the client starts and has to move it.
        Zavel::Data::Sqlite save(path);
        save.Run("CREATE TABLE player (owner TEXT)");
        save.Run("INSERT INTO player VALUES ('Hazel')");
        save.SetVersion(PlayerStore::kVersion + 1);
    }
    // The message is printed so that its text lands in the output, where the check below looks for
    // the new file's name.
    std::string output = Play(R"(
        wait _messageTextUIPop
        print _messageTextUIPop
        tap _messageTextUIPop/確定
        wait gone _messageTextUIPop
    )" + kFirstLaunch + kLogIn +
                              kBegin);
    EXPECT_NE(output.find("已原封不動另存為 " + path + ".newer"), output.npos) << output;
    EXPECT_EQ(owner(path + ".newer"), "Hazel");
}

// The device's clock was two months ahead, and the game's days go on from there.
TEST_F(PlayTest, FestivalsGoOnAfterTheClockWasAhead) {
    side.reset();
    Play(kFirstLaunch + kLogIn + kBegin);
    const int64_t now = DateTime::Now().Ticks();
    // The first time is the present moment and the second is the game's time kept for it, 61 days
    // on. The store is a temporary, so the file is closed again before the client opens it.
    PlayerStore(folder / "player/Server/players.db").KeepTime({now, now + 61 * TimeSpan::kDay});
    Play(kLaunch + kLogIn + "wait MainPage_Main\n wait buttonLimitedTimeAction\n");
}

// In a window that isn't there it would play on unseen.
TEST_F(PlayTest, WithoutADisplayTheGameSaysSoAndEnds) {
    // Play is of no use here, as it passes --headless and demands a status of 0. A client that
    // hung would be ended by timeout, with a status other than 0 too, so only the hint in the
    // output proves that the game has spoken.
    auto [status, output] = Run(Format("SDL_VIDEODRIVER=offscreen timeout 60 '{0}' --data '{1}' 2>&1",
                                       (program / client).string(), (folder / "player").string()));
    EXPECT_NE(status, 0);
    EXPECT_NE(output.find("--headless"), output.npos) << output;
}

// Its settings hold the way into the account, and this client would write its own over them.
TEST_F(PlayTest, WhoOpensTheGameTwiceIsToldAndLosesNothing) {
    // The test itself holds the folder, as a first running game would, and the client started next
    // finds it taken.
    OccupyFolder(folder / "player");
    Play("tap _messageTextUIPop/關閉遊戲\n wait 10");
    // No settings file means that the second client has stopped before writing anything of its
    // own.
    EXPECT_FALSE(fs::exists(folder / "player/settings.json"));
}

TEST_F(PlayTest, BrokenHomePageLeavesAWayBack) {
    // Play changes into this folder before it starts the client, so the copy stands in for the
    // real content, and a screen can be removed without harm to other tests.
    fs::copy("content", folder / "content", fs::copy_options::recursive);
    fs::remove(folder / "content/screens/MainPage_Main.screen");
    Play(kFirstLaunch + kLogIn + "tap _messageTextUIPop/重新開始\n" + kLaunch);
    EXPECT_FALSE(fs::is_empty(folder / "player/ErrorLog"));
}

TEST_F(PlayTest, EndedSessionLeadsToTheStartPage) {
    // Unlike a refusal that can be tried again, this one leads out of the game when confirmed, so
    // launch and log-in follow in the same run.
    side->game.SetFault({.purpose = kItemList, .errorCode = 91006, .serverFailure = true});
    Play(kFirstLaunch + kLogIn + "tap Pop_MessageError/確定\n " + kLaunch + kLogIn + kBegin);
}

TEST_F(PlayTest, DayTurnsWhileTheClientRuns) {
    // The turn of the day brings one message and closes the open window. Opened again, the window
    // must still be there after two seconds, with no second message over it.
    Play(kFirstLaunch + kLogIn + kBegin + R"(
        open Pop_Social
        tap Pop_SystemInstruction/確定
        wait gone Pop_SystemInstruction
        midnight
        tap Pop_MessageText/確定
        wait gone Pop_Social
        open Pop_Social
        wait Pop_Social
        wait 2
        wait gone Pop_MessageText
        wait Pop_Social
    )");
}

TEST_F(PlayTest, WonStagesAreKeptAndLeadOn) {
    const std::string name = "Hazel";
    Play(kFirstLaunch + kLogIn + kBegin);
    // The amounts to compare with are taken after the first run, because the first minutes may
    // already have given the player something.
    Player before = Restarted(name);
    int gold = ItemCount(before, kSoulGold), bread = ItemCount(before, kMonsterExperience);
    Play(kLaunch + kLogIn + "wait MainPage_Main\n battle 1 1\n" + kFight + "tap 下一關\n" + kFight +
         "tap 首頁\n wait MainPage_Main\n expect _stageText \"第 3 關\"");
    Player after = Restarted(name);
    EXPECT_EQ(after.Part<ZVRR_AccountAUTH>()._GameStage, 3);
    ServerTables tables;
    // The reward lookup takes no table as an argument, so these have to stay in use until `given`
    // has been called for the last time.
    GameTables::InUse inUse(tables);
    // Adds up all rows for the item over the two stages won, as one stage may list an item more
    // than once.
    auto given = [&](int item) {
        int total = 0;
        for (int stage : {1, 2})
            for (const auto& row : SelectStageRewardByStageId(stage))
                if (row.ItemId == item) total += row.Quantity;
        return total;
    };
    EXPECT_EQ(ItemCount(after, kSoulGold), gold + given(kSoulGold));
    // A quick victory brings a bonus besides.
    EXPECT_GE(ItemCount(after, kMonsterExperience), bread + given(kMonsterExperience));
    Play(kLaunch + kLogIn + "wait MainPage_Main\n expect _stageText \"第 3 關\"");
}

// What is under way when the server fails, is slow or falls silent happens once, and the player is told what
// to do.
TEST_F(PlayTest, NothingIsLostAndNothingHappensTwice) {
    // The faults below are measured against this: an answer after 5500 is too late, while those
    // after 3500 and 1000 still arrive in time.
    constexpr int kPatience = 5000;  // milliseconds; no client waits longer for an answer
    constexpr int kAmber = 501, kSpice = 5102, kTimes = 4;
    const std::string kDraw = "tap 招募一次\n tap Pop_OKCancelMsg/確定\n";
    // One row for each deed. `begin` leads from the home page to the request, `again` repeats it
    // after a refusal, and `done` sees it through and comes back home, so that the next round can
    // begin there. `count` reads what the deed changes and `once` is the change that a single
    // success makes.
    const struct {
        std::string name;  // the player's too
        int purpose;
        std::string begin, again, done;  // `again`: once it was refused
        std::function<int(Player&)> count;
        int once;
        int stage = 0;         // where it is open
        bool hasTime = false;  // its answer may take minutes
    } deeds[] = {
        {"Draw", int(CachaponPacket::NetSysEvt::GetCachapon), "tap ZVToggle_Recruit\n" + kDraw, kDraw,
         "wait Page_CachaponPlay\n home\n", [](Player& player) { return ItemCount(player, kDiamondBalls); },
         -100, 50},
        {"Buy", int(ShopPacket::NetSysEvt::Commodity_Pay),
         "tap buttonStore\n tap \"濃郁香料 x8\"\n tap purchaseButton\n", "tap purchaseButton\n",
         "tap Pop_MessageGetItem/確定\n home\n", [](Player& player) { return ItemCount(player, kSpice); }, 8,
         50, true},
        {"Donate", int(GuildPacket::NetSysEvt::DONATE_GUILD),
         "tap buttonGuild\n wait Page_Guild/nameText\n wait 1\n close Pop_SystemInstruction\n"
         "tap Page_Guild/donateButton\n tap Pop_GuildDonate/donateButton\n",
         "wait gone Pop_GuildDonate\n tap Page_Guild/donateButton\n tap Pop_GuildDonate/donateButton\n",
         "wait activeText\n home\n", [](Player& player) { return ItemCount(player, kSoulGold); }, -3000, 50},
        {"Fight", int(StagePacket::NetSysEvt::GetStageReward),
         "battle {0} 1\n tap 開始戰鬥\n hurry on\n wait gone _panelBattleLayout\n",
         "tap Pop_MessageText/再試一次\n",
         "wait Page_BattleResult\n hurry off\n tap 首頁\n wait MainPage_Main\n",
         [](Player& player) { return player.Part<ZVRR_AccountAUTH>()._GameStage; }, 1},
    };
    // Nobody collects the outputs, yet this returns only when all clients have ended: the futures
    // come from std::async, and their destructors wait. Each deed's name is also its device, so
    // the clients share no folder.
    auto all = [&](auto script) {
        std::vector<std::future<std::string>> clients;
        for (auto& deed : deeds)
            clients.push_back(
                std::async(std::launch::async, [&, this] { return Play(script(deed), deed.name); }));
    };
    all([](auto& deed) { return kFirstLaunch + kLogIn + Replace(kBegin, "Hazel", deed.name); });

    std::map<std::string, int> before;
    for (auto& deed : deeds) {
        // Only the id is kept. The changes below go through the world's own player, because that
        // is the one World saves.
        int64_t id = Restarted(deed.name).Id;
        ServerTables tables;
        GameTables::InUse inUse(tables);
        World world(*store, 1);
        Player& player = world.PlayerOf(id);
        for (int item : {kAmber, int(kSoulGold), int(kDiamondBalls)}) AddItem(player, item, 100'000);
        auto& account = player.Part<ZVRR_AccountAUTH>();
        if (deed.stage) account._GameStage = deed.stage;
        account._CachaponNum = 1;  // the first draw is free
        // Luck decides some of the first fights.
        for (auto& monster : player.Part<ZVRR_MonsterList>()._DataList) monster._Level = 20;
        if (deed.name == "Donate") Guilds(world).Found(id, "Crumbs", {});
        world.Save();
        // Counted after the gifts and the stage were set, so that the difference at the end comes
        // from the four rounds alone.
        before[deed.name] = deed.count(player);
    }
    // This needs a loop of its own after the one above. Restarted puts a new server in place for
    // each deed, and faults set on an earlier one would be gone with it.
    for (auto& deed : deeds) {
        bool sentAgain = !deed.hasTime;  // when it was late; that comes at once
        for (GameServer::Fault fault :
             std::initializer_list<GameServer::Fault>{{.errorCode = kServerFailed},
                                                      {.errorCode = kDiskFull},
                                                      {.silent = true},
                                                      {.delay = kPatience + 500},
                                                      {.delay = kPatience - 1500, .skip = sentAgain},
                                                      {.delay = 1000, .skip = sentAgain}}) {
            // The four deeds use different requests, so clients that run side by side on one
            // server meet only the faults meant for them.
            fault.purpose = deed.purpose;
            side->game.SetFault(fault);
        }
    }
    all([](auto& deed) {
        // After a refusal the message has to be gone before the deed is tried again, as it lies
        // over the page.
        const std::string refused = "tap Pop_MessageError/確定\n wait gone Pop_MessageError\n" + deed.again,
                          retry = "tap _retryButton\n";
        std::string script = kLaunch + kLogIn + "wait MainPage_Main\n wait 1\n close Pop_BigGift\n";
        int time = 0;
        // Four rounds, as kTimes says. The first meets two refusals and a silence, the second an
        // answer that is too late, and the third a slow one that needs no retry. The last ends
        // half a second into the wait, before its answer is due. Deeds that have time skip the
        // retry in the second round.
        for (const std::string& until :
             {refused + refused + retry + deed.done, (deed.hasTime ? "" : retry) + deed.done, deed.done,
              std::string("wait _pagePacketWait\n hurry off\n wait 0.5")})  // and the player has gone
            script += Format(deed.begin, ++time) + until;
        return script;
    });
    for (auto& deed : deeds) {
        Player player = Restarted(deed.name);
        // The round that the player left counts as well. Four draws take 400, four purchases bring
        // 32, four gifts to the guild take 12,000, and four fights lead from stage 1 to 5. A lost
        // or doubled deed would miss these numbers by one step.
        EXPECT_EQ(deed.count(player), before[deed.name] + kTimes * deed.once) << deed.name;
    }
}

// A purchase may take minutes, but nobody has to sit through them.
TEST_F(PlayTest, ASlowPurchaseIsExplainedAndLeavesAWayBack) {
    constexpr int kAmber = 501, kSpice = 5102;
    Play(kFirstLaunch + kLogIn + kBegin);
    int amber = 0, spice = 0;
    {
        Player player = Restarted("Hazel");
        ServerTables tables;
        GameTables::InUse inUse(tables);
        AddItem(player, kAmber, 1000);
        player.Part<ZVRR_AccountAUTH>()._GameStage = 50;
        player.Save();
        amber = ItemCount(player, kAmber);
        spice = ItemCount(player, kSpice);
    }
    // Set only now, because Restarted above has replaced the server.
    side->game.SetFault({.purpose = int(ShopPacket::NetSysEvt::Commodity_Pay), .delay = 4000});
    Play(kLaunch + kLogIn + R"(
        wait MainPage_Main
        wait 1
        close Pop_BigGift
        tap buttonStore
        tap "濃郁香料 x8"
        tap purchaseButton
        hurry on
        wait _pagePacketWait/_slowNote
        hurry off
        tap _pagePacketWait/重新開始
    )" + kLaunch +
         kLogIn + "wait MainPage_Main");
    Player after = Restarted("Hazel");
    // Both comparisons have to agree. More spice with less amber passes, and so does no change at
    // all, since the player may leave before or after the purchase is made. Spice without payment,
    // or payment without spice, fails.
    EXPECT_EQ(ItemCount(after, kSpice) > spice, ItemCount(after, kAmber) < amber)
        << "paid for and had, or neither";
}

// The game is closed before its report has an answer, by a player in a hurry or by a crash.
TEST_F(PlayTest, AWonBattleOutlastsTheClosedGame) {
    Play(kFirstLaunch + kLogIn + kBegin);
    // Both times the report stays unanswered. With 0 the server has dealt with it and only the
    // answer is missing, and with the error it has refused it.
    for (int error : {0, int(kServerFailed)}) {
        side->game.SetFault(
            {.purpose = int(StagePacket::NetSysEvt::GetStageReward), .silent = true, .errorCode = error});
        // Stage 1 is fought in the first round and stage 2 in the second. The wait page shows that
        // the report is on its way, and a second later the script ends and the client with it.
        Play(kLaunch + kLogIn + Format("wait MainPage_Main\n battle {0} 1\n", error ? 2 : 1) +
             "tap 開始戰鬥\n hurry on\n wait _pagePacketWait\n hurry off\n wait 1");
        Play(kLaunch + kLogIn + "tap _messageTextUIPop/確定\n wait MainPage_Main");
    }
    // Two wins lead from stage 1 to 3, so each has been counted, and neither of them twice.
    EXPECT_EQ(Restarted("Hazel").Part<ZVRR_AccountAUTH>()._GameStage, 3);
}

// The result page is still to come.
TEST_F(PlayTest, WhoLeavesWhileTheVictorsCheerHasWon) {
    Play(kFirstLaunch + kLogIn + kBegin);
    // The script stops half a second after the fight is decided, without waiting for the result
    // page. The next launch must show stage 2 all the same, so the win can't depend on that page
    // having opened.
    Play(kLaunch + kLogIn + "wait MainPage_Main\n battle 1 1\n tap 開始戰鬥\n hurry on\n" +
         "wait _panelBattle/\"0\"\n hurry off\n wait 0.5");
    Play(kLaunch + kLogIn + "wait MainPage_Main\n expect _stageText \"第 2 關\"");
}

// The player has begun anew after three tries; whether the server had handled the outcome makes no
// difference.
TEST_F(PlayTest, AWonBattleOutlastsALongOutage) {
    Play(kFirstLaunch + kLogIn + kBegin);
    for (int stage : {1, 2}) {
        // At stage 1 the server refuses the report, at stage 2 it takes it, and both times it
        // keeps silent.
        side->game.SetFault({.purpose = int(StagePacket::NetSysEvt::GetStageReward),
                             .silent = true,
                             .errorCode = stage == 1 ? kServerFailed : 0});
        // The client asks by this request what became of its report. Three failures answer the
        // three taps on the retry button, after which only the new start is left, and the question
        // asked after that gets through.
        side->game.SetFault({.purpose = int(CommonClientPacket::NetSysEvt::CheckTransaction),
                             .errorCode = kServerFailed,
                             .times = 3});
        Play(kLaunch + kLogIn + "wait MainPage_Main\n" + Format("battle {0} 1\n", stage) + R"(
            tap "開始戰鬥"
            hurry on
            tap _retryButton
            tap _retryButton
            tap _retryButton
            wait gone _retryButton
            hurry off
            tap _packetErrorPop/重新開始
        )" + kLaunch +
             kLogIn +
             Format("tap _messageTextUIPop/確定\n wait MainPage_Main\n expect _stageText \"第 {0} 關\"",
                    stage + 1));
    }
    std::ifstream file(folder / "player/settings.json");
    auto settings = nlohmann::json::parse(file);
    // Once the outcome has been told, its entry must be gone from the settings, or the next launch
    // would report the battle once more.
    for (auto& [key, value] : settings.items())
        EXPECT_FALSE(key.starts_with("Battle.Untold")) << "it would be told again";
    EXPECT_EQ(Restarted("Hazel").Part<ZVRR_AccountAUTH>()._GameStage, 3);
}

TEST_F(PlayTest, LostStageGivesAReportAndAnotherTry) {
    // A new player can't win stage 95, so both fights end in defeat. The second begins from the
    // failure report and passes through the layout page again, as kFight expects.
    Play(kFirstLaunch + kLogIn + kBegin + "battle 95 1\n" + kFight +
         "wait m_FailedReportUIRoot\n tap 再戰\n" + kFight + "tap 首頁\n wait MainPage_Main");
    Player player = Restarted("Hazel");
    // Neither defeat may move the player on.
    EXPECT_EQ(player.Part<ZVRR_AccountAUTH>()._GameStage, 1);
}

TEST_F(PlayTest, BattlesCanBeLeftBeforeAndDuringTheFight) {
    // Leaves the battle once from the layout page, which leads to the map, and once from the
    // fight. There the pause is tried both ways, first to go on and then to give up.
    Play(kFirstLaunch + kLogIn + kBegin + R"(
        battle 10 1
        wait _panelBattleLayout
        tap _buttonClose
        wait Page_Map
        tap Page_Map/closer
        wait MainPage_Main
        battle 10 1
        wait _panelBattleLayout
        tap _lineUp
        wait _OccCounter
        tap "開始戰鬥"
        wait gone _panelBattleLayout
        tap _panelBattle/closer
        tap "繼續戰鬥"
        wait gone Pop_Pause
        tap _panelBattle/closer
        tap "放棄"
        wait MainPage_Main
    )");
}

// What an answer brings may have to land, such as a stamp.
static const std::string kSettle = " wait gone _pagePacketWait\n hurry on\n wait 0.6\n hurry off\n ";

// In three shapes of the window, once all has come.
static std::string LookAt(const Way& way) {
    std::string script = std::string("wait ") + way.opens + "\n wait 0.4\n" + kSettle;
    // Notices that may lie over the page are closed, except when the notice is itself what this
    // way opens.
    for (std::string note : {"Pop_SystemInstruction", "Pop_MessageText"})
        if (note != way.opens) script += "close " + note + "\n";
    // The line that is said begins with "at ", by which FaultsIn knows the place of the faults
    // after it, as in "at Page_Map 450 1000". The window keeps the last shape, 540 by 960, for the
    // way that follows.
    for (const char* shape : {"450 1000", "1600 900", "540 960"})
        script += Format(
            "size {0}\n hurry on\n wait 0.1\n hurry off\n wait gone _pagePacketWait\n say \"at {1} {0}\"\n "
            "faults\n",
            shape, way.opens);
    return script;
}

// All ways are open to the player, and the screens have something to show.
static void Prosper(World& world, Player& player, int stage) {
    constexpr int kGiftPack = 4001, kVoucher = 4101, kTreat = 1201, kPass = 9001, kPiece = 7210;
    player.Part<ZVRR_AccountAUTH>()._GameStage = stage;
    player.Part<ZVRR_RichManGetData>()._RichManCount = 5;  // where somebody stands in the way
    Guilds guilds(world);
    const Guild& guild = guilds.Found(player.Id, Format("Mug {0}", player.Id), {});
    // One more member is enough, so the search ends with the first neighbour who may join.
    for (int64_t other : world.Neighbours())
        if (guilds.MayJoin(other, guild)) {
            guilds.Join(other, guild._SequenceId);
            break;
        }
    // Titles 50001 to 50026 give 26 letters, each with a five-digit and an eight-digit amount, so
    // that long lists and wide numbers are on show.
    for (int title = 50001; title < 50027; ++title)
        SendMail(world, player, {title, {{kSoulGold, 99'999}, {kSoulGold, 10'000'000}}});
    SendMail(world, player, {50001, {{301, 1}, {302, 1}, {303, 1}, {kTreat, 1}, {kVoucher, 1}}});
    Give(player, {{kGiftPack, 9}, {kVoucher, 9}, {kTreat, 9}, {kPass, 1}, {kPiece, 1}, {kDiamondBalls, 900}});
    player.Part<ZVRR_AccountAUTH>()._CachaponNum = 1;  // the first draw asks nothing
    // A copy and not a reference, because the calls below add monsters to the player, and a
    // growing list may move its elements.
    const ZVMonsterList first = player.Part<ZVRR_MonsterList>()._DataList.at(0);
    GiveMonster(player, 12001, 3, 123101, 200, 5);  // strong, and can choose among its skills
    for (int i = 0; i < 3; ++i) GiveMonster(player, first._MonsterId, first._RarityId, first._OccupationId);
    player.Part<ZVRR_MonsterList>()._DataList.at(0)._Level = 60;
}

static void LetProsper(PlayerStore& store, const std::string& name, int stage,
                       const std::vector<ZVItemList>& more = {}) {
    // The order matters: the tables are in use before the world is made, and stay so until it is
    // gone, as locals are destroyed in reverse. The loop goes through all players, since several
    // devices may have one of the same name.
    ServerTables tables;
    GameTables::InUse inUse(tables);
    World world(store, 1);
    for (int64_t id : store.Players(1))
        if (Player& player = world.PlayerOf(id); player.Part<ZVRR_AccountAUTH>()._UserName == name) {
            Prosper(world, player, stage);
            Give(player, more);
        }
    world.Save();
}

// With another seed each time. To look for longer, or to see what a seed has found once more:
//     SECONDS=600 SEED=42 STAGE=72 ./test play '*Wanderer*'
TEST_F(PlayTest, WanderersFindNoFault) {
    auto setting = [](const char* name, const std::string& usual) {
        const char* value = std::getenv(name);
        return value ? std::string(value) : usual;
    };
    // The seed is settled here and not in the wanderer, so that a failure can name it and the same
    // walk can be taken again.
    std::string seed = setting("SEED", std::to_string(std::random_device()()));
    side.reset();  // the player makes its own server fail
    Play(kFirstLaunch + kLogIn + kBegin);
    std::vector<ZVItemList> plenty;
    for (int item : {int(kSoulGold), int(kFriendPoints), int(kOrvoCoin), int(kDiamondBalls),
                     int(kRedDiamonds), int(kMonsterExperience), int(kRouletteTicket), 301, 302, 303, 1201})
        plenty.push_back({item, 9'999'999});
    {
        PlayerStore players(folder / "player/Server/players.db");
        LetProsper(players, "Hazel", std::stoi(setting("STAGE", "201")), plenty);
        // The day turns on the way.
        DateTime now = DateTime::Now(), midnight = now.Date() + TimeSpan::FromDays(2);
        // Started on a Monday, the game's time is Tuesday, 23:59:50. Two days are added and not
        // one, so that it lies ahead of the present even in the last seconds of a day.
        players.KeepTime({now.Ticks(), (midnight - TimeSpan::FromSeconds(10)).Ticks()});
    }
    client = "wanderer";
    std::string output = Play(kLaunch + kLogIn + "wait MainPage_Main\n hurry on\n wander " +
                              setting("SECONDS", "20") + " " + seed);
    // The wanderer's closing line is sought from the end. If it is missing, the walk did not come
    // to its end, and the whole output is shown with the seed.
    size_t end = output.rfind(" visits home");
    ASSERT_NE(end, output.npos) << "seed " << seed << "\n" << output;
    // Prints from the start of that line. If no line break comes before it, rfind gives npos, and
    // adding 1 wraps to 0, the start of the output.
    std::puts(output.substr(output.rfind('\n', end) + 1).c_str());
}

// On one page all modes' teams are arranged; whatever is done there is the server's, too.
TEST_F(PlayTest, TeamsAreWhatTheNextLoginFinds) {
    Play(kFirstLaunch + kLogIn + kBegin);
    Restarted("Hazel");
    LetProsper(*store, "Hazel", 201);
    // Used as the second number of the battle command. kTower and kAltar follow on from 8, as 9
    // and 10.
    enum { kMainLine = 1, kArena = 6, kDefence = 8, kTower, kAltar, kNight = 13 };
    const std::string kFill = "call BeginAutoSetonBattle\n", kTake = "tap ScrollCell_0\n",
                      kEmpty = "call BeginAutoSetoffBattle\n", kNext = "call OnBeginRightTeam\n",
                      kHome = "scene 002_Main\n wait MainPage_Main\n compare\n";
    // Builds the script for one mode: open its layout page, make the changes one after another,
    // and confirm.
    auto arrange = [&](int kind, std::initializer_list<std::string> changes) {
        std::string script = Format("battle 95 {0}\n wait gone _panelBattleLayout\n", kind);
        // Replaces the battle command instead of adding to it, so this mode is entered from the
        // home page.
        if (kind == kAltar)  // its page knows whose door it is
            script =
                "wait 1\n home\n tap buttonAltar\n wait Page_Altar\n wait 0.5\n close Pop_SystemInstruction\n"
                "tap _cavesToggleButton\n tap Page_Altar/_stageEnterButton\n";
        // Whoever has no defence is led on at once.
        if (kind != kDefence)
            script += "wait _panelBattleLayout\n call OpenBeginBattleLayoutPage\n";
        else if (*changes.begin() == kEmpty)
            script += "wait _panelBattleLayout\n call OpenBeginLayoutPage\n";
        script += "wait Page_BattleLayout\n wait 0.5\n";
        for (const std::string& change : changes) script += change + "wait 0.5\n";
        return script + "tap determine\n wait gone Page_BattleLayout\n";
    };
    client = "wanderer";
    // Beside the filled team an empty one is chosen.
    std::string script;
    // The first pass gives these four modes a monster, and the one after kHome takes it away
    // again. kHome ends each pass with compare, so filled and emptied teams are both checked.
    for (int kind : {kAltar, kArena, kDefence, kTower}) script += arrange(kind, {kTake});
    script += arrange(kMainLine, {kEmpty, kNext, kFill, kNext}) + arrange(kNight, {kFill, kNext}) + kHome;
    for (int kind : {kAltar, kArena, kDefence, kTower}) script += arrange(kind, {kEmpty});
    Play(kLaunch + kLogIn + "wait MainPage_Main\n" + script + kHome);
}

// The menu only hides them, and whoever comes back may have chosen another language. What stands still since
// is old in other ways, too.
TEST_F(PlayTest, PagesThatTheMenuHasHiddenAreUpToDate) {
    Play(kFirstLaunch + kLogIn + kBegin);
    Restarted("Hazel");
    LetProsper(*store, "Hazel", 201);
    std::set<std::string> seen = {"Page_Arena"};  // asks for a defence at some moment, over the menu
    std::string visits;
    for (const Journey& journey : Journeys())
        for (const Way& way : journey.ways) {
            if (way.start != Way::kFromHome || !way.Screen().starts_with("Page_")) continue;
            // The line break before the word makes this match only a line that begins with it, not
            // the word somewhere within a line.
            bool hasMenu =
                ReadFile("content/screens/" + way.Screen() + ".screen").find("\npage ") != std::string::npos;
            // The name is entered only after the menu has been found, and a second way to the same
            // page is dropped, so each page is visited once in a round.
            if (!hasMenu || !seen.insert(way.Screen()).second) continue;
            visits += Format(
                "{0}\n wait {1}\n wait 0.5\n {3} close Pop_SystemInstruction\n "
                "say \"at {1}\"\n faults\n tap ZVToggle_MainPage\n wait gone {2}\n",
                way.script, way.opens, way.Screen(), kSettle);
        }
    // The first round opens the pages and lets the menu hide them. The second comes back to them
    // in another language, where anything left from before would show up as a fault.
    EXPECT_EQ(FaultsIn(Play(kLaunch + kLogIn + "wait MainPage_Main\n wait 1\n home\n" + visits +
                            "language 3\n" + visits)),
              "");
}

class ScreensTest : public PlayTest, public testing::WithParamInterface<Journey> {
protected:
    // The base class has already started its server when this runs. The destructor gives the clock
    // back, so the tests that follow in this process don't inherit the journey's day.
    ScreensTest() { Clock::TakeOver(GetParam().day.Ticks()); }  // the server's, which players follow
    ~ScreensTest() override { Clock::GiveBack(); }

    // Each language has a device and a player of its own, so that they don't wait for each other.
    void OnEach(const std::function<std::string(std::string language)>& scriptIn) {
        // The script is put together on the client's thread, so `scriptIn` is called from three
        // threads at once and must not change anything they share.
        std::map<std::string, std::future<std::string>> outputs;
        for (const char* language : {"1", "3", "4"})
            outputs[language] =
                std::async(std::launch::async, [=, this] { return Play(scriptIn(language), language); });
        for (auto& [language, output] : outputs)
            EXPECT_EQ(FaultsIn(output.get()), "") << "in language " << language;
    }
};

TEST_P(ScreensTest, FitEveryLanguageAndShape) {
    // Makes one account for each of the three devices. LetProsper then finds them all by the one
    // name.
    OnEach([](const std::string&) { return kFirstLaunch + kLogIn + kBegin; });
    Restarted("Hazel");
    LetProsper(*store, "Hazel", GetParam().stage);
    OnEach([](const std::string& language) {
        std::string script = kLaunch + "language " + language + "\n";
        bool loggedIn = false;
        for (const Way& way : GetParam().ways) {
            // Logs in just once, before the first way that needs it. The exchange is reached only
            // for such ways, so those from before the log-in leave the flag alone.
            if (way.start != Way::kBeforeLogin && !std::exchange(loggedIn, true))
                script += "home\n" + kLogIn + "wait MainPage_Main\n wait 1\n";
            // Only ways from home go back there first. The others carry on from where the way
            // before them has ended, so the order within a journey matters.
            script += (way.start == Way::kFromHome ? "home\n" : "") + way.script + "\n" + LookAt(way);
        }
        return script;
    });
}
// The journey's name becomes part of the test's name, so it has to be unique and made of letters,
// digits and underscores. The fixture names its folder after the test, which gives each journey a
// folder of its own.
INSTANTIATE_TEST_SUITE_P(Of, ScreensTest, testing::ValuesIn(Journeys()),
                         [](const auto& journey) { return std::string(journey.param.name); });
