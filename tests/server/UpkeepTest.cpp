// Players' files that something has happened to: whatever it was, everybody can play on, and as little as
// possible is lost.
#include <fstream>

#include "engine/content/ReadFile.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "framework/security/Digests.h"
#include "framework/security/PersonalToken.h"
#include "net/wire/Serialization.h"
#include "server/Upkeep.h"
#include "tests/server/Device.h"
#include "tests/server/WorldFixture.h"

using Zavel::Data::Blob;
using Zavel::Data::Sqlite;
using Zavel::Runtime::Serializations::Serialization;
using Zavel::Security::ZVSHA256;
namespace fs = std::filesystem;

// Each test gets a folder of its own with the save of one player, Mika at stage 180. Tests change
// it with Live, damage it with Spoil, SpoilByte or by hand, let SeeToSave repair it, and then
// compare the records and what SaveTrouble reports.
class UpkeepTest : public testing::Test {
protected:
    UpkeepTest() {
        SetErrorSink([this](const std::string& message) { log += message + "\n"; });
        SetShippedFolder(fs::canonical("/proc/self/exe").parent_path());
        fs::remove_all(folder);
        fs::create_directories(folder);
        Live([this](World& world) {
            id = world.NewAccount();
            Player& player = world.PlayerOf(id);
            FillNewPlayer(player);
            player.Part<ZVRR_AccountAUTH>()._UserName = "Mika";
            player.Part<ZVRR_AccountAUTH>()._GameStage = 180;
        });
        password = PlayerStore(path).AddPassword(id);
    }
    ~UpkeepTest() override {
        Clock::GiveBack();
        SetErrorSink({});
        SetShippedFolder("content");
        fs::remove_all(folder);
    }

    // What happens in one request.
    template <class Act>
    void Live(Act act) {
        // Store and world are opened anew and closed again on return, so between two calls the
        // file can be damaged or replaced as if the program weren't running. CatchUp comes before
        // act and Renew after it: what Renew changes is seen by the next call.
        PlayerStore store(path);
        World world(store, 1);
        world.CatchUp();
        act(world);
        if (id) Renew(world, world.PlayerOf(id));
        world.Save();
        store.KeepTime({Clock::CalendarTicks(), Clock::CalendarTicks()});
    }
    // Not a mere look: like every Live it saves the player and the time, so records that are to be
    // compared have to be read with All beforehand.
    int Stage() {
        int stage = 0;
        Live([&](World& world) { stage = world.PlayerOf(id).Part<ZVRR_AccountAUTH>()._GameStage; });
        return stage;
    }
    using Records = std::map<std::pair<int64_t, std::string>, std::string>;
    // Read past PlayerStore, straight from the table, so that a comparison of two results covers
    // the stored bytes.
    Records All() {
        Records records;
        Sqlite file(path);
        for (auto rows = file.Query("SELECT player, name, data FROM part"); rows.Next();)
            records[{rows.Int(0), rows.Text(1)}] = rows.Text(2);
        return records;
    }
    void Spoil(const Records::key_type& place, std::string data) {
        Sqlite(path).Run("UPDATE part SET data = ? WHERE player = ? AND name = ?", Blob{std::move(data)},
                         place.first, place.second);
    }

    // Of a record in the file itself, as a disk does it: the record can still be read, but isn't the same.
    void SpoilByte(const std::string& content) {
        std::string file = ReadFile(path);
        size_t at = file.find(content);
        ASSERT_NE(at, file.npos);
        // Flips the lowest bit of the first byte found: the M of Mika, 0x4D, becomes 0x4C and the
        // name Lika. The length stays, so the record can still be read.
        file[at] = char(file[at] ^ 1);
        std::ofstream(path, std::ios::binary) << file;
    }

    std::string PutAside() {
        Sqlite file(path);
        auto row = file.Query("SELECT data FROM unreadable");
        return row.Next() ? row.Text(0) : "";
    }

    OwnTables tables;
    // The process's number keeps test programs that run side by side apart. path is made from
    // folder and copy from path, so their order has to stay.
    const fs::path folder = fs::path(testing::TempDir()) / ("upkeep-" + std::to_string(getpid()));
    const std::string path = folder / "players.db", copy = path + ".copy";
    int64_t id = 0;
    std::string password, log;
};

