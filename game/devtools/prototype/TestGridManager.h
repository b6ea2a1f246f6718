#pragma once
#include "game/devtools/prototype/TestFootballers.h"

namespace game {

// The pitch in a simulated match, which has five columns and five rows. Finds the footballers who take part
// in a turn. The player's team attacks upwards, towards the opponent's goal at row 1.
class TestGridManager {
public:
    using Footballer = TestFootballerController*;
    static constexpr int GRID_WIDTH = 5, GRID_HIGHT = 6;  // includes row 0, which isn't used

    explicit TestGridManager(const TestRandom& random) : random(random) {}

    void Initialize(const std::map<int, int>& weights);
    void GridClear();
    void Place(TestFootballerController& footballer);  // places him in his own cell or a neighbouring one

    TestGridObject& GetGridObject(int x, int y) {
        return GridObjects[static_cast<std::size_t>(x + GRID_WIDTH * y)];
    }
    const std::vector<TestGridObject>& Cells() const { return GridObjects; }
    static bool IsRangeCheck(int x, int y) { return x >= 0 && x < GRID_WIDTH && y >= 1 && y < GRID_HIGHT; }

    // Searches the cells around `from`, starting with the nearest. Attackers are only found in row `baseY`
    // and further ahead.
    Footballer FootballerSeartchNearby(const TestGridObject& from, bool isAttacker, int baseY, bool isMyTurn);
    // Searches the cells around the goal, starting with the nearest. Returns the attacker found in position
    // `searchNum`.
    Footballer GoalSeartchNearby(int baseY, bool isMyTurn, int searchNum);

private:
    struct GridSearchData {
        int x, y;
        bool IsNextSearch = false;  // selects the stronger of this cell and the next one
    };
    static const std::vector<GridSearchData> nearby[GRID_WIDTH], myGoal, vsGoal;

    static bool IsCheckAttackYPosition(bool isMyTurn, int y, int baseY) {
        return isMyTurn ? y <= baseY : y >= baseY;
    }
    static Footballer SelectFootballer(const TestGridObject& cell, bool isAttacker);
    static int GetGridFootballerTotalPowerHigh(const TestGridObject& cell, bool isAttacker);
    static Footballer Mark(Footballer footballer);
    const TestGridObject* Stronger(const TestGridObject& first, const TestGridObject* partner,
                                   bool isAttacker) const;

    const TestRandom& random;
    std::vector<TestGridObject> GridObjects;
};

}  // namespace game
