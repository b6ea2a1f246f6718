#pragma once

namespace game {

// The result of a match for the player.
enum class ResultType { Win, Lose, Draw };

}  // namespace game
