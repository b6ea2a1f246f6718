/*
 * Answers questions about experience curves by scanning the level table, and turns a footballer's
 * total experience into progress within the current level. Rows are filtered through a view of
 * their columns, and only matching ones are converted to FootballerLevelMaster. The progress
 * calculation combines two tables: the rarity supplies both the level group, which selects the
 * curve, and the level cap, which depends on the limit breaks.
 */
#include "game/masterdata/footballer/FootballerLevelDatabase.h"

#include <algorithm>

#include "game/core/Debug.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/masterdata/frame/MasterTables.h"
#include "generated/masterdata/m_footballer_level_generated.h"

namespace game {
namespace {

using View = MasterData::FootballerLevelServer;

// Returns the first match in table order, or null if the group lacks the level; callers have to
// handle the null.
MasterRows::Row FindLevel(const MasterRows& rows, int levelGroupID, int level) {
    for (MasterRows::Row row : rows) {
        const View& columns = As<View>(row);
        if (columns.GroupId() == levelGroupID && columns.Level() == level) return row;
    }
    return nullptr;
}

}  // namespace

std::vector<FootballerLevelMaster> FootballerLevelDatabase::GetLevelDatas(int levelGroupID) {
    std::vector<FootballerLevelMaster> levels;
    for (MasterRows::Row row : *Table().GetIntAllServerList())
        if (As<View>(row).GroupId() == levelGroupID) levels.push_back(Read(row));

    // Table order isn't relied on. GetLevelDatas callers such as GetLevelMax take the last element
    // as the highest level.
    std::stable_sort(levels.begin(), levels.end(),
                     [](const auto& a, const auto& b) { return a.Level < b.Level; });
    if (levels.empty()) Debug::LogError("GetLevelDatas not found levelGroupID=", levelGroupID);
    return levels;
}

int FootballerLevelDatabase::GetMaxLevel(int levelGroupID) {
    // Stays empty until a row matches, which separates an unknown group from one with low levels.
    // An unknown group gives FootballerLevelMin, without an error message.
    std::optional<int> highest;
    for (MasterRows::Row row : *Table().GetIntAllServerList()) {
        const View& columns = As<View>(row);
        if (columns.GroupId() != levelGroupID) continue;
        if (!highest || columns.Level() > *highest) highest = columns.Level();
    }
    return highest.value_or(FootballerLevelMin);
}

FootballerLevelMaster FootballerLevelDatabase::GetLevelData(int levelGroupID, int level) {
    MasterRows::Row row = FindLevel(*Table().GetIntAllServerList(), levelGroupID, level);
    if (!row) Debug::LogError("GetLevelData not found levelGroupID=", levelGroupID, "Level = ", level);
    return Read(row);
}

int FootballerLevelDatabase::GetLevelExp(int levelGroupID, int level) {
    MasterRows::Row row = FindLevel(*Table().GetIntAllServerList(), levelGroupID, level);
    // A missing row counts as 0 experience. The message below therefore appears for a missing
    // level and for a level that requires 0 alike.
    int exp = row ? As<View>(row).ExpRequire() : 0;
    if (exp == 0)
        Debug::LogFormat("Over Level Max? Level.{0}, GetLevelData not found levelGroupID={1}", level,
                         levelGroupID);
    return exp;
}

LevelInfo FootballerLevelDatabase::GetLevelInfo(int level, int rarityId, int limitBreakNum, int exp) {
    const int group = FootballerRarityDatabase::Get(rarityId).LevelGroupId;
    // Table values are totals since the start, so the level's own start is subtracted from both
    // figures. If level 5 starts at 1000 and level 6 at 1500, a total of 1200 gives 200 of 500.
    // The 64-bit type keeps the subtractions from overflowing.
    const std::int64_t levelStart = GetLevelExp(group, level);
    const std::int64_t nextLevelStart = GetLevelExp(group, level + 1);
    const int levelCap = FootballerRarityDatabase::GetCurrentLimitBreakLevel(rarityId, limitBreakNum);
    // The cap comes from the limit breaks, not from the end of the curve, so a footballer can be
    // at the maximum while the group has higher levels. A negative limitBreakNum gives a cap of
    // -1, which makes any level from 0 up count as the maximum.
    const bool isMax = level >= levelCap;
    return LevelInfo(level, isMax, exp - levelStart, nextLevelStart - levelStart);
}

bool FootballerLevelDatabase::DisplayLevelInfo(const engine::Ptr<engine::Text>& levelText,
                                               const engine::Ptr<engine::Text>& expText,
                                               const engine::Ptr<engine::Image>& expBerImage, int level,
                                               int rarityId, int limitBreakNum, int exp) {
    LevelInfo info = GetLevelInfo(level, rarityId, limitBreakNum, exp);
    info.Show(levelText, expText, expBerImage);
    return info.isMax;
}

}  // namespace game
