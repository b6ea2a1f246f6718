#include "game/ui/dialog/DialogBaseHelper.h"

#include "engine/core/Register.h"

namespace game {

void DialogBaseHelper::OnCreatedBase(std::string name, engine::Ptr<engine::SceneObject> instance) {
    if (name == "Base" && instance) BackGroundColor = instance->Get<engine::Gradient>();
}

REGISTER_COMPONENT(DialogBaseHelper)

}  // namespace game
