#pragma once
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Component.h"
#include "game/masterdata/skill/MasterSkillSpecialDatabase.h"

namespace game {

// One of the starting footballers, as the pitch shows him.
struct NeedForCreateCombinationInfo {
    int PersonID = 0;
    engine::Ptr<engine::SceneObject> GeneratedSourceObject;
};

// Shows who on the pitch has a bond: footballers whom a special skill wants to play together. Each of them
// has an aura at his feet, and lines join them, every bond in a colour of its own.
class FootballerCombinationController : public engine::Component {
public:
    using Footballers = std::vector<NeedForCreateCombinationInfo>;
    using Skills = std::vector<MasterSkillSpecialMaster>;

    // In place of the bonds before: those of the footballers who start now.
    void UpdateCombinationEffects(const Footballers& starters);
    void DeleteAllCombinationEffect();

    void SetActiveAllCombinationEffecs(bool isActive);
    // All bonds of that person, with everybody else's auras: he is being carried away.
    void SetActiveEffectObjectBySelectFromCurrent(int personID, bool isActive);

    // The skills all of whose persons are there, in their order.
    static Skills GetContainSkillList(const std::vector<int>& personIDs, const Skills& skills);
    // Once round them: along the lower ones from left to right, back along the upper ones.
    static Footballers InOutlineOrder(Footballers footballers);

private:
    struct Effect {
        std::vector<int> personIDs;
        engine::Ptr<engine::SceneObject> parent;
    };
    void AddCombinationEffect(const MasterSkillSpecialMaster& skill, const Footballers& members);
    engine::Color GetCombinationEffectColorbyRotation(int skillID);
    engine::Ptr<engine::SceneObject> Place(const engine::Ptr<engine::SceneObject>& prefab, std::string name,
                                           const Effect& effect, const engine::Ptr<engine::SceneObject>& at,
                                           engine::Color color) const;

    engine::Ptr<engine::SceneObject> AuraEffect, LineEffect;  // the line's child is as long as one unit
    std::vector<Effect> effects;
    std::vector<int> colored;  // bonds in the order in which they were first seen

    BOOST_DESCRIBE_CLASS(FootballerCombinationController, (engine::Component), (), (),
                         (AuraEffect, LineEffect))
};

}  // namespace game
