#include "engine/ui/GridLayout.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Register.h"

namespace engine {

void GridLayout::SetSpacing(glm::vec2 spacing) {
    Spacing = spacing;
    MarkChanged();
}

void GridLayout::SetColumns(int columns) {
    Columns = columns;
    MarkChanged();
}

int GridLayout::ColumnsIn(float width) const {
    if (Columns > 0) return Columns;
    float pitch = std::max(CellSize.x + Spacing.x, 1.0f);
    return std::max(1, static_cast<int>((width - PaddingAlong(0) + Spacing.x + 0.001f) / pitch));
}

void GridLayout::Measure(int axis) {
    FindChildren();
    int count = static_cast<int>(children.size());
    auto length = [&](int cells) {
        return PaddingAlong(axis) + cells * (CellSize[axis] + Spacing[axis]) -
               (cells > 0 ? Spacing[axis] : 0);
    };
    if (axis == 0) {
        // Without a fixed number of columns, the preferred width is that of a roughly square grid.
        int preferredColumns = Columns > 0 ? Columns : static_cast<int>(std::ceil(std::sqrt(count)));
        measuredSizes[0] = {length(Columns > 0 ? Columns : std::min(count, 1)), length(preferredColumns), 0};
    } else {
        int columns = ColumnsIn(transform().Size().x);
        float height = length((count + columns - 1) / columns);
        measuredSizes[1] = {height, height, 0};
    }
}

void GridLayout::Arrange(int axis) {
    glm::vec2 size = transform().Size();
    int columns = ColumnsIn(size.x);
    int count = static_cast<int>(children.size());
    int cells = axis == 0 ? std::min(columns, count) : (count + columns - 1) / columns;
    float pitch = CellSize[axis] + Spacing[axis];
    float freeSpace = size[axis] - PaddingAlong(axis) - (cells * pitch - Spacing[axis]);
    float start = PaddingBefore(axis) + freeSpace * AlignmentFraction(Align)[axis];
    for (int i = 0; i < count; ++i)
        PlaceChild(*children[i], axis, start + (axis == 0 ? i % columns : i / columns) * pitch,
                   CellSize[axis]);
}

REGISTER_COMPONENT(GridLayout)

}  // namespace engine
