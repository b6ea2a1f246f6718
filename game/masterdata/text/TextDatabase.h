#pragma once
#include <functional>

#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TextMaster.h"

namespace game {

// All texts from the game server, in nine languages. Screens use the TextManager instead, which loads the
// texts of the player's language from this table.
class TextDatabase : public Database<TextMaster> {
public:
    // Returns the downloaded rows by key. The reference is valid until the table is initialized again.
    static const MasterTextRows& GetDic() { return Table().GetStringAllServerList(); }

    // Calls `callback` with each key and its text in one language, or an empty text if it is missing.
    // `language` is the index of the text column, from 0 to 8.
    static void ForEach(std::size_t language,
                        const std::function<void(std::string_view, std::string_view)>& callback);
};

}  // namespace game
