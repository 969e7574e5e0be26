// For tests of the feature services: the real ones, against the real local server, each side with its own
// copy of the tables that the test fills first.
//
//     TEST_F(ServicesTest, ...) {
//         Fill("grailtask", {"GrailId", "ServerGoal"}, {{1, 100}});
//         Begin();
//         Await(System<GrailSystem>().SendGetGrailCountAsync({}));
#pragma once

#include <filesystem>

#include "account/AccountSystem.h"
#include "app/FeatureSystems.h"
#include "engine/platform/Files.h"
#include "engine/platform/StoredSettings.h"
#include "framework/store/DesktopStore.h"
#include "framework/store/ZVStoreController.h"
#include "server/GameServer.h"
#include "shell/GameSetting.h"
#include "shell/Services.h"
#include "tests/data/TablesFixture.h"
#include "tests/server/ServerFixture.h"

// The application without its start-up and its screens.
class HeadlessApplication : public GameApplication {
    LOCAL_COMPONENT(HeadlessApplication, GameApplication)

public:
    ConnectionIdentity Identity() const override {
        return {User().Id, User().ServerNumber, User().SessionKey};
    }
    void SetLoading(bool loading) override { Loading = loading; }
    void ShowPacketError(int errorCode) override { Errors.push_back(errorCode); }
    void SendTasksUpdateRequest() override {}
    void LoadingScene(const std::string& sceneName, bool, bool) override { Scene = sceneName; }
    using GameApplication::CrossDayTimer;
    std::string Scene;  // the one last asked for
    bool Loading = false;
    std::vector<int> Errors;

protected:
    void OnCreate() override { ZVSingleBehaviour::OnCreate(); }
};

class ServicesTest : public TablesTest {
protected:
    ServicesTest() {
        std::filesystem::remove_all(folder);
        SetPersistentFolder(folder + "/persistent");
        SetShippedFolder(folder + "/shipped");
        StoredSettings::Open("");
    }
    ~ServicesTest() override {
        Loop::Clear();
        std::filesystem::remove_all(folder);
    }

    // The tables are as they are now, all services are there, and a new player has logged in.
    void Begin() {
        ReplaceFile(folder + "/shipped/CatalogData_PubilcKey.xml", {});
        sql.ExecuteReader("VACUUM INTO ?", {}, {folder + "/shipped/data.db"});
        application = SceneObject::Create("application").Add<HeadlessApplication>();
        auto& tables = application->AddController<KivoGameDataController>(Ref<ZVBehaviour>(application));
        Await(tables.InitializeAsync());
        Await(tables.InitializeLocalDatabaseAsync());
        application->AddController<UserDataController>();
        application->AddController<KivoClientSocketController>(Ref<ZVBehaviour>(application),
                                                               static_cast<IConnectionShell&>(*application),
                                                               "127.0.0.1", server.Port());
        application->AddController<Purchasing::ZVStoreController>(
            std::make_shared<Purchasing::DesktopStore>(), Purchasing::ZVStoreController::MaskObject(), false);
        AddFeatureSystems(*application);

        auto& accounts = System<AccountSystem>();
        Await(accounts.SendCreatePacket(1, {}));
        auto account = AccountSystem::StoredAccount(1).value();
        Await(accounts.SendLoginPacket(account.UserId, account.Password, 1, {}));
        ASSERT_EQ(User().Id, account.UserId);
        GameSetting::TimeOffset = {};  // both sides have the same clock; this was the answer's way
    }
    template <class T>
    T& System() {
        return *application->GetSystem<T>();
    }

    // What somebody else does on the server.
    template <class Change>
    void Meanwhile(Change change) {
        server.BetweenRequests([&](PlayerStore& store) {
            World world(store, User().ServerNumber);
            change(world);
            world.Save();
        });
    }
    // What the server has of the player, to look at or to change.
    template <class Visit>
    auto OnServer(Visit visit) {
        return server.BetweenRequests([&](PlayerStore& store) {
            Player player(store, User().Id);
            if constexpr (std::is_void_v<decltype(visit(player))>) {
                visit(player);
                player.Save();
            } else {
                return visit(player);
            }
        });
    }

    std::string folder = testing::TempDir() + "services";
    GameServer server{":memory:", 0};
    Ref<HeadlessApplication> application;
};
