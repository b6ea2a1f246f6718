/*
 * Fills the table of displayed strings from two built-in resources and looks strings up in it.
 * Lines of the first resource don't replace existing keys, while the screen strings do, so the
 * latter win if both contain a key.
 */
#include "game/core/TextManager.h"

#include <algorithm>

#include "engine/core/ContentNode.h"
#include "engine/device/Device.h"
#include "engine/resources/Resources.h"
#include "engine/text/Font.h"
#include "game/core/Debug.h"
#include "game/core/SaveDataUtility.h"

namespace game {

namespace {

// Replaces "\n" (a backslash and a letter) with line breaks.
std::string UnescapeLineBreaks(std::string text) {
    constexpr std::string_view escaped = "\\n";
    std::size_t position = text.find(escaped);
    while (position != text.npos) {
        text.replace(position, escaped.size(), "\n");
        // Continues behind the inserted line break. The text shrinks by one character with each
        // replacement.
        position = text.find(escaped, position + 1);
    }
    return text;
}

}  // namespace

void TextManager::LocalLoad() {
    if (auto lines = engine::Resources::Text("LocalText/LocalText"))
        AddLocalTexts(*lines);
    else
        Debug::LogError("デバッグテキスト読み込み失敗");

    constexpr std::size_t english = 2;
    AddScreenTexts(english);

    // These strings are in English, but also include messages in Traditional Chinese and Japanese, which are
    // displayed on devices in these languages.
    using Region = engine::Font::CjkRegion;
    // Han characters that share a code point can be drawn differently in Taiwan and Japan. Devices
    // in languages other than Chinese get the Japanese shapes.
    const bool isChinese = engine::TheDevice().language->Code().starts_with("zh");
    engine::Font::SetCjkRegion(isChinese ? Region::Taiwan : Region::Japan);
}

void TextManager::AddLocalTexts(std::string_view lines) {
    while (!lines.empty()) {
        const std::string_view line = lines.substr(0, lines.find('\n'));
        // The last line may have no line break. With "B,2" left, line.size() + 1 is 4, but only 3
        // characters can be removed.
        lines.remove_prefix(std::min(line.size() + 1, lines.size()));

        const std::size_t comma = line.find(',');
        if (comma == line.npos) continue;
        const std::string_view key = line.substr(0, comma);
        std::string_view text = line.substr(comma + 1);
        text = text.substr(0, text.find(','));  // further columns are ignored
        DicTexts.try_emplace(std::string(key), UnescapeLineBreaks(std::string(text)));
    }
}

void TextManager::AddScreenTexts(std::size_t languageIndex) {
    constexpr std::size_t languageCount = 9;
    const std::string file = "LocalText/Screens";
    // Without the file, an empty object is parsed and no strings are added.
    const std::string content = engine::Resources::Text(file, {".texts"}).value_or("{}");
    const engine::ContentNode textsByKey = engine::ContentNode::Parse(content, file);
    for (const auto& [key, texts] : textsByKey.Object()) {
        if (texts.List().size() != languageCount) texts.FailExpecting("a text in each of the nine languages");
        DicTexts[key] = texts.List()[languageIndex].Text();
    }
}

void TextManager::GetLanguage() { NowLangauage = SaveDataUtility::GetInt(SaveDataUtility::Language); }

// The pointer refers to the string in DicTexts and becomes invalid when Initialize clears the
// table. An empty table is reported separately, since every key would be missing then.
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
