// The part of HomeSceneController that shows the dialogs at the end of a championship season.
#include <algorithm>

#include "game/competitions/ChampionshipLeagueResultDialog.h"
#include "game/competitions/CommendationRewardDialog.h"
#include "game/competitions/DivisionMoveDialog.h"
#include "game/competitions/TournamentResultDialog.h"
#include "game/home/HomeSceneController.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

using SeasonPtr = std::shared_ptr<ChampionshipSeason>;
using EntryPtr = std::shared_ptr<ChampionshipUser>;

// Shows the club's result and rewards in the group stage. Returns false if a request has failed.
engine::Task<bool> ShowGroupStageResult(SeasonPtr season, EntryPtr entry, List<RewardMasterData> rewards) {
    if (!IsBeginner(*entry)) {
        const bool isShown = co_await ChampionshipLeagueResultDialog::Open(season, entry);
        if (!isShown) co_return false;
    }
    if (!rewards.empty())
        co_await CommendationRewardDialog::GenerateForGroupLeague(season->id, entry->division_rank, rewards)
            ->Show();
    co_await DivisionMoveDialog::Generate(*entry)->Show();
    co_return true;
}

engine::Routine ShowTournamentResult(SeasonPtr season, EntryPtr entry, List<RewardMasterData> rewards) {
    co_await TournamentResultDialog::Generate(entry)->Show();
    if (!rewards.empty())
        co_await CommendationRewardDialog::GenerateForTournament(season->id, entry->division_rank, rewards)
            ->Show();
}

// Shows the dialogs for a season, and marks its results as seen. Returns false if a request has failed.
engine::Task<bool> ShowSeasonResult(std::shared_ptr<ResultReward> result,
                                    std::shared_ptr<MessageGetSeasonList::MessageReceiveData> seasonList) {
    const auto& seasons = seasonList->championship_seasons;
    const auto season = std::ranges::find_if(
        seasons, [&](const auto& each) { return each && each->id == result->championship_season_id; });
    const auto entry =
        season == seasons.end() ? nullptr : FindSeasonEntry(**season, seasonList->championship_users);
    if (!entry) co_return true;

    if (result->is_received_group_league) {
        const bool isShown =
            co_await ShowGroupStageResult(*season, entry, result->user_presents_group_league);
        if (!isShown) co_return false;
        result->is_received_group_league = 0;
    }
    if (result->is_received_tournament) {
        co_await ShowTournamentResult(*season, entry, result->user_presents_tournament);
        result->is_received_tournament = 0;
    }
    co_return true;
}

}  // namespace

// Shows the championship results and rewards that the player hasn't seen yet. If the player leaves the screen
// in between, for example by tapping a club in the final table, the remaining dialogs appear the next time
// the home screen opens. Returns false if a request has failed.
engine::Task<bool> HomeSceneController::SetupChampionshipResult() {
    auto resultsMessage = MessageReceiveResultReward::New();
    resultsMessage->IsRefusalExpected = true;
    co_await resultsMessage->Send();
    const auto results = resultsMessage->ReceiveData();
    if (!results) co_return resultsMessage->IsRefused();
    auto& unseenResults = GameManager::Instance()->UnseenResults;
    if (!results->result_rewards.empty()) unseenResults = results->result_rewards;
    if (unseenResults.empty()) co_return true;

    auto seasonsMessage = MessageGetSeasonList::New();
    co_await seasonsMessage->Send();
    const auto seasonList = seasonsMessage->ReceiveData();
    if (!seasonList) co_return false;

    for (const auto& result : unseenResults) {
        const bool isShown = co_await ShowSeasonResult(result, seasonList);
        if (!isShown) co_return false;
    }
    unseenResults.clear();
    co_return co_await UpdateBadges();  // the present box has new rewards, so update its badge
}

}  // namespace game
