#pragma once
#include <algorithm>
#include <cctype>
#include <string>
#include <string_view>

namespace sample {

// Whether a club name or message holds a word that the game server doesn't allow, in any letter case.
inline bool HasForbiddenWord(std::string_view text) {
    std::string lower(text);
    std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return std::tolower(c); });
    for (std::string_view word : {"cheat", "damn", "idiot", "admin"})
        if (lower.find(word) != std::string::npos) return true;
    return false;
}

}  // namespace sample
