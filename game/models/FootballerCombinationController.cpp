/*
 * Finds the combination skills whose required footballers are in a line-up and draws an aura per
 * footballer and lines between them. UpdateCombinationEffects removes the old effects, matches the
 * skills against the person IDs, and passes AddCombinationEffect the starters who belong to an
 * active skill. There InOutlineOrder puts them in drawing order, and the resulting group object is
 * recorded in `effects`. Showing, hiding and deleting work on these group objects, not on single
 * lines or auras.
 */
#include "game/models/FootballerCombinationController.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/draw/ParticleEffect.h"
#include "game/core/Format.h"
#include "game/core/ObjectUtility.h"
#include "game/core/Utility.h"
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

// Fills the database's shared list on first use and returns a reference to it. An empty list
// counts as not yet filled, so the scan is repeated if no skill qualifies.
const FootballerCombinationController::Skills& AllCombinationSkills() {
    auto& skills = MasterSkillSpecialDatabase::AllCombinationSkillList;
    if (!skills.empty()) return skills;

    for (const auto& skill : MasterSkillSpecialDatabase::GetAll()) {
        const bool requiresSeveralFootballers = skill.PersonId2 > 0;
        if (requiresSeveralFootballers) skills.push_back(skill);
    }
    return skills;
}

bool ContainsPerson(const std::vector<int>& personIDs, int personID) {
    return std::find(personIDs.begin(), personIDs.end(), personID) != personIDs.end();
}

// Rotates and stretches a line. `toEnd` is the vector from the start of the line to its end.
void SetLineEnd(const Ptr<SceneObject>& line, glm::vec3 toEnd) {
    // The line is turned about the z axis only, and a difference in z is ignored: for `toEnd` (3,
    // 4, 0) the angle is about 53 degrees and the length is 5.
    line->transform.SetRotation(glm::angleAxis(std::atan2(toEnd.y, toEnd.x), glm::vec3(0, 0, 1)));
    const float length = std::hypot(toEnd.x, toEnd.y);
    // The child inherits the line's world scale, so it is divided out: a length of 5 under a scale
    // of 0.5 needs a local scale of 10.
    TransformExtension::SetLocalScaleX(line->Children().front()->transform,
                                       length / line->transform.WorldScale().x);
}

// Uses double precision, so that the mean of equal heights is exactly this height.
double MeanHeightOf(const FootballerCombinationController::Footballers& footballers) {
    double sum = 0;
    for (const auto& each : footballers) sum += PositionOf(each).y;
    return sum / static_cast<double>(footballers.size());
}

}  // namespace

FootballerCombinationController::Skills FootballerCombinationController::GetContainSkillList(
    const std::vector<int>& personIDs, const Skills& skills) {
    Skills activeSkills;
    for (const auto& skill : skills) {
        const auto required = MasterSkillSpecialDatabase::GetCombinationPersonIDList(skill);
        if (required && Utility::IsAllContains(*required, personIDs)) activeSkills.push_back(skill);
    }
    return activeSkills;
}

FootballerCombinationController::Footballers FootballerCombinationController::InOutlineOrder(
    Footballers footballers) {
    // Footballers at (0, 0), (2, 2), (2, 0) and (0, 2) have a mean height of 1 and come out as (0,
    // 0), (2, 0), (2, 2), (0, 2), so the lines go round the square without crossing.
    const double middle = MeanHeightOf(footballers);
    // The comparison is strict, so footballers exactly at the mean height count as upper. If
    // everyone stands at one height, the lower group is empty and the result runs from right to
    // left.
    const auto firstUpper =
        std::stable_partition(footballers.begin(), footballers.end(),
                              [middle](const auto& each) { return PositionOf(each).y < middle; });

    auto isLeftOf = [](const auto& a, const auto& b) {
        const glm::vec3 positionA = PositionOf(a), positionB = PositionOf(b);
        if (positionA.x != positionB.x) return positionA.x < positionB.x;
        return positionA.y < positionB.y;
    };
    auto isRightOf = [&isLeftOf](const auto& a, const auto& b) { return isLeftOf(b, a); };
    std::stable_sort(footballers.begin(), firstUpper, isLeftOf);
    std::stable_sort(firstUpper, footballers.end(), isRightOf);
    return footballers;
}

