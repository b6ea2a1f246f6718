#include "sample/server/PageText.h"

#include <algorithm>
#include <stdexcept>

namespace sample {
namespace {

// Returns the name of a placeholder. `text` starts after its opening brace. Returns an empty string if the
// brace doesn't belong to a placeholder, but for example to a style sheet.
std::string_view PlaceholderName(std::string_view text) {
    constexpr std::string_view nameCharacters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ_0123456789";
    const std::size_t end = text.find_first_not_of(nameCharacters);
    const bool isClosed = end != text.npos && text[end] == '}';
    const bool startsWithDigit = !text.empty() && text[0] <= '9';
    return isClosed && !startsWithDigit ? text.substr(0, end) : "";
}

}  // namespace

std::string FillPage(std::string_view page, const FindText& findText) {
    std::string result;
    for (std::size_t brace = page.find('{'); brace != page.npos; brace = page.find('{')) {
        result += page.substr(0, brace);
        page.remove_prefix(brace + 1);
        const std::string_view name = PlaceholderName(page);
        if (name.empty()) {
            result += '{';
            continue;
        }

        const auto text = findText(name);
        if (!text) throw std::runtime_error("unknown name in a page: " + std::string(name));
        result += FillPage(*text, findText);
        page.remove_prefix(name.size() + 1);
    }
    return result += page;
}

std::string AsParagraphs(std::string text) {
    for (std::size_t lineEnd = text.find('\n'); lineEnd != text.npos; lineEnd = text.find('\n', lineEnd))
        text.replace(lineEnd, 1, "</p><p>");
    return text;
}

}  // namespace sample
