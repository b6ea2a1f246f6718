#include "engine/web/CssLengths.h"

#include <algorithm>
#include <cctype>
#include <charconv>

namespace engine {
namespace {

// A CSS unit, and its length in a unit that litehtml supports. For example, 1 ch is replaced by 0.5 em.
struct Unit {
    std::string_view name;
    float length;
    const char* unitForLitehtml = "pt";
};
constexpr Unit units[] = {
    {"px", unitsPerPx},         {"pt", unitsPerPt}, {"in", 72 * unitsPerPt}, {"cm", 28.3f * unitsPerPt},
    {"mm", 2.83f * unitsPerPt}, {"ex", 0.5f, "em"}, {"ch", 0.5f, "em"},
};

bool IsLetter(unsigned char c) { return std::isalpha(c); }
bool IsNameCharacter(unsigned char c) { return std::isalnum(c) || c == '-' || c == '_'; }

// Returns the end of a token that isn't a length. Strings, URLs, names and colours are skipped as a whole,
// because they may contain text that looks like a length: "5px", url(320px-Photo.jpg), --w10px, #10c.
const char* EndOfToken(const char* token, const char* end) {
    const bool isString = *token == '"' || *token == '\'';
    if (isString) {
        const char* closingQuote = std::find(token + 1, end, *token);
        return closingQuote == end ? end : closingQuote + 1;
    }
    const bool isNameOrColor = IsLetter(*token) || *token == '#';
    if (!isNameOrColor) return token + 1;

    const char* nameEnd = std::find_if_not(token + 1, end, IsNameCharacter);
    const bool isUrl = std::string_view(token, nameEnd) == "url";
    return isUrl ? std::find(nameEnd, end, ')') : nameEnd;
}

// Returns the length in a unit that litehtml supports, or an empty string if the CSS unit needs no
// conversion.
std::string ConvertLength(float number, std::string_view unitName, int pageWidth) {
    if (unitName == "vw") {  // one percent of the page width
        const float unitLength = static_cast<float>(pageWidth) / 100;
        return std::to_string(number * unitLength) + "px";
    }
    const auto* unit = std::ranges::find(units, unitName, &Unit::name);
    if (unit == std::end(units)) return "";
    return std::to_string(number * unit->length) + unit->unitForLitehtml;
}

}  // namespace

std::string ConvertCssLengths(std::string_view style, int pageWidth) {
    std::string converted;
    const char* token = style.data();
    const char* const end = token + style.size();
    while (token != end) {
        // Letters are never read as a number, because from_chars would accept "inf" and "nan".
        float number = 0;
        const char* numberEnd = IsLetter(*token) ? token : std::from_chars(token, end, number).ptr;
        const bool isNumber = numberEnd != token;
        if (!isNumber) {
            const char* tokenEnd = EndOfToken(token, end);
            converted.append(token, tokenEnd);
            token = tokenEnd;
            continue;
        }

        const char* unitEnd = std::find_if_not(numberEnd, end, IsLetter);
        std::string unitName(numberEnd, unitEnd);
        std::ranges::transform(unitName, unitName.begin(), [](unsigned char c) { return std::tolower(c); });
        const std::string length = ConvertLength(number, unitName, pageWidth);
        if (length.empty())
            converted.append(token, numberEnd).append(unitName);
        else
            converted += length;
        token = unitEnd;
    }
    return converted;
}

}  // namespace engine