void FootballerCombinationController::UpdateCombinationEffects(const Footballers& starters) {
    // Must come first, because AddCombinationEffect only appends to `effects`.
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
    for (const auto& member : members) persons.insert(member.PersonID);
    // The set holds a person once: three members with the IDs 7, 7 and 9 give two persons, and 2 <
    // 3. This is checked before the group object is created, so nothing has to be undone.
    const bool hasDuplicates = persons.size() < members.size();
    if (hasDuplicates) {
        Debug::LogWarning("重複している選手がいるのでSkillID: ", skill.Id, "の絆スキルは発動しません。");
        return;
    }

    const Footballers outline = InOutlineOrder(members);
    const engine::Color color = GetCombinationEffectColorbyRotation(skill.Id);
    const Effect effect{.personIDs = {persons.begin(), persons.end()},
                        .parent = SceneObject::New(Format("CombinationEffect_SkillID_{0}", skill.Id))};
    // The group becomes a child of the first footballer in the outline, so it follows his
    // transform. This needs at least one member.
    TransformExtension::SetParentAndReset(effect.parent, outline.front().GeneratedSourceObject);

    // The lines form a closed outline, except that two footballers are connected by a single line.
    const std::size_t count = outline.size();
    // One footballer gets no line, two get one, three get three. Without the exception, two would
    // be joined by a second line on top of the first.
    const std::size_t lineCount = count < 3 ? count - 1 : count;
    for (std::size_t i = 0; i < count; ++i) {
        const auto& footballer = outline[i].GeneratedSourceObject;
        AddEffectObject(AuraEffect, Format("Aura_{0}", i + 1), effect, footballer, color);
        if (i >= lineCount) continue;
        auto line = AddEffectObject(LineEffect, Format("Line{0}", i + 1), effect, footballer, color);
        SetLineEnd(line, PositionOf(outline[(i + 1) % count]) - PositionOf(outline[i]));
    }
    effects.push_back(effect);
}

// Creates an aura or a line at the position of a footballer.
Ptr<SceneObject> FootballerCombinationController::AddEffectObject(const Ptr<SceneObject>& prefab,
                                                                  std::string name, const Effect& effect,
                                                                  const Ptr<SceneObject>& footballer,
                                                                  engine::Color color) const {
    auto object = Utility::Instantiate(footballer, prefab);
    object->name = std::move(name);
    // Keeping the world placement leaves the object at its own footballer, although the group
    // hangs under the first one in the outline.
    object->SetParent(effect.parent, engine::Keep::WorldPlacement);
    for (const auto& particles : object->GetAllInChildren<engine::ParticleEffect>(true))
        particles->Color = color;
    return object;
}

// Returns the colour for a combination skill. A skill keeps its colour as long as this component exists.
engine::Color FootballerCombinationController::GetCombinationEffectColorbyRotation(int skillID) {
    auto found = std::find(coloredSkills.begin(), coloredSkills.end(), skillID);
    // The insertion returns the position of the new ID, so `found` is valid in both cases. With
    // four colours, the fifth skill has index 4 and shares the first colour.
    if (found == coloredSkills.end()) found = coloredSkills.insert(found, skillID);
    const auto index = static_cast<std::size_t>(found - coloredSkills.begin());
    return ColorTypeExtensions::GetColor(CombinationEffectColors[index % std::size(CombinationEffectColors)]);
}

void FootballerCombinationController::SetActiveAllCombinationEffecs(bool isActive) {
    for (const Effect& effect : effects)
        if (effect.parent) effect.parent->SetActive(isActive);
}

// The whole group is switched, so the auras of the skill's other footballers change too. A
// footballer can belong to several groups.
void FootballerCombinationController::SetActiveEffectObjectBySelectFromCurrent(int personID, bool isActive) {
    for (const Effect& effect : effects)
        if (effect.parent && ContainsPerson(effect.personIDs, personID)) effect.parent->SetActive(isActive);
}

void FootballerCombinationController::DeleteAllCombinationEffect() {
    for (const Effect& effect : effects)
        if (effect.parent) engine::Destroy(effect.parent);
    // `coloredSkills` is left alone, so a skill that is shown again gets its former colour.
    effects.clear();
}

REGISTER_COMPONENT(FootballerCombinationController)

}  // namespace game
