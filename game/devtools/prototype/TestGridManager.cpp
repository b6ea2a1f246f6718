#include "game/devtools/prototype/TestGridManager.h"

#include <algorithm>
#include <cstdlib>

#include "game/devtools/prototype/TestMatchLog.h"

namespace game {

// clang-format off
const std::vector<TestGridManager::GridSearchData> TestGridManager::nearby[] = {
    {{0, 0}, {1, 1}, {0, 1}, {1, 0}, {1, -1}, {0, -1}},
    {{0, 0}, {1, 1}, {0, 1}, {1, 0}, {-1, 1}, {-1, 0}, {1, -1}, {0, -1}, {-1, -1}},
    {{0, 0}, {0, 1}, {1, 1, true}, {-1, 1}, {1, 0, true}, {-1, 0}, {0, -1}, {1, -1, true}, {-1, -1}},
    {{0, 0}, {-1, 1}, {0, 1}, {-1, 0}, {1, 1}, {1, 0}, {-1, -1}, {0, -1}, {1, -1}},
    {{0, 0}, {-1, 1}, {0, 1}, {-1, 0}, {-1, -1}, {0, -1}}};
const std::vector<TestGridManager::GridSearchData> TestGridManager::myTargetCells = {
    {2, 1}, {1, 1, true}, {3, 1}, {2, 2}, {1, 2, true}, {3, 2}, {2, 3}, {0, 2, true}, {4, 2},
    {1, 3, true}, {3, 3}, {0, 1, true}, {4, 1}, {0, 3, true}, {4, 3}};
const std::vector<TestGridManager::GridSearchData> TestGridManager::vsTargetCells = {
    {2, 5}, {1, 5, true}, {3, 5}, {2, 4}, {1, 4, true}, {3, 4}, {2, 3}, {0, 4, true}, {4, 4},
    {1, 3, true}, {3, 3}, {0, 5, true}, {4, 5}, {0, 3, true}, {4, 3}};
// clang-format on

void TestGridManager::Initialize(const std::map<int, int>& weights) {
    GridObjects.clear();
    for (int y = 0; y < GRID_HIGHT; ++y)
        for (int x = 0; x < GRID_WIDTH; ++x) {
            const int id = 1 + 10 * y + x;
            const auto weight = weights.find(id);
            GridObjects.push_back(
                {.ID = id, .X = x, .Y = y, .Weight = weight == weights.end() ? 0 : weight->second});
        }
}

void TestGridManager::GridClear() {
    for (auto& cell : GridObjects) cell.FootballerList.clear();
}

// Places the footballer at random in his cell of the formation or a neighbouring one. Never moves him into
// the last column or row of the pitch.
void TestGridManager::Place(TestFootballerController& footballer) {
    const auto base = std::ranges::find(GridObjects, footballer.BaseCell, &TestGridObject::ID);
    if (base == GridObjects.end()) return;

    const int newX = base->X + random.Int(-1, 2);
    const int newY = base->Y + random.Int(-1, 2);
    const int x = newX >= 0 && newX <= 3 ? newX : base->X;
    const int y = newY >= 1 && newY <= 4 ? newY : base->Y;
    footballer.GridObject = &GetGridObject(x, y);
    footballer.GridObject->FootballerList.push_back(&footballer);
    TestMatchLog::Append("move Footballer Person　ID = ", footballer.PersonID,
                         " Grid ID = ", footballer.GridObject->ID, " x = ", base->X, ">", x, " y =", base->Y,
                         ">", y);
}

// Returns the strongest attacker in a cell, or the strongest defender if `isAttacker` is false. Ignores
// footballers who already take part in the turn or have a strength of 0. Returns null if there is none.
TestGridManager::Footballer TestGridManager::SelectFootballer(const TestGridObject& cell, bool isAttacker) {
    Footballer best = nullptr;
    int bestPower = 0;
    for (Footballer footballer : cell.FootballerList) {
        const bool isParticipant = footballer->IsSelect || footballer->IsStartFootballer;
        if (footballer->IsAttacker != isAttacker || isParticipant) continue;

        const int power = footballer->GetTotalPower();
        if (power > bestPower) {
            best = footballer;
            bestPower = power;
        }
    }
    return best;
}

// Returns the strength of the footballer whom SelectFootballer finds in a cell, or 0 if it finds none.
int TestGridManager::GetGridFootballerTotalPowerHigh(const TestGridObject& cell, bool isAttacker) {
    Footballer best = SelectFootballer(cell, isAttacker);
    return best ? best->GetTotalPower() : 0;
}

// Records that the footballer takes part in the turn, and how far he is from the goal.
void TestGridManager::MarkAsParticipant(TestFootballerController& footballer) {
    constexpr int goalX = 2, goalY = 1;
    footballer.IsSelect = true;
    footballer.NearGoalValue = std::abs(footballer.GridObject->X - goalX) + footballer.GridObject->Y - goalY;
}

// Compares two cells and returns the one with the stronger attacker (or defender). Ignores footballers who
// already take part in the turn. Returns null if nobody else is in `first`, or if `second` is null or empty.
const TestGridObject* TestGridManager::StrongerCell(const TestGridObject& first, const TestGridObject* second,
                                                    bool isAttacker) const {
    const int firstPower = GetGridFootballerTotalPowerHigh(first, isAttacker);
    if (firstPower == 0 || !second || second->FootballerList.empty()) return nullptr;

    const int secondPower = GetGridFootballerTotalPowerHigh(*second, isAttacker);
    if (firstPower == secondPower) return random.Coin() ? second : &first;
    return firstPower > secondPower ? &first : second;
}

TestGridManager::Footballer TestGridManager::FootballerSeartchNearby(const TestGridObject& from,
                                                                     bool isAttacker, int baseY,
                                                                     bool isMyTurn) {
    constexpr int maxDistance = 4;
    for (int distance = 1; distance <= maxDistance; ++distance) {
        auto cellOf = [&](const GridSearchData& direction) -> const TestGridObject* {
            const int x = from.X + distance * direction.x;
            const int y = from.Y + distance * direction.y;
            if (!IsRangeCheck(x, y)) return nullptr;
            if (isAttacker && !IsCheckAttackYPosition(isMyTurn, y, baseY)) return nullptr;
            return &GetGridObject(x, y);
        };

        Footballer found = FindInDirections(nearby[from.X], cellOf, isAttacker);
        if (found) {
            MarkAsParticipant(*found);
            return found;
        }
    }
    return nullptr;
}

// Searches the cells in these directions in the given order. `cellOf` returns the cell in a direction, or
// null if it must not be searched.
TestGridManager::Footballer TestGridManager::FindInDirections(
    const std::vector<GridSearchData>& directions,
    const std::function<const TestGridObject*(const GridSearchData&)>& cellOf, bool isAttacker) const {
    std::size_t next = 0;
    while (next < directions.size()) {
        const GridSearchData& direction = directions[next];
        ++next;
        const TestGridObject* cell = cellOf(direction);
        if (!cell) continue;

        if (direction.IsNextSearch) {
            cell = StrongerCell(*cell, cellOf(directions[next]), isAttacker);
            if (!cell) continue;  // if one of the two cells is empty, only the second one is searched
            ++next;
        }
        if (Footballer found = SelectFootballer(*cell, isAttacker)) return found;
    }
    return nullptr;
}

// Finds the attacker nearest to the goal if `searchNum` is 1, or the second nearest if it is 2. If two cells
// are equally far from the goal, the same footballer can count as both, because the second cell is searched
// twice.
TestGridManager::Footballer TestGridManager::GoalSeartchNearby(int baseY, bool isMyTurn, int searchNum) {
    const auto& targetCells = isMyTurn ? myTargetCells : vsTargetCells;
    auto cellOf = [&](const GridSearchData& target) -> const TestGridObject* {
        const bool isSearched = IsCheckAttackYPosition(isMyTurn, target.y, baseY);
        return isSearched ? &GetGridObject(target.x, target.y) : nullptr;
    };

    constexpr bool isAttacker = true;
    int foundCount = 0;
    for (std::size_t i = 0; i < targetCells.size(); ++i) {
        const TestGridObject* cell = cellOf(targetCells[i]);
        if (cell && targetCells[i].IsNextSearch)
            cell = StrongerCell(*cell, cellOf(targetCells[i + 1]), isAttacker);
        Footballer found = cell ? SelectFootballer(*cell, isAttacker) : nullptr;
        if (!found) continue;

        ++foundCount;
        if (foundCount == searchNum) {
            MarkAsParticipant(*found);
            return found;
        }
    }
    return nullptr;
}

}  // namespace game
