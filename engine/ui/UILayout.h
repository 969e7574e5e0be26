// Layout groups arrange their children by the sizes those want. Changed groups are arranged once a frame;
// code that needs the result at once forces it:
//     _text->SetText(longText);
//     UILayout::ForceRebuild(*_window);
//     float height = _window->RectSize().y;
#pragma once

#include "engine/ui/UIRect.h"

// What something wants along one axis, in canvas units; below 0 it has no opinion.
struct UISizes {
    float min = -1, preferred = -1, flexible = -1;
};

// A component that tells layout groups how large it wants to be. Where several on one object have an
// opinion, the highest priority counts, and among equals the largest size.
class UILayoutInput {
public:
    virtual UISizes LayoutSizes(int axis) = 0;
    virtual int LayoutPriority() const { return 0; }

protected:
    ~UILayoutInput() = default;
};

// A component that sets rectangles: its own (a fitter) or its children's (a group).
class UILayoutController {
public:
    virtual void Arrange(int axis) = 0;
    virtual bool ArrangesItself() const { return false; }

protected:
    ~UILayoutController() = default;
};

class UILayout {
public:
    // Arranges everything in this rectangle now.
    static void ForceRebuild(UIRect& rect);
    static void ForceRebuild(SceneObject& object) { ForceRebuild(UIRect::Ensure(object)); }
    // Arranges now whatever waits for the end of the frame.
    static void ForceUpdate();
    // The groups around this rectangle are arranged anew in this frame.
    static void MarkDirty(const UIRect& rect);

    // 0 when nothing on the object has an opinion.
    static UISizes Sizes(const UIRect& rect, int axis);
    static float MinSize(const UIRect& rect, int axis) { return Sizes(rect, axis).min; }
    static float PreferredSize(const UIRect& rect, int axis) { return Sizes(rect, axis).preferred; }

    // Counts the running rebuilds; 0 outside. Sizes measured within one stay valid for it.
    static int Pass();
};

// ---------------------------------------------------------------- what authors put on their objects

// Overrides the sizes that the object's other components want.
class UILayoutElement : public Component, public UILayoutInput {
    COMPONENT(UILayoutElement, Component, field(ignoreLayout), field(minWidth), field(minHeight),
              field(preferredWidth), field(preferredHeight), field(flexibleWidth), field(flexibleHeight))

public:
    bool ignoreLayout = false;  // its group passes it over
    float minWidth = -1, minHeight = -1, preferredWidth = -1, preferredHeight = -1;
    float flexibleWidth = -1, flexibleHeight = -1;

    // Call after writing the fields.
    void Changed();
    void SetFlexibleWidth(float value);
    void SetPreferredSize(Vec2 value);
    UISizes LayoutSizes(int axis) override;
    int LayoutPriority() const override { return 1; }

protected:
    void OnEnable() override { Changed(); }
    void OnDisable() override { Changed(); }
};

enum class UIFit { Unconstrained, MinSize, PreferredSize };
ENUM_NAMES(UIFit, Unconstrained, MinSize, PreferredSize);

// Makes the rectangle as large as its contents want.
class UIContentSizeFitter : public Component, public UILayoutController {
    COMPONENT(UIContentSizeFitter, Component, field(horizontalFit), field(verticalFit))

public:
    UIFit horizontalFit = UIFit::Unconstrained, verticalFit = UIFit::Unconstrained;
    UIFit Fit(int axis) const { return axis ? verticalFit : horizontalFit; }
    void Arrange(int axis) override;
    bool ArrangesItself() const override { return true; }

protected:
    void OnEnable() override;
};

struct UIPadding {
    float left = 0, right = 0, top = 0, bottom = 0;
};
// "20" for all sides, or left,right,top,bottom
template <>
struct FieldText<UIPadding> {
    static UIPadding Parse(std::string_view text);
};

enum class UIAlign {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
};
ENUM_NAMES(UIAlign, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
           LowerCenter, LowerRight);

class UILayoutGroup : public Component, public UILayoutInput, public UILayoutController {
    COMPONENT(UILayoutGroup, Component, field(padding), field(childAlignment))

public:
    UIPadding padding;
    UIAlign childAlignment = UIAlign::UpperLeft;

    // Call after writing the fields.
    void Changed();
    UISizes LayoutSizes(int axis) final;

protected:
    virtual UISizes Measure(int axis) = 0;
    // The children that take part, in order.
    std::vector<UIRect*> Members() const;
    float PaddingStart(int axis) const { return axis ? padding.top : padding.left; }
    float PaddingAlong(int axis) const {
        return axis ? padding.top + padding.bottom : padding.left + padding.right;
    }
    // 0 start, 0.5 centre, 1 end
    float Alignment(int axis) const {
        return float(axis ? int(childAlignment) / 3 : int(childAlignment) % 3) / 2;
    }
    // Where the contents begin, given the space they need without padding.
    float StartOf(int axis, float needed) const;

    void OnEnable() override;
    void OnDisable() override;
    void OnChildrenChanged() override;

private:
    struct Measured {
        int pass = 0;
        UISizes sizes;
    };
    Measured _measured[2];
};

// A row or a column.
class UILineLayout : public UILayoutGroup {
    COMPONENT(UILineLayout, UILayoutGroup, field(spacing), field(controlWidth), field(controlHeight),
              field(expandWidth), field(expandHeight))

public:
    float spacing = 0;
    // Whether the group sets its children's sizes, and whether they share what is left over.
    bool controlWidth = true, controlHeight = true, expandWidth = false, expandHeight = false;
    void Arrange(int axis) override;
    // Gives one child its size across the line now, as a row that wraps its text needs before it is measured.
    void FitAcross(UIRect& child);

protected:
    virtual int LineAxis() const = 0;
    UISizes Measure(int axis) override;

private:
    UISizes ChildSizes(const UIRect& child, int axis) const;
    void ArrangeAlong(int axis);
};

class UIHorizontalLayout : public UILineLayout {
    COMPONENT(UIHorizontalLayout, UILineLayout)
protected:
    int LineAxis() const override { return 0; }
};
class UIVerticalLayout : public UILineLayout {
    COMPONENT(UIVerticalLayout, UILineLayout)
protected:
    int LineAxis() const override { return 1; }
};

enum class UIGridConstraint { Flexible, FixedColumnCount, FixedRowCount };
ENUM_NAMES(UIGridConstraint, Flexible, FixedColumnCount, FixedRowCount);

// Cells of one size, row after row; with a fixed row count, column after column.
class UIGridLayout : public UILayoutGroup {
    COMPONENT(UIGridLayout, UILayoutGroup, field(cellSize), field(spacing), field(constraint),
              field(constraintCount))

public:
    Vec2 cellSize{100, 100}, spacing;
    UIGridConstraint constraint = UIGridConstraint::Flexible;  // flexible: as many columns as fit
    int constraintCount = 2;
    void Arrange(int axis) override;

protected:
    UISizes Measure(int axis) override;

private:
    int Columns(int cells) const;
};
