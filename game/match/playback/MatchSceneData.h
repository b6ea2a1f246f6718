#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/match/session/MatchTurnData.h"
#include "game/match/tracks/BallScenePlaybackController.h"
#include "game/match/tracks/CameraScenePlaybackController.h"
#include "game/match/tracks/FootballerScenePlaybackController.h"

namespace game {

// One scene of the match as it was staged: what the camera, the ball and up to 22 footballers do. It is
// loaded once and played again and again, turned round when the other side attacks.
class MatchSceneData : public engine::Component {
public:
    // Rows of the scene table after which more happens than the scene shows.
    static constexpr int SendingOffScene = 118, PointViewScene = 214;

    // How one scene is used in a highlight.
    struct HighlightSceneData {
        std::string SceneName;  // its file
        int SceneID = 0;
        bool IsKeyScene = false;  // shows the turn's duel
        bool IsShootScene = false, IsGoalScene = false;
        bool IsParameterScene = false;   // shows the duel at the shot
        bool IsCommentaryScene = false;  // carries the turn's commentary
        bool IsChangeTeam = false;       // the sides change places
        bool IsKeeperChangeEnabled = false;
        std::vector<int> OffenseFootballerIDs, DefenseFootballerIDs;  // who plays the first places
        int WorkOutPkKeeperFootballerID = 0;  // stands in for a keeper who was sent off
        int GridID = 0;                       // the cell where it plays; 0: its own
        bool IsTurnMirror = true;             // turned round when the player's side defends
        int InFootballerId = 0, OutFootballerId = 0;
        int FromTacticsId = 0, ToTacticsId = 0;
        bool IsHome = true;  // whose tactics change

        bool IsChanged() const { return InFootballerId >= 1 && OutFootballerId > 0; }
    };

    // Who or what is being recruited: 2 is a footballer.
    struct GachaResult {
        int ID = 0;
        int ObjType = 0;
    };

    // The scenes that show one turn, in their order.
    struct HighlightSetData {
        std::vector<HighlightSceneData> Datas;
        std::shared_ptr<MatchTurnData> ResponseData;  // none for what frames the match
        GachaResult GachaResultDatas;

        std::vector<std::string> GetSceneList() const;
    };

    std::vector<engine::Ptr<FootballerScenePlaybackController>> FootballerPlayback;
    engine::Ptr<BallScenePlaybackController> BallPlayback;
    engine::Ptr<CameraScenePlaybackController> CameraPlayback;
    int GridID = 33;
    // Other scenes whose tracks this one borrows.
    std::vector<std::string> CombinedFootballerSceneDatas;
    std::string CombinedCameraSceneData, CombinedBallSceneData;
    bool FootballerDrawRangeEnabled = true;  // who leaves the pitch disappears
    bool UseSpecialSkillMirrorType = false;  // turned by half a turn instead of mirrored
    float DarkSeconds = 0;                   // the floodlights go on then
    std::vector<float> MastTimes;            // and their lamps, if not from the start

    bool IsCombinedScene = false;  // only lends its tracks
    bool PrevMirror = false;
    std::shared_ptr<HighlightSetData> HighlightData = std::make_shared<HighlightSetData>();
    int HighlightIndex = 0;
    float SceneTotalTime = 0;

    void Initialize(const engine::Ptr<engine::Camera>& camera);
    void MirrorInitialize(bool mirror);

    const HighlightSceneData* Current() const;  // its use in the highlight that plays
    bool IsCurrentKeyScene() const { return Is(&HighlightSceneData::IsKeyScene); }
    bool IsCurrentShootScene() const { return Is(&HighlightSceneData::IsShootScene); }
    bool IsCurrentGoalScene() const { return Is(&HighlightSceneData::IsGoalScene); }
    bool IsCurrentCommentaryScene() const { return Is(&HighlightSceneData::IsCommentaryScene); }
    bool IsCurrentParameterShootScene() const {
        return Is(&HighlightSceneData::IsParameterScene) && IsCurrentShootScene();
    }
    bool IsCurrentParameterScene() const { return IsCurrentKeyScene() || IsCurrentParameterShootScene(); }

    void OnCreated() override;

private:
    bool Is(bool HighlightSceneData::*flag) const { return Current() && Current()->*flag; }

    BOOST_DESCRIBE_CLASS(MatchSceneData, (engine::Component),
                         (FootballerPlayback, BallPlayback, CameraPlayback, GridID,
                          CombinedFootballerSceneDatas, CombinedCameraSceneData, CombinedBallSceneData,
                          FootballerDrawRangeEnabled, UseSpecialSkillMirrorType, DarkSeconds, MastTimes),
                         (), ())
};

}  // namespace game
