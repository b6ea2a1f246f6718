#pragma once
#include "game/match/tracks/FootballerPatternController.h"

namespace game {

class MatchSceneData;

// The track of one role in a scene: a sequence of patterns. The role is assigned to a footballer when the
// scene starts.
class FootballerScenePlaybackController : public engine::Component {
public:
    bool IsGoalKeeper = false;
    bool IsOffenseTeam = false;
    int FootballerNo = 0;  // default model index, used if none has been assigned
    std::vector<FootballerPatternController> FootballerPatternControllers;

    int FootballerModelIndex = -1;
    int CurrentPatternIndex = 0;

    void Initialize(const MatchSceneData& sceneData);
    void KeeperSetting(bool isOffenseTeam);
    bool RunPatterns();  // advances by one frame; returns true when finished
    void ResetPatterns();
    void StopPlay() { ResetPatterns(); }
    void MirrorSetting();

private:
    void UseRecruitedFootballer(const MatchSceneData& sceneData);

    BOOST_DESCRIBE_CLASS(FootballerScenePlaybackController, (engine::Component),
                         (IsGoalKeeper, IsOffenseTeam, FootballerNo, FootballerPatternControllers), (), ())
};

}  // namespace game
