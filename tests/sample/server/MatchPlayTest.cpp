#include "sample/server/MatchPlay.h"

#include <map>
#include <set>

#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/match/MatchHighlightPickupDatabase.h"
#include "game/masterdata/skill/MasterSkillSpecialDatabase.h"
#include "game/net/club/TeamMembers.h"
#include "sample/competitions/ComputerTeams.h"
#include "tests/sample/tables/SampleTables.h"

using namespace game;
using namespace sample;

namespace {

// Returns the number of goals that the client shows for a team during a match.
int CountShownGoals(const PlayedMatch& match, bool isHome) {
    int goals = 0;
    for (const auto& scene : match.key_scenes)
        goals += scene->is_home_turn == isHome &&
                 MatchHighlightPickupDatabase::Get(scene->highlight_pickup_id).ShootResult == 1;
    for (const auto& phase : match.accident_scenes)
        goals += phase->is_home == isHome && phase->shooter_buff_power > 0 &&
                 phase->shooter_buff_power >= phase->keeper_buff_power;
    for (const auto& phase : match.special_scenes)
        goals +=
            phase->is_home == isHome && MasterSkillSpecialDatabase::Get(phase->special_skill_id).Type == 1;
    return goals + (match.finalize_scene && match.finalize_scene->is_home == isHome);
}

// Returns the number of skills that the client shows for a team in the first half. It only shows the
// goalkeeper's skill if the shooter uses one, too.
int CountShownSkills(const PlayedMatch& match, bool isHome) {
    int skills = 0;
    for (const auto& scene : match.key_scenes) {
        if (scene->game_progress != 1) continue;
        const bool isOwn = scene->is_home_turn == isHome;
        skills += (isOwn ? scene->attacker_skill_id : scene->defender_skill_id) > 0;
        if (scene->shooter_skill_id > 0) skills += isOwn || scene->keeper_skill_id > 0;
    }
    for (const auto& phase : match.special_scenes)
        skills += phase->game_progress == 1 && phase->is_home_team_performed == isHome;
    return skills;
}

class MatchPlay : public SampleTables {
protected:
    MatchPlay() {
        auto teams = ComputerTeams::Teams();
        auto footballers = ComputerTeams::Footballers();
        home = SideOf(*teams[0], footballers);
        away = SideOf(*teams[1], footballers);
    }

    PlayedMatch Play(int seed, MatchOptions options = {}) {
        std::mt19937 random(seed);
        return PlayMatch(home, away, options, random);
    }

