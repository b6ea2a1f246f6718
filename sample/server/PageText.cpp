#include "sample/server/PageText.h"

#include <algorithm>
#include <stdexcept>

namespace sample {

std::string FillPage(std::string_view page, const FindText& findText) {
    constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ_0123456789";
    std::string result;
    for (std::size_t open; (open = page.find('{')) != page.npos;) {
        std::size_t close = page.find_first_not_of(letters, open + 1);
        result += page.substr(0, open);
        if (close == page.npos || page[close] != '}' || close == open + 1 || page[open + 1] <= '9') {
            result += '{';
            page.remove_prefix(open + 1);
            continue;
        }
        std::string_view name = page.substr(open + 1, close - open - 1);
        auto text = findText(name);
        if (!text) throw std::runtime_error("unknown name in a page: " + std::string(name));
        result += FillPage(*text, findText);
        page.remove_prefix(close + 1);
    }
    return result += page;
}

std::string AsParagraphs(std::string text) {
    for (std::size_t at = 0; (at = text.find('\n', at)) != text.npos;) text.replace(at, 1, "</p><p>");
    return text;
}

}  // namespace sample
