#include "engine/ui/LayoutController.h"

#include <algorithm>

#include "engine/core/Loop.h"

namespace engine {
namespace {

// The outermost objects of nested layouts that must be updated.
std::vector<Ptr<SceneObject>> dirtyRoots;
const SceneObject* rootBeingUpdated = nullptr;

void MarkLayoutDirty(SceneObject& object) {
    SceneObject* outermost = &object;
    while (SceneObject* parent = outermost->Parent().Raw()) {
        if (!parent->transform.layoutControllerCount) break;
        outermost = parent;
    }
    if (outermost == rootBeingUpdated) return;  // the change is made by the layout itself

    const Ptr<SceneObject> root(outermost);
    if (std::find(dirtyRoots.begin(), dirtyRoots.end(), root) != dirtyRoots.end()) return;
    dirtyRoots.push_back(root);
    Transform::isLayoutPending = true;
}

template <class Visit>
void ForEachController(const SceneObject& object, Visit visit) {
    for (const auto& component : object.Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        if (auto* controller = dynamic_cast<LayoutController*>(component.Raw())) visit(*controller);
    }
}

void MeasureTree(const SceneObject& object, int axis) {
    for (const auto& child : object.Children())
        if (child->transform.layoutControllerCount) MeasureTree(*child, axis);
    ForEachController(object, [&](LayoutController& controller) { controller.Measure(axis); });
}

// Controllers that resize their own object run first. Those that arrange its children then use the new size.
void ArrangeTree(const SceneObject& object, int axis) {
    for (bool placesChildren : {false, true})
        ForEachController(object, [&](LayoutController& controller) {
            if (controller.PlacesChildren() == placesChildren) controller.Arrange(axis);
        });
    for (const auto& child : object.Children())
        if (child->transform.layoutControllerCount) ArrangeTree(*child, axis);
}

// Repeats until no layout is dirty, because each update may resize objects that contain other layouts.
void UpdateDirtyLayouts() {
    if (rootBeingUpdated) return;  // a layout that reads a size during the update must not start another one
    while (!dirtyRoots.empty()) {
        Ptr<SceneObject> object = dirtyRoots.front();
        dirtyRoots.erase(dirtyRoots.begin());
        if (!object || !object->ActiveInHierarchy()) continue;

        rootBeingUpdated = object.Raw();
        RunCatchingErrors("a layout", [&] {
            for (int axis : {0, 1}) {
                MeasureTree(*object, axis);
                ArrangeTree(*object, axis);
            }
        });
        rootBeingUpdated = nullptr;
    }
    Transform::isLayoutPending = false;
}

// The winning request for one of the sizes in LayoutSize.
struct SizeRequest {
    float size = -1;
    int priority = 0;

    void Add(float otherSize, int otherPriority) {
        if (otherSize < 0) return;
        const bool hasSize = size >= 0;
        if (!hasSize || otherPriority > priority)
            *this = {otherSize, otherPriority};
        else if (otherPriority == priority)
            size = std::max(size, otherSize);
    }
};

}  // namespace

void LayoutController::OnEnabled() {
    Transform::onLayoutChanged = MarkLayoutDirty;
    Transform::updatePendingLayouts = UpdateDirtyLayouts;
    ++transform().layoutControllerCount;
    InvalidateLayout();
}

void LayoutController::OnDisabled() {
    InvalidateLayout();  // the parent's layout group must arrange its children again
    if (--transform().layoutControllerCount == 0) std::erase(dirtyRoots, Object());
}

void LayoutController::InvalidateLayout() {
    if (IsActiveAndEnabled()) transform().InvalidateLayout();
}

LayoutSize RequestedSizeOf(const SceneObject& object, int axis) {
    SizeRequest min, preferred, flexible;
    for (const auto& component : object.Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        auto* source = dynamic_cast<const LayoutSource*>(component.Raw());
        if (!source) continue;

        const LayoutSize size = source->RequestedSize(axis);
        const int priority = source->LayoutPriority();
        min.Add(size.min, priority);
        preferred.Add(size.preferred, priority);
        flexible.Add(size.flexible, priority);
    }

    LayoutSize requested;
    requested.min = std::max(min.size, 0.0f);
    requested.preferred = std::max(preferred.size, requested.min);
    requested.flexible = std::max(flexible.size, 0.0f);
    return requested;
}

}  // namespace engine
