/*
 * Changes a button's scale on a press and puts it back on release, click or disabling. Several of
 * these can follow one press; that does no harm, because RestoreScale sets a stored value instead
 * of undoing a factor.
 */
#pragma once
#include "engine/ui/Selectable.h"

namespace game {

// Shrinks a button slightly while it is pressed.
class UIButtonClickMotion : public engine::Component,
                            public engine::PointerDownHandler,
                            public engine::PointerUpHandler,
                            public engine::PointerClickHandler {
public:
    // Replaces the local scale instead of multiplying it: a button created at scale 2 goes to 0.9,
    // not 1.8.
    glm::vec3 DownScale{0.9f, 0.9f, 1};

    void OnPointerDown(engine::PointerEvent&) override;
    void OnPointerUp(engine::PointerEvent&) override { RestoreScale(); }
    void OnPointerClick(engine::PointerEvent&) override { RestoreScale(); }

    void OnCreated() override;
    void OnDisabled() override { RestoreScale(); }  // a hidden button doesn't receive OnPointerUp

private:
    void RestoreScale() { transform().SetLocalScale(defaultScale); }

    glm::vec3 defaultScale{1};
    engine::Ptr<engine::Selectable> control;

    BOOST_DESCRIBE_CLASS(UIButtonClickMotion, (engine::Component), (DownScale), (), ())
};

}  // namespace game
