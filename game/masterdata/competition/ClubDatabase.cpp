#include "game/masterdata/competition/ClubDatabase.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/Debug.h"
#include "game/masterdata/frame/MasterTables.h"
#include "generated/masterdata/m_club_generated.h"

namespace game {

int ClubDatabase::GetLevelExp(int level) {
    MasterRows::Row row = Table().Rows()->Find(level);
    int exp = row ? As<MasterData::ClubServer>(row).ExpRequire() : 0;
    if (exp == 0)
        Debug::LogFormat("Over Level Max or Level.1 ? Set Level.{0}, GetLevelData not found.", level);
    return exp;
}

ClubDatabase::LevelInfo ClubDatabase::GetLevelInfo(int level, int exp) {
    int start = GetLevelExp(level), next = GetLevelExp(level + 1);
    LevelInfo info{std::to_string(level), "0/0"};
    info.isMax = next < 1;
    if (next <= start) return info;  // the highest level, or two that begin together: nothing to fill
    info.exp = Join(exp - start, " / ", next - start);
    info.fill = static_cast<float>(exp - start) / static_cast<float>(next - start);
    return info;
}

bool ClubDatabase::DisplayLevelInfo(const engine::Ptr<engine::Text>& levelText,
                                    const engine::Ptr<engine::Text>& expText,
                                    const engine::Ptr<engine::Image>& expBerImage, int level, int exp) {
    LevelInfo info = GetLevelInfo(level, exp);
    if (levelText) levelText->SetText(info.level);
    expText->SetText(info.exp);
    expBerImage->SetFillAmount(info.fill);
    return info.isMax;
}

}  // namespace game
