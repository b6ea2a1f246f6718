#pragma once

namespace game {

// Sides of the panel that compares two footballers: the one on the team, and the one coming in.
enum class InfoType { Up, Down };

}  // namespace game
