#include <algorithm>

#include "engine/core/World.h"
#include "engine/text/Font.h"
#include "engine/ui/Text.h"
#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/masterdata/text/LanguageDatabase.h"
#include "game/masterdata/text/TextDatabase.h"

// Loads the strings of one language from the master table into the TextManager.
namespace game {
namespace {

using CjkRegion = engine::Font::CjkRegion;

struct LanguageColumn {
    std::string_view column, code;
    CjkRegion region = CjkRegion::Japan;  // selects the glyph variants of Chinese characters
};

constexpr LanguageColumn languageColumns[] = {
    {"TextJpn", "jpn"},
    {"TextHkg", "hkg", CjkRegion::HongKong},
    {"TextEng", "eng"},
    {"TextTch", "tch", CjkRegion::Taiwan},
    {"TextSch", "sch", CjkRegion::China},
    {"TextGer", "ger"},
    {"TextFra", "fra"},
    {"TextIta", "ita"},
    {"TextSpa", "spa"},
};

// Selects the regional variants of Chinese characters. Also redraws all labels, because even untranslated
// text, such as player names, can contain such characters.
void UseCjkRegion(CjkRegion region) {
    if (region == engine::Font::CurrentCjkRegion()) return;
    engine::Font::SetCjkRegion(region);
    for (const auto& text : engine::World::FindAll<engine::Text>()) text->InvalidateMesh();
}

}  // namespace

int LanguageDatabase::FindAvailable(int language) {
    constexpr int english = 3;
    const std::vector<LanguageMaster> rows = GetAll();
    for (int wanted : {language, english})
        if (std::ranges::count(rows, wanted, &LanguageMaster::Id) > 0) return wanted;
    return rows.empty() ? language : rows[0].Id;
}

// Loads the strings of the current language. They replace built-in strings with the same keys; all other
// built-in strings remain.
void TextManager::LoadMasterText() {
    NowLangauage = LanguageDatabase::FindAvailable(NowLangauage);
    LanguageMaster language = LanguageDatabase::Get(NowLangauage);
    LangauageKey = language.LanguageKey;
    LangauageName = language.LanguageName;
    FontNumber = language.FontType;

    const std::string name = ColumnName();
    const auto column = std::ranges::find(languageColumns, name, &LanguageColumn::column);
    if (column == std::end(languageColumns)) {
        // Log an error for each string that can't be loaded.
        for (std::size_t i = 0; i < TextDatabase::GetDic().Count(); ++i)
            Debug::LogError("Text Get 失敗 : ", name);
        return;
    }

    UseCjkRegion(column->region);
    const std::size_t columnIndex = column - std::begin(languageColumns);
    AddScreenTexts(columnIndex);
    TextDatabase::ForEach(columnIndex, [this](std::string_view key, std::string_view text) {
        DicTexts[std::string(key)] = text;
    });
}

// Converts a language key to a column name: "text_jpn" to "TextJpn".
std::string TextManager::ColumnName() const {
    std::string name;
    bool isWordStart = true;
    for (char c : LangauageKey) {
        const char upperCase = static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
        if (c != '_') name += isWordStart ? upperCase : c;
        isWordStart = c == '_';
    }
    return name;
}

std::string TextManager::Getlanguage() const {
    std::string name = ColumnName();
    for (const LanguageColumn& language : languageColumns)
        if (language.column == name) return std::string(language.code);
    Debug::LogError("Text Get 失敗 : ", name);
    return "jpn";
}

}  // namespace game
