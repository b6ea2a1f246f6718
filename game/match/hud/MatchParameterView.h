#pragma once
#include "engine/anim/ClipPlayer.h"
#include "game/masterdata/footballer/FootballerAbilityType.h"
#include "game/match/hud/MatchFootballerView.h"
#include "game/ui/widgets/AnimationText.h"

namespace game {

// One side of a duel: the footballer, and his relevant ability before and after the effect of skills. With
// `isNameOnly`, only the footballer is shown.
class MatchParameterView : public engine::Component {
public:
    struct Ability {
        FootballerAbilityType type = FootballerAbilityType::None;
        int value = 0, buffValue = 0;  // without and with skills
    };
    void Initialze(const MatchFootballerInfo& footballer, Ability ability, bool isAttacking, bool isNameOnly);
    void ParmeterOff();
    void Play(const std::string& name);

private:
    engine::Ptr<MatchFootballerView> Footballer;
    engine::Ptr<engine::Text> ParameterNameText, ParameterValueText;
    engine::Ptr<engine::SceneObject> ParameterBaseObject;  // contains the ability
    engine::Ptr<engine::SceneObject> NameObject;    // position and name; centred if the ability is hidden
    engine::Ptr<engine::SceneObject> EffectObject;  // marks the attacker
    engine::Ptr<engine::ClipPlayer> PrameterAnimation;
    engine::Ptr<AnimationTextChange> TextChange;  // shows the value with skills when triggered by the clip

    BOOST_DESCRIBE_CLASS(MatchParameterView, (engine::Component), (), (),
                         (Footballer, ParameterNameText, ParameterValueText, ParameterBaseObject, NameObject,
                          EffectObject, PrameterAnimation, TextChange))
};

}  // namespace game
