#pragma once

namespace game {

// The two halves of the panel that compares two footballers on the squad screen.
enum class InfoType { Up, Down };

}  // namespace game
