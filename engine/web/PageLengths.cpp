/*
 * Rewrites the lengths in CSS text into units that the library understands and copies the rest,
 * changing only the case of unknown units. InLines walks the text once: at each position it either
 * reads a number with its unit, or lets EndOfWord say how much to copy untouched. At a page width
 * of 1200, "width: 10px 50vw" becomes "width: 15.000000pt 600.000000px".
 */
#include "engine/web/PageLengths.h"

#include <algorithm>
#include <cctype>
#include <charconv>

namespace engine {
namespace {

struct Unit {
    std::string_view name;
    float size;
    const char* inside = "pt";  // what the library understands
};
// A size of 0 makes InLines take a hundredth of the page's width instead.
constexpr Unit units[] = {{"px", linesOfPixel},         {"pt", linesOfPoint},
                          {"in", 72 * linesOfPoint},    {"cm", 28.3f * linesOfPoint},
                          {"mm", 2.83f * linesOfPoint}, {"ex", 0.5f, "em"},
                          {"ch", 0.5f, "em"},           {"vw", 0, "px"}};  // as many as the screen has

bool IsLetter(unsigned char letter) { return std::isalpha(letter); }
bool IsOfName(unsigned char letter) { return std::isalnum(letter) || letter == '-' || letter == '_'; }

// Behind what has no lengths, though it may look so: "5px", url(320px-Photo.jpg), --w10px, #10c.
const char* EndOfWord(const char* at, const char* end) {
    const char* next = at + 1;
    // An unclosed quote runs to the end of the text: find then returns end, and the min keeps the
    // result from going past it.
    if (*at == '"' || *at == '\'') return std::min(std::find(next, end, *at), end - 1) + 1;
    if (!IsLetter(*at) && *at != '#') return next;
    next = std::find_if_not(next, end, IsOfName);
    return std::string_view(at, next) == "url" ? std::find(next, end, ')') : next;
}

}  // namespace

std::string InLines(std::string_view style, int pageWidth) {
    std::string lines;
    const char *at = style.data(), *const end = at + style.size();
    while (at != end) {
        float number = 0;
        // from_chars would read "inf" or "nan" as a number, so a position at a letter isn't given
        // to it.
        const char* digits = IsLetter(*at) ? at : std::from_chars(at, end, number).ptr;
        if (digits == at) {
            const char* next = EndOfWord(at, end);
            lines.append(at, next);
            at = next;
            continue;
        }
        const char* next = std::find_if_not(digits, end, IsLetter);
        std::string unit(digits, next);
        std::ranges::transform(unit, unit.begin(), [](unsigned char letter) { return std::tolower(letter); });
        const auto* known = std::ranges::find(units, unit, &Unit::name);
        if (known == std::end(units)) {
            // A bare number, a percentage or an "em" ends up here, and its digits keep their
            // spelling.
            lines.append(at, digits) += unit;
        } else {
            const float size = known->size > 0 ? known->size : static_cast<float>(pageWidth) / 100;
            lines += std::to_string(number * size) + known->inside;
        }
        at = next;
    }
    return lines;
}

}  // namespace engine
