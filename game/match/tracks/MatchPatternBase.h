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

// Scenes are written around the middle of a pitch whose long axis is z, with the player's side attacking
// towards +z. When it defends, a scene turns round: mirrored across the pitch, so that left and right swap,
// or, for special skills, by half a turn. Doing it again gives back what was written.
struct MatchMirror {
    static glm::vec3 Place(glm::vec3 place);
    static glm::vec3 Turn(glm::vec3 degrees);
    static bool IsSpecial();  // as the manager's current scene says
};

// A place on the way of a camera, a ball or a footballer.
struct MatchPathBase {
    std::string PathName;
    glm::vec3 Position{0};
    glm::vec3 Rotation{0};  // in degrees; matters only to mirroring

    void CommonMirrorSetting();
};
BOOST_DESCRIBE_STRUCT(MatchPathBase, (), (PathName, Position, Rotation))

// What the patterns of all tracks have in common: one timed movement along a way.
struct MatchPatternBase {
    enum class PatternType { None, Footballer, Ball, Camera };

    std::string PatternName;
    bool RelativeCoordinates = false;  // the way counts from a place that the kind chooses
    bool UseCurrentPosition = true;    // starts where the thing is, else at:
    glm::vec3 ThisStartingPosition{0};
    bool UseCurrentRotation = true;
    glm::vec3 ThisStartingRotation{0};  // in degrees
    float TimeInSeconds = 0;
    float DelayInSeconds = 0;
    float OutTimeInSeconds = 0;  // a hold after the movement
    std::string DebugText;
    bool DebugFlag = false;

    float ElapsedTime = 0;
    bool IsInitialize = false;
    std::vector<glm::vec3> MovementPath;  // in the world, the start first

    // They go on after the pattern has ended, and may outlive it.
    std::shared_ptr<MatchEffectPlaybackController> EffectController =
        std::make_shared<MatchEffectPlaybackController>();
    std::shared_ptr<MatchUIAnimationPlaybackController> UIAnimationController =
        std::make_shared<MatchUIAnimationPlaybackController>();
    std::shared_ptr<MatchSoundController> SoundController = std::make_shared<MatchSoundController>();

    float TotalTime() const { return TimeInSeconds + DelayInSeconds + OutTimeInSeconds; }

    static void TargetTypeMirrorSettng(DirectionTargetType& type);
    static void FootballerLookAtDirectionMirrorSetting(FootballerLookAtDirection& direction);
    static void FootballerMovementDirectionMirrorSetting(FootballerMovementDirection& direction);
};
BOOST_DESCRIBE_STRUCT(MatchPatternBase, (),
                      (PatternName, RelativeCoordinates, UseCurrentPosition, ThisStartingPosition,
                       UseCurrentRotation, ThisStartingRotation, TimeInSeconds, DelayInSeconds,
                       OutTimeInSeconds, DebugText, DebugFlag))

}  // namespace game
