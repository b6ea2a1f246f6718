#pragma once
#include <vector>

#include "game/masterdata/LevelInfo.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerLevelMaster.h"

namespace game {

// The total experience that a footballer needs for each level. There are several experience curves, called
// level groups. The rarity of a card determines its level group.
class FootballerLevelDatabase : public Database<FootballerLevelMaster> {
public:
    static constexpr int FootballerLevelMin = 1;

    // Return all rows of a level group, in ascending order of level, or the row for a single level.
    static std::vector<FootballerLevelMaster> GetLevelDatas(int levelGroupID);
    static FootballerLevelMaster GetLevelData(int levelGroupID, int level);
    static int GetMaxLevel(int levelGroupID);
    static int GetLevelExp(int levelGroupID, int level);  // total experience required to reach the level

    // Returns the row for the current level of a footballer owned by the player. Defined in
    // UserFootballerManager.cpp.
    static FootballerLevelMaster GetLevelMaster(int userFootballerID);

    // Returns the level and experience of a footballer, as text and gauge for display.
    static LevelInfo GetLevelInfo(int level, int rarityId, int limitBreakNum, int exp);

    // Displays a footballer's level and experience. Returns true if the level cap has been reached.
    static bool DisplayLevelInfo(const engine::Ptr<engine::Text>& levelText,
                                 const engine::Ptr<engine::Text>& expText,
                                 const engine::Ptr<engine::Image>& expBerImage, int level, int rarityId,
                                 int limitBreakNum, int exp);
};

}  // namespace game
