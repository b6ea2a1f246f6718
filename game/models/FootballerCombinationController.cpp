#include "game/models/FootballerCombinationController.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/draw/ParticleEffect.h"
#include "game/core/Format.h"
#include "game/core/ObjectUtility.h"
#include "game/ui/design/ColorType.h"

namespace game {
namespace {

using engine::Ptr;
using engine::SceneObject;

constexpr ColorType CombinationEffectColors[] = {
    ColorType::Squad_Combination_1, ColorType::Squad_Combination_2, ColorType::Squad_Combination_3,
    ColorType::Squad_Combination_4};

glm::vec3 PositionOf(const NeedForCreateCombinationInfo& footballer) {
    return footballer.GeneratedSourceObject->transform.Position();
}

const FootballerCombinationController::Skills& AllCombinationSkills() {
    auto& skills = MasterSkillSpecialDatabase::AllCombinationSkillList;
    if (skills.empty())
        for (const auto& skill : MasterSkillSpecialDatabase::GetAll())
            if (skill.PersonId2 > 0) skills.push_back(skill);
    return skills;
}

}  // namespace

FootballerCombinationController::Skills FootballerCombinationController::GetContainSkillList(
    const std::vector<int>& personIDs, const Skills& skills) {
    Skills activeSkills;
    for (const auto& skill : skills) {
        auto persons = MasterSkillSpecialDatabase::GetCombinationPersonIDList(skill);
        if (persons && std::all_of(persons->begin(), persons->end(), [&](int person) {
                return std::find(personIDs.begin(), personIDs.end(), person) != personIDs.end();
            }))
            activeSkills.push_back(skill);
    }
    return activeSkills;
}

FootballerCombinationController::Footballers FootballerCombinationController::InOutlineOrder(
    Footballers footballers) {
    float middle = 0;
    for (const auto& each : footballers)
        middle += PositionOf(each).y / static_cast<float>(footballers.size());
    auto upper = std::stable_partition(footballers.begin(), footballers.end(),
                                       [middle](const auto& each) { return PositionOf(each).y < middle; });
    auto isLeft = [](const auto& a, const auto& b) {
        glm::vec3 left = PositionOf(a), right = PositionOf(b);
        return left.x != right.x ? left.x < right.x : left.y < right.y;
    };
    std::stable_sort(footballers.begin(), upper, isLeft);
    std::stable_sort(upper, footballers.end(), [&](const auto& a, const auto& b) { return isLeft(b, a); });
    return footballers;
}

void FootballerCombinationController::UpdateCombinationEffects(const Footballers& starters) {
    DeleteAllCombinationEffect();
    std::vector<int> personIDs;
    for (const auto& starter : starters) personIDs.push_back(starter.PersonID);
    for (const auto& skill : GetContainSkillList(personIDs, AllCombinationSkills())) {
        Footballers members;
        std::copy_if(starters.begin(), starters.end(), std::back_inserter(members), [&](const auto& starter) {
            return MasterSkillSpecialDatabase::IsContainPersonIDInCombinationSkill(skill, starter.PersonID);
        });
        AddCombinationEffect(skill, members);
    }
}

// Shows the effects of a combination skill. Does nothing if two of its footballers are the same person,
// because the skill is inactive in that case.
void FootballerCombinationController::AddCombinationEffect(const MasterSkillSpecialMaster& skill,
                                                           const Footballers& members) {
    std::set<int> persons;
    for (const auto& member : members)
        if (!persons.insert(member.PersonID).second) {
            Debug::LogWarning("重複している選手がいるのでSkillID: ", skill.Id, "の絆スキルは発動しません。");
            return;
        }
    const Footballers outline = InOutlineOrder(members);
    const engine::Color color = GetCombinationEffectColorbyRotation(skill.Id);
    Effect effect{{persons.begin(), persons.end()},
                  SceneObject::New(Format("CombinationEffect_SkillID_{0}", skill.Id))};
    TransformExtension::SetParentAndReset(effect.parent, outline.front().GeneratedSourceObject);
    const std::size_t count = outline.size(), edges = count < 3 ? count - 1 : count;
    for (std::size_t i = 0; i < count; ++i) {
        const auto& from = outline[i].GeneratedSourceObject;
        AddEffectObject(AuraEffect, Format("Aura_{0}", i + 1), effect, from, color);
        if (i >= edges) continue;
        const glm::vec3 toNext = PositionOf(outline[(i + 1) % count]) - PositionOf(outline[i]);
        auto line = AddEffectObject(LineEffect, Format("Line{0}", i + 1), effect, from, color);
        line->transform.SetRotation(glm::angleAxis(std::atan2(toNext.y, toNext.x), glm::vec3(0, 0, 1)));
        TransformExtension::SetLocalScaleX(line->Children().front()->transform,
                                           std::hypot(toNext.x, toNext.y) / line->transform.WorldScale().x);
    }
    effects.push_back(effect);
}

Ptr<SceneObject> FootballerCombinationController::AddEffectObject(const Ptr<SceneObject>& prefab,
                                                                  std::string name, const Effect& effect,
                                                                  const Ptr<SceneObject>& at,
                                                                  engine::Color color) const {
    auto object = Utility::Instantiate(at, prefab);
    object->name = std::move(name);
    object->SetParent(effect.parent, engine::Keep::WorldPlacement);
    for (const auto& particles : object->GetAllInChildren<engine::ParticleEffect>(true))
        particles->Color = color;
    return object;
}

// Returns the colour for a combination skill. A skill keeps its colour as long as this component exists.
engine::Color FootballerCombinationController::GetCombinationEffectColorbyRotation(int skillID) {
    auto found = std::find(coloredSkills.begin(), coloredSkills.end(), skillID);
    if (found == coloredSkills.end()) found = coloredSkills.insert(found, skillID);
    return ColorTypeExtensions::GetColor(
        CombinationEffectColors[(found - coloredSkills.begin()) % std::size(CombinationEffectColors)]);
}

void FootballerCombinationController::SetActiveAllCombinationEffecs(bool isActive) {
    for (const Effect& effect : effects)
        if (effect.parent) effect.parent->SetActive(isActive);
}

void FootballerCombinationController::SetActiveEffectObjectBySelectFromCurrent(int personID, bool isActive) {
    for (const Effect& effect : effects)
        if (effect.parent &&
            std::find(effect.personIDs.begin(), effect.personIDs.end(), personID) != effect.personIDs.end())
            effect.parent->SetActive(isActive);
}

void FootballerCombinationController::DeleteAllCombinationEffect() {
    for (const Effect& effect : effects)
        if (effect.parent) engine::Destroy(effect.parent);
    effects.clear();
}

REGISTER_COMPONENT(FootballerCombinationController)

}  // namespace game
