/*
 * Fills the dialog in stages: what the season entry already holds is set at once, while routines
 * add the placing and the bracket. Generate stores the entry before it calls SetItem, because
 * SetItem and the routines read CSUserData. The placing text comes from the table of placings or,
 * for lower places, from the round that GetLastRound works out from the match list, and both paths
 * end in ShowPlacing. The bracket is requested separately, when its tab is first opened.
 */
#include "game/competitions/TournamentResultDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/competitions/ChampionshipMatchLists.h"
#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/UserDataManager.h"

namespace game {
namespace {

// Text keys for a club's final place in the tournament. The description is different if the club also won its
// group.
struct Placing {
    // Matched exactly, not as an upper limit: place 3 or 5 finds no row and is described by its
    // round instead.
    int place;
    // The plain description receives the group rank as an argument, the one for group winners
    // takes none.
    const char *name, *description, *groupWinnerDescription;
};
constexpr Placing placings[] = {
    {1, "CS_TOURNAMENT_RESULT_DIALOG_CHAMPION", "CS_TOURNAMENT_RESULT_CHAMPION_DESC",
     "CS_TOURNAMENT_RESULT_1ST_LEAGUE_CHAMPION_DESC"},
    {2, "CS_TOURNAMENT_RESULT_DIALOG_SEDOND", "CS_TOURNAMENT_RESULT_SECOND_DESC",
     "CS_TOURNAMENT_RESULT_1ST_LEAGUE_SECOND_DESC"},
    {4, "CS_TOURNAMENT_RESULT_DIALOG_BEST4", "CS_TOURNAMENT_RESULT_BEST4_DESC",
     "CS_TOURNAMENT_RESULT_1ST_LEAGUE_BEST4_DESC"},
    {8, "CS_TOURNAMENT_RESULT_DIALOG_BEST8", "CS_TOURNAMENT_RESULT_BEST8_DESC",
     "CS_TOURNAMENT_RESULT_1ST_LEAGUE_BEST8_DESC"},
};

}  // namespace

engine::Ptr<TournamentResultDialog> TournamentResultDialog::Generate(std::shared_ptr<ChampionshipUser> csUser,
                                                                     EndedDelegate onEnded,
                                                                     SelectedDelegate onSelected) {
    auto dialog = Make<TournamentResultDialog>(Buttons::OK, std::move(onEnded), std::move(onSelected));
    dialog->CSUserData = std::move(csUser);
    dialog->SetItem();
    return dialog;
}

void TournamentResultDialog::SetItem() {
    SeasonText->SetText(TextOf("CS_TOP_SEASON", CSUserData->championship_season_id));
    BadgeImage->SetUp(CSUserData->division_rank);

    ChampionshipProfile season;  // the tournament result in the format that ClubAchievements expects
    season.division_rank = CSUserData->division_rank;
    season.group_ranking = CSUserData->group_ranking;
    season.tournament_ranking = CSUserData->tournament_ranking;
    Trophy->Show(season.division_rank, ClubAchievements::CupOf(season));

    // Without user data, the emblem is left as it is and the rest of the dialog is still filled.
    if (const auto player = UserDataManager::Instance()->UserData)
        Emblem->SetUp(ItemDatabaseExtention::GetUserDataEmblemId(*player), CameraSetter::DepthType::Non);
    // Generate doesn't wait for this routine. For lower places, the text only follows once the
    // match list has arrived.
    StartRoutine(SetTeamResult());
}

engine::Routine TournamentResultDialog::SetTeamResult() {
    const int place = CSUserData->tournament_ranking;
    // Leaving here skips ShowPlacing, so PlacingObject isn't activated and no background is
    // chosen.
    if (place < 1) {
        Debug::LogError("Can't show the tournament result: the club has no final place");
        co_return;
    }

    const auto placing = std::ranges::find(placings, place, &Placing::place);
    if (placing != std::end(placings)) {
        const int groupRank = CSUserData->group_ranking;
        ShowPlacing(TextOf(placing->name), groupRank == 1 ? TextOf(placing->groupWinnerDescription)
                                                          : TextOf(placing->description, groupRank));
        co_return;
    }

    // For lower places, name the round in which the club was eliminated.
    const int round = co_await GetLastRound();
    ShowPlacing(TextOf("CS_TOURNAMENT_RESULT_DIALOG_UNDER16", round),
                TextOf("CS_TOURNAMENT_RESULT_OTHER_DESC", round));
}

void TournamentResultDialog::ShowPlacing(const std::string& placing, const std::string& description) {
    // Places other than 1 and 2 keep this value, so a semi-finalist with place 4 gets the same
    // background as place 16.
    RankBackType background = RankBackType::Other;
    if (CSUserData->tournament_ranking == 1) background = RankBackType::Champion;
    if (CSUserData->tournament_ranking == 2) background = RankBackType::Second;
    // Switches one background on but none off. That is enough because SetTeamResult calls this
    // method at most once per dialog.
    RankBackObject[static_cast<std::size_t>(background)]->SetActive(true);
    RankText->SetText(placing);
    TeamDescriptionText->SetText(description);
    PlacingObject->SetActive(true);
}

// Returns the number of the cup round in which the player's club was eliminated, or 0 if the match list can't
// be fetched.
engine::Task<int> TournamentResultDialog::GetLastRound() {
    const auto list = co_await ChampionshipMatchLists(CSUserData->championship_season_id).Tournament();
    if (!list) co_return 0;

    // Rounds are counted from the first round of the cup: with first_round 5 and a latest match in
    // round 7, the result is 7 - 5 + 1 = 3. An empty list gives 0.
    int lastRound = 0;
    for (const auto& match : list->championship_tournaments)
        lastRound = std::max(lastRound, match->round - list->first_round + 1);
    co_return lastRound;
}

void TournamentResultDialog::OnCategoryChanged(engine::Ptr<SwitchSet> tabs) {
    const bool isTeam = tabs->GetActive() == static_cast<int>(SelectTabType::TEAM);
    TeamResultObject->SetActive(isTeam);
    TournamentResultObject->SetActive(!isTeam);

    // Fetch the bracket when the player opens its tab for the first time.
    const bool needsBracket = !isTeam && FirstChange;
    if (needsBracket) {
        // Cleared before the request starts, so that switching between the tabs while it is
        // running doesn't start a second one.
        FirstChange = false;
        StartRoutine(SetTournamentResult());
    }
}

engine::Routine TournamentResultDialog::SetTournamentResult() {
    auto message =
        MessageGetTournamentResult::New({.championship_season_id = CSUserData->championship_season_id,
                                         .division = CSUserData->division_rank,
                                         .group_ranking = CSUserData->group_ranking});
    co_await message->Send();
    constexpr bool opensProfiles = false;
    if (const auto reply = message->ReceiveData())
        co_await TournamentController->SetTournamentResult(reply->championship_tournaments,
                                                           reply->tournament_members, opensProfiles);
    // Reached with or without a reply, so the indicator doesn't keep running when there is no
    // bracket to show.
    LoadingIndicator->SetActive(false);
}

REGISTER_COMPONENT(TournamentResultDialog)

}  // namespace game
