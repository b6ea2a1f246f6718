#pragma once
#include <limits>
#include <optional>
#include <vector>

#include "game/masterdata/match/HighlightAction.h"
#include "game/masterdata/skill/MasterSkillSpecialDatabase.h"
#include "game/masterdata/skill/SkillNormalDatabase.h"
#include "game/match/session/MatchCommentaryData.h"
#include "game/net/MatchRecords.h"

namespace game {

// One turn of a match: the footballers involved, their skills and the outcome. Footballer IDs are match IDs
// (see MatchFootballerInfo), except in the tutorial match, which uses card IDs.
struct MatchTurnData {
    explicit MatchTurnData(bool isHomeTurn = true) : HomeTurn(isHomeTurn) {}

    // Turn number of the additional attack that decides a tied cup match. It is always the last turn.
    static constexpr int AdditionalAttackTurnNum = std::numeric_limits<int>::max();

    int TurnNum = 0;      // number of the turn within its half
    int HighlightID = 0;  // ID in the highlight table; 0: none
    bool HomeTurn;        // true if the home side attacks
    HighlightShootResultType ShootResult = HighlightShootResultType::None;
    HighlightActionResultType ActionResult = HighlightActionResultType::None;
    HighlightActionType ActionType = HighlightActionType::None;
    // Type of the second duel, between the shooter and his opponent. None if there is no such duel.
    HighlightActionType ShooterActionType = HighlightActionType::None;

    int OffenseFootballerID = 0;  // the attacker in the duel
    // The main attacker of each scene, and the attackers who are only seen in the background.
    std::vector<int> OffenseMainFootballerIDs, OffenseMobFootballerIDs;
    // The attacker's ability value, without and with the effects of skills.
    int OffenseBaseParameter = 0, OffenseBuffParameter = 0;
    int OffenseSkillID = 0, OffenseSkillLevel = 0;
    std::optional<SkillNormalMaster> OffenseSkillNormalMaster;

    int DefenseFootballerID = 0;
    std::vector<int> DefenseMainFootballerIDs, DefenseMobFootballerIDs;
    int DefenseBaseParameter = 0, DefenseBuffParameter = 0;
    int DefenseSkillID = 0, DefenseSkillLevel = 0;
    std::optional<SkillNormalMaster> DefenseSkillNormalMaster;

    int ShooterFootballerID = 0;
    int ShooterBaseParameter = 0, ShooterBuffParameter = 0;
    int ShooterSkillID = 0, ShooterSkillLevel = 0;
    std::optional<SkillNormalMaster> ShooterSkillNormalMaster;

    int BlockerFootballerID = 0;  // the defender or goalkeeper who tries to stop the shot
    int BlockerBaseParameter = 0, BlockerBuffParameter = 0;
    int BlockerSkillID = 0, BlockerSkillLevel = 0;
    std::optional<SkillNormalMaster> BlockerSkillNormalMaster;

    // Whether a special skill is used in this turn: by one footballer (IsSpecialTurn) or by several together
    // (IsCombinationTurn).
    bool IsSpecialTurn = false, IsCombinationTurn = false;
    bool IsSpecialorCombinationTurn() const { return IsSpecialTurn || IsCombinationTurn; }
    bool IsSpecialHomeTeamPerformed = false;
    int SpecialSkillID = 0;
    std::optional<MasterSkillSpecialMaster> SpecialMaster;
    std::optional<UserGameSpecialPhase> SpecialData;

    bool IsAccidentTurn = false;  // true for a foul (with its free kick or penalty) or a corner
    int AccidentFootballerID = 0;
    std::optional<UserGameAccidentPhase> AccidentData;
    // True for the additional attack that decides a tied cup match.
    bool IsFinalizeTurn = false;
    std::optional<UserGameActionTurn> ActionTurnData;  // set only for a substitution or a change of tactics

    MatchCommentaryData CommentaryTurnData;
    int Priority = 0;  // used only by developer tools
};

}  // namespace game
