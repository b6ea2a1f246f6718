#pragma once
#include <boost/describe/enum.hpp>

namespace game {

// Objects that the tracks of a scene can refer to, for example as the receiver of a pass or the target of a
// camera. Footballers are identified by their role in the scene.
enum class DirectionTargetType {
    DefaultObject,
    Ball,
    Goal1,
    Goal2,
    OffensFootballer1,
    OffensFootballer2,
    OffensFootballer3,
    OffensFootballer4,
    OffensFootballer5,
    OffensFootballer6,
    OffensFootballer7,
    OffensFootballer8,
    OffensFootballer9,
    OffensFootballer10,
    OffensFootballerGK,
    DefenseFootballer1,
    DefenseFootballer2,
    DefenseFootballer3,
    DefenseFootballer4,
    DefenseFootballer5,
    DefenseFootballer6,
    DefenseFootballer7,
    DefenseFootballer8,
    DefenseFootballer9,
    DefenseFootballer10,
    DefenseFootballerGK
};
BOOST_DESCRIBE_ENUM(DirectionTargetType, DefaultObject, Ball, Goal1, Goal2, OffensFootballer1,
                    OffensFootballer2, OffensFootballer3, OffensFootballer4, OffensFootballer5,
                    OffensFootballer6, OffensFootballer7, OffensFootballer8, OffensFootballer9,
                    OffensFootballer10, OffensFootballerGK, DefenseFootballer1, DefenseFootballer2,
                    DefenseFootballer3, DefenseFootballer4, DefenseFootballer5, DefenseFootballer6,
                    DefenseFootballer7, DefenseFootballer8, DefenseFootballer9, DefenseFootballer10,
                    DefenseFootballerGK)

// Points on a footballer's body. Locator is the position of the ball while he has it.
enum class BodyTargetType { Body, Head, Chest, LegL, LegR, HandL, HandR, Foot, Locator };
BOOST_DESCRIBE_ENUM(BodyTargetType, Body, Head, Chest, LegL, LegR, HandL, HandR, Foot, Locator)

enum class EasingType { Linear, Easeout, Easein, Easeinout };
BOOST_DESCRIBE_ENUM(EasingType, Linear, Easeout, Easein, Easeinout)

// How the camera moves. Curve: smoothly follows a moving target. Tween: moves along a given path and looks at
// a point between two targets.
enum class CameraEngineType { Curve, Tween };
BOOST_DESCRIBE_ENUM(CameraEngineType, Curve, Tween)

// How a footballer moves: along his path, or by the root motion of his animation.
enum class FootballerEngineType { Tween, RootMotion };
BOOST_DESCRIBE_ENUM(FootballerEngineType, Tween, RootMotion)

// Actions of a footballer. The name of an action is also the animator trigger that starts its animation.
enum class FootballerActionCategory {
    Reset,
    Idle,
    Locomotion,
    Walk,
    Dribble,
    Turn,
    Jump,
    Feint,
    Pass,
    Trap,
    Shoot,
    Defense,
    Gk,
    Goalemote,
    Fall,
    Recruit,
    Special,
    Other,
    Brushup,
    IdleChange
};
BOOST_DESCRIBE_ENUM(FootballerActionCategory, Reset, Idle, Locomotion, Walk, Dribble, Turn, Jump, Feint, Pass,
                    Trap, Shoot, Defense, Gk, Goalemote, Fall, Recruit, Special, Other, Brushup, IdleChange)

// The direction in which a footballer moves, relative to his body.
enum class FootballerMovementDirection { None, Front, Back, Left, Right };
BOOST_DESCRIBE_ENUM(FootballerMovementDirection, None, Front, Back, Left, Right)

enum class FootballerLookAtType { Direction, Target, LocalCoord };
BOOST_DESCRIBE_ENUM(FootballerLookAtType, Direction, Target, LocalCoord)

enum class FootballerLookAtDirection { Front, Back, Left, Right, Up, Down };
BOOST_DESCRIBE_ENUM(FootballerLookAtDirection, Front, Back, Left, Right, Up, Down)

enum class MatchCardType { None, Yellow, Red };
BOOST_DESCRIBE_ENUM(MatchCardType, None, Yellow, Red)

}  // namespace game
