/*
 * Pins down the order in which a UIManager initialises, shows, focuses, hides and destroys pages
 * and popups. The test panels append "Class.event " to one shared string, g_story. The Panels
 * fixture builds a manager in code and registers the panels by layer, while ClassCatalog makes
 * their templates from component types, so no asset files are needed. Opening is asynchronous: a
 * test asks for something, then Story() steps the loop, hands back what was written and empties
 * the string, so each comparison covers just the events since the previous call.
 */
#include "engine/ui/UIInput.h"
#include "engine/ui/UIScreen.h"
#include "framework/ui/UIManager.h"
#include "tests/engine/ContentFixture.h"

using namespace Zavel::UI;

// Shared by all panels and by the callbacks of the tests. SetUp() empties it, so nothing from an
// earlier test leaks in.
static std::string g_story;

// Tells what happens to it.
template <class Base>
class Told : public Base {
public:
    // Answers with the type of the base, so this template layer does not show up as a component
    // type of its own.
    static const ComponentType& StaticType() { return Base::StaticType(); }
    // The word is written before the base acts, so whatever the base sets off in turn comes later
    // in the story.
    void Show() override { Say("show"), Base::Show(); }
    void Hide() override { Say("hide"), Base::Hide(); }
    // Only notes the change; the handler of the base is not run.
    void OnUIFocus(bool isFocus) override { Say(isFocus ? "focus" : "blur"); }
    void ReceiveMessage(const ValueList& parameters) override {
        // Needs at least one parameter, and the first must be a string. The manager's own messages
        // land here too, which is how "UICamera" gets into the expected stories.
        Say(parameters.at(0).template As<std::string>());
    }

protected:
    void Initialize() override { Say("init"); }
    // Comes when a panel that is still alive is opened once more, and not on the first opening,
    // which writes "init" instead.
    void ZVEnable() override { Say("again"); }
    // Type() gives the concrete class, so PageOne writes "PageOne.show " and not the name of this
    // template. The trailing space belongs to every expected string.
    void Say(const std::string& what) { g_story += std::string(this->Type().name) + "." + what + " "; }
};

class MainA : public Told<UIPageBase> {
    LOCAL_COMPONENT(MainA, Told<UIPageBase>)
};
class MainB : public Told<UIPageBase> {
    LOCAL_COMPONENT(MainB, Told<UIPageBase>)
};
class PageOne : public Told<UIPageBase> {
    LOCAL_COMPONENT(PageOne, Told<UIPageBase>)
};
class PageTwo : public Told<UIPageBase> {
    LOCAL_COMPONENT(PageTwo, Told<UIPageBase>)
};
class PopHigh : public Told<UIPopBase> {
    LOCAL_COMPONENT(PopHigh, Told<UIPopBase>)

public:
    void Close() override { UIManager::Instance()->CloseUI<PopHigh>(true); }
};
// Goes for good as soon as something else is to be seen.
class PopShy : public Told<UIPopBase> {
    LOCAL_COMPONENT(PopShy, Told<UIPopBase>)

public:
    void Close() override { UIManager::Instance()->CloseUI<PopShy>(true); }
    void OnUIFocus(bool isFocus) override {
        // The blur is noted before the panel closes, so the story keeps it even though the panel
        // is destroyed from inside the manager's own change of focus.
        Told::OnUIFocus(isFocus);
        if (!isFocus) Close();
    }

protected:
    void OnDisable() override {
        // Asks first whether the manager still has the panel, because CloseUI throws an
        // ArgumentException for one that is already gone, and disabling may be part of that very
        // closing.
        if (UIManager::Instance()->GetSceneUI<PopShy>()) Close();
    }
};
// UIMessage is what sets this popup apart from PopHigh: such popups wait for one another, stay
// above what opens later and outlive the page they were opened from.
class PopAsks : public Told<UIPopBase>, public UIMessage {
    LOCAL_COMPONENT(PopAsks, Told<UIPopBase>)

public:
    void Close() override { UIManager::Instance()->CloseUI<PopAsks>(true); }
};
class PopTells : public Told<UIPopBase>, public UIMessage {
    LOCAL_COMPONENT(PopTells, Told<UIPopBase>)

public:
    void Close() override { UIManager::Instance()->CloseUI<PopTells>(true); }
};
// A component that is no panel. It fills the camera field of the manager, and its name is a key
// that loads well but cannot be opened as a panel.
class NoPanel : public Component {
    LOCAL_COMPONENT(NoPanel, Component)
};

