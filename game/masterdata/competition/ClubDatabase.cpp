/*
 * Derives a club's progress within its level from a table of cumulative experience. The thresholds
 * of the current and the next level give the gained and required amounts, which LevelInfo formats
 * and displays.
 */
#include "game/masterdata/competition/ClubDatabase.h"

#include "game/core/Debug.h"
#include "game/masterdata/frame/MasterTables.h"
#include "generated/masterdata/m_club_generated.h"

namespace game {

int ClubDatabase::GetLevelExp(int level) {
    MasterRows::Row row = Table().GetIntAllServerList()->Find(level);
    // A missing row and a row that requires 0 look the same from here on, so the message below can
    // appear for either.
    int exp = row ? As<MasterData::ClubServer>(row).ExpRequire() : 0;
    if (exp == 0)
        Debug::LogFormat("Over Level Max or Level.1 ? Set Level.{0}, GetLevelData not found.", level);
    return exp;
}

LevelInfo ClubDatabase::GetLevelInfo(int level, int exp) {
    const std::int64_t levelStart = GetLevelExp(level);
    const std::int64_t nextLevelStart = GetLevelExp(level + 1);
    const bool isMax = nextLevelStart < 1;
    // If the levels start at 100 and 250, a total of 140 is shown as "40 / 150". At the maximum
    // level the second difference is meaningless, but LevelInfo ignores it.
    return LevelInfo(level, isMax, exp - levelStart, nextLevelStart - levelStart);
}

bool ClubDatabase::DisplayLevelInfo(const engine::Ptr<engine::Text>& levelText,
                                    const engine::Ptr<engine::Text>& expText,
                                    const engine::Ptr<engine::Image>& expBerImage, int level, int exp) {
    LevelInfo info = GetLevelInfo(level, exp);
    info.Show(levelText, expText, expBerImage);
    return info.isMax;
}

}  // namespace game
