/*
 * Tests scrolling lists that hold cells only for the rows around their view and use them again for
 * others. The List fixture builds a canvas with a vertical list, gives it a template cell, and
 * counts in `asked` each row that the list wants filled. Tests set the number of rows, fill or
 * refresh, send pointer input and let frames pass. They then compare the rows held, the blank part
 * of the view and the taps reported. Filling is immediate, while scrolling needs frames to take
 * effect.
 */
#include "engine/core/Random.h"
#include "framework/content/ResourceManager.h"
#include "framework/ui/RecycleScrollRect.h"
#include "tests/engine/UIFixture.h"

using namespace Zavel::UI;

// Shows the name that its list gives it.
class NameCell : public ScrollCellBase {
    LOCAL_COMPONENT(NameCell, ScrollCellBase)

public:
    // The cast throws for anything but a std::string, so tests must not put in bare literals.
    void ScrollCellContent(const std::any& item) override { name = std::any_cast<std::string>(item); }
    std::string name;
};

// A view 600 high; rows are 100 high, every tenth 200. They count how often each was asked for.
class List : public UIFixture {
protected:
    void SetUp() override {
        UIFixture::SetUp();
        auto& box = Control<KivoRecycleVerticalScrollRect>(*canvas, {0, 0}, {400, 600}, "list");
        list = box;
        list->horizontal = false;
        auto& content = Box(box.Holder(), {}, {0, 0}, "content");
        // Anchors and pivot are at the top edge, so the content grows downwards, and an anchored y
        // of zero means the start of the list.
        content.SetAnchors({0, 1}, {1, 1});
        content.SetPivot({0.5f, 1});
        content.Holder().Add<UIVerticalLayout>().expandWidth = true;
        // The content gets its height from the preferred sizes that its rows are given in the
        // handler below.
        content.Holder().Add<UIContentSizeFitter>().verticalFit = UIFit::PreferredSize;
        list->content = content;
        auto& home = SceneObject::Create("templates");
        home.SetActive(false);
        auto& cell = Control<ScrollCellBase>(home, {}, {400, 100}, "cell");
        cell.Holder().Add<UILayoutElement>();
        UsePrefab(cell);
        // The size is set for each row anew because cells are used again: one that was 200 high
        // for row 9 must shrink when it comes to show row 10.
        list->DataSetEvent.Add([this](ScrollCellBase& cell, const DataSetEventArgs& e) {
            cell.Holder().Get<UILayoutElement>()->SetPreferredSize(
                {400, e.index % 10 == 9 ? 200.0f : 100.0f});
            ++asked[e.index];
        });
    }
    void UsePrefab(ScrollCellBase& cell) {
        // The field is reached by its name through the type's description. What comes back is an
        // untyped address, so the cast must match the declared type of the field.
        const Field* source = list->Type().FindField("prefabSource");
        static_cast<RecycleScrollPrefabSource*>(source->at(list.Get()))->prefab = cell;
    }
    void MakeTappable() {
        list->DataSetEvent.Add([](ScrollCellBase& cell, const DataSetEventArgs&) {
            // A cell comes by here for each row that it shows. Adding the button once keeps a tap
            // from being reported several times.
            if (!cell.Holder().Get<UIButton>())
                cell.Holder().Add<UIButton>().onClick.Add(&cell, &ScrollCellBase::OnClick);
        });
    }
    void Fill(int count) {
        list->totalCount = count;
        // Cleared before the filling, so that the counts include the rows which it asks for
        // itself.
        asked.clear();
        list->RefillCells();
    }
    // "0-7": the rows that are held, in order and without a gap.
    std::string Held() {
        // Relies on the children being in the order of their rows. An empty list gives "-1--1".
        int first = -1, last = -1;
        for (auto& child : list->content->Holder().Children()) {
            int index = child->Get<ScrollCellBase>()->Index();
            EXPECT_TRUE(last < 0 || index == last + 1) << "a gap after " << last;
            if (first < 0) first = index;
            last = index;
        }
        return std::to_string(first) + "-" + std::to_string(last);
    }
    UIRect& RowAt(int index) {
        for (auto& child : list->content->Holder().Children())
            if (child->Get<ScrollCellBase>()->Index() == index) return UIRect::Ensure(*child);
        // Only rows that are held have a cell, so a test must scroll to a row before it asks for
        // it.
        throw KeyNotFoundException("row " + std::to_string(index));
    }
    // How much of the view, from its top and from its bottom, shows no row.
    Vec2 Blank() {
        UIRect& view = UIRect::Ensure(list->Holder());
        // Heights count from the middle of the view, here from -300 to 300. A row whose lower edge
        // is at 200 and which is 100 high leaves 300 - 200 - 100 = 0 above. Without rows each side
        // keeps its start value of 300. Rows that reach beyond the view give negative numbers,
        // which end up as zero.
        float half = view.RectSize().y / 2, top = half, bottom = half;
        for (auto& child : list->content->Holder().Children()) {
            UIRect& row = UIRect::Ensure(*child);
            Rect area = row.LocalRect();
            float low = view.ScreenToLocal(row.LocalToScreen({area.x, area.y})).y;
            top = std::min(top, half - low - area.height), bottom = std::min(bottom, low + half);
        }
        return {std::max(top, 0.0f), std::max(bottom, 0.0f)};
    }
    void ExpectFull(const char* when) {
        EXPECT_NEAR(Blank().x, 0, 0.1) << when << ", above " << Held();
        EXPECT_NEAR(Blank().y, 0, 0.1) << when << ", below " << Held();
    }
    Ref<KivoRecycleVerticalScrollRect> list;
    std::map<int, int> asked;
};

