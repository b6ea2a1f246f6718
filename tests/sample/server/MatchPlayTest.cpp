/*
 * Simulates matches with fixed seeds and compares what the client shows, namely attacks, set
 * pieces, skill phases and changes, with the scores, statistics and reviews stored in the same
 * PlayedMatch. The fixture builds two sides, and its Play method turns a seed and options into a
 * match. The helper functions then recount goals and skills, or replay the match turn by turn with
 * a set of the footballers on the pitch. Later tests change a side, simulate many matches and
 * compare totals with expected ranges. A fixed seed makes each outcome repeatable, so a failure
 * here comes from changed rules or tables and not from chance.
 */
#include "sample/server/MatchPlay.h"

#include <map>
#include <ranges>
#include <set>

#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/PositionCorrection.h"
#include "game/masterdata/match/HighlightAction.h"
#include "game/masterdata/match/MatchHighlightDatabase.h"
#include "game/masterdata/match/MatchHighlightPickupDatabase.h"
#include "game/masterdata/match/MatchSceneDatabase.h"
#include "game/masterdata/skill/MasterSkillSpecialDatabase.h"
#include "game/net/club/TeamMembers.h"
#include "sample/competitions/ComputerTeams.h"
#include "sample/server/Highlights.h"
#include "tests/sample/tables/SampleTables.h"

using namespace game;
using namespace sample;

namespace {

using GameScene = MatchApiReceiveData::UserGameScene;

// The master data stores results as plain integers, so the enumerators are cast once here and
// compared directly afterwards.
constexpr int goal = static_cast<int>(HighlightShootResultType::Success);
constexpr int firstShotAfterCorner = 275;  // ID in m_match_highlight
constexpr int blockedShot = static_cast<int>(HighlightShootResultType::Block);

// Returns the number of goals that the client shows for a team during a match.
int CountShownGoals(const PlayedMatch& match, bool isHome) {
    // Comparisons are added as 0 or 1. An attack counts for the side whose turn it is, and only if
    // its highlight ends with a goal.
    int goals = 0;
    for (const auto& scene : match.key_scenes) {
        const auto highlight = MatchHighlightPickupDatabase::Get(scene->highlight_pickup_id);
        goals += scene->is_home_turn == isHome && highlight.ShootResult == goal;
    }
    for (const auto& setPiece : match.accident_scenes) {
        // A shooter power of 0 means that there was no shot. Without this check, powers of 0 and 0
        // would pass the next comparison and count as a goal.
        const bool isShot = setPiece->shooter_buff_power > 0;
        // A tie is a goal at set pieces: 50 against 50 scores. In open play the shooter has to be
        // stronger, as CheckAttack requires.
        const bool isGoal = isShot && setPiece->shooter_buff_power >= setPiece->keeper_buff_power;
        goals += setPiece->is_home == isHome && isGoal;
    }
    for (const auto& phase : match.special_scenes) {
        constexpr int attack = 1;
        // Only skills of the attacking type bring a goal. A phase with a defensive skill has
        // is_home set for the attackers too, but must not add to their score.
        const bool isGoal = MasterSkillSpecialDatabase::Get(phase->special_skill_id).Type == attack;
        goals += phase->is_home == isHome && isGoal;
    }
    // The final scene is optional, so the pointer is tested first. If it exists, it is worth one
    // goal for its side.
    return goals + (match.finalize_scene && match.finalize_scene->is_home == isHome);
}

// Returns the number of skills that the client shows for a team in the first half. It only shows the
// goalkeeper's skill if the shooter uses one, too.
int CountShownSkills(const PlayedMatch& match, bool isHome) {
    int skills = 0;
    for (const auto& scene : match.key_scenes) {
        // The caller compares the number with the first entry of half_game_results, so scenes of
        // other periods are left out.
        if (scene->game_progress != 1) continue;
        const bool isOwn = scene->is_home_turn == isHome;
        // In its own attack a team can use the attacker's skill, otherwise the defender's. An ID
        // of 0 stands for no skill.
        skills += (isOwn ? scene->attacker_skill_id : scene->defender_skill_id) > 0;
        // For the attacking side this adds the shooter's skill, for the other side the
        // goalkeeper's. With shooter skill 0 and a goalkeeper skill present, neither team gets
        // anything.
        if (scene->shooter_skill_id > 0) skills += isOwn || scene->keeper_skill_id > 0;
    }
    // This looks at who performed the skill and not at who attacks, because a defensive skill
    // belongs to the side without the ball.
    for (const auto& phase : match.special_scenes)
        skills += phase->game_progress == 1 && phase->is_home_team_performed == isHome;
    return skills;
}

// GoogleTest creates a new fixture object for each test, so a test may change home and away freely
// before it calls Play, and the next test starts with newly built sides.
class MatchPlay : public SampleTables {
protected:
    MatchPlay() {
        const auto teams = ComputerTeams::Teams();
        const auto footballers = ComputerTeams::Footballers();
        home = SideOf(*teams[0], footballers);
        away = SideOf(*teams[1], footballers);
    }

    // The generator is local, so the result depends only on the seed, the options and the current
    // state of both sides. Comparing two set-ups with the same seeds therefore shows the effect of
    // the set-up.
    PlayedMatch Play(int seed, MatchOptions options = {}) {
        std::mt19937 random(seed);
        return PlayMatch(home, away, options, random);
    }