// The key of a template is the class on its object.
class ClassCatalog : public Catalog {
    std::vector<AssetLocation> Locate(std::string_view key, std::type_index kind) const override {
        // Static because the locations returned below point to it and are used after this call has
        // ended.
        static const AssetLoader loader{typeid(ObjectTemplate), [](const AssetLocation& at) {
                                            // The returned function keeps its own copy of the key,
                                            // since it may run when the location is no longer
                                            // there.
                                            return [key = at.key]() -> AnyAsset {
                                                auto& object =
                                                    SceneObject::Create(key, ObjectTemplate::Home());
                                                // Find cannot come back empty here: Locate has
                                                // turned away keys that name no component type.
                                                object.Add(*ComponentType::Find(key));
                                                return std::make_shared<ObjectTemplate>(object);
                                            };
                                        }};
        // An empty list means that this catalog has nothing under the key. "Nowhere" ends here,
        // while "NoPanel" passes and fails later.
        if (kind != typeid(ObjectTemplate) || !ComponentType::Find(key)) return {};
        return {{std::string(key), "", {}, &loader}};
    }
};

class Panels : public ContentFixture {
protected:
    void SetUp() override {
        ContentFixture::SetUp();
        g_story.clear();
        UIScreen::Set({1080, 1920});
        Content::AddCatalog(std::make_unique<ClassCatalog>());
        auto& object = SceneObject::Create("UIManager");
        // Stays inactive until canvas, camera and resolution are set below. Activated earlier, the
        // manager could start without them.
        object.SetActive(false);
        auto& manager = object.Add<UIManager>();
        auto& canvas = SceneObject::Create("Canvas", object);
        canvas.SetActive(false);
        Bind(manager, "_canvasClone", canvas.Add<UICanvas>());
        Bind(manager, "_uiCamera", object.Add<NoPanel>());
        Vec2 design{1080, 1920};
        // The field is found by name and written through a cast, so it has to remain a Vec2 with
        // this name in UIManager.
        const Field* resolution = manager.Type().FindField("_screenResolution");
        *static_cast<Vec2*>(resolution->at(&manager)) = design;
        object.SetActive(true);
        ui = manager;
        ui->AddMainPagePaths({{&MainA::StaticType(), "MainA"}, {&MainB::StaticType(), "MainB"}});
        // The numbers are layers, and the tests depend on their order: pages share 5 and so
        // replace each other, PopShy lies at 10, PopHigh at 20 and the messages at 30.
        ui->AddUIObjectPath<PageOne>("PageOne", 5);
        ui->AddUIObjectPath<PageTwo>("PageTwo", 5);
        ui->AddUIObjectPath<PopHigh>("PopHigh", 20);
        ui->AddUIObjectPath<PopShy>("PopShy", 10);
        ui->AddUIObjectPath<PopAsks>("PopAsks", 30);
        ui->AddUIObjectPath<PopTells>("PopTells", 30);
    }
    // Sets a reference field by its name. The field's type gets the object that holds the target
    // and tells whether it could be referred to. A failed assertion leaves only this helper, not
    // SetUp().
    static void Bind(Component& component, const char* field, Component& target) {
        const Field* found = component.Type().FindField(field);
        ASSERT_TRUE(found->type->refer(found->at(&component), target.Holder()));
    }
    // Three steps let pending opens finish before the text is taken. The exchange empties g_story,
    // so a call whose result is ignored serves to forget what happened so far.
    std::string Story() {
        for (int i = 0; i < 3; ++i) Loop::Step(0.01);
        return std::exchange(g_story, "");
    }
    // The main page is there and everything until then forgotten.
    void Begin() {
        ui->CreateMainPageAsync<MainA>();
        Story();
    }
    Ref<UIManager> ui;
};

