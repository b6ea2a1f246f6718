#pragma once
#include <set>

#include "engine/core/ContentNode.h"

namespace sample {

// Returns the numbers of the placeholders in a string, such as {0} and {1:#,0}.
inline std::set<char> PlaceholdersIn(const std::string& text) {
    std::set<char> numbers;
    for (std::size_t start = text.find('{'); start != text.npos; start = text.find('{', start + 1))
        if (const char number = text[start + 1]; number >= '0' && number <= '9') numbers.insert(number);
    return numbers;
}

// Returns a localized string in all nine languages, in the order of the columns of m_text. The file contains
// it as a list of nine strings, a list of four strings (Japanese, Traditional Chinese, Simplified Chinese,
// and all other languages), or a single string for all languages.
inline std::vector<engine::ContentNode> ExpandTexts(const engine::ContentNode& texts) {
    constexpr std::size_t languageCount = 9;
    if (texts.Is(engine::ContentNode::Kind::Text))
        return std::vector<engine::ContentNode>(languageCount, texts);

    const auto& list = texts.List();
    if (list.size() != languageCount && list.size() != 4)
        texts.FailExpecting("a text, or a list of four or nine texts instead of " +
                            std::to_string(list.size()));
    for (const engine::ContentNode& text : list) {
        if (text.Text().empty()) text.FailExpecting("a text in every language");
        if (PlaceholdersIn(text.text) != PlaceholdersIn(list.front().text))
            text.FailExpecting("the same placeholders as in the other languages: " + text.text);
    }
    if (list.size() == languageCount) return list;
    const auto &japanese = list[0], &traditional = list[1], &simplified = list[2], &other = list[3];
    return {japanese, traditional, other, traditional, simplified, other, other, other, other};
}

}  // namespace sample
