#pragma once
#include "engine/core/ContentNode.h"

namespace sample {

// Returns a localized string in all nine languages, in the order of the columns of m_text. The file contains
// it as a list of nine strings, a list of four strings (Japanese, Traditional Chinese, Simplified Chinese,
// and all other languages), or a single string for all languages.
inline std::vector<engine::ContentNode> ExpandTexts(const engine::ContentNode& texts) {
    constexpr std::size_t languageCount = 9;
    if (texts.Is(engine::ContentNode::Kind::Text))
        return std::vector<engine::ContentNode>(languageCount, texts);

    const auto& list = texts.List();
    if (list.size() == languageCount) return list;
    if (list.size() != 4) texts.FailExpecting("a text, or a list of four or nine texts");
    const auto &japanese = list[0], &traditional = list[1], &simplified = list[2], &other = list[3];
    return {japanese, traditional, other, traditional, simplified, other, other, other, other};
}

}  // namespace sample
