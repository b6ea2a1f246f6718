#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/LanguageMaster.h"

namespace game {

// The languages to choose from.
class LanguageDatabase : public Database<LanguageMaster> {};

}  // namespace game
