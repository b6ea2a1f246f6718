#pragma once
#include "game/match/tracks/FootballerPatternController.h"

namespace game {

class MatchSceneData;

// A role in a match scene: a sequence of actions, such as running and shooting, for one footballer. Who plays
// the role is decided when the scene starts.
class FootballerScenePlaybackController : public engine::Component {
public:
    bool IsGoalKeeper = false;
    bool IsOffenseTeam = false;
    int FootballerNo = 0;  // index of the model to use if no footballer is assigned to the role
    std::vector<FootballerPatternController> FootballerPatternControllers;

    // Index of the role's footballer in FootballerControllers, or -1 if nobody is assigned.
    int FootballerModelIndex = -1;
    int CurrentPatternIndex = 0;

    void Initialize(const MatchSceneData& sceneData);
    // Assigns the role to a side's current goalkeeper, and shows him in the goal of the role's side.
    void KeeperSetting(bool isOffenseTeam);
    bool RunPatterns();  // advances the footballer by one frame; returns true when the track has ended
    void ResetPatterns();
    void StopPlay() { ResetPatterns(); }
    void MirrorSetting();

private:
    void UseRecruitedFootballer(const MatchSceneData& sceneData);

    BOOST_DESCRIBE_CLASS(FootballerScenePlaybackController, (engine::Component),
                         (IsGoalKeeper, IsOffenseTeam, FootballerNo, FootballerPatternControllers), (), ())
};

}  // namespace game
