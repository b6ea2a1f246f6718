#include "engine/ui/GridLayout.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Register.h"

namespace engine {

void GridLayout::SetSpacing(glm::vec2 spacing) {
    Spacing = spacing;
    InvalidateLayout();
}

void GridLayout::SetColumns(int columns) {
    Columns = columns;
    InvalidateLayout();
}

int GridLayout::ColumnsIn(float width) const {
    if (Columns > 0) return Columns;
    constexpr float tolerance = 0.001f;  // for rounding errors if the cells fill the width exactly
    const float pitch = std::max(CellSize.x + Spacing.x, 1.0f);
    // There is no spacing after the last column, so the spacing is added to the available width.
    return std::max(1, static_cast<int>((width - PaddingAlong(0) + Spacing.x + tolerance) / pitch));
}

void GridLayout::Measure(int axis) {
    CollectChildren();
    const int count = static_cast<int>(children.size());
    auto lengthOf = [&](int cells) {
        const float surplusSpacing = cells > 0 ? Spacing[axis] : 0;  // there is none after the last cell
        return PaddingAlong(axis) + cells * (CellSize[axis] + Spacing[axis]) - surplusSpacing;
    };

    if (axis == 0) {
        // Without a fixed number of columns, the preferred width is that of a roughly square grid.
        const int minColumns = Columns > 0 ? Columns : std::min(count, 1);
        const int preferredColumns = Columns > 0 ? Columns : static_cast<int>(std::ceil(std::sqrt(count)));
        measuredSizes[0] = {
            .min = lengthOf(minColumns), .preferred = lengthOf(preferredColumns), .flexible = 0};
    } else {
        const int columns = ColumnsIn(transform().Size().x);
        const int rows = (count + columns - 1) / columns;
        measuredSizes[1] = {.min = lengthOf(rows), .preferred = lengthOf(rows), .flexible = 0};
    }
}

void GridLayout::Arrange(int axis) {
    const glm::vec2 size = transform().Size();
    const int columns = ColumnsIn(size.x);
    const int count = static_cast<int>(children.size());
    const int rows = (count + columns - 1) / columns;
    const int cellsAlongAxis = axis == 0 ? std::min(columns, count) : rows;
    const float pitch = CellSize[axis] + Spacing[axis];
    const float freeSpace = size[axis] - PaddingAlong(axis) - (cellsAlongAxis * pitch - Spacing[axis]);
    const float start = PaddingBefore(axis) + freeSpace * AlignmentFraction(Align)[axis];

    for (int i = 0; i < count; ++i) {
        const int columnOrRow = axis == 0 ? i % columns : i / columns;
        PlaceChild(*children[i], axis, start + columnOrRow * pitch, CellSize[axis]);
    }
}

REGISTER_COMPONENT(GridLayout)

}  // namespace engine
