#pragma once
#include <string>

#include "engine/core/Ptr.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ClubMaster.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

// The levels of a club, found by the level itself: the experience at which each begins, counted from the
// first level on, and how much vitality the club then has.
class ClubDatabase : public Database<ClubMaster> {
public:
    static int GetLevelExp(int level);  // 0 where no such level exists

    // What a level label, an experience label and an experience bar (0 to 1) show.
    struct LevelInfo {
        std::string level, exp;
        float fill = 1;
        bool isMax = false;
    };
    static LevelInfo GetLevelInfo(int level, int exp);

    // Shows that; the level label may be left out. True at the highest level.
    static bool DisplayLevelInfo(const engine::Ptr<engine::Text>& levelText,
                                 const engine::Ptr<engine::Text>& expText,
                                 const engine::Ptr<engine::Image>& expBerImage, int level, int exp);
};

}  // namespace game
