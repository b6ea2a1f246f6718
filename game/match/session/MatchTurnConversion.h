#pragma once
#include <memory>
#include <vector>

#include "game/match/session/MatchTurnData.h"
#include "game/net/MatchCommonData.h"

namespace game {

// Makes the turns that are shown from the match as the server decided it.
class MatchTurnConversion {
public:
    using Match = MatchApiReceiveData::MatchCommonData;
    using Turns = std::vector<std::shared_ptr<MatchTurnData>>;

    static constexpr int GameProgressFirstHalf = 1, IsHomeFlag = 1, SpecialSkillOffenseType = 1;

    explicit MatchTurnConversion(const Match& match) : match(match) {}

    struct Halves {
        Turns first, second;
    };
    // In the order in which they happened. Within a turn a foul comes before the duel, then a special skill,
    // then a substitution or other tactics; the last attack of a cup match ends the second half.
    Halves CreateTurns() const;

    MatchTurnData ResponseDataConvert(const MatchApiReceiveData::UserGameScene& data) const;
    MatchTurnData ResponseAccidentSceneDataConvert(const UserGameAccidentPhase& data) const;
    MatchTurnData ResponseSpecialSceneDataConvert(const UserGameSpecialPhase& data) const;
    MatchTurnData ResponseActionTurnDataConvert(const UserGameActionTurn& data) const;
    MatchTurnData ResponseFinalizeSceneDataConvert(const UserGameFinalizePhase& data) const;

    // Levels and effects of the turn's skills, and which of them the commentary can name. Special skills are
    // named by who performs them.
    static void SetUpSkill(MatchTurnData& turn, bool isNormal);
    static void Sort(Turns& turns);

private:
    int MatchIDOfPerson(bool isHome, int personID) const;  // 0: nobody of that side

    const Match& match;
};

}  // namespace game
