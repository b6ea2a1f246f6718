/*
 * Tests the server's rules for a player's club: payments, levels, vitality and stamina, line-ups,
 * challenges, missions, championship seasons, friends and histories. The fixture registers a new
 * club in its own World, and tests change that club directly or send requests through a
 * RequestRouter as a client would. Time is passed in explicitly, mostly as an offset from a fixed
 * moment, so nothing has to wait. Season tests first call JoinSeason and then AdvanceSeasons,
 * which plays the matches that are due by the given time; later checks compare what records,
 * tables, replays and profiles say about the same matches.
 */
#include "sample/server/Club.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <map>
#include <numeric>
#include <set>
#include <string>
#include <vector>

#include "game/core/Format.h"
#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/masterdata/competition/ChallengeStageDatabase.h"
#include "game/masterdata/competition/ClubDatabase.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/frame/MasterTableSet.h"
#include "game/masterdata/text/TextDatabase.h"
#include "game/net/AccountMessages.h"
#include "game/net/ChallengeTypes.h"
#include "game/net/FriendMessages.h"
#include "game/net/GachaMessages.h"
#include "game/net/JsonUtility.h"
#include "game/net/ProfileMessages.h"
#include "sample/server/Challenge.h"
#include "sample/server/Friends.h"
#include "sample/server/Missions.h"
#include "sample/server/Recruit.h"
#include "sample/server/RequestRouter.h"
#include "sample/server/SimulatedClubs.h"
#include "sample/server/World.h"

using namespace game;
using namespace sample;

namespace {

constexpr std::int64_t now = 1800000000;  // 15 January 2027, 8:00
constexpr std::int64_t hour = 3600;

// Compares people instead of cards: two cards of the same person give the same result.
int PersonOf(int card) { return FootballerDatabase::Get(card).PersonId; }

// The club of a new player.
class ClubTest : public testing::Test {
protected:
    // Returns how often the events have happened that a mission requires.
    int MissionProgress(int id) const {
        // A mission that the club doesn't have counts as 0, so this result alone can't tell a
        // missing mission from one without progress.
        const auto mission =
            std::ranges::find(club->missions, id, [](const auto& each) { return each->mission_id; });
        return mission == club->missions.end() ? 0 : (*mission)->conditional_count;
    }

