#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TextMaster.h"

namespace game {

// Every text that the game server delivers, in nine languages. Screens ask the TextManager, which takes the
// texts of the player's language from here.
class TextDatabase : public Database<TextMaster> {
public:
    // The downloaded texts by key; good until the table is set up again.
    static const MasterTextRows& GetDic() { return Table().TextRows(); }
};

}  // namespace game
