#include "engine/ui/CanvasGroup.h"

#include "engine/core/Register.h"

namespace engine {

// Calls visit for the enabled groups of the object and its ancestors, innermost first. Stops if visit returns
// false, or after a group that ignores its parents.
template <class Visit>
static void ForGroups(const SceneObject* object, Visit visit) {
    for (; object; object = object->Parent().Raw())
        for (const auto& component : object->Components())
            if (auto* group = dynamic_cast<CanvasGroup*>(component.Raw()); group && group->IsEnabled())
                if (!visit(*group) || group->GetIgnoresParents()) return;
}

float CanvasGroup::OpacityOf(const Ptr<SceneObject>& object) {
    float opacity = 1;
    ForGroups(object.Raw(), [&](const CanvasGroup& group) {
        opacity *= group.Alpha;
        return true;
    });
    return opacity;
}

bool CanvasGroup::IsInteractable(const Ptr<SceneObject>& object) {
    bool interactable = true;
    ForGroups(object.Raw(), [&](const CanvasGroup& group) { return interactable = group.Interactable; });
    return interactable;
}

bool CanvasGroup::ReceivesTouches(const Ptr<SceneObject>& object) {
    bool receivesTouches = true;
    ForGroups(object.Raw(), [&](const CanvasGroup& group) { return receivesTouches = group.BlocksTouches; });
    return receivesTouches;
}

void CanvasGroup::SetAlpha(float alpha) {
    if (Alpha == alpha) return;
    Alpha = alpha;
    ++version;
}

void CanvasGroup::SetIgnoresParents(bool value) {
    IgnoresParents = value;
    ++Transform::treeVersion;
}

REGISTER_COMPONENT(CanvasGroup)

}  // namespace engine
