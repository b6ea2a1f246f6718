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

// The only source of random numbers in a simulated match. Matches with the same seed are identical. Tests can
// replace the functions.
struct TestRandom {
    std::function<int(int from, int below)> Whole;
    std::function<float(float from, float to)> Real;

    explicit TestRandom(unsigned seed = std::random_device()());
    bool Coin() const { return Whole(0, 2) == 0; }
};

// One of the 22 footballers in a simulated match, with his role in the current turn.
struct TestFootballerController {
    enum Ability { Pas, Dri, Sho, Cut, Tkl, Blk, Sav, Rsh, Fed, Count };
    using Abilities = std::array<int, Count>;

    int FootballerID = 0, PersonID = 0;
    std::string Name;
    int BaseCell = 0;
    bool IsGoalKeerper = false, IsMyTeam = false;
    Abilities Base{}, Now{};

    TestGridObject* GridObject = nullptr;
    bool IsStartFootballer = false, IsAttacker = false, IsSelect = false;
    int SelectPhase = 0;  // 1 to 5, or 0 for none
    int NearGoalValue = 0;
    int ShootPoint = 0, NearGoalPoint = 0;
    int UseSkillLevel = 0, UseSkillID = 0;  // last skill used, possibly in an earlier turn
    HighlightActionType OffenseActionType = HighlightActionType::None;
    int OriginParameter = 0, BuffParameter = 0;

    void Initialize(const TestFootballersData& row, bool isMyTeam, bool useAbilitiesOfRow);
    void UserFootballerInitialize(const TestFootballersData& row, bool isMyTeam, const UserFootballer& own);
    void BeginTurn();
    int GetTotalPower() const;

private:
    void SetUp(const TestFootballersData& row, int cardID, bool isMyTeam);
};

struct TestGridObject {
    int ID = 0, X = 0, Y = 0;
    int Weight = 0;
    std::vector<TestFootballerController*> FootballerList;
};

// The footballers of both teams, and the total strength of each team without its goalkeeper.
struct TestFootballerManager {
    std::vector<std::unique_ptr<TestFootballerController>> FootballerControllers;
    float MyFieldPlayerTotalPower = 0, VsFieldPlayerTotalPower = 0;

    void Initialize(const std::vector<TestFootballersData>& rows, bool useAbilitiesOfRows);
    void UserInitialize(const std::vector<TestFootballersData>& rows);  // uses the squads loaded last
    float GetDominationRate(bool isHome) const;

private:
    static constexpr std::size_t FOOTBALLER_NUM = 11;  // per team

    TestFootballerController& Add();
    void SumUpPowers();
    float GetFieldPlayerTotalPower(bool isMyTeam) const;
};

}  // namespace game