    MatchSide home, away;
};

using Footballers = std::set<int>;  // IDs of a team's footballers on the pitch

// The IDs are those of the squad members, which the scenes use too. They are not the card IDs by
// which reviews and master data identify a footballer.
Footballers StartersOf(MatchTeamData& team) {
    Footballers starters;
    for (int slot = 0; slot < TeamMembers::StartSlotCount; slot++) starters.insert(team.FootballerId(slot));
    return starters;
}

// Checks a foul or a corner, and removes or replaces the footballers who leave the pitch.
void CheckSetPiece(const UserGameAccidentPhase& phase, const Footballers& attackers, Footballers& defenders) {
    // The order of the checks matters: the foul is compared with the line-up before anybody
    // leaves, the goalkeeper with the line-up afterwards. Only the defending side can lose
    // footballers here, which is why the attackers are const.
    EXPECT_TRUE(attackers.contains(phase.shooter_id));
    // Corners have no foul, so the ID may be 0, and then neither of the two footballers is
    // checked.
    if (phase.foul_footballer_id) {
        EXPECT_TRUE(defenders.contains(phase.foul_footballer_id));
        EXPECT_TRUE(attackers.contains(phase.injured_footballer_id));
    }
    constexpr int redCard = 2;
    EXPECT_EQ(phase.is_workout, phase.intcard_type == redCard);
    // Once removed, he makes CheckMatch fail if a later scene or substitution still uses him.
    if (phase.is_workout) defenders.erase(phase.foul_footballer_id);
    // A replacement goalkeeper costs another footballer his place. If the goalkeeper was sent off,
    // the line above has already removed him, so erase returns 0 and the check fails unless
    // changed_out_footballer_id names somebody else. The insertion fails if the new goalkeeper was
    // already on the pitch.
    if (phase.changed_in_keeper_id) {
        EXPECT_TRUE(defenders.erase(phase.changed_out_footballer_id));
        EXPECT_TRUE(defenders.insert(phase.changed_in_keeper_id).second);
    }
    // This has to follow the replacement, because the goalkeeper who faces the shot is the new
    // one.
    EXPECT_TRUE(defenders.contains(phase.keeper_id));
    if (phase.set_play_type == Highlights::Corner) {
        // For a corner, freekick_highlight_id is the first part and foul_highlight_id the shot
        // that follows it. The ID tells which list of shots applies: 274 gives false, 275 gives
        // true.
        const bool isAfterCorner = phase.foul_highlight_id >= firstShotAfterCorner;
        const auto& shots = Highlights::All().DeflectedShots(phase.freekick_highlight_id, isAfterCorner);
        // The shot has to be in the list exactly once. A count of 0 means that it doesn't continue
        // the first part.
        EXPECT_EQ(std::ranges::count(shots, phase.foul_highlight_id), 1) << "the ball left on the other side";
    }
    EXPECT_GT(phase.foul_highlight_id, 0);
    EXPECT_GT(phase.freekick_highlight_id, 0);
}

// Returns the name of the first scene of an attack. Its version for the other wing has the same name.
std::string OpeningOf(const GameScene& attack) {
    // The name is found in three steps: from the pickup entry to the highlight, from there to its
    // first scene, and then to the scene's file name.
    const int highlight = MatchHighlightPickupDatabase::Get(attack.highlight_pickup_id).HighlightId;
    std::string name = MatchSceneDatabase::Get(MatchHighlightDatabase::Get(highlight).SceneId1).FileName;
    // Only one final R is removed, so names such as "Run" and "RunR" would both count as "Run".
    if (name.ends_with('R')) name.pop_back();
    return name;
}

// Unlike CheckSetPiece, this takes both line-ups as const, because an attack doesn't change who is
// on the pitch.
void CheckAttack(const GameScene& scene, const Footballers& attackers, const Footballers& defenders) {
    using S = GameScene;
    // Pointers to members allow one loop over many fields, and the failure message prints the ID
    // in question. The shooter and the blocker aren't in these lists, because an attack can end
    // before a shot and then has no shooter.
    for (auto id : {&S::attacker_footballer_id, &S::scene_attacker_footballer1_id,
                    &S::scene_attacker_footballer2_id, &S::scene_attacker_footballer3_id,
                    &S::scene_attacker_footballer4_id, &S::scene_attacker_footballer5_id,
                    &S::attacker_mob_footballer1_id, &S::attacker_mob_footballer5_id})
        EXPECT_TRUE(attackers.contains(scene.*id)) << scene.*id;
    for (auto id :
         {&S::defender_footballer_id, &S::scene_defender_footballer1_id, &S::scene_defender_footballer2_id,
          &S::scene_defender_footballer3_id, &S::scene_defender_footballer4_id,
          &S::scene_defender_footballer5_id, &S::defender_mob_footballer1_id, &S::keeper_footballer_id})
        EXPECT_TRUE(defenders.contains(scene.*id)) << scene.*id;

    const auto highlight = MatchHighlightPickupDatabase::Get(scene.highlight_pickup_id);
    // The highlight is chosen separately from the numbers on the screen, so the two have to be
    // compared: the film may show a won duel only if the attacker's final power is the higher one.
    const bool isDuelWon = highlight.ActionResult == static_cast<int>(HighlightActionResultType::Success);
    EXPECT_EQ(isDuelWon, scene.attacker_buff_power > scene.defender_buff_power);
    // The check above accepts a tie for a lost duel, for example 50 against 50, because 50 isn't
    // greater than 50. This one excludes it.
    EXPECT_NE(scene.attacker_buff_power, scene.defender_buff_power) << "the loser is as strong as the winner";
    // The difference between base and final power has to be explained by a skill that the client
    // shows.
    if (scene.attacker_skill_id == 0) EXPECT_EQ(scene.attacker_base_power, scene.attacker_buff_power);

    // This relies on the order of the enumeration: from Sho_Blk on, the duel itself is the shot.
    // Attacker and shooter must then be the same footballer, and so must defender and blocker. A
    // new enumerator in the wrong place would change which branch is used.
    const bool isDuelTheShot = highlight.ActionType >= static_cast<int>(HighlightActionType::Sho_Blk);
    if (isDuelTheShot) {
        EXPECT_EQ(scene.attacker_footballer_id, scene.shooter_footballer_id);
        EXPECT_EQ(scene.defender_footballer_id, scene.blocker_footballer_id);
    } else if (scene.shooter_footballer_id) {
        // Here the shot comes after the duel and is decided between shooter and goalkeeper. A goal
        // needs the higher power, so a tie is a save.
        EXPECT_EQ(highlight.ShootResult == goal, scene.shooter_buff_power > scene.keeper_buff_power);
    }
    if (highlight.ShootResult == blockedShot)
        EXPECT_EQ(scene.blocker_footballer_id, scene.defender_mob_footballer1_id);
}

// Checks a substitution or a change of tactics, and replaces the substituted footballer.
void CheckChange(const UserGameActionTurn& change, Footballers& team) {
    // An event is either a change of tactics or a substitution, and a tactic ID of 0 marks the
    // latter.
    if (change.to_tactic_id) {
        EXPECT_NE(change.to_tactic_id, change.from_tactic_id);
    } else {
        // Both results are checked: the footballer who leaves must have been on the pitch, and the
        // new one must not. This also finds a substitution of somebody who was sent off earlier.
        EXPECT_TRUE(team.erase(change.out_footballer_id));
        EXPECT_TRUE(team.insert(change.in_footballer_id).second);
    }
}

// Keeps track of the footballers on the pitch, and checks that only they take part in the scenes.
void CheckMatch(const PlayedMatch& match) {
    // These sets change as the loops go on, so the turns have to be visited in the order of play.
    Footballers home = StartersOf(*match.home_match_team), away = StartersOf(*match.away_match_team);
    // Events are checked in the two regular halves of ten turns each. Events with another half or
    // turn number aren't visited.
    for (int half : {1, 2})
        for (int turn = 1; turn <= 10; turn++) {
            // The helper functions don't know the turn, so the trace adds it to their failure
            // messages.
            SCOPED_TRACE("half " + std::to_string(half) + ", turn " + std::to_string(turn));
            // The parameter is generic because set pieces, attacks and changes are different types
            // that share these two fields.
            auto isInThisTurn = [&](const auto& event) {
                return event->game_progress == half && event->turn == turn;
            };
            // Within a turn, set pieces come first, then attacks, then changes. A footballer sent
            // off in turn 4 must therefore be missing from the attack of turn 4, while a
            // substitute who enters in turn 4 may first appear in turn 5.
            for (const auto& phase : match.accident_scenes)
                if (isInThisTurn(phase))
                    CheckSetPiece(*phase, phase->is_home ? home : away, phase->is_home ? away : home);
            for (const auto& scene : match.key_scenes)
                if (isInThisTurn(scene))
                    CheckAttack(*scene, scene->is_home_turn ? home : away, scene->is_home_turn ? away : home);
            for (const auto& change : match.action_scenes)
                if (isInThisTurn(change)) CheckChange(*change, change->is_home ? home : away);
        }
}

FootballerPositionType PositionOf(const PlayerResult& player) {
    // The field footballer_id is the card, which the master data needs. The field id would be the
    // squad member.
    const FootballerMaster card = FootballerDatabase::Get(player.user_footballer->footballer_id);
    return FootballerDatabaseExtension::GetBasePosition(card);
}

// Returns the footballers who had the ball, or tried to win it, in one of the match's scenes.
Footballers InvolvedFootballers(const PlayedMatch& match) {
    // Both teams share one set. Fields without a footballer add 0 to it, which has no effect on
    // the lookups by squad member in CheckReview.
    Footballers involved;
    for (const auto& scene : match.key_scenes)
        involved.insert({scene->attacker_footballer_id, scene->defender_footballer_id,
                         scene->shooter_footballer_id, scene->blocker_footballer_id,
                         scene->keeper_footballer_id, scene->scene_attacker_footballer1_id,
                         scene->scene_attacker_footballer2_id, scene->scene_attacker_footballer3_id,
                         scene->scene_attacker_footballer4_id, scene->scene_attacker_footballer5_id});
    for (const auto& phase : match.accident_scenes)
        involved.insert({phase->foul_footballer_id, phase->shooter_id, phase->keeper_id});
    return involved;
}

// The review of a match must agree with the result for the side, praise its best footballer and criticise its
// worst one.
void CheckReview(const PlayedMatch& match, bool isHome) {
    const MatchReview& review = isHome ? match.homeReview : match.awayReview;
    const PlayerResults& players = isHome ? match.home_players : match.away_players;
    // The lead is seen from the reviewed side: after a 1-3, it is -2 for the home team and 2 for
    // the away team.
    const int homeLead = match.HomeGoals() - match.AwayGoals(), lead = isHome ? homeLead : -homeLead;
    // The second entry belongs to the second half. The value is the home team's share between 0
    // and 1, so 0.58 leaves 0.42 for the away team.
    const float homePossession = match.half_game_results[1]->home_team_control_power;
    const float possession = isHome ? homePossession : 1 - homePossession;

    std::string result = "DRAW";
    if (lead != 0) result = lead > 0 ? "WIN" : "LOSE";
    EXPECT_TRUE(review.result_text_key.starts_with("BRIEF_REVIEW_" + result)) << review.result_text_key;
    // Of each six sentences, the first two suit a low possession, and the last two a high one.
    const int number = std::stoi(review.result_text_key.substr(review.result_text_key.rfind('_') + 1));
    // The integer division forms pairs: numbers 1 and 2 give 0, 3 and 4 give 1, 5 and 6 give 2,
    // and the pattern starts again at 7. Number 12, for instance, gives 11 % 6 / 2 = 2.
    const int suitablePossession = (number - 1) % 6 / 2;
    const bool suitsAnyPossession = review.result_text_key.find("_ANY_") != std::string::npos;
    // Only clear cases are checked. Between 0.39 and 0.61 each of the three groups is accepted,
    // and so are keys with _ANY_ at whatever possession.
    if (!suitsAnyPossession && possession < 0.39f) EXPECT_EQ(suitablePossession, 0);
    if (!suitsAnyPossession && possession > 0.61f) EXPECT_EQ(suitablePossession, 2);

    const std::set<std::string> praiseForGoals = {"BRIEF_REVIEW_GOOD_5", "BRIEF_REVIEW_GOOD_6",
                                                  "BRIEF_REVIEW_GOOD_7"};
    const std::set<std::string> praiseForStrongDefence = {"BRIEF_REVIEW_GOOD_11", "BRIEF_REVIEW_GOOD_13",
                                                          "BRIEF_REVIEW_GOOD_15", "BRIEF_REVIEW_GOOD_16"};
    const std::set<std::string> criticismForMissedChances = {"BRIEF_REVIEW_BAD_5", "BRIEF_REVIEW_BAD_6"};
    const Footballers involved = InvolvedFootballers(match);
    // The best footballer of the match may belong to the opponents. The praise only has to go to
    // him if he plays for this side.
    const bool isStarFromThisClub =
        std::ranges::any_of(players, [](const auto& player) { return player->is_mom > 0; });
    // The key is the card because the review names its footballers by card.
    std::map<int, float> ratings;  // by card
    for (const auto& player : players) {
        // Those who didn't play are left out, so that their ratings can't become the best or the
        // worst.
        if (!player->is_participated) continue;
        ratings[player->user_footballer->footballer_id] = player->rating;
        const bool isPraised = player->user_footballer->footballer_id == review.good_footballer_id;
        // The field shoot_count holds goals and not attempts: its sum over both teams must equal
        // the score in ScenesAgreeWithTheResults.
        if (isPraised && praiseForGoals.contains(review.good_text_key)) EXPECT_GT(player->shoot_count, 0);
        if (isPraised && lead <= -3)
            EXPECT_FALSE(praiseForStrongDefence.contains(review.good_text_key)) << review.good_text_key;
        const bool isCriticised = player->user_footballer->footballer_id == review.bad_footballer_id;
        // The scenes know him by this ID and not by his card, so it is needed for the lookups
        // below.
        const int id = player->user_footballer->id;
        if (isPraised || isCriticised) EXPECT_TRUE(involved.contains(id)) << "he was idle";
        // A goal attempt at a set piece isn't in key_scenes, so a footballer who shot only there
        // fails this check.
        if (isCriticised && criticismForMissedChances.contains(review.bad_text_key))
            EXPECT_TRUE(std::ranges::any_of(match.key_scenes, [id](const auto& scene) {
                return scene->shooter_footballer_id == id;
            })) << "he only missed free kicks, penalties or corners";
        if (isPraised && isStarFromThisClub) EXPECT_EQ(player->is_mom, 1) << "somebody else is the star";
    }
    // Several footballers can share the best or worst rating. Comparing the ratings instead of the
    // cards accepts each of them. The lookups with at() throw if the review names somebody who
    // didn't play, which also fails the test.
    const auto [worst, best] = std::ranges::minmax(ratings | std::views::values);
    EXPECT_EQ(ratings.at(review.good_footballer_id), best);
    EXPECT_EQ(ratings.at(review.bad_footballer_id), worst);
}

TEST_F(MatchPlay, ScenesAgreeWithTheResults) {
    constexpr int count = 200;
    // These totals cover the whole series of matches. They are checked after the loop, since a
    // single match may well have no goals or many.
    int goals = 0, scenes = 0, draws = 0, tripleOpenings = 0;
    std::set<std::string> praise, criticism;
    for (int seed = 1; seed <= count; seed++) {
        SCOPED_TRACE(seed);
        const PlayedMatch match = Play(seed);
        CheckMatch(match);
        EXPECT_EQ(CountShownGoals(match, true), match.HomeGoals());
        EXPECT_EQ(CountShownGoals(match, false), match.AwayGoals());
        const auto& firstHalf = *match.half_game_results[0];
        EXPECT_EQ(CountShownSkills(match, true), firstHalf.home_team_skill_performed_count);
        EXPECT_EQ(CountShownSkills(match, false), firstHalf.away_team_skill_performed_count);

        // Fouls and red cards are balances: the players' statistics add to them and the set pieces
        // subtract. Both must end at 0, so a foul without a scene leaves 1, and a scene without an
        // entry in the statistics leaves -1.
        int playerGoals = 0, fouls = 0, redCards = 0;
        for (const auto* players : {&match.home_players, &match.away_players})
            for (const auto& player : *players) {
                playerGoals += player->shoot_count;
                fouls += player->foul_count;
                redCards += player->is_red_card;
                // A footballer has either a red card or a single yellow card, because the results screen
                // can't display both.
                EXPECT_FALSE(player->is_red_card && player->yellow_card_count == 1);
            }
        EXPECT_EQ(playerGoals, match.HomeGoals() + match.AwayGoals());
        for (const auto& phase : match.accident_scenes) {
            fouls -= phase->foul_footballer_id > 0;
            redCards -= phase->is_workout;
        }
        EXPECT_EQ(std::pair(fouls, redCards), std::pair(0, 0)) << "each foul is shown";

        std::set<int> highlights;
        std::map<std::string, int> openings;
        // Variants of a highlight differ by multiples of 1000, so 1045 and 2045 would both count
        // as 45, and showing both in one match is a repetition.
        for (const auto& scene : match.key_scenes) {
            const int highlight =
                scene->highlight_pickup_id % 1000;  // without the variant for decisive goals
            EXPECT_TRUE(highlights.insert(highlight).second) << highlight << " is shown twice";
            const int timesShown = ++openings[OpeningOf(*scene)];
            // The increment returns the new count, so an opening is counted once when it appears
            // for the third time. A fourth time adds nothing.
            tripleOpenings += timesShown == 3;
        }
        CheckReview(match, true);
        CheckReview(match, false);
        EXPECT_FALSE(match.awayReview.bad_text_key.empty());

        // The sets collect the different texts of all the matches, because a particular kind of
        // praise or criticism can't be expected in each one.
        for (const MatchReview& review : {match.homeReview, match.awayReview}) {
            praise.insert(review.good_text_key);
            criticism.insert(review.bad_text_key);
        }
        goals += playerGoals;
        draws += match.HomeGoals() == match.AwayGoals();
        scenes += static_cast<int>(match.key_scenes.size());
    }
    // The limits are averages multiplied by the number of matches: more than 2 and fewer than 4
    // goals per match means 401 to 799 goals in 200 matches.
    EXPECT_TRUE(goals > 2 * count && goals < 4 * count) << goals;
    EXPECT_TRUE(draws > count / 10 && draws < count / 2) << draws;
    EXPECT_TRUE(scenes > 7 * count && scenes < 12 * count) << scenes;
    // Some outcomes only have a few highlights, so this can't always be avoided.
    EXPECT_LE(tripleOpenings, count / 100) << "attacks that begin like two others in the same match";
    const auto isPraiseForAssists = [](const std::string& key) {
        return key == "BRIEF_REVIEW_GOOD_8" || key == "BRIEF_REVIEW_GOOD_9" || key == "BRIEF_REVIEW_GOOD_10";
    };
    EXPECT_TRUE(std::ranges::any_of(praise, isPraiseForAssists)) << "for passes that led to goals";
    EXPECT_TRUE(criticism.contains("BRIEF_REVIEW_BAD_7")) << "for lost duels";
}

// Compares matches between clubs of similar strength with the averages of real leagues.
TEST_F(MatchPlay, ResultsResembleThoseOfRealLeagues) {
    const auto footballers = ComputerTeams::Footballers();
    const auto teams = ComputerTeams::Teams();
    int count = 0, goals = 0, defendersGoals = 0;
    int homeWins = 0, awayWins = 0, matchesWithGoalsOnBothSides = 0;
    // Each team meets its neighbour in the list, so the opponents are of similar strength, and a
    // team in the middle of the list plays two series.
    for (std::size_t i = 1; i < teams.size(); i++) {
        home = SideOf(*teams[i - 1], footballers);
        away = SideOf(*teams[i], footballers);
        for (int repetition = 1; repetition <= 30; repetition++) {
            // The swap stays in effect for the next repetition: repetitions 2 and 3 are played
            // with exchanged sides, 4 and 5 in the first order again. Over 30 repetitions each
            // team is at home 15 times, so a difference in strength doesn't distort the home
            // advantage.
            if (repetition % 2 == 0) std::swap(home, away);
            // The series use separate seeds, 101 to 130 for the first pair and 201 to 230 for the
            // second, so no two pairs share the same random numbers.
            const PlayedMatch match = Play(static_cast<int>(i) * 100 + repetition);
            const int homeGoals = match.HomeGoals(), awayGoals = match.AwayGoals();
            EXPECT_LT(std::max(homeGoals, awayGoals), 8);
            count++;
            goals += homeGoals + awayGoals;
            homeWins += homeGoals > awayGoals;
            awayWins += homeGoals < awayGoals;
            matchesWithGoalsOnBothSides += homeGoals > 0 && awayGoals > 0;
            for (const auto* players : {&match.home_players, &match.away_players})
                for (const auto& player : *players)
                    if (PositionOf(*player) == FootballerPositionType::Df)
                        defendersGoals += player->shoot_count;
        }
    }

    // Both sides are multiplied instead of divided, so nothing is lost by rounding. Goals per
    // match use the same scale: 245 goals in 100 matches give 24500, which lies between 220 * 100
    // and 270 * 100.
    auto expectPercentage = [](const char* name, int part, int whole, int minimum, int maximum) {
        EXPECT_GE(part * 100, minimum * whole) << name << ": " << part << " of " << whole;
        EXPECT_LE(part * 100, maximum * whole) << name << ": " << part << " of " << whole;
    };
    expectPercentage("goals per match", goals, count, 220, 270);
    expectPercentage("draws", count - homeWins - awayWins, count, 20, 28);
    expectPercentage("home team's surplus of victories", homeWins - awayWins, count, 5, 18);
    expectPercentage("matches with goals on both sides", matchesWithGoalsOnBothSides, count, 45, 57);
    expectPercentage("goals by defenders", defendersGoals, goals, 5, 13);
}

// Stronger teams win more often, but weaker ones have a chance: a team with 20 % more power wins about 70 %
// of its matches, and one with 40 % more about 90 %.
TEST_F(MatchPlay, StrongerTeamsWinMoreOften) {
    // Members are held by pointer, so each is cloned before the change. Otherwise the change would
    // also reach home, which is the opponent in all the cases.
    auto changedTeam = [&](auto change) {
        MatchSide team = home;
        for (auto& member : team.members) {
            member = Clone(*member);
            change(*member);
        }
        return team;
    };
    auto teamWithPower = [&](int percent) {
        return changedTeam([percent](MatchSide::Member& member) {
            // The integer division cuts off fractions: an ability of 57 becomes 68 at 120 %, not
            // 68.4.
            for (int& ability : member.abilities) ability = ability * percent / 100;
        });
    };
    const MatchSide strong = teamWithPower(120), stronger = teamWithPower(140);
    const MatchSide tired = changedTeam([](MatchSide::Member& member) { member.condition = 80; });
    // The empty change is used just for its clones. The swaps below go through the pointers, which
    // is possible although the side is const, and would otherwise move the footballers of home as
    // well.
    const MatchSide misplaced = changedTeam([](MatchSide::Member&) {});
    // Slot 0 swaps with 9, 1 with 8, and so on up to 4 with 5, which turns the formation back to
    // front.
    for (int slot = 0; slot < 5; slot++)
        std::swap(misplaced.members[slot]->cell, misplaced.members[9 - slot]->cell);

    const struct {
        const char* name;
        // A reference avoids copies and keeps the identity of the team, on which the comparison of
        // addresses below depends.
        const MatchSide& team;
        int minimum, maximum;  // expected percentage of victories against the unchanged team
    } cases[] = {
        {.name = "equal", .team = home, .minimum = 33, .maximum = 47},
        {.name = "20 % more", .team = strong, .minimum = 62, .maximum = 76},
        {.name = "40 % more", .team = stronger, .minimum = 82, .maximum = 95},
        {.name = "forwards in defence", .team = misplaced, .minimum = 0, .maximum = 30},
        {.name = "tired", .team = tired, .minimum = 0, .maximum = 30},
    };
    for (const auto& row : cases) {
        // The tested team is at home in each match and draws aren't victories. This is why equal
        // teams are expected to win 33 to 47 % and not 50 %.
        constexpr int count = 800;
        int won = 0;
        float possession = 0;
        for (int seed = 1; seed <= count; seed++) {
            std::mt19937 random(seed);
            const PlayedMatch match = PlayMatch(row.team, home, {}, random);
            won += match.HomeGoals() > match.AwayGoals();
            possession += match.half_game_results.back()->home_team_control_power;
        }
        // The division rounds down, so 615 victories of 800 count as 76 % and still meet an upper
        // limit of 76.
        EXPECT_GE(won * 100 / count, row.minimum) << row.name;
        EXPECT_LE(won * 100 / count, row.maximum) << row.name;
        // The addresses are compared to pick out this one row. Its possession is an average over
        // all 800 matches, since it can be lower in a single one.
        if (&row.team == &stronger) EXPECT_GT(possession / count, 0.55f);
    }
}

// Even if all footballers are equally good everywhere, a team without defenders concedes more goals. All-out
// defence prevents goals, and five defenders block more shots than three.
TEST_F(MatchPlay, DefendersPreventGoals) {
    struct Defence {
        int goals = 0, blockedShots = 0;
    };
    // Each call sets the tactic, the cells and the abilities of home again, so the calls don't
    // influence each other and can be made in whatever order.
    auto defendWith = [this](const std::vector<int>& cells, int tactic) {
        home.tactic = tactic;
        // The list holds planned changes of tactics. Zeros keep the team on the tactic that is
        // being tested.
        std::ranges::fill(home.tactics, 0);
        for (int slot = 0; slot < TeamMembers::FieldSlotCount; slot++) {
            MatchSide::Member& member = *home.members[slot];
            member.cell = cells[slot];
            // The cell must be set before this line, because the correction depends on it.
            // Dividing by the factor cancels it: with a factor of 0.8 the ability becomes 75, and
            // 75 * 0.8 is 60 again. What remains is the effect of the formation.
            const float factor = GetPositionCorrection(FootballerDatabase::Get(member.card).AbilityId,
                                                       GridFromDetailPosition(member.cell));
            for (int& ability : member.abilities) ability = static_cast<int>(60 / factor);
        }

        Defence defence;
        for (int seed = 1; seed <= 800; seed++) {
            const PlayedMatch match = Play(seed);
            defence.goals += match.AwayGoals();
            for (const auto& scene : match.key_scenes) {
                const auto highlight = MatchHighlightPickupDatabase::Get(scene->highlight_pickup_id);
                // Only attacks by the away team count, since the formation of home is what
                // differs.
                defence.blockedShots += !scene->is_home_turn && highlight.ShootResult == blockedShot;
            }
        }
        return defence;
    };
    constexpr int allOutDefence = 1;
    // Each list gives the cells for the field slots in order, so it needs one entry per slot. The
    // cells from 51 to 55 are the defence, which withoutDefenders leaves empty.
    const std::vector<int> usual = {12, 14, 31, 32, 34, 35, 51, 52, 54, 55},
                           withoutDefenders = {11, 12, 13, 14, 15, 31, 32, 33, 34, 35},
                           withThree = {12, 14, 31, 32, 33, 34, 35, 52, 53, 54},
                           withFive = {12, 14, 31, 33, 35, 51, 52, 53, 54, 55};
    // The normal formation is the yardstick. If it concedes 1000 goals, the team without defenders
    // must concede more than 1200, and all-out defence fewer than 800.
    const int goals = defendWith(usual, balancedTactic).goals;
    EXPECT_GT(defendWith(withoutDefenders, balancedTactic).goals, goals * 12 / 10);
    EXPECT_LT(defendWith(usual, allOutDefence).goals, goals * 8 / 10);
    EXPECT_GT(defendWith(withFive, balancedTactic).blockedShots,
              defendWith(withThree, balancedTactic).blockedShots * 15 / 10);
}

// No tactic is always the best: weak teams get more points by defending, and strong ones by attacking.
TEST_F(MatchPlay, TacticsSuitDifferentOpponents) {
    // The changes are made to a copy with cloned members, so the opponent home keeps its normal
    // strength and tactic.
    auto pointsOf = [this](int strengthPercent, int tactic) {
        MatchSide team = home;
        team.tactic = tactic;
        std::ranges::fill(team.tactics, 0);
        for (auto& member : team.members) {
            member = Clone(*member);
            for (int& ability : member->abilities) ability = ability * strengthPercent / 100;
        }

        int points = 0;
        // Each combination plays the same seeds, so the totals differ because of strength and
        // tactic.
        for (int seed = 1; seed <= 1500; seed++) {
            std::mt19937 random(seed);
            const PlayedMatch match = PlayMatch(team, home, {}, random);
            if (match.HomeGoals() > match.AwayGoals()) points += 3;
            if (match.HomeGoals() == match.AwayGoals()) points += 1;
        }
        return points;
    };
    constexpr int allOutDefence = 1, allOutAttack = 5;
    // The two checks point in opposite directions, so they fail if one tactic is better for weak
    // and strong teams alike.
    EXPECT_GT(pointsOf(80, allOutDefence), pointsOf(80, allOutAttack));
    EXPECT_LT(pointsOf(120, allOutDefence), pointsOf(120, allOutAttack));
}

// Every improvement of a squad must affect the results. To check this, the test simulates the same matches
// (same seeds) before and after the improvement.
TEST_F(MatchPlay, EveryImprovementAffectsTheResults) {
    // The results are compared as whole lists, so one different score in 40 matches is enough.
    // This proves an influence but not that it is a good one.
    auto results = [this] {
        std::vector<std::pair<int, int>> all;
        for (int seed = 1; seed <= 40; seed++) {
            const PlayedMatch match = Play(seed);
            all.emplace_back(match.HomeGoals(), match.AwayGoals());
        }
        return all;
    };
    const auto &captain = home.members[0], &otherFootballer = home.members[1];
    // The card is changed before the first series. The later check of the captain then changes
    // only who leads the team, and not the card as well.
    captain->card = 10101;  // a card with a captain skill
    home.captain = otherFootballer->id;
    home.tactic = balancedTactic;
    const auto before = results();

    home.tactic = offensiveTactic;
    EXPECT_NE(results(), before) << "the tactic";
    // Each change is undone before the next one, or a later check would pass because of an earlier
    // improvement.
    home.tactic = balancedTactic;

    home.captain = captain->id;
    EXPECT_NE(results(), before) << "the captain";
    home.captain = otherFootballer->id;

    // The reset after the check puts 0 back, so the test relies on 0 being the value during the
    // first series. The same goes for the empty equipment below.
    for (const auto& member : home.members) member->vital = 10;
    EXPECT_NE(results(), before) << "the daily form";
    for (const auto& member : home.members) member->vital = 0;

    for (const auto& member : home.members)
        member->equipment = List<int>(std::vector<int>(MatchSide::AbilityValues().size(), 10));
    EXPECT_NE(results(), before) << "the equipment";
    for (const auto& member : home.members) member->equipment = Empty;

    // The abilities are raised one at a time, so the message can name the one without influence.
    // Adding and subtracting 40 restores the exact values, which a percentage with its rounding
    // might not.
    for (std::size_t ability = 0; ability < MatchSide::AbilityValues().size(); ability++) {
        for (const auto& member : home.members) member->abilities[ability] += 40;
        EXPECT_NE(results(), before) << "ability " << ability;
        for (const auto& member : home.members) member->abilities[ability] -= 40;
    }
}

// The numbers in duels are close to the footballers' abilities, even if the teams differ in strength.
TEST_F(MatchPlay, DuelsShowTheAbilitiesOfFootballers) {
    // Only home becomes stronger, by a fifth, so the numbers are tested between unequal teams.
    for (const auto& member : home.members)
        for (int& ability : member->abilities) ability = ability * 6 / 5;
    int saves = 0, closeNumbers = 0;
    for (int seed = 1; seed <= 50; seed++)
        for (const auto& scene : Play(seed).key_scenes) {
            // The goalkeeper to look at belongs to the side that isn't attacking.
            const MatchSide& defenders = scene->is_home_turn ? away : home;
            const MatchSide::Member& keeper = *defenders.members[TeamMembers::KeeperSlot];
            // Only duels in which the starting goalkeeper himself stops the ball are counted. If a
            // substitute took his place, the IDs differ and the scene is skipped.
            if (scene->blocker_footballer_id != keeper.id) continue;
            // A goalkeeper with a power of 60 in his cell may show 46 to 74 in the duel.
            const float ratio = scene->keeper_base_power / static_cast<float>(keeper.PowerOn(keeper.cell));
            saves++;
            closeNumbers += ratio > 0.75f && ratio < 1.25f;
        }
    // This makes sure that the share below rests on enough scenes.
    EXPECT_GT(saves, 50);
    EXPECT_GT(closeNumbers, saves * 9 / 10) << "of " << saves;
}

// Without a plan of the club, footballers who have scored usually stay on the pitch.
TEST_F(MatchPlay, ScorersAreRarelySubstituted) {
    constexpr int count = 200;
    int scorers = 0, substitutedScorers = 0;
    for (int seed = 1; seed <= count; seed++) {
        const PlayedMatch match = Play(seed);
        for (const auto& player : match.home_players) {
            // An injured scorer has to leave in spite of his goals, so he says nothing about the
            // choice of substitutes.
            if (player->shoot_count == 0 || player->is_injured) continue;
            const int id = player->user_footballer->id;
            scorers++;
            // The result is 0 or 1, so a scorer counts at most once per match, just as he does in
            // scorers.
            substitutedScorers += std::ranges::any_of(
                match.action_scenes, [id](const auto& change) { return change->out_footballer_id == id; });
        }
    }
    EXPECT_LT(substitutedScorers, scorers / 10) << "of " << scorers;
}

TEST_F(MatchPlay, SubstitutionsVaryBetweenMatches) {
    constexpr int count = 200;
    std::map<std::pair<int, int>, int> frequencies;  // by the IDs of the footballers who leave and enter
    // Changes of tactics are in the same list, but bring nobody on, so the ID of the new
    // footballer separates them from substitutions.
    for (int seed = 1; seed <= count; seed++)
        for (const auto& change : Play(seed).action_scenes)
            if (change->is_home && change->in_footballer_id)
                frequencies[{change->out_footballer_id, change->in_footballer_id}]++;

    EXPECT_GT(frequencies.size(), 15u);
    auto positionOf = [this](int id) {
        // The search covers the whole squad, including the substitutes. The result is used without
        // a check, so the ID has to belong to the home team.
        const auto member = std::ranges::find(home.members, id, [](const auto& m) { return m->id; });
        return FootballerDatabaseExtension::GetBasePosition(FootballerDatabase::Get((*member)->card));
    };
    for (const auto& [footballers, frequency] : frequencies) {
        // One pair may appear fewer than 80 times in 200 matches. More would mean that the same
        // substitution is made too regularly.
        EXPECT_LT(frequency, count * 40 / 100) << footballers.first << " for " << footballers.second;
        EXPECT_EQ(positionOf(footballers.first), positionOf(footballers.second));
    }
}

// The home team's plan is to replace midfielders and later defenders when leading, and forwards and later
// midfielders when behind. Unless leading, it attacks after half-time and switches to all-out attack later.
TEST_F(MatchPlay, MatchPlansAreFollowed) {
    // The plan is a list of plain integers, so the positions are converted.
    constexpr int defender = static_cast<int>(FootballerPositionType::Df),
                  midfielder = static_cast<int>(FootballerPositionType::Mf),
                  forward = static_cast<int>(FootballerPositionType::Fw);
    constexpr int allOutAttack = 5, firstLateTurn = 7;
    const struct {
        // These goals are forced through the overrides, so that the matches reach the part of the
        // plan that is to be tested.
        int homeGoals, awayGoals;
        int replacedRole, lateRole;  // of the footballers replaced after half-time, and near the end
        bool isAttackExpected;
    } cases[] = {
        {.homeGoals = 3,
         .awayGoals = 0,
         .replacedRole = midfielder,
         .lateRole = defender,
         .isAttackExpected = false},
        {.homeGoals = 0,
         .awayGoals = 3,
         .replacedRole = forward,
         .lateRole = midfielder,
         .isAttackExpected = true},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.replacedRole);
        // The planned substitutions must replace footballers of these roles even if the score is still level.
        // clang-format off
        home.changes = {0, midfielder, defender,             // leading by two goals or more
                        0, midfielder, defender,             // leading by one goal
                        0, row.replacedRole, row.lateRole,   // level
                        0, forward, midfielder,              // behind by one goal
                        0, forward, midfielder};             // behind by two goals or more
        // Each row has the tactic for after half-time and the one for later, and the rows follow
        // the same order of scores as the substitutions. A 0 leaves the tactic unchanged. A team
        // that ends up winning 3-0 can still be level for a while, so the test allows it some
        // all-out attacks.
        home.tactics = {0, 0,
                        0, 0,
                        offensiveTactic, allOutAttack,
                        offensiveTactic, allOutAttack,
                        offensiveTactic, allOutAttack};
        // clang-format on

        int substitutions = 0, attacks = 0;
        for (int seed = 1; seed <= 40; seed++) {
            const PlayedMatch match =
                Play(seed, {.overrides = {.home_goals = row.homeGoals, .away_goals = row.awayGoals}});
            EXPECT_EQ(match.HomeGoals(), row.homeGoals);
            EXPECT_EQ(match.AwayGoals(), row.awayGoals);
            for (const auto& change : match.action_scenes) {
                // Only the home team has this plan, and its entries for the first half are 0.
                if (!change->is_home || change->game_progress != 2) continue;
                if (change->to_tactic_id == allOutAttack) {
                    attacks++;
                    EXPECT_LT(change->turn, 8) << "too late to score";
                }
                for (const auto& player : match.home_players) {
                    const auto& footballer = *player->user_footballer;
                    // The change must also be found in the statistics, where the substitute names
                    // the footballer he replaced.
                    if (footballer.id == change->in_footballer_id)
                        EXPECT_EQ(player->changed_from_user_footballer_id, change->out_footballer_id);
                    // An injury forces a substitution outside the plan, so the position of an
                    // injured footballer isn't checked.
                    if (footballer.id != change->out_footballer_id || player->is_injured) continue;
                    const auto card = FootballerDatabase::Get(footballer.footballer_id);
                    // A substitution in turn 6 has to follow the first role of the plan, one in
                    // turn 7 the later role.
                    EXPECT_EQ(static_cast<int>(FootballerDatabaseExtension::GetBasePosition(card)),
                              change->turn < firstLateTurn ? row.replacedRole : row.lateRole);
                    substitutions++;
                }
            }
        }
        // Without this minimum, the test would pass even if no substitution took place and the
        // checks above were never reached.
        EXPECT_GT(substitutions, 30);
        EXPECT_TRUE(row.isAttackExpected ? attacks > 35 : attacks < 30) << attacks;
    }
}

