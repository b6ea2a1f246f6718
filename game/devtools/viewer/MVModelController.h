#pragma once
#include "game/devtools/viewer/MVModelAnimationController.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

enum class ModelViewerMode { ViewerMode = 1, StressTestMode };

// Loads the footballers in the model viewer. Viewer mode displays a single footballer in the middle of the
// scene. In the stress test, each call to LoadForModelViewer adds more footballers, arranged in rows.
class MVModelController : public FootballerModelParentController {
public:
    // Controls the animation of the most recently added footballer.
    engine::Ptr<MVModelAnimationController> AnimationController;

    // Loads one footballer for each card ID in `heads`. The card only determines the head; the rest of the
    // appearance comes from `look`.
    engine::Routine LoadForModelViewer(ModelViewerMode mode, std::vector<int> heads,
                                       FootballerAppearance look);

    // Returns a footballer's position in the stress test, which arranges footballers in rows of four.
    static glm::vec3 GetGeneratedModelPosForModelViewer(std::size_t index) {
        constexpr std::size_t rowLength = 4;
        constexpr float spacing = 1.4f, rowSpacing = 0.5f;
        return {index % rowLength * spacing - 2, 0, index / rowLength * rowSpacing - 1};
    }

private:
    BOOST_DESCRIBE_CLASS(MVModelController, (FootballerModelParentController), (AnimationController), (), ())
};

}  // namespace game
