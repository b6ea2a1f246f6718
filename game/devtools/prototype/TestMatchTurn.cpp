// The part of TestMatchLogicController that selects the footballers who take part in a turn.
#include <algorithm>

#include "game/devtools/prototype/TestMatchLog.h"
#include "game/devtools/prototype/TestMatchLogicController.h"

namespace game {

// Selects the first attacker at random, weighted by the cell where he is standing.
void TestMatchLogicController::StartFootballerDecision() {
    TestMatchLog::Append(IsMyTeamTurn ? "\n My team turn" : "\n Vs team turn");
    for (const auto& footballer : FootballerManagaer.FootballerControllers)
        footballer->IsAttacker = footballer->IsMyTeam == IsMyTeamTurn;

    const std::vector<Footballer> attackers = AttackersByWeight();
    if (attackers.empty()) return;

    Footballer first = PickStartFootballer(attackers);
    first->IsStartFootballer = true;
    first->IsSelect = true;
    TestMatchLog::Append("Start Footballer Person ID = ", first->PersonID,
                         " Grid ID = ", first->GridObject->ID);
}

// Returns the attackers on the pitch. Those in the cells with the highest weights come first.
std::vector<TestMatchLogicController::Footballer> TestMatchLogicController::AttackersByWeight() const {
    std::vector<const TestGridObject*> cells;
    for (const TestGridObject& cell : grid.Cells()) cells.push_back(&cell);
    std::ranges::stable_sort(cells, std::greater(), &TestGridObject::Weight);

    std::vector<Footballer> attackers;
    for (const TestGridObject* cell : cells)
        for (Footballer footballer : cell->FootballerList)
            if (footballer->IsAttacker) attackers.push_back(footballer);
    return attackers;
}

// Picks an attacker at random, weighted by his cell. If all weights are 0, all attackers are equally likely.
TestMatchLogicController::Footballer TestMatchLogicController::PickStartFootballer(
    const std::vector<Footballer>& attackers) const {
    int total = 0;
    for (Footballer attacker : attackers) total += attacker->GridObject->Weight;
    if (total == 0)
        return attackers[static_cast<std::size_t>(random.Int(0, static_cast<int>(attackers.size())))];

    const int randomValue = random.Int(0, total);
    int sum = 0;
    for (Footballer attacker : attackers) {
        sum += attacker->GridObject->Weight;
        if (sum >= randomValue) return attacker;
    }
    return attackers.back();
}

// Picks a footballer at random who meets the condition and doesn't take part in the turn yet. Returns null if
// there is none.
TestMatchLogicController::Footballer TestMatchLogicController::PickRandomFootballer(
    const std::function<bool(const TestFootballerController&)>& condition) const {
    std::vector<Footballer> candidates;
    for (const auto& footballer : FootballerManagaer.FootballerControllers) {
        const bool isParticipant = footballer->IsSelect || footballer->IsStartFootballer;
        const bool isAvailable = !isParticipant && footballer->GridObject;
        if (isAvailable && condition(*footballer)) candidates.push_back(footballer.get());
    }
    if (candidates.empty()) return nullptr;
    return candidates[static_cast<std::size_t>(random.Int(0, static_cast<int>(candidates.size())))];
}

// Selects one attacker and one defender for each phase of the turn. There are up to five phases, but fewer if
// no suitable footballers can be found.
void TestMatchLogicController::SelectAttackAndDefense() {
    OffenseList.clear();
    DefenceList.clear();
    const auto& footballers = FootballerManagaer.FootballerControllers;
    const auto start = std::ranges::find_if(
        footballers, [](const auto& footballer) { return footballer->IsStartFootballer; });
    if (start == footballers.end()) return;

    Footballer first = start->get();
    AddPhase(first, FindFirstDefender(*first));

    int row = first->GridObject->Y;
    for (int phase = 2; phase <= 5; ++phase) {
        Footballer attacker = FindAttacker(phase, *first, row);
        if (!attacker) return;
        Footballer defender = FindDefender(*attacker);
        if (!defender) return;

        attacker->IsSelect = true;
        defender->IsSelect = true;
        AddPhase(attacker, defender);
        // The attacker of phase 3 supports the first one, so the attack continues from the row of phase 2.
        if (phase != 3) row = attacker->GridObject->Y;
    }
}

void TestMatchLogicController::AddPhase(Footballer attacker, Footballer defender) {
    OffenseList.push_back(attacker);
    DefenceList.push_back(defender);
    attacker->SelectPhase = static_cast<int>(OffenseList.size());
    if (defender) defender->SelectPhase = attacker->SelectPhase;
}

// Returns the defender nearest to the first attacker. If there is none, returns a random one, preferably
// between the attacker and the goal.
TestMatchLogicController::Footballer TestMatchLogicController::FindFirstDefender(
    const TestFootballerController& attacker) {
    if (Footballer nearest = FindDefender(attacker)) return nearest;

    Debug::Log("防御側が存在しない");
    const int row = attacker.GridObject->Y;
    Footballer ahead =
        PickRandomFootballer([&](const auto& other) { return !other.IsAttacker && IsAhead(other, row); });
    if (ahead) return ahead;
    return PickRandomFootballer([](const auto& other) { return !other.IsAttacker; });
}

// Returns the defender nearest to an attacker, or null if there is none.
TestMatchLogicController::Footballer TestMatchLogicController::FindDefender(
    const TestFootballerController& attacker) {
    constexpr bool isAttacker = false;
    constexpr int baseY = 0;  // has no effect on the search for defenders
    return grid.FootballerSeartchNearby(*attacker.GridObject, isAttacker, baseY, IsMyTeamTurn);
}

// Returns the attacker of a phase after the first one. He must be in the given row or closer to the goal.
TestMatchLogicController::Footballer TestMatchLogicController::FindAttacker(
    int phase, const TestFootballerController& first, int row) {
    constexpr bool isAttacker = true;
    constexpr int nearest = 1, secondNearest = 2;  // to the goal
    switch (phase) {
        case 2:
            return grid.GoalSeartchNearby(row, IsMyTeamTurn, nearest);
        case 3:
            return grid.FootballerSeartchNearby(*first.GridObject, isAttacker, row, IsMyTeamTurn);
        case 4:
            return grid.GoalSeartchNearby(row, IsMyTeamTurn, secondNearest);
        default:
            return PickRandomFootballer(
                [&](const auto& other) { return other.IsAttacker && IsAhead(other, row); });
    }
}

// Returns true if the footballer is in the given row or closer to the goal under attack.
bool TestMatchLogicController::IsAhead(const TestFootballerController& footballer, int row) const {
    return IsMyTeamTurn ? footballer.GridObject->Y <= row : footballer.GridObject->Y >= row;
}

}  // namespace game
