#pragma once

namespace engine {

constexpr char32_t zeroWidthSpace = 0x200b;  // invisible, allows a line break

// Returns true if a line may break between two code points. Chinese and Japanese text may break anywhere,
// except next to some punctuation and inside katakana words. Other text may break after spaces and hyphens.
bool MayBreakBetween(char32_t left, char32_t right);

bool IsSpace(char32_t c);

}  // namespace engine
