#pragma once
#include <string>
#include <string_view>
#include <unordered_map>

#include "game/core/Format.h"
#include "game/core/SingletonSimple.h"

namespace game {

// Every text that the player sees, by key and in the current language. Built-in texts serve until the master
// texts are there; a key without a text shows itself.
class TextManager : public SingletonSimple<TextManager> {
public:
    std::unordered_map<std::string, std::string> DicTexts;
    std::string LangauageKey;  // the language's column in the text table, like "text_jpn"
    std::string LangauageName = "日本語";
    int FontNumber = 0;    // 0: written in CJK characters, 1: in Latin letters
    int NowLangauage = 2;  // row of the language table

    // Built-in texts: a line each, key and text separated by a comma; the first line of a key counts.
    void LocalLoad();
    void AddLocalTexts(std::string_view lines);
    // The client's own texts, in one of the nine languages; before the master texts come, in English.
    void AddOwnTexts(std::size_t language);

    // The language chosen in the settings; LoadMasterText (see masterdata/text) then takes the master texts
    // of that language, or of another one when the server lacks it.
    void GetLanguage();
    void LoadMasterText();

    void Initialize() { DicTexts.clear(); }

    // The text, its placeholders filled when arguments are given.
    template <class... Arguments>
    std::string GetString(std::string_view key, const Arguments&... arguments) const {
        const std::string* text = Find(key);
        if (!text) return DicTexts.empty() ? "NONE INIT" : std::string(key);
        if constexpr (sizeof...(Arguments) == 0)
            return *text;
        else
            return Format(*text, arguments...);
    }
    bool IsKeyCheck(std::string_view key) const { return DicTexts.contains(std::string(key)); }

    // "jpn", "eng"…: the folder of bundles in the current language.
    std::string Getlanguage() const;

private:
    const std::string* Find(std::string_view key) const;  // logs a key that is not there
    std::string ColumnName() const;
};

// The text of a key, for whoever shows it.
template <class... Arguments>
std::string TextOf(std::string_view key, const Arguments&... arguments) {
    return TextManager::Instance().GetString(key, arguments...);
}

}  // namespace game