// A shop that closes at midnight takes along the good that is open; what tells of it stays.
TEST_F(Panels, WhatWasOpenedFromAPanelGoesWithIt) {
    Begin();
    ui->OpenPageAsync<PageOne>();
    ui->OpenPopAsync<PopHigh>();
    ui->OpenPopAsync<PopAsks>();
    Story();
    ui->CloseUI<PageOne>(true);
    Story();
    // PopHigh was opened while PageOne was the page on top, so it goes with it. PopAsks was opened
    // from the same place but is a message, and stays.
    EXPECT_FALSE(ui->GetSceneUI<PopHigh>());
    EXPECT_TRUE(ui->GetSceneUI<PopAsks>());
    ui->CloseUI<PopAsks>(true);
    // With PageOne and PopHigh gone, nothing but the main page is left to get the focus back.
    EXPECT_EQ(Story(), "MainA.show MainA.focus ");
}

// As when a game's page is closed below the one that tells how it ended.
TEST_F(Panels, APageKeepsItsPopupsWhenTheOneBelowIsClosed) {
    Begin();
    ui->OpenPageAsync<PageOne>();
    // Layer 6 instead of the registered 5 keeps PageOne open below. On the same layer PageTwo
    // would hide it, and there would be no lower page to close.
    ui->OpenPageAsync<PageTwo>({}, 6, "PageTwo");
    ui->OpenPopAsync<PopHigh>();
    Story();
    ui->CloseUI<PageOne>(true);
    Story();
    EXPECT_TRUE(ui->GetSceneUI<PopHigh>());
}

TEST_F(Panels, AMainPageReplacesEverything) {
    auto main = ui->CreateMainPageAsync<MainA>([](MainA&) { g_story += "callback "; });
    // The callback of the caller runs last, when the panel has its camera and is shown and
    // focused.
    EXPECT_EQ(Story(), "MainA.init MainA.UICamera MainA.show MainA.focus callback ");
    EXPECT_EQ(ui->MainPage(), main.Result());
    ui->OpenPageAsync<PageOne>();
    Story();
    ui->CreateMainPageAsync<MainB>();
    EXPECT_EQ(Story(), "MainB.init MainB.UICamera MainB.show MainB.focus ")
        << "the old ones go without a word";
    // The lookup must fail as well: the old panels are destroyed, not merely hidden.
    EXPECT_FALSE(ui->GetSceneUI<MainA>());
    EXPECT_FALSE(ui->GetSceneUI<PageOne>());
}

TEST_F(Panels, TheStackKeepsLayersApart) {
    Begin();
    ui->OpenPageAsync<PageOne>();
    EXPECT_EQ(Story(), "PageOne.init MainA.blur PageOne.show PageOne.focus ");
    ui->OpenPopAsync<PopHigh>();
    EXPECT_EQ(Story(), "PopHigh.init PageOne.blur PopHigh.show PopHigh.focus ")
        << "a higher layer leaves the page shown";
    ui->CloseUI<PopHigh>(true);
    EXPECT_EQ(Story(), "PageOne.show PageOne.focus ");
    ui->OpenPageAsync<PageTwo>();
    // Both pages are on layer 5, so the old one is hidden before it loses the focus. Under PopHigh
    // it was only blurred.
    EXPECT_EQ(Story(), "PageTwo.init PageOne.hide PageOne.blur PageTwo.show PageTwo.focus ");
    ui->CloseUI<PageTwo>(false);
    EXPECT_EQ(Story(), "PageTwo.hide PageTwo.blur MainA.show MainA.focus ")
        << "the hidden page does not come back";
    ui->OpenPageAsync<PageOne>();
    // Reads g_story directly instead of through Story(), because no frame may pass here.
    EXPECT_EQ(g_story, "MainA.blur PageOne.show PageOne.again PageOne.focus ")
        << "a live panel opens within the call";
    g_story.clear();
    ui->OpenPageAsync<PageOne>([](PageOne& page) { page.ReceiveMessage({"hello"}); });
    EXPECT_EQ(g_story, "PageOne.hello ") << "the top is neither shown nor focused again";
}