TEST_F(List, HoldsOnlyWhatIsVisible) {
    Fill(10'000);
    // Six rows of 100 fill the 600 of the view.
    EXPECT_EQ(Held(), "0-5");
    EXPECT_EQ(asked.size(), 6u);
    for (int i = 0; i < 40; ++i) Drag({0, -200}, {0, 250});
    // However far it has scrolled, the number of cells stays small while the rows asked for go on
    // growing.
    EXPECT_LT(list->content->Holder().ChildCount(), 14);
    EXPECT_GT(asked.size(), 50u);
    // Row 0 was asked for once by the filling. A second time means that its cell had served other
    // rows and that the list is back at the start.
    for (int i = 0; i < 400 && asked[0] < 2; ++i) Drag({0, -200}, {0, -290}), Drag({0, 250}, {0, -290});
    // Lets the remaining movement run out before the position is compared.
    for (int i = 0; i < 200; ++i) Frame();
    EXPECT_EQ(Held().substr(0, 2), "0-") << "back at the start";
    EXPECT_NEAR(list->content->AnchoredPosition().y, 0, 1) << "and settled there";
}

// Cells are used again, so the one below the finger may be the same.
TEST_F(List, ARowThatMovesUpTakesNoSecondTap) {
    std::vector<int> rows{10, 11, 12, 13};
    std::string taken;
    list->Clicked.Add([&](ScrollCellBase&, const MyButtonEventArgs& e) {
        taken += std::to_string(rows.at(e.index)) + " ";
        rows.erase(rows.begin() + e.index);
        // The list is filled again from within its own event, while the tap is still being
        // handled.
        Fill(int(rows.size()));
    });
    MakeTappable();
    Fill(int(rows.size()));
    Frame();
    // This is the middle of the top row, which reaches from 200 to 300.
    Tap({0, 250});
    // Row 11 has moved under the finger by now, and this tap must not take it along.
    Tap({0, 250});
    EXPECT_EQ(taken, "10 ");
    // After this pause a tap counts as a new one.
    Frame(0.4);
    Tap({0, 250});
    EXPECT_EQ(taken, "10 11 ");
}

TEST_F(List, NorDoesOneInAListThatStaysInPlace) {
    int rows = 100;
    // ShowRows keeps the place where Fill starts over, so the guard must hold on this way too.
    list->Clicked.Add([&](ScrollCellBase&, const MyButtonEventArgs&) { list->ShowRows(--rows); });
    MakeTappable();
    Fill(rows);
    Frame();
    Tap({0, 250});
    Tap({0, 250});
    EXPECT_EQ(rows, 99);
    Frame(0.4);
    Tap({0, 250});
    EXPECT_EQ(rows, 98);
}

TEST_F(List, ARowThatTheWheelBringsTakesATapAtOnce) {
    std::vector<int> tapped;
    list->Clicked.Add([&](ScrollCellBase&, const MyButtonEventArgs& e) { tapped.push_back(e.index); });
    MakeTappable();
    Fill(100);
    Frame();
    Tap({0, 250});
    // The rows below the pointer change because the user scrolled, so the next tap is meant for
    // what is there now and needs no pause.
    for (int notch = 0; notch < 5; ++notch)
        UIPointer::Feed({.kind = InputKind::Wheel, .position = Pixel({0, 250}), .wheel = {0, -1}});
    Frame();
    Tap({0, 250});
    ASSERT_EQ(tapped.size(), 2u);
    EXPECT_GT(tapped[1], tapped[0]);
}

// Its rows go on moving under the pointer.
TEST_F(List, AListThatIsComingToRestTakesATapAtOnce) {
    int taps = 0;
    list->Clicked.Add([&](ScrollCellBase&, const MyButtonEventArgs&) { ++taps; });
    MakeTappable();
    Fill(100);
    Frame();
    for (bool wheel : {true, false}) {
        // Makes the tap further down a second one, which is what the guard looks at. Its own count
        // is dropped in the next line.
        Tap({0, 100});
        taps = 0;
        if (wheel) {
            UIPointer::Feed({.kind = InputKind::Wheel, .position = Pixel({0, 100}), .wheel = {0, -200}});
        } else {
            UIPointer::Feed({.kind = InputKind::PointerDown, .position = Pixel({0, -200})});
            // Seven moves with a frame of 0.01 after each cover 300, fast enough for the list to
            // run on after the release.
            for (float y = -200; y <= 100; y += 50)
                UIPointer::Feed({.kind = InputKind::PointerMove, .position = Pixel({0, y})}), Frame(0.01);
            UIPointer::Feed({.kind = InputKind::PointerUp, .position = Pixel({0, 100})});
        }
        // Together 0.18, less than the 0.4 that the tests above wait, so the tap can't count
        // merely because time has passed.
        for (int frame = 0; frame < 6; ++frame) Frame(0.03);
        Tap({0, 100});
        EXPECT_EQ(taps, 1) << (wheel ? "turned to its end" : "flung");
    }
}

// Touchpads, free wheels and slow frames give it many notches at once.
TEST_F(List, StaysFullHoweverTheWheelTurns) {
    // The fixed seed gives the same turns in each run.
    Random random(7);
    for (int count : {7, 50, 2000}) {
        Fill(count);
        for (int i = 0; i < 300; ++i) {
            // The added 3 draws the list towards its end for the first 150 frames and back to its
            // start for the others, so both ends are reached and overshot.
            for (int turns = random.Range(0, 4); turns > 0; --turns)
                UIPointer::Feed({.kind = InputKind::Wheel,
                                 .position = Pixel({0, 0}),
                                 .wheel = {0, float(random.Range(-12, 13) + (i < 150 ? -3 : 3))}});
            Frame();
            Vec2 blank = Blank();
            // Beyond an end the list may show some blank while it moves, but never half of the
            // view; at rest there must be none.
            ASSERT_LT(std::max(blank.x, blank.y), 300) << count << " rows, " << Held();
        }
        for (int i = 0; i < 200; ++i) Frame();
        ExpectFull("at rest");
    }
}

// Screens fill their lists before they are laid out, change their size and show fewer rows than before.
TEST_F(List, FillsItsViewWithEarlierRowsWhereTooFewFollow) {
    auto& view = UIRect::Ensure(list->Holder());
    auto resize = [&](float height) {
        view.SetRectSize({400, height});
        Frame();
    };
    // Reversed, the content hangs from the bottom edge and its rows grow upwards, so anchors and
    // pivot are turned over with it.
    for (bool reverse : {false, true}) {
        float end = reverse ? 1 : 0;
        list->reverseDirection = reverse;
        list->content->SetAnchors({0, 1 - end}, {1, 1 - end});
        list->content->SetPivot({0.5f, 1 - end});
        // The list is filled while its view has no height, and has to catch up once the view gets
        // its size.
        resize(0);
        Fill(10'005);
        resize(600);
        ExpectFull("the first rows");
        EXPECT_EQ(list->content->Holder().ChildCount(), 6);
        resize(0);
        list->totalCount = 200;
        // Rows 196 to 199 are 100 + 100 + 100 + 200 = 500 high, so at least one earlier row is
        // needed to fill 600.
        list->RefillCells(196, true);
        resize(600);
        ExpectFull("the last rows, told before there was a layout");
        EXPECT_EQ(asked.count(reverse ? 0 : 199), 1u);
        resize(1500);
        ExpectFull("a higher view");
        list->RefillCellsFromEnd();
        // The list stands at the end of 200 rows when all but 40 go, so none of the rows it held
        // exists any more.
        list->totalCount = 40;
        list->RefreshCells();
        Frame();
        ExpectFull("fewer rows");
        list->totalCount = 4;
        list->RefreshCells();
        Frame();
        // Four rows are only 400 high, so here the view can't be full and the rows themselves are
        // compared.
        EXPECT_EQ(Held(), "0-3");
    }
}

// Five rows of one line each fill half the view, though they were made in a list as narrow as one word.
TEST_F(List, ShowsAllRowsThatWrapTheirText) {
    auto& home = SceneObject::Create("home");
    home.SetActive(false);
    auto& cell = Control<ScrollCellBase>(home, {}, {100, 100}, "text");
    cell.Holder().Add<UIVerticalLayout>().expandWidth = true;
    auto& text = Box(cell.Holder(), {}, {100, 100}).Holder().Add<UIText>();
    text.SetFontSize(50);
    text.SetText("a row with some words");
    UsePrefab(cell);
    // The handler of the fixture sizes a layout element, which these cells don't have; their
    // height comes from the text.
    list->DataSetEvent.Clear();
    auto& view = UIRect::Ensure(list->Holder());
    view.SetRectSize({100, 600});
    Fill(5);
    // At a width of 100 the text broke into many lines and few rows filled the view. Now each row
    // needs one line, and the list must fetch the rows that have room.
    view.SetRectSize({1000, 600});
    Frame();
    Frame();
    EXPECT_EQ(Held(), "0-4");
    Fill(5);
    EXPECT_EQ(Held(), "0-4") << "and at once where the width is known";
}

TEST_F(List, GivesCellsTheirItems) {
    auto& home = SceneObject::Create("home");
    home.SetActive(false);
    auto& cell = Control<NameCell>(home, {}, {400, 100}, "name");
    // The handler of the fixture is still in place and needs this element on each cell.
    cell.Holder().Add<UILayoutElement>();
    UsePrefab(cell);
    // The item at index i belongs to row i, and the count is still set apart from it, by Fill.
    list->objectsToFill = {std::string("slime"), std::string("bat")};
    Fill(2);
    auto name = [&](int child) { return list->content->Holder().Children()[child]->Get<NameCell>()->name; };
    EXPECT_EQ(name(0), "slime");
    EXPECT_EQ(name(1), "bat");
    list->objectsToFill[1] = std::string("owl");
    // Hands the rows that are already held their items again, so the cell of row 1 takes the new
    // name.
    list->RefreshCells();
    EXPECT_EQ(name(1), "owl");
}

TEST_F(List, FollowsItsData) {
    Fill(20);
    list->totalCount = 3;
    list->RefreshCells();
    EXPECT_EQ(Held(), "0-2");
    Fill(4);
    EXPECT_EQ(Held(), "0-3");
    // Rows 2 and 3 alone would fill only 200 of 600. All four together still leave room, so the
    // start goes back to 0.
    list->RefillCells(2, true);
    EXPECT_EQ(Held(), "0-3") << "starts earlier to fill the view";
    Fill(0);
    EXPECT_EQ(list->content->Holder().ChildCount(), 0);
    // With no rows there is nothing to scroll, and the position is reported as the middle.
    EXPECT_EQ(list->NormalizedPosition(1), 0.5f);
    list->totalCount = 30;
    list->RefillCellsFromEnd();
    // Cutting off three characters takes the first index to have two digits, as it does near the
    // end of 30 rows.
    EXPECT_EQ(Held().substr(3), "29");
}

TEST_F(List, StaysInPlaceWhileRowsComeAndGo) {
    Fill(100);
    list->ScrollToCell(50);
    for (int i = 0; i < 6; ++i) Frame();
    std::string held = Held();
    // Rows come and go at the end, far from what is shown, so the same rows must stay held.
    for (int count : {99, 98, 101}) {
        list->ShowRows(count);
        Frame();
        EXPECT_EQ(Held(), held) << count;
    }
    // The loop left 101 rows, so 100 is the last. When it goes, the list must stand at the new end
    // and not beyond it.
    list->ScrollToCell(100);
    for (int i = 0; i < 6; ++i) Frame();
    list->ShowRows(100);
    Frame();
    EXPECT_NEAR(list->NormalizedPosition(1), 1, 0.001) << "also at the end";
    ExpectFull("there");
    // Going through zero rows forgets the place, so the list starts again from the top.
    list->ShowRows(0);
    list->ShowRows(30);
    EXPECT_EQ(Held(), "0-5");
}

// Screens have nothing to show for an index beyond their data.
TEST_F(List, AsksForNoRowThatHasGone) {
    Fill(40);
    list->RefillCellsFromEnd();
    // Cleared only now, since filling from the end has asked for row 39, which was still valid
    // then.
    asked.clear();
    list->totalCount = 8;
    list->RefreshCells();
    EXPECT_EQ(Held().substr(1), "-7") << "the last ones that are left";
    // The start itself lies beyond the eight rows that are left.
    list->RefillCells(30);
    for (int i = 0; i < 10; ++i) Drag({0, 250}, {0, -250}), Drag({0, -250}, {0, 250});
    // The map is sorted by row, so its last and first keys are the highest and the lowest row ever
    // asked for.
    EXPECT_EQ(asked.rbegin()->first, 7);
    EXPECT_EQ(asked.begin()->first, 0);

    Fill(1000);
    list->ScrollToCell(900, 1000);
    Frame();
    // The scroll to row 900 has had a single frame when the list shrinks to eight rows, and it
    // must end along with them.
    Fill(8);
    for (int i = 0; i < 100; ++i) Frame();
    EXPECT_NEAR(list->content->AnchoredPosition().y, 0, 1) << "nobody scrolls on to a row that has gone";
}

// Three to a line: 0 1 2 / 3 4 5 / ... / 9
TEST_F(List, GridsKeepWholeLines) {
    // Two layouts would both place the same children, so the vertical one has to rest.
    list->content->Holder().Get<UIVerticalLayout>()->SetEnabled(false);
    auto& grid = list->content->Holder().Add<UIGridLayout>();
    grid.constraint = UIGridConstraint::FixedColumnCount;
    grid.constraintCount = 3;
    grid.cellSize = {100, 250};
    Fill(10);
    // Lines are 250 high, so two fill only 500 and a third is needed: three lines of three.
    EXPECT_EQ(Held(), "0-8");
    for (int i = 0; i < 3; ++i) Drag({0, -200}, {0, 250});
    EXPECT_EQ(Held().substr(1), "-9");
    for (int i = 0; i < 6; ++i) Drag({0, 250}, {0, -200});
    EXPECT_EQ(Held().substr(0, 2), "0-");
    // Row 9 stands alone in its line. The view has room for two whole lines before it, so the
    // start goes back to 3, the first of a line.
    list->RefillCells(9, true);
    EXPECT_EQ(Held(), "3-9") << "starts whole lines earlier, as many as the view has room for";
    // Rows 10 and 11 complete the line of 9. Row 12 would begin another line, for which there is
    // no room.
    list->ShowRows(13);
    EXPECT_EQ(Held(), "3-11") << "the last line isn't left short before those that have come";
}

TEST_F(List, GoesToARow) {
    Fill(1000);
    list->ScrollToCell(500);
    for (int i = 0; i < 6; ++i) Frame();
    // Reading a missing key adds it with zero, so the sum is positive only if one of the three was
    // asked for.
    EXPECT_GT(asked[500] + asked[499] + asked[501], 0);
    list->ScrollToCell(520, 3000);
    for (int i = 0; i < 100; ++i) Frame();
    // A scroll that takes its time ends with the row in the middle of the view, where a plain jump
    // need only bring it into sight.
    ExpectRect(RowAt(520), {0, 0}, {400, 100}, "in the middle");
    for (int row : {999, 998, 3, 0}) {
        list->ScrollToCell(row);
        for (int i = 0; i < 6; ++i) Frame();
        UIRect &view = UIRect::Ensure(list->Holder()), &cell = RowAt(row);
        float middle = view.ScreenToLocal(cell.LocalToScreen(cell.LocalRect().Center())).y;
        // A row is all in sight if its distance from the middle and half its height make at most
        // 300. Row 999 is 200 high, so its middle may be at most 200 away.
        EXPECT_LT(std::abs(middle) + cell.RectSize().y / 2, 300.1f) << row << " is not all in sight";
    }
    Fill(2);
    // Both rows are in sight already, and the jump must not push them away.
    list->ScrollToCell(1);
    for (int i = 0; i < 6; ++i) Frame();
    EXPECT_EQ(Held(), "0-1");
}

TEST_F(List, SurvivesItsPoolsBeingEmptied) {
    Fill(50);
    // The list still holds cells at this moment. It must be able to give them up afterwards, and
    // to get new ones for the next filling.
    Zavel::ResourceManager::Instance().Clear();
    list->totalCount = 2;
    list->RefreshCells();
    EXPECT_EQ(Held(), "0-1");
    Fill(50);
    EXPECT_EQ(Held(), "0-5");
}

TEST_F(List, ForgetsCellsThatAnotherListTakes) {
    // Cloned while the content has no rows yet, so the copy begins empty too.
    Ref<KivoRecycleVerticalScrollRect> other =
        SceneObject::Clone(list->Holder(), *canvas).Get<KivoRecycleVerticalScrollRect>();
    Fill(20);
    // Gives the cells back for the other list to take, and empties `asked`, so that an entry found
    // later could only come from that list's rows.
    Fill(0);
    int clicked = 0;
    list->Clicked.Add([&](ScrollCellBase&, const MyButtonEventArgs&) { ++clicked; });
    other->totalCount = 20;
    other->RefillCells();
    other->content->Holder().Child(2).Get<ScrollCellBase>()->OnClick();
    EXPECT_TRUE(asked.empty());
    EXPECT_EQ(clicked, 0);
}

TEST_F(List, TellsEachTapOnce) {
    int clicked = -1, times = 0;
    list->Clicked.Add([&](ScrollCellBase&, const MyButtonEventArgs& e) { clicked = e.index, ++times; });
    Fill(20);
    // Fills the same cells a second time; a cell that was then listened to twice would report its
    // tap twice.
    Fill(20);
    list->content->Holder().Child(2).Get<ScrollCellBase>()->OnClick();
    EXPECT_EQ(clicked, 2);
    EXPECT_EQ(times, 1);
    // Switches scrolling off for the gesture that follows, after which the list sets it back to
    // true by itself.
    list->IsDrag = false;
    Drag({0, 0}, {0, 200});
    EXPECT_EQ(Held(), "0-5") << "one gesture without scrolling";
    EXPECT_TRUE(list->IsDrag);
    Send(InputKind::PointerDown, {0, 0});
    Send(InputKind::PointerMove, {0, 100});
    // The drag has begun already, so the release must still end it, or the list would believe that
    // it is being held.
    list->IsDrag = false;
    Send(InputKind::PointerUp, {0, 100});
    EXPECT_FALSE(list->Dragging()) << "switched off in the middle";
}

TEST_F(List, MayRunSideways) {
    auto& box = Control<RecycleHorizontalScrollRect>(*canvas, {0, 500}, {600, 100}, "row");
    box.vertical = false;
    auto& content = Box(box.Holder(), {}, {0, 0}, "content");
    // The same setup turned on its side: the content hangs from the left edge and grows to the
    // right.
    content.SetAnchors({0, 0}, {0, 1});
    content.SetPivot({0, 0.5f});
    content.Holder().Add<UIHorizontalLayout>();
    content.Holder().Add<UIContentSizeFitter>().horizontalFit = UIFit::PreferredSize;
    box.content = content;
    auto& home = SceneObject::Create("home");
    home.SetActive(false);
    auto& cell = Control<ScrollCellBase>(home, {}, {100, 100}, "narrow");
    cell.Holder().Add<UILayoutElement>().SetPreferredSize({100, 100});
    const Field* source = box.Type().FindField("prefabSource");
    static_cast<RecycleScrollPrefabSource*>(source->at(&box))->prefab = cell;
    auto held = [&] {
        // Needs at least one cell, as an empty list has neither a front nor a back.
        auto cells = content.Holder().Children();
        return std::to_string(cells.front()->Get<ScrollCellBase>()->Index()) + "-" +
               std::to_string(cells.back()->Get<ScrollCellBase>()->Index());
    };
    box.totalCount = 200;
    box.RefillCells();
    EXPECT_EQ(held(), "0-5");
    box.ScrollToCell(50, 4000);
    for (int i = 0; i < 150; ++i) Frame();
    EXPECT_EQ(held().substr(0, 1), "4") << held();
    // Of 200 rows six are visible at a time, so there are 194 rows to scroll through, and row 50
    // is at the left edge after 50 of them.
    EXPECT_NEAR(box.NormalizedPosition(0), 50 / 194.0, 0.001) << "the row's left edge is at the view's";
    box.SetNormalizedPosition(1, 0);
    box.SetNormalizedPosition(1, 0);
    Frame();
    EXPECT_EQ(held().substr(held().size() - 3), "199");
    // Only few cells may be held here as well, though the list went from one end to the other.
    EXPECT_LT(content.Holder().ChildCount(), 14);
}
