/*
 * Reads the first entry of the help list twice and checks when the report to the tasks is
 * remembered. The first report is refused by the server and must leave no stored mark; the second
 * goes through and sets it.
 */
#include "app/PageRegistry.h"
#include "engine/content/FolderCatalog.h"
#include "engine/core/Format.h"
#include "engine/ui/UIScreen.h"
#include "framework/content/ZVAddressable.h"
#include "framework/ui/UIManager.h"
#include "story/help/HelperPops.h"
#include "tests/app/ServicesFixture.h"

TEST_F(ServicesTest, TasksHearOnceOfEachHelpPage) {
    Begin();
    UIScreen::Set({1080, 1920});
    Content::AddCatalog(std::make_unique<FolderCatalog>("content"));
    Await(ZVAddressable::InstantiateAsync("UIManager"));
    auto& ui = *UIManager::Instance();
    RegisterPages(ui);
    auto list = Await(ui.OpenPopAsync<HelperListUIPop>());
    for (int i = 0; i < 3; ++i) Loop::Step(0.01);
    auto page = Content::Get<HelperAsset>("Help_Start");
    // The mark is kept per page and user: page 3 read by user 7 gives "3_Task_7".
    std::string told = Format("{0}_Task_{1}", page->Id, User().Id);
    auto read = [&] {
        list->Holder().FindNamed("ScrollCell_0")->Get<ScrollCell_Helper>()->OnClick();
        Until([&] { return bool(ui.GetSceneUI<HelperPop>()); });
        // The title is copied into a string because the popup is closed before it is returned.
        std::string title = ui.GetSceneUI<HelperPop>()->Holder().FindNamed("title")->Get<UIText>()->Text();
        ui.CloseUI<HelperPop>(true);
        return title;
    };

    server.SetFault({.purpose = int(TaskPacket::NetSysEvt::SendTaskResponse), .errorCode = 90003});
    EXPECT_EQ(read(), page->Title());
    // Waiting for the error matters: before the answer arrives the mark would be absent anyway.
    Until([&] { return !application->Errors.empty(); });
    EXPECT_FALSE(StoredSettings::Has(told));
    read();
    Until([&] { return StoredSettings::Has(told); });
    Content::Clear();
}
