#include "sample/server/Texts.h"

#include <algorithm>

#include "game/masterdata/text/LanguageDatabase.h"
#include "game/masterdata/text/TextDatabase.h"

namespace sample {

const PageLanguage& LanguageOf(int languageId) {
    auto master = game::LanguageDatabase::TryGet(languageId);
    auto found = std::ranges::find(pageLanguages, master ? std::string_view(master->LanguageKey) : "text_eng",
                                   &PageLanguage::key);
    return found == std::end(pageLanguages) ? pageLanguages[2] : *found;
}

std::string Translate(int languageId, const std::string& key) {
    using T = game::TextMaster;
    static constexpr game::MasterText T::*columns[] = {&T::TextJpn, &T::TextHkg, &T::TextEng,
                                                       &T::TextTch, &T::TextSch, &T::TextGer,
                                                       &T::TextFra, &T::TextIta, &T::TextSpa};
    T text = game::TextDatabase::Get(key);
    return text.*columns[&LanguageOf(languageId) - pageLanguages];
}

}  // namespace sample
