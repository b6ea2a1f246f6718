#pragma once
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Component.h"
#include "game/masterdata/skill/MasterSkillSpecialDatabase.h"

namespace game {

// A footballer in the starting line-up, and the object that represents him on the pitch.
struct NeedForCreateCombinationInfo {
    int PersonID = 0;
    engine::Ptr<engine::SceneObject> GeneratedSourceObject;
};

// Shows the combination skills of the starting line-up. A combination skill requires certain footballers to
// play together. Coloured lines connect these footballers, and each has an aura at his feet.
class FootballerCombinationController : public engine::Component {
public:
    using Footballers = std::vector<NeedForCreateCombinationInfo>;
    using Skills = std::vector<MasterSkillSpecialMaster>;

    // Replaces the displayed combination skills with those of the given footballers.
    void UpdateCombinationEffects(const Footballers& starters);
    void DeleteAllCombinationEffect();

    void SetActiveAllCombinationEffecs(bool isActive);
    // Shows or hides the combination skills that include a footballer. The squad screen hides them while he
    // is being dragged.
    void SetActiveEffectObjectBySelectFromCurrent(int personID, bool isActive);

    // Returns the skills whose required footballers are all in `personIDs`.
    static Skills GetContainSkillList(const std::vector<int>& personIDs, const Skills& skills);
    // Sorts footballers so that the lines between them form an outline: first the lower ones from left to
    // right, then the upper ones from right to left.
    static Footballers InOutlineOrder(Footballers footballers);

private:
    // The lines and auras of one combination skill.
    struct Effect {
        std::vector<int> personIDs;  // the footballers who are connected
        engine::Ptr<engine::SceneObject> parent;
    };
    void AddCombinationEffect(const MasterSkillSpecialMaster& skill, const Footballers& members);
    engine::Color GetCombinationEffectColorbyRotation(int skillID);
    engine::Ptr<engine::SceneObject> AddEffectObject(const engine::Ptr<engine::SceneObject>& prefab,
                                                     std::string name, const Effect& effect,
                                                     const engine::Ptr<engine::SceneObject>& footballer,
                                                     engine::Color color) const;

    // Prefabs of the aura at a footballer's feet and of the line between two footballers. The first child of
    // LineEffect must be one unit long.
    engine::Ptr<engine::SceneObject> AuraEffect, LineEffect;
    std::vector<Effect> effects;
    // IDs of the skills shown so far. A skill's index in this list determines the colour of its effects.
    std::vector<int> coloredSkills;

    BOOST_DESCRIBE_CLASS(FootballerCombinationController, (engine::Component), (), (),
                         (AuraEffect, LineEffect))
};

}  // namespace game
