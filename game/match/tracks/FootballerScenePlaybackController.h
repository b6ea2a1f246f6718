#pragma once
#include "game/match/tracks/FootballerPatternController.h"

namespace game {

class MatchSceneData;

// The track of one footballer in a scene: what he does, one thing after another. Who plays him is chosen when
// the scene starts.
class FootballerScenePlaybackController : public engine::Component {
public:
    bool IsGoalKeeper = false;
    bool IsOffenseTeam = false;
    int FootballerNo = 0;  // plays it when nobody was chosen
    std::vector<FootballerPatternController> FootballerPatternControllers;

    int FootballerModelIndex = -1;
    int CurrentPatternIndex = 0;

    void Initialize(const MatchSceneData& sceneData);
    void KeeperSetting(bool isOffenseTeam);
    bool RunPatterns();  // one frame; true when there is nothing left
    void ResetPatterns();
    void StopPlay() { ResetPatterns(); }
    void MirrorSetting();

private:
    void TakeRecruit(const MatchSceneData& sceneData);

    BOOST_DESCRIBE_CLASS(FootballerScenePlaybackController, (engine::Component),
                         (IsGoalKeeper, IsOffenseTeam, FootballerNo, FootballerPatternControllers), (), ())
};

}  // namespace game
