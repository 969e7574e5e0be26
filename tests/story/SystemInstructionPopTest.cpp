/*
 * Checks that opening a panel brings up its explanation once for each player, and that the
 * explanation waits while another message is open. The panels are opened through the real UI
 * manager with the content folder behind it. At the end a help button that can't be pressed still
 * has to show its text.
 */
#include "account/profile/PersonalProfilePop.h"
#include "app/PageRegistry.h"
#include "engine/content/FolderCatalog.h"
#include "engine/ui/UIScreen.h"
#include "framework/content/ZVAddressable.h"
#include "framework/ui/UIManager.h"
#include "story/help/SystemInstructionPop.h"
#include "story/help/TipsAudioButton.h"
#include "tests/app/ServicesFixture.h"

TEST_F(ServicesTest, APanelExplainsItselfOnceToEachPlayer) {
    Begin();
    UIScreen::Set({1080, 1920});
    Content::AddCatalog(std::make_unique<FolderCatalog>("content"));
    Await(ZVAddressable::InstantiateAsync("UIManager"));
    auto& ui = *UIManager::Instance();
    RegisterPages(ui);
    UIBase::ShowInstruction = &SystemInstructionPop::ShowOnce;

    auto isOpen = [&] { return bool(ui.GetSceneUI<SystemInstructionPop>()); };
    // Three more steps follow in either case, so an explanation that comes late is caught too.
    // Both panels are closed again, so each call starts from the same state.
    auto expectExplained = [&](bool explained, const char* why) {
        SCOPED_TRACE(why);
        Await(ui.OpenPopAsync<PersonalProfilePop>());
        if (explained) Until(isOpen);
        for (int i = 0; i < 3; ++i) Loop::Step(0.01);
        EXPECT_EQ(isOpen(), explained);
        if (isOpen()) ui.CloseUI<SystemInstructionPop>(true);
        ui.CloseUI<PersonalProfilePop>(true);
    };
    expectExplained(true, "the first time");
    expectExplained(false, "again");
    // What has been explained is remembered by player, so a new number counts as someone who has
    // seen nothing.
    ++User().Id;
    expectExplained(true, "another player on the same device");
    ++User().Id;
    Await(ui.OpenPopAsync<MessageTextPop>());
    expectExplained(false, "another message is open");
    ui.CloseUI<MessageTextPop>(true);
    Until(isOpen);  // its turn has come

    ui.CloseUI<SystemInstructionPop>(true);

    // A button that is switched off leads nowhere, but says what it is for.
    auto& button = SceneObject::Create("tips").Add<TipsAudioButton>();
    auto field = [&](const char* name) { return button.Type().FindField(name)->at(&button); };
    *static_cast<std::string*>(field("_sysInstruction")) = "Help_Star";
    *static_cast<bool*>(field("_onClickDelay")) = true;
    button.SetInteractable(false);
    button.onClick.Add([] { ADD_FAILURE(); });
    PointerEvent tap;
    button.OnPointerClick(tap);
    Until([&] { return bool(ui.GetSceneUI<SystemInstructionPop>()); });
    ui.CloseUI<SystemInstructionPop>(true);
    button.OnPointerClick(tap);

    // The hook is static and would go on working in later tests.
    UIBase::ShowInstruction = {};
    Content::Clear();
}
