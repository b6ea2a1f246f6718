#pragma once
#include "engine/ui/LayoutGroup.h"

namespace engine {

// Arranges the children of its object in a grid of equally sized cells, with a fixed number of columns or as
// many as fit.
class GridLayout : public LayoutGroup {
public:
    void SetSpacing(glm::vec2 spacing);
    void SetColumns(int columns);

    void Measure(int axis) override;
    void Arrange(int axis) override;

private:
    int ColumnsIn(float width) const;  // number of columns if the layout has this width

    glm::vec2 CellSize{100};
    glm::vec2 Spacing{0};
    int Columns = 0;  // 0: as many as fit

    BOOST_DESCRIBE_CLASS(GridLayout, (LayoutGroup), (), (), (CellSize, Spacing, Columns))
};

}  // namespace engine
