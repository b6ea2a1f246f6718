#pragma once
#include "engine/core/Action.h"
#include "engine/ui/CameraImage.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

// A UI image of an animated 3D footballer. Each figure has its own stage and camera in the scene. The framing
// is the same on all screens.
class FootballerFigure : public engine::CameraImage {
public:
    void Show(FootballerAppearance look);  // also cancels loading the previous footballer
    void Clear();
    void ChangeFootballerAnimation();  // plays another animation

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    void MakeStage();
    engine::Routine Load(FootballerAppearance look);

    // The part of the stage that the camera sees, in world units.
    float VisibleHeight = 1.4f;
    float BottomEdge = 0.64f;  // height of the bottom edge of the view above the ground

    engine::Ptr<engine::SceneObject> stage;
    engine::Ptr<FootballerModelParentController> figures;
    engine::RoutineHandle loading;

    BOOST_DESCRIBE_CLASS(FootballerFigure, (engine::CameraImage),
                         (VisibleHeight, BottomEdge, ChangeFootballerAnimation), (), (stage, figures))
};

}  // namespace game