TEST_F(MatchPlay, OverridesForceEvents) {
    MatchOptions options;
    EXPECT_EQ(MatchOverrides::Read({"match", "secondyellow", "red", "keeperred", "injury", "freekick",
                                    "penalty", "corner", "tactics", "3-2", "seed", "7"},
                                   options.overrides),
              "");
    const PlayedMatch match = Play(1, options);
    CheckMatch(match);
    EXPECT_EQ(match.HomeGoals(), 3);
    EXPECT_EQ(match.AwayGoals(), 2);
    // The generators start with 1 and 2, yet the matches must agree, because the seed among the
    // overrides takes precedence. Only the number of attacks is compared.
    EXPECT_EQ(Play(2, options).key_scenes.size(), match.key_scenes.size())
        << "the same seed gives the same match";

    int redCards = 0, injuries = 0, replacedKeepers = 0;
    std::set<int> scoredSetPieces;
    for (const auto& phase : match.accident_scenes) {
        redCards += phase->is_workout;
        injuries += phase->is_injured;
        replacedKeepers += phase->changed_in_keeper_id > 0;
        // As in CountShownGoals, a tie counts as a goal.
        if (phase->shooter_buff_power >= phase->keeper_buff_power)
            scoredSetPieces.insert(phase->set_play_type);
    }
    // Three of the words ask for a sending-off: the second yellow card, the red card and the one
    // for the goalkeeper. More can happen by chance, so this is a minimum, while exactly one
    // goalkeeper is replaced.
    EXPECT_GE(redCards, 3);
    EXPECT_GE(injuries, 1);
    EXPECT_EQ(replacedKeepers, 1);
    // The five goals of the 3-2 have to include one from each kind of set piece.
    EXPECT_EQ(scoredSetPieces,
              std::set<int>({Highlights::FreeKick, Highlights::Penalty, Highlights::Corner}));

    constexpr int cardWithDefensiveSkill = 10711;
    // The override needs a footballer with a defensive skill, so the goalkeeper of home gets a
    // suitable card first.
    home.members[TeamMembers::KeeperSlot]->card = cardWithDefensiveSkill;
    EXPECT_EQ(MatchOverrides::Read({"match", "wall"}, options.overrides), "");
    const PlayedMatch matchWithSkill = Play(1, options);
    // An assertion is used because the next lines read the first element, which an empty list
    // doesn't have.
    ASSERT_EQ(matchWithSkill.special_scenes.size(), 1u);
    EXPECT_FALSE(matchWithSkill.special_scenes[0]->is_home) << "the away team attacks";
    // Attackers and performers are different teams here. CountShownSkills gives such a phase to
    // the home team, and CountShownGoals gives no goal for it.
    EXPECT_TRUE(matchWithSkill.special_scenes[0]->is_home_team_performed);
}

TEST_F(MatchPlay, OverridesCanDecideATiedCupMatch) {
    MatchOptions options{.isCup = true};
    EXPECT_EQ(MatchOverrides::Read({"match", "final", "1-2"}, options.overrides), "");
    const PlayedMatch match = Play(3, options);

    // The assertions stop the test before the entries are read. A third entry exists because the
    // match goes on after the second half.
    ASSERT_TRUE(match.finalize_scene);
    ASSERT_EQ(match.half_game_results.size(), 3u);
    const auto& afterSecondHalf = *match.half_game_results[1];
    // The score must be level here, for example 1-1, although the match ends 1-2. The decision
    // therefore falls after the regular time.
    EXPECT_EQ(afterSecondHalf.home_team_score, afterSecondHalf.away_team_score);
    EXPECT_EQ(match.HomeGoals(), 1);
    EXPECT_EQ(match.AwayGoals(), 2);
}

TEST_F(MatchPlay, UnknownOverridesAreRefused) {
    MatchOverrides overrides;
    EXPECT_NE(MatchOverrides::Read({"match", "earthquake"}, overrides), "");
}

}  // namespace
