#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/match/session/MatchTurnData.h"
#include "game/match/tracks/BallScenePlaybackController.h"
#include "game/match/tracks/CameraScenePlaybackController.h"
#include "game/match/tracks/FootballerScenePlaybackController.h"

namespace game {

// A choreographed match scene: the tracks of the camera, the ball and up to 22 footballers. It is loaded once
// and can be played repeatedly. It is mirrored when the opponent attacks.
class MatchSceneData : public engine::Component {
public:
    // IDs of scenes with side effects. SendingOffScene removes a footballer from the match. PointViewScene
    // opens the panel with the new score.
    static constexpr int SendingOffScene = 118, PointViewScene = 214;

    // One of the scenes that make up a highlight.
    struct HighlightSceneData {
        std::string SceneName;  // name of the scene file
        int SceneID = 0;
        bool IsKeyScene = false;  // the scene shows the duel that decides the turn
        bool IsShootScene = false, IsGoalScene = false;
        // True if the scene shows the shooter's duel with a defender or the goalkeeper.
        bool IsParameterScene = false;
        bool IsCommentaryScene = false;  // the commentary mentions footballers in this scene
        bool IsChangeTeam = false;  // the defending side plays the roles of the attackers, and vice versa
        bool IsKeeperChangeEnabled = false;
        // IDs of the main attackers and defenders in the scene. Other footballers play the remaining roles.
        std::vector<int> OffenseFootballerIDs, DefenseFootballerIDs;
        int WorkOutPkKeeperFootballerID = 0;  // new goalkeeper if the old one was sent off, otherwise 0
        int GridID = 0;            // cell of the pitch where the scene takes place; 0: the scene's default
        bool IsTurnMirror = true;  // mirrors the scene when the player's club defends
        int InFootballerId = 0, OutFootballerId = 0;  // footballers in a substitution; 0: none
        int FromTacticsId = 0, ToTacticsId = 0;       // old and new tactics; 0: no change
        bool IsHome = true;                           // which side changes its tactics (false: away)

        // Returns true if the scene shows a substitution.
        bool IsChanged() const { return InFootballerId >= 1 && OutFootballerId > 0; }
    };

    // The footballer or item that the gacha animation reveals.
    struct GachaResult {
        int ID = 0;
        int ObjType = 0;  // 2: ID refers to a footballer; other values: to an item

        bool IsFootballer() const { return ObjType == 2; }
    };

    // A highlight: a sequence of scenes that usually shows one turn of the match.
    struct HighlightSetData {
        std::vector<HighlightSceneData> Datas;
        std::shared_ptr<MatchTurnData> ResponseData;  // null if the highlight doesn't belong to a turn
        GachaResult GachaResultDatas;

        std::vector<std::string> GetSceneList() const;  // returns the names of the scenes
    };

    std::vector<engine::Ptr<FootballerScenePlaybackController>> FootballerPlayback;
    engine::Ptr<BallScenePlaybackController> BallPlayback;
    engine::Ptr<CameraScenePlaybackController> CameraPlayback;
    int GridID = 33;  // cell of the pitch where the scene takes place, unless a highlight sets another one
    // Names of other scenes whose footballer, camera and ball movements are reused in this scene.
    std::vector<std::string> CombinedFootballerSceneDatas;
    std::string CombinedCameraSceneData, CombinedBallSceneData;
    bool FootballerDrawRangeEnabled = true;  // hides footballers outside the pitch
    bool UseSpecialSkillMirrorType = false;  // rotates the scene by 180 degrees instead of mirroring it
    float DarkSeconds = 0;  // seconds until the floodlights light up the pitch; 0: always lit
    // For each floodlight mast, the time in seconds when its lamp starts to glow. Masts without an entry
    // always glow.
    std::vector<float> MastTimes;

    // Always false. Reserved for scenes that only provide tracks for other scenes.
    bool IsCombinedScene = false;
    bool PrevMirror = false;  // the tracks are currently mirrored
    std::shared_ptr<HighlightSetData> HighlightData = std::make_shared<HighlightSetData>();
    int HighlightIndex = 0;    // index of this scene in HighlightData
    float SceneTotalTime = 0;  // duration of the scene in seconds

    void Initialize(const engine::Ptr<engine::Camera>& camera);
    void MirrorInitialize(bool mirror);  // sets whether all tracks of the scene are mirrored

    // Returns the settings of this scene in the current highlight. Null if the scene isn't part of the
    // highlight.
    const HighlightSceneData* HighlightEntry() const;
    bool IsCurrentKeyScene() const { return Has(&HighlightSceneData::IsKeyScene); }
    bool IsCurrentShootScene() const { return Has(&HighlightSceneData::IsShootScene); }
    bool IsCurrentGoalScene() const { return Has(&HighlightSceneData::IsGoalScene); }
    bool IsCurrentCommentaryScene() const { return Has(&HighlightSceneData::IsCommentaryScene); }
    bool IsCurrentParameterShootScene() const {
        return Has(&HighlightSceneData::IsParameterScene) && IsCurrentShootScene();
    }
    // Returns true if the scene shows a duel: the main one or the shooter's.
    bool IsCurrentParameterScene() const { return IsCurrentKeyScene() || IsCurrentParameterShootScene(); }

    void OnCreated() override;

private:
    bool Has(bool HighlightSceneData::*flag) const { return HighlightEntry() && HighlightEntry()->*flag; }

    BOOST_DESCRIBE_CLASS(MatchSceneData, (engine::Component),
                         (FootballerPlayback, BallPlayback, CameraPlayback, GridID,
                          CombinedFootballerSceneDatas, CombinedCameraSceneData, CombinedBallSceneData,
                          FootballerDrawRangeEnabled, UseSpecialSkillMirrorType, DarkSeconds, MastTimes),
                         (), ())
};

}  // namespace game
