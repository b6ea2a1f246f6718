#pragma once
#include <optional>
#include <vector>

#include "game/masterdata/match/HighlightAction.h"
#include "game/masterdata/skill/MasterSkillSpecialDatabase.h"
#include "game/masterdata/skill/SkillNormalDatabase.h"
#include "game/match/session/MatchCommentaryData.h"
#include "game/net/MatchRecords.h"

namespace game {

// One turn of a match, as it is shown: who did what to whom, and with which skill. Footballers are named by
// their ids in the line-ups. Made from the server's match, by the tutorial, or by the developers' own match.
struct MatchTurnData {
    explicit MatchTurnData(bool turn = true) : HomeTurn(turn) {}

    int TurnNum = 0;      // its place within the half
    int HighlightID = 0;  // the row of what is shown; 0: none
    bool HomeTurn;        // the home side has the ball
    HighlightShootResultType ShootResult = HighlightShootResultType::None;
    HighlightActionResultType ActionResult = HighlightActionResultType::None;
    HighlightActionType ActionType = HighlightActionType::None;
    HighlightActionType ShooterActionType = HighlightActionType::None;  // of a second duel, at the shot

    // Attackers: who decides, one for each scene, and others around.
    int OffenseFootballerID = 0;
    std::vector<int> OffenseMainFootballerIDs, OffenseMobFootballerIDs;
    int OffenseBaseParameter = 0, OffenseBuffParameter = 0;  // without and with skills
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

    int BlockerFootballerID = 0;  // or the keeper
    int BlockerBaseParameter = 0, BlockerBuffParameter = 0;
    int BlockerSkillID = 0, BlockerSkillLevel = 0;
    std::optional<SkillNormalMaster> BlockerSkillNormalMaster;

    // A special skill, of one or of several together.
    bool IsSpecialTurn = false, IsCombinationTurn = false;
    bool IsSpecialorCombinationTurn() const { return IsSpecialTurn || IsCombinationTurn; }
    bool IsSpecialHomeTeamPerformed = false;
    int SpecialSkillID = 0;
    std::optional<MasterSkillSpecialMaster> SpecialMaster;
    std::optional<UserGameSpecialPhase> SpecialData;

    bool IsAccidentTurn = false;  // a foul and what follows
    int AccidentFootballerID = 0;
    std::optional<UserGameAccidentPhase> AccidentData;
    bool IsFinalizeTurn = false;                       // the last attack
    std::optional<UserGameActionTurn> ActionTurnData;  // a substitution or a change of tactics

    MatchCommentaryData CommentaryTurnData;
    int Priority = 0;  // used by the developers' match only
};

}  // namespace game
