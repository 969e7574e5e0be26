/*
 * Checks where rectangles end up when their parents, anchors, canvas or layout groups change, by
 * comparing centres and sizes with values worked out by hand. The first tests cover plain
 * rectangles, which answer as soon as they are changed. The later ones build a group with
 * MakeGroup, change its settings or children, and then let either UILayout::ForceRebuild or a
 * whole Frame arrange it before they measure. The y axis points up, so rows further down have
 * smaller y.
 */
#include "engine/ui/UILayout.h"
#include "engine/ui/UIText.h"
#include "tests/engine/UIFixture.h"

class UILayoutTest : public UIFixture {
protected:
    // A group of the given size with children of 100 x 50.
    template <class Group>
    Group& MakeGroup(Vec2 size, int children) {
        UIRect& rect = Box(*canvas, {0, 0}, size, "group");
        // The children's places are left at zero because the group will set them.
        for (int i = 0; i < children; ++i) Box(rect.Holder(), {}, {100, 50}, "child");
        return rect.Holder().Add<Group>();
    }
    // Counts in the current sibling order, so the same index can mean another child after a
    // reorder. The child must have a UIRect.
    static UIRect& Child(Component& group, int i) { return *UIRect::Of(group.Holder().Child(i)); }
};

TEST_F(UILayoutTest, ARectangleFollowsItsParentAtOnce) {
    UIRect& parent = Box(*canvas, {100, 0}, {400, 200});
    UIRect& child = Box(parent.Holder(), {}, {});
    child.SetAnchors({0, 0}, {1, 1});
    child.SetOffsetMin({10, 20});
    child.SetOffsetMax({-30, -40});
    // The parent spans x -100 to 300 and y -100 to 100. The offsets move the edges to -90 and 270,
    // and to -80 and 60, which gives the centre {90, -10} and the size {360, 140}.
    ExpectRect(child, {90, -10}, {360, 140}, "stretched");
    parent.SetSizeDelta({500, 300});
    ExpectRect(child, {90, -10}, {460, 240}, "parent grown");
    parent.SetPivot({0, 0});
    // The unchanged place {100, 0} now means the lower left corner, so the centre moves by half
    // the size, {250, 150}, and the child goes along.
    ExpectRect(parent, {350, 150}, {500, 300}, "the place is the pivot's");
    ExpectRect(child, {340, 140}, {460, 240});
    child.SetAnchors({1, 0}, {1, 0});
    child.SetRectSize({50, 50});
    child.SetAnchoredPosition({-25, 25});
    ExpectRect(child, {575, 25}, {50, 50}, "lower right corner");
}

TEST_F(UILayoutTest, MovingTheSceneObjectMovesTheRectangle) {
    UIRect& parent = Box(*canvas, {0, 0}, {400, 200});
    UIRect& child = Box(parent.Holder(), {10, 0}, {20, 20});
    child.SetAnchors({1, 0.5f}, {1, 0.5f});
    Vec3 target = Box(*canvas, {-300, 500}, {10, 10}).WorldPosition();
    child.Holder().SetWorldPosition(target);
    // The anchor is the middle of the parent's right edge, at x 200, and -300 - 200 = -500. When
    // the parent grows to 600 the edge moves to 300, which puts the child at -200.
    EXPECT_NEAR(child.AnchoredPosition().x, -500, 0.1);
    parent.SetSizeDelta({600, 200});
    ExpectRect(child, {-200, 500}, {20, 20}, "keeps its distance from the anchor");
    child.Holder().SetParent(*canvas, true);
    ExpectRect(child, {-200, 500}, {20, 20}, "world placement kept");
    UIRect& copy = *SceneObject::Clone(Ref<UIRect>(child), *canvas).Holder().Get<UIRect>();
    ExpectRect(copy, {-200, 500}, {20, 20}, "clone");
}

TEST_F(UILayoutTest, TheCanvasFitsTheScreen) {
    UIRect& full = Box(*canvas, {}, {});
    full.Stretch();
    struct {
        // The scale is the smaller of width / 1080 and height / 1920, so the canvas gets extra
        // room on one axis instead of losing any. For 1500 x 2000 that is 2000 / 1920, and 1500
        // divided by it gives 1440.
        Vec2 screen, size;
    } cases[] = {{{540, 960}, {1080, 1920}}, {{540, 1170}, {1080, 2340}}, {{1500, 2000}, {1440, 1920}}};
    for (auto& c : cases) {
        canvas->SetActive(false);  // as a panel's that waits for its next open
        UIScreen::Set(c.screen);
        canvas->SetActive(true);
        ExpectRect(full, {0, 0}, c.size);
        // Half the size is the upper right corner, seen from the middle. It must land on the
        // screen's far corner, and the way back must return the same point.
        Vec2 corner = full.LocalToScreen({c.size.x / 2, c.size.y / 2});
        EXPECT_NEAR((corner - c.screen).Length(), 0, 0.01);
        EXPECT_NEAR((full.ScreenToLocal(c.screen) - c.size / 2).Length(), 0, 0.01);
    }
    EXPECT_EQ(UIScreen::SafeArea(), (Rect{0, 0, 1500, 2000}));
}

