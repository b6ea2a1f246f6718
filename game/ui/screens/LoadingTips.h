#pragma once

namespace game {

// Reads the tips for the loading screen in the current language.
void ReadLoadingTips();

}  // namespace game
