/*
 * Fills two kinds of rows: the trophies won in one division, and the results of one season. The
 * trophy row keeps a copy of its data, so that a later tap can open the details. The season row
 * first decides whether the season is still running, and this decision controls both result texts
 * and both trophy icons.
 */
#include "game/social/AchievementRows.h"

#include "engine/core/Register.h"
#include "game/cards/CommonDisplay.h"
#include "game/core/TextManager.h"
#include "game/social/TrophyDetailDialog.h"
#include "game/ui/design/ColorType.h"

namespace game {
namespace {

using Ranking = CommonDisplay::RankingDisplayType;

// Returns a rank as text. First places are highlighted.
std::string RankingText(int ranking, Ranking type) {
    const std::string text = CommonDisplay::GetRankingText(ranking, type);
    if (ranking != 1) return text;
    return ColorTypeExtensions::GetColorTag(text, ColorType::Profile_CS_History_league_1st);
}

std::string LeagueResultText(const ChampionshipProfile& season, bool isRunning) {
    // This check comes first, so a club without a division gets this text even while the season is
    // running.
    if (season.division_rank == 0) return TextOf("PROFILE_SQUAD_NOT_HELD");  // beginners have no ranking
    if (isRunning)
        return ColorTypeExtensions::GetColorTag(TextOf("PROFILE_ACHIEVEMENT_IN_SESSION"),
                                                ColorType::Profile_CS_History_Now);
    return RankingText(season.group_ranking.value_or(0), Ranking::GroupLeague);
}

std::string TournamentResultText(const ChampionshipProfile& season, bool isRunning) {
    const int ranking = season.tournament_ranking.value_or(0);
    const bool hasTakenPart = season.division_rank > 0 && ranking > 0;
    // While a season is running, the tournament shows the same text as for a club that hasn't
    // taken part; only the league column says that the season is in progress.
    if (!hasTakenPart || isRunning) return TextOf("PROFILE_SQUAD_NOT_HELD");
    return RankingText(ranking, Ranking::Tournament);
}

}  // namespace

void TrophyListItem::SetupNode(const ClubAchievements::TrophyListItemData& trophies) {
    divisionTrophies = trophies;
    RankBadge->SetUp(divisionTrophies.division);
    DivisionText->SetText(CommonDisplay::DisplayGroupLeagueName(divisionTrophies.division));
    // The index is at once the Trophy value, the position in seasonsWon and the position in the
    // four widget lists. Each list therefore needs at least TrophyCount entries, in the order of
    // the enum.
    for (std::size_t i = 0; i < ClubAchievements::TrophyCount; ++i) {
        const auto trophy = static_cast<ClubAchievements::Trophy>(i);
        const int count = static_cast<int>(divisionTrophies.seasonsWon[i].size());
        const bool isSilhouette = count == 0;
        // A trophy that was never won appears as a silhouette and can't be tapped, as there are no
        // seasons to list for it.
        Cells[i]->SetInteractable(!isSilhouette);
        Trophies[i]->SetUp(divisionTrophies.division, trophy, isSilhouette);
        Labels[i]->SetText(ClubAchievements::CompetitionOf(trophy) + "\n" +
                           ClubAchievements::PlacingName(trophy));
        Counts[i]->Show(count);
        Counts[i]->Object()->SetActive(true);  // also displays 0
    }
}

void TrophyListItem::OnClickTrophy(int trophy) {
    TrophyDetailDialog::GenerateForTrophyDetailList(divisionTrophies,
                                                    static_cast<ClubAchievements::Trophy>(trophy))
        ->RequestBegin();
}

void CSHistoryListItem::SetupNode(const ChampionshipProfile& season, bool isNewest) {
    RankBadge->SetUp(season.division_rank);
    SeasonText->SetText(TextOf("CS_TOP_SEASON", season.championship_season_id));

    // Only the newest season can be running, and it counts as such until both rankings are known.
    // With a group ranking of 2 and no tournament ranking, the newest season shows no ranking yet,
    // but an older one shows its group ranking. A missing ranking and 0 are treated alike.
    const bool isRunning =
        isNewest && (season.group_ranking.value_or(0) == 0 || season.tournament_ranking.value_or(0) == 0);
    GroupRankText->SetText(LeagueResultText(season, isRunning));
    TournamentRankText->SetText(TournamentResultText(season, isRunning));
    // Both stay empty during a running season, so the icons receive no trophy before the results
    // are final.
    std::optional<ClubAchievements::Trophy> medal, cup;
    if (!isRunning) {
        medal = ClubAchievements::MedalOf(season);
        cup = ClubAchievements::CupOf(season);
    }
    GroupTrophyIcon->Show(season.division_rank, medal);
    TournamentTrophyIcon->Show(season.division_rank, cup);

    // The order must match CountTexts, which may hold at most four entries because the loop runs
    // over its size. The first number is a sum: 5 won, 2 drawn and 3 lost give 10 played.
    const int counts[] = {season.win_num + season.draw_num + season.lose_num, season.win_num, season.draw_num,
                          season.lose_num};
    for (std::size_t i = 0; i < CountTexts.size(); ++i) CountTexts[i]->SetText(std::to_string(counts[i]));
    GoalScoreText->SetText(std::to_string(season.goal_difference));
}

REGISTER_COMPONENT(TrophyListItem)
REGISTER_COMPONENT(CSHistoryListItem)

}  // namespace game
