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
const std::vector<TestGridManager::GridSearchData> TestGridManager::ownTargetCells = {
    {2, 1}, {1, 1, true}, {3, 1}, {2, 2}, {1, 2, true}, {3, 2}, {2, 3}, {0, 2, true}, {4, 2},
    {1, 3, true}, {3, 3}, {0, 1, true}, {4, 1}, {0, 3, true}, {4, 3}};
const std::vector<TestGridManager::GridSearchData> TestGridManager::opponentTargetCells = {
    {2, 5}, {1, 5, true}, {3, 5}, {2, 4}, {1, 4, true}, {3, 4}, {2, 3}, {0, 4, true}, {4, 4},
    {1, 3, true}, {3, 3}, {0, 5, true}, {4, 5}, {0, 3, true}, {4, 3}};
// clang-format on

void TestGridManager::Initialize(const std::map<int, int>& weights) {
    GridObjects.clear();
    for (int y = 0; y < GRID_HIGHT; ++y)
        for (int x = 0; x < GRID_WIDTH; ++x) {
            const int id = 1 + 10 * y + x;
            auto weight = weights.find(id);
            GridObjects.push_back({id, x, y, weight == weights.end() ? 0 : weight->second, {}});
        }
}

void TestGridManager::GridClear() {
    for (auto& cell : GridObjects) cell.FootballerList.clear();
}

// Places the footballer at random in his cell of the formation or a neighbouring one. Never moves him into
// the last column or row of the pitch.
void TestGridManager::Place(TestFootballerController& footballer) {
    auto base = std::ranges::find(GridObjects, footballer.BaseCell, &TestGridObject::ID);
    if (base == GridObjects.end()) return;
    const int right = random.Int(-1, 2), down = random.Int(-1, 2);
    const int x = base->X + right >= 0 && base->X + right <= 3 ? base->X + right : base->X;
    const int y = base->Y + down >= 1 && base->Y + down <= 4 ? base->Y + down : base->Y;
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
    for (Footballer footballer : cell.FootballerList) {
        if (footballer->IsAttacker != isAttacker || footballer->IsSelect || footballer->IsStartFootballer)
            continue;
        if (footballer->GetTotalPower() > (best ? best->GetTotalPower() : 0)) best = footballer;
    }
    return best;
}

int TestGridManager::GetGridFootballerTotalPowerHigh(const TestGridObject& cell, bool isAttacker) {
    Footballer best = SelectFootballer(cell, isAttacker);
    return best ? best->GetTotalPower() : 0;
}

TestGridManager::Footballer TestGridManager::Select(Footballer footballer) {
    footballer->IsSelect = true;
    footballer->NearGoalValue = std::abs(footballer->GridObject->X - 2) + footballer->GridObject->Y - 1;
    return footballer;
}

// Compares two cells and returns the one with the stronger attacker (or defender). Ignores footballers who
// already take part in the turn. Returns null if nobody else is in `first`, or if `second` is null or empty.
const TestGridObject* TestGridManager::StrongerCell(const TestGridObject& first, const TestGridObject* second,
                                                    bool isAttacker) const {
    const int power = GetGridFootballerTotalPowerHigh(first, isAttacker);
    if (power == 0 || !second || second->FootballerList.empty()) return nullptr;
    const int other = GetGridFootballerTotalPowerHigh(*second, isAttacker);
    return power > other || (power == other && !random.Coin()) ? &first : second;
}

TestGridManager::Footballer TestGridManager::FootballerSeartchNearby(const TestGridObject& from,
                                                                     bool isAttacker, int baseY,
                                                                     bool isMyTurn) {
    const auto& entries = nearby[from.X];
    for (int ring = 1; ring <= 4; ++ring) {
        auto cellOf = [&](const GridSearchData& entry) -> const TestGridObject* {
            const int x = from.X + ring * entry.x, y = from.Y + ring * entry.y;
            const bool isSearched =
                IsRangeCheck(x, y) && (!isAttacker || IsCheckAttackYPosition(isMyTurn, y, baseY));
            return isSearched ? &GetGridObject(x, y) : nullptr;
        };
        for (std::size_t i = 0; i < entries.size(); ++i) {
            const TestGridObject* cell = cellOf(entries[i]);
            if (!cell) continue;
            if (entries[i].IsNextSearch) {
                cell = StrongerCell(*cell, cellOf(entries[i + 1]), isAttacker);
                if (!cell) continue;  // if one of the two cells is empty, only the second one is searched
                ++i;
            }
            if (Footballer found = SelectFootballer(*cell, isAttacker)) return Select(found);
        }
    }
    return nullptr;
}

// If two cells are equally far from the goal, the same footballer can count as both the nearest and the
// second nearest, because the second cell is searched twice.
TestGridManager::Footballer TestGridManager::GoalSeartchNearby(int baseY, bool isMyTurn, int searchNum) {
    const auto& entries = isMyTurn ? ownTargetCells : opponentTargetCells;
    auto cellOf = [&](const GridSearchData& entry) -> const TestGridObject* {
        return IsCheckAttackYPosition(isMyTurn, entry.y, baseY) ? &GetGridObject(entry.x, entry.y) : nullptr;
    };
    for (std::size_t i = 0; i < entries.size(); ++i) {
        const TestGridObject* cell = cellOf(entries[i]);
        if (cell && entries[i].IsNextSearch) cell = StrongerCell(*cell, cellOf(entries[i + 1]), true);
        Footballer found = cell ? SelectFootballer(*cell, true) : nullptr;
        if (found && --searchNum == 0) return Select(found);
    }
    return nullptr;
}

}  // namespace game
