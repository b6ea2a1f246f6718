#pragma once
#include "game/masterdata/tutorial/TutorialHighlightDatabase.h"
#include "game/match/session/MatchTurnConversion.h"

namespace game {

// Creates the tutorial match for new players. Its events are scripted in master tables instead of simulated
// by the server.
class MatchTutorialHelper {
public:
    static constexpr int HalfMax = 2;
    static constexpr float ControlPower = 0.5f;  // possession of each side

    // Creates the turns of both halves of the tutorial match. Adds the score at the end of each half to
    // `matchData`.
    MatchTurnConversion::Halves CreateTurnDataList(MatchApiReceiveData::MatchCommonData& matchData);

private:
    MatchTurnData CreateTutoriaData(int turnNum, const TutorialHighlightMaster& row);
    static void GetSpecialSceneData(MatchTurnData& turn, const TutorialHighlightMaster& row);
    void CountGoalAndSkills(const MatchTurnData& turn, int half);
    void AddHalfTimeResults(MatchApiReceiveData::MatchCommonData& matchData) const;

    // Number of goals and skills in each half
    int HomeScores[HalfMax] = {}, AwayScores[HalfMax] = {}, HomeSkills[HalfMax] = {},
        AwaySkills[HalfMax] = {};
};

}  // namespace game
