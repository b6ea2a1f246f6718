/*
 * Builds the viewer's list of animation names from the configured favourites and the motions of
 * the loaded model.
 */
#include "game/devtools/viewer/ModelViwerAnimationList.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/models/Model.h"
#include "game/models/SimpleFootballerModelController.h"

namespace game {

std::vector<std::string> ModelViwerAnimationList::FootballerAnimationList() const {
    const auto model = engine::Model::Load(SimpleFootballerModelController::Motions);
    std::vector<std::string> names = AnimationList;
    for (const auto& motion : model->Motions()) {
        // Compares motions instead of names, so a motion that FindMotion returns for a listed name
        // is not added again.
        auto isSame = [&](const std::string& name) { return model->FindMotion(name) == motion; };
        if (std::ranges::none_of(AnimationList, isSame)) names.push_back(motion->name);
    }
    return names;
}

REGISTER_COMPONENT(ModelViwerAnimationList)

}  // namespace game
