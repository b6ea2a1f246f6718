#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/LanguageMaster.h"

namespace game {

// The languages to choose from.
class LanguageDatabase : public Database<LanguageMaster> {
public:
    // This language if the server has it, else one that it has: English rather than another.
    static int FindAvailable(int language);
};

}  // namespace game
