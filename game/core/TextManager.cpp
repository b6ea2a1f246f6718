#include "game/core/TextManager.h"

#include <algorithm>

#include "engine/core/ContentNode.h"
#include "engine/resources/Resources.h"
#include "game/core/Debug.h"
#include "game/core/SaveDataUtility.h"

namespace game {

void TextManager::LocalLoad() {
    if (auto lines = engine::Resources::Text("LocalText/LocalText"))
        AddLocalTexts(*lines);
    else
        Debug::LogError("デバッグテキスト読み込み失敗");
    AddScreenTexts(2);
}

void TextManager::AddLocalTexts(std::string_view lines) {
    while (!lines.empty()) {
        std::string_view line = lines.substr(0, lines.find('\n'));
        lines.remove_prefix(std::min(line.size() + 1, lines.size()));
        auto comma = line.find(',');
        if (comma == std::string_view::npos) continue;
        std::string text(line.substr(comma + 1, line.find(',', comma + 1) - comma - 1));
        for (auto at = text.find("\\n"); at != std::string::npos; at = text.find("\\n", at + 1))
            text.replace(at, 2, "\n");
        DicTexts.try_emplace(std::string(line.substr(0, comma)), std::move(text));
    }
}

void TextManager::AddScreenTexts(std::size_t language) {
    constexpr std::size_t languageCount = 9;
    const std::string file = "LocalText/Screens";
    const auto texts =
        engine::ContentNode::Parse(engine::Resources::Text(file, {".texts"}).value_or("{}"), file);
    for (const auto& [key, languages] : texts.Object()) {
        if (languages.List().size() != languageCount)
            languages.FailExpecting("a text in each of the nine languages");
        DicTexts[key] = languages.List()[language].Text();
    }
}

void TextManager::GetLanguage() { NowLangauage = SaveDataUtility::GetInt(SaveDataUtility::Language); }

const std::string* TextManager::Find(std::string_view key) const {
    if (DicTexts.empty()) {
        Debug::LogError("MANAGER NONE INIT!!! ", key);
        return nullptr;
    }
    auto found = DicTexts.find(std::string(key));
    if (found != DicTexts.end()) return &found->second;
    Debug::LogError(" Key None =  ", key);
    return nullptr;
}

}  // namespace game
