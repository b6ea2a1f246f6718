#include "game/match/session/MatchTutorialHelper.h"

#include <algorithm>

#include "game/core/Debug.h"
#include "game/masterdata/tutorial/TutorialFootballerDatabase.h"

namespace game {
namespace {

constexpr int homeSide = 1;
constexpr std::size_t buildUpSceneCount = 5;

// Returns the first footballer in the tutorial table who meets the condition. If there is none, returns an
// empty row.
template <class Condition>
TutorialFootballerMaster FindFootballer(Condition condition) {
    for (const auto& row : TutorialFootballerDatabase::GetAll())
        if (condition(row)) return row;
    return {};
}

TutorialFootballerMaster FootballerOf(int id, const char* errorText) {
    if (id == 0) return {};
    auto row = FindFootballer([&](const auto& row) { return row.FootballerId == id; });
    if (row.FootballerId == 0) Debug::LogError(errorText, id);
    return row;
}

UserGameActionTurn SubstitutionOf(const TutorialHighlightMaster& row) {
    UserGameActionTurn substitution;
    substitution.in_footballer_id = row.ChangeInFootballer;
    substitution.out_footballer_id = row.ChangeOutFootballer;
    substitution.is_home = MatchTurnConversion::IsHomeFlag;
    return substitution;
}

bool IsAttacking(const TutorialFootballerMaster& footballer, const MatchTurnData& turn) {
    const bool isHome = footballer.HomeType == homeSide;
    return isHome == turn.HomeTurn;
}

// Sets the footballers in the duels of a turn, with their abilities and skills.
void SetDuelists(MatchTurnData& turn, const TutorialHighlightMaster& row) {
    const auto offense = FootballerOf(row.OffenseFootballer, "offenseFootballer none ID = ");
    const auto defense = FootballerOf(row.DeffenseFootballer, "defenseFootballer none ID = ");
    const auto shooter = FootballerOf(row.ShootFootballer, "shooter none ID = ");
    const auto keeper = FindFootballer([&turn](const TutorialFootballerMaster& footballer) {
        return footballer.Posiiton == "GK" && !IsAttacking(footballer, turn);
    });
    if (keeper.FootballerId == 0) Debug::LogError("keeper none GKのポジション名設定がありません");

    turn.OffenseFootballerID = offense.FootballerId;
    turn.OffenseBaseParameter = offense.BaseOffenseParameter;
    turn.OffenseBuffParameter = offense.BuffOffenseParameter;
    turn.OffenseSkillID = row.OffenseSkill;
    // In the tutorial match, a single attacker has the ball in all scenes before the shot.
    if (offense.FootballerId != 0)
        turn.OffenseMainFootballerIDs.assign(buildUpSceneCount, offense.FootballerId);
    turn.DefenseFootballerID = defense.FootballerId;
    turn.DefenseBaseParameter = defense.BaseDefenseParameter;
    turn.DefenseBuffParameter = defense.BuffDefenseParameter;
    turn.DefenseSkillID = row.DefenseSkill;
    turn.ShooterFootballerID = shooter.FootballerId;
    turn.ShooterBaseParameter = shooter.BaseShoot;
    turn.ShooterBuffParameter = shooter.BuffShoot;
    turn.ShooterSkillID = row.ShootSkill;
    turn.BlockerFootballerID = keeper.FootballerId;
    turn.BlockerBaseParameter = keeper.BaseKeeper;
    turn.BlockerBuffParameter = keeper.BuffKeeper;
    turn.BlockerSkillID = row.KeeperSkill;
}

// Adds everybody except the footballers in the main duel and the defending goalkeeper to the background of
// the scenes.
void AddBackgroundFootballers(MatchTurnData& turn) {
    for (const auto& footballer : TutorialFootballerDatabase::GetAll()) {
        const int id = footballer.FootballerId;
        const bool isAttacking = IsAttacking(footballer, turn);
        const int duelistID = isAttacking ? turn.OffenseFootballerID : turn.DefenseFootballerID;
        if (id == duelistID || id == turn.BlockerFootballerID) continue;
        auto& background = isAttacking ? turn.OffenseMobFootballerIDs : turn.DefenseMobFootballerIDs;
        background.push_back(id);
    }
}

}  // namespace

MatchTurnConversion::Halves MatchTutorialHelper::CreateTurnDataList(
    MatchApiReceiveData::MatchCommonData& matchData) {
    MatchTurnConversion::Halves halves;
    int turnNumbers[HalfMax] = {};  // number of turns so far in each half
    for (const auto& row : TutorialHighlightDatabase::GetAll()) {
        if (row.Half < 1 || row.Half > HalfMax) continue;
        // Skip rows that only show an explanation. They still count as turns, so the match clock advances.
        int& turnNum = turnNumbers[row.Half - 1];
        ++turnNum;
        if (row.HighlightPickupId == 0 && row.ChangeInFootballer == 0 && row.SpecialSkill == 0) continue;
        auto& turns = row.Half == 1 ? halves.first : halves.second;
        turns.push_back(std::make_shared<MatchTurnData>(CreateTutoriaData(turnNum, row)));
    }
    AddHalfTimeResults(matchData);
    return halves;
}

// Adds the score and the statistics at the end of each half. Both count from the start of the match.
void MatchTutorialHelper::AddHalfTimeResults(MatchApiReceiveData::MatchCommonData& matchData) const {
    int homeScore = 0, awayScore = 0, homeSkills = 0, awaySkills = 0;
    for (int half = 0; half < HalfMax; ++half) {
        homeScore += HomeScores[half];
        awayScore += AwayScores[half];
        homeSkills += HomeSkills[half];
        awaySkills += AwaySkills[half];

        auto result = std::make_shared<MatchApiReceiveData::UserHalfGameResult>();
        result->game_progress = half + 1;
        result->home_team_control_power = ControlPower;
        result->away_team_control_power = ControlPower;
        result->home_team_score = homeScore;
        result->away_team_score = awayScore;
        result->home_team_skill_performed_count = homeSkills;
        result->away_team_skill_performed_count = awaySkills;
        matchData.half_game_results.push_back(result);
    }
}

// Creates the turn that a row of the tutorial table describes.
MatchTurnData MatchTutorialHelper::CreateTutoriaData(int turnNum, const TutorialHighlightMaster& row) {
    MatchTurnData turn(row.HomeType == homeSide);
    turn.TurnNum = turnNum;
    const bool isSubstitution =
        row.HighlightPickupId == 0 && row.ChangeInFootballer >= 1 && row.ChangeOutFootballer >= 1;
    if (isSubstitution) {
        turn.ActionTurnData = SubstitutionOf(row);
        return turn;
    }

    SetDuelists(turn, row);
    AddBackgroundFootballers(turn);
    if (row.SpecialSkill >= 1)
        GetSpecialSceneData(turn, row);
    else
        MatchTurnConversion::SetOutcome(turn, row.HighlightPickupId);
    MatchTurnConversion::SetShotDuel(turn);
    CountGoalAndSkills(turn, row.Half - 1);
    const bool isNormalSkill = !turn.SpecialMaster;
    MatchTurnConversion::SetUpSkill(turn, isNormalSkill);
    return turn;
}

void MatchTutorialHelper::CountGoalAndSkills(const MatchTurnData& turn, int half) {
    int& attackingScore = turn.HomeTurn ? HomeScores[half] : AwayScores[half];
    int& attackingSkills = turn.HomeTurn ? HomeSkills[half] : AwaySkills[half];
    int& defendingSkills = turn.HomeTurn ? AwaySkills[half] : HomeSkills[half];
    if (turn.ShootResult == HighlightShootResultType::Success) ++attackingScore;
    if (turn.OffenseSkillID > 0) ++attackingSkills;
    if (turn.ShooterSkillID > 0) ++attackingSkills;
    if (turn.DefenseSkillID > 0) ++defendingSkills;
    if (turn.BlockerSkillID > 0) ++defendingSkills;
}

// Sets the special skill of a turn. If several footballers perform the skill together, also adds the
// performer's partners to the footballers who appear in the scene.
void MatchTutorialHelper::GetSpecialSceneData(MatchTurnData& turn, const TutorialHighlightMaster& row) {
    auto skill = MasterSkillSpecialDatabase::Get(row.SpecialSkill);
    const bool isAttack = skill.Type == MatchTurnConversion::SpecialSkillOffenseType;
    turn.SpecialSkillID = row.SpecialSkill;
    turn.SpecialMaster = skill;
    turn.IsSpecialHomeTeamPerformed = turn.HomeTurn;
    turn.IsCombinationTurn = skill.PersonId2 >= 1;
    turn.IsSpecialTurn = !turn.IsCombinationTurn;
    if (isAttack) {
        turn.OffenseSkillID = row.SpecialSkill;
        turn.ShootResult = HighlightShootResultType::Success;
    } else {
        turn.DefenseSkillID = row.SpecialSkill;
    }

    if (!turn.IsCombinationTurn) return;
    auto& mobFootballerIDs = isAttack ? turn.OffenseMobFootballerIDs : turn.DefenseMobFootballerIDs;
    for (int personID : {skill.PersonId2, skill.PersonId3, skill.PersonId4})
        if (personID > 0) mobFootballerIDs.insert(mobFootballerIDs.begin(), personID);
}

}  // namespace game
