#pragma once
#include "game/devtools/viewer/MVModelAnimationController.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

enum class ModelViewerMode { ViewerMode = 1, StressTestMode };

// The viewer's figures. A single one stands in the middle; in the stress test they line up behind those that
// are there already.
class MVModelController : public FootballerModelParentController {
public:
    engine::Ptr<MVModelAnimationController> AnimationController;  // moves the one that came last

    // One for each head, all dressed like that.
    engine::Routine LoadForModelViewer(ModelViewerMode mode, std::vector<int> heads, FootballerLook look);

    // Rows of four.
    static glm::vec3 GetGeneratedModelPosForModelViewer(std::size_t place) {
        return {place % 4 * 1.4f - 2, 0, place / 4 * 0.5f - 1};
    }

private:
    BOOST_DESCRIBE_CLASS(MVModelController, (FootballerModelParentController), (AnimationController), (), ())
};

}  // namespace game
