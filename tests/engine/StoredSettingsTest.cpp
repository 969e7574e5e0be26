/*
 * These tests run the settings store against real files in a temporary folder of this process. The
 * store is one static object, so each test opens it on its own path in SetUp, and opening the same
 * path again plays the part of the next start of the program. Where a test needs a crash or
 * another user it forks, and the child answers by its exit status. Saves that fail, the copy under
 * the old name and the limit on writes are brought about by changing the folder or the clock from
 * outside.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/content/ReadFile.h"
#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/StoredSettings.h"
#include "engine/scene/Loop.h"

namespace fs = std::filesystem;

// Gives each test an empty folder and an opened store, and undoes every static hook afterwards,
// since the store, the error sink and the clock outlive the test.
class StoredSettingsTest : public testing::Test {
protected:
    void SetUp() override {
        // A run that broke off may have left a folder under the same process id, and old files in
        // it would change what Open finds.
        fs::remove_all(folder);
        fs::create_directories(folder);
        SetErrorSink([](const std::string&) {});
        StoredSettings::Open(path);
    }
    void TearDown() override {
        StoredSettings::Open("");
        // The handler of one test captures its local variables by reference, so it must be gone
        // before another test can make a save fail.
        StoredSettings::TellUnsaved({});
        SetErrorSink({});
        Clock::GiveBack();
        fs::remove_all(folder);
    }
    static void Write(const std::string& to, std::string_view text) { std::ofstream(to) << text; }

    // The process id keeps test programs that run side by side out of each other's files.
    const fs::path folder = fs::temp_directory_path() / ("settings-" + std::to_string(getpid()));
    // Members are initialised in the order they are declared: path needs folder, and old needs
    // path.
    const std::string path = folder / "settings.json", old = OldNameOf(path);
};

TEST_F(StoredSettingsTest, LastBetweenRuns) {
    StoredSettings::Set("Audio.MusicVolume", 0.3f);
    StoredSettings::Set("User.Name", "小火龍");
    StoredSettings::Set("Count", 7);
    StoredSettings::Delete("Count");
    // Nothing has called Save, so what was set has to survive the reopening without it. The result
    // turns into true only when there was trouble.
    EXPECT_FALSE(StoredSettings::Open(path));
    EXPECT_EQ(StoredSettings::GetFloat("Audio.MusicVolume"), 0.3f);
    EXPECT_EQ(StoredSettings::GetString("User.Name"), "小火龍");
    EXPECT_FALSE(StoredSettings::Has("Count"));
    EXPECT_EQ(StoredSettings::GetInt("User.Name", 3), 3) << "a text is no number";
}

TEST_F(StoredSettingsTest, WhatCannotBeReadIsPutAsideAndTold) {
    // The order of the cases matters. The folder is not emptied between them, so the fourth finds
    // the name ".newer" taken by the third and has to go to ".newer-2". An empty place means that
    // the file is read as it is.
    struct {
        const char *written, *place;                 // where such a file is put
    } cases[] = {{R"({"User.Name": "Hazel"})", ""},  // by the first versions
                 {R"({"User.Name": "Hazel", "Version": 1})", ""},
                 {R"({"User.Name": "Hazel", "Version": 2})", ".newer"},
                 {R"({"User.Name": {"Version": 3}, "Version": 3})", ".newer-2"},
                 {R"({"half)", ".spoilt"}};
    for (auto& c : cases) {
        StoredSettings::Open("");
        // With an older copy at hand the store could restore from it, and the test wants to see
        // what happens without one.
        fs::remove(old);
        Write(path, c.written);
        auto trouble = StoredSettings::Open(path);
        EXPECT_EQ(trouble.aside, *c.place ? path + c.place : "") << c.written;
        EXPECT_FALSE(trouble.restored) << c.written;
        // The value is there exactly when nothing was put aside, so a file that is refused must
        // not be read in part.
        EXPECT_EQ(StoredSettings::Has("User.Name"), trouble.aside.empty()) << c.written;
        if (trouble) EXPECT_EQ(ReadFile(trouble.aside), c.written);
    }
}

// Whichever byte a disk spoils, the account that only this file knows is still there, as it was.
TEST_F(StoredSettingsTest, OneDamagedByteCostsNothing) {
    StoredSettings::Set("User.Id.1", "1000042");
    StoredSettings::Set("User.Password.1", "c2VjcmV0");
    StoredSettings::Save();
    // The second save leaves two generations on the disk, both with the account. Count is just
    // there to make them differ.
    StoredSettings::Set("Count", 1);
    StoredSettings::Save();
    StoredSettings::Open("");
    const std::string sound = ReadFile(path), copy = ReadFile(old);
    for (size_t at = 0; at < sound.size(); ++at) {
        // The two flips do different harm: '2' becomes '3' with 1 and 'r' with 0x40. An id of
        // 1000043 would still be well-formed text, so checking the syntax alone can't find such
        // damage.
        for (char change : {1, 0x40}) {
            std::string damaged = sound;
            damaged[at] = char(damaged[at] ^ change);
            Write(path, damaged);
            // Both files are written anew for each flip, because the Open of the round before may
            // have moved or repaired them.
            Write(old, copy);
            StoredSettings::Open(path);
            ASSERT_EQ(StoredSettings::GetString("User.Id.1"), "1000042") << damaged;
            ASSERT_EQ(StoredSettings::GetString("User.Password.1"), "c2VjcmV0") << damaged;
            ASSERT_FALSE(StoredSettings::Open(path)) << "it is told once";
            StoredSettings::Open("");
        }
    }
}

// Killed between any two steps of the system, as at the worst moment, it has the old values or the new.
TEST_F(StoredSettingsTest, AKilledProgramLeavesOldOrNew) {
    StoredSettings::Set("Round", 0);
    StoredSettings::Save();
    for (int delay = 0; delay < 60; ++delay) {
        pid_t writer = fork();
        // The child never leaves this loop, so it can't run on into the rest of the test.
        if (writer == 0)
            for (int round = 1;; ++round) {
                StoredSettings::Set("Round", round);
                StoredSettings::Save();
            }
        // The kill comes 1000 to 6723 microseconds after the fork, in steps of 97, so that it
        // strikes the writing at many different points.
        usleep(useconds_t(1000 + delay * 97));
        kill(writer, SIGKILL);
        // The writer must be gone before the file is opened, or the two would work on it together.
        waitpid(writer, nullptr, 0);
        ASSERT_FALSE(StoredSettings::Open(path));
        ASSERT_TRUE(StoredSettings::Has("Round"));
    }
}

// As after a start with sudo: it is there, but not for this user.
TEST_F(StoredSettingsTest, AFileOfSomebodyElseIsNeverReplaced) {
    if (geteuid() != 0) GTEST_SKIP() << "only root can give files away";
    constexpr int kSomebody = 65534;
    StoredSettings::Set("User.Name", "Hazel");
    StoredSettings::Save();
    StoredSettings::Set("Count", 1);
    StoredSettings::Save();
    StoredSettings::Open("");
    const std::string before = ReadFile(path);
    // The folder now belongs to the other user while the files in it stay root's. He could
    // therefore replace them by renaming, though he can't read them.
    chown(folder.c_str(), kSomebody, kSomebody);
    // Runs act in a child that has given up root for good, while the test itself stays root. A
    // failed expectation in the child would not reach this process, so act returns a bool that
    // becomes the exit status.
    auto asSomebody = [&](auto act) {
        pid_t child = fork();
        if (child == 0) {
            bool fits = setuid(kSomebody) == 0 && act();
            // Leaves without exit handlers or the clean-up of the test, which would remove the
            // folder under the parent.
            _exit(fits ? 0 : 1);
        }
        int status = 0;
        waitpid(child, &status, 0);
        return status == 0;
    };
    EXPECT_TRUE(asSomebody([&] {
        try {
            StoredSettings::Open(path);
        } catch (const StorageException& e) {
            // After the failed Open the store is still in use, and neither Set nor Save may put a
            // new file in the place of the unread one.
            StoredSettings::Set("User.Name", "Somebody");
            StoredSettings::Save();
            return e.Place == path && !e.IsFull;
        }
        return false;
    }));
    EXPECT_EQ(ReadFile(path), before);

    // Only the last change was made as root.
    chown(old.c_str(), kSomebody, kSomebody);
    // The newer file is still closed to him, but the older copy is his now, and it already held
    // the name from the first save.
    EXPECT_TRUE(asSomebody([&] {
        return StoredSettings::Open(path).restored && StoredSettings::GetString("User.Name") == "Hazel";
    }));

    // What root writes now belongs to whom the folder belongs, and links of his lead to no file of root's.
    const std::string roots = folder.string() + ".roots";
    Write(roots, "root's");
    fs::permissions(roots, fs::perms(0600));
    // These names lie in the folder where the program works. If it followed one of the links while
    // writing, the file of root would lose its text or its owner, which is checked below.
    for (const char* link : {"lock", "settings.json.new", "Server"}) fs::create_symlink(roots, folder / link);
    pid_t root = fork();
    if (root == 0) {
        // Done in a child, so that whatever this changes about the process ends with it and the
        // test can go on as root.
        ActForOwnerOf(folder);
        OccupyFolder(folder);
        StoredSettings::Open(path);
        StoredSettings::Set("Count", 2);
        StoredSettings::Save();
        _exit(0);
    }
    waitpid(root, nullptr, 0);
    struct stat status;
    stat(roots.c_str(), &status);
    EXPECT_EQ(status.st_uid, 0u);
    EXPECT_EQ(ReadFile(roots), "root's");
    fs::remove(roots);
    EXPECT_TRUE(
        asSomebody([&] { return !StoredSettings::Open(path) && StoredSettings::GetInt("Count") == 2; }));
}

// A player may name a whole disk or a family's folder.
TEST_F(StoredSettingsTest, OnlyTheProgramsOwnFolderIsClosedToOthers) {
    // A folder that was there keeps its 0755, a new one is made for the owner alone, and the
    // program's own folder is closed even if it was open before.
    const struct {
        std::string path;
        bool isThere;
        fs::perms after;
    } cases[] = {{folder / "family", true, fs::perms(0755)},
                 {folder / "new", false, fs::perms::owner_all},
                 {OwnFolder(), true, fs::perms::owner_all}};
    for (auto& c : cases) {
        if (c.isThere) {
            fs::create_directories(c.path);
            fs::permissions(c.path, fs::perms(0755));
        }
        OccupyFolder(c.path);
        EXPECT_EQ(fs::status(c.path).permissions(), c.after) << c.path;
    }
}

TEST_F(StoredSettingsTest, AreWrittenAsSoonAsThereIsRoomAgain) {
    fs::remove_all(folder);
    // A plain file under the folder's name makes each save fail, and does so for root too, whom
    // permissions would not stop.
    Write(folder, "in the folder's place");
    int told = 0;
    StoredSettings::TellUnsaved([&](const StorageException& failure) {
        ++told;
        EXPECT_EQ(failure.Place, folder);
        EXPECT_FALSE(failure.IsFull);
    });
    for (int count : {7, 8}) {
        StoredSettings::Set("Count", count);
        StoredSettings::Save();
    }
    // Two saves failed, but the trouble is told once.
    EXPECT_EQ(told, 1);
    EXPECT_EQ(StoredSettings::GetInt("Count"), 8);
    fs::remove(folder);
    // Nothing is set in between, so the value 8 must have been waiting since the save that failed.
    StoredSettings::Save();
    StoredSettings::Open(path);
    EXPECT_EQ(StoredSettings::GetInt("Count"), 8);
}

// A slider changes its volume with each frame, and a slow disk would hold them all up.
TEST_F(StoredSettingsTest, AreWrittenAtMostTwiceASecond) {
    Clock::TakeOver(DateTime(2026, 5, 4).Ticks());
    StoredSettings::Save();
    int writes = 0;
    for (int frame = 0; frame < 200; ++frame) {
        // With the file gone before each step, its being there afterwards shows that this very
        // frame wrote it.
        fs::remove(path);
        StoredSettings::Set("Audio.MusicVolume", float(frame));
        Loop::Step(0.01);
        writes += fs::exists(path);
    }
    // 200 frames of 0.01 s make two seconds, so about four writes are due, and one more or less
    // depends on where the first falls.
    EXPECT_GE(writes, 3);
    EXPECT_LE(writes, 5);
}

TEST_F(StoredSettingsTest, NumbersAreThereFromTheFirstStartOn) {
    static const StoredNumber number("Test.Number", 17);
    StoredSettings::Open(folder / "new.json");
    EXPECT_EQ(StoredSettings::GetInt("Test.Number"), 17);
    // A stored zero is a value of its own and must not bring the default of 17 back.
    number.Set(0);
    StoredSettings::Open(folder / "new.json");
    EXPECT_EQ(number.Get(), 0);
}
