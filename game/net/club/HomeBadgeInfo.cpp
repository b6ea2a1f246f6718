/*
 * Registers the HomeBadgeInfo singleton with the engine as a component.
 */
#include "game/net/club/HomeBadgeInfo.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(HomeBadgeInfo)

}  // namespace game
