#pragma once
#include <functional>

#include "game/devtools/prototype/TestFootballers.h"

namespace game {

// The pitch in a simulated match: a grid with five columns and five rows. Finds the footballers who take part
// in a turn. The player's team attacks towards row 1, the opponent's team towards row 5.
class TestGridManager {
public:
    using Footballer = TestFootballerController*;
    static constexpr int GRID_WIDTH = 5, GRID_HIGHT = 6;  // the height includes row 0, which isn't used

    explicit TestGridManager(const TestRandom& random) : random(random) {}

    // Creates the cells. `weights` maps cell IDs to weights for the random selection of the first attacker.
    void Initialize(const std::map<int, int>& weights);
    void GridClear();  // removes all footballers from the cells
    // Places a footballer in his cell of the formation or in a random neighbouring cell.
    void Place(TestFootballerController& footballer);

    TestGridObject& GetGridObject(int x, int y) {
        return GridObjects[static_cast<std::size_t>(x + GRID_WIDTH * y)];
    }
    const std::vector<TestGridObject>& Cells() const { return GridObjects; }
    static bool IsRangeCheck(int x, int y) { return x >= 0 && x < GRID_WIDTH && y >= 1 && y < GRID_HIGHT; }

    // Finds the attacker or defender nearest to `from` who isn't taking part in the turn yet. Attackers must
    // be in row `baseY` or closer to the goal that they attack.
    Footballer FootballerSeartchNearby(const TestGridObject& from, bool isAttacker, int baseY, bool isMyTurn);
    // Searches the cells in front of the goal for attackers who aren't taking part in the turn yet. Returns
    // the one nearest to the goal if `searchNum` is 1, or the second nearest if it is 2.
    Footballer GoalSeartchNearby(int baseY, bool isMyTurn, int searchNum);

private:
    // A cell to search for footballers. `x` and `y` are its position on the pitch or, in `nearby`, its offset
    // from the cell where the search starts.
    struct GridSearchData {
        int x, y;
        // True if the next cell in the list is equally far away. Of these two cells, the search prefers the
        // one with the stronger footballer.
        bool IsNextSearch = false;
    };
    // The order in which the cells around a footballer are searched for other footballers, as offsets from
    // his cell. Each column of the pitch has its own order.
    static const std::vector<GridSearchData> nearby[GRID_WIDTH];
    // The cells in front of the goal under attack, nearest first: myTargetCells if the player's team attacks,
    // vsTargetCells if the opponent attacks.
    static const std::vector<GridSearchData> myTargetCells, vsTargetCells;

    static bool IsCheckAttackYPosition(bool isMyTurn, int y, int baseY) {
        return isMyTurn ? y <= baseY : y >= baseY;
    }
    static Footballer SelectFootballer(const TestGridObject& cell, bool isAttacker);
    static int GetGridFootballerTotalPowerHigh(const TestGridObject& cell, bool isAttacker);
    static void MarkAsParticipant(TestFootballerController& footballer);
    const TestGridObject* StrongerCell(const TestGridObject& first, const TestGridObject* second,
                                       bool isAttacker) const;
    Footballer FindInDirections(const std::vector<GridSearchData>& directions,
                                const std::function<const TestGridObject*(const GridSearchData&)>& cellOf,
                                bool isAttacker) const;

    const TestRandom& random;
    std::vector<TestGridObject> GridObjects;
};

}  // namespace game
