#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace sample {

// A language of strings and web pages. pageLanguages has the same order as the translations in text files.
struct PageLanguage {
    std::string_view key, code;
    bool isLatin = false;
};
inline constexpr PageLanguage pageLanguages[] = {
    {"text_jpn", "ja"},       {"text_hkg", "zh-HK"},    {"text_eng", "en", true},
    {"text_tch", "zh-TW"},    {"text_sch", "zh-CN"},    {"text_ger", "de", true},
    {"text_fra", "fr", true}, {"text_ita", "it", true}, {"text_spa", "es", true},
};

// Replaces each placeholder {NAME} in a page with the string that `findText` returns for it. This string can
// contain further placeholders. Throws an exception if there is no string for a name.
using FindText = std::function<std::optional<std::string>(std::string_view name)>;
std::string FillPage(std::string_view page, const FindText& findText);

std::string AsParagraphs(std::string text);  // turns each line into an HTML paragraph

}  // namespace sample
