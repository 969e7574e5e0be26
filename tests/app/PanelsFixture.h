// The game's own screens over its services and the real server, without a display. Texts are their numbers.
//
//     Open<SocialPop>();
//     Do("tap btnAllGet\n wait gone Pop_MessageText");      // engine/ui/Script.h
#pragma once

#include "app/PageRegistry.h"
#include "engine/content/FolderCatalog.h"
#include "engine/ui/Script.h"
#include "engine/ui/Texts.h"
#include "engine/ui/UIScreen.h"
#include "framework/content/ZVAddressable.h"
#include "framework/ui/UIManager.h"
#include "tests/app/StartersFixture.h"

class PanelsTest : public StartersTest {
protected:
    void SetUp() override {
        StartersTest::SetUp();
        UIScreen::Set({1080, 1920});
        Content::AddCatalog(std::make_unique<FolderCatalog>("content"));
        Texts::SetSource([](int id) { return std::to_string(id); });
        Await(ZVAddressable::InstantiateAsync("UIManager"));
        RegisterPages(Panels());
    }
    ~PanelsTest() override {
        Loop::Clear();
        Content::Clear();
        Texts::SetSource({});
    }

    static UIManager& Panels() { return *UIManager::Instance(); }
    template <class TPop>
    Ref<TPop> Open() {
        return Await(Panels().OpenPopAsync<TPop>());
    }
    // It fails by itself when it has to wait too long. The server's answers and what is loaded take no time,
    // however busy the machine is, unless something doesn't come at all.
    static void Do(const std::string& script) {
        constexpr int kSilent = 1000;  // frames, each a millisecond at least
        Task<> running = RunScript(script, "test");
        for (int waited = 0; !running.Completed();) {
            auto connection = KivoClientSocketController::Current();
            bool waits = Content::IsLoading() || (connection && !connection->IsIdle());
            waited = waits ? waited + 1 : 0;
            Loop::Step(waited == 0 || waited > kSilent ? 0.01 : 1e-5);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        running.Result();
    }
};
