#pragma once

namespace engine {

// Whether a line may end between two letters. Chinese and Japanese break anywhere but around some of their
// punctuation and in words of katakana; other words stay whole.
bool MayBreakBetween(char32_t left, char32_t right);

bool IsSpace(char32_t letter);

}  // namespace engine
