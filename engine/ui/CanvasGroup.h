#pragma once
#include "engine/core/SceneObject.h"

namespace engine {

// Opacity and touch for all elements below: opacities multiply, a control works only if all its groups let
// it, and elements of a group that doesn't block touches let them through. A group that ignores its parents
// starts anew.
class CanvasGroup : public Component {
public:
    float GetAlpha() const { return Alpha; }
    void SetAlpha(float alpha);
    bool GetInteractable() const { return Interactable; }
    void SetInteractable(bool value) { Interactable = value; }
    void SetBlocksTouches(bool value) { BlocksTouches = value; }
    bool GetIgnoresParents() const { return IgnoresParents; }
    void SetIgnoresParents(bool value);

    // What the groups of an object and those around it come to.
    static float OpacityOf(const Ptr<SceneObject>& object);
    static bool IsInteractable(const Ptr<SceneObject>& object);
    static bool AreTouchesBlocked(const Ptr<SceneObject>& object);

    void OnEnabled() override { ++Transform::treeVersion; }
    void OnDisabled() override { ++Transform::treeVersion; }
    void OnFieldsChanged() override { ++version; }

    static inline unsigned version = 1;  // moves on when one of them changed its opacity

private:
    float Alpha = 1;
    bool Interactable = true;
    bool BlocksTouches = true;
    bool IgnoresParents = false;

    BOOST_DESCRIBE_CLASS(CanvasGroup, (Component), (), (),
                         (Alpha, Interactable, BlocksTouches, IgnoresParents))
};

}  // namespace engine
