/*
 * Loads the tables of the player's group with one request after another, as far as the given phase
 * requires. The members and their profiles come first, because the later steps need the profiles
 * to fill the footballer rankings. A missing response ends the whole load with null, so a caller
 * doesn't receive partly filled tables.
 */
#include "game/competitions/ChampionshipGroupTables.h"

#include "game/net/club/UserDataManager.h"

namespace game {

engine::Task<std::shared_ptr<ChampionshipGroupTables>> ChampionshipGroupTables::Fetch(int seasonID,
                                                                                      SequencePhase phase) {
    // The player's data must be loaded before this call, because it is read without a check.
    const int ownUserID = UserDataManager::Instance()->UserData->id;
    auto tables = std::make_shared<ChampionshipGroupTables>();

    auto groupMessage = MessageGetGroupMemberList::New({.championship_season_id = seasonID});
    co_await groupMessage->Send();
    auto group = groupMessage->ReceiveData();
    if (!group) co_return nullptr;
    const auto profiles = co_await FetchProfiles(group->group_members);
    if (!profiles.HasValue()) co_return nullptr;
    tables->Clubs =
        ChampionshipStandingsClubAPIHelper::CsStandingsDataToClubItem(*group, profiles, ownUserID);

    // Both comparisons depend on the order of the values in SequencePhase. A phase that reaches
    // both limits sends both requests.
    if (phase >= SequencePhase::GroupLeagueMatch) {
        auto message = MessageGetGroupRanking::New({.championship_season_id = seasonID});
        co_await message->Send();
        auto ranking = message->ReceiveData();
        if (!ranking) co_return nullptr;
        tables->Footballers.RecieveDataToClientData(*ranking, profiles, ownUserID);
    }

    if (phase >= SequencePhase::GroupLeagueResult) {
        auto message = MessageGetGroupResult::New({.championship_season_id = seasonID});
        co_await message->Send();
        auto result = message->ReceiveData();
        if (!result) co_return nullptr;
        // The result goes into the same Footballers object that the ranking has already filled.
        tables->Footballers.RecieveResultDataToClientData(*result, profiles, ownUserID);
    }

    co_return tables;
}

}  // namespace game
