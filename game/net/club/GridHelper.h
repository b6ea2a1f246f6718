#pragma once
#include <array>

#include "game/masterdata/footballer/FootballerGridPositionType.h"
#include "game/masterdata/footballer/FootballerPositionType.h"
#include "game/net/club/TeamMembers.h"

namespace game {

// Cell numbers of the formation grid. The number is row * 10 + column, both from 1 to 5. Row 1 is the forward
// line and row 5 the defence; column 1 is the left wing. The keeper has cell 90, and bench slot n has cell
// 100 + n.
struct GridHelper {
    static constexpr int Rows = 5, Columns = 5, Cells = Rows * Columns;
    // Boundaries between the lines of the formation: forwards have cell numbers below MidStartNum,
    // midfielders below MidEndNum, and defenders below BackEndNum.
    static constexpr int MidStartNum = 20, MidEndNum = 50, BackEndNum = 56;

    static constexpr int CellNumber(int row, int column) { return row * 10 + column; }
    static constexpr int RowOfCell(int cell) { return cell / 10; }
    static constexpr int ColumnOfCell(int cell) { return cell % 10; }

    // Convert between the cells of the pitch and the indices 0 to Cells - 1, which count row by row.
    static constexpr int CellOf(int index) { return CellNumber(index / Columns + 1, index % Columns + 1); }
    static constexpr int IndexOf(int cell) {
        return (RowOfCell(cell) - 1) * Columns + ColumnOfCell(cell) - 1;
    }

    static constexpr bool IsOnField(int cell) {
        const int row = RowOfCell(cell);
        const int column = ColumnOfCell(cell);
        return row >= 1 && row <= Rows && column >= 1 && column <= Columns;
    }
    static constexpr bool IsOnBench(int cell) { return cell > 100; }
    // Mirrors a cell across the middle row, so the forward line becomes the defence.
    static constexpr int GridMirrorPosition(int cell) {
        return CellNumber(Rows + 1 - RowOfCell(cell), ColumnOfCell(cell));
    }

    // Returns the basic position that belongs to a cell, such as defender, or None for the bench.
    static constexpr FootballerPositionType GridFromPosition(int cell) {
        if (cell == SquadGKIndexFromGrid) return FootballerPositionType::Gk;
        if (!IsOnField(cell)) return FootballerPositionType::None;
        if (cell < MidStartNum) return FootballerPositionType::Fw;
        if (cell < MidEndNum) return FootballerPositionType::Mf;
        return FootballerPositionType::Df;
    }
};

}  // namespace game