// Two popups side by side would each write back what they know of the player.
TEST_F(Panels, WhatAPanelWillCoverTakesNoTapsMeanwhile) {
    Begin();
    // Tells whether a tap in the middle of the screen would reach a button on the given layer. It
    // builds a canvas with such a button, asks what is hit, and destroys the canvas again so that
    // it can't disturb the next question.
    auto tappable = [&](int layer) {
        auto& canvas = SceneObject::Create("layer");
        canvas.Add<UICanvas>().SetOrder(layer);
        auto& button = SceneObject::Create("button", canvas);
        button.Add<UIRect>();
        button.Add<UIImage>();
        bool open = UICanvas::Hit(UIScreen::Size() / 2) == &button;
        Destroy(canvas);
        return open;
    };
    Clock::GiveBack();  // the popups are read while frames pass
    // One key opens and the other fails for lack of a panel. The block on taps has to end either
    // way, or a failed popup would leave the screen dead.
    for (const char* key : {"PopHigh", "NoPanel"}) {
        // At layer 20 the popup will cover a button on 5 but not one on 30.
        auto opening = ui->OpenPopAsync<PopHigh>({}, 20, key);
        EXPECT_FALSE(tappable(5)) << key;
        EXPECT_TRUE(tappable(30)) << "what stays above it";
        while (!opening.Completed()) Loop::Step(0.01);
        EXPECT_TRUE(tappable(5)) << key << " is there, or has failed";
        ui->ClearUI();
    }
}

TEST_F(Panels, AControlMayLeadBackToThePanelBelow) {
    Begin();
    ui->OpenPageAsync<PageOne>();
    Story();
    ui->OpenPopAsync<PopHigh>();
    Story();
    // Calls the action by its name, the way a control bound to it would.
    PopHigh::StaticType().FindAction("Previous")->call(*ui->GetSceneUI<PopHigh>(), {});
    EXPECT_EQ(Story(), "PageOne.show PageOne.focus ");
    EXPECT_FALSE(ui->GetSceneUI<PopHigh>());
}

TEST_F(Panels, PanelsMayOpenAndCloseEachOther) {
    Begin();
    ui->OpenPopAsync<PopHigh>([&](PopHigh& pop) {
        // Closes the panel inside its own opening callback and asks for the same kind again before
        // that callback has returned.
        pop.Close();
        ui->OpenPopAsync<PopHigh>([](PopHigh& next) { next.ReceiveMessage({"second"}); });
    });
    Story();
    auto pop = ui->GetSceneUI<PopHigh>();
    ASSERT_TRUE(pop) << "a closed panel is gone at once, so that the next open makes a new one";
    ui->ClearUI();
    // The reference turns empty once its panel is destroyed, so no stale pointer is left in the
    // hands of a caller.
    EXPECT_FALSE(pop);
    EXPECT_THROW(ui->CloseUI<PopHigh>(true), ArgumentException);
}

