#pragma once
#include <string_view>

namespace sample {

// Removes the player's data from the device, so the client registers a new club. Needed if the sample world
// that the player's club belonged to no longer exists.
void ForgetPlayer();

// Stores a setting on the device. Can be called before the client starts and while it runs.
void StoreSetting(std::string_view key, int value);

// Makes the system's language the default language of the game. Without this call, the default is Traditional
// Chinese. A language that the player has already chosen stays.
void UseSystemLanguage();

// Enables the high resolution and the shadows of matches if rendering is hardware-accelerated. Meant for
// devices without stored settings.
void EnableAllGraphics();

// Maps a system language code ("zh-TW") to a row of m_language. Returns English if the game doesn't support
// the language.
int LanguageFor(std::string_view code);

}  // namespace sample