TEST_F(UpkeepTest, AnUnreadableRecordComesFromTheCopy) {
    // Finds nothing to restore, and leaves the copy that the rounds below are restored from.
    EXPECT_FALSE(SeeToSave(path).restored);
    const Records before = All();
    ASSERT_GT(before.size(), 10u);
    const std::string another = before.begin()->second;
    int turn = 0;
    for (const auto& [place, data] : before) {
        std::string cut = data.substr(0, data.size() / 2);
        // Even turns put in the first record's data, whole but in the wrong place; odd ones cut
        // the record in half. For the first record itself, at turn 0, its own data would be no
        // damage, so it is emptied.
        Spoil(place, turn++ % 2 ? cut : data == another ? "" : another);
        SaveTrouble trouble = SeeToSave(path);
        EXPECT_TRUE(trouble.restored && !trouble.lost && trouble.aside.empty()) << place.second;
        ASSERT_EQ(All(), before) << place.second;
    }
}

TEST_F(UpkeepTest, WhatIsDamagedWhileTheGameRunsIsNeitherSealedAnewNorCopied) {
    Device device{0, id};
    SeeToSave(path);
    // Whoever hears that a password is wrong is asked to begin anew.
    for (const std::string& content : {std::string("Mika"), ZVSHA256::GetSHA256HashString_String(password)}) {
        SpoilByte(content);
        {
            GameServer server(path, 0);
            device.port = server.Port();
            // The answer has to name the damage: with a broken hash, the right password would
            // otherwise just look wrong.
            EXPECT_EQ(device.Login(password), kSaveDamaged) << content;
        }
        // The server has run on the damaged save and is closed. That this still finds the damage
        // and a good copy shows that neither was written over.
        SaveTrouble trouble = SeeToSave(path);
        EXPECT_TRUE(trouble.restored && !trouble.lost) << content;
        GameServer server(path, 0);
        device.port = server.Port();
        EXPECT_EQ(device.Login(password), 0) << content;
        EXPECT_EQ(device.name, "Mika");
    }
}

// As when a disk writes an empty page in the place of the only one.
TEST_F(UpkeepTest, AnAccountWithoutItsWayInComesFromTheCopy) {
    SeeToSave(path);
    for (std::string table : {"player", "password"}) {
        // What is left is a file in good order whose records can all be read; the account merely
        // can't be reached.
        Sqlite(path).Run("DELETE FROM " + table);
        EXPECT_TRUE(SeeToSave(path).restored) << table;
        EXPECT_TRUE(PlayerStore(path).ServerOf(id) && PlayerStore(path).HasPassword(id, password)) << table;
        EXPECT_EQ(Stage(), 180);
    }
}

// A later version's table gives all its rows new seals.
TEST_F(UpkeepTest, WhatIsDamagedInAnEarlierVersionsTableComesFromTheCopy) {
    SeeToSave(path);
    const Records before = All();
    {
        Sqlite file(path);
        file.Run("ALTER TABLE part RENAME TO now");
        // SQLite works this seal out when a row is written, so a byte changed in the file no
        // longer fits it. Copying the row into a new table would work out a fitting one, so the
        // damage has to be noticed before that.
        file.Run(
            "CREATE TABLE part (player INTEGER, name TEXT, data BLOB, seal INTEGER AS (digest(player, name, "
            "data)) STORED, PRIMARY KEY (player, name)) WITHOUT ROWID");
        file.Run("INSERT INTO part SELECT player, name, data FROM now");
        file.Run("DROP TABLE now");
    }
    SpoilByte("Mika");
    SaveTrouble trouble = SeeToSave(path);
    EXPECT_TRUE(trouble.restored && !trouble.lost);
    EXPECT_EQ(All(), before);
}

// Such as one that this program makes itself.
static bool g_fails = false;
NEW_PLAYER([](Player&) {
    if (g_fails) throw std::bad_alloc();
})
TEST_F(UpkeepTest, AnyOtherTroubleStopsTheStartAndMovesNothing) {
    Spoil({id, "ZVRR_AccountAUTH"}, "?");  // without a copy it begins anew
    const Records before = All();
    // The spoilt profile has to be filled anew, so the failure comes in the middle of the repair.
    // All of it must be taken back, for the same save is repaired below once the trouble has
    // passed.
    g_fails = true;
    EXPECT_THROW(SeeToSave(path), UnseenSaveException);
    g_fails = false;
    EXPECT_EQ(All(), before);
    EXPECT_FALSE(fs::exists(path + ".spoilt"));
    EXPECT_TRUE(SeeToSave(path).lost);
}

