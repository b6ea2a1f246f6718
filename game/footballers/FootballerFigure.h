#pragma once
#include "engine/core/Action.h"
#include "engine/ui/CameraImage.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

// A footballer in a frame among the UI: he stands on a small stage of his own and fills the frame alike on
// every screen. Only who was asked for last is shown.
class FootballerFigure : public engine::CameraImage {
public:
    void Show(FootballerLook look);
    void Clear();
    void ChangeFootballerAnimation();  // he does something else

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    void MakeStage();
    engine::Routine Load(FootballerLook look);

    float Seen = 1.4f;     // of the world, from the lower to the upper edge
    float Bottom = 0.64f;  // what is seen at the lower edge

    engine::Ptr<engine::SceneObject> stage;
    engine::Ptr<FootballerModelParentController> figures;
    engine::RoutineHandle loading;

    BOOST_DESCRIBE_CLASS(FootballerFigure, (engine::CameraImage), (Seen, Bottom, ChangeFootballerAnimation),
                         (), (stage, figures))
};

}  // namespace game
