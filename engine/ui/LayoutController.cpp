#include "engine/ui/LayoutController.h"

#include <algorithm>

#include "engine/core/Loop.h"

namespace engine {
namespace {

std::vector<Ptr<SceneObject>> waiting;  // outermost objects of layouts in which something changed
const SceneObject* settled = nullptr;   // the one that is being laid out

void LayoutChanged(SceneObject& object) {
    SceneObject* outermost = &object;
    while (SceneObject* parent = outermost->Parent().Raw()) {
        if (!parent->transform.layouts) break;
        outermost = parent;
    }
    if (outermost == settled) return;
    if (std::find(waiting.begin(), waiting.end(), Ptr<SceneObject>(outermost)) != waiting.end()) return;
    waiting.emplace_back(outermost);
    Transform::layoutPending = true;
}

template <class Visit>
void ForControllers(const SceneObject& object, Visit visit) {
    for (const auto& component : object.Components())
        if (component->IsActiveAndEnabled())
            if (auto* controller = dynamic_cast<LayoutController*>(component.Raw())) visit(*controller);
}

void MeasureTree(const SceneObject& object, int axis) {
    for (const auto& child : object.Children())
        if (child->transform.layouts) MeasureTree(*child, axis);
    ForControllers(object, [&](LayoutController& controller) { controller.Measure(axis); });
}

// The object's own size comes before the places of its children.
void ArrangeTree(const SceneObject& object, int axis) {
    for (bool children : {false, true})
        ForControllers(object, [&](LayoutController& controller) {
            if (controller.PlacesChildren() == children) controller.Arrange(axis);
        });
    for (const auto& child : object.Children())
        if (child->transform.layouts) ArrangeTree(*child, axis);
}

// What is resized here may hold further layouts, which then wait for their turn.
void Settle() {
    if (settled) return;
    while (!waiting.empty()) {
        Ptr<SceneObject> object = waiting.front();
        waiting.erase(waiting.begin());
        if (!object || !object->ActiveInHierarchy()) continue;
        settled = object.Raw();
        Guarded("a layout", [&] {
            for (int axis : {0, 1}) {
                MeasureTree(*object, axis);
                ArrangeTree(*object, axis);
            }
        });
        settled = nullptr;
    }
    Transform::layoutPending = false;
}

}  // namespace

void LayoutController::OnEnabled() {
    Transform::layoutChanged = LayoutChanged;
    Transform::settleLayout = Settle;
    ++transform().layouts;
    Changed();
}

void LayoutController::OnDisabled() {
    Changed();  // for the group above
    if (--transform().layouts == 0) std::erase(waiting, Object());
}

void LayoutController::Changed() {
    if (IsActiveAndEnabled()) transform().TellLayout();
}

LayoutSize AskedSize(const SceneObject& object, int axis) {
    LayoutSize asked;
    int minPriority = 0, preferredPriority = 0, flexiblePriority = 0;
    auto take = [](float value, int priority, float& best, int& bestPriority) {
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
        take(size.min, priority, asked.min, minPriority);
        take(size.preferred, priority, asked.preferred, preferredPriority);
        take(size.flexible, priority, asked.flexible, flexiblePriority);
    }
    asked.min = std::max(asked.min, 0.0f);
    asked.preferred = std::max(asked.preferred, asked.min);
    asked.flexible = std::max(asked.flexible, 0.0f);
    return asked;
}

}  // namespace engine