// The first links held the name alone. Whoever knows it is still nobody.
TEST_F(UpkeepTest, AnAccountThatWasLinkedWithAMereNameIsFoundByItsOwnerAlone) {
    using Zavel::Security::PersonalToken;
    Sqlite(path).Run("INSERT INTO identity VALUES ('google', ?, 1, ?)",
                     ZVSHA256::GetSHA256HashString_String("mika@example.com"), id);
    SeeToSave(path);
    GameServer server(path, 0);
    Device device{server.Port()};
    auto find = [&](const std::string& token) {
        return device
            .Ask<ZVRR_Account>(AccountPacket::NetSysEvt::GOOGLE_GET_ACCOUNT, ZVR_GetGoogleAccount{token})
            .first;
    };
    EXPECT_EQ(find("mika@example.com"), kUnknownIdentity);
    EXPECT_EQ(find(PersonalToken::Of("mika@example.com")), 0);
    const std::string secret = OwnFolder() + "/identity-secret";
    // Writing replaces the whole secret, yet the token comes out the same, thanks to the second
    // one under OldNameOf. With both removed, the token for the same name is another and finds
    // nobody.
    std::ofstream(secret) << "damaged";
    EXPECT_EQ(find(PersonalToken::Of("mika@example.com")), 0) << "it is there twice";
    for (const std::string& file : {secret, OldNameOf(secret)}) fs::remove(file);
    EXPECT_EQ(find(PersonalToken::Of("mika@example.com")), kUnknownIdentity) << "another user of the machine";
}

// SQLite takes an empty file for a new one.
TEST_F(UpkeepTest, AFileCutToNothingComesFromTheCopy) {
    SeeToSave(path);
    const Records before = All();
    // A copy of the same day would stay anyway. Made a day older, this one is due to be replaced,
    // and an empty save that passed for a good one would take its place.
    fs::last_write_time(copy, fs::last_write_time(copy) - std::chrono::hours(24));
    fs::resize_file(path, 0);
    EXPECT_TRUE(SeeToSave(path).restored);
    EXPECT_EQ(All(), before);
}

// As on the first day, before there was one.
TEST_F(UpkeepTest, WhatNoCopyHasBeginsAloneAnew) {
    // SeeToSave hasn't run yet, so there is no copy to restore from.
    const Records before = All();
    const std::string whole = folder / "whole.db";
    fs::copy_file(path, whole);
    for (const auto& [place, data] : before) {
        Spoil(place, "?");
        SaveTrouble trouble = SeeToSave(path);
        EXPECT_TRUE(trouble.lost && !trouble.restored) << place.second;
        EXPECT_EQ(PutAside(), "?") << place.second;
        Records after = All();
        // With the original put back in the one damaged place, everything has to be equal.
        after[place] = data;
        EXPECT_EQ(after, before) << "others have changed with " << place.second;
        log.clear();
        bool isProfile = place.first == id && place.second == "ZVRR_AccountAUTH";
        EXPECT_EQ(Stage(), isProfile ? 1 : 180) << place.second;
        EXPECT_EQ(log, "") << place.second;
        // The repair and Stage have both written to the save, and each record is to be spoilt in
        // an otherwise whole one.
        fs::copy_file(whole, path, fs::copy_options::overwrite_existing);
    }
}

TEST_F(UpkeepTest, ABadSectorCostsADayAtMost) {
    SeeToSave(path);
    Live([this](World& world) { world.PlayerOf(id).Part<ZVRR_AccountAUTH>()._GameStage = 181; });
    SeeToSave(path);  // the same day's copy stays
    const auto size = fs::file_size(path);
    // First, middle and last. For a file of 45056 bytes, half is 22528, which rounds down to the
    // sector at 20480; the last begins at 40960.
    for (size_t sector : {size_t(0), size_t(size / 2 / 4096 * 4096), size_t(size - 4096)}) {
        {
            // in and out together write into the file as it stands, where a plain ofstream would
            // cut it to nothing. The block closes it before SeeToSave reads.
            std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
            file.seekp(std::streamoff(sector));
            file << std::string(4096, '?');
        }
        SaveTrouble trouble = SeeToSave(path);
        EXPECT_TRUE(trouble.restored) << sector;
        EXPECT_EQ(Stage(), 180) << sector;
    }
    fs::remove(path);
    EXPECT_TRUE(SeeToSave(path).restored);
    EXPECT_EQ(Stage(), 180);
}

