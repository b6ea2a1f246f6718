#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/SkillMaster.h"

namespace game {

// What each skill is called and looks like. How it acts stands under the same id in SkillNormalDatabase and,
// if it is a captain's, in MasterSkillCaptainDatabase.
class SkillDatabase : public Database<SkillMaster> {
public:
    static constexpr const char* SkillIconAtlasPath = "Atlases/CommonAtlas";
};

}  // namespace game
