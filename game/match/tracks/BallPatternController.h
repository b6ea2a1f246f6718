#pragma once
#include "game/match/tracks/MatchPatternBase.h"

namespace game {

class MatchBallController;

// A place on the ball's way. Where the ball flies by itself, the first one is its speed at the start.
struct BallPathController : MatchPathBase {};
BOOST_DESCRIBE_STRUCT(BallPathController, (MatchPathBase), ())

// One movement of a ball: along a way, perhaps to a footballer, or by itself from a first speed. Who releases
// the ball starts it; it may lead on to another.
struct BallPatternController : MatchPatternBase {
    static constexpr float BallMinHeight = 0.138f;  // of the middle of a ball that lies on the grass
    static constexpr float BallWaitDistance = 0.1f;
    static constexpr int BallWaitDistanceTimeOut = 3;

    struct PhysicsSettings {
        bool UseGravity = true;
        float DragValue = -0.1f;
        bool UseBound = false;        // bounces off the boundaries
        bool IsCollisionWait = true;  // the ball's hull comes on a little later
        float Magnification = 1;      // of its first speed
        bool IsStopPosition = false;  // in the end it is put there:
        glm::vec3 StopPosition{0};
    };

    int BallNumber = 0;
    bool UseAutoRotation = true;  // spins as it moves; else by ThisStartingRotation each frame
    bool RunOnPlay = false;       // starts with the scene
    bool IsBallEffect = true;     // its trail shows
    bool IsBallEffectWaitSetting = false;
    float BallEffectWaitTime = 0;
    bool UsePhysics = false;
    PhysicsSettings Physics;
    EasingType TweenEasingType = EasingType::Linear;
    std::vector<MatchPatternEffectData> EffectDatas;
    int NextBallPatternID = 0;  // the next one's place in the track, from 1; 0: none
    bool PassAction = false;    // ends at a footballer:
    DirectionTargetType PassingFootballerType = DirectionTargetType::DefaultObject;
    BodyTargetType PassingBodyPositionType = BodyTargetType::Body;
    std::vector<BallPathController> BasePathControllers;
    float ColliderWait = 0.2f;

    bool RunPattern();  // one frame; true when it has finished
    void ResetPattern();
    void MirrorSetting();

private:
    MatchBallController& Ball() const;
    void Prepare();
    void MakePath(glm::vec3 start);
    glm::vec3 ReceiversPoint() const;
    void StartMovement();
    void CollisionWaitSetting();
    void EndPhysics();

    int BallWaitTimeOutCount = 0;
    glm::vec3 StartingRotation{0}, UpdateRotation{0};
    bool IsDelayStart = false;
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
