#pragma once
#include <string_view>

namespace sample {

// For a device whose world is gone: it founds a club in the new one.
void ForgetPlayer();

// Keeps a setting on the device before the client starts, or while it runs.
void KeepSetting(std::string_view key, int value);

// On a device that has no settings yet, or has damaged ones, the game begins in the machine's own language.
// (By itself it speaks Traditional Chinese.)
void SpeakMachinesLanguage();

// On a new device a match has all there is to see, where a graphics card draws it.
void ShowAllGraphics();

// The row of m_language for a language with its country ("zh-TW"): English for one that the game hasn't got.
int LanguageFor(std::string_view code);

}  // namespace sample
