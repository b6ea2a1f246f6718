/*
 * Takes a component through creation, enabling, disabling and destruction, and calls its hooks
 * through RunCatchingErrors. Hooks may call back into these methods, so each flag is changed
 * before the hook that belongs to it runs, and Activate checks the state again after OnCreated.
 */
#include "engine/core/Component.h"

#include "engine/core/Loop.h"
#include "engine/core/TypeInfo.h"
#include "engine/core/UpdateLists.h"

namespace engine {

Transform& Component::transform() const { return object->transform; }

void Component::SetEnabled(bool value) {
    if (enabled == value) return;
    enabled = value;
    // On an inactive object only the flag changes; Activate has to be called once the object
    // becomes active.
    if (value && object && object->ActiveInHierarchy())
        Activate();
    else if (!value)
        Deactivate();
}

void Component::Activate() {
    if (IsDestroyed()) return;
    if (!isCreated) {
        isCreated = true;
        RunCatchingErrors("OnCreated", [this] { OnCreated(); });
    }

    // OnCreated may have activated, disabled or destroyed this component.
    if (!enabled || activeAndEnabled || IsDestroyed() || !object->ActiveInHierarchy()) return;
    // Set before OnEnabled, so a nested Activate returns early and a nested Deactivate takes
    // effect.
    activeAndEnabled = true;
    UpdateLists::Add(*this);
    RunCatchingErrors("OnEnabled", [this] { OnEnabled(); });
}

void Component::Deactivate() {
    if (!activeAndEnabled) return;
    activeAndEnabled = false;
    UpdateLists::Remove(*this);
    RunCatchingErrors("OnDisabled", [this] { OnDisabled(); });
}

void Component::End() {
    if (IsDestroyed()) return;
    // Comes first, so that an enabled component gets OnDisabled before OnDestroyed.
    Deactivate();
    // OnDestroyed may destroy its own object, which must not call it again.
    if (std::exchange(isCreated, false)) RunCatchingErrors("OnDestroyed", [this] { OnDestroyed(); });
    StopRoutines();
    MarkDestroyed();
}

void Component::ReleaseReferences() {
    // Types without a `release` function are skipped.
    for (const FieldInfo& field : type->fields)
        if (field.type->release) field.type->release(field.address(*this));
}

RoutineHandle Component::StartRoutine(Routine routine) {
    return RoutineScheduler::Start(std::move(routine), this);
}
void Component::StopRoutines() { RoutineScheduler::StopAllOf(this); }

}  // namespace engine
