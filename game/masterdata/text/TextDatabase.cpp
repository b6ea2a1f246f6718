/*
 * Passes the key and one language's string of each text row to a callback, choosing the column
 * through an array of member function pointers.
 */
#include "game/masterdata/text/TextDatabase.h"

#include "game/masterdata/frame/MasterTables.h"
#include "generated/masterdata/m_text_generated.h"

namespace game {

void TextDatabase::ForEach(std::size_t language,
                           const std::function<void(std::string_view, std::string_view)>& callback) {
    using View = MasterData::TextServer;
    // Keep this order the same as languageColumns in MasterText.cpp, which supplies the index: 2
    // is TextEng in both.
    constexpr const flatbuffers::String* (View::*columns[])()
        const = {&View::TextJpn, &View::TextHkg, &View::TextEng, &View::TextTch, &View::TextSch,
                 &View::TextGer, &View::TextFra, &View::TextIta, &View::TextSpa};
    for (MasterRows::Row row : GetDic()) {
        const View& strings = As<View>(row);
        const auto* text = language < std::size(columns) ? (strings.*columns[language])() : nullptr;
        // The views point into the table's data, so callbacks must copy what they keep.
        callback(strings.TextKey()->string_view(), text ? text->string_view() : std::string_view());
    }
}

}  // namespace game
