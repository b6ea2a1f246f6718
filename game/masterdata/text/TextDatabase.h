#pragma once
#include <functional>

#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TextMaster.h"

namespace game {

// Every text that the game server delivers, in nine languages. Screens ask the TextManager, which takes the
// texts of the player's language from here.
class TextDatabase : public Database<TextMaster> {
public:
    // The downloaded texts by key; good until the table is set up again.
    static const MasterTextRows& GetDic() { return Table().GetStringAllServerList(); }

    // Every key with its text in one language (0 to 8, in the order of the record); an absent one is empty.
    static void ForEach(std::size_t language,
                        const std::function<void(std::string_view, std::string_view)>& take);
};

}  // namespace game
