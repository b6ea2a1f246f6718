#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/LanguageMaster.h"

namespace game {

// The languages that players can choose.
class LanguageDatabase : public Database<LanguageMaster> {
public:
    // Returns `language` if the server supports it. Otherwise, returns the ID of English or, if English isn't
    // supported either, of the first supported language.
    static int FindAvailable(int language);
};

}  // namespace game