TEST_F(Panels, PanelsMayCloseThemselvesWhenTheyAreCovered) {
    Begin();
    // Cuts the story at the last event of MainA: "MainA.focus MainA.blur PopHigh.show " becomes
    // "MainA.blur PopHigh.show ". Without any such event rfind gives npos and substr throws, which
    // fails the test.
    auto focus = [&] {  // who got the focus last, and who lost it after that
        std::string story = Story();
        return story.substr(story.rfind("MainA."));
    };
    ui->OpenPopAsync<PopShy>();
    Story();
    ui->OpenPopAsync<PopHigh>();  // above it
    // PopShy closes itself on losing the focus, so the main page is blurred once more before
    // PopHigh gets it. The popup that was asked for must still end on top.
    EXPECT_EQ(focus(), "MainA.blur PopHigh.show PopHigh.focus ");
    EXPECT_FALSE(ui->GetSceneUI<PopShy>());
    ui->CloseUI<PopHigh>(true);
    ui->OpenPopAsync<PopShy>();
    Story();
    ui->OpenPageAsync<PageOne>();  // in its place
    EXPECT_EQ(focus(), "MainA.blur PageOne.show PageOne.focus ");
    EXPECT_FALSE(ui->GetSceneUI<PopShy>());
    ui->CloseUI<PageOne>(true);
    EXPECT_EQ(Story(), "MainA.show MainA.focus ");
}

TEST_F(Panels, MessagesFollowOneAnother) {
    Begin();
    // The inner lambda is generic, so one helper serves both kinds of message.
    auto say = [](const char* what) { return [what](auto& pop) { pop.ReceiveMessage({what}); }; };
    ui->OpenPopAsync<PopAsks>(say("one"));
    ui->OpenPopAsync<PopAsks>(say("two"));
    ui->OpenPopAsync<PopTells>(say("three"));
    // Only the first message is made; the other two wait, though one of them is of another class.
    EXPECT_EQ(Story(), "PopAsks.init MainA.blur PopAsks.show PopAsks.focus PopAsks.one ");
    ui->GetSceneUI<PopAsks>()->Close();
    // Between two messages the main page gets the focus back and loses it again. The second
    // PopAsks is a new object, hence "init".
    EXPECT_EQ(Story(),
              "MainA.show MainA.focus PopAsks.init MainA.blur PopAsks.show PopAsks.focus PopAsks.two ");
    ui->Previous();
    EXPECT_TRUE(Story().ends_with("PopTells.three "));
}

TEST_F(Panels, WhatOpensMeanwhileLiesBelowAMessage) {
    Begin();
    ui->OpenPageAsync<PageOne>();
    ui->OpenPopAsync<PopAsks>();
    Story();
    ui->OpenPageAsync<PageTwo>();
    // PageTwo changes places with PageOne below the message, and the focus ends at PopAsks, which
    // was never hidden or blurred.
    EXPECT_EQ(Story(), "PageTwo.init PageOne.hide PageOne.blur PageTwo.show PageTwo.focus PopAsks.focus ");
    // Returns to the living main page, so there is no "init" as there is after
    // CreateMainPageAsync.
    ui->OpenMainPageAsync<MainA>();
    EXPECT_EQ(Story(), "PageTwo.hide PageTwo.blur MainA.show MainA.focus PopAsks.focus ");
    // The main page itself is not part of the stack; the message is all that remains.
    EXPECT_EQ(ui->Stack(), std::vector<Ref<UIBase>>{ui->GetSceneUI<PopAsks>()});
    ui->GetSceneUI<PopAsks>()->Close();
    EXPECT_EQ(Story(), "MainA.show MainA.focus ");
}

TEST_F(Panels, MessagesGoWithTheirMainPage) {
    Begin();
    ui->OpenPopAsync<PopAsks>();
    // Has to wait behind PopAsks, so it is still pending when the main page is replaced.
    auto waits = ui->OpenPopAsync<PopTells>();
    Story();
    ui->CreateMainPageAsync<MainB>();
    auto next = ui->OpenPopAsync<PopTells>();
    Story();
    ASSERT_TRUE(waits.Completed());
    // An open that is dropped completes with an empty result instead of an error, so whoever
    // awaits it is not left hanging.
    EXPECT_FALSE(waits.Result());
    EXPECT_TRUE(next.Result()) << "asked for after the page";
}

