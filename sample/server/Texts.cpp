/*
 * Maps a language id to an entry of `pageLanguages`, whose position there then selects the text
 * column for a translation.
 */
#include "sample/server/Texts.h"

#include <algorithm>

#include "game/masterdata/text/LanguageDatabase.h"
#include "game/masterdata/text/TextDatabase.h"

namespace sample {

const PageLanguage& LanguageOf(int languageId) {
    const PageLanguage& english = pageLanguages[2];
    const auto master = game::LanguageDatabase::TryGet(languageId);
    if (!master) return english;

    const auto found =
        std::ranges::find(pageLanguages, std::string_view(master->LanguageKey), &PageLanguage::key);
    return found == std::end(pageLanguages) ? english : *found;
}

std::string Translate(int languageId, const std::string& key) {
    using T = game::TextMaster;
    // Must keep the order of `pageLanguages`: English has index 2 in both, so an unknown id gives
    // `TextEng`.
    static constexpr game::MasterText T::*columns[] = {&T::TextJpn, &T::TextHkg, &T::TextEng,
                                                       &T::TextTch, &T::TextSch, &T::TextGer,
                                                       &T::TextFra, &T::TextIta, &T::TextSpa};

    const T text = game::TextDatabase::Get(key);
    // This works only because `LanguageOf` returns a reference into the array, even for its
    // fallback, and not a copy.
    const auto languageIndex = &LanguageOf(languageId) - pageLanguages;
    return text.*columns[languageIndex];
}

}  // namespace sample
