#pragma once

namespace game {

// How a match ended for the player.
enum class ResultType { Win, Lose, Draw };

}  // namespace game