// Whichever it is: players have what they had, or what the copy has.
TEST_F(UpkeepTest, NoDamagedByteChangesAnythingUnseen) {
    SeeToSave(path);
    // What the copy holds, with stage 180, while before has 181. A record may come from either,
    // but from the copy only if the restoring is reported.
    const Records earlier = All();
    Live([this](World& world) { world.PlayerOf(id).Part<ZVRR_AccountAUTH>()._GameStage = 181; });
    const Records before = All();
    const std::string whole = ReadFile(path), sound = ReadFile(copy);
    constexpr size_t kHead = 100;  // the file's, where each byte has a meaning
    // Inside the head every fourth byte, 19 to 99, then about 150 places spread over the rest: in
    // a file of 61440 bytes, one every 409.
    for (size_t at = 19; at < whole.size(); at += at < kHead ? 4 : whole.size() / 150) {
        std::string damaged = whole;
        damaged[at] = char(damaged[at] ^ (1 << at % 8));
        std::ofstream(path, std::ios::binary) << damaged;
        SaveTrouble trouble = SeeToSave(path);
        EXPECT_FALSE(trouble.lost || trouble.newer) << at;
        Records after = All();
        EXPECT_EQ(after.size(), before.size()) << at;
        for (const auto& [place, data] : after)
            EXPECT_TRUE(data == before.at(place) || (trouble.restored && data == earlier.at(place)))
                << at << " " << place.second;
        EXPECT_TRUE(PlayerStore(path).HasPassword(id, password)) << at;
        // SeeToSave may have replaced the copy, and the next round needs this one.
        std::ofstream(copy, std::ios::binary) << sound;
    }
}

// Sessions and answers count for minutes, and may be hit in the save and in its copy.
TEST_F(UpkeepTest, ADestroyedPageOfWhatIsMadeAnewCostsNothingElse) {
    constexpr size_t kPage = 4096;
    // Finds the first page of a table and overwrites it. SQLite counts pages from 1, so page 5
    // begins at 4 * 4096 = 16384. By default the page becomes question marks; content given by the
    // caller is filled up with zeros.
    auto destroy = [](const std::string& file, const std::string& table, std::string with = "") {
        with.resize(kPage, with.empty() ? '?' : '\0');
        int64_t page = 0;
        {
            Sqlite sound(file);
            auto root = sound.Query("SELECT rootpage FROM sqlite_master WHERE name = ?", table);
            if (root.Next()) page = root.Int(0);
        }
        // 0 means that no such table was found, and page 1 holds the file's head, which isn't to
        // be hit here.
        ASSERT_GT(page, 1) << table;
        std::string content = ReadFile(file);
        std::ofstream(file, std::ios::binary) << content.replace(size_t(page - 1) * kPage, kPage, with);
    };
    SeeToSave(path);
    // The save now has 181 and the copy 180, so that a needless restoring would show.
    Live([this](World& world) { world.PlayerOf(id).Part<ZVRR_AccountAUTH>()._GameStage = 181; });
    const Records before = All();
    for (std::string table : {"session", "answer", "answer_request", "sqlite_sequence", "unreadable"}) {
        destroy(path, table);
        SaveTrouble trouble = SeeToSave(path);
        EXPECT_FALSE(trouble.restored || trouble.lost || !trouble.aside.empty()) << table;
        EXPECT_TRUE(All() == before) << table;
    }
    destroy(path, "session");
    SpoilByte("Mika");
    EXPECT_TRUE(SeeToSave(path).restored) << "a damaged row isn't sealed anew";
    // Both files are hit in the end, each in a different table: the copy in session, the save in
    // part. The copy has to serve all the same.
    destroy(copy, "session");
    const auto yesterday = fs::file_time_type::clock::now() - std::chrono::hours(24);
    fs::last_write_time(copy, yesterday);
    destroy(path, "part");
    EXPECT_TRUE(SeeToSave(path).restored);
    EXPECT_EQ(Stage(), 180);
    EXPECT_EQ(fs::last_write_time(copy), yesterday) << "it is still an earlier day's";
    fs::remove(copy);
    // The length is given because the content holds zero bytes, at which a plain literal would
    // end. The copy is gone by now, so the save is put aside instead.
    destroy(path, "part", {"\x0a\0\0\0\0\x10", 6});  // an empty one, as if there had never been a player
    EXPECT_FALSE(SeeToSave(path).aside.empty());
}

