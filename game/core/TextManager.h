#pragma once
#include <string>
#include <string_view>
#include <unordered_map>

#include "game/core/Format.h"
#include "game/core/SingletonSimple.h"

namespace game {

// All strings displayed to the player in the current language, by key. Built-in strings are used until those
// from the game server have been loaded. If a key has no string, the key itself is displayed.
class TextManager : public SingletonSimple<TextManager> {
public:
    std::unordered_map<std::string, std::string> DicTexts;
    std::string LangauageKey;  // column of the text table for the current language, for example "text_jpn"
    std::string LangauageName = "日本語";
    int FontNumber = 0;    // 0 for languages that need CJK fonts, 1 for languages with Latin script
    int NowLangauage = 2;  // ID of the current language in the language table

    // Load the strings from LocalText/LocalText. Each line has the form KEY,TEXT. If a key occurs more than
    // once, the first line is used.
    void LocalLoad();
    void AddLocalTexts(std::string_view lines);
    // Adds the strings from LocalText/Screens, which contains each string in nine languages. The index is
    // that of the language in this file, for example 2 for English.
    void AddScreenTexts(std::size_t languageIndex);

    // Reads the player's language from the settings.
    void GetLanguage();
    // Loads the game server's strings in the current language. If the server doesn't support this language,
    // switches to another one. Implemented in masterdata/text/MasterText.cpp.
    void LoadMasterText();

    void Initialize() { DicTexts.clear(); }  // removes all strings

    // Returns the string with the given key, with its placeholders replaced by the arguments, if any.
    template <class... Arguments>
    std::string GetString(std::string_view key, const Arguments&... arguments) const {
        const std::string* text = Find(key);
        if (!text) return DicTexts.empty() ? "NONE INIT" : std::string(key);
        if constexpr (sizeof...(Arguments) == 0)
            return *text;
        else
            return Format(*text, arguments...);
    }
    // Returns true if there is a string with this key.
    bool IsKeyCheck(std::string_view key) const { return DicTexts.contains(std::string(key)); }

    // Returns the folder name for asset bundles in the current language, such as "jpn" or "eng".
    std::string Getlanguage() const;

private:
    const std::string* Find(std::string_view key) const;  // null if the key doesn't exist
    std::string ColumnName() const;
};

template <class... Arguments>
std::string TextOf(std::string_view key, const Arguments&... arguments) {
    return TextManager::Instance().GetString(key, arguments...);
}

}  // namespace game
