/*
 * Drives the world side of the engine through whole frames: objects are created in the loop,
 * Loop::Step moves time on, and results are read back from components, events or rendered pixels.
 * The fixture takes over the clock, sets a screen of 200 by 400 and turns logged errors into
 * failures. It then empties the loop, the pointer and the content registry, since these are shared
 * by the whole program. Models are built from small texts, apart from the last test, which reads
 * the content folder.
 */
#include <gtest/gtest.h>

#include "engine/content/FolderCatalog.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Loop.h"
#include "engine/ui/UICanvas.h"
#include "engine/ui/UIPointer.h"
#include "engine/ui/UIScreen.h"
#include "engine/world/Animator.h"
#include "engine/world/Collider.h"
#include "engine/world/Model.h"
#include "engine/world/ModelRenderer.h"
#include "engine/world/NavAgent.h"
#include "engine/world/ParticleEffect.h"

class World : public testing::Test {
protected:
    void SetUp() override {
        Clock::TakeOver(0);
        UIScreen::Set({200, 400});
        SetErrorSink([](const std::string& message) { ADD_FAILURE() << message; });
    }
    void TearDown() override {
        // The error sink goes last, so an error logged while the loop or the content is torn down
        // still fails the test.
        Loop::Clear();
        UIPointer::Reset();
        Content::Clear();
        Clock::GiveBack();
        SetErrorSink({});
    }
    static Camera& Eye(Vec3 at) {
        Camera& camera = SceneObject::Create("camera").Add<Camera>();
        camera.Holder().position = at;
        return camera;
    }
};

TEST_F(World, PlacesGoFromTheWorldToTheScreenAndBack) {
    Camera& camera = Eye({0, 1, -5});
    // At 90 degrees the view reaches as far up as it is deep: a point 5 ahead and 5 above the
    // camera lands on the top edge, y = 400, and z holds the depth, 5.
    camera.fieldOfView = 90;
    Vec3 middle = camera.WorldToScreen({0, 1, 0}), top = camera.WorldToScreen({0, 6, 0});
    EXPECT_NEAR(Distance(middle, {100, 200, 5}), 0, 1e-3);
    EXPECT_NEAR(top.y, 400, 1e-3);
    EXPECT_LT(camera.WorldToScreen({0, 0, -9}).z, 0) << "behind";
    camera.Holder().rotation = Quat::Euler({20, 130, 0});
    Vec3 point{4, -2, -8}, seen = camera.WorldToScreen(point);
    EXPECT_NEAR(Distance(camera.ScreenToWorld(seen), point), 0, 1e-4);
    Ray ray = camera.ScreenRay({seen.x, seen.y});
    EXPECT_NEAR(Distance(ray.At(Distance(ray.origin, point)), point), 0, 1e-4);
}

