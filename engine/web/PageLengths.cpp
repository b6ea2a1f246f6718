#include "engine/web/PageLengths.h"

#include <algorithm>
#include <charconv>

namespace engine {

std::string InLines(std::string_view style) {
    std::string lines;
    const char *at = style.data(), *const end = at + style.size();
    while (at != end) {
        float number = 0;
        const char* unit = std::from_chars(at, end, number, std::chars_format::fixed).ptr;
        const std::string_view rest(unit, end);
        const float size = rest.starts_with("px") ? linesOfPixel : rest.starts_with("pt") ? linesOfPoint : 0;
        // In "url(16px.png)" it is no length.
        if (unit != at && size > 0 && !rest.substr(2).starts_with('.')) {
            lines += std::to_string(number * size) + "pt";
            at = unit + 2;
        } else {
            unit = std::max(unit, at + 1);
            lines.append(at, unit);
            at = unit;
        }
    }
    return lines;
}

}  // namespace engine
