#pragma once
#include <array>
#include <memory>
#include <random>
#include <vector>

#include "game/devtools/prototype/TestTables.h"
#include "game/masterdata/match/HighlightAction.h"

namespace game {

struct TestGridObject;
struct UserFootballer;

// The source of all random numbers in a simulated match. Matches with the same seed are identical. Tests can
// replace `Int` and `Float` to control the course of a match.
struct TestRandom {
    std::function<int(int from, int below)> Int;       // returns a random integer in [from, below)
    std::function<float(float from, float to)> Float;  // returns a random number in [from, to)

    explicit TestRandom(unsigned seed = std::random_device()());
    bool Coin() const { return Int(0, 2) == 0; }
};

// One of the 22 footballers in a simulated match: his abilities, and his role in the current turn.
struct TestFootballerController {
    enum Ability { Pas, Dri, Sho, Cut, Tkl, Blk, Sav, Rsh, Fed, Count };
    using Abilities = std::array<int, Count>;

    int FootballerID = 0, PersonID = 0;
    std::string Name;
    int BaseCell = 0;  // ID of the footballer's cell in the formation
    bool IsGoalKeerper = false, IsMyTeam = false;
    Abilities Base{}, Now{};  // before and after the random changes in the current turn

    TestGridObject* GridObject = nullptr;  // the cell that the footballer occupies in the current turn
    bool IsStartFootballer = false, IsAttacker = false, IsSelect = false;
    int SelectPhase = 0;  // the phase of the turn that the footballer takes part in: 1 to 5, or 0 for none
    // Distance in cells from the goal that the player's team attacks, for footballers of both teams. INT_MAX
    // if it hasn't been calculated in this turn.
    int NearGoalValue = 0;
    // The higher the sum of these weights, the more likely the footballer is to shoot at goal. The first
    // one depends on his shooting ability, the second one on his position.
    int ShootPoint = 0, NearGoalPoint = 0;
    int UseSkillLevel = 0, UseSkillID = 0;  // level and ID of the skill that the footballer used last
    HighlightActionType OffenseActionType = HighlightActionType::None;
    // The ability value that decided the footballer's last duel, before and after skill effects. Both are
    // equal, because skills don't change abilities in this simulation.
    int OriginParameter = 0, BuffParameter = 0;

    void Initialize(const TestFootballersData& row, bool isMyTeam, bool useAbilitiesOfRow);
    void UserFootballerInitialize(const TestFootballersData& row, bool isMyTeam,
                                  const UserFootballer& userFootballer);
    void BeginTurn();
    int GetTotalPower() const;

private:
    void SetUp(const TestFootballersData& row, int cardID, bool isMyTeam);
};

// A cell of the pitch in a simulated match.
struct TestGridObject {
    int ID = 0;  // the row followed by the column counted from 1, such as 35 for X = 4, Y = 3
    int X = 0, Y = 0;
    int Weight = 0;  // how likely an attacker in this cell is to become the first attacker of a turn
    std::vector<TestFootballerController*> FootballerList;
};

// The footballers of both teams in a simulated match, and the total strength of each team without its
// goalkeeper.
struct TestFootballerManager {
    std::vector<std::unique_ptr<TestFootballerController>> FootballerControllers;
    float MyFieldPlayerTotalPower = 0, VsFieldPlayerTotalPower = 0;

    void Initialize(const std::vector<TestFootballersData>& rows, bool useAbilitiesOfRows);
    // Creates the footballers of the two squads in TeamManager, with the names and positions in `rows`.
    void UserInitialize(const std::vector<TestFootballersData>& rows);
    // Returns the strength of the home team divided by that of the away team. `isHome` is true if the
    // player's team plays at home.
    float GetDominationRate(bool isHome) const;

private:
    static constexpr std::size_t FOOTBALLER_NUM = 11;  // per team

    TestFootballerController& AddFootballer();
    void SumUpPowers();
    float GetFieldPlayerTotalPower(bool isMyTeam) const;
};

}  // namespace game