// Players couldn't do anything any more, however often they began anew.
TEST_F(UpkeepTest, ADamagedIndexOfAnswersEndsNobodysGame) {
    constexpr int kAnswers = 70, kPage = 4096, kEntries = 600;  // more than are kept; bytes
    auto answer = [this](int64_t from) {
        PlayerStore store(path);
        Sqlite::Transaction change(store.File());
        for (int64_t request = from; request < from + kAnswers; ++request)
            store.KeepAnswer(id, request, "an answer");
        change.Commit();
    };
    answer(1'000'000);
    int64_t end = 0;
    {
        Sqlite file(path);
        auto root = file.Query("SELECT rootpage FROM sqlite_master WHERE name = 'answer_request'");
        root.Next();
        // The byte after the index's page: page 7 ends at 7 * 4096 = 28672. SQLite fills a page
        // with entries from its end, which is why the last 600 bytes are hit.
        end = root.Int(0) * kPage;
    }
    const std::string whole = ReadFile(path);
    auto hit = [&](size_t at) {
        std::string damaged = whole;
        damaged[at] = char(damaged[at] ^ (1 << at % 8));
        std::ofstream(path, std::ios::binary) << damaged;
        SeeToSave(path);
        EXPECT_NO_THROW(answer(2'000'000)) << at;
    };
    for (int64_t at = end - kEntries; at < end; at += 25) hit(size_t(at));
    constexpr size_t kMayBeWritten = 18;
    // In SQLite's head this byte is the version needed for writing, 1 or 2. At 18, hit changes it
    // by 1 << 2 = 4, to 5 or 6, and SQLite then takes the file as one that may only be read.
    hit(kMayBeWritten);
    for (size_t letter = 0; letter < 8; ++letter)  // of the table with which SQLite numbers them
        hit(whole.find("sqlite_sequence(") + letter);
}

// The first ones had neither seals nor all tables, and kept answers that told passwords.
TEST_F(UpkeepTest, EarlierSavesAreTakenOver) {
    const Records before = All();
    {
        Sqlite file(path);
        for (const SaveTable& table : SaveTables()) {
            // CREATE TABLE AS SELECT takes over names and values, but no keys and no other
            // constraints.
            file.Run(Format("CREATE TABLE first AS SELECT {0} FROM {1}", table.ColumnNames(), table.name));
            file.Run(Format("DROP TABLE {0}", table.name));
            file.Run(Format("ALTER TABLE first RENAME TO {0}", table.name));
        }
        file.Run("DROP TABLE receipts");
        file.Run("ALTER TABLE unreadable DROP COLUMN data");  // as if it had come later
        file.Run("INSERT INTO answer VALUES (1, 0, 7, ?)", password);
        file.Run("PRAGMA user_version = 1");
        file.Run("PRAGMA application_id = 0");
    }
    SaveTrouble trouble = SeeToSave(path);
    EXPECT_FALSE(trouble.restored || trouble.lost || !trouble.aside.empty());
    EXPECT_EQ(All(), before);
    EXPECT_TRUE(PlayerStore(path).HasPassword(id, password));
    // Deleting the row might not be enough, as SQLite can leave a deleted row's bytes in the file;
    // so the whole file is searched.
    EXPECT_EQ(ReadFile(path).find(password), std::string::npos);
    EXPECT_EQ(log, "");
}

