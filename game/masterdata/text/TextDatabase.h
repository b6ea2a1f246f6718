#pragma once
#include <functional>

#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TextMaster.h"

namespace game {

// All strings from the game server, in nine languages. Screens use the TextManager instead, which loads the
// strings of the player's language from this table.
class TextDatabase : public Database<TextMaster> {
public:
    // Returns the downloaded rows, indexed by text key. Iterators become invalid when the table is loaded
    // again.
    static const MasterTextRows& GetDic() { return Table().GetStringAllServerList(); }

    // Calls `callback` with each text key and its string in one language. Missing strings are empty.
    // `language` is the index of a text column, from 0 (TextJpn) to 8 (TextSpa).
    static void ForEach(std::size_t language,
                        const std::function<void(std::string_view, std::string_view)>& callback);
};

}  // namespace game
