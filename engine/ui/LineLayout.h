/*
 * One implementation serves rows and columns: the derived classes only pass an axis to the
 * constructor, and the methods compare the axis they are given with it. The width and height flags
 * are looked up by axis through Sizes and Expands.
 */
#pragma once
#include "engine/ui/LayoutGroup.h"

namespace engine {

// A row or a column.
class LineLayout : public LayoutGroup {
public:
    float GetSpacing() const { return Spacing; }
    void SetSpacing(float spacing);
    void SetSizesChildren(bool width, bool height);
    void SetExpandsChildren(bool width, bool height);

    void Measure(int axis) override;
    void Arrange(int axis) override;

protected:
    explicit LineLayout(int way) : way(way) {}

    // Applies only along `way`; a negative value makes neighbours overlap.
    float Spacing = 0;
    bool SizesWidth = false, SizesHeight = false;      // gives them the sizes that they ask for
    bool ExpandsWidth = false, ExpandsHeight = false;  // all get the same share of what is left over

private:
    // Measure and both arranging methods call this, so a change here affects the total and the
    // placement together.
    LayoutSize ChildSize(const SceneObject& child, int axis) const;
    void ArrangeAlong(int axis);
    void ArrangeAcross(int axis);
    bool Sizes(int axis) const { return axis == 0 ? SizesWidth : SizesHeight; }
    bool Expands(int axis) const { return axis == 0 ? ExpandsWidth : ExpandsHeight; }

    // 0 follows x and 1 follows y. Sizes are added up along this axis, while the largest one
    // counts across it.
    int way;

    BOOST_DESCRIBE_CLASS(LineLayout, (LayoutGroup), (),
                         (Spacing, SizesWidth, SizesHeight, ExpandsWidth, ExpandsHeight), ())
};

class RowLayout : public LineLayout {
public:
    RowLayout() : LineLayout(0) {}
    BOOST_DESCRIBE_CLASS(RowLayout, (LineLayout), (), (), ())
};

class ColumnLayout : public LineLayout {
public:
    ColumnLayout() : LineLayout(1) {}
    BOOST_DESCRIBE_CLASS(ColumnLayout, (LineLayout), (), (), ())
};

}  // namespace engine
