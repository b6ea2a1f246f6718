/*
 * Registers the screen; its behaviour comes from EventsSceneController and the MatchKind set in
 * the constructor.
 */
#include "game/devtools/SinglePracticeSceneController.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(SinglePracticeSceneController)

}  // namespace game
