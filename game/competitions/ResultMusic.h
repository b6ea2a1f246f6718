#pragma once
#include "engine/core/Routine.h"

namespace game {

// Starts the music of the fixtures and the standings, and blocks input until it has been loaded. If the
// player comes from the championship screen, the current music continues.
engine::Routine StartResultMusic();

}  // namespace game
