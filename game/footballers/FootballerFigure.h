#pragma once
#include "engine/core/Action.h"
#include "engine/ui/CameraImage.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

// Displays an animated 3D footballer in the UI. Each footballer stands on a stage of his own, and is framed
// the same way on all screens. If another footballer is selected, the previous one stops loading.
class FootballerFigure : public engine::CameraImage {
public:
    void Show(FootballerAppearance look);
    void Clear();
    void ChangeFootballerAnimation();  // switches to another animation

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    void MakeStage();
    engine::Routine Load(FootballerAppearance look);

    float Seen = 1.4f;     // visible height, in world units
    float Bottom = 0.64f;  // height of the bottom edge, in world units

    engine::Ptr<engine::SceneObject> stage;
    engine::Ptr<FootballerModelParentController> figures;
    engine::RoutineHandle loading;

    BOOST_DESCRIBE_CLASS(FootballerFigure, (engine::CameraImage), (Seen, Bottom, ChangeFootballerAnimation),
                         (), (stage, figures))
};

}  // namespace game