TEST_F(UILayoutTest, LinesShareTheirSpace) {
    auto& row = MakeGroup<UIHorizontalLayout>({400, 200}, 3);
    row.padding = {10, 20, 5, 15};
    row.spacing = 5;
    row.controlWidth = row.controlHeight = false;
    row.childAlignment = UIAlign::MiddleCenter;
    UILayout::ForceRebuild(row.Holder());
    // Padding is left, right, top, bottom. The children need 310 of the inner 370, so the first
    // starts 30 after the left padding, at -160, and has its centre at -110. Vertically the inner
    // space runs from -85 to 95, with its middle at 5.
    ExpectRect(Child(row, 0), {-110, 5}, {100, 50}, "centred");
    ExpectRect(Child(row, 2), {100, 5}, {100, 50}, "centred");

    row.controlWidth = row.controlHeight = row.expandHeight = true;
    auto& wide = Child(row, 1).Holder().Add<UILayoutElement>();
    // Of the inner 370, 10 go to spacing and 60 to the first child. The third has no layout
    // element and counts as 0, so this one gets 300.
    wide.minWidth = 50, wide.preferredWidth = 80, wide.flexibleWidth = 1;
    Child(row, 0).Holder().Add<UILayoutElement>().preferredWidth = 60;
    UILayout::ForceRebuild(row.Holder());
    EXPECT_EQ(Child(row, 0).RectSize(), (Vec2{60, 180}));
    EXPECT_EQ(Child(row, 1).RectSize(), (Vec2{300, 180})) << "takes what is left over";
    UIRect::Of(row.Holder())->SetSizeDelta({140, 200});
    Frame();
    // Now 100 are left for children that prefer 140 and need at least 50. Each gets 50 / 90 of the
    // way from its minimum to its preferred width, here about 66.7.
    EXPECT_NEAR(Child(row, 1).RectSize().x, 50 + 30 * 50 / 90.0, 0.1) << "shrinks towards its minimum";
    EXPECT_EQ(UILayout::PreferredSize(*UIRect::Of(row.Holder()), 0), 60 + 80 + 10 + 30);
}

TEST_F(UILayoutTest, GridsFillTheirLines) {
    auto& grid = MakeGroup<UIGridLayout>({350, 300}, 5);
    grid.cellSize = {100, 50}, grid.spacing = {10, 20};
    grid.constraint = UIGridConstraint::FixedColumnCount, grid.constraintCount = 2;
    UILayout::ForceRebuild(grid.Holder());
    // The fourth child is second in the second row: x is -175 + 110 + 50 = -15 and y is 150 - 70 -
    // 25 = 55. Five children make three rows, 3 * 50 + 2 * 20 = 190 high.
    ExpectRect(Child(grid, 3), {-15, 55}, {100, 50}, "two columns");
    EXPECT_EQ(UILayout::PreferredSize(*UIRect::Of(grid.Holder()), 1), 190);
    grid.constraint = UIGridConstraint::Flexible;
    UILayout::ForceRebuild(grid.Holder());
    // Three cells need 320 of the 350, a fourth would need 430. The fourth child therefore begins
    // the second row.
    ExpectRect(Child(grid, 3), {-125, 55}, {100, 50}, "three fit");
    grid.constraint = UIGridConstraint::FixedRowCount;
    UILayout::ForceRebuild(grid.Holder());
    // The count is still 2, now for rows. Filling downwards puts the fourth child second in the
    // second column, the same spot as with two columns.
    ExpectRect(Child(grid, 3), {-15, 55}, {100, 50}, "column after column");
}

// A chat window: rows as high as their text, in a column as high as its rows.
TEST_F(UILayoutTest, ContentsGrowWithTheirText) {
    auto& column = MakeGroup<UIVerticalLayout>({300, 0}, 2);
    column.spacing = 10;
    column.expandWidth = true;
    column.Holder().Add<UIContentSizeFitter>().verticalFit = UIFit::PreferredSize;
    auto& text = Child(column, 0).Holder().Add<UIText>();
    text.SetText("one line");
    Child(column, 1).Holder().Add<UILayoutElement>().preferredHeight = 30;
    Frame();
    float line = text.PreferredSize().y, before = UIRect::Of(column.Holder())->RectSize().y;
    EXPECT_GT(line, 20);
    // The 40 are the second row's 30 and the spacing of 10. Once the text is hidden the spacing
    // goes as well, leaving 30.
    EXPECT_NEAR(before, line + 40, 0.1);
    text.SetText("many words that take some lines in a column as narrow as this one is");
    UILayout::ForceRebuild(column.Holder());
    EXPECT_GE(text.PreferredSize().y, 2.9f * line);
    EXPECT_NEAR(UIRect::Of(column.Holder())->RectSize().y, text.PreferredSize().y + 40, 0.1);
    text.SetActive(false);
    Frame();
    EXPECT_NEAR(UIRect::Of(column.Holder())->RectSize().y, 30, 0.1) << "hidden rows take no room";
}

TEST_F(UILayoutTest, GroupsFollowTheirChildren) {
    auto& row = MakeGroup<UIHorizontalLayout>({400, 100}, 2);
    row.controlWidth = row.controlHeight = false;
    Frame();
    // These references stay with their objects when the order changes, whereas Child(row, 0) would
    // then return the other one.
    UIRect &first = Child(row, 0), &second = Child(row, 1);
    ExpectRect(second, {-50, 25}, {100, 50});
    second.Holder().SetSiblingIndex(0);
    Frame();
    ExpectRect(second, {-150, 25}, {100, 50}, "reordered");
    Destroy(second.Holder());
    Frame();
    ExpectRect(first, {-150, 25}, {100, 50}, "left alone");
}

// What screen files may write for pictures.
TEST_F(UILayoutTest, PicturesAreNamedByTheirKeys) {
    // Finds the parser by the names of the component and field. The checks ask only whether there
    // is one; nothing is parsed.
    auto parse = [](const char* type, const char* field) {
        return ComponentType::Find(type)->FindField(field)->type->parse;
    };
    EXPECT_TRUE(parse("UIImage", "sprite"));
    EXPECT_TRUE(parse("UIRawImage", "texture"));
}
