#include "game/social/AchievementRows.h"

#include "engine/core/Register.h"
#include "game/core/Format.h"
#include "game/core/TextManager.h"
#include "game/ui/CommonDisplay.h"
#include "game/ui/design/ColorType.h"
#include "game/ui/dialog/CommonDialog.h"

namespace game {
namespace {

using Ranking = CommonDisplay::RankingDisplayType;

std::string DivisionName(int division) {
    return TextOf("FRIEND_ITEM_CS_DIV_FORMAT", CommonDisplay::GetGroupLeagueName(division));
}

std::string NameOf(int trophy) {
    constexpr const char* cups[] = {"PROFILE_ACHIEVEMENT_VICTORY", "PROFILE_ACHIEVEMENT_SECOND_PLACE",
                                    "PROFILE_ACHIEVEMENT_BEST4"};
    return trophy < 3 ? TextOf(cups[trophy])
                      : CommonDisplay::GetRankingText(trophy - 2, Ranking::GroupLeague);
}

}  // namespace

void TrophyListItem::SetupNode(const ClubAchievements::DivisionTrophies& trophies) {
    shown = trophies;
    RankBadge->SetUp(shown.division);
    DivisionText->SetText(DivisionName(shown.division));
    for (int i = 0; i < ClubAchievements::TrophyCount; ++i) {
        const auto place = static_cast<std::size_t>(i);
        const int count = static_cast<int>(shown.seasons[i].size());
        Trophies[place]->SetUp(shown.division, static_cast<ClubAchievements::Trophy>(i), count == 0);
        Labels[place]->SetText(NameOf(i));
        Counts[place]->Show(count > 1 ? count : 0);
    }
}

void TrophyListItem::OnTrophy(int number) {
    if (shown.seasons[number].empty()) return;
    std::string words = DivisionName(shown.division) + ", " + NameOf(number);
    for (int season : shown.seasons[number]) words += "\n" + TextOf("CS_TOP_SEASON", season);
    StartRoutine(CommonDialog::Tell(words));
}

void CSHistoryListItem::SetupNode(const ChampionshipProfile& season, bool isNewest) {
    const int league = season.group_ranking.value_or(0), cup = season.tournament_ranking.value_or(0);
    const bool isRunning = isNewest && (league == 0 || cup == 0);
    const std::string notHeld = TextOf("PROFILE_SQUAD_NOT_HELD");
    auto rank = [](int place, Ranking type) {
        const std::string text = CommonDisplay::GetRankingText(place, type);
        return place == 1 ? ColorTypeExtensions::GetColorTag(text, ColorType::Profile_CS_History_league_1st)
                          : text;
    };
    RankBadge->SetUp(season.division_rank);
    SeasonText->SetText(TextOf("CS_TOP_SEASON", season.championship_season_id));
    if (season.division_rank == 0)
        GroupRankText->SetText(notHeld);
    else if (isRunning)
        GroupRankText->SetText(ColorTypeExtensions::GetColorTag(TextOf("PROFILE_ACHIEVEMENT_IN_SESSION"),
                                                                ColorType::Profile_CS_History_Now));
    else
        GroupRankText->SetText(rank(league, Ranking::GroupLeague));
    const bool hasCup = season.division_rank > 0 && !isRunning && cup > 0;
    TournamentRankText->SetText(hasCup ? rank(cup, Ranking::Tournament) : notHeld);
    RecordText->SetText(Format("{0} - {1} - {2}", season.win_num, season.draw_num, season.lose_num));
    GoalScoreText->SetText((season.goal_difference > 0 ? "+" : "") + std::to_string(season.goal_difference));
}

REGISTER_COMPONENT(TrophyListItem)
REGISTER_COMPONENT(CSHistoryListItem)

}  // namespace game
