#pragma once

namespace game {

// The two halves of the comparison panel.
enum class InfoType { Up, Down };

}  // namespace game
