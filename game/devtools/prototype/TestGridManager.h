#pragma once
#include "game/devtools/prototype/TestFootballers.h"

namespace game {

// The pitch of a match on the device: five columns and, from the other side's goal on, five rows. Finds who
// takes part in a turn. The player's side attacks upwards, to row 1.
class TestGridManager {
public:
    using Footballer = TestFootballerController*;
    static constexpr int GRID_WIDTH = 5, GRID_HIGHT = 6;  // with row 0, where nobody plays

    explicit TestGridManager(const TestRandom& random) : random(random) {}

    void Initialize(const std::map<int, int>& weights);
    void GridClear();
    void Place(TestFootballerController& footballer);  // in his cell, or beside it

    TestGridObject& GetGridObject(int x, int y) {
        return GridObjects[static_cast<std::size_t>(x + GRID_WIDTH * y)];
    }
    const std::vector<TestGridObject>& Cells() const { return GridObjects; }
    static bool IsRangeCheck(int x, int y) { return x >= 0 && x < GRID_WIDTH && y >= 1 && y < GRID_HIGHT; }

    // Around a cell, nearest first; attackers only ahead of the row.
    Footballer FootballerSeartchNearby(const TestGridObject& from, bool isAttacker, int baseY, bool isMyTurn);
    // From the goal on, the footballer with this number.
    Footballer GoalSeartchNearby(int baseY, bool isMyTurn, int searchNum);

private:
    struct GridSearchData {
        int x, y;
        bool IsNextSearch = false;  // it and the one after it are compared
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
