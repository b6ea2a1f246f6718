#include <algorithm>
#include <map>
#include <numeric>
#include <random>
#include <ranges>

#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/masterdata/item/MasterHomeBannerDatabase.h"
#include "game/net/ProfileMessages.h"
#include "sample/server/Challenge.h"
#include "sample/server/Championship.h"
#include "sample/server/Friends.h"
#include "sample/server/Missions.h"
#include "sample/server/Recruit.h"
#include "sample/server/RequestRouter.h"
#include "sample/server/SimulatedClubs.h"
#include "sample/server/Words.h"

// Request handlers for club profiles, the home screen, missions and web pages.
namespace sample {

using namespace game;
using enum MessageResultCode;

namespace {

using ClubProfile = MessageUserGetUserProfile::MessageReceiveData;

void AddLeagueResults(const List<ChampionshipProfile>& seasons, ClubProfile& profile) {
    for (const auto& season : seasons) {
        profile.win += season->win_num;
        profile.draw += season->draw_num;
        profile.lose += season->lose_num;
        profile.goal += season->goal_num;
        profile.goal_against += season->goal_num - season->goal_difference;
    }
}

// Adds a club's cup results to its profile, because SeasonResultsOf() only returns league results.
void AddCupResults(const Club& club, ClubProfile& profile) {
    for (const auto& campaign : club.campaigns)
        for (const auto& match : campaign->cup) {
            if (!campaign->IsOwn(*match) || !match->match_result) continue;
            const bool isHome = match->championship_user_id_home == campaign->Self().id;
            const int scored = isHome ? match->home_score : match->away_score;
            const int conceded = isHome ? match->away_score : match->home_score;
            profile.win += scored > conceded;
            profile.lose += scored < conceded;
            profile.goal += scored;
            profile.goal_against += conceded;
        }
}

// Adds the made-up results that the sample club starts with, unless SeasonResultsOf() already returns made-up
// seasons for it.
void AddMadeUpResults(const Club& club, ClubProfile& profile) {
    const bool hasMadeUpSeasons = !club.campaigns.empty() && club.campaigns.front()->division;
    if (hasMadeUpSeasons) return;

    profile.win += club.win;
    profile.draw += club.draw;
    profile.lose += club.lose;
    profile.goal += club.goal;
    profile.goal_against += club.goal_against;
}

// Sets the club's results in all of its matches.
void SetResults(const Club& club, const List<ChampionshipProfile>& seasons, ClubProfile& profile) {
    profile.win = club.single_win;
    profile.draw = club.single_draw;
    profile.lose = club.single_lose;
    profile.goal = club.single_goal;
    profile.goal_against = club.single_goal_against;
    AddLeagueResults(seasons, profile);
    AddCupResults(club, profile);
    AddMadeUpResults(club, profile);
}

// Returns how often a footballer of the starting eleven scores, compared with the others.
int ScoringWeightOf(const UserFootballer& footballer) {
    switch (footballer.GetBasePosition()) {
        case FootballerPositionType::Fw:
            return 20;
        case FootballerPositionType::Mf:
            return 8;
        case FootballerPositionType::Df:
            return 4;
        default:
            return 0;
    }
}

// Adds `total` goals or awards to the statistics of the starters. Chooses each scorer separately and always
// in the same order, so that nobody loses a goal when the club scores another one.
void DistributeAmong(const List<UserFootballer>& starters, int UserFootballer::*statistic, int total) {
    std::vector<int> weights;
    for (const auto& starter : starters) weights.push_back(ScoringWeightOf(*starter));
    const int weightSum = std::accumulate(weights.begin(), weights.end(), 0);

    std::mt19937 random(static_cast<unsigned>(starters.front()->user_id));
    for (int i = 0; i < total; i++) {
        int remainingWeight = static_cast<int>(random() % weightSum);
        std::size_t scorer = 0;
        while (remainingWeight >= weights[scorer]) {
            remainingWeight -= weights[scorer];
            scorer++;
        }
        (*starters[scorer]).*statistic += 1;
    }
}

// The results of a club in several matches.
struct ResultSum {
    int matches, wins, goals;
};

// Adds what the standings of the player's seasons show about a simulated club's footballers. Returns the
// results in the club's other matches.
ResultSum AddRecordedStatistics(ClubProfile& profile, const List<Campaign>& campaigns) {
    ResultSum others{
        .matches = profile.win + profile.draw + profile.lose, .wins = profile.win, .goals = profile.goal};
    for (const auto& campaign : campaigns) {
        // SeasonResultsOf() replaces the results of a league that ended early with made-up ones.
        const bool isUnfinished = campaign->is_given_up && !campaign->IsLeagueOver();
        const auto entry = std::ranges::find(campaign->members, profile.user_id, &ChampionshipUser::user_id);
        if (isUnfinished || campaign->records.empty() || entry == campaign->members.end()) continue;

        others.matches -= (*entry)->win_num + (*entry)->draw_num + (*entry)->lose_num;
        others.wins -= (*entry)->win_num;
        others.goals -= (*entry)->goal_num;
        for (const auto& record : campaign->records) {
            const auto footballer = std::ranges::find(profile.user_footballer_list,
                                                      record->user_footballer_id, &UserFootballer::id);
            if (footballer == profile.user_footballer_list.end()) continue;  // he plays for another club
            (*footballer)->match_cnt += record->match_count;
            (*footballer)->goal_cnt += record->goal_count;
            (*footballer)->mom_cnt += record->mom_count;
        }
    }
    return others;
}

// Adds made-up statistics for matches without records: the starting eleven has played all of them and scored
// the goals, and the others have come on now and then.
void AddMadeUpStatistics(ClubProfile& profile, const ResultSum& results) {
    const std::vector<int> squad = profile.user_team->GetUserFootballerIDList();
    List<UserFootballer> starters = Empty;
    for (const auto& footballer : profile.user_footballer_list) {
        const auto slot = std::ranges::find(squad, footballer->id) - squad.begin();
        const bool isStarter = slot < TeamMembers::StartSlotCount;
        footballer->match_cnt += isStarter ? results.matches : results.matches / 5;
        if (isStarter) starters.push_back(footballer);
    }
    DistributeAmong(starters, &UserFootballer::goal_cnt, results.goals);
    // The star of the match mostly comes from the winning side, and is often one of its scorers.
    DistributeAmong(starters, &UserFootballer::mom_cnt, results.wins);
}

// Adds statistics to the footballers of a simulated club. Their goals add up to those of the club.
// `campaigns` are the seasons of the player's club.
void AddFootballerStatistics(ClubProfile& profile, const List<Campaign>& campaigns) {
    for (auto& footballer : profile.user_footballer_list)
        footballer = Clone(*footballer);  // the club keeps its own record
    const ResultSum otherResults = AddRecordedStatistics(profile, campaigns);
    AddMadeUpStatistics(profile, otherResults);
}

// Returns an honour for each of the last three seasons in which the club has a league rank. It shows the cup
// rank if the club won the league and reached the semi-finals of the cup, otherwise the league rank. Seasons
// in the beginners' division are skipped.
List<MessageUserGetUserProfile::honors> RecentHonors(const List<ChampionshipProfile>& seasons) {
    constexpr std::size_t maxHonors = 3;
    constexpr int leagueHonor = 1, cupHonor = 2;
    List<MessageUserGetUserProfile::honors> honors;
    for (const auto& season : seasons | std::views::reverse) {
        if (honors.size() == maxHonors) break;
        if (!season->division_rank || !season->group_ranking) continue;

        const int leagueRank = *season->group_ranking, cupRank = season->tournament_ranking.value_or(0);
        const bool showsCup = leagueRank == 1 && cupRank > 0 && cupRank <= 4;
        auto honor = std::make_shared<MessageUserGetUserProfile::honors>();
        honor->championship_season_id = season->championship_season_id;
        honor->division_rank = season->division_rank;
        honor->group_type = showsCup ? cupHonor : leagueHonor;
        honor->ranking = showsCup ? cupRank : leagueRank;
        honors.push_back(honor);
    }
    return honors;
}

ClubProfile GetProfile(Caller& caller, const MessageUserGetUserProfile::MessageSendData& request) {
    const auto club = caller.world.Find(request.user_id.value_or(caller.club->Id()));
    if (!club) throw Refusal(USER_PROFILE_DATA_IS_NOT_FOUND);

    const UserData& user = *club->user;
    ClubProfile reply;
    reply.user_id = user.id;
    reply.equip_emblem_id = user.equip_emblem_id;
    reply.base_emblem_id = user.base_emblem_id;
    reply.equip_uniform_id = user.equip_uniform_id;
    reply.base_uniform_id = user.base_uniform_id;
    reply.name = user.name;
    reply.level = user.level;
    reply.id_game = user.id_game;
    reply.last_login_date = user.last_login_dt;
    reply.message = club->message;
    reply.friend_state = FriendState(caller.world, caller.club->Id(), user.id);

    reply.total_footballer_count = static_cast<int>(club->footballers.size());
    reply.user_team = club->ProfileTeam();
    // Sends all of the club's footballers. The profile only displays one squad, but the club can play its
    // matches with others.
    reply.user_footballer_list = club->footballers;

    const SeasonCalendar calendar = caller.world.Calendar(caller.now);
    const int currentSeason = calendar.Season();
    const auto seasons = SeasonResultsOf(*club, currentSeason, *caller.club);
    SetResults(*club, seasons, reply);
    if (SimulatedClubs::Contains(user.id)) AddFootballerStatistics(reply, caller.club->campaigns);

    reply.division_rank = caller.DivisionOf(*club);
    const bool hasLeagueBegun = calendar.StartOf(SequencePhase::GroupLeagueMatch) <= caller.now;
    if (hasLeagueBegun) reply.group_ranking = RankOf(*club, currentSeason, *caller.club);
    reply.recent_honors = RecentHonors(seasons);
    return reply;
}

MessageChangeUserEmblem::MessageReceiveData ChangeEquippedItem(Caller& caller, int itemId, ItemType type,
                                                               int UserData::*field) {
    if (TypeOf(itemId) != type || caller.club->OwnedCount(itemId) < 1)
        throw Refusal(INVALID_ARGUMENT, "the club doesn't own this item");

    caller.club->user = Clone(*caller.club->user);
    (*caller.club->user).*field = itemId;
    return {.user = caller.club->user};
}

std::shared_ptr<MessageGetHomeInfo::HomeBannerInfo> MakeHomeBanner(const MasterHomeBannerMaster& row) {
    auto banner = std::make_shared<MessageGetHomeInfo::HomeBannerInfo>();
    banner->id = row.Id;
    banner->disp_order = row.DispOrder;
    banner->type = row.Type;
    banner->param_int = row.ParamInt;
    banner->web_url = row.WebUrl;
    banner->banner_path = row.BannerPath;
    banner->start_dt = row.StartDt;
    banner->end_dt = row.EndDt;
    return banner;
}

MessageGetHomeInfo::MessageReceiveData GetHomeInfo(Caller& caller,
                                                   const MessageGetHomeInfo::MessageSendData& request) {
    MessageGetHomeInfo::MessageReceiveData reply;
    for (const auto& row : MasterHomeBannerDatabase::GetAll()) {
        const std::int64_t end = ParseDate(row.EndDt);  // 0: no end
        const bool isCurrent = caller.now >= ParseDate(row.StartDt) && (!end || caller.now < end);
        if (isCurrent) reply.home_banners.push_back(MakeHomeBanner(row));
    }
    // The client shows the banners in the order of the reply.
    std::ranges::stable_sort(reply.home_banners, {}, [](const auto& banner) { return banner->disp_order; });

    const auto nextMatch = NextChallengeMatch(*caller.club);
    reply.user_info_list = std::make_shared<MessageGetHomeInfo::UserInfoList>();
    reply.user_info_list->next_challenge_match = nextMatch;
    if (nextMatch) reply.user_info_list->opponent_ovr = OpponentPower(nextMatch->challenge_match_id);

    reply.marquee_list = RecentDraws(caller, request.language_id);
    return reply;
}

// Returns the path of a web page and its host: the game server for the news, the asset host for all others.
MessageGetWebviewLink::MessageReceiveData GetPageLink(Caller&,
                                                      const MessageGetWebviewLink::MessageSendData& request) {
    static constexpr int assetHost = 2, gameServer = 3;
    static constexpr int newsPage = 100;
    static const std::map<int, std::string> pagesOnAssetHost = {
        {200, "/championship.html"}, {300, "/help.html"},  {401, "/terms.html"},
        {501, "/legal.html"},        {601, "/coins.html"}, {602, "/buying.html"}};

    MessageGetWebviewLink::MessageReceiveData reply;
    if (request.page_type == newsPage) {
        reply.link_type = gameServer;
        reply.link = "/webview/news.html";
    } else if (auto page = pagesOnAssetHost.find(request.page_type); page != pagesOnAssetHost.end()) {
        reply.link_type = assetHost;
        reply.link = page->second;
    }
    return reply;
}

}  // namespace

void AddClubRequests(RequestRouter& requests) {
    requests.On<MessageUserGetUserProfile>(GetProfile);
    requests.On<MessageUserGetUserProfileList>(
        [](Caller& caller, const MessageUserGetUserProfileList::MessageSendData& request) {
            MessageUserGetUserProfileList::MessageReceiveData reply;
            for (int id : request.user_ids)
                if (auto club = caller.world.Find(id))
                    reply.user_profiles.push_back(
                        std::make_shared<UserProfile>(club->Profile(caller.DivisionOf(*club))));
            return reply;
        });
    requests.On<MessageChangeUserEmblem>(
        [](Caller& caller, const MessageChangeUserEmblem::MessageSendData& request) {
            return ChangeEquippedItem(caller, request.equip_item_id, ItemType::Emblem,
                                      &UserData::equip_emblem_id);
        });
    requests.On<MessageChangeUserUniform>(
        [](Caller& caller, const MessageChangeUserUniform::MessageSendData& request) {
            return ChangeEquippedItem(caller, request.equip_item_id, ItemType::Uniform,
                                      &UserData::equip_uniform_id);
        });
    requests.On<MessageChangeUserMessage>(
        [](Caller& caller, const MessageChangeUserMessage::MessageSendData& request) {
            if (HasForbiddenWord(request.message)) throw Refusal(USER_SET_MESSAGE_NG_WORD);
            caller.club->message = request.message;
        });
    requests.On<MessageGetHomeInfo>(GetHomeInfo);
    requests.On<MessageGetUserMissions>([](Caller& caller) { return MissionsOf(*caller.club, caller.now); });
    requests.On<MessageReceiveMissionReward>(
        [](Caller& caller, const MessageReceiveMissionReward::MessageSendData& request) {
            ReceiveRewards(*caller.club, request.user_mission_ids, caller.now);
            return MissionsOf(*caller.club, caller.now);
        });
    requests.On<MessageGetWebviewLink>(GetPageLink, RequestRouter::Session::NotNeeded);
}

}  // namespace sample
