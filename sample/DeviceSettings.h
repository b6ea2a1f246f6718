#pragma once
#include <string_view>

namespace sample {

// Removes the player's data from the device, so the client registers a new club. Needed if the sample world
// that the player's club belonged to no longer exists.
void ForgetPlayer();

// Stores a setting on the device. Can be called before the client starts and while it runs.
void StoreSetting(std::string_view key, int value);

// Sets the game to the system's language, unless the player has already chosen a language. Without this call,
// the game starts in Traditional Chinese.
void UseSystemLanguage();

// Enables the high resolution and the shadows of matches if rendering is hardware-accelerated. Meant for
// devices without stored settings.
void EnableAllGraphics();

// Returns the id in m_language for a system language code such as "zh-TW". Returns English if the game
// doesn't support the language.
int LanguageFor(std::string_view code);

}  // namespace sample
