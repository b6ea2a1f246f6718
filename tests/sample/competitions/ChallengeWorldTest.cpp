/*
 * Checks that the challenge tables fit together: matches name an existing computer-controlled
 * team, opponents grow in power, neighbouring opponents have different starters, and stage rewards
 * have a row. The tests join master data with the rows of ComputerTeams and Rewards through team,
 * footballer and reward IDs. Where duplicates matter, footballers are compared by PersonId,
 * because different cards would hide that they show the same person.
 */
#include <algorithm>
#include <map>
#include <set>

#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/masterdata/competition/ChallengeStageDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "sample/competitions/ComputerTeams.h"
#include "sample/competitions/Rewards.h"
#include "sample/server/Club.h"
#include "tests/sample/tables/SampleTables.h"

using namespace game;

namespace {

TEST_F(SampleTables, EveryChallengeHasAnOpponent) {
    const auto teams = sample::ComputerTeams::Teams();
    const auto footballers = sample::ComputerTeams::Footballers();
    for (const auto& match : ChallengeMatchDatabase::GetAll()) {
        SCOPED_TRACE(match.Id);
        const auto team =
            std::ranges::find(teams, match.ChallengeTeamId, [](const auto& team) { return team->id; });
        ASSERT_NE(team, teams.end());

        // The set counts a person once, so two cards of the same person among the picked
        // footballers leave fewer than 18 entries and fail the test.
        std::set<int> persons;
        for (const auto& footballer : (*team)->PickedOutChallengeFootballers(footballers))
            persons.insert(FootballerDatabase::Get(footballer->footballer_id).PersonId);
        EXPECT_EQ(persons.size(), 18u);
    }
}

TEST_F(SampleTables, ChallengesBecomeMoreDifficult) {
    auto powers = sample::ComputerTeams::Powers();  // by match ID
    EXPECT_LT(powers[1101], 540);  // the first opponent is weaker than a new club, whose power is about 580
    EXPECT_GT(powers[6106], 1000);

    // No match in a stage is much easier than the one before it.
    const auto matches = ChallengeMatchDatabase::GetAll();
    for (std::size_t i = 1; i < matches.size(); i++) {
        const auto &previous = matches[i - 1], &match = matches[i];
        // Matches are only compared within one stage and rank, so a new stage may start easier.
        // After a power of 600, the next match needs at least 586.
        if (match.ChallengeStageId == previous.ChallengeStageId && match.Rank == previous.Rank)
            EXPECT_GT(powers[match.Id], powers[previous.Id] - 15) << match.Id;
    }
}

// Clubs that a player meets one after another have different footballers, and nobody plays for many clubs.
TEST_F(SampleTables, OpponentsInChallengesHaveTheirOwnFootballers) {
    std::map<int, int> persons;  // by footballer
    for (const auto& footballer : sample::ComputerTeams::Footballers())
        persons[footballer->id] = FootballerDatabase::Get(footballer->footballer_id).PersonId;

    std::map<int, std::set<int>> clubs;  // by person
    std::set<int> previousStarters;
    int previousClub = 0;
    const auto teams = sample::ComputerTeams::Teams();
    for (const auto& match : ChallengeMatchDatabase::GetAll()) {
        if (!match.ChallengeStageId) continue;  // describes a computer-controlled club in the championship
        const auto team =
            std::ranges::find(teams, match.ChallengeTeamId, [](const auto& team) { return team->id; });
        // The emblem identifies the club here, so consecutive matches with the same emblem may
        // share starters freely.
        const int club = match.EmblemId;
        std::set<int> starters;
        for (int id : (*team)->GetChallengeStartMemberFootballerIDs()) {
            starters.insert(persons.at(id));
            // A set of emblems, so meeting the same club in several matches counts once towards
            // the limit of six.
            clubs[persons.at(id)].insert(club);
        }
        const auto isShared = [&](int person) { return previousStarters.contains(person); };
        if (club != previousClub) EXPECT_LE(std::ranges::count_if(starters, isShared), 2) << match.Id;
        previousStarters = starters;
        previousClub = club;
    }
    for (const auto& [person, clubsOfPerson] : clubs) EXPECT_LE(clubsOfPerson.size(), 6u) << person;
}

TEST_F(SampleTables, ChallengeRewardsReferToExistingRows) {
    // Starts with 0, so a stage whose reward ID is 0 passes without a row.
    std::set<int> rewardIds = {0};
    for (const auto& reward : sample::Rewards::All()) {
        rewardIds.insert(reward->reward_id);
        if (reward->obj_type == sample::ObjectType::Item)
            ItemDatabase::Get(reward->obj_id);
        else
            FootballerDatabase::Get(reward->obj_id);
    }
    // Guards against an empty reward table, with which stages that only refer to 0 would still
    // pass.
    EXPECT_TRUE(rewardIds.contains(1));
    for (const auto& stage : ChallengeStageDatabase::GetAll())
        for (int id : {stage.ClearRewardIdNormal, stage.ClearRewardIdHard, stage.ClearRewardIdExtreme})
            EXPECT_TRUE(rewardIds.contains(id)) << id;
}

}  // namespace
