// The part of TestMatchLogicController that selects the footballers who take part in a turn.
#include <algorithm>

#include "game/devtools/prototype/TestMatchLog.h"
#include "game/devtools/prototype/TestMatchLogicController.h"

namespace game {

// Selects the first attacker at random, weighted by the cell where he is standing. If all weights are 0, all
// attackers are equally likely.
void TestMatchLogicController::StartFootballerDecision() {
    TestMatchLog::Append(IsMyTeamTurn ? "\n My team turn" : "\n Vs team turn");
    for (const auto& footballer : FootballerManagaer.FootballerControllers)
        footballer->IsAttacker = footballer->IsMyTeam == IsMyTeamTurn;
    std::vector<const TestGridObject*> cells;
    for (const TestGridObject& cell : grid.Cells()) cells.push_back(&cell);
    std::ranges::stable_sort(cells, std::greater(), &TestGridObject::Weight);
    std::vector<Footballer> attackers;
    int total = 0;
    for (const TestGridObject* cell : cells)
        for (Footballer footballer : cell->FootballerList)
            if (footballer->IsAttacker) {
                attackers.push_back(footballer);
                total += cell->Weight;
            }
    if (attackers.empty()) return;
    Footballer first = attackers.back();
    if (total == 0) {
        first = attackers[static_cast<std::size_t>(random.Int(0, static_cast<int>(attackers.size())))];
    } else {
        const int randomValue = random.Int(0, total);
        int sum = 0;
        for (Footballer footballer : attackers)
            if ((sum += footballer->GridObject->Weight) >= randomValue) {
                first = footballer;
                break;
            }
    }
    first->IsStartFootballer = first->IsSelect = true;
    TestMatchLog::Append("Start Footballer Person ID = ", first->PersonID,
                         " Grid ID = ", first->GridObject->ID);
}

TestMatchLogicController::Footballer TestMatchLogicController::PickRandomFootballer(
    const std::function<bool(const TestFootballerController&)>& predicate) const {
    std::vector<Footballer> found;
    for (const auto& footballer : FootballerManagaer.FootballerControllers)
        if (!footballer->IsSelect && !footballer->IsStartFootballer && footballer->GridObject &&
            predicate(*footballer))
            found.push_back(footballer.get());
    if (found.empty()) return nullptr;
    return found[static_cast<std::size_t>(random.Int(0, static_cast<int>(found.size())))];
}

// Selects one attacker and one defender for each phase of the turn. There are up to five phases, but fewer if
// no suitable footballers can be found.
void TestMatchLogicController::SelectAttackAndDefense() {
    OffenseList.clear();
    DefenceList.clear();
    const auto& all = FootballerManagaer.FootballerControllers;
    auto start =
        std::ranges::find_if(all, [](const auto& footballer) { return footballer->IsStartFootballer; });
    if (start == all.end()) return;
    const bool isMine = IsMyTeamTurn;
    auto isAhead = [isMine](const TestFootballerController& footballer, int y) {
        return isMine ? footballer.GridObject->Y <= y : footballer.GridObject->Y >= y;
    };
    auto defenderFor = [&](Footballer attacker) {
        return grid.FootballerSeartchNearby(*attacker->GridObject, false, isMine ? 6 : 0, isMine);
    };
    auto add = [&](Footballer attacker, Footballer defender) {
        OffenseList.push_back(attacker);
        DefenceList.push_back(defender);
        attacker->SelectPhase = static_cast<int>(OffenseList.size());
        if (defender) defender->SelectPhase = attacker->SelectPhase;
    };

    Footballer first = start->get(), defender = defenderFor(first);
    const int firstY = first->GridObject->Y;
    if (!defender) {
        Debug::Log("防御側が存在しない");
        defender = PickRandomFootballer(
            [&](const auto& other) { return !other.IsAttacker && isAhead(other, firstY); });
        if (!defender) defender = PickRandomFootballer([](const auto& other) { return !other.IsAttacker; });
    }
    add(first, defender);
    int y = firstY;
    for (int phase = 2; phase <= 5; ++phase) {
        Footballer attacker = phase == 2   ? grid.GoalSeartchNearby(y, isMine, 1)
                              : phase == 3 ? grid.FootballerSeartchNearby(*first->GridObject, true, y, isMine)
                              : phase == 4 ? grid.GoalSeartchNearby(y, isMine, 2)
                                           : PickRandomFootballer([&](const auto& other) {
                                                 return other.IsAttacker && isAhead(other, y);
                                             });
        if (!attacker) return;
        defender = defenderFor(attacker);
        if (!defender) return;
        attacker->IsSelect = defender->IsSelect = true;
        add(attacker, defender);
        if (phase != 3) y = attacker->GridObject->Y;
    }
}

}  // namespace game
