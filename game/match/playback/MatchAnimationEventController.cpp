/*
 * Registers the component; its triggers are defined inline in the header.
 */
#include "game/match/playback/MatchAnimationEventController.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(MatchAnimationEventController)

}  // namespace game
