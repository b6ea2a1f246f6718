#pragma once
#include <boost/describe.hpp>
#include <memory>
#include <string>
#include <vector>

#include "game/match/playback/MatchEffectPlaybackController.h"
#include "game/match/playback/MatchSoundController.h"
#include "game/match/playback/MatchUIAnimationPlaybackController.h"
#include "game/match/tracks/TrackTypes.h"

namespace game {

// Mirrors the data of a match scene when the player's club defends. Scenes are authored around the centre of
// the pitch, with the player's club attacking towards +z. Scenes of special skills are rotated by 180 degrees
// instead.
struct MatchMirror {
    static glm::vec3 Position(glm::vec3 position);
    static glm::vec3 Rotation(glm::vec3 degrees);
    static bool IsSpecial();  // true if the current scene shows a special skill
};

// A waypoint of a camera, a ball or a footballer.
struct MatchPathBase {
    std::string PathName;
    glm::vec3 Position{0};
    glm::vec3 Rotation{0};  // in degrees; currently unused

    void CommonMirrorSetting();  // replaces the waypoint by its mirror image
};
BOOST_DESCRIBE_STRUCT(MatchPathBase, (), (PathName, Position, Rotation))

// Base of all patterns. A pattern is one step of a track: a timed movement along a path.
struct MatchPatternBase {
    enum class PatternType { None, Footballer, Ball, Camera };

    std::string PatternName;
    // If true, the waypoints are relative to the position of the footballer or ball at the start of the
    // movement or, for cameras, to the CameraScenePlaybackController. If false, they are relative to the
    // origin of the scene.
    bool RelativeCoordinates = false;
    bool UseCurrentPosition = true;  // starts at the object's current position, not at ThisStartingPosition
    glm::vec3 ThisStartingPosition{0};
    bool UseCurrentRotation = true;
    glm::vec3 ThisStartingRotation{0};  // in degrees
    float TimeInSeconds = 0;
    float DelayInSeconds = 0;
    float OutTimeInSeconds = 0;  // how long the pattern continues after the last waypoint
    std::string DebugText;
    bool DebugFlag = false;

    float ElapsedTime = 0;
    bool IsInitialize = false;            // the pattern has started
    std::vector<glm::vec3> MovementPath;  // start position and waypoints, in world space

    // Effects and sounds can continue after the pattern has ended, so MatchScenePlaybackManager shares
    // ownership of their controllers.
    std::shared_ptr<MatchEffectPlaybackController> EffectController =
        std::make_shared<MatchEffectPlaybackController>();
    std::shared_ptr<MatchUIAnimationPlaybackController> UIAnimationController =
        std::make_shared<MatchUIAnimationPlaybackController>();
    std::shared_ptr<MatchSoundController> SoundController = std::make_shared<MatchSoundController>();

    float TotalTime() const { return TimeInSeconds + DelayInSeconds + OutTimeInSeconds; }

    // Replace a target or a direction by its mirror image.
    static void TargetTypeMirrorSettng(DirectionTargetType& type);
    static void FootballerLookAtDirectionMirrorSetting(FootballerLookAtDirection& direction);
    static void FootballerMovementDirectionMirrorSetting(FootballerMovementDirection& direction);
};
BOOST_DESCRIBE_STRUCT(MatchPatternBase, (),
                      (PatternName, RelativeCoordinates, UseCurrentPosition, ThisStartingPosition,
                       UseCurrentRotation, ThisStartingRotation, TimeInSeconds, DelayInSeconds,
                       OutTimeInSeconds, DebugText, DebugFlag))

}  // namespace game
