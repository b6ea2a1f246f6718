// The part of HomeSceneController that shows the dialogs at the end of a championship season.
#include <algorithm>

#include "game/competitions/ChampionshipLeagueResultDialog.h"
#include "game/competitions/CommendationRewardDialog.h"
#include "game/competitions/DivisionMoveDialog.h"
#include "game/competitions/TournamentResultDialog.h"
#include "game/home/HomeSceneController.h"
#include "game/ui/screens/Loading.h"

namespace game {

// Shows the championship results and rewards that the player hasn't seen yet. The server keeps sending them
// until they have been displayed. Returns false if a request has failed.
engine::Task<bool> HomeSceneController::SetupChampionshipResult() {
    auto results = MessageReceiveResultReward::New();
    results->IsRefusalExpected = true;
    co_await results->Send();
    auto received = results->ReceiveData();
    if (!received) co_return results->IsRefused();
    if (received->result_rewards.empty()) co_return true;
    auto seasonList = MessageGetSeasonList::New();
    co_await seasonList->Send();
    auto reply = seasonList->ReceiveData();
    if (!reply) co_return false;

    for (const auto& result : received->result_rewards) {
        auto season = std::ranges::find_if(reply->championship_seasons, [&](const auto& season) {
            return season && season->id == result->championship_season_id;
        });
        if (season == reply->championship_seasons.end()) continue;
        auto own = FindSeasonEntry(**season, reply->championship_users);
        if (!own) continue;
        if (result->is_received_group_league) {
            if (!IsBeginner(*own) && !co_await ChampionshipLeagueResultDialog::Open(*season, own))
                co_return false;
            if (!result->user_presents_group_league.empty())
                co_await CommendationRewardDialog::GenerateForGroupLeague((*season)->id, own->division_rank,
                                                                          result->user_presents_group_league)
                    ->Show();
            co_await DivisionMoveDialog::Generate(*own)->Show();
        }
        if (!result->is_received_tournament) continue;
        co_await TournamentResultDialog::Generate(own)->Show();
        if (!result->user_presents_tournament.empty())
            co_await CommendationRewardDialog::GenerateForTournament((*season)->id, own->division_rank,
                                                                     result->user_presents_tournament)
                ->Show();
    }
    co_return co_await ShowBadges();  // the present box has new rewards, so update its badge
}

}  // namespace game
