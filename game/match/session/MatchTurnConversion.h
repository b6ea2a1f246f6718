#pragma once
#include <memory>
#include <vector>

#include "game/match/session/MatchTurnData.h"
#include "game/net/MatchCommonData.h"

namespace game {

// Converts the server's match records into turns for playback.
class MatchTurnConversion {
public:
    using Match = MatchApiReceiveData::MatchCommonData;
    using Turns = std::vector<std::shared_ptr<MatchTurnData>>;

    // Values of `game_progress` and `is_home` in the server's records, and of `Type` in the skill table.
    static constexpr int GameProgressFirstHalf = 1, IsHomeFlag = 1, SpecialSkillOffenseType = 1;

    explicit MatchTurnConversion(const Match& match) : match(match) {}

    struct Halves {
        Turns first, second;
    };
    // Returns the turns in chronological order. Within a turn, the order is: foul, duel, special skill,
    // substitution or change of tactics. The additional attack that decides a tied cup match comes last.
    Halves CreateTurns() const;

    // Each of these functions converts one kind of record: a duel, a foul or corner, a special skill, a
    // substitution or change of tactics, and the additional attack.
    MatchTurnData ResponseDataConvert(const MatchApiReceiveData::UserGameScene& data) const;
    MatchTurnData ResponseAccidentSceneDataConvert(const UserGameAccidentPhase& data) const;
    MatchTurnData ResponseSpecialSceneDataConvert(const UserGameSpecialPhase& data) const;
    MatchTurnData ResponseActionTurnDataConvert(const UserGameActionTurn& data) const;
    MatchTurnData ResponseFinalizeSceneDataConvert(const UserGameFinalizePhase& data) const;

    // Fills in the details of the skills used in `turn`: their levels and, for normal skills, also their
    // effects and names. `isNormal` is false for special skills.
    static void SetUpSkill(MatchTurnData& turn, bool isNormal);
    // Sets the highlight of a turn and its outcome, as defined in the master table.
    static void SetOutcome(MatchTurnData& turn, int highlightPickupID);
    // Adds the duel for the shot, which is only shown separately if the shooter uses a skill.
    static void SetShotDuel(MatchTurnData& turn);

private:
    // Returns the UserFootballer ID of the squad member with this person ID, or 0 if there is none. All cards
    // of a person share the same person ID.
    int UserFootballerIDOfPerson(bool isHome, int personID) const;
    void SetPerformers(MatchTurnData& turn, const MasterSkillSpecialMaster& skill,
                       int announcedSkillID) const;

    const Match& match;
};

}  // namespace game
