#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/match/session/MatchTurnData.h"
#include "game/match/tracks/BallScenePlaybackController.h"
#include "game/match/tracks/CameraScenePlaybackController.h"
#include "game/match/tracks/FootballerScenePlaybackController.h"

namespace game {

// A choreographed scene: the tracks of the camera, the ball and up to 22 footballers. It is loaded once and
// can be played repeatedly. It is mirrored when the opponent attacks.
class MatchSceneData : public engine::Component {
public:
    // IDs of scenes with side effects: a footballer leaves the match; the new score is announced.
    static constexpr int SendingOffScene = 118, PointViewScene = 214;

    // Settings for a scene within a highlight.
    struct HighlightSceneData {
        std::string SceneName;  // file name
        int SceneID = 0;
        bool IsKeyScene = false;  // shows the turn's duel
        bool IsShootScene = false, IsGoalScene = false;
        bool IsParameterScene = false;   // shows the duel at the shot
        bool IsCommentaryScene = false;  // uses the turn's commentary
        bool IsChangeTeam = false;       // attackers and defenders are swapped
        bool IsKeeperChangeEnabled = false;
        std::vector<int> OffenseFootballerIDs, DefenseFootballerIDs;  // assigned to the first roles
        int WorkOutPkKeeperFootballerID = 0;                          // replaces a keeper who was sent off
        int GridID = 0;            // pitch cell where it takes place; 0: the scene's default
        bool IsTurnMirror = true;  // mirrored when the player's club defends
        int InFootballerId = 0, OutFootballerId = 0;
        int FromTacticsId = 0, ToTacticsId = 0;
        bool IsHome = true;  // the home side changes its tactics

        bool IsChanged() const { return InFootballerId >= 1 && OutFootballerId > 0; }
    };

    // The recruited footballer (ObjType 2) or item.
    struct GachaResult {
        int ID = 0;
        int ObjType = 0;
    };

    // A highlight: the scenes that show one turn, in order.
    struct HighlightSetData {
        std::vector<HighlightSceneData> Datas;
        std::shared_ptr<MatchTurnData> ResponseData;  // null if the highlight doesn't belong to a turn
        GachaResult GachaResultDatas;

        std::vector<std::string> GetSceneList() const;
    };

    std::vector<engine::Ptr<FootballerScenePlaybackController>> FootballerPlayback;
    engine::Ptr<BallScenePlaybackController> BallPlayback;
    engine::Ptr<CameraScenePlaybackController> CameraPlayback;
    int GridID = 33;
    // Names of other scenes whose tracks are reused here.
    std::vector<std::string> CombinedFootballerSceneDatas;
    std::string CombinedCameraSceneData, CombinedBallSceneData;
    bool FootballerDrawRangeEnabled = true;  // hides footballers outside the pitch
    bool UseSpecialSkillMirrorType = false;  // rotated by 180 degrees instead of mirrored
    float DarkSeconds = 0;                   // time until the floodlights go on; 0: always on
    std::vector<float> MastTimes;            // time at which each lamp goes on; others are always on

    bool IsCombinedScene = false;  // loaded only because another scene uses its tracks
    bool PrevMirror = false;
    std::shared_ptr<HighlightSetData> HighlightData = std::make_shared<HighlightSetData>();
    int HighlightIndex = 0;
    float SceneTotalTime = 0;

    void Initialize(const engine::Ptr<engine::Camera>& camera);
    void MirrorInitialize(bool mirror);

    const HighlightSceneData* Current() const;  // settings in the current highlight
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