    // The order of these members matters. They are constructed from top to bottom: the lookup
    // scope needs the tables of the world, and the club is registered while the scope is already
    // in place. Destruction runs the other way round, so the scope ends before its world does.
    World world;
    MasterTableSet::LookupScope lookupScope{world.Tables()};
    const std::shared_ptr<Club> club = world.Register("device", "Lantern FC", 1001, 1020, now);
};

TEST_F(ClubTest, FreeCoinsAreSpentBeforePaidOnes) {
    constexpr struct {
        int free, paid, price;
        bool isAccepted;
        int freeLeft, paidLeft;
    } cases[] = {
        {.free = 50, .paid = 100, .price = 30, .isAccepted = true, .freeLeft = 20, .paidLeft = 100},
        {.free = 50, .paid = 100, .price = 50, .isAccepted = true, .freeLeft = 0, .paidLeft = 100},
        {.free = 50, .paid = 100, .price = 80, .isAccepted = true, .freeLeft = 0, .paidLeft = 70},
        {.free = 0, .paid = 100, .price = 100, .isAccepted = true, .freeLeft = 0, .paidLeft = 0},
        {.free = 50, .paid = 100, .price = 151, .isAccepted = false, .freeLeft = 50, .paidLeft = 100},
        {.free = 50, .paid = 100, .price = -1, .isAccepted = false, .freeLeft = 50, .paidLeft = 100},
    };
    // Both balances are set again for each row, so the rows don't depend on each other. A price of
    // 80 takes the 50 free coins and 30 of the 100 paid ones, which leaves 70. A price of 151
    // exceeds the total of 150 and must leave both balances untouched, without a partial payment.
    for (const auto& row : cases) {
        club->point->cash_point_free = row.free;
        club->point->cash_point_paid = row.paid;
        EXPECT_EQ(club->Pay(ItemId::Coins, row.price), row.isAccepted) << row.price;
        EXPECT_EQ(club->point->cash_point_free, row.freeLeft) << row.price;
        EXPECT_EQ(club->point->cash_point_paid, row.paidLeft) << row.price;
    }
    // The last row was refused, so there are still 50 free coins at this point.
    club->AddItem(ItemId::Coins, 5);
    EXPECT_EQ(club->point->cash_point_free, 50 + 5) << "presents are free";
}

TEST_F(ClubTest, ClubsLevelUpAtTheRequiredExperience) {
    const int missingExp = ClubDatabase::GetLevelExp(2) - club->user->exp;

    // One point short of the limit keeps the old level, and the next point reaches it exactly.
    // This pins down that the limit itself is enough.
    club->AddExperience(missingExp - 1);
    EXPECT_EQ(club->user->level, 1);

    club->AddExperience(1);
    EXPECT_EQ(club->user->level, 2);
    // The new level also fills up the vitality, to the maximum of level 2 rather than that of
    // level 1.
    EXPECT_EQ(club->point->vitality, ClubDatabase::Get(2).VitalityMax);
}

// Most abilities only rise by a whole point after two levels, so players would see no progress before.
TEST_F(ClubTest, TheFirstTwoVictoriesMakeANewClubStronger) {
    const auto squad = club->CurrentTeam(TeamType::Challenge);
    const int power = club->Power(*squad);
    const int exp = ChallengeMatchDatabase::GetAll().front().Exp;
    // Two victories are imitated by giving each footballer the experience of the first challenge
    // match twice. The squad stays the same, so the difference in power comes from the experience
    // alone.
    for (auto& footballer : club->footballers) AddExperience(*footballer, 2 * exp);
    EXPECT_GE(club->Power(*squad), power + 5);
}

// Vitality recovers at a constant rate, regardless of how often it is updated.
TEST_F(ClubTest, VitalityRecoversOverTime) {
    constexpr int spent = 5;
    const int maximum = club->point->vitality_max;
    // The setting is in minutes, while the times in this test are in seconds.
    const int secondsPerPoint = ConfigDatabase::GetConfig<int>("VITALITY_RECOVER_MIN") * 60;
    ASSERT_TRUE(club->SpendVitality(spent, now));

    // There are two updates for each recovered point. The first check skips the update, because spending must
    // already set the time of the full recovery.
    for (int update = 0; update <= 12; update++) {
        // Updates are half a point apart, so every other one finds an unfinished point. Update 3
        // is at one and a half intervals and must show one recovered point; if an update dropped
        // the unfinished half, the club would fall behind.
        if (update > 0) club->RecoverVitality(now + update * secondsPerPoint / 2);
        const int recovered = update / 2;
        EXPECT_EQ(club->point->vitality, std::min(maximum, maximum - spent + recovered)) << update;
        // The time of the full recovery must not move while points come back: it stays five
        // intervals after the spending. Once everything is recovered, it is no longer checked.
        if (recovered < spent)
            EXPECT_EQ(club->point->vitality_recovered_dt, FormatDate(now + spent * secondsPerPoint))
                << update;
    }
    // After six intervals the five spent points are back, so the whole maximum can be spent. Then
    // nothing is left, and even a single point is refused at the same moment.
    EXPECT_TRUE(club->SpendVitality(maximum, now + 6 * secondsPerPoint));
    EXPECT_FALSE(club->SpendVitality(1, now + 6 * secondsPerPoint));
}

// The match is simulated an hour after kick-off, but must use the footballers' stamina at kick-off.
TEST_F(ClubTest, MatchesUseTheStaminaAtTheirKickOff) {
    const auto season = JoinSeason(world, *club, now);
    const std::int64_t kickOff = world.CalendarOf(season->season).StartOf(SequencePhase::GroupLeagueMatch);
    for (const auto& footballer : club->footballers) footballer->stamina = 0;

    // A reserve who replaces an unavailable starter isn't rested either.
    const int unavailablePerson = club->footballers[0]->GetPersonId();
    // The last argument lists the persons who can't play. The first footballer is the starter in
    // slot 0, so another one must appear there, with a condition below 100 like the rest of the
    // tired club.
    const auto tiredSide =
        SideOf(*club, *club->CurrentTeam(TeamType::Championship), now, {unavailablePerson});
    EXPECT_NE(tiredSide.members[0]->id, club->footballers[0]->id);
    EXPECT_LT(tiredSide.members[0]->condition, 100);
    EXPECT_GT(tiredSide.members[TeamMembers::KeeperSlot]->condition, tiredSide.members[0]->condition)
        << "goalkeepers lose less of their strength";

    for (const auto& member : SideOf(*club, *club->CurrentTeam(TeamType::Challenge), now).members)
        EXPECT_EQ(member->condition, 100) << "only championship matches depend on stamina";

    club->stamina_time = now - 2 * secondsPerDay;  // long enough to recover completely

    AdvanceSeasons(world, *club, kickOff + hour);

    const auto& fixture = *season->fixtures.at(0);
    // Footballer returns null for an ID that isn't in this club, so the first home member tells on
    // which side the club played.
    const bool isHome = club->Footballer(fixture.home->members[0]->id) != nullptr;
    const MatchSide& own = isHome ? *fixture.home : *fixture.away;
    for (int slot = 0; slot < TeamMembers::StartSlotCount; slot++) {
        EXPECT_EQ(own.members[slot]->condition, 100) << slot;
        // The match has cost 40 points, and three have been recovered in the hour since then.
        const auto footballer = club->Footballer(own.members[slot]->id);
        // The fixture keeps the condition from the kick-off, while the footballer already shows
        // the state an hour later. Only starters are compared, because they are the ones who have
        // paid for the match: the maximum minus 37 remains.
        EXPECT_EQ(footballer->stamina, footballer->GetStaminaMax() - 40 + 3) << slot;
    }
}

// The player chooses the captain and the takers of set pieces, and the substitutions and tactics for each
// goal difference and part of the match.
TEST_F(ClubTest, MatchesUseTheClubsPlans) {
    // This is a copy, so the club's stored team keeps its own captain and takers. The copy keeps
    // its ID, through which the changes added to the club below belong to it.
    UserTeam team = *club->CurrentTeam(TeamType::Championship);
    team.user_footballer_captain_id = team.FootballerId(1);
    team.user_footballer_ck_id = team.FootballerId(4);
    team.user_footballer_fk_id = team.FootballerId(5);
    team.user_footballer_pk_id = team.FootballerId(6);
    team.user_footballer_bench7_id = 0;
    // The leads from -2 to 2 give the numbers 10, 20, 30, 40 and 50, and the parts of the match
    // add 0, 1 or 2. A mixed-up row or column therefore shows up as a wrong number: lead 1 in the
    // last part must give 42.
    for (int lead = -2; lead <= 2; lead++) {
        const int first = 10 * (lead + 3);  // makes all cells different
        club->member_changes.push_back(Clone(UserTeamMemberChange{.user_team_id = team.id,
                                                                  .point_diff = lead,
                                                                  .early_stage = first,
                                                                  .middle_stage = first + 1,
                                                                  .last_stage = first + 2}));
        // Tactics distinguish two parts of the match and substitutions three, so part 1 means the
        // last stage here but the middle stage above.
        club->tactic_changes.push_back(Clone(UserTeamTacticChange{
            .user_team_id = team.id, .point_diff = lead, .early_stage = first, .last_stage = first + 1}));
    }

    const MatchSide side = SideOf(*club, team, now);
    EXPECT_EQ(side.captain, team.FootballerId(1));
    EXPECT_EQ(side.corners, team.FootballerId(4));
    EXPECT_EQ(side.free_kicks, team.FootballerId(5));
    EXPECT_EQ(side.penalties, team.FootballerId(6));
    EXPECT_EQ(side.members.back()->id, 0) << "the last place on the bench stays empty";
    for (int lead = -2; lead <= 2; lead++) {
        const int first = 10 * (lead + 3);
        for (int part : {0, 1, 2}) EXPECT_EQ(side.RoleToSubstitute(lead, part), first + part) << lead;
        for (int part : {0, 1}) EXPECT_EQ(side.TacticAt(lead, part), first + part) << lead;
    }
    // The plans end at a lead of two goals. A lead of four uses that last row, so both calls give
    // 50.
    EXPECT_EQ(side.RoleToSubstitute(4, 0), side.RoleToSubstitute(2, 0)) << "a higher lead";
}

TEST_F(ClubTest, EquipmentAndAssignedPointsCountInMatches) {
    const UserTeam& team = *club->CurrentTeam(TeamType::Championship);
    UserFootballer& forward = *club->Footballer(team.FootballerId(0));
    // Builds the side anew on each call, so changes to the forward since the last call are
    // included. The power is measured in the cell where slot 0 plays.
    auto power = [&] { return SideOf(*club, team, now).members[0]->PowerOn(team.Cell(0)); };
    const int before = power();

    forward.equipment_id = ItemId::TideBoots;
    EXPECT_GT(power(), before);
    // The boots are taken off again, so the next comparison shows the effect of the assigned
    // points alone.
    forward.equipment_id = 0;
    forward.sho_point = 40;
    EXPECT_GT(power(), before);
}

// Tactics that differ from the balanced one cost more stamina.
TEST_F(ClubTest, TacticsCostStamina) {
    auto result = std::make_shared<PlayerResult>();
    result->is_participated = 1;
    result->user_footballer = Clone(MatchApiReceiveData::MatchFootballer{.id = club->footballers[0]->id});
    auto reserve = std::make_shared<PlayerResult>();
    reserve->user_footballer = Clone(MatchApiReceiveData::MatchFootballer{.id = club->footballers[1]->id});
    // Returns the stamina lost in one match. The loss is a difference, so the second call may
    // start from the already reduced stamina. The reserve's result lacks the participation mark,
    // and he must keep his full stamina although he is in the list.
    auto costOf = [&](int tactic) {
        const int before = *club->footballers[0]->stamina;
        club->SpendStamina({result, reserve}, tactic);
        EXPECT_TRUE(club->footballers[1]->IsStaminaMax()) << "a reserve who hasn't played";
        return before - *club->footballers[0]->stamina;
    };
    const int balanced = costOf(balancedTactic);
    EXPECT_GT(balanced, 0);
    EXPECT_GT(costOf(offensiveTactic), balanced);
}

// Three points are recovered in an hour, regardless of how often they are updated.
TEST_F(ClubTest, StaminaRecoversOverTime) {
    club->footballers[0]->stamina = 0;
    // The first call settles the time before now, so that what it recovers is part of the value to
    // compare with.
    club->RecoverStamina(now);
    const int before = *club->footballers[0]->stamina;
    // A quarter of an hour is worth three quarters of a point. If each update rounded this down
    // and forgot the rest, four of them would recover nothing instead of three points.
    for (int quarter = 1; quarter <= 4; quarter++) club->RecoverStamina(now + quarter * hour / 4);
    EXPECT_EQ(club->footballers[0]->stamina, before + 3);
}

TEST_F(ClubTest, TheBestReserveReplacesAMissingStarter) {
    const auto largeClub = world.AddSampleClub("another device", now);
    const UserTeam& team = *largeClub->CurrentTeam(TeamType::Championship);
    const auto starter = largeClub->Footballer(team.FootballerId(0));
    const MatchSide side = SideOf(*largeClub, team, now, {starter->GetPersonId()});

    // Reserves are rated in the cell of the missing starter, not where each of them would be
    // strongest.
    auto powerOf = [&](const UserFootballer& footballer) {
        return footballer.GetTotalPower(GridFromDetailPosition(team.Cell(0)));
    };
    const auto replacement = largeClub->Footballer(side.members[0]->id);
    EXPECT_EQ(replacement->GetBasePosition(), starter->GetBasePosition());
    std::set<int> starters;
    for (int slot = 0; slot < TeamMembers::StartSlotCount; slot++) starters.insert(team.FootballerId(slot));
    for (const auto& reserve : largeClub->footballers) {
        // Candidates are footballers outside the starting eleven with the starter's base position.
        // Another card of the missing person doesn't count, because that person is unavailable
        // with any card. Equal power is allowed, so the choice between two equally strong reserves
        // is left open.
        const bool isPossible = !starters.contains(reserve->id) &&
                                reserve->GetPersonId() != starter->GetPersonId() &&
                                reserve->GetBasePosition() == starter->GetBasePosition();
        if (isPossible) EXPECT_LE(powerOf(*reserve), powerOf(*replacement)) << reserve->id;
    }
}

// The hard matches of a stage are available when all normal ones have been won. Each difficulty has a reward.
TEST_F(ClubTest, ChallengeStagesHaveTwoDifficulties) {
    const auto sampleClub = world.AddSampleClub("another device", now);
    const std::vector<int> rewards = EarnedRewards(*sampleClub);
    for (const auto& stage : sampleClub->challenge_stages) {
        if (stage->challenge_stage_id >= SpecialStageBaseId) continue;
        SCOPED_TRACE(stage->challenge_stage_id);
        const auto row = ChallengeStageDatabase::Get(stage->challenge_stage_id);
        const bool isNormalWon = stage->state_normal == ChallengeState::Completed;
        const bool isHardWon = stage->state_hard == ChallengeState::Completed;
        // Both sides are truth values, so this works in both directions: a hard part that opens
        // too early fails just like one that stays locked after the normal matches are won.
        EXPECT_EQ(stage->state_hard != ChallengeState::Locked, isNormalWon);
        // The truth value is compared with a number: the reward must appear exactly once after the
        // victory and not at all before it. A reward that is listed twice fails too.
        EXPECT_EQ(std::ranges::count(rewards, row.ClearRewardIdNormal), isNormalWon);
        EXPECT_EQ(std::ranges::count(rewards, row.ClearRewardIdHard), isHardWon);
    }

    // In special stages, each match has its own reward.
    for (int victories = 1; victories <= 3; victories++) {
        // Unlocking and winning take turns, so that matches which depend on an earlier victory
        // become available in the next pass. Three passes suffice for the three rewards checked
        // below.
        UnlockChallengeMatches(*sampleClub);
        for (const auto& match : sampleClub->challenge_matches) match->state = ChallengeState::Completed;
    }
    const auto special = ChallengeStageDatabase::Get(SpecialStageBaseId);
    const std::vector<int> allRewards = EarnedRewards(*sampleClub);
    for (int reward : {special.ClearRewardIdNormal, special.ClearRewardIdHard, special.ClearRewardIdExtreme})
        EXPECT_EQ(std::ranges::count(allRewards, reward), 1) << reward;
}

TEST_F(ClubTest, YesterdaysMatchDoesntCountForTodaysMissions) {
    // Both days are in the same week, so Monday's match must still count for the weekly mission
    // but no longer for Tuesday's daily one.
    const std::int64_t monday = StartOfWeek(now), tuesday = monday + secondsPerDay;
    Club newClub;
    AddDailyLogin(newClub, tuesday);
    // The match is reported after Tuesday's login but carries Monday's time. Progress has to
    // follow the time of the event and not the order of the calls. The second login below is on
    // the same day as the first, so the logins must stay at 1.
    AddMissionProgress(newClub, MissionEvent::PlayMatch, monday);
    AddDailyLogin(newClub, tuesday + 60);

    std::map<int, int> progress;  // by mission ID
    // The two lists keep their progress in different fields and are merged by mission ID. A
    // mission that is in neither list reads as 0 below.
    for (const auto& mission : newClub.missions) progress[mission->mission_id] = mission->conditional_count;
    for (const auto& mission : newClub.daily_missions)
        progress[mission->mission_id] = mission->progress_count;
    constexpr int totalLogins = 8, totalMatches = 4;
    constexpr int dailyLogin = 101, dailyMatches = 102, weeklyMatches = 202;
    EXPECT_EQ(progress[dailyLogin], 1);
    EXPECT_EQ(progress[dailyMatches], 0);
    EXPECT_EQ(progress[weeklyMatches], 1);
    EXPECT_EQ(progress[totalMatches], 1);
    EXPECT_EQ(progress[totalLogins], 1);
}

// Clubs from older versions lack missions that have been added since then.
TEST_F(ClubTest, AddedMissionsCountPastEvents) {
    constexpr int thirtyLogins = 13, hundredLogins = 17;
    // The last argument reports 30 logins at once. Without it, as two lines below, the call counts
    // a single login.
    AddMissionProgress(*club, MissionEvent::Login, now, 30);
    std::erase_if(club->missions, [](const auto& each) { return each->mission_id == hundredLogins; });
    // This login has to bring back the erased mission together with its past: 30 earlier logins
    // and this one make 31. The mission for thirty logins is complete and stays at 30, so finished
    // missions don't count on.
    AddMissionProgress(*club, MissionEvent::Login, now);
    EXPECT_EQ(MissionProgress(thirtyLogins), 30);
    EXPECT_EQ(MissionProgress(hundredLogins), 31);
}

TEST_F(ClubTest, ChampionshipMatchesCountForFootballersAndMissions) {
    constexpr int leagueMatches = 14;
    const auto season = JoinSeason(world, *club, now);
    // An hour before the end of the season its matches have been played, while the season is still
    // there to be compared with.
    AdvanceSeasons(world, *club, world.CalendarOf(season->season).End() - hour);

    int goals = 0, awards = 0, mostMatches = 0, appearances = 0;
    for (const auto& footballer : club->footballers) {
        goals += footballer->goal_cnt;
        awards += footballer->mom_cnt;
        mostMatches = std::max(mostMatches, footballer->match_cnt);
        appearances += footballer->match_cnt;
    }
    // The busiest footballer must have played in all 14 matches, no more and no fewer.
    EXPECT_EQ(mostMatches, leagueMatches);
    EXPECT_EQ(goals, season->Self().goal_num);
    for (const auto& record : season->records) {
        if (record->user_id != club->Id()) continue;
        // The sums over the club's footballers are reduced by the season's records of the same
        // club. Both must end at exactly 0, otherwise a match or an award was counted in one place
        // and not in the other.
        awards -= record->mom_count;
        appearances -= record->match_count;
    }
    EXPECT_EQ(awards, 0);
    EXPECT_EQ(appearances, 0);

    constexpr int fiftyMatches = 11, fiftyVictories = 6;
    EXPECT_EQ(MissionProgress(fiftyMatches), leagueMatches);
    EXPECT_EQ(MissionProgress(fiftyVictories), season->Self().win_num);
}

// The league's rankings are based on what the replays of the matches show.
TEST_F(ClubTest, RankingsAgreeWithTheReplays) {
    RequestRouter requests;
    AddChampionshipRequests(requests);
    const auto season = JoinSeason(world, *club, now);
    const std::int64_t lastMatch =
        world.CalendarOf(season->season).StartOf(SequencePhase::GroupLeagueMatch, leagueMatches);
    AdvanceSeasons(world, *club, lastMatch);

    struct Performance {
        int matches = 0, goals = 0, awards = 0, fouls = 0;
        long ratings = 0;  // sum of the match ratings, in tenths
    };
    std::map<std::int64_t, Performance> performances;  // by footballer
    Caller caller{world, club, lastMatch};
    for (const auto& fixture : season->fixtures) {
        // Asks for the replay through the same request that a client sends, so the numbers below
        // are those that the player gets to see.
        const auto replay =
            requests.Find("championship/get_match_info")
                ->handle(caller, {{"type", static_cast<int>(League)}, {"match_id", fixture->match_id}});
        for (const char* side : {"home_players", "away_players"})
            for (const auto& player : replay.at(side).as_array()) {
                // Footballers who stayed on the bench are listed too, but must not count as having
                // played.
                if (player.at("is_participated") == 0) continue;
                Performance& total = performances[player.at("user_footballer").at("id").as_int64()];
                total.matches++;
                total.goals += player.at("shoot_count").to_number<int>();
                total.awards += player.at("is_mom").to_number<int>();
                total.fouls += player.at("foul_count").to_number<int>();
                // A rating of 6.5 becomes 65. Rounding matters, because the product can be
                // slightly below the whole number and a plain conversion would cut it off.
                total.ratings += std::lround(player.at("rating").to_number<double>() * 10);
            }
    }

    int checked = 0;
    for (const auto& record : season->records) {
        if (record->user_id != club->Id()) continue;
        SCOPED_TRACE(record->user_footballer_id);
        const Performance& total = performances[record->user_footballer_id];
        // Without a match in the replays the average below would divide by zero, so the test stops
        // here.
        ASSERT_GT(total.matches, 0);
        EXPECT_EQ(record->match_count, total.matches);
        EXPECT_EQ(record->goal_count, total.goals);
        EXPECT_EQ(record->mom_count, total.awards);
        EXPECT_EQ(record->foul_count, total.fouls);
        // The record holds the average rating in tenths, rounded to a whole number: ratings of 6.5
        // and 7.0 add up to 135, and half of that is stored as 68.
        EXPECT_EQ(record->rate, std::lround(static_cast<double>(total.ratings) / total.matches));
        checked++;
    }
    // Ensures that the loop has compared at least a full team, instead of skipping every record.
    EXPECT_GE(checked, 11);

    // The computer-controlled club replaces footballers who also play for its opponent.
    std::set<int> computerPersons;
    // Records without a user ID belong to the computer-controlled club. Their persons are
    // collected here, and its starters in the fixtures must be among them, including those who
    // step in for somebody else.
    for (const auto& record : season->records)
        if (!record->user_id) computerPersons.insert(PersonOf(record->footballer_id));
    for (const auto& fixture : season->fixtures)
        for (const auto& side : {fixture->home, fixture->away}) {
            if (side->type != MatchTeamData::TeamType::CPUTeam) continue;
            for (int slot = 0; slot < TeamMembers::StartSlotCount; slot++)
                EXPECT_TRUE(computerPersons.contains(PersonOf(side->members[slot]->card))) << slot;
        }
}

// The profile of each simulated club agrees with its footballers, and with the standings that the player has
// seen: in a club's first season, during its second league, and during its third one.
TEST_F(ClubTest, ProfilesOfSimulatedClubsAddUp) {
    RequestRouter requests;
    AddClubRequests(requests);
    JoinSeason(world, *club, now);
    // The same world moves on from day 5 to day 19 and day 33, so errors that only build up over
    // several seasons are found as well.
    for (int day : {5, 14 + 5, 28 + 5}) {
        const std::int64_t time = now + day * secondsPerDay;
        AdvanceSeasons(world, *club, time);
        Caller caller{world, club, time};
        std::map<int, UserFootballer> footballers;
        // Goes through a copy of the list, so the loop doesn't rely on the world's own list while
        // requests are handled.
        for (const auto& other : List<Club>(world.Clubs())) {
            if (!SimulatedClubs::Contains(other->Id())) continue;
            SCOPED_TRACE("day " + std::to_string(day) + ", club " + std::to_string(other->Id()));
            MessageUserGetUserProfile::MessageReceiveData profile;
            const auto reply =
                requests.Find("user/get_user_profile")->handle(caller, {{"user_id", other->Id()}});
            ASSERT_TRUE(JsonUtility::JsonToObject(reply, profile));

            const int matches = profile.win + profile.draw + profile.lose;
            int goals = 0, awards = 0;
            for (const auto& footballer : profile.user_footballer_list) {
                goals += footballer->goal_cnt;
                awards += footballer->mom_cnt;
                EXPECT_LE(footballer->match_cnt, matches);
                footballers[footballer->id] = *footballer;
            }
            // The goals of the footballers must add up exactly to those of the club. For awards
            // there is only an upper limit of one for each match, since the footballer of the
            // match can also come from the opponent.
            EXPECT_EQ(goals, profile.goal);
            EXPECT_LE(awards, matches);
        }
        for (const auto& season : club->campaigns)
            for (const auto& record : season->records) {
                if (!SimulatedClubs::Contains(record->user_id)) continue;
                const UserFootballer& footballer = footballers[record->user_footballer_id];
                // The profile may show more than this record, because a footballer can also have
                // matches outside this season. It must not show less than the player has already
                // seen.
                EXPECT_GE(footballer.match_cnt, record->match_count) << footballer.id;
                EXPECT_GE(footballer.goal_cnt, record->goal_count) << footballer.id;
                EXPECT_GE(footballer.mom_cnt, record->mom_count) << footballer.id;
            }
    }
}

// A new version of the server can give simulated clubs other footballers in the middle of a season.
TEST_F(ClubTest, SeasonsShowTheCurrentPowerOfOpponents) {
    const auto season = JoinSeason(world, *club, now);
    const ChampionshipUser& entry = *season->members[1];
    const auto opponent = world.Find(entry.user_id);
    // The opponent changes after the season has stored its power, so the stored numbers are
    // outdated from here on.
    for (const auto& footballer : opponent->footballers) SetAbilities(*footballer, 50);
    // The time hasn't moved since the club joined. The season must take over the new power even
    // though no further match is due.
    AdvanceSeasons(world, *club, now);

    const int power = opponent->Power(*opponent->CurrentTeam(TeamType::Championship));
    EXPECT_EQ(entry.ovr, power);
    const auto match = std::ranges::find_if(season->matches, [&](const auto& each) {
        return season->IsOwn(*each) &&
               (each->championship_user_id_home == entry.id || each->championship_user_id_away == entry.id);
    });
    // The opponent can be at home or away, and only its own side of the match must show the new
    // power.
    const bool isHome = (*match)->championship_user_id_home == entry.id;
    EXPECT_EQ(isHome ? (*match)->ovr_home : (*match)->ovr_away, power);
}

// Several clubs can have the same footballer.
TEST_F(ClubTest, NobodyIsTwiceInTheBestEleven) {
    const auto season = JoinSeason(world, *club, now);
    AdvanceSeasons(world, *club, world.CalendarOf(season->season).End() - hour);
    std::set<int> persons;
    for (const auto& record : season->records)
        if (record->best_eleven_no) persons.insert(PersonOf(record->footballer_id));
    // A person who is chosen twice, even with different cards from different clubs, appears once
    // in the set. Then fewer than eleven remain.
    EXPECT_EQ(persons.size(), 11u);
}

// The reviews that the player has seen after the matches don't change.
TEST_F(ClubTest, ReviewsAgreeWithTheReplays) {
    const auto season = JoinSeason(world, *club, now);
    const std::int64_t secondMatch =
        world.CalendarOf(season->season).StartOf(SequencePhase::GroupLeagueMatch, 2);
    AdvanceSeasons(world, *club, secondMatch);

    ASSERT_FALSE(season->fixtures.empty());
    for (const auto& match : season->matches) {
        const auto played =
            std::ranges::find(season->fixtures, match->id, [](auto& f) { return f->match_id; });
        // Matches that haven't been played yet have no fixture and nothing to compare.
        if (played == season->fixtures.end()) continue;
        const PlayedMatch replay = ReplayMatch(world,
                                               {.id = match->id,
                                                .type = League,
                                                .homeScore = match->home_score,
                                                .awayScore = match->away_score,
                                                .playedFixture = *played},
                                               secondMatch);
        const MatchReview &home = replay.homeReview, &away = replay.awayReview;
        // The five parts of a review are compared together: the keys of three sentences and the
        // two footballers they mention. The stored match keeps what the player has read, and the
        // replay derives it again from the fixture and the score.
        EXPECT_EQ(std::tie(match->home_result_text_key, match->home_good_text_key, match->home_bad_text_key,
                           match->home_good_footballer_id, match->home_bad_footballer_id),
                  std::tie(home.result_text_key, home.good_text_key, home.bad_text_key,
                           home.good_footballer_id, home.bad_footballer_id));
        EXPECT_EQ(std::tie(match->away_result_text_key, match->away_good_text_key, match->away_bad_text_key,
                           match->away_good_footballer_id, match->away_bad_footballer_id),
                  std::tie(away.result_text_key, away.good_text_key, away.bad_text_key,
                           away.good_footballer_id, away.bad_footballer_id));
    }
}

TEST_F(ClubTest, ReviewsOfThreeMatchesInARowHaveNoSentenceInCommon) {
    const auto season = JoinSeason(world, *club, now);
    AdvanceSeasons(world, *club, world.CalendarOf(season->season).End() - hour);
    std::vector<std::array<std::string, 3>> reviews;
    for (const auto& match : season->matches) {
        if (!season->IsOwn(*match)) continue;
        // Only the club's own review is of interest, and it is on the home or the away side
        // depending on the match.
        if (match->championship_user_id_home == season->Self().id)
            reviews.push_back(
                {match->home_result_text_key, match->home_good_text_key, match->home_bad_text_key});
        else
            reviews.push_back(
                {match->away_result_text_key, match->away_good_text_key, match->away_bad_text_key});
    }
    // With fewer than three reviews the loop below would have nothing to check.
    ASSERT_GT(reviews.size(), 10u);
    for (std::size_t i = 2; i < reviews.size(); i++) {
        std::set<std::string> sentences;
        // Three reviews have nine text keys. Each window must have nine different ones; a single
        // repeated sentence leaves eight. The windows overlap, so a sentence can return in the
        // fourth match at the earliest.
        for (const auto& review : {reviews[i - 2], reviews[i - 1], reviews[i]})
            sentences.insert(review.begin(), review.end());
        EXPECT_EQ(sentences.size(), 9u) << i;
    }
}

// The league table shows whether clubs have moved up or down in the latest round.
TEST_F(ClubTest, TheTableRemembersThePreviousRanking) {
    const auto season = JoinSeason(world, *club, now);
    const SeasonCalendar calendar = world.CalendarOf(season->season);
    std::map<int, int> previousRanks;  // by entry
    for (int round : {4, 5}) {
        // The ranks are noted before each step, so the second pass overwrites the first. At the
        // end the map holds the table as it was before the step to round 5, which is what the
        // entries must remember.
        for (const auto& entry : season->members) previousRanks[entry->id] = entry->group_ranking;
        AdvanceSeasons(world, *club, calendar.StartOf(SequencePhase::GroupLeagueMatch, round));
    }
    for (const auto& entry : season->members)
        EXPECT_EQ(entry->previous_group_ranking, previousRanks[entry->id]) << entry->id;
}

// Their last login is at most four days ago, even if the player was absent for longer.
TEST_F(ClubTest, SimulatedClubsLogInRegularly) {
    RequestRouter requests;
    AddAccountRequests(requests);
    const std::int64_t later = now + 10 * secondsPerDay;
    Caller caller{world, club, later};
    // The login of the player is what makes the other clubs catch up, so the test needs no further
    // call.
    requests.Find("user/login")
        ->handle(caller, JsonUtility::ToJson(MessageUserLogin::MessageSendData{.uuid = "device"}));
    // Dates are compared as text, which works because they run from the year to the second with
    // leading zeros. The additional second makes a login exactly four days ago pass the strict
    // comparison.
    for (const auto& other : world.Clubs())
        EXPECT_GT(other->user->last_login_dt, FormatDate(later - 4 * secondsPerDay - 1)) << other->Id();
}

// A simulated club sends a friend request an hour after the last one, unless that one is still unanswered or
// the club can't have more friends. A rejected club doesn't ask again at once.
TEST_F(ClubTest, FriendRequestsArriveOneAtATime) {
    // The seconds count from the start of the test, not from the previous call. The result
    // includes requests that are still unanswered.
    auto countAfter = [&](std::int64_t seconds) {
        SimulateFriends(world, now + seconds);
        return world.Friendships().size();
    };
    EXPECT_EQ(countAfter(0), 1u);
    EXPECT_EQ(countAfter(2 * hour), 1u);
    world.Friendships()[0]->is_accepted = true;
    // The first request was sent at 0, so half an hour is too early for another one even though it
    // has been accepted by now. A full hour is enough.
    EXPECT_EQ(countAfter(hour / 2), 1u);
    EXPECT_EQ(countAfter(hour), 2u);

    const int rejectedClub = world.Friendships()[1]->from;
    world.EndFriendship(world.Friendships()[1]);
    // The rejected request is gone, but its hour still counts: nothing new arrives at the same
    // moment. An hour later another club asks.
    EXPECT_EQ(countAfter(hour), 1u);
    EXPECT_EQ(countAfter(2 * hour), 2u);
    EXPECT_NE(world.Friendships()[1]->from, rejectedClub);

    world.EndFriendship(world.Friendships()[1]);
    club->user->max_friend_count = 1;
    // The club has one friend and now a limit of one. More than an hour has passed since the last
    // request, so the limit is the only reason why none arrives.
    EXPECT_EQ(countAfter(4 * hour), 1u);
}

TEST_F(ClubTest, TheNumberOfFriendsIsLimited) {
    RequestRouter requests;
    AddFriendRequests(requests);
    Caller caller{world, club, now};
    // Sends a request and lets the simulated clubs respond at once, without moving the time. A
    // refusal leaves through the exception before they get a turn.
    auto requestFriendship = [&](const Club& other) {
        requests.Find("friend/request_friend")->handle(caller, {{"partner_user_id", other.Id()}});
        constexpr bool isImmediate = true;
        SimulateFriends(world, now, isImmediate);
    };

    // The club can only have one friend. This friend request is accepted first, so the next one stays
    // pending.
    club->user->max_friend_count = 1;
    world.AddFriendship(club->Id(), world.Clubs()[2]->Id(), now);
    requestFriendship(*world.Clubs()[0]);
    // Two requests are open, but accepting the first one uses up the only place. The other must
    // not be accepted as well.
    EXPECT_EQ(
        std::ranges::count_if(world.Friendships(), [](auto& friendship) { return friendship->is_accepted; }),
        1);
    constexpr int fiveFriends = 12;  // a mission
    EXPECT_EQ(MissionProgress(fiveFriends), 1);
    EXPECT_THROW(requestFriendship(*world.Clubs()[1]), Refusal);
    // The club has room for a second friend again, so this refusal can only come from the limit of
    // the other club, which is 0.
    club->user->max_friend_count = 2;
    world.Clubs()[1]->user->max_friend_count = 0;
    EXPECT_THROW(requestFriendship(*world.Clubs()[1]), Refusal) << "the other club can't have more friends";
    // With the old limit the club is full once more. Accepting somebody else's request must then
    // be refused just like sending one.
    club->user->max_friend_count = 1;
    constexpr int accept = static_cast<int>(MessageRespondFriendRequest::ResponsType::Accept);
    const int sender = world.AddFriendship(world.Clubs()[3]->Id(), club->Id(), now)->from;
    EXPECT_THROW(requests.Find("friend/respond_friend_request")
                     ->handle(caller, {{"partner_user_id", sender}, {"response_type", accept}}),
                 Refusal);
}

// A club that is played for years receives thousands of footballers and presents. Each change of the club
// saves both histories, so they must not grow forever.
TEST_F(ClubTest, HistoriesOnlyKeepTheLatestEntries) {
    constexpr int count = 600, maxLength = 400, tutorialCampaign = 1, goldenCampaign = 5;
    // The tutorial draw is the oldest entry. Simply dropping the oldest ones would remove it
    // first, so it shows that shortening the list makes an exception.
    AddToRecruitHistory(*club, tutorialCampaign, *club->footballers[0]);
    // There are more entries than the 400 allowed, so a list that is never shortened fails the
    // test.
    for (int i = 0; i < count; i++) AddToRecruitHistory(*club, goldenCampaign, *club->footballers[1]);
    EXPECT_LT(club->drawn.size(), maxLength);
    EXPECT_EQ(club->drawn.front()->gacha_campaign_id, tutorialCampaign) << "this draw is only free once";

    RequestRouter requests;
    AddItemRequests(requests);
    const int welcomePresent = club->presents.front()->id;
    for (int i = 0; i < count; i++) {
        const int id = club->AddPresent(ObjectType::Item, ItemId::Drink, 1, "", now)->id;
        Caller caller{world, club, now + i};
        requests.Find("item/get_present")->handle(caller, boost::json::object{{"ids", {id}}});
        // The newest present must be at the end and survive its own opening. ASSERT stops at the
        // first failure instead of repeating it hundreds of times.
        ASSERT_EQ(club->presents.back()->id, id);
    }
    EXPECT_LT(club->presents.size(), maxLength);
    EXPECT_EQ(club->presents.front()->id, welcomePresent) << "unopened presents stay";
}

// The client doesn't display the chances of the ticket campaign, but the shop sells recruit tickets for
// coins. So players must find the chances in the description of the ticket.
TEST_F(ClubTest, TheRecruitTicketListsItsChances) {
    constexpr int ticketCampaign = 3;
    RequestRouter requests;
    AddRecruitRequests(requests);
    Caller caller{world, club, now};
    MessageGetGachaList::MessageReceiveData reply;
    JsonUtility::JsonToObject(requests.Find("user/get_gacha_list")->handle(caller, {}), reply);
    const auto draw =
        *std::ranges::find(reply.gacha_master_list, ticketCampaign, [](auto& draw) { return draw->id; });

    std::string chances;
    const int chancesByStars[] = {draw->prob_1, draw->prob_2, draw->prob_3, draw->prob_4,
                                  draw->prob_5, draw->prob_6, draw->prob_7};
    for (int stars = 1; stars <= 7; stars++) {
        // The array starts at 0 while stars start at 1, hence the difference. Chances of 0 are
        // left out.
        const int chance = chancesByStars[stars - 1];
        if (chance) chances += (chances.empty() ? "" : ", ") + Format("{0}% ★{1}", chance, stars);
    }
    const TextMaster description = TextDatabase::Get("ITEM_DESCRIPTION_TICKET");
    // The description must contain the whole list in one piece, in the order of the stars and with
    // the same separators. Chances of 90 and 10 for three and four stars would have to read "90%
    // ★3, 10% ★4". Whoever changes the chances must change this text too.
    EXPECT_NE(description.TextEng.find(chances), std::string::npos) << description.TextEng;
}

}  // namespace
