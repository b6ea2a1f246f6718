#pragma once
#include "engine/anim/ClipPlayer.h"
#include "game/masterdata/footballer/FootballerAbilityType.h"
#include "game/match/hud/MatchFootballerView.h"
#include "game/ui/widgets/AnimationText.h"

namespace game {

// One side of the duel panel: a footballer and the ability he uses. First shows the ability's
// basic value, then adds the effect of skills. `isNameOnly` hides the ability.
class MatchParameterView : public engine::Component {
public:
    struct Ability {
        FootballerAbilityType type = FootballerAbilityType::None;
        int value = 0, buffValue = 0;  // ability value without and with the effect of skills
    };
    void Initialze(const MatchFootballerInfo& footballer, Ability ability, bool hasRays, bool isNameOnly);
    void ParmeterOff();
    void Play(const std::string& name);

private:
    engine::Ptr<MatchFootballerView> Footballer;
    engine::Ptr<engine::Text> ParameterNameText, ParameterValueText;
    engine::Ptr<engine::SceneObject> ParameterBaseObject;  // parent of the ability's name and value
    // Parent of the footballer's position and name. Moved to the vertical centre if the ability is hidden.
    engine::Ptr<engine::SceneObject> NameObject;
    engine::Ptr<engine::SceneObject> EffectObject;  // light rays, visible only behind the attacker in a duel
    engine::Ptr<engine::ClipPlayer> PrameterAnimation;
    // Lets PrameterAnimation replace the ability value with the one that includes the effect of skills.
    engine::Ptr<AnimationTextChange> TextChange;

    BOOST_DESCRIBE_CLASS(MatchParameterView, (engine::Component), (), (),
                         (Footballer, ParameterNameText, ParameterValueText, ParameterBaseObject, NameObject,
                          EffectObject, PrameterAnimation, TextChange))
};

}  // namespace game
