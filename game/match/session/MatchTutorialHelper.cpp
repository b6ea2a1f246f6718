#include "game/match/session/MatchTutorialHelper.h"

#include <algorithm>

#include "game/core/Debug.h"
#include "game/masterdata/match/MatchHighlightPickupDatabase.h"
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

}  // namespace

MatchTurnConversion::Halves MatchTutorialHelper::CreateTurnDataList(
    MatchApiReceiveData::MatchCommonData& matchData) {
    MatchTurnConversion::Halves halves;
    int numbers[HalfMax] = {};
    for (const auto& row : TutorialHighlightDatabase::GetAll()) {
        if (row.Half < 1 || row.Half > HalfMax) continue;
        // Skip rows that only show an explanation. They still count as turns, so the match clock advances.
        int turnNum = ++numbers[row.Half - 1];
        if (row.HighlightPickupId == 0 && row.ChangeInFootballer == 0 && row.SpecialSkill == 0) continue;
        (row.Half == 1 ? halves.first : halves.second)
            .push_back(std::make_shared<MatchTurnData>(CreateTutoriaData(turnNum, row)));
    }
    int home = 0, away = 0, homeSkills = 0, awaySkills = 0;
    for (int half = 0; half < HalfMax; ++half) {
        auto result = std::make_shared<MatchApiReceiveData::UserHalfGameResult>();
        result->game_progress = half + 1;
        result->home_team_control_power = result->away_team_control_power = ControlPower;
        result->home_team_score = home += HomeScores[half];
        result->away_team_score = away += AwayScores[half];
        result->home_team_skill_performed_count = homeSkills += HomeSkills[half];
        result->away_team_skill_performed_count = awaySkills += AwaySkills[half];
        matchData.half_game_results.push_back(result);
    }
    return halves;
}

MatchTurnData MatchTutorialHelper::CreateTutoriaData(int turnNum, const TutorialHighlightMaster& row) {
    const bool isHome = row.HomeType == homeSide;
    MatchTurnData turn(isHome);
    turn.TurnNum = turnNum;
    if (row.HighlightPickupId == 0 && row.ChangeInFootballer >= 1 && row.ChangeOutFootballer >= 1) {
        UserGameActionTurn change;
        change.in_footballer_id = row.ChangeInFootballer;
        change.out_footballer_id = row.ChangeOutFootballer;
        change.is_home = MatchTurnConversion::IsHomeFlag;
        turn.ActionTurnData = change;
        return turn;
    }
    auto offense = FootballerOf(row.OffenseFootballer, "offenseFootballer none ID = ");
    auto defense = FootballerOf(row.DeffenseFootballer, "defenseFootballer none ID = ");
    auto shooter = FootballerOf(row.ShootFootballer, "shooter none ID = ");
    auto keeper = FindFootballer([&](const auto& footballer) {
        return footballer.Posiiton == "GK" && (footballer.HomeType == homeSide) != isHome;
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
    for (const auto& footballer : TutorialFootballerDatabase::GetAll()) {
        const int id = footballer.FootballerId;
        bool attacks = (footballer.HomeType == homeSide) == isHome;
        if (id != (attacks ? offense : defense).FootballerId && id != keeper.FootballerId)
            (attacks ? turn.OffenseMobFootballerIDs : turn.DefenseMobFootballerIDs).push_back(id);
    }

    if (row.SpecialSkill >= 1) {
        GetSpecialSceneData(turn, row);
    } else {
        auto pickup = MatchHighlightPickupDatabase::Get(row.HighlightPickupId);
        turn.HighlightID = pickup.HighlightId;
        turn.ShootResult = static_cast<HighlightShootResultType>(pickup.ShootResult);
        turn.ActionResult = static_cast<HighlightActionResultType>(pickup.ActionResult);
        turn.ActionType = static_cast<HighlightActionType>(pickup.ActionType);
    }
    if (row.ShootSkill > 0)
        turn.ShooterActionType = turn.ShootResult == HighlightShootResultType::Block
                                     ? HighlightActionType::Sho_Blk
                                     : HighlightActionType::Sho_Gk;
    if (turn.ShootResult == HighlightShootResultType::Success)
        ++(isHome ? HomeScores : AwayScores)[row.Half - 1];
    (isHome ? HomeSkills : AwaySkills)[row.Half - 1] += (turn.OffenseSkillID > 0) + (turn.ShooterSkillID > 0);
    (isHome ? AwaySkills : HomeSkills)[row.Half - 1] += (turn.DefenseSkillID > 0) + (turn.BlockerSkillID > 0);
    MatchTurnConversion::SetUpSkill(turn, !turn.SpecialMaster);
    return turn;
}

// Sets the special skill of a turn. If several footballers perform the skill together, also adds the
// performer's partners to the footballers who appear in the scene.
void MatchTutorialHelper::GetSpecialSceneData(MatchTurnData& turn, const TutorialHighlightMaster& row) {
    auto skill = MasterSkillSpecialDatabase::Get(row.SpecialSkill);
    const bool isAttack = skill.Type == MatchTurnConversion::SpecialSkillOffenseType;
    turn.SpecialSkillID = row.SpecialSkill;
    turn.SpecialMaster = skill;
    turn.IsSpecialHomeTeamPerformed = turn.HomeTurn;
    (skill.PersonId2 < 1 ? turn.IsSpecialTurn : turn.IsCombinationTurn) = true;
    int& announcedSkillID = isAttack ? turn.OffenseSkillID : turn.DefenseSkillID;
    if (announcedSkillID == 0) announcedSkillID = row.SpecialSkill;
    if (isAttack) turn.ShootResult = HighlightShootResultType::Success;
    auto& mobFootballerIDs = isAttack ? turn.OffenseMobFootballerIDs : turn.DefenseMobFootballerIDs;
    if (turn.IsCombinationTurn)
        for (int person : {skill.PersonId2, skill.PersonId3, skill.PersonId4})
            if (person > 0) mobFootballerIDs.insert(mobFootballerIDs.begin(), person);
}

}  // namespace game
