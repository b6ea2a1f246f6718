#pragma once

namespace game {

// The result of a match from the player's perspective.
enum class ResultType { Win, Lose, Draw };

}  // namespace game
