#pragma once
#include <algorithm>
#include <cctype>
#include <string>
#include <string_view>

namespace sample {

// Returns true if a club name or message contains a forbidden word, ignoring case.
inline bool HasForbiddenWord(std::string_view text) {
    std::string lower(text);
    std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return std::tolower(c); });
    for (std::string_view word : {"cheat", "damn", "idiot", "admin"})
        if (lower.find(word) != std::string::npos) return true;
    return false;
}

// Removes leading and trailing spaces, which on-screen keyboards add automatically.
inline std::string Trim(std::string_view text) {
    bool isTrimmed = false;
    while (!isTrimmed) {
        const std::size_t oldSize = text.size();
        for (std::string_view space : {" ", "\u00a0", "\u3000"}) {
            if (text.starts_with(space)) text.remove_prefix(space.size());
            if (text.ends_with(space)) text.remove_suffix(space.size());
        }
        isTrimmed = text.size() == oldSize;
    }
    return std::string(text);
}

}  // namespace sample
