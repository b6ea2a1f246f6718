#pragma once
#include "engine/ui/LayoutGroup.h"

namespace engine {

// Arranges the children of its object in a row (RowLayout) or a column (ColumnLayout).
class LinearLayout : public LayoutGroup {
public:
    float GetSpacing() const { return Spacing; }
    void SetSpacing(float spacing);
    void SetSizesChildren(bool width, bool height);
    void SetExpandsChildren(bool width, bool height);

    void Measure(int axis) override;
    void Arrange(int axis) override;

protected:
    explicit LinearLayout(int mainAxis) : mainAxis(mainAxis) {}

    float Spacing = 0;
    bool SizesWidth = false, SizesHeight = false;  // if true, children are resized to the sizes they request
    // If true, all children share the remaining space, not only those with a flexible size.
    bool ExpandsWidth = false, ExpandsHeight = false;

private:
    LayoutSize ChildSize(const SceneObject& child, int axis) const;
    void ArrangeAlongMainAxis();
    void ArrangeAcrossMainAxis();
    bool SizesChildren(int axis) const { return axis == 0 ? SizesWidth : SizesHeight; }
    bool ExpandsChildren(int axis) const { return axis == 0 ? ExpandsWidth : ExpandsHeight; }

    int mainAxis;  // 0: a row, 1: a column

    BOOST_DESCRIBE_CLASS(LinearLayout, (LayoutGroup), (),
                         (Spacing, SizesWidth, SizesHeight, ExpandsWidth, ExpandsHeight), ())
};

class RowLayout : public LinearLayout {
public:
    RowLayout() : LinearLayout(0) {}
    BOOST_DESCRIBE_CLASS(RowLayout, (LinearLayout), (), (), ())
};

class ColumnLayout : public LinearLayout {
public:
    ColumnLayout() : LinearLayout(1) {}
    BOOST_DESCRIBE_CLASS(ColumnLayout, (LinearLayout), (), (), ())
};

}  // namespace engine
