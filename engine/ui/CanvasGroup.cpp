/*
 * Combines the settings of the groups around an object by walking up its ancestors on every call,
 * while the setters raise global version counters that tell CanvasDrawList when its own cached
 * copy of the groups is out of date.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/core/Register.h"

namespace engine {
namespace {

// Calls `visit` for the enabled groups of the object and its ancestors, innermost first, up to a group that
// ignores its parents.
template <class Visit>
void ForEachGroup(const SceneObject* innermost, Visit visit) {
    for (const SceneObject* object = innermost; object; object = object->Parent().Raw()) {
        for (const auto& component : object->Components()) {
            const auto* group = dynamic_cast<const CanvasGroup*>(component.Raw());
            if (!group || !group->IsEnabled()) continue;
            visit(*group);
            // Comes after the visit, so this group itself still counts: alpha 0.5 inside 0.8 gives
            // 0.4, but 0.5 if the inner group ignores its parents.
            if (group->GetIgnoresParents()) return;
        }
    }
}

}  // namespace

float CanvasGroup::OpacityOf(const Ptr<SceneObject>& object) {
    float opacity = 1;
    ForEachGroup(object.Raw(), [&](const CanvasGroup& group) { opacity *= group.Alpha; });
    return opacity;
}

bool CanvasGroup::IsInteractable(const Ptr<SceneObject>& object) {
    bool isInteractable = true;
    ForEachGroup(object.Raw(), [&](const CanvasGroup& group) { isInteractable &= group.Interactable; });
    return isInteractable;
}

bool CanvasGroup::ReceivesTouches(const Ptr<SceneObject>& object) {
    bool receivesTouches = true;
    ForEachGroup(object.Raw(), [&](const CanvasGroup& group) { receivesTouches &= group.BlocksTouches; });
    return receivesTouches;
}

void CanvasGroup::SetAlpha(float alpha) {
    // An unchanged alpha must not raise the version, or every draw list would multiply its
    // opacities again.
    if (Alpha == alpha) return;
    Alpha = alpha;
    ++opacityVersion;
}

void CanvasGroup::SetIgnoresParents(bool value) {
    IgnoresParents = value;
    // The flag decides the outer index that EnterGroup stores, so the groups must be gathered
    // again.
    ++Transform::treeVersion;
}

REGISTER_COMPONENT(CanvasGroup)

}  // namespace engine