TEST_F(Panels, FailedOpensLetTheNextOneThrough) {
    Begin();
    int told = 0;
    // Adds 1 for a panel and 10 for an empty reference. With three opens, a sum of 10 means a
    // single call that brought no panel.
    ui->AfterUILoadCompleted.Add([&](const Ref<UIBase>& panel) { told += panel ? 1 : 10; });
    auto unknown = ui->OpenPageAsync<PageOne>({}, 5, "Nowhere");
    auto wrong = ui->OpenPageAsync<PageTwo>({}, 5, "NoPanel");
    // A callback that throws doesn't undo the opening: the task still gives the panel, and the
    // text of the exception goes to the log.
    auto right = ui->OpenPageAsync<PageOne>([](PageOne&) { throw Exception("callback"); });
    Story();
    // The failure is kept in the task and thrown when its result is asked for.
    EXPECT_THROW(unknown.Result(), ArgumentException);
    EXPECT_THROW(wrong.Result(), ArgumentException);
    EXPECT_EQ(right.Result(), ui->GetSceneUI<PageOne>());
    EXPECT_EQ(told, 10) << "told once";
    EXPECT_NE(log.find("callback"), std::string::npos);
    EXPECT_THROW(ui->AddMainPagePath<MainA>("again"), ArgumentException);
}

// Also while the window changes its shape.
TEST_F(Panels, ATallScreenFitsItsWidthAndAWideOneItsHeight) {
    // The design is 1080 by 1920. At 540 by 1200 the width decides: 540 / 1080 = 0.5, so the safe
    // area from 50 with height 1100 becomes 100 and 2200. At 1920 by 960 the height decides: 960 /
    // 1920 = 0.5, and the width of 3840 that this would give is held to 1080.
    struct {
        Vec2 screen;
        Rect safe, expected;
        UIManager::MatchMode mode;
    } cases[] = {
        {{540, 1200}, {0, 50, 540, 1100}, {0, 100, 1080, 2200}, UIManager::MatchMode::Width},
        {{1920, 960}, {0, 0, 1920, 960}, {0, 0, 1080, 1920}, UIManager::MatchMode::Height},
    };
    Begin();
    auto page = ui->OpenPageAsync<PageOne>().Result();
    auto& area = SceneObject::Create("area", page->Holder()).Add<UIRect>();
    const Field* areas = page->Type().FindField("_panelSafeAreas");
    static_cast<std::vector<Ref<UIRect>>*>(areas->at(page.Get()))->push_back(area);
    for (auto& c : cases) {
        // No frame is stepped between this change and the checks, so the sizes must be right as
        // soon as they are read.
        UIScreen::Set(c.screen, c.safe);
        EXPECT_EQ(ui->ScreenMatchMode(), c.mode);
        EXPECT_EQ(ui->SafeArea(), c.expected) << c.screen.x;
        EXPECT_EQ(area.RectSize(), c.expected.Size()) << c.screen.x;
    }
}

TEST_F(Panels, APopupWithOneTextFieldTakesTheKeys) {
    Begin();
    auto field = [](UIBase& panel) { SceneObject::Create("field", panel.Holder()).Add<UIInput>(); };
    ui->OpenPopAsync<PopHigh>(field);
    EXPECT_TRUE(UIPointer::Selected() && UIPointer::Selected()->Get<UIInput>());
    ui->OpenPopAsync<PopAsks>();
    EXPECT_FALSE(UIPointer::Selected());
    ui->CloseUI<PopAsks>(true);
    EXPECT_TRUE(UIPointer::Selected()) << "whoever has read what was wrong types on";
    // The popup is still open, so the callback adds a second field to the same panel.
    ui->OpenPopAsync<PopHigh>(field);
    EXPECT_FALSE(UIPointer::Selected()) << "of two fields the player chooses one";
}
