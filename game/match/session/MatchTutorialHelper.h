#pragma once
#include "game/masterdata/tutorial/TutorialHighlightDatabase.h"
#include "game/match/session/MatchTurnConversion.h"

namespace game {

// The match that a new player is shown before anything else. No server plays it: its course stands in tables.
class MatchTutorialHelper {
public:
    static constexpr int HalfMax = 2;
    static constexpr float ControlPower = 0.5f;

    // Its turns; the match gets their scores.
    MatchTurnConversion::Halves CreateTurnDataList(MatchApiReceiveData::MatchCommonData& matchData);

private:
    MatchTurnData CreateTutoriaData(int turnNum, const TutorialHighlightMaster& row);
    static void GetSpecialSceneData(MatchTurnData& turn, const TutorialHighlightMaster& row);

    int HomeScores[HalfMax] = {}, AwayScores[HalfMax] = {}, HomeSkills[HalfMax] = {},
        AwaySkills[HalfMax] = {};
};

}  // namespace game
