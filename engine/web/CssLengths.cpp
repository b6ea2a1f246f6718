#include "engine/web/CssLengths.h"

#include <algorithm>
#include <cctype>
#include <charconv>

namespace engine {
namespace {

// A CSS unit, and its length in a unit that litehtml supports. For example, 1 ch is replaced by 0.5 em.
struct Unit {
    std::string_view name;
    float size;
    const char* unitForLitehtml = "pt";
};
constexpr Unit units[] = {{"px", unitsPerPx},
                          {"pt", unitsPerPt},
                          {"in", 72 * unitsPerPt},
                          {"cm", 28.3f * unitsPerPt},
                          {"mm", 2.83f * unitsPerPt},
                          {"ex", 0.5f, "em"},
                          {"ch", 0.5f, "em"},
                          // "vw" has no fixed length: it is one percent of the page width.
                          {"vw", 0, "px"}};

bool IsLetter(unsigned char c) { return std::isalpha(c); }
bool IsNameCharacter(unsigned char c) { return std::isalnum(c) || c == '-' || c == '_'; }

// Returns the end of a token that isn't a length. Strings, URLs, names and colours are skipped as a whole,
// because they may contain text that looks like a length: "5px", url(320px-Photo.jpg), --w10px, #10c.
const char* EndOfToken(const char* at, const char* end) {
    const bool isString = *at == '"' || *at == '\'';
    if (isString) {
        const char* closingQuote = std::find(at + 1, end, *at);
        return closingQuote == end ? end : closingQuote + 1;
    }
    const bool isNameOrColor = IsLetter(*at) || *at == '#';
    if (!isNameOrColor) return at + 1;

    const char* nameEnd = std::find_if_not(at + 1, end, IsNameCharacter);
    const bool isUrl = std::string_view(at, nameEnd) == "url";
    return isUrl ? std::find(nameEnd, end, ')') : nameEnd;
}

}  // namespace

std::string ConvertCssLengths(std::string_view style, int pageWidth) {
    std::string converted;
    const char* at = style.data();
    const char* const end = at + style.size();
    while (at != end) {
        // Letters are never read as a number, because from_chars would accept "inf" and "nan".
        float number = 0;
        const char* numberEnd = IsLetter(*at) ? at : std::from_chars(at, end, number).ptr;
        const bool isNumber = numberEnd != at;
        if (!isNumber) {
            const char* tokenEnd = EndOfToken(at, end);
            converted.append(at, tokenEnd);
            at = tokenEnd;
            continue;
        }

        const char* unitEnd = std::find_if_not(numberEnd, end, IsLetter);
        std::string unitName(numberEnd, unitEnd);
        std::ranges::transform(unitName, unitName.begin(), [](unsigned char c) { return std::tolower(c); });
        const auto* unit = std::ranges::find(units, unitName, &Unit::name);
        if (unit == std::end(units)) {
            converted.append(at, numberEnd);
            converted += unitName;
        } else {
            const float size = unit->size > 0 ? unit->size : static_cast<float>(pageWidth) / 100;
            converted += std::to_string(number * size) + unit->unitForLitehtml;
        }
        at = unitEnd;
    }
    return converted;
}

}  // namespace engine
