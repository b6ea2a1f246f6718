#include "engine/ui/LayoutController.h"

#include <algorithm>

#include "engine/core/Loop.h"

namespace engine {
namespace {

std::vector<Ptr<SceneObject>> dirtyRoots;
const SceneObject* currentRoot = nullptr;  // root of the tree that is being laid out

void LayoutChanged(SceneObject& object) {
    SceneObject* outermost = &object;
    while (SceneObject* parent = outermost->Parent().Raw()) {
        if (!parent->transform.layoutControllerCount) break;
        outermost = parent;
    }
    if (outermost == currentRoot) return;
    if (std::find(dirtyRoots.begin(), dirtyRoots.end(), Ptr<SceneObject>(outermost)) != dirtyRoots.end())
        return;
    dirtyRoots.emplace_back(outermost);
    Transform::isLayoutPending = true;
}

template <class Visit>
void ForControllers(const SceneObject& object, Visit visit) {
    for (const auto& component : object.Components())
        if (component->IsActiveAndEnabled())
            if (auto* controller = dynamic_cast<LayoutController*>(component.Raw())) visit(*controller);
}

void MeasureTree(const SceneObject& object, int axis) {
    for (const auto& child : object.Children())
        if (child->transform.layoutControllerCount) MeasureTree(*child, axis);
    ForControllers(object, [&](LayoutController& controller) { controller.Measure(axis); });
}

// Controllers that resize their own object run first. Those that arrange its children then use the new size.
void ArrangeTree(const SceneObject& object, int axis) {
    for (bool children : {false, true})
        ForControllers(object, [&](LayoutController& controller) {
            if (controller.PlacesChildren() == children) controller.Arrange(axis);
        });
    for (const auto& child : object.Children())
        if (child->transform.layoutControllerCount) ArrangeTree(*child, axis);
}

// Repeats until no layout is dirty, because each update may resize objects that contain other layouts.
void UpdateLayout() {
    if (currentRoot) return;
    while (!dirtyRoots.empty()) {
        Ptr<SceneObject> object = dirtyRoots.front();
        dirtyRoots.erase(dirtyRoots.begin());
        if (!object || !object->ActiveInHierarchy()) continue;
        currentRoot = object.Raw();
        RunCatchingErrors("a layout", [&] {
            for (int axis : {0, 1}) {
                MeasureTree(*object, axis);
                ArrangeTree(*object, axis);
            }
        });
        currentRoot = nullptr;
    }
    Transform::isLayoutPending = false;
}

}  // namespace

void LayoutController::OnEnabled() {
    Transform::onLayoutChanged = LayoutChanged;
    Transform::updatePendingLayouts = UpdateLayout;
    ++transform().layoutControllerCount;
    MarkChanged();
}

void LayoutController::OnDisabled() {
    MarkChanged();  // the parent's layout group must arrange its children again
    if (--transform().layoutControllerCount == 0) std::erase(dirtyRoots, Object());
}

void LayoutController::MarkChanged() {
    if (IsActiveAndEnabled()) transform().InvalidateLayout();
}

LayoutSize RequestedSize(const SceneObject& object, int axis) {
    LayoutSize requested;
    int minPriority = 0, preferredPriority = 0, flexiblePriority = 0;
    auto applyRequest = [](float value, int priority, float& best, int& bestPriority) {
        if (value < 0 || (best >= 0 && priority < bestPriority)) return;
        best = best >= 0 && priority == bestPriority ? std::max(best, value) : value;
        bestPriority = priority;
    };
    for (const auto& component : object.Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        auto* source = dynamic_cast<const LayoutSource*>(component.Raw());
        if (!source) continue;
        LayoutSize size = source->SizeAlong(axis);
        int priority = source->LayoutPriority();
        applyRequest(size.min, priority, requested.min, minPriority);
        applyRequest(size.preferred, priority, requested.preferred, preferredPriority);
        applyRequest(size.flexible, priority, requested.flexible, flexiblePriority);
    }
    requested.min = std::max(requested.min, 0.0f);
    requested.preferred = std::max(requested.preferred, requested.min);
    requested.flexible = std::max(requested.flexible, 0.0f);
    return requested;
}

}  // namespace engine
