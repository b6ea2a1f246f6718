#pragma once
#include "game/devtools/viewer/MVModelAnimationController.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

enum class ModelViewerMode { ViewerMode = 1, StressTestMode };

// Loads the footballers in the model viewer. In viewer mode, there is a single footballer in the middle. In
// the stress test, each call adds more footballers, who stand in rows.
class MVModelController : public FootballerModelParentController {
public:
    // Controls the animation of the footballer who was added last.
    engine::Ptr<MVModelAnimationController> AnimationController;

    // Loads a footballer for each card ID in `heads`, which determines his head. Otherwise, all of them have
    // the appearance `look`.
    engine::Routine LoadForModelViewer(ModelViewerMode mode, std::vector<int> heads,
                                       FootballerAppearance look);

    // Returns the position of a footballer in the stress test, where four footballers form a row.
    static glm::vec3 GetGeneratedModelPosForModelViewer(std::size_t index) {
        return {index % 4 * 1.4f - 2, 0, index / 4 * 0.5f - 1};
    }

private:
    BOOST_DESCRIBE_CLASS(MVModelController, (FootballerModelParentController), (AnimationController), (), ())
};

}  // namespace game
