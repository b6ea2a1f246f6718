#include "game/masterdata/competition/ClubDatabase.h"

#include "game/core/Debug.h"
#include "game/masterdata/frame/MasterTables.h"
#include "generated/masterdata/m_club_generated.h"

namespace game {

int ClubDatabase::GetLevelExp(int level) {
    MasterRows::Row row = Table().GetIntAllServerList()->Find(level);
    int exp = row ? As<MasterData::ClubServer>(row).ExpRequire() : 0;
    if (exp == 0)
        Debug::LogFormat("Over Level Max or Level.1 ? Set Level.{0}, GetLevelData not found.", level);
    return exp;
}

LevelInfo ClubDatabase::GetLevelInfo(int level, int exp) {
    std::int64_t start = GetLevelExp(level), next = GetLevelExp(level + 1);
    return {level, next < 1, exp - start, next - start};
}

bool ClubDatabase::DisplayLevelInfo(const engine::Ptr<engine::Text>& levelText,
                                    const engine::Ptr<engine::Text>& expText,
                                    const engine::Ptr<engine::Image>& expBerImage, int level, int exp) {
    LevelInfo info = GetLevelInfo(level, exp);
    info.Show(levelText, expText, expBerImage);
    return info.isMax;
}

}  // namespace game