TEST_F(UpkeepTest, TheLastCopyOfAnEarlierDayStays) {
    // Reads without Live, so looking at a file neither catches up nor saves the player.
    auto stageIn = [this](const std::string& file) {
        PlayerStore store(file);
        return Player(store, id).Part<ZVRR_AccountAUTH>()._GameStage;
    };
    Clock::TakeOver(DateTime::Now().Ticks());
    { GameServer server(path, 0); }
    EXPECT_EQ(stageIn(copy), 180) << "the first evening's";
    for (const std::string& file : {path, copy})  // in a folder that others may look into
        EXPECT_EQ(fs::status(file).permissions(), fs::perms(0600)) << file;
    fs::last_write_time(copy, fs::file_time_type::clock::now() - std::chrono::hours(24));
    Live([this](World& world) { world.PlayerOf(id).Part<ZVRR_AccountAUTH>()._GameStage = 181; });
    GameServer server(path, 0);
    // An hour on, the next request lets the server see to its copy. Aged by a day above, the copy
    // moves to OldNameOf, and one with stage 181 takes its place.
    Clock::SetCalendar(Clock::CalendarTicks() + TimeSpan::kHour);
    Device{server.Port()}.Login("any request turns the hour");
    EXPECT_EQ(stageIn(copy), 181);
    EXPECT_EQ(stageIn(OldNameOf(copy)), 180);
}

// The record's first member has to be a 64-bit number; it is reached by its offset alone. The
// reference allows writing too, and lasts as long as the record.
static int64_t& FirstNumber(const WireObject& record) {
    return *reinterpret_cast<int64_t*>(static_cast<char*>(record.Data()) + record.Class()->members[0].offset);
}

// The machine's clock stood at 2101 for a while. What was done then lies in the past, not ahead, whatever the
// hour was.
TEST_F(UpkeepTest, AfterAnImpossibleYearTheMachineIsBelieved) {
    const int64_t now = DateTime(2027, 2, 3, 12).Ticks();
    const std::string whole = folder / "whole.db";
    fs::copy_file(path, whole);
    for (int hour : {1, 12, 23}) {
        SCOPED_TRACE(hour);
        fs::copy_file(whole, path, fs::copy_options::overwrite_existing);
        Clock::TakeOver(DateTime(2101, 5, 4, hour).Ticks());
        Live([this](World& world) {
            auto& profile = world.PlayerOf(id).Part<ZVRR_AccountAUTH>();
            profile._OfflineRewardTime = world.Now();
            profile._ArenaProtectCloseTime = world.Now() + 2 * TimeSpan::kHour;
        });
        // Friends had helped on that day's errands, and are to help again on others.
        WireObject helpers(*WireClass::Find("HelpersToday"));
        FirstNumber(helpers) = DateTime::Today().Ticks();
        Sqlite(path).Run("INSERT OR REPLACE INTO part VALUES (?, 'HelpersToday', ?)", id,
                         Blob{Serialization::Serialize(helpers)});
        Clock::SetCalendar(now);
        // Both times of the profile have to move by the same span. From hour 23, that moment
        // becomes noon of now, and a protection until 01:00 the next day ends at 14:00.
        SeeToSave(path);
        helpers = ReadRecord(*helpers.Class(), All().at({id, "HelpersToday"}));
        EXPECT_LE(FirstNumber(helpers), now);
        log.clear();
        Live([&, this](World& world) {
            auto& profile = world.PlayerOf(id).Part<ZVRR_AccountAUTH>();
            EXPECT_EQ(profile._OfflineRewardTime, now);
            EXPECT_EQ(profile._ArenaProtectCloseTime, now + 2 * TimeSpan::kHour);
            profile._FriendLoveCount = 9;
        });
        Clock::SetCalendar(now + TimeSpan::kDay);
        // The new day is dealt with in here. As Renew comes after act, the result is looked at in
        // a Live of its own.
        Live([](World&) {});
        Live([this](World& world) {
            EXPECT_EQ(world.PlayerOf(id).Part<ZVRR_AccountAUTH>()._FriendLoveCount, 0) << "days begin again";
        });
        EXPECT_EQ(log, "");
    }

    // Set back by less, or by a machine that has lost its time, it goes on from where it was.
    for (int64_t machine : {now - 100 * TimeSpan::kDay, DateTime(1970, 1, 1).Ticks()}) {
        Clock::SetCalendar(machine);
        SeeToSave(path);
        // The save was last written at now plus a day. A machine clock behind that isn't followed,
        // be it by 100 days or by decades.
        EXPECT_EQ(PlayerStore(path).LastTime().game, now + TimeSpan::kDay);
    }
}
