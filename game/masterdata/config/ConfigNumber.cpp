#include "game/masterdata/config/ConfigNumber.h"

#include <string>

#include "game/core/ParseNumber.h"

namespace game {
namespace {

std::string_view Trim(std::string_view text) {
    constexpr std::string_view space = " \t\n\v\f\r";
    const std::size_t first = text.find_first_not_of(space);
    if (first == std::string_view::npos) return {};

    const std::size_t last = text.find_last_not_of(space);
    return text.substr(first, last - first + 1);
}

// Remove a prefix or suffix and the white space next to it. Return false if the text doesn't have it.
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

struct SignCounts {
    int minus = 0;
    int plus = 0;
};

// Removes signs at both ends of the text and counts them.
void ConsumeSigns(std::string_view& text, SignCounts& signs) {
    if (ConsumePrefix(text, "-")) ++signs.minus;
    if (ConsumePrefix(text, "+")) ++signs.plus;
    if (ConsumeSuffix(text, "-")) ++signs.minus;
    if (ConsumeSuffix(text, "+")) ++signs.plus;
}

void ConsumeCurrencySymbol(std::string_view& text) {
    for (std::string_view currency : {"¤", "$", "¥", "€", "£"})
        if (ConsumePrefix(text, currency) || ConsumeSuffix(text, currency)) return;
}

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// Removes thousands separators, as in "1,500.5". Keeps misplaced commas (at the start or in the fraction),
// which causes the number to be rejected as malformed.
std::string RemoveThousandsSeparators(std::string_view text) {
    std::string result;
    bool isWholePart = true;
    for (char c : text) {
        if (!IsDigit(c) && c != ',') isWholePart = false;
        const bool isSeparator = c == ',' && isWholePart && !result.empty();
        if (!isSeparator) result += c;
    }
    return result;
}

}  // namespace

std::optional<int> ParseConfigInt(std::string_view text) {
    text = Trim(text);
    if (text.starts_with("+-")) return std::nullopt;

    if (text.starts_with('+')) text.remove_prefix(1);  // ParseNumber only accepts a minus sign
    return ParseNumber<int>(text);
}

std::optional<float> ParseConfigFloat(std::string_view text) {
    text = Trim(text);
    SignCounts signs;
    const bool isInParentheses = text.starts_with('(') && text.ends_with(')');
    if (isInParentheses) {
        text = Trim(text.substr(1, text.size() - 2));
        ++signs.minus;
    }

    // Two passes are needed, because the sign can come before or after the currency symbol: "-$5" or "$-5".
    for (int pass = 0; pass < 2; ++pass) {
        ConsumeSigns(text, signs);
        ConsumeCurrencySymbol(text);
    }
    if (signs.minus + signs.plus > 1) return std::nullopt;

    const bool startsWithNumber = !text.empty() && (IsDigit(text[0]) || text[0] == '.');
    if (!startsWithNumber) return std::nullopt;

    const std::optional<double> number = ParseNumber<double>(RemoveThousandsSeparators(text));
    if (!number) return std::nullopt;
    return static_cast<float>(signs.minus > 0 ? -*number : *number);
}

}  // namespace game
