#pragma once
#include <string_view>

namespace sample {

// Removes the player's data from the device, so that the client registers a new club. Needed when the world
// that the club belonged to no longer exists.
void ForgetPlayer();

// Stores a setting on the device, before the client starts or while it runs.
void StoreSetting(std::string_view key, int value);

// Selects the system's language for the game if the device has no valid settings yet. The game's own default
// is Traditional Chinese.
void UseSystemLanguage();

// Enables all graphics options of matches if rendering is hardware-accelerated. Meant for new devices.
void EnableAllGraphics();

// Maps a system language code ("zh-TW") to a row of m_language. Returns English if the game doesn't support
// the language.
int LanguageFor(std::string_view code);

}  // namespace sample
