#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/SkillMaster.h"

namespace game {

// Names and icons of all skills. Their effects are stored under the same ID in SkillNormalDatabase or, for
// captain skills, in MasterSkillCaptainDatabase.
class SkillDatabase : public Database<SkillMaster> {
public:
    static constexpr const char* SkillIconAtlasPath = "Atlases/CommonAtlas";
};

}  // namespace game
