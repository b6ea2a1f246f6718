#pragma once
#include <vector>

#include "game/masterdata/LevelInfo.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerLevelMaster.h"

namespace game {

// How much experience each level takes. The levels form groups, one for each curve; the rarity of a card
// names its group. Experience is counted from the first level on.
class FootballerLevelDatabase : public Database<FootballerLevelMaster> {
public:
    static constexpr int FootballerLevelMin = 1;

    static std::vector<FootballerLevelMaster> GetLevelDatas(int levelGroupID);  // from the lowest level up
    static int GetMaxLevel(int levelGroupID);
    static FootballerLevelMaster GetLevelData(int levelGroupID, int level);
    static int GetLevelExp(int levelGroupID, int level);  // the experience at which the level begins

    // Of a footballer that the player owns; his UserFootballerManager answers.
    static FootballerLevelMaster GetLevelMaster(int userFootballerID);

    static LevelInfo GetLevelInfo(int level, int rarityId, int limitBreakNum, int exp);

    // Shows that; true when the footballer can't rise any further.
    static bool DisplayLevelInfo(const engine::Ptr<engine::Text>& levelText,
                                 const engine::Ptr<engine::Text>& expText,
                                 const engine::Ptr<engine::Image>& expBerImage, int level, int rarityId,
                                 int limitBreakNum, int exp);
};

}  // namespace game