TEST_F(World, RaysHitShapesFromOutside) {
    auto& sphere = SceneObject::Create("sphere").Add<SphereCollider>();
    auto& capsule = SceneObject::Create("capsule").Add<CapsuleCollider>();
    auto& box = SceneObject::Create("box").Add<BoxCollider>();
    box.Holder().rotation = Quat::Euler({0, 45, 0});
    box.Holder().scale = {2, 2, 2};
    const float none = -1;
    // Hit asks one collider alone, so the shapes may share the origin. At height 0.95 a ray passes
    // 0.45 above the centre of the capsule's upper ball, which leaves a half-width of sqrt(0.25 -
    // 0.2025) = 0.218 and a distance of 2.782. The scaled box has half sides of 1, so turned by 45
    // degrees its edge lies sqrt(2) before its centre.
    struct {
        const char* what;
        Collider& collider;
        Vec3 from, way;
        float distance;
    } cases[] = {
        {"a ball", sphere, {0, 0, -5}, {0, 0, 1}, 4.5f},
        {"away from it", sphere, {0, 0, -5}, {0, 0, -1}, none},
        {"from inside", sphere, {0, 0, 0}, {0, 0, 1}, none},
        {"past it", sphere, {0.6f, 0, -5}, {0, 0, 1}, none},
        {"a capsule's side", capsule, {-3, 0.4f, 0}, {1, 0, 0}, 2.5f},
        {"its top", capsule, {0, 5, 0}, {0, -1, 0}, 4},
        {"its round end", capsule, {-3, 0.95f, 0}, {1, 0, 0}, 3 - std::sqrt(0.25f - 0.45f * 0.45f)},
        {"beside its end", capsule, {-3, 1.1f, 0}, {1, 0, 0}, none},
        {"a turned, larger box's edge", box, {0, 0, -5}, {0, 0, 1}, 5 - std::sqrt(2.0f)},
        {"over it", box, {0, 1.1f, -5}, {0, 0, 1}, none},
    };
    for (auto& c : cases)
        EXPECT_NEAR(c.collider.Hit({c.from, c.way}).value_or(none), c.distance, 1e-4) << c.what;
    EXPECT_NEAR(Distance(box.ClosestPointOnBounds({9, 0, 0}), {std::sqrt(2.0f), 0, 0}), 0, 1e-4);

    // The ball's front is now at z = -3.5, 1.5 from the ray's start and before the box. Mask 1
    // leaves only layer 0, so the ray goes on to the box's edge 3.59 away; with every layer but a
    // reach of 1 it meets nothing.
    sphere.Holder().layer = 9;
    sphere.Holder().position = {0, 0, -3};
    Ray ray{{0, 0, -5}, {0, 0, 1}};
    EXPECT_EQ(CastRay(ray)->object, &sphere.Holder());
    EXPECT_EQ(CastRay(ray, 1)->object, &box.Holder()) << "other layers are passed over";
    EXPECT_FALSE(CastRay(ray, -1, 1));
}

class Tapped : public Component, public PointerClickHandler {
    LOCAL_COMPONENT(Tapped, Component)
public:
    void OnPointerClick(PointerEvent&) override { ++taps; }
    int taps = 0;
};

TEST_F(World, ThingsOfTheWorldAreTapped) {
    Camera& camera = Eye({0, 0, -5});
    auto& thing = SceneObject::Create("thing").Add<Tapped>();
    // The shape sits on a child, so the click has to find its handler further up, on the parent.
    SceneObject::Create("part", thing.Holder()).Add<SphereCollider>();
    auto tap = [&] {
        for (InputKind kind : {InputKind::PointerDown, InputKind::PointerUp}) {
            UIPointer::Feed({.kind = kind, .position = {100, 200}});
            Loop::Step(0.1);
        }
        return std::exchange(thing.taps, 0);
    };
    EXPECT_EQ(tap(), 1);
    // Bit 1 alone: the thing is on layer 0, so the camera no longer shows it and the pointer must
    // not find it.
    camera.cullingMask = 2;
    EXPECT_EQ(tap(), 0) << "nobody sees it";
}

TEST_F(World, EffectsPlayAndTellTheirEnd) {
    auto& effect = SceneObject::Create("effect").Add<ParticleEffect>();
    // Emission lasts 0.5 s and each particle 1 s, so the effect is still alive after 14 steps (1.4
    // s) and over before 18 (1.8 s).
    effect.data = EffectData::Parse("effect length=0.5\n  emit rate=10 life=1 vary=0", "spark");
    int ended = 0;
    effect.finished.Add([&] { ++ended; });
    effect.Play();
    for (int i = 0; i < 14; ++i) Loop::Step(0.1);
    EXPECT_TRUE(effect.Playing());
    for (int i = 0; i < 4; ++i) Loop::Step(0.1);
    EXPECT_EQ(ended, 1);

    effect.data->loop = true;
    effect.SetActive(false);
    effect.SetActive(true);
    for (int i = 0; i < 50; ++i) Loop::Step(0.1);
    EXPECT_TRUE(effect.Playing());
    // Stopping ends the emission, not the particles already out; they get 1.2 s to live out their
    // 1 s before the end is told a second time.
    effect.Stop();
    for (int i = 0; i < 12; ++i) Loop::Step(0.1);
    EXPECT_EQ(ended, 2);
}

