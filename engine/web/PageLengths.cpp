#include "engine/web/PageLengths.h"

#include <algorithm>
#include <charconv>

namespace engine {
namespace {

struct Unit {
    std::string_view name;
    float size;
    const char* inside = "pt";  // what the library understands
};
constexpr Unit units[] = {{"px", linesOfPixel},         {"pt", linesOfPoint},
                          {"in", 72 * linesOfPoint},    {"cm", 28.3f * linesOfPoint},
                          {"mm", 2.83f * linesOfPoint}, {"ex", 0.5f, "em"},
                          {"ch", 0.5f, "em"},           {"vw", 0, "px"}};  // as many as the screen has

}  // namespace

std::string InLines(std::string_view style, int pageWidth) {
    std::string lines;
    const char *at = style.data(), *const end = at + style.size();
    while (at != end) {
        float number = 0;
        const char* unit = std::from_chars(at, end, number, std::chars_format::fixed).ptr;
        const auto* known = std::ranges::find(units, std::string_view(unit, end).substr(0, 2), &Unit::name);
        if (unit != at && known != std::end(units)) {
            const float size = known->size > 0 ? known->size : static_cast<float>(pageWidth) / 100;
            lines += std::to_string(number * size) + known->inside;
            at = unit + 2;
        } else {
            unit = std::max(unit, at + 1);
            // An address has no lengths: "url(320px-Photo.jpg)".
            if (std::string_view(at, end).starts_with("url(")) unit = std::find(at, end, ')');
            lines.append(at, unit);
            at = unit;
        }
    }
    return lines;
}

}  // namespace engine
