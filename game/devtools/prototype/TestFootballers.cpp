#include "game/devtools/prototype/TestFootballers.h"

#include <limits>
#include <numeric>

#include "game/devtools/prototype/TestMatchLog.h"
#include "game/masterdata/footballer/FootballerAbilityDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"

namespace game {

TestRandom::TestRandom(unsigned seed) {
    auto source = std::make_shared<std::mt19937>(seed);
    Whole = [source](int from, int below) {
        return below > from ? std::uniform_int_distribution(from, below - 1)(*source) : from;
    };
    Real = [source](float from, float to) { return std::uniform_real_distribution(from, to)(*source); };
}

void TestFootballerController::Initialize(const TestFootballersData& row, bool isMyTeam,
                                          bool useAbilitiesOfRow) {
    const FootballerMaster card = FootballerDatabase::Get(row.id);
    if (card.AbilityId == 0) Debug::LogError("AbilityId == 0   ", row.id);
    const FootballerAbilityMaster own = FootballerAbilityDatabase::Get(card.AbilityId);
    FootballerID = row.id;
    PersonID = card.PersonId;
    Name = row.name;
    BaseCell = row.grid_position;
    IsMyTeam = isMyTeam;
    IsGoalKeerper = row.name.find("GK") != std::string::npos;
    Base = {own.Pas, own.Dri, own.Sho, own.Cut, own.Tkl, own.Blk, own.Sav, own.Rsh, own.Fed};
    if (useAbilitiesOfRow) {
        const float values[] = {row.pas, row.dri, row.sho, row.cut, row.tkl,
                                row.blk, row.sav, row.rsh, row.fed};
        for (int i = 0; i < Count; ++i) Base[i] = static_cast<int>(values[i]);
    }
    BeginTurn();
}

void TestFootballerController::BeginTurn() {
    IsStartFootballer = IsSelect = false;
    SelectPhase = 0;
    NearGoalValue = std::numeric_limits<int>::max();
    Now = Base;
    OffenseActionType = HighlightActionType::None;
}

int TestFootballerController::GetTotalPower() const { return std::accumulate(Now.begin(), Now.end(), 0); }

void TestFootballerManager::Initialize(const std::vector<TestFootballersData>& rows,
                                       bool useAbilitiesOfRows) {
    constexpr std::size_t eleven = 11;
    FootballerControllers.clear();
    for (std::size_t i = 0; i < 2 * eleven && i < rows.size(); ++i) {
        FootballerControllers.push_back(std::make_unique<TestFootballerController>());
        FootballerControllers.back()->Initialize(rows[i], i < eleven, useAbilitiesOfRows);
    }
    MyFieldPlayerTotalPower = GetFieldPlayerTotalPower(true);
    VsFieldPlayerTotalPower = GetFieldPlayerTotalPower(false);
}

float TestFootballerManager::GetFieldPlayerTotalPower(bool isMyTeam) const {
    float power = 0;
    for (const auto& footballer : FootballerControllers)
        if (footballer->IsMyTeam == isMyTeam && !footballer->IsGoalKeerper)
            power += static_cast<float>(footballer->GetTotalPower());
    TestMatchLog::Append("---------- 総合力 ---------- ");
    TestMatchLog::Append(isMyTeam ? "My team total power" : "Vs team total power", power);
    return power;
}

float TestFootballerManager::GetDominationRate(bool isHome) const {
    return isHome ? MyFieldPlayerTotalPower / VsFieldPlayerTotalPower
                  : VsFieldPlayerTotalPower / MyFieldPlayerTotalPower;
}

}  // namespace game