TEST_F(World, EffectsShowOnTheWidgetTheyArePlacedAt) {
    auto& canvas = SceneObject::Create("canvas");
    canvas.Add<UIRect>();
    canvas.Add<UICanvas>();
    auto& button = SceneObject::Create("button", canvas).Add<UIRect>();
    button.SetAnchoredPosition({270, 480});  // a quarter of the screen from its middle
    auto& effect = SceneObject::Create("effect").Add<ParticleEffect>();
    effect.data = EffectData::Parse("effect\n  emit burst=1 vary=0 size=1 color=#FF0000", "dot");
    effect.Holder().position = button.WorldPosition();
    effect.Play();
    SceneObject::Create("camera").Add<Camera>().overScreens = true;
    Loop::Step(0.1);
    RenderTexture screen(200, 400);
    UIScreen::DrawOn(screen);
    Image image = screen.ReadPixels();
    // The canvas is scaled by width, 200 / 1080, so 270 units become 50 pixels and 480 become
    // 88.9. That puts the dot at x = 150 and, with rows counted from the top, y = 200 - 88.9 =
    // 111.
    EXPECT_GT(image.At(150, 111).r, 0.9f);
    EXPECT_LT(image.At(100, 200).r, 0.1f);
}

static const char kModel[] = R"(
model height=0.6 variant=VARIANT
    colors skin=#FF0000
    variant blue skin=#0000FF
    node body at=0,0.1,0
        ball skin at=0,0.5,0 size=1
        eye skin face=0.2,0.5
        node arm at=0.5,0.4,0 mirror=true
            tube skin points=0,0,0;0.3,0,0 r=0.1
        node hat only=blue
            box skin at=0,1,0 size=0.3
)";

// Fills in the look before parsing. The search heeds case, so it meets the capitals in the first
// line and not the `variant` entry; the text must hold that word for the replacement to work.
static std::shared_ptr<ObjectTemplate> Make(const std::string& variant) {
    std::string text = kModel;
    text.replace(text.find("VARIANT"), 7, variant);
    return ModelPlan::Read(text, "test")->Build("Test");
}

TEST_F(World, ModelsHaveAnchorsHeightAndVariants) {
    auto red = Make("none"), blue = Make("blue"), second = Make("2");
    SceneObject& model = SceneObject::Clone(red->Object());
    for (const char* anchor : {"Dummy_Root", "Dummy_Pelvis", "Dummy_Head", "Dummy_Back", "Dummy_Emission"})
        EXPECT_TRUE(model.FindNamed(anchor)) << anchor;
    EXPECT_NEAR(model.FindNamed("Dummy_Head")->WorldPosition().y, 0.6f, 0.01);
    EXPECT_EQ(model.Children().back()->Name(), "VFX");
    EXPECT_FALSE(model.FindNamed("hat"));
    EXPECT_TRUE(blue->Object().FindNamed("hat"));
    EXPECT_TRUE(second->Object().FindNamed("hat")) << "a number chooses one of the looks";
    Bounds left = model.FindNamed("arm_L")->Get<ModelRenderer>()->WorldBounds();
    Bounds right = model.FindNamed("arm_R")->Get<ModelRenderer>()->WorldBounds();
    EXPECT_NEAR(left.max.x, -right.min.x, 1e-3);
    EXPECT_GT(left.max.x, 0.4f);
}

