/*
 * Turns the server's records into rows for a league group: clubs in the standings, footballers
 * ranked by goals or awards, and award winners. Each conversion takes the user profiles and the
 * player's own user id, which decides which rows count as his. Footballer rows all start in
 * CreateItemDataBase, and points and rank are added afterwards where they apply. The standings are
 * handed back to the caller, whereas the footballer helper keeps its results in its own lists,
 * which are replaced as a whole when a reply is converted.
 */
#include "game/competitions/ChampionshipStandingsData.h"

#include <algorithm>

#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/net/ChampionshipSeasons.h"

namespace game {
namespace {

// Not a hard limit: ties with the last row can make a ranking longer.
constexpr int MaxRankedRows = 9;

// Creates the row of a footballer, without his rank and his number of goals or awards.
ChampionshipStandingsFootballerItemData CreateItemDataBase(const ChampionshipFootballerRecord& record,
                                                           const List<UserProfile>& profiles, int ownUserID) {
    const FootballerMaster master = FootballerDatabase::Get(record.footballer_id);
    ChampionshipStandingsFootballerItemData item;
    item.Club = ChampionshipClub::Of(record.user_id, profiles).AsListed();
    item.IsMine = record.user_id == ownUserID;
    item.FootballerID = record.footballer_id;
    item.FootballerName = FootballerDatabaseExtension::GetVisibleName(master, true);
    item.StarNum = FootballerRarityDatabase::Get(master.RarityId).StarNum;
    item.PosType = FootballerDatabaseExtension::GetBasePosition(master);
    // The awards arrive as numbers, and a value above zero counts as won.
    item.IsMVP = record.is_mvp > 0;
    item.IsBestScorer = record.is_best_scorer > 0;
    item.IsBestEleven = record.best_eleven_no > 0;
    return item;
}

// Keeps the order of the records and drops null ones. StandingNum stays 0, and PointNum is the
// number of goals, even for the best eleven.
std::vector<ChampionshipStandingsFootballerItemData> CreateAwardWinners(
    const List<ChampionshipFootballerRecord>& records, const List<UserProfile>& profiles, int ownUserID) {
    std::vector<ChampionshipStandingsFootballerItemData> items;
    for (const auto& record : records) {
        if (!record) continue;
        items.push_back(CreateItemDataBase(*record, profiles, ownUserID));
        items.back().PointNum = record->goal_count;
    }
    return items;
}

// A smaller number is a better rank: going from 5 to 3 is Up, from 3 to 5 is Down.
ChampionshipStandingsClubItemData::CompareState CompareRanks(int previousRank, int rank) {
    using enum ChampionshipStandingsClubItemData::CompareState;
    if (rank == previousRank) return Keep;
    return rank < previousRank ? Up : Down;
}

}  // namespace

// With UpNum 4 and DownNum 13, ranks 1 to 3 give Upper, 4 UpperBorder, 5 to 12 Middle, 13
// LowerBorder, and 14 onwards Lower. In the top division ranks 1 to 4 fall through to Middle, as
// do ranks from 13 on in division 1.
ChampionshipStandingsClubItemData::BorderState ChampionshipStandingsClubAPIHelper::ZoneOf(int rank,
                                                                                          int division,
                                                                                          int topDivision) {
    using enum Item::BorderState;
    if (rank <= Item::UpNum && division < topDivision) return rank == Item::UpNum ? UpperBorder : Upper;
    if (rank >= Item::DownNum && division > 1) return rank == Item::DownNum ? LowerBorder : Lower;
    return Middle;
}

// Returns the clubs of the group as rows of the standings, sorted by rank.
std::vector<ChampionshipStandingsClubItemData> ChampionshipStandingsClubAPIHelper::CsStandingsDataToClubItem(
    const MessageGetGroupMemberList::MessageReceiveData& receiveData, const List<UserProfile>& profiles,
    int ownUserID) {
    auto members = receiveData.group_members;
    // Nulls must go before the sort, because its projection dereferences each member.
    std::erase(members, nullptr);
    // The sort is stable, so clubs with equal ranks stay in the server's order.
    std::ranges::stable_sort(members, {}, [](const auto& member) { return member->group_ranking; });
    const int division = receiveData.championship_group ? receiveData.championship_group->division_rank : 0;

    std::vector<Item> items;
    for (const auto& member : members) {
        Item item;
        item.Club = ChampionshipClub::Of(member, profiles).AsListed();
        // A club without a profile isn't marked as the player's, even if the user id matches.
        item.IsMine = item.Club.Profile && member->user_id == ownUserID;

        // Without a previous rank the item keeps its defaults: rank 1, Keep and Middle. This
        // changes only what is displayed, as the rows are sorted by group_ranking either way.
        const bool hasBeenRanked = member->previous_group_ranking > 0;
        if (hasBeenRanked) {
            item.Rank = member->group_ranking;
            item.Compatestate = CompareRanks(member->previous_group_ranking, member->group_ranking);
            // Without the group's record the division is unknown, so the row stays in the Middle
            // zone.
            if (receiveData.championship_group) item.Border = ZoneOf(item.Rank, division, MaxtDivision());
        }

        item.WinPoint = member->group_point;
        item.MatchNum = member->win_num + member->draw_num + member->lose_num;
        item.WinNum = member->win_num;
        item.DrawNum = member->draw_num;
        item.LoseNum = member->lose_num;
        item.GoalNum = member->goal_num;
        // Goals conceded follow from the other two numbers: 10 scored with a difference of -2
        // makes 12 conceded.
        item.LostGoalNum = member->goal_num - member->goal_difference;
        item.DifferenceNum = member->goal_difference;
        items.push_back(std::move(item));
    }
    return items;
}

// Creates the rankings by goals and by man-of-the-match awards.
void ChampionshipStandingFootballerAPIHelper::RecieveDataToClientData(
    const MessageGetGroupRanking::MessageReceiveData& receiveData, const List<UserProfile>& profiles,
    int ownUserID) {
    using Record = ChampionshipFootballerRecord;
    // The member pointer selects the field to rank by, so both rankings go through the same steps.
    GoalDataList = RankFootballers(receiveData.goal_ranking, &Record::goal_count, profiles, ownUserID);
    MoMDataList = RankFootballers(receiveData.mom_ranking, &Record::mom_count, profiles, ownUserID);
}

std::vector<ChampionshipStandingsFootballerItemData> ChampionshipStandingFootballerAPIHelper::RankFootballers(
    const Records& records, int ChampionshipFootballerRecord::*rankedField, const List<UserProfile>& profiles,
    int ownUserID) {
    std::vector<Item> items;
    int rank = 1;
    for (const auto& record : records) {
        if (!record) continue;

        const int points = (*record).*rankedField;
        // Ranks have no gaps after ties: 7, 5, 5 and 3 goals give ranks 1, 2, 2 and 3. This
        // depends on the descending order, since a higher number after a lower one would share the
        // lower one's rank.
        const bool startsNewRank = !items.empty() && points < items.back().PointNum;
        if (startsNewRank) {
            // The limit is tested only when the number drops. If the ninth row has 2 goals, a
            // tenth footballer with 2 is still added, and the first one with 1 ends the list.
            if (items.size() >= MaxRankedRows) break;
            ++rank;
        }

        items.push_back(CreateItemDataBase(*record, profiles, ownUserID));
        items.back().PointNum = points;
        items.back().StandingNum = rank;
    }
    return items;
}

void ChampionshipStandingFootballerAPIHelper::RecieveResultDataToClientData(
    const MessageGetGroupResult::MessageReceiveData& receiveData, const List<UserProfile>& profiles,
    int ownUserID) {
    BestElevenDataList = CreateAwardWinners(receiveData.best_eleven, profiles, ownUserID);
    TopScorerDataList = CreateAwardWinners(receiveData.best_scorers, profiles, ownUserID);

    // List the most valuable player first, then the best eleven, then the top scorers. List footballers with
    // several awards only once.
    std::vector<Item> winners;
    // The most valuable player comes from his own record and is therefore skipped in both lists
    // below. That relies on the award flags being filled in for the records of every list.
    if (receiveData.mvp) winners.push_back(CreateItemDataBase(*receiveData.mvp, profiles, ownUserID));
    for (const Item& item : BestElevenDataList)
        if (!item.IsMVP) winners.push_back(item);
    for (const Item& item : TopScorerDataList)
        if (!item.IsMVP && !item.IsBestEleven) winners.push_back(item);

    // Only this merged list is reduced to the player's club. BestElevenDataList and
    // TopScorerDataList keep the winners of all clubs.
    std::erase_if(winners, [](const Item& item) { return !item.IsMine; });
    MyClubFootballerList = std::move(winners);
}

}  // namespace game
