/*
 * Reads the first touch and the mouse wheel. Without a touch, the position is zero, so callers
 * need GetTouch to tell this from a touch at the origin.
 */
#include "game/core/TouchUtil.h"

#include "engine/input/Input.h"
#include "engine/ui/Pointer.h"

namespace game {

bool TouchUtil::GetTouch() { return !engine::Input::Touches().empty(); }

glm::vec3 TouchUtil::GetPos() {
    return GetTouch() ? glm::vec3(engine::Input::Touches()[0].position, 0) : glm::vec3(0);
}

float TouchUtil::GetScrolle() {
    float amount = 0;
    for (const auto& turn : engine::Input::WheelTurns()) amount += turn.amount.y;
    return amount;
}

bool TouchUtil::IsPointerOverSceneObject() {
    return GetTouch() && engine::PointerSystem::IsOverElement(engine::Input::Touches()[0].finger);
}

}  // namespace game