TEST_F(World, ACameraDrawsWhatItsLayersShow) {
    SceneObject& model = SceneObject::Clone(Make("none")->Object());
    model.rotation = Quat::Euler({0, 180, 0});
    Camera& camera = Eye({0, 0.3f, -2});
    camera.target = std::make_shared<RenderTexture>(64, 64);
    auto middle = [&] {
        // Cleared to transparent first, so alpha 0 afterwards means that nothing was drawn at the
        // middle.
        camera.target->Clear({0, 0, 0, 0});
        camera.Draw(*camera.target);
        return camera.target->ReadPixels().At(32, 32);
    };
    Color seen = middle();
    EXPECT_GT(seen.r, 0.5f);
    EXPECT_LT(seen.b, 0.4f);
    for (auto& renderer : model.GetAll<ModelRenderer>()) renderer->SetFloat("_Stone", 1);
    EXPECT_NEAR(middle().r, middle().b, 0.15) << "turned to stone";
    // `_Dissolve` alone leaves the model solid; it is gone once `_Dissovle_Value` is 1 too.
    for (auto& renderer : model.GetAll<ModelRenderer>()) renderer->SetFloat("_Dissolve", 1);
    EXPECT_EQ(middle().a, 1) << "begins to dissolve";
    for (auto& renderer : model.GetAll<ModelRenderer>()) renderer->SetFloat("_Dissovle_Value", 1);
    EXPECT_EQ(middle().a, 0);
    for (auto& renderer : model.GetAll<ModelRenderer>()) renderer->SetFloat("_Dissolve", 0);
    camera.cullingMask = ~1;
    EXPECT_EQ(middle().a, 0);
}

TEST_F(World, AFighterWalksOnTheGroundOfAModel) {
    // The box is 1 high with its centre at -0.5, so its top, the ground, is at y = 0 and reaches 4
    // to each side.
    auto floor = ModelPlan::Read(
        "model\n  colors g=#00FF00\n  node floor walk=true\n    box g at=0,-0.5,0 size=8,1,8 round=0.01",
        "floor");
    SceneObject::Clone(floor->Build("floor")->Object());
    auto& agent = SceneObject::Create("walker").Add<NavAgent>();
    agent.Holder().position = {-2, 0, 0};
    agent.SetDestination({2, 0, 0});
    // Set down after the destination was given, right on the straight way, so the agent must go
    // round it: its least distance to the origin stays above 0.45.
    auto& rock = SceneObject::Create("rock").Add<NavObstacle>();
    rock.radius = 0.5f;
    float nearest = 9;
    for (int i = 0; i < 400; ++i) {
        Loop::Step(0.02);
        nearest = std::min(nearest, agent.Holder().position.Length());
    }
    EXPECT_GT(nearest, 0.45f);
    EXPECT_NEAR(agent.Holder().position.x, 2, 0.35);
    EXPECT_GT(agent.Holder().Forward().x, 0.7f);
    agent.Holder().position = {0, 0, 3};
    agent.Stop();
    Loop::Step(0.02);
    EXPECT_NEAR(agent.Holder().position.z, 3, 0.05) << "others may move it";
    EXPECT_TRUE(NavGround::Nearest({0, 0, 9}, 20));
}

TEST_F(World, EveryMonsterKnowsTheClipsThatFightsAskFor) {
    auto catalog = std::make_unique<FolderCatalog>("content");
    // Asked for before the catalog is moved into Content, while the pointer is still held here.
    auto templates = catalog->All(typeid(ObjectTemplate));
    Content::AddCatalog(std::move(catalog));
    for (const AssetLocation& location : templates) {
        if (location.file.find("/models/") == location.file.npos) continue;
        auto animator = Content::Get<ObjectTemplate>(location.key)->Object().Get<Animator>();
        if (!animator) continue;
        for (const char* clip : {"Idle", "Move", "Atk_0", "Atk_1", "Skill_1", "Die", "Cheer", "Happy", "Spin",
                                 "Fear", "Hanging"})
            EXPECT_TRUE(animator->controller->Find(clip)) << location.key << " " << clip;
    }
}
