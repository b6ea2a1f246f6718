/*
 * Reduces the list of touches to the phase and position of its first entry, with None and a zero
 * vector if the list is empty.
 */
#include "game/ui/widgets/GetTouches.h"

#include "engine/input/Input.h"

namespace game::GetTouches {

GodPhase GetTouch::GetPhase() {
    const auto& touches = engine::Input::Touches();
    if (touches.empty()) return GodPhase::None;
    switch (touches.front().phase) {
        case engine::Touch::Phase::Began:
            return GodPhase::Began;
        case engine::Touch::Phase::Ended:
            return GodPhase::Ended;
        case engine::Touch::Phase::Stationary:
            return IsEditor ? GodPhase::Moved : GodPhase::Stationary;  // IsEditor is true on a PC
        // Every phase without a case of its own counts as Moved.
        default:
            return GodPhase::Moved;
    }
}

glm::vec3 GetTouch::GetPosition() {
    // The list must be checked first, because front() is undefined for an empty one.
    const auto& touches = engine::Input::Touches();
    return touches.empty() ? glm::vec3(0) : glm::vec3(touches.front().position, 0);
}

}  // namespace game::GetTouches
