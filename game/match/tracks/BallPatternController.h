#pragma once
#include "game/match/tracks/MatchPatternBase.h"

namespace game {

class MatchBallController;

// A waypoint of the ball. If the pattern uses physics, `Position` of the first waypoint is the initial
// velocity.
struct BallPathController : MatchPathBase {};
BOOST_DESCRIBE_STRUCT(BallPathController, (MatchPathBase), ())

// One movement of the ball, along a path or simulated by physics. It starts at the beginning of the scene,
// when a footballer releases the ball, or after another pattern.
struct BallPatternController : MatchPatternBase {
    // Height of the ball's centre when it lies on the ground, in metres.
    static constexpr float BallMinHeight = 0.138f;
    // When its time is over, a pattern waits until the ball is within this distance of its destination (in
    // metres), but for at most BallWaitDistanceTimeOut frames.
    static constexpr float BallWaitDistance = 0.1f;
    static constexpr int BallWaitDistanceTimeOut = 3;

    struct PhysicsSettings {
        bool UseGravity = true;
        float DragValue = -0.1f;
        bool UseBound = false;  // the ball bounces off the walls around the pitch
        // Disables the ball's collider for the first ColliderWait seconds. If UseBound is false, disables it
        // for the whole pattern.
        bool IsCollisionWait = true;
        float Magnification = 1;      // multiplier for the initial velocity
        bool IsStopPosition = false;  // moves the ball to StopPosition at the end of the pattern
        glm::vec3 StopPosition{0};
    };

    int BallNumber = 0;
    // If true, the ball spins randomly while it moves. If false, it spins steadily, because its initial
    // rotation is added again in each frame.
    bool UseAutoRotation = true;
    bool RunOnPlay = false;    // the pattern starts at the beginning of the scene
    bool IsBallEffect = true;  // shows the ball's trail
    bool IsBallEffectWaitSetting = false;
    float BallEffectWaitTime = 0;
    bool UsePhysics = false;
    PhysicsSettings Physics;
    EasingType TweenEasingType = EasingType::Linear;
    std::vector<MatchPatternEffectData> EffectDatas;
    int NextBallPatternID = 0;  // 1-based number of the next pattern in the track; 0: none
    bool PassAction = false;    // the path ends at the footballer specified below
    DirectionTargetType PassingFootballerType = DirectionTargetType::DefaultObject;
    BodyTargetType PassingBodyPositionType = BodyTargetType::Body;
    std::vector<BallPathController> BasePathControllers;
    float ColliderWait = 0.2f;  // delay before the ball's collider is enabled, in seconds

    // Advances the ball by one frame. Returns true when the pattern has finished. `continuesMovement`: the
    // previous pattern has moved the ball up to this frame.
    bool RunPattern(bool continuesMovement = false);
    void ResetPattern();
    void MirrorSetting();

private:
    MatchBallController& Ball() const;
    void Prepare();
    void StartEffects();
    void MakePath(glm::vec3 start);
    glm::vec3 ReceiverPosition() const;
    void MoveToStart(glm::vec3 start);
    void StartMovement(bool continuesMovement);
    void StartPhysics();
    void CollisionWaitSetting();
    bool HasArrived() const;
    void EndPhysics();
    bool SpinsSteadily() const { return !UseAutoRotation && StartingRotation != glm::vec3(0); }

    int BallWaitTimeOutCount = 0;  // remaining frames to wait for the ball to reach its destination
    glm::vec3 StartingRotation{0}, UpdateRotation{0};  // initial and current rotation, in degrees
    bool IsDelayStart = false;  // the movement hasn't started, because of DelayInSeconds
};
BOOST_DESCRIBE_STRUCT(BallPatternController::PhysicsSettings, (),
                      (UseGravity, DragValue, UseBound, IsCollisionWait, Magnification, IsStopPosition,
                       StopPosition))
BOOST_DESCRIBE_STRUCT(BallPatternController, (MatchPatternBase),
                      (BallNumber, UseAutoRotation, RunOnPlay, IsBallEffect, IsBallEffectWaitSetting,
                       BallEffectWaitTime, UsePhysics, Physics, TweenEasingType, EffectDatas,
                       NextBallPatternID, PassAction, PassingFootballerType, PassingBodyPositionType,
                       BasePathControllers, ColliderWait))

}  // namespace game
