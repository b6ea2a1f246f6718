/*
 * Converts the server's group and tournament matches into rows for the fixture list, seen from the
 * side of one club. Both converters collect their shared lists in a MatchContext, let MakeRow
 * build each row, add what differs between the two kinds of match, and sort by order number. A
 * match whose opponent isn't known yet gets no row. A finished row can later be turned into the
 * data that the match scene needs for a replay.
 */
#include "game/competitions/ChampionshipMatchFixtureItemData.h"

#include <algorithm>

#include "game/core/TextManager.h"
#include "game/ui/MenuUtility.h"

namespace game {
namespace {

using Row = ChampionshipMatchFixtureItemData;
// These values are compared with the number in match_result, so their order must not change:
// NoResult is 0 and Draw is 3.
enum MatchResult { NoResult, HomeWin, AwayWin, Draw };

// The parameters of MakeRow that are the same for all matches in a list.
struct MatchContext {
    // The ID of the club's entry in the season, as used in the home and away fields of a match. It
    // isn't the user ID.
    int ownEntryID;
    // The lists are held by reference, so a context must not outlive the data it was built from.
    const List<ChampionshipUser>& members;
    const List<UserProfile>& profiles;
    // Kick-off times by order number, which is the match number in the group and the round in the
    // tournament.
    const Dictionary<int, Text>& schedules;
    const List<ChampionshipTeamOrder>& orders;  // which of the club's squads plays which match
    const List<UserTeam>& squads;
};

// Returns the result from the perspective of the home or the away club.
ResultType ResultFor(bool isHome, int matchResult) {
    if (matchResult == Draw) return ResultType::Draw;
    const bool hasHomeWon = matchResult == HomeWin;
    // If the away club has won, hasHomeWon is false: the home club gets Lose (false against true)
    // and the away club gets Win (false against false). NoResult takes the same path as an away
    // win, so the value has a meaning only if the match is over.
    return hasHomeWon == isHome ? ResultType::Win : ResultType::Lose;
}

// Finds the squad in two steps: the order for this match gives a team ID, and the squad with this
// ID gives the set number. Returns 0 if no order leads to a known squad.
int SquadNumberFor(const Row& row, const MatchContext& context) {
    for (const auto& order : context.orders) {
        // The type is compared as well, because group match 1 and tournament round 1 have the same
        // number.
        if (!order || order->type != static_cast<int>(row.Type) || order->match_no != row.OrderNo) continue;
        for (const auto& squad : context.squads)
            if (squad && squad->id == order->user_team_id) return squad->team_set_id;
    }
    return 0;
}

// Returns the review of a match from the perspective of the home or the away club.
template <class Match>
MatchReviewData ReviewOf(const Match& match, bool isHome) {
    if (isHome)
        return {.ResultTextKey = match.home_result_text_key,
                .GoodTextKey = match.home_good_text_key,
                .BadTextKey = match.home_bad_text_key,
                .GoodFootballerID = match.home_good_footballer_id,
                .BadFootballerID = match.home_bad_footballer_id};
    return {.ResultTextKey = match.away_result_text_key,
            .GoodTextKey = match.away_good_text_key,
            .BadTextKey = match.away_bad_text_key,
            .GoodFootballerID = match.away_good_footballer_id,
            .BadFootballerID = match.away_bad_footballer_id};
}

// Returns the row for a group match or a tournament match, or nothing if the opponent isn't known yet.
// `Match` is the record type of the match.
template <class Match>
std::optional<Row> MakeRow(Row::MatchType type, const Match& match, int orderNo,
                           const MatchContext& context) {
    // If the club isn't at home, it is taken to be the away club, so the list must contain only
    // matches in which it plays.
    const bool isHome = match.championship_user_id_home == context.ownEntryID;
    const auto home = FindMember(context.members, match.championship_user_id_home);
    const auto away = FindMember(context.members, match.championship_user_id_away);
    const auto& opponent = isHome ? away : home;
    // Only the opponent is required. If the club's own entry is missing, the row is still built,
    // with a rating of 0.
    if (!opponent) return std::nullopt;

    Row row;
    row.Type = type;
    row.MatchID = match.id;
    row.SeasonID = match.championship_season_id;
    row.OrderNo = orderNo;
    const auto kickOff = context.schedules.find(orderNo);
    // Without a schedule entry the kick-off stays empty. The row then shows no time and doesn't
    // allow a squad to be chosen.
    if (kickOff != context.schedules.end())
        row.kickofftime = MenuUtility::ConvertServerTimeToClientTime(kickOff->second);

    row.IsHome = isHome;
    row.Home = ChampionshipClub::Of(home, context.profiles);
    row.Away = ChampionshipClub::Of(away, context.profiles);
    row.HomeOver = home ? home->ovr : 0;
    row.AwayOver = away ? away->ovr : 0;
    // Must come after Type and OrderNo are set, because the search reads both from the row.
    row.SquadNum = SquadNumberFor(row, context);

    row.IsOver = match.match_result != NoResult;
    row.ResultType = ResultFor(isHome, match.match_result);
    row.Homescore = match.home_score;
    row.Awayscore = match.away_score;
    row.Review = ReviewOf(match, isHome);
    return row;
}

}  // namespace

// Returns a copy in which both clubs are replaced by their listed form. The match itself doesn't
// change.
ChampionshipMatchFixtureItemData ChampionshipMatchFixtureItemData::AsListed() const {
    ChampionshipMatchFixtureItemData match = *this;
    match.Home = Home.AsListed();
    match.Away = Away.AsListed();
    return match;
}

// Packs the match for the match scene. An opponent without a profile is treated as a computer
// club, both in the user ID and in UserType, so the two must be decided by the same condition.
std::shared_ptr<MatchDeliveryData> ChampionshipMatchFixtureItemData::ToReplay() const {
    using enum ChampionshipMatchDeliveryData::MatchUserType;
    static constexpr int cpuUserID = 1;
    auto replay = std::make_shared<MatchDeliveryData>();
    replay->Type = TeamType::Championship;
    replay->ChampionshipType = Type;
    replay->MatchID = MatchID;
    replay->UserID = Opponent().Profile ? Opponent().Profile->user_id : cpuUserID;
    replay->IsHome = IsHome;
    // The review is copied, so the replay data doesn't depend on the row that created it.
    replay->MatchReviewData = std::make_shared<MatchReviewData>(Review);

    auto& matchData = replay->ChampionshipMatchData;
    matchData.Home.SetUp(Home.Profile, Home.EmblemID, Home.Name, HomeOver);
    matchData.Away.SetUp(Away.Profile, Away.EmblemID, Away.Name, AwayOver);
    matchData.ResultType = ResultType;
    matchData.UserType = Opponent().Profile ? User : CPU;
    return replay;
}

// Builds the rows of the group stage, with the match number as the order number, and marks the
// next match to be played.
ChampionshipFixtureApiHelper::Rows ChampionshipFixtureApiHelper::CsMatchDataToFixtureItem(
    const GroupMatchList& receivedata, int userteamid, const List<UserProfile>& userprofilelist,
    const List<UserTeam>& squads) {
    const MatchContext context{.ownEntryID = userteamid,
                               .members = receivedata.match_members,
                               .profiles = userprofilelist,
                               .schedules = receivedata.schedules,
                               .orders = receivedata.team_orders,
                               .squads = squads};

    Rows rows;
    for (const auto& match : receivedata.championship_matches) {
        if (!match) continue;
        // The match number is passed as the order number, so it also selects the kick-off time and
        // the squad.
        auto row = MakeRow(Row::MatchType::Group, *match, match->match_no, context);
        if (!row) continue;
        row->MatchName = TextOf("CS_LEAGUE_MATCH_PREFIX", match->match_no);
        row->IsForfeited = match->is_forfeited != 0;
        rows.push_back(std::move(*row));
    }
    // Matches with the same number stay in the order in which they were received.
    std::ranges::stable_sort(rows, {}, &Row::OrderNo);
    // This relies on the sorting above. If matches 3, 1 and 2 are received and only 1 is over, the
    // sorted rows are 1, 2, 3 and match 2 becomes the current one. If all are over, none is
    // marked.
    const auto nextMatch = std::ranges::find(rows, false, &Row::IsOver);
    if (nextMatch != rows.end()) nextMatch->IsCurrent = true;
    return rows;
}

// Builds the rows of the tournament, with the round as the order number. Unlike the group version,
// it doesn't mark a current match.
ChampionshipFixtureApiHelper::Rows ChampionshipFixtureApiHelper::CsMatchDataToFixtureItem(
    const TournamentMatchList& receivedata, int userteamid, const List<UserProfile>& userprofilelist,
    const List<UserTeam>& squads, int maxround) {
    const MatchContext context{.ownEntryID = userteamid,
                               .members = receivedata.tournament_members,
                               .profiles = userprofilelist,
                               .schedules = receivedata.schedules,
                               .orders = receivedata.team_orders,
                               .squads = squads};

    Rows rows;
    for (const auto& match : receivedata.championship_tournaments) {
        if (!match) continue;
        auto row = MakeRow(Row::MatchType::Tournament, *match, match->round, context);
        // This leaves out later rounds for as long as the opponent is open, so the list grows as
        // the tournament goes on.
        if (!row) continue;
        // The name depends on where the round lies in the tournament, so the first round and the
        // number of rounds are passed along with it.
        row->MatchName = RoundName(match->round, receivedata.first_round, maxround);
        rows.push_back(std::move(*row));
    }
    std::ranges::stable_sort(rows, {}, &Row::OrderNo);
    return rows;
}

}  // namespace game
