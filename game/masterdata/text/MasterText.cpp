#include <algorithm>

#include "engine/core/World.h"
#include "engine/text/Font.h"
#include "engine/ui/Text.h"
#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/masterdata/text/LanguageDatabase.h"
#include "game/masterdata/text/TextDatabase.h"

// How the texts of the master table come to the text manager, in one of its languages.
namespace game {
namespace {

using Forms = engine::Font::Forms;

struct LanguageColumn {
    std::string_view column, code;
    Forms forms = Forms::Japan;  // of Chinese letters, also in players' names
};

constexpr LanguageColumn languageColumns[] = {
    {"TextJpn", "jpn"},
    {"TextHkg", "hkg", Forms::HongKong},
    {"TextEng", "eng"},
    {"TextTch", "tch", Forms::Taiwan},
    {"TextSch", "sch", Forms::China},
    {"TextGer", "ger"},
    {"TextFra", "fra"},
    {"TextIta", "ita"},
    {"TextSpa", "spa"},
};

// Names stay on the screen when the language changes, but their letters may look different then.
void UseForms(Forms forms) {
    if (forms == engine::Font::CurrentForms()) return;
    engine::Font::SetForms(forms);
    for (const auto& text : engine::World::FindAll<engine::Text>()) text->Redraw();
}

}  // namespace

int LanguageDatabase::FindAvailable(int language) {
    constexpr int english = 3;
    const std::vector<LanguageMaster> rows = GetAll();
    for (int wanted : {language, english})
        if (std::ranges::count(rows, wanted, &LanguageMaster::Id) > 0) return wanted;
    return rows.empty() ? language : rows[0].Id;
}

// Texts whose keys the master table lacks stay: those built into the client.
void TextManager::LoadMasterText() {
    NowLangauage = LanguageDatabase::FindAvailable(NowLangauage);
    LanguageMaster language = LanguageDatabase::Get(NowLangauage);
    LangauageKey = language.LanguageKey;
    LangauageName = language.LanguageName;
    FontNumber = language.FontType;
    std::string name = ColumnName();
    auto column = std::ranges::find(languageColumns, name, &LanguageColumn::column);
    if (column != std::end(languageColumns)) {
        UseForms(column->forms);
        AddOwnTexts(column - std::begin(languageColumns));
    }
    TextDatabase::ForEach(column - std::begin(languageColumns),
                          [&](std::string_view key, std::string_view text) {
                              if (column == std::end(languageColumns))
                                  Debug::LogError("Text Get 失敗 : ", name);
                              else
                                  DicTexts[std::string(key)] = text;
                          });
}

// "text_jpn" names the column TextJpn.
std::string TextManager::ColumnName() const {
    std::string name;
    bool first = true;
    for (char c : LangauageKey) {
        if (c != '_') name += first ? static_cast<char>(std::toupper(static_cast<unsigned char>(c))) : c;
        first = c == '_';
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
