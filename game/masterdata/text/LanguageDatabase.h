#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/LanguageMaster.h"

namespace game {

// The languages that a player can choose.
class LanguageDatabase : public Database<LanguageMaster> {
public:
    // Returns the ID `language` if the server supports that language. Otherwise returns English or, if
    // English isn't supported either, the first supported language.
    static int FindAvailable(int language);
};

}  // namespace game
