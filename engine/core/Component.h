#pragma once
#include <boost/describe/class.hpp>
#include <vector>

#include "engine/core/Ptr.h"
#include "engine/core/Routine.h"

namespace engine {

class SceneObject;
class Transform;
struct TypeInfo;

// A piece of behaviour on a scene object. Its hooks run in the order told in Loop.h; a component of an
// inactive object is created at the object's first activation.
class Component : public Referenced {
public:
    // Hooks. Overrides must be public.
    virtual void OnCreated() {}  // all objects and fields of the prefab are there
    virtual void OnEnabled() {}  // at every change to active and enabled
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}   // only after OnCreated
    virtual void OnFirstFrame() {}  // before the first OnFrame
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnFieldsChanged() {}  // a clip or a tool wrote described fields

    const Ptr<SceneObject>& Object() const { return object; }
    Transform& transform() const;

    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool value);
    bool IsActiveAndEnabled() const { return on; }

    // Runs the routine at once up to its first wait; it dies with this component.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutines();

    template <class T>
    Ptr<T> Get() const;

    const TypeInfo& Type() const { return *type; }

private:
    friend class SceneObject;
    friend class Prefab;
    friend struct LoopLists;
    friend void DestroyNow(const Ptr<Component>& component);

    void Wake();               // created and enabled as far as the object's state allows
    void TurnOff();            // OnDisabled if it was on
    void ReleaseReferences();  // those in described fields, so that circles don't hold each other
    void End();                // OnDestroyed, routines stopped, reads as empty

    Ptr<SceneObject> object;
    const TypeInfo* type = nullptr;
    bool enabled = true;
    bool created = false;
    bool on = false;
    bool ranFirstFrame = false;

    BOOST_DESCRIBE_CLASS(Component, (), (), (), ())
};

}  // namespace engine

#include "engine/core/SceneObject.h"  // Get<T>() and Object()-> are used everywhere