    MatchSide home, away;
};

// Keeps track of the footballers on the pitch, and checks that only they take part in the scenes.
void CheckMatch(const PlayedMatch& match) {
    std::set<int> onPitch[2];  // footballer IDs of the home team and the away team
    for (int side : {0, 1}) {
        auto& team = side ? *match.away_match_team : *match.home_match_team;
        for (int slot = 0; slot < TeamMembers::StartSlotCount; slot++)
            onPitch[side].insert(team.FootballerId(slot));
    }
    for (int half : {1, 2})
        for (int turn = 1; turn <= 10; turn++) {
            auto isInThisTurn = [&](const auto& event) {
                return event->game_progress == half && event->turn == turn;
            };
            for (const auto& foul : match.accident_scenes) {
                if (!isInThisTurn(foul)) continue;
                auto &own = onPitch[!foul->is_home], &other = onPitch[foul->is_home];
                EXPECT_TRUE(own.contains(foul->shooter_id));
                if (foul->foul_footballer_id) EXPECT_TRUE(other.contains(foul->foul_footballer_id));
                if (foul->is_workout) other.erase(foul->foul_footballer_id);
                if (foul->changed_in_keeper_id) {
                    EXPECT_TRUE(other.erase(foul->changed_out_footballer_id));
                    EXPECT_TRUE(other.insert(foul->changed_in_keeper_id).second);
                }
                EXPECT_TRUE(other.contains(foul->keeper_id));
                EXPECT_GT(foul->foul_highlight_id, 0);
                EXPECT_GT(foul->freekick_highlight_id, 0);
            }
            for (const auto& scene : match.key_scenes) {
                if (!isInThisTurn(scene)) continue;
                using S = MatchApiReceiveData::UserGameScene;
                auto &own = onPitch[!scene->is_home_turn], &other = onPitch[scene->is_home_turn];
                for (auto id : {&S::attacker_footballer_id, &S::scene_attacker_footballer1_id,
                                &S::scene_attacker_footballer2_id, &S::scene_attacker_footballer3_id,
                                &S::scene_attacker_footballer4_id, &S::scene_attacker_footballer5_id,
                                &S::attacker_mob_footballer1_id, &S::attacker_mob_footballer5_id})
                    EXPECT_TRUE(own.contains((*scene).*id));
                for (auto id : {&S::defender_footballer_id, &S::scene_defender_footballer1_id,
                                &S::scene_defender_footballer2_id, &S::scene_defender_footballer3_id,
                                &S::scene_defender_footballer4_id, &S::scene_defender_footballer5_id,
                                &S::defender_mob_footballer1_id, &S::keeper_footballer_id})
                    EXPECT_TRUE(other.contains((*scene).*id));
                auto row = MatchHighlightPickupDatabase::Get(scene->highlight_pickup_id);
                EXPECT_EQ(row.ActionResult == 1, scene->attacker_buff_power > scene->defender_buff_power);
                if (scene->attacker_skill_id == 0)
                    EXPECT_EQ(scene->attacker_base_power, scene->attacker_buff_power);
                if (row.ActionType >= 3) {
                    EXPECT_EQ(scene->attacker_footballer_id, scene->shooter_footballer_id);
                    EXPECT_EQ(scene->defender_footballer_id, scene->blocker_footballer_id);
                }
                if (row.ShootResult == 3)
                    EXPECT_EQ(scene->blocker_footballer_id, scene->defender_mob_footballer1_id);
            }
            for (const auto& change : match.action_scenes) {
                if (!isInThisTurn(change)) continue;
                auto& own = onPitch[!change->is_home];
                if (change->to_tactic_id) {
                    EXPECT_NE(change->to_tactic_id, change->from_tactic_id);
                } else {
                    EXPECT_TRUE(own.erase(change->out_footballer_id));
                    EXPECT_TRUE(own.insert(change->in_footballer_id).second);
                }
            }
        }
}

TEST_F(MatchPlay, ScenesAgreeWithTheResults) {
    constexpr int count = 200;
    int goals = 0, scenes = 0, draws = 0;
    std::set<std::string> praise;
    for (int seed = 1; seed <= count; seed++) {
        SCOPED_TRACE(seed);
        PlayedMatch match = Play(seed);
        CheckMatch(match);
        EXPECT_EQ(CountShownGoals(match, true), match.HomeGoals());
        EXPECT_EQ(CountShownGoals(match, false), match.AwayGoals());
        const auto& firstHalf = *match.half_game_results[0];
        EXPECT_EQ(CountShownSkills(match, true), firstHalf.home_team_skill_performed_count);
        EXPECT_EQ(CountShownSkills(match, false), firstHalf.away_team_skill_performed_count);
        int playerGoals = 0;
        for (const auto* players : {&match.home_players, &match.away_players})
            for (const auto& player : *players) {
                playerGoals += player->shoot_count;
                // A footballer has either a red card or a single yellow card, because the results screen
                // can't display both.
                EXPECT_FALSE(player->is_red_card && player->yellow_card_count == 1);
            }
        EXPECT_EQ(playerGoals, match.HomeGoals() + match.AwayGoals());
        std::set<int> highlights;
        for (const auto& scene : match.key_scenes)
            EXPECT_TRUE(highlights.insert(scene->highlight_pickup_id % 1000).second);
        EXPECT_FALSE(match.homeReview.result_text_key.empty() || match.awayReview.bad_text_key.empty());
        praise.insert(match.homeReview.good_text_key);
        goals += playerGoals;
        draws += match.HomeGoals() == match.AwayGoals();
        scenes += static_cast<int>(match.key_scenes.size());
    }
    EXPECT_TRUE(goals > 2 * count && goals < 4 * count) << goals;
    EXPECT_TRUE(draws > count / 10 && draws < count / 2) << draws;
    EXPECT_TRUE(scenes > 7 * count && scenes < 12 * count) << scenes;
    EXPECT_TRUE(praise.contains("BRIEF_REVIEW_GOOD_8")) << "for passes that led to goals";
}

TEST_F(MatchPlay, ClubsScoreAsOftenAsInRealLeagues) {
    const auto footballers = ComputerTeams::Footballers();
    const auto teams = ComputerTeams::Teams();
    int goals = 0, count = 0;
    for (std::size_t i = 1; i < teams.size(); i++) {
        home = SideOf(*teams[i - 1], footballers);
        away = SideOf(*teams[i], footballers);
        for (int seed = 1; seed <= 5; seed++, count++) {
            const PlayedMatch match = Play(static_cast<int>(i) * 10 + seed);
            goals += match.HomeGoals() + match.AwayGoals();
            EXPECT_LT(std::max(match.HomeGoals(), match.AwayGoals()), 8);
        }
    }
    EXPECT_TRUE(goals > 2.2 * count && goals < 3 * count) << goals << " in " << count;
}

// Stronger teams win more often, but weaker ones have a chance: a team with 20 % more power wins about 70 %
// of its matches, and one with 40 % more about 85 %.
TEST_F(MatchPlay, StrongerTeamsWinMoreOften) {
    constexpr int count = 800;
    MatchSide equal = home, strong = home, stronger = home, misplaced = home, tired = home;
    for (MatchSide* side : {&strong, &stronger, &misplaced, &tired}) side->members = Empty;
    for (const auto& member : home.members) {
        for (MatchSide* side : {&strong, &stronger, &misplaced, &tired})
            side->members.push_back(Clone(*member));
        for (int& ability : strong.members.back()->abilities) ability = ability * 120 / 100;
        for (int& ability : stronger.members.back()->abilities) ability = ability * 140 / 100;
        tired.members.back()->condition = 80;
    }
    for (int i = 0; i < 5; i++) std::swap(misplaced.members[i]->cell, misplaced.members[9 - i]->cell);
    const struct {
        const char* name;
        const MatchSide& side;
        int minimum, maximum;  // expected percentage of victories
    } rows[] = {{"equal", equal, 33, 47},
                {"20 % more", strong, 62, 76},
                {"40 % more", stronger, 79, 91},
                {"forwards in defence", misplaced, 0, 30},
                {"tired", tired, 0, 30}};
    for (const auto& row : rows) {
        int won = 0;
        for (int seed = 1; seed <= count; seed++) {
            std::mt19937 random(seed);
            PlayedMatch match = PlayMatch(row.side, home, {}, random);
            won += match.HomeGoals() > match.AwayGoals();
        }
        EXPECT_GE(won * 100 / count, row.minimum) << row.name;
        EXPECT_LE(won * 100 / count, row.maximum) << row.name;
    }
}

// Every improvement of a squad must affect the results. To check this, the test simulates the same matches
// (same seeds) before and after the improvement.
TEST_F(MatchPlay, EveryImprovementAffectsTheResults) {
    auto results = [this] {
        std::vector<std::pair<int, int>> all;
        for (int seed = 1; seed <= 40; seed++) {
            PlayedMatch match = Play(seed);
            all.emplace_back(match.HomeGoals(), match.AwayGoals());
        }
        return all;
    };
    home.members[0]->card = 10101;  // a card with a captain skill
    home.captain = home.members[1]->id;
    const auto before = results();
    home.captain = home.members[0]->id;
    EXPECT_NE(results(), before) << "the captain";
    home.captain = home.members[1]->id;
    for (const auto& member : home.members) member->vital = 10;
    EXPECT_NE(results(), before) << "the daily form";
    for (const auto& member : home.members) member->vital = 0;
    for (std::size_t ability = 0; ability < MatchSide::AbilityValues().size(); ability++) {
        for (const auto& member : home.members) member->abilities[ability] += 40;
        EXPECT_NE(results(), before) << ability;
        for (const auto& member : home.members) member->abilities[ability] -= 40;
    }
}

TEST_F(MatchPlay, SubstitutionsVaryBetweenMatches) {
    constexpr int count = 200;
    std::map<std::pair<int, int>, int> changes;
    for (int seed = 1; seed <= count; seed++)
        for (const auto& change : Play(seed).action_scenes)
            if (change->is_home && change->in_footballer_id)
                changes[{change->out_footballer_id, change->in_footballer_id}]++;
    for (const auto& [footballers, times] : changes) EXPECT_LT(times, count * 2 / 5) << footballers.first;
    EXPECT_GT(changes.size(), 15u);
}

TEST_F(MatchPlay, MatchPlansAreFollowed) {
    // The home team's match plan: replaces midfielders when leading and forwards when behind, and switches to
    // all-out attack after half-time unless leading.
    home.changes = {0, 2, 2, 0, 2, 2, 0, 0, 0, 0, 1, 1, 0, 1, 1};
    home.tactics = {0, 0, 0, 0, 5, 5, 5, 5, 5, 5};
    for (auto [homeGoals, awayGoals, role, tactic] : {std::tuple(3, 0, 2, 0), {0, 3, 1, 5}}) {
        // All planned substitutions after half-time must replace footballers of `role`, even if the score is
        // still level.
        home.changes[7] = home.changes[8] = role;
        int changes = 0, tactics = 0;
        for (int seed = 1; seed <= 40; seed++) {
            PlayedMatch match = Play(seed, {.overrides = {.home_goals = homeGoals, .away_goals = awayGoals}});
            EXPECT_EQ(match.HomeGoals(), homeGoals);
            EXPECT_EQ(match.AwayGoals(), awayGoals);
            for (const auto& change : match.action_scenes) {
                if (!change->is_home || change->game_progress != 2) continue;
                tactics += change->to_tactic_id == 5;
                for (const auto& player : match.home_players)
                    if (player->user_footballer->id == change->out_footballer_id && !player->is_injured) {
                        auto card = FootballerDatabase::Get(player->user_footballer->footballer_id);
                        EXPECT_EQ(static_cast<int>(FootballerDatabaseExtension::GetBasePosition(card)), role);
                        changes++;
                    }
            }
        }
        EXPECT_GT(changes, 30);
        EXPECT_TRUE(tactic ? tactics > 35 : tactics < 30) << tactics;
    }
}

TEST_F(MatchPlay, OverridesForceEvents) {
    MatchOptions options;
    EXPECT_EQ(MatchOverrides::Read({"match", "secondyellow", "red", "keeperred", "injury", "freekick",
                                    "penalty", "corner", "tactics", "3-2", "seed", "7"},
                                   options.overrides),
              "");
    PlayedMatch match = Play(1, options);
    CheckMatch(match);
    int redCards = 0, injuries = 0, keepers = 0;
    std::set<int> scored;
    for (const auto& phase : match.accident_scenes) {
        redCards += phase->is_workout;
        injuries += phase->is_injured;
        keepers += phase->changed_in_keeper_id > 0;
        if (phase->shooter_buff_power >= phase->keeper_buff_power) scored.insert(phase->set_play_type);
    }
    EXPECT_GE(redCards, 3);
    EXPECT_GE(injuries, 1);
    EXPECT_EQ(keepers, 1);
    EXPECT_EQ(scored, std::set({1, 2, 3}));
    EXPECT_EQ(match.HomeGoals(), 3);
    EXPECT_EQ(match.AwayGoals(), 2);
    EXPECT_EQ(Play(2, options).key_scenes.size(), match.key_scenes.size())
        << "the same seed gives the same match";

    options = {.isCup = true};
    EXPECT_EQ(MatchOverrides::Read({"match", "final", "1-2"}, options.overrides), "");
    match = Play(3, options);
    ASSERT_TRUE(match.finalize_scene);
    EXPECT_EQ(match.half_game_results.size(), 3u);
    EXPECT_EQ(match.half_game_results[1]->home_team_score, match.half_game_results[1]->away_team_score);
    EXPECT_EQ(match.HomeGoals() * 10 + match.AwayGoals(), 12);
    EXPECT_NE(MatchOverrides::Read({"match", "earthquake"}, options.overrides), "");
}

}  // namespace
