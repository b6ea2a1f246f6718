/*
 * Builds the footballers of the match prototype and computes the figures with which the teams are
 * compared. The manager creates a controller for each usable table row, and the controller
 * combines the row with the card's master data. Base holds the initial abilities and Now the
 * current ones, which BeginTurn resets. Once both teams exist, the manager stores their total
 * power, from which GetDominationRate is calculated. TestRandom supplies repeatable random
 * numbers, and the judge functions weight groups of abilities.
 */
#include "game/devtools/prototype/TestFootballers.h"

#include <limits>
#include <numeric>

#include "game/devtools/prototype/TestMatchLog.h"
#include "game/masterdata/footballer/FootballerAbilityDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/net/club/TeamManager.h"

namespace game {

TestRandom::TestRandom(unsigned seed) {
    // Both functions share this generator, so calls to Int and Float advance the same sequence. It
    // lives as long as one of them does, and the same seed with the same calls repeats the
    // results.
    auto source = std::make_shared<std::mt19937>(seed);
    Int = [source](int from, int below) {
        // The upper bound is exclusive: from 3 below 6 gives 3, 4 or 5. An empty range returns
        // `from` without drawing a number, because the distribution requires a lower bound that
        // isn't above the upper one.
        return below > from ? std::uniform_int_distribution(from, below - 1)(*source) : from;
    };
    Float = [source](float from, float to) { return std::uniform_real_distribution(from, to)(*source); };
}

void TestFootballerController::Initialize(const TestFootballersData& row, bool isMyTeam,
                                          bool useAbilitiesOfRow) {
    SetUp(row, row.id, isMyTeam);
    // The table has no separate goalkeeper flag here; "GK" anywhere in the name marks him.
    IsGoalKeerper = row.name.find("GK") != std::string::npos;
    if (!useAbilitiesOfRow) return;
    // The order must match the one in SetUp, because abilities are identified by their position in
    // Base.
    const float abilities[] = {row.pas, row.dri, row.sho, row.cut, row.tkl,
                               row.blk, row.sav, row.rsh, row.fed};
    // The cast drops the fraction, so 54.9 becomes 54.
    for (int i = 0; i < Count; ++i) Base[i] = static_cast<int>(abilities[i]);
    // SetUp has already copied the card's abilities to Now, so they have to be replaced there too.
    Now = Base;
}

// Initializes the footballer with the card of `userFootballer`, who belongs to a squad in TeamManager. Only
// the name and the position come from `row`.
void TestFootballerController::UserFootballerInitialize(const TestFootballersData& row, bool isMyTeam,
                                                        const UserFootballer& userFootballer) {
    SetUp(row, userFootballer.footballer_id, isMyTeam);
    auto teams = TeamManager::Instance();
    const auto& squad = isMyTeam ? teams->MyTeamData : teams->VsTeamData;
    // Compares the ID of the user's own footballer, not footballer_id, which identifies the card.
    IsGoalKeerper = userFootballer.id == squad->user_team->user_footballer_gk_id;
}

void TestFootballerController::SetUp(const TestFootballersData& row, int cardID, bool isMyTeam) {
    const FootballerMaster card = FootballerDatabase::Get(cardID);
    if (card.AbilityId == 0) Debug::LogError("AbilityId == 0   ", cardID);
    const FootballerAbilityMaster abilities = FootballerAbilityDatabase::Get(card.AbilityId);

    FootballerID = cardID;
    PersonID = card.PersonId;
    Name = row.name;
    BaseCell = row.grid_position;
    IsMyTeam = isMyTeam;
    Base = {abilities.Pas, abilities.Dri, abilities.Sho, abilities.Cut, abilities.Tkl,
            abilities.Blk, abilities.Sav, abilities.Rsh, abilities.Fed};
    // Has to come after Base is filled, because it copies Base to Now.
    BeginTurn();
}

void TestFootballerController::BeginTurn() {
    IsStartFootballer = false;
    IsSelect = false;
    SelectPhase = 0;
    // No int is greater, so a search for the smallest value won't prefer a footballer whose value
    // hasn't been set.
    NearGoalValue = std::numeric_limits<int>::max();
    Now = Base;
    OffenseActionType = HighlightActionType::None;
}

int TestFootballerController::GetTotalPower() const { return std::accumulate(Now.begin(), Now.end(), 0); }

// Creates the footballers of both teams from the rows of the line-up table.
void TestFootballerManager::Initialize(const std::vector<TestFootballersData>& rows,
                                       bool useAbilitiesOfRows) {
    FootballerControllers.clear();
    // The first FOOTBALLER_NUM rows form the player's team and the next ones the opponents. A
    // shorter table simply creates fewer footballers.
    for (std::size_t i = 0; i < 2 * FOOTBALLER_NUM && i < rows.size(); ++i)
        AddFootballer().Initialize(rows[i], i < FOOTBALLER_NUM, useAbilitiesOfRows);
    SumUpPowers();
}

void TestFootballerManager::UserInitialize(const std::vector<TestFootballersData>& rows) {
    FootballerControllers.clear();
    auto teams = TeamManager::Instance();
    for (const bool isMine : {true, false}) {
        const auto members =
            isMine ? teams->GetMyTeamStartingMemberList() : teams->GetVsTeamStartingMemberList();
        // The opponents' rows begin at a fixed offset, even if the first team has fewer members.
        const std::size_t firstRow = isMine ? 0 : FOOTBALLER_NUM;

        for (std::size_t i = 0; i < FOOTBALLER_NUM; ++i) {
            // A place without a member or without a row is skipped, so a position in
            // FootballerControllers doesn't always equal the row number.
            const bool exists = i < members.size() && firstRow + i < rows.size();
            if (exists) AddFootballer().UserFootballerInitialize(rows[firstRow + i], isMine, *members[i]);
        }
    }
    SumUpPowers();
}

TestFootballerController& TestFootballerManager::AddFootballer() {
    // The vector stores pointers, so the returned reference stays valid when the vector grows. It
    // ends when the list is cleared.
    return *FootballerControllers.emplace_back(std::make_unique<TestFootballerController>());
}

void TestFootballerManager::SumUpPowers() {
    // The totals are stored, so later changes to a footballer's abilities don't affect
    // GetDominationRate until this runs again.
    MyFieldPlayerTotalPower = GetFieldPlayerTotalPower(true);
    VsFieldPlayerTotalPower = GetFieldPlayerTotalPower(false);
}

// Adds up the current abilities of a team without its goalkeeper. Two field players with 300 and
// 280 give 580.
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
    // The player's team counts as home. Totals of 6000 and 5000 give 1.2 for home and about 0.83
    // for away. The total in the denominator must not be zero.
    return isHome ? MyFieldPlayerTotalPower / VsFieldPlayerTotalPower
                  : VsFieldPlayerTotalPower / MyFieldPlayerTotalPower;
}

float FootballerAbilityDatabaseExtension::OffenseJudeRatio(float ratio, const FootballerAbilityMaster& data) {
    // For example, 60 + 50 + 70 = 180, and a ratio of 0.5 gives 90.
    const int abilities = data.Pas + data.Sho + data.Dri;
    TestMatchLog::Append("OffenseJude   (pas + sho + dri = ", abilities,
                         ") * (offense_judge_ratio =  ", ratio, ")");
    return static_cast<float>(abilities) * ratio;
}

float FootballerAbilityDatabaseExtension::DefenceJudeRatio(float ratio, const FootballerAbilityMaster& data) {
    // The defensive counterpart: 40 + 50 + 30 = 120, and a ratio of 1.5 gives 180.
    const int abilities = data.Cut + data.Tkl + data.Blk;
    TestMatchLog::Append("DefenceJude   (cut + tkl + blk) = ", abilities,
                         ") * (defence_judge_ratio =  ", ratio, ")");
    return static_cast<float>(abilities) * ratio;
}

}  // namespace game
