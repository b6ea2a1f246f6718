#pragma once
#include "engine/core/SceneObject.h"

namespace engine {

// Controls the opacity and interactivity of an object and its descendants. The opacities of nested groups are
// multiplied, and a control is interactable only if all groups that contain it are. If BlocksTouches is
// false, touches pass through the elements of the group. If IgnoresParents is true, outer groups have no
// effect.
class CanvasGroup : public Component {
public:
    float GetAlpha() const { return Alpha; }
    void SetAlpha(float alpha);
    bool GetInteractable() const { return Interactable; }
    void SetInteractable(bool value) { Interactable = value; }
    void SetBlocksTouches(bool value) { BlocksTouches = value; }
    bool GetIgnoresParents() const { return IgnoresParents; }
    void SetIgnoresParents(bool value);

    // These functions also apply the canvas groups of the object's ancestors: opacities are multiplied, and
    // an object can only be touched or used if all groups allow it.
    static float OpacityOf(const Ptr<SceneObject>& object);
    static bool IsInteractable(const Ptr<SceneObject>& object);
    static bool ReceivesTouches(const Ptr<SceneObject>& object);

    void OnEnabled() override { ++Transform::treeVersion; }
    void OnDisabled() override { ++Transform::treeVersion; }
    void OnFieldsChanged() override { ++opacityVersion; }

    static inline unsigned opacityVersion = 1;  // incremented when the opacity of any group changes

private:
    float Alpha = 1;
    bool Interactable = true;
    bool BlocksTouches = true;
    bool IgnoresParents = false;

    BOOST_DESCRIBE_CLASS(CanvasGroup, (Component), (), (),
                         (Alpha, Interactable, BlocksTouches, IgnoresParents))
};

}  // namespace engine
