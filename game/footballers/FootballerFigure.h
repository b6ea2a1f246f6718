#pragma once
#include "engine/core/Action.h"
#include "engine/ui/CameraImage.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

// A UI image of an animated 3D footballer. Each figure has its own stage and camera in the scene. The framing
// is the same on all screens, but a very narrow image also shows the legs, because the shoulders must fit.
class FootballerFigure : public engine::CameraImage {
public:
    void Show(FootballerAppearance look);  // replaces the previous footballer
    void Clear();
    void ChangeFootballerAnimation();  // starts the next of several idle animations

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    void OnFrame() override;

private:
    void MakeStage();
    void FitView();
    engine::Routine Load(FootballerAppearance look);

    // The camera's view starts BottomEdge above the ground and is VisibleHeight high, in world units.
    float VisibleHeight = 1.4f;
    float BottomEdge = 0.64f;

    engine::Ptr<engine::SceneObject> stage;
    engine::Ptr<FootballerModelParentController> models;
    engine::RoutineHandle loading;
    float fittedAspect = 0;  // aspect ratio of the image for which the camera was set up

    BOOST_DESCRIBE_CLASS(FootballerFigure, (engine::CameraImage),
                         (VisibleHeight, BottomEdge, ChangeFootballerAnimation), (), (stage, models))
};

}  // namespace game
