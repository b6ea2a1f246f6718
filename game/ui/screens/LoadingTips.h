#pragma once

namespace game {

// Takes the tips that long waits show from the texts of the current language.
void ReadLoadingTips();

}  // namespace game
