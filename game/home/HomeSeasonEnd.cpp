// The part of HomeSceneController that shows the dialogs at the end of a championship season.
#include <algorithm>

#include "game/competitions/ChampionshipLeagueResultDialog.h"
#include "game/competitions/CommendationRewardDialog.h"
#include "game/competitions/DivisionMoveDialog.h"
#include "game/competitions/TournamentResultDialog.h"
#include "game/home/HomeSceneController.h"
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

}  // namespace

// Shows the championship results and rewards that the player hasn't seen yet. The server keeps sending them
// until they have been displayed. Returns false if a request has failed.
engine::Task<bool> HomeSceneController::SetupChampionshipResult() {
    auto resultsMessage = MessageReceiveResultReward::New();
    resultsMessage->IsRefusalExpected = true;
    co_await resultsMessage->Send();
    const auto results = resultsMessage->ReceiveData();
    if (!results) co_return resultsMessage->IsRefused();
    if (results->result_rewards.empty()) co_return true;

    auto seasonsMessage = MessageGetSeasonList::New();
    co_await seasonsMessage->Send();
    const auto reply = seasonsMessage->ReceiveData();
    if (!reply) co_return false;

    for (const auto& result : results->result_rewards) {
        const auto season = std::ranges::find_if(reply->championship_seasons, [&](const auto& each) {
            return each && each->id == result->championship_season_id;
        });
        if (season == reply->championship_seasons.end()) continue;
        const auto ownEntry = FindSeasonEntry(**season, reply->championship_users);
        if (!ownEntry) continue;

        if (result->is_received_group_league) {
            const bool isShown =
                co_await ShowGroupStageResult(*season, ownEntry, result->user_presents_group_league);
            if (!isShown) co_return false;
        }
        if (result->is_received_tournament)
            co_await ShowTournamentResult(*season, ownEntry, result->user_presents_tournament);
    }
    co_return co_await UpdateBadges();  // the present box has new rewards, so update its badge
}

}  // namespace game
