/*
 * Checks when NotificationSystem shows a message and what it remembers after a restart. The
 * fixture puts a small script in place of the desktop's notify-send and gives the system a folder
 * and settings of its own. Shown returns what the script was told, and adding the system to the
 * host once more stands for a new start of the program.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/content/ReadFile.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/platform/Files.h"
#include "engine/platform/StoredSettings.h"
#include "engine/scene/Loop.h"
#include "shell/NotificationSystem.h"
#include "tests/server/ServerFixture.h"

namespace {

// A desktop whose notification program writes down what it is asked to show.
class Notifications : public testing::Test {
protected:
    void SetUp() override {
        folder = testing::TempDir() + "notifications";
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        // Writes down the second and third arguments, which are the title and the text, one line
        // for each call.
        std::ofstream(folder + "/notify-send") << "#!/bin/sh\necho \"$2|$3\" >> '" + folder + "/shown'\n";
        std::filesystem::permissions(folder + "/notify-send", std::filesystem::perms::owner_all);
        path = std::getenv("PATH");
        // The folder comes first in the search path, so the script is found before any real
        // notify-send.
        setenv("PATH", (folder + ":" + path).c_str(), 1);
        SetPersistentFolder(folder);
        StoredSettings::Open(folder + "/settings");
        host = SceneObject::Create("host").Add<ZVBehaviour>();
    }
    // Path, settings and folder belong to the whole process and would otherwise reach into later
    // tests.
    void TearDown() override {
        Loop::Clear();
        StoredSettings::Open("");
        setenv("PATH", path.c_str(), 1);
        SetPersistentFolder({});
        // Whatever still waits ends with its file, unless it is just removing that itself.
        for (std::error_code ending; std::filesystem::exists(folder);)
            std::filesystem::remove_all(folder, ending);
    }
    std::string Shown() const {
        return std::filesystem::exists(folder + "/shown") ? ReadFile(folder + "/shown") : "";
    }
    std::string folder, path;
    Ref<ZVBehaviour> host;
};

constexpr auto kChest = Enum_PushTriggerType::OfflineReward_Notification;
constexpr auto kCrusade = Enum_PushTriggerType::Cursade_Notification;

}  // namespace

TEST_F(Notifications, ShowTheFirstOfEachKindWhenItsTimeComes) {
    auto& system = host->AddSystem<NotificationSystem>();
    DateTime now = DateTime::Now();
    // The leading dash, the $( ) and the quotes would change the command if they were read as an
    // option or by a shell; they must arrive unchanged.
    system.PushNotification("-t $(id)", "full `id`'\"", now, kChest, false);
    // Of the same kind as the one before, so it must be dropped.
    system.PushNotification("second", "", now, kChest, false);
    system.PushNotification("later", "", now + TimeSpan::FromHours(1), kCrusade, false);
    // The script runs as a process of its own, so its line appears some time after the call.
    Until([&] { return !Shown().empty(); });
    EXPECT_EQ(Shown(), "-t $(id)|full `id`'\"\n") << "no shell reads the text";

    auto& restarted = host->AddSystem<NotificationSystem>();
    EXPECT_TRUE(restarted.CheckNotificationSetStatus(kCrusade)) << "it is still to come";
    restarted.RemoveNotification(kCrusade);
    EXPECT_FALSE(restarted.CheckNotificationSetStatus(kCrusade));

    restarted.PushNotification("later", "", now + TimeSpan::FromHours(1), kCrusade, false);
    // The setting holds the name of the file that belongs to the waiting notification. Other
    // content in that file makes the entry count as one from before the machine's last start, and
    // such an entry is no longer waiting.
    ReplaceFile(Format("{0}/Notifications/{1}", folder, StoredSettings::GetInt("CursadePlayRefKey")),
                "before");
    auto& afterwards = host->AddSystem<NotificationSystem>();
    EXPECT_FALSE(afterwards.CheckNotificationSetStatus(kCrusade)) << "the machine has started anew";
}
