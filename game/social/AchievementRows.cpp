#include "game/social/AchievementRows.h"

#include "engine/core/Register.h"
#include "game/cards/CommonDisplay.h"
#include "game/core/TextManager.h"
#include "game/social/TrophyDetailDialog.h"
#include "game/ui/design/ColorType.h"

namespace game {
namespace {

using Ranking = CommonDisplay::RankingDisplayType;

}  // namespace

void TrophyListItem::SetupNode(const ClubAchievements::TrophyListItemData& trophies) {
    displayed = trophies;
    RankBadge->SetUp(displayed.division);
    DivisionText->SetText(CommonDisplay::DisplayGroupLeagueName(displayed.division));
    for (int i = 0; i < ClubAchievements::TrophyCount; ++i) {
        const auto index = static_cast<std::size_t>(i);
        const int count = static_cast<int>(displayed.seasons[i].size());
        const auto trophy = static_cast<ClubAchievements::Trophy>(i);
        Trophies[index]->SetUp(displayed.division, trophy, count == 0);
        Labels[index]->SetText(ClubAchievements::CompetitionOf(trophy) + "\n" +
                               ClubAchievements::PlacingName(trophy));
        Counts[index]->Show(count > 1 ? count : 0);
    }
}

void TrophyListItem::OnClickTrophy(int number) {
    if (displayed.seasons[number].empty()) return;
    TrophyDetailDialog::GenerateForTrophyDetailList(displayed, static_cast<ClubAchievements::Trophy>(number))
        ->RequestBegin();
}

void CSHistoryListItem::SetupNode(const ChampionshipProfile& season, bool isNewest) {
    const int leagueRanking = season.group_ranking.value_or(0),
              cupRanking = season.tournament_ranking.value_or(0);
    const bool isSeasonRunning = isNewest && (leagueRanking == 0 || cupRanking == 0);
    const std::string notHeld = TextOf("PROFILE_SQUAD_NOT_HELD");
    auto rank = [](int ranking, Ranking type) {
        const std::string text = CommonDisplay::GetRankingText(ranking, type);
        return ranking == 1 ? ColorTypeExtensions::GetColorTag(text, ColorType::Profile_CS_History_league_1st)
                            : text;
    };
    RankBadge->SetUp(season.division_rank);
    SeasonText->SetText(TextOf("CS_TOP_SEASON", season.championship_season_id));
    if (season.division_rank == 0)
        GroupRankText->SetText(notHeld);
    else if (isSeasonRunning)
        GroupRankText->SetText(ColorTypeExtensions::GetColorTag(TextOf("PROFILE_ACHIEVEMENT_IN_SESSION"),
                                                                ColorType::Profile_CS_History_Now));
    else
        GroupRankText->SetText(rank(leagueRanking, Ranking::GroupLeague));
    const bool hasCup = season.division_rank > 0 && !isSeasonRunning && cupRanking > 0;
    TournamentRankText->SetText(hasCup ? rank(cupRanking, Ranking::Tournament) : notHeld);
    GroupTrophyIcon->Show(season.division_rank,
                          isSeasonRunning ? std::nullopt : ClubAchievements::MedalOf(season));
    TournamentTrophyIcon->Show(season.division_rank,
                               isSeasonRunning ? std::nullopt : ClubAchievements::CupOf(season));
    const int counts[] = {season.win_num + season.draw_num + season.lose_num, season.win_num, season.draw_num,
                          season.lose_num};
    for (std::size_t i = 0; i < CountTexts.size(); ++i) CountTexts[i]->SetText(std::to_string(counts[i]));
    GoalScoreText->SetText((season.goal_difference > 0 ? "+" : "") + std::to_string(season.goal_difference));
}

REGISTER_COMPONENT(TrophyListItem)
REGISTER_COMPONENT(CSHistoryListItem)

}  // namespace game
