#pragma once
#include <boost/describe/class.hpp>
#include <vector>

#include "engine/core/Ptr.h"
#include "engine/core/Routine.h"

namespace engine {

class SceneObject;
class Transform;
struct TypeInfo;

// Base class of the behaviours attached to scene objects. Loop.h lists the order of the hooks within a frame.
// If the object is inactive, OnCreated is deferred until the object is first activated.
class Component : public RefCounted {
public:
    // Hooks. Overrides must be public, because REGISTER_COMPONENT accesses them.
    virtual void OnCreated() {}  // called once, after all objects of the prefab have been created
    virtual void OnEnabled() {}  // called whenever the component becomes active and enabled
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}   // called only if OnCreated has run
    virtual void OnFirstFrame() {}  // called once, before the first OnFrame
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnFieldsChanged() {}  // called after an animation or other code has changed the fields

    const Ptr<SceneObject>& Object() const { return object; }
    Transform& transform() const;

    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool value);
    bool IsActiveAndEnabled() const { return activeAndEnabled; }

    // Starts a routine, which runs immediately up to its first wait. Destroying the component stops the
    // routine.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutines();

    template <class T>
    Ptr<T> Get() const;

    const TypeInfo& Type() const { return *type; }

private:
    friend class SceneObject;
    friend class Prefab;
    friend struct UpdateLists;
    friend void DestroyNow(const Ptr<Component>& component);

    void Activate();           // runs OnCreated and OnEnabled if necessary
    void Deactivate();         // runs OnDisabled if the component was active and enabled
    void ReleaseReferences();  // clears references in fields to break reference cycles
    void End();                // runs OnDestroyed, stops all routines, marks the component as destroyed

    Ptr<SceneObject> object;
    const TypeInfo* type = nullptr;
    bool enabled = true;
    bool isCreated = false;
    bool activeAndEnabled = false;
    bool hasRunFirstFrame = false;

    BOOST_DESCRIBE_CLASS(Component, (), (), (), ())
};

}  // namespace engine

#include "engine/core/SceneObject.h"  // defines Component::Get<T>(), which most components use
