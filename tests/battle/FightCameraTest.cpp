// What the camera shows of a fight, below the real page.
#include "battle/screens/BattleDisplay.h"
#include "battle/screens/FightCamera.h"
#include "engine/ui/UICanvas.h"
#include "engine/ui/UIScreen.h"
#include "engine/ui/UISelectable.h"
#include "engine/world/ModelRenderer.h"
#include "framework/ui/ZVTouch.h"
#include "tests/battle/BattleFixture.h"

// Builds the real page and a camera that hangs from a crane, so that bodies and widgets can be
// compared in the same screen pixels. FightCamera sits on the crane and moves it, while the eye
// keeps its own offset and tilt.
class FightCameraTest : public BattleTest {
protected:
    FightCameraTest() {
        SceneObject& canvas = SceneObject::Create("canvas");
        canvas.Add<UICanvas>();
        page = SceneObject::Clone(Content::Get<ObjectTemplate>("Battle_Display")->Object(), canvas);
        SceneObject& crane = SceneObject::Create("crane");
        SceneObject& eye = SceneObject::Create("eye", crane);
        eye.position = {0, 7.6f, -9.4f};
        eye.rotation = Quat::Euler({38, 0, 0});
        camera = eye.Add<Camera>();
        camera->fieldOfView = 40;
        // The widget "_clear" is the part of the page that the camera has to keep the fighters in,
        // so the page must be cloned before this.
        crane.Add<FightCamera>().Follow(*UIRect::Of(*page->FindNamed("_clear")));
    }
    // Where the body shows, in pixels.
    Bounds OnScreen(const KivoRoleObject& fighter) const {
        // Starts empty and takes the first vertex as both corners. Starting from a zero box would
        // draw the screen's corner into every result. At least one renderer with vertices is
        // needed, as the result is read without a check.
        std::optional<Bounds> area;
        for (const auto& part : fighter._Renderers) {
            Matrix4 placement = part->Holder().WorldMatrix();
            // Every vertex is projected, because the corners of a box around the mesh would cover
            // more of the screen than the body does and report overlaps that nobody sees.
            for (const MeshVertex& vertex : part->mesh->Vertices()) {
                Vec3 point = camera->WorldToScreen(placement.Point(vertex.position));
                if (!area) area = {point, point};
                area->Include(point);
            }
        }
        return *area;
    }
    // Two opposite corners are enough as long as widgets aren't rotated. Depth is set to 0, since
    // only x and y are compared.
    static Bounds OnScreen(const UIRect& widget) {
        Rect area = widget.LocalRect();
        Vec2 low = widget.LocalToScreen({area.x, area.y}),
             high = widget.LocalToScreen({area.Right(), area.Top()});
        return {{low.x, low.y, 0}, {high.x, high.y, 0}};
    }
    // Strict comparisons: boxes that merely share an edge don't overlap.
    static bool Overlap(const Bounds& a, const Bounds& b) {
        return a.min.x < b.max.x && b.min.x < a.max.x && a.min.y < b.max.y && b.min.y < a.max.y;
    }

    Ref<SceneObject> page;
    Ref<Camera> camera;
};

// Small crowds, one huge body and a wide gap pull the camera in different ways, and each is tried
// on usual, slim and wide screens. A body must lie wholly on the screen and touch no button.
TEST_F(FightCameraTest, AllWhoStandAreSeenClearOfTheButtons) {
    struct Body {
        Vec3 place;
        float size;
    };
    struct {
        const char* name;
        std::vector<Body> bodies;
    } cases[] = {
        {"nine small ones",
         {{{-1, 0, -1}, 1},
          {{0, 0, -1}, 1},
          {{1, 0, -1}, 1},
          {{-1, 0, 0}, 1},
          {{0, 0, 0}, 1},
          {{1, 0, 0}, 1},
          {{-1, 0, 1}, 1},
          {{0, 0, 1}, 1},
          {{1, 0, 1}, 1}}},
        {"a boss and who strikes him", {{{0, 0, -1}, 1}, {{0, 0, 0.4f}, 5}}},
        {"two far apart", {{{-2.2f, 0, -3}, 1}, {{2.2f, 0, 3}, 1}}},
    };
    for (Vec2 screen : {Vec2{540, 960}, {360, 800}, {1600, 900}}) {
        UIScreen::Set(screen);
        for (const auto& [name, bodies] : cases) {
            SCOPED_TRACE(std::string(name) + " on " + std::to_string(int(screen.x)));
            KivoCommon::StartSet();
            for (const auto& [place, size] : bodies) {
                SceneObject& model = Model("12001-123101_Monster_Prefab");
                model.scale = {size, size, size};
                // The sign of z chooses the side, so the fighter at z = 0.4 is the enemy and those
                // at 0 or below are the player's.
                Join(int(place.z > 0), place, Monster(12001, 123101), model);
            }
            // Ten seconds, enough for the camera to come to rest before anything is measured.
            for (int frame = 0; frame < 100; ++frame) Loop::Step(0.1);

            // The boss's display can't be tapped, so the search for selectable widgets below
            // wouldn't find it.
            std::vector<Bounds> widgets{OnScreen(*UIRect::Of(*page->FindNamed("_groupBoss")))};
            for (auto& button : page->GetAll<UISelectable>())
                widgets.push_back(OnScreen(*UIRect::Of(button->Holder())));
            for (int team : {0, 1})
                for (const auto& [key, fighter] : KivoCommon::SideOf(team)) {
                    Bounds body = OnScreen(*fighter);
                    EXPECT_TRUE(body.min.x > 0 && body.min.y > 0 && body.max.x < screen.x &&
                                body.max.y < screen.y);
                    for (const Bounds& widget : widgets) EXPECT_FALSE(Overlap(body, widget));
                    // Gone once measured, so that bodies don't gather from case to case.
                    Destroy(*fighter->_ThisObject);
                }
        }
    }
}

TEST_F(FightCameraTest, SoulBallsStayInSightWhileItMoves) {
    for (Vec2 screen : {Vec2{540, 960}, {360, 800}, {1600, 900}}) {
        UIScreen::Set(screen);
        KivoCommon::StartSet();
        KivoCommon::CreateSoulBall(72001, {1.5f, 0, 1});
        Ref<SceneObject> ball;
        // The ball is loaded in the background and appears some frames later. It is found by its
        // touch component, as nothing returns it.
        ASSERT_TRUE(WaitFor([&] {
            for (const auto& root : Loop::Roots())
                for (const auto& touch : root->GetAll<ZVTouch>(false)) ball = touch->Holder();
            return bool(ball);
        }));
        for (int frame = 0; frame < 110; ++frame) {
            // The crane is moved by hand, a little further each frame, to (2.18, -3.27, 4.36) in
            // the last one. A ball that kept its place in the world would slip out of sight.
            camera->Holder().Parent()->position = Vec3{0.02f, -0.03f, 0.04f} * float(frame);
            Loop::Step(0.1);
            Vec3 seen = camera->WorldToScreen(ball->WorldPosition());
            ASSERT_TRUE(seen.x > 0 && seen.x < screen.x && seen.y > 0 && seen.y < screen.y)
                << "on " << screen.x << " in frame " << frame;
        }
        // With the 11 seconds before, this passes the 12 that a ball stays, so the next screen
        // begins without one.
        for (int frame = 0; frame < 20; ++frame) Loop::Step(0.1);  // it flies away
        camera->Holder().Parent()->position = {};
    }
}
