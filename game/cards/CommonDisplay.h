#pragma once
#include <string>
#include <vector>

#include "engine/ui/Text.h"
#include "game/cards/EmblemView.h"
#include "game/core/DateTime.h"

namespace game {

// How leagues, ranks, records and last logins of clubs are written everywhere. Texts that a screen doesn't
// have are left out.
struct CommonDisplay {
    using TextPtr = engine::Ptr<engine::Text>;
    enum class RecordDisplayType { Single, Multi, Short };
    enum class RankingDisplayType { Non, GroupLeague, Tournament };

    static const std::vector<std::string> LeagueNameList;  // by league
    static constexpr int LAST_LOGIN_OVER_YEAR = 365;

    static int GetGroupLeagueCount() { return static_cast<int>(LeagueNameList.size()); }
    static std::string GetGroupLeagueName(int leagueId);      // empty for an id that is none
    static std::string DisplayGroupLeagueName(int leagueId);  // "A League"
    static std::string DivisionText(int leagueId);            // "Division A"
    static std::string GetRankingText(int rankNumber, RankingDisplayType displayType);

    // Numbers stand in the count texts, or else before their words.
    static void DisplayRecord(int win, int draw, int lose, const TextPtr& winText, const TextPtr& drawText,
                              const TextPtr& loseText, RecordDisplayType displayType,
                              const TextPtr& winCountText = nullptr, const TextPtr& drawCountText = nullptr,
                              const TextPtr& loseCountText = nullptr);
    static void DisplayLastLoginTime(const DateTime& lastLoginDate, const TextPtr& lastLoginText);
    static void DisplayEmblem(const engine::Ptr<EmblemView>& emblemView, int emblemId, float size);
};

}  // namespace game
