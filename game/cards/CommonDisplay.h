#pragma once
#include <string>
#include <vector>

#include "engine/ui/Text.h"
#include "game/cards/EmblemView.h"
#include "game/core/DateTime.h"

namespace game {

// Formats leagues, ranks, records and last login times consistently on all screens.
struct CommonDisplay {
    using TextPtr = engine::Ptr<engine::Text>;
    enum class RecordDisplayType { Single, Multi, Short };
    enum class RankingDisplayType { Non, GroupLeague, Tournament };

    static const std::vector<std::string> LeagueNameList;  // indexed by league ID
    static constexpr int LAST_LOGIN_OVER_YEAR = 365;       // in days

    static int GetGroupLeagueCount() { return static_cast<int>(LeagueNameList.size()); }
    // Returns the name of a league, such as "A", or an empty string for an invalid ID.
    static std::string GetGroupLeagueName(int leagueId);
    static std::string DisplayGroupLeagueName(int leagueId);  // returns a string such as "A League"
    static std::string DivisionText(int leagueId);            // returns a string such as "Division A"
    static std::string GetRankingText(int rankNumber, RankingDisplayType displayType);
    // Returns the text for a rank, such as "#2". The first place can have a text of its own, whose key ends
    // with "_FIRST": French has "1er", but "2e".
    static std::string RankText(int rank, const std::string& textKey);

    // Shows the numbers of wins, draws and losses. A number without its own label is displayed in front of
    // the word, as in "3 WINS". Any label may be null.
    static void DisplayRecord(int win, int draw, int lose, const TextPtr& winText, const TextPtr& drawText,
                              const TextPtr& loseText, RecordDisplayType displayType,
                              const TextPtr& winCountText = nullptr, const TextPtr& drawCountText = nullptr,
                              const TextPtr& loseCountText = nullptr);
    static void DisplayLastLoginTime(const DateTime& lastLoginDate, const TextPtr& lastLoginText);
    // With a `size` of 0, the emblem keeps its current size.
    static void DisplayEmblem(const engine::Ptr<EmblemView>& emblemView, int emblemId, float size);
};

}  // namespace game
