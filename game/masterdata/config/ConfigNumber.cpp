#include "game/masterdata/config/ConfigNumber.h"

#include <string>

#include "game/core/ParseNumber.h"

namespace game {
namespace {

std::string_view Trim(std::string_view text) {
    constexpr std::string_view space = " \t\n\v\f\r";
    auto first = text.find_first_not_of(space);
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(space) - first + 1);
}

bool ConsumePrefix(std::string_view& text, std::string_view prefix) {
    if (!text.starts_with(prefix)) return false;
    text = Trim(text.substr(prefix.size()));
    return true;
}

bool ConsumeSuffix(std::string_view& text, std::string_view suffix) {
    if (!text.ends_with(suffix)) return false;
    text = Trim(text.substr(0, text.size() - suffix.size()));
    return true;
}

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// Removes thousands separators, as in "1,500.5". Keeps misplaced commas (at the start or in the fraction),
// which causes the number to be rejected as malformed.
std::string RemoveThousandsSeparators(std::string_view text) {
    std::string digits;
    bool isWhole = true;
    for (char c : text) {
        isWhole &= IsDigit(c) || c == ',';
        if (c != ',' || !isWhole || digits.empty()) digits += c;
    }
    return digits;
}

}  // namespace

std::optional<int> ParseConfigInt(std::string_view text) {
    text = Trim(text);
    if (text.starts_with('+')) {
        text.remove_prefix(1);
        if (text.starts_with('-')) return std::nullopt;
    }
    return ParseNumber<int>(text);
}

std::optional<float> ParseConfigFloat(std::string_view text) {
    text = Trim(text);
    bool isNegative = false, isSigned = false;
    auto acceptSign = [&](bool isPresent, bool negative) {
        if (!isPresent) return true;
        if (isSigned) return false;
        isSigned = true;
        isNegative = negative;
        return true;
    };
    if (text.starts_with('(') && text.ends_with(')')) {
        text = Trim(text.substr(1, text.size() - 2));
        acceptSign(true, true);
    }
    // Two passes are needed, because the sign can come before or after the currency symbol: "-$5" or "$-5".
    for (int pass = 0; pass < 2; pass++) {
        if (!acceptSign(ConsumePrefix(text, "-"), true) || !acceptSign(ConsumePrefix(text, "+"), false))
            return std::nullopt;
        if (!acceptSign(ConsumeSuffix(text, "-"), true) || !acceptSign(ConsumeSuffix(text, "+"), false))
            return std::nullopt;
        for (std::string_view currency : {"¤", "$", "¥", "€", "£"})
            if (ConsumePrefix(text, currency) || ConsumeSuffix(text, currency)) break;
    }
    if (text.empty() || !(IsDigit(text[0]) || text[0] == '.')) return std::nullopt;
    auto value = ParseNumber<double>(RemoveThousandsSeparators(text));
    if (!value) return std::nullopt;
    return static_cast<float>(isNegative ? -*value : *value);
}

}  // namespace game
