#pragma once
#include <glm/gtc/quaternion.hpp>
#include <optional>

#include "game/match/tracks/MatchFootballerController.h"
#include "game/match/tracks/MatchPatternBase.h"

namespace engine {
class Animator;
}

namespace game {

class FootballerScenePlaybackController;
class MatchBallController;

// A waypoint of a footballer, with the values of his animation parameters at this point.
struct FootballerPathController : MatchPathBase {
    float Speed = 0;
    float Mirror = 0;
};
BOOST_DESCRIBE_STRUCT(FootballerPathController, (MatchPathBase), (Speed, Mirror))

// One action of a footballer: his animation, his path, where he looks, and how he handles the ball.
struct FootballerPatternController : MatchPatternBase {
    static constexpr float HeadLookAtCoefficient = 4;  // exaggerates the height of the point he looks at
    // Number of frames skipped at the start of the animation for each unit of StartSkipSpeed above 1.
    static constexpr int MotionInitializeSkipWait = 3;
    static constexpr float RotationUpdateSpeed = 10;
    // A footballer has run past his destination if the direction to it changes by at least this angle (in
    // degrees) while he is within this distance of it.
    static constexpr float OverTunedAngle = 170, OverTrnedDistance = 0.8f;

    // An impulse that a footballer applies to the ball. It is repeated at the interval `Time`.
    struct BouncebackSetting {
        float StartTime = 0, Time = 0;
        FootballerLookAtDirection Direction = FootballerLookAtDirection::Front;
        glm::vec3 Offset{0};
        float Strength = 1;
        bool SystemUseFlag = false;  // the impulse has been applied
        float SystemFixTime = 0;     // correction added to StartTime
    };

    FootballerEngineType EngineType = FootballerEngineType::Tween;
    bool IsMotionReset = false;  // if true, the motion starts without a cross-fade from the previous one
    FootballerActionCategory ActionCategory = FootballerActionCategory::Idle;
    int ThisAnimationState = 1;
    FootballerMovementDirection MovementDirection = FootballerMovementDirection::None;
    float MoveDelayInSeconds = 0;
    bool IsMotionFinishWait = true;
    bool IsMotionTime = false;  // stops the animation after MotionTime
    float MotionTime = 0;
    float StartSkipSpeed = 0;  // if above 1, the beginning of the animation is skipped
    bool IsRotationUpdate = true;
    bool IsArmModel = false;  // shows the referee's arm with a card instead of the footballer
    MatchCardType CardType = MatchCardType::None;
    // Number of frames after which the footballer stops turning towards his waypoints, minus 1. 0: no limit.
    int RotationUpdateMax = 0;
    bool IsBallEffect = false, IsBallEffectWaitSetting = false;
    float BallEffectWaitTime = 0;
    bool IsHoldingBall = false;  // the footballer has the ball from the start of this action
    bool UseBallRotation = true;
    bool HasBallInPattern = false;   // the footballer receives the ball during this action
    bool HasBallOutPattern = false;  // the footballer releases the ball during this action
    // If true, the ball follows a joint of the footballer's skeleton while he has it. If false, the ball has
    // its own animation.
    bool IsLocaterLinkTypeFootballer = true;
    // The ball's movement after the footballer releases it: a 1-based index into BallPatternControllers, or 0
    // for none.
    int BallOutPatternID = 0;
    bool UseBounceback = false;
    std::vector<BouncebackSetting> BouncebackSettings;
    bool UseParameterSetting = false;
    float StartingSpeed = 0, StartingMirror = 0;
    bool UseLookAt = false;
    FootballerLookAtType LookAtType = FootballerLookAtType::Direction;
    FootballerLookAtDirection LookAtDirection = FootballerLookAtDirection::Front;
    DirectionTargetType SelectDirectionType = DirectionTargetType::DefaultObject;
    BodyTargetType SelectBody = BodyTargetType::Body;
    glm::vec3 LookAtTargetPosition{0};
    std::vector<MatchPatternEffectData> EffectDatas;
    std::vector<FootballerPathController> BasePathControllers;

    // Plays the next frame of the footballer's action. Returns true when the action has finished.
    bool RunPattern(FootballerScenePlaybackController& track);
    void ResetPattern();
    void MirrorSetting();
    static glm::vec3 DirectionOf(FootballerLookAtDirection direction, const engine::Transform& body);

private:
    using Actor = MatchFootballerController;

    void Initialize(FootballerScenePlaybackController& track);
    void ResetRunState();
    void MakePath(const Actor& actor);
    void PrepareBall(Actor& actor);
    void AttachBall(MatchBallController& ball, Actor& actor) const;
    void StartEffects(FootballerScenePlaybackController& track);
    void UpdateMotion(Actor& actor);
    void ShowArm(Actor& actor) const;
    void StartMotion(Actor& actor, engine::Animator& figureAnimator);
    void StartPath(Actor& actor);
    void HideOutside(Actor& actor) const;
    void LookAt(Actor& actor) const;
    void Bounceback(Actor& actor);
    static void ApplyImpulse(const BouncebackSetting& impulse, const Actor& actor);
    bool IsOnPath() const;
    void FollowPath(Actor& actor);
    void InterpolateParameters(Actor& actor) const;
    void StopOvershooting(Actor& actor, glm::vec3 destination);
    bool HasEnded(const Actor& actor, bool wasOnPath) const;
    void EndProcessing();

    engine::Ptr<Actor> RunFootballerController;         // the footballer who performs the action
    bool IsInitializeAnimation = false;                 // the animation has started
    std::size_t CurrentWaypointNode = 1;                // index of the next waypoint in MovementPath
    float InitialSpeed = 0, InitialMirror = 0;          // animation parameters at the previous waypoint
    std::optional<glm::quat> PrevDestinationDirection;  // towards the destination, in the previous frame
    std::size_t BouncebackIndex = 0;                    // the current impulse in BouncebackSettings
    float BouncebackTime = 0, LoopTime = 0;  // seconds since the start, and delay of the next repetition
    bool IsMoveDelay = false;                // the movement hasn't started, because of MoveDelayInSeconds
    int RotationUpdateCount = 0;
};
BOOST_DESCRIBE_STRUCT(FootballerPatternController::BouncebackSetting, (),
                      (StartTime, Time, Direction, Offset, Strength, SystemFixTime))
BOOST_DESCRIBE_STRUCT(FootballerPatternController, (MatchPatternBase),
                      (EngineType, IsMotionReset, ActionCategory, ThisAnimationState, MovementDirection,
                       MoveDelayInSeconds, IsMotionFinishWait, IsMotionTime, MotionTime, StartSkipSpeed,
                       IsRotationUpdate, IsArmModel, CardType, RotationUpdateMax, IsBallEffect,
                       IsBallEffectWaitSetting, BallEffectWaitTime, IsHoldingBall, UseBallRotation,
                       HasBallInPattern, HasBallOutPattern, IsLocaterLinkTypeFootballer, BallOutPatternID,
                       UseBounceback, BouncebackSettings, UseParameterSetting, StartingSpeed, StartingMirror,
                       UseLookAt, LookAtType, LookAtDirection, SelectDirectionType, SelectBody,
                       LookAtTargetPosition, EffectDatas, BasePathControllers))

}  // namespace game
