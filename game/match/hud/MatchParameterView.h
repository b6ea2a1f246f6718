#pragma once
#include "engine/anim/ClipPlayer.h"
#include "game/masterdata/footballer/FootballerAbilityType.h"
#include "game/match/hud/MatchFootballerView.h"
#include "game/ui/widgets/AnimationText.h"

namespace game {

// One side of a duel: the footballer, the ability that counts, and its value, which rises by skills. In its
// short form only who he is.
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
    engine::Ptr<engine::SceneObject> ParameterBaseObject;  // the row of the ability
    engine::Ptr<engine::SceneObject> NameObject;           // place and name, in the middle without that row
    engine::Ptr<engine::SceneObject> EffectObject;         // marks who attacks
    engine::Ptr<engine::ClipPlayer> PrameterAnimation;
    engine::Ptr<AnimationTextChange> TextChange;  // to the value with skills, when the clip says so

    BOOST_DESCRIBE_CLASS(MatchParameterView, (engine::Component), (), (),
                         (Footballer, ParameterNameText, ParameterValueText, ParameterBaseObject, NameObject,
                          EffectObject, PrameterAnimation, TextChange))
};

}  // namespace game
