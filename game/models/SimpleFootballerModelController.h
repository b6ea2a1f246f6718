#pragma once
#include <string>

#include "engine/anim/Animator.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/models/Figure.h"
#include "game/models/BodyType.h"

namespace game {

struct UniformMaster;
struct UserData;
struct UserFootballer;

// Who a figure is, and what he wears. Numbers are those of the files; 0 takes the usual one.
struct FootballerLook {
    int footballerID = 0;  // a card
    BodyType bodyType = BodyType::FPLong;
    int uniformID = 1;
    int logoID = 0;
    int equipmentID = 0;
    int backNumber = 0;
    std::string backName;              // only in a match
    engine::Color backColor{1, 1, 1};  // of name and number
    bool isTransparentForNameAndNumber = false;

    static BodyType BodyFor(bool isGoalKeeper, bool isCaptain, BodyType fieldPlayer);

    // A footballer of the player's, in his club's kit and his own boots.
    static FootballerLook OfUser(const UserFootballer& footballer, bool isCaptain = false);
    // One of another club, in the kit of that row.
    static FootballerLook InKit(int footballerID, const UniformMaster& kit, bool isCaptain = false);
};

// A footballer's figure: builds him from body, head and kit, and moves him. A second build takes the place of
// the first one. Whoever is missing in the files looks like the stand-in.
class SimpleFootballerModelController : public engine::Component {
public:
    static inline bool IsMatchMode = false;  // figures are built for the match
    static constexpr const char* Tag = "Match_Footballer";

    void Build(const FootballerLook& look);
    const FootballerLook& Look() const { return look; }

    void SetObjectLayer(const std::string& layerName);
    void SetAnimation(const std::string& motion);         // a motion by name, from its start
    void SetAnimatorTrigger(const std::string& trigger);  // by the table of triggers
    void FadeTo(float alpha, float seconds);

    const engine::Ptr<engine::Animator>& SelfAnimator() const { return animator; }
    engine::Ptr<engine::MeshRenderer> Renderer() const { return Get<engine::MeshRenderer>(); }

private:
    engine::Routine LoadLogo(int logoID, engine::MaterialRef chest);

    FootballerLook look;
    engine::Ptr<engine::Figure> figure;
    engine::Ptr<engine::Animator> animator;
    engine::RoutineHandle logo;

    BOOST_DESCRIBE_CLASS(SimpleFootballerModelController, (engine::Component), (), (), (figure, animator))
};

}  // namespace game
