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
    const char* next = at + 1;
    if (*at == '"' || *at == '\'') return std::min(std::find(next, end, *at), end - 1) + 1;
    if (!IsLetter(*at) && *at != '#') return next;
    next = std::find_if_not(next, end, IsNameCharacter);
    return std::string_view(at, next) == "url" ? std::find(next, end, ')') : next;
}

}  // namespace

std::string ConvertCssLengths(std::string_view style, int pageWidth) {
    std::string converted;
    const char *at = style.data(), *const end = at + style.size();
    while (at != end) {
        float number = 0;
        const char* digits = IsLetter(*at) ? at : std::from_chars(at, end, number).ptr;
        if (digits == at) {
            const char* next = EndOfToken(at, end);
            converted.append(at, next);
            at = next;
            continue;
        }
        const char* next = std::find_if_not(digits, end, IsLetter);
        std::string unit(digits, next);
        std::ranges::transform(unit, unit.begin(), [](unsigned char c) { return std::tolower(c); });
        const auto* known = std::ranges::find(units, unit, &Unit::name);
        if (known == std::end(units)) {
            converted.append(at, digits) += unit;
        } else {
            const float size = known->size > 0 ? known->size : static_cast<float>(pageWidth) / 100;
            converted += std::to_string(number * size) + known->unitForLitehtml;
        }
        at = next;
    }
    return converted;
}

}  // namespace engine
