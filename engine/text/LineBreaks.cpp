#include "engine/text/LineBreaks.h"

#include <string_view>

namespace engine {
namespace {

// Returns true for emoji and for Chinese and Japanese characters, which are written without spaces.
bool IsWrittenWithoutSpaces(char32_t c) {
    return (c >= 0x2e80 && c < 0xa4d0) ||  // ideographs, kana and their punctuation
           (c >= 0xf900 && c < 0xfb00) ||  // compatibility ideographs
           (c >= 0xfe30 && c < 0xfe50) ||  // punctuation of vertical text
           (c >= 0xff00 && c < 0xfff0) ||  // full-width and half-width forms
           (c >= 0x1f000 && c < 0x40000);  // emoji and rare ideographs
}
// Japanese uses katakana for foreign words and names, which shouldn't be split between lines.
bool IsKatakana(char32_t c) { return (c >= 0x30a1 && c < 0x30fb) || c == U'ー'; }

bool MayNotBeginLine(char32_t c) {
    constexpr std::u32string_view characters =
        U"、。，．・·‧：；？！)]}）］｝〉》」』】〕〗”’,.:;?!"
        U"ーぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ々…‥%％℃";
    return characters.find(c) != characters.npos;
}
bool MayNotEndLine(char32_t c) {
    constexpr std::u32string_view characters = U"([{（［｛〈《「『【〔〖“‘$￥＄#";
    return characters.find(c) != characters.npos;
}

bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }

// Returns true for punctuation that stays on the same line as the preceding word even if there is a space
// between them, as in "but !" (French) or "5 %" (German).
bool MayNotBeginLineAfterSpace(char32_t c) {
    constexpr std::u32string_view characters = U":;!?%»";
    return characters.find(c) != characters.npos;
}

}  // namespace

bool IsSpace(char32_t c) {
    constexpr char32_t ideographicSpace = 0x3000;
    return c == ' ' || c == ideographicSpace || c == zeroWidthSpace;
}

bool MayBreakBetween(char32_t left, char32_t right) {
    if (IsSpace(right)) return false;  // a line never begins with a space
    if (IsSpace(left)) return !MayNotBeginLineAfterSpace(right);
    if (MayNotBeginLine(right) || MayNotEndLine(left)) return false;
    if (IsKatakana(left) && IsKatakana(right)) return false;
    const bool isHyphen = left == '-' && !IsDigit(right);  // not a minus sign, or part of a score or date
    return isHyphen || IsWrittenWithoutSpaces(left) || IsWrittenWithoutSpaces(right);
}

}  // namespace engine
