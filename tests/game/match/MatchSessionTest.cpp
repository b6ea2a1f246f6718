/*
 * Follows a match from its server records to the screen. MatchTurnConversion sorts the records of
 * a match into the turns of two halves, MatchHighlightBuilder makes scenes of the turns and writes
 * commentary values back into them, and the HUD classes choose clips, lines and result rows from
 * these data. The fixture provides sample tables, two teams and a playback manager, which is
 * shared state: the builder and the commentary depend on it without receiving it as an argument.
 * The clock and the choice of kits are tested without the fixture.
 */
#include <gtest/gtest.h>

#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerPersonDatabase.h"
#include "game/masterdata/tutorial/TutorialFootballerDatabase.h"
#include "game/match/hud/MatchCommentaryController.h"
#include "game/match/hud/MatchParameterAnimationController.h"
#include "game/match/hud/MatchResultItem.h"
#include "game/match/hud/MatchSceneView.h"
#include "game/match/playback/MatchPanels.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/match/session/MatchClock.h"
#include "game/match/session/MatchHighlightBuilder.h"
#include "game/match/session/MatchKits.h"
#include "game/match/session/MatchTutorialHelper.h"
#include "game/ui/screens/GameSceneManager.h"
#include "tests/game/masterdata/TestTables.h"
#include "tests/game/ui/TouchFixture.h"

using namespace game;
using namespace game::MatchApiReceiveData;

namespace {

// The footballers of the home side have the match IDs 1 to 18, those of the away side 101 to 118. The
// goalkeepers are 11 and 111.
class MatchSessionTest : public TouchFixture {
protected:
    // The order matters. The tables come first because CardsFrom reads the footballers from them,
    // and the teams must be in `match` before the manager is initialised with it.
    MatchSessionTest() {
        SetSampleTables();
        TextManager::Instance().NowLangauage = 3;
        TextManager::Instance().LoadMasterText();

        // The home squad uses the cards at positions 0 to 17 of the table and the away squad those
        // at 20 to 37, so no position is used twice. The sample table therefore needs at least 38
        // footballers.
        match.home_match_team = CreateTeam(1, match.home_players, CardsFrom(0));
        match.away_match_team = CreateTeam(101, match.away_players, CardsFrom(20));

        // The last three arguments are the IDs of the kit and of its textures for field players and keepers.
        manager = engine::SceneObject::New("Manager")->AddComponent<MatchScenePlaybackManager>();
        manager->IsMyTeamHome = true;
        manager->TeamInitialize(match, true, 1, 11, 13);
        manager->TeamInitialize(match, false, 2, 21, 23);
    }
    // This body runs before the members and the base fixture are destroyed, so the manager goes
    // away while the match data still exist.
    ~MatchSessionTest() override { engine::DestroyNow(manager->Object()); }

    // Creates a team with the match IDs `first` to `first` + 17, and adds its footballers to `players`.
    static std::shared_ptr<MatchTeamData> CreateTeam(int first, List<UserFootballeGameResult>& players,
                                                     const std::vector<int>& cards) {
        auto team = std::make_shared<MatchTeamData>();
        // The captain is the footballer at index 8, which gives ID 9 for the home team and 109 for
        // the away team.
        team->match_footballer_captain_id = first + 8;
        // Cells for the ten field players, in the order of their IDs. The goalkeeper at index 10
        // and the substitutes get no cell here.
        static const int cells[] = {51, 52, 54, 55, 41, 42, 44, 45, 12, 14};
        for (int i = 0; i < 18; ++i) {
            team->FootballerId(i) = first + i;
            if (i < 10) team->Cell(i) = cells[i];

            auto player = std::make_shared<UserFootballeGameResult>();
            player->user_footballer = std::make_shared<MatchFootballer>();
            player->user_footballer->id = first + i;
            player->user_footballer->footballer_id = cards[static_cast<std::size_t>(i)];
            // Indexes 0 to 10 are the starters. The substitutes, with the IDs 12 to 18 at home,
            // have not played unless a test sets this flag.
            player->is_participated = i < 11;
            players.push_back(player);
        }
        return team;
    }

    // Returns the IDs of the cards that follow the first `from` cards of the master table.
    static std::vector<int> CardsFrom(std::size_t from) {
        std::vector<int> cards;
        for (const auto& card : FootballerDatabase::GetAll()) cards.push_back(card.Id);

        // At least 11 cards must remain after `from`, since the swap below accesses index 10.
        // CreateTeam even needs 18.
        std::vector<int> squad(cards.begin() + static_cast<long>(from), cards.end());
        std::swap(squad[0], squad[10]);  // the first card is a goalkeeper, who belongs in the eleventh slot
        return squad;
    }

    // Works for any record type with the fields game_progress and turn. The record is passed by
    // value, so the caller's object, such as `foul` in the commentary test, keeps its own half and
    // turn.
    template <class Record>
    static std::shared_ptr<Record> InTurn(int half, int turn, Record record) {
        record.game_progress = half;
        record.turn = turn;
        return std::make_shared<Record>(record);
    }

    // Keeps the playing order, so that tests can compare positions as well as IDs.
    static std::vector<int> SceneIDs(const MatchHighlightBuilder::Highlight& highlight) {
        std::vector<int> ids;
        for (const auto& scene : highlight->Datas) ids.push_back(scene.SceneID);
        return ids;
    }

    // Contains teams but no scenes at first. A test adds its records before it passes the match to
    // MatchTurnConversion.
    MatchCommonData match;
    engine::Ptr<MatchScenePlaybackManager> manager;
};

// The expected times fit 4.5 minutes per turn plus the delay, rounded down. Turn 1 gives 4.5,
// shown as 4, and turn 3 with a delay of 2 gives 15.5, shown as 15. Minutes beyond the end of a
// half count as stoppage time: turn 10 with a delay of 2 gives 47, shown as 45+2.
TEST(MatchClock, AdvancesWithTheTurnsAndNeverGoesBack) {
    MatchClock clock;
    const auto timeAt = [&](int turn, int delay) {
        const auto moment = clock.Advance(turn, delay);
        return std::to_string(moment.minute) + "+" + std::to_string(moment.stoppageMinutes);
    };

    EXPECT_EQ(timeAt(1, 0), "4+0");
    EXPECT_EQ(timeAt(3, 2), "15+0");
    // Without the delay, turn 3 alone would be at minute 13. The clock must stay at 15, the time
    // it has already shown.
    EXPECT_EQ(timeAt(3, 0), "15+0");
    EXPECT_EQ(timeAt(10, 2), "45+2");

    clock.BeginSecondHalf();
    // Turn numbers start again in the second half, so turn 2 is 45 + 9 = 54.
    EXPECT_EQ(timeAt(2, 0), "54+0");
    // The largest possible turn number must end at the limit of four stoppage minutes and not
    // overflow to an earlier time.
    EXPECT_EQ(timeAt(std::numeric_limits<int>::max(), 0), "90+4");
}

TEST(MatchKits, TheAwayTeamChangesClashingKits) {
    UniformMaster home;
    home.Color1 = 3;
    home.GkColor1 = 5;
    home.Texture1 = 11;
    home.GkTexture1 = 13;
    UniformMaster away;
    away.Color1 = 4;
    away.GkColor1 = 6;
    away.Texture1 = 21;
    away.Texture2 = 22;
    away.GkTexture1 = 23;
    away.GkTexture2 = 24;
    away.Sleeve1 = 1;
    away.Sleeve2 = 2;

    // The shirt colours 3 and 4 and the keeper colours 5 and 6 differ, so the away team keeps its
    // first textures. The texture numbers are all different, so a result identifies both the kit
    // and the role.
    auto kits = MatchKits::Choose(home, away);
    EXPECT_EQ(kits.away.fieldTexture, 21);
    EXPECT_EQ(kits.away.keeperTexture, 23);
    EXPECT_FALSE(kits.usesSecondAwayKit);
    EXPECT_FALSE(kits.usesSecondAwayKeeperKit);

    // Now both colours are the same as those of the home team. The home team stays in texture 11,
    // while the away team changes to its second textures for field players and keeper.
    away.Color1 = home.Color1;
    away.GkColor1 = home.GkColor1;
    kits = MatchKits::Choose(home, away);
    EXPECT_EQ(kits.home.fieldTexture, 11);
    EXPECT_EQ(kits.away.fieldTexture, 22);
    EXPECT_EQ(kits.away.keeperTexture, 24);
    EXPECT_EQ(kits.away.bodyType, BodyType::FPShort);
}

// Starters and substitutes wear the kit of their own club and different shirt numbers.
TEST_F(MatchSessionTest, EachSideHasItsOwnKitCaptainAndNumbers) {
    for (bool isTutorial : {false, true}) {
        SCOPED_TRACE(isTutorial ? "tutorial" : "match");
        // Initialises the same manager again, with the same kit and texture IDs as in the
        // constructor, so the expectations below hold for both passes.
        if (isTutorial) manager->TutorialTeamInitialize(1, 2, 11, 13, 21, 23);
        // The index is IsMyTeam: false selects the opponent's captain at 0, true the captain of
        // the own team at 1. The IDs are read after the initialisation, which may have replaced
        // the line-up.
        const int captains[] = {manager->VsTeamCaptainID, manager->MyTeamCaptainID};
        std::set<std::pair<bool, int>> numbers;
        for (const MatchFootballerInfo* info : manager->LineUp()) {
            const int fieldTexture = info->IsMyTeam ? 11 : 21;
            const int keeperTexture = info->IsMyTeam ? 13 : 23;
            EXPECT_EQ(info->UniformMasterID, info->IsMyTeam ? 1 : 2);
            EXPECT_EQ(info->UniformTextureID, info->IsGoalKeeper ? keeperTexture : fieldTexture);
            EXPECT_EQ(info->isCaptain, info->MatchID() == captains[info->IsMyTeam]);
            // The insertion fails if the same side already has this number. The side is part of
            // the key because both teams may use the same shirt number.
            EXPECT_TRUE(numbers.emplace(info->IsMyTeam, info->BackNumber).second) << info->BackNumber;
        }
    }
}

TEST_F(MatchSessionTest, TurnsAreSortedByTimeAndType) {
    // Turn 2 of the first half occurs in a special scene, a key scene and an accident. The records
    // are added out of order, so the expected order can't result from the order of insertion.
    match.special_scenes = {InTurn(1, 2, UserGameSpecialPhase{.is_home = 1, .special_skill_id = 901})};
    match.key_scenes = {
        InTurn(1, 2, UserGameScene{.highlight_pickup_id = 1}),
        InTurn(2, 2, UserGameScene{}),
        InTurn(2, 1, UserGameScene{}),
        InTurn(1, 1,
               UserGameScene{.highlight_pickup_id = 5,
                             .is_home_turn = 1,
                             .shooter_skill_id = 1011,
                             .attacker_mob_footballer1_id = 5,
                             .attacker_mob_footballer3_id = 5,
                             .attacker_mob_footballer4_id = 7}),
    };
    match.accident_scenes = {
        InTurn(1, 2, UserGameAccidentPhase{.shooter_buff_power = 5, .keeper_buff_power = 5})};
    // Although this record says turn 1 of the first half, its turn must come last in the second
    // half.
    match.finalize_scene =
        InTurn(1, 1, UserGameFinalizePhase{.is_home = 1, .shooter_id = 9, .highlight_id = 1});

    const auto halves = MatchTurnConversion(match).CreateTurns();

    ASSERT_EQ(halves.first.size(), 4u);
    const MatchTurnData& blocked = *halves.first[0];
    EXPECT_EQ(blocked.ShooterActionType, HighlightActionType::Sho_Blk);
    // The unset second slot and the repeated 5 are dropped, so 5, unset, 5 and 7 become 5 and 7.
    // The list of main footballers, in contrast, keeps its five places even if they are empty.
    EXPECT_EQ(blocked.OffenseMobFootballerIDs, (std::vector<int>{5, 7}));
    EXPECT_EQ(blocked.OffenseMainFootballerIDs.size(), 5u);

    EXPECT_TRUE(halves.first[1]->IsAccidentTurn);
    // Both powers are 5 in this record, so a tie counts as a goal in an accident turn.
    EXPECT_EQ(halves.first[1]->ShootResult, HighlightShootResultType::Success);
    EXPECT_EQ(halves.first[2]->HighlightID, 101);
    EXPECT_EQ(halves.first[2]->ShooterActionType, HighlightActionType::None);
    EXPECT_TRUE(halves.first[3]->IsSpecialTurn);

    ASSERT_EQ(halves.second.size(), 3u);
    EXPECT_LT(halves.second[0]->TurnNum, halves.second[1]->TurnNum);
    EXPECT_TRUE(halves.second[2]->IsFinalizeTurn);
    EXPECT_EQ(halves.second[2]->HighlightID, 221);
    EXPECT_EQ(halves.second[2]->OffenseFootballerID, 9);
    EXPECT_EQ(halves.second[2]->ShootResult, HighlightShootResultType::Success);
}

// Both clubs have the two footballers who can perform special skill 912 together. The scene must show those
// of the club that performs it.
TEST_F(MatchSessionTest, PartnersBelongToTheSideThatPerformsTheSkill) {
    const auto skill = MasterSkillSpecialDatabase::Get(912);
    // Gives the footballers at index 3 and 4 of both teams the cards of the two partners. A card
    // ID is 10000 + person × 10 + 1 here, so person 12 would have card 10121.
    for (auto* players : {&match.home_players, &match.away_players}) {
        (*players)[3]->user_footballer->footballer_id = 10000 + skill.PersonId1 * 10 + 1;
        (*players)[4]->user_footballer->footballer_id = 10000 + skill.PersonId2 * 10 + 1;
    }

    UserGameSpecialPhase phase;  // the home team attacks, the away team performs the skill
    phase.is_home = 1;
    phase.special_skill_id = 912;
    const auto turn = MatchTurnConversion(match).ResponseSpecialSceneDataConvert(phase);

    EXPECT_TRUE(turn.IsCombinationTurn);
    // Index 3 of the away team has the ID 104 and index 4 has 105. A search in the wrong team
    // would find 4 and 5 instead.
    EXPECT_EQ(turn.DefenseFootballerID, 104);
    EXPECT_EQ(turn.DefenseMobFootballerIDs, (std::vector<int>{105}));
}

TEST_F(MatchSessionTest, GoalsAreCelebratedAndScenesWithoutAMainFootballerAreSkipped) {
    auto turn = std::make_shared<MatchTurnData>(true);
    turn->HighlightID = 101;
    turn->ShootResult = HighlightShootResultType::Success;
    turn->ShooterActionType = HighlightActionType::Sho_Gk;
    turn->OffenseFootballerID = 9;
    turn->DefenseFootballerID = 102;
    turn->ShooterFootballerID = 10;
    // The positions correspond to the scenes of the highlight: 7 belongs to the first and 9 to the
    // second. The zeros have no main footballer, so their scenes are left out.
    turn->OffenseMainFootballerIDs = {7, 9, 0, 0, 0};
    turn->OffenseMobFootballerIDs = {11, 6, 9};  // 11 is the goalkeeper

    const auto highlight = MatchHighlightBuilder().GetHighlghtSceneData(turn);

    const auto ids = SceneIDs(highlight);
    // Two scenes with a main footballer, the shot, the goal and two scenes of celebration.
    ASSERT_EQ(ids.size(), 6u);
    const auto row = MatchHighlightDatabase::Get(101);
    EXPECT_EQ(std::vector<int>(ids.begin(), ids.begin() + 4),
              (std::vector<int>{row.SceneId1, row.SceneId2, row.SceneIdShoot, row.SceneIdGoal}));
    EXPECT_EQ(ids[5], 214);

    const auto& duel = highlight->Datas[1];
    EXPECT_TRUE(duel.IsKeyScene);
    // The main footballer 9 comes first. Of the others, the goalkeeper 11 and the second 9 are
    // removed, which leaves 6.
    EXPECT_EQ(duel.OffenseFootballerIDs, (std::vector<int>{9, 6}));
    EXPECT_EQ(duel.DefenseFootballerIDs, (std::vector<int>{102}));
    // The builder writes the names into the turn that was passed in, not into the highlight it
    // returns.
    auto& variables = turn->CommentaryTurnData.VariableStrings;
    EXPECT_EQ(variables[CommentaryVariableType::OffenseKeyFootballer], manager->GetFootballerNameByID(9));
    EXPECT_EQ(variables[CommentaryVariableType::DefenseKeyFootballer], manager->GetFootballerNameByID(102));
    EXPECT_EQ(variables[CommentaryVariableType::ShootedFootballer], manager->GetFootballerNameByID(10));

    EXPECT_TRUE(highlight->Datas[2].IsParameterScene);
    EXPECT_FALSE(highlight->Datas[3].IsParameterScene);
    EXPECT_EQ(highlight->Datas[4].OffenseFootballerIDs, (std::vector<int>{10}));
}

TEST_F(MatchSessionTest, TheCommentaryMentionsInjuriesSubstitutionsAndTactics) {
    UserGameAccidentPhase foul;  // committed by the away team
    foul.is_home = 1;
    foul.foul_footballer_id = 103;
    // Sends footballer 103 off. From this turn on, the away team is announced with 10 footballers.
    foul.is_workout = 1;
    foul.is_injured = 1;
    foul.injured_footballer_id = 9;
    foul.shooter_id = 10;
    foul.shooter_buff_power = 1;  // higher than that of the goalkeeper, which means a goal
    foul.foul_highlight_id = 207;
    foul.freekick_highlight_id = 211;
    match.accident_scenes = {InTurn(1, 1, foul)};
    // The turn numbers determine the indexes used below. In the first half, the foul is at 0 and
    // the substitution at 1; in the second, the substitution, the change of tactics and the
    // special skill are at 0, 1 and 2.
    match.action_scenes = {
        InTurn(1, 3, UserGameActionTurn{.is_home = 1, .in_footballer_id = 12, .out_footballer_id = 9}),
        InTurn(2, 1, UserGameActionTurn{.is_home = 2, .in_footballer_id = 112, .out_footballer_id = 109}),
        InTurn(2, 2, UserGameActionTurn{.is_home = 2, .from_tactic_id = 1, .to_tactic_id = 3})};
    match.special_scenes = {InTurn(
        2, 3, UserGameSpecialPhase{.is_home = 1, .special_skill_id = 901, .is_home_team_performed = 1})};
    const auto halves = MatchTurnConversion(match).CreateTurns();

    // One builder must process both halves, the first half first, because it counts down the
    // remaining substitutions. The home team's change in the first half must still be counted in
    // the second.
    MatchHighlightBuilder builder;
    builder.Home.RemainChangeCount = 3;
    builder.Away.RemainChangeCount = 3;
    builder.Home.ClubName = "Velmora";
    builder.Away.ClubName = "Larch FC";
    const auto first = builder.CreateHighlightDataList(halves.first);
    const auto second = builder.CreateHighlightDataList(halves.second);
    EXPECT_EQ(first[0]->Datas.back().SceneID, 214) << "must be the scene with the new score";
    EXPECT_EQ(first[1]->Datas[0].SceneID, 15);
    EXPECT_EQ(second[0]->Datas[0].SceneID, 21);
    EXPECT_EQ(second[1]->Datas[0].FromTacticsId, 1);
    EXPECT_EQ(second[1]->Datas[0].ToTacticsId, 3);
    EXPECT_FALSE(second[1]->Datas[0].IsHome);

    // Footballers on the pitch and remaining substitutions, each for the home and the away team
    const auto announcedCounts = [](const MatchTurnData& turn) {
        auto values = turn.CommentaryTurnData.VariableStrings;
        return values[CommentaryVariableType::HomeFieldFootballerCount] + " " +
               values[CommentaryVariableType::AwayFieldFootballerCount] + " " +
               values[CommentaryVariableType::HomeRemainChangeCount] + " " +
               values[CommentaryVariableType::AwayRemainChangeCount];
    };
    // The red card reduces the away team to 10, but the injury leaves the home team at 11. The
    // next turn uses up a home substitution, and the first turn of the second half an away one.
    EXPECT_EQ(announcedCounts(*halves.first[0]), "11 10 3 3");
    EXPECT_EQ(announcedCounts(*halves.first[1]), "11 10 2 3");
    EXPECT_EQ(announcedCounts(*halves.second[0]), "11 10 2 2");

    using enum CommentaryVariableType;
    struct Case {
        const MatchTurnData& turn;
        CommentaryVariableType variable;
        std::string text;
    };
    // Note that FouledFootballer is the one who commits the foul, 103, and who also gets the card.
    // The footballer who is hurt, 9, appears as InjuredFootballer.
    const Case cases[] = {
        {*halves.first[0], InjuredFootballer, manager->GetFootballerNameByID(9)},
        {*halves.first[0], FouledFootballer, manager->GetFootballerNameByID(103)},
        {*halves.first[0], CardedFootballer, manager->GetFootballerNameByID(103)},
        {*halves.first[0], ShootedFootballer, manager->GetFootballerNameByID(10)},
        {*halves.first[1], ChangeInFootballer, manager->GetFootballerNameByID(12)},
        {*halves.first[1], ChangeOutFootballer, manager->GetFootballerNameByID(9)},
        {*halves.second[1], AwayStrategy, TextOf("MATCH_TACTICS_3")},
        {*halves.second[1], ChangedStrategyClubName, "Larch FC"},
        {*halves.second[2], SpecialSkillName, manager->GetFootballerNameByID(10)},
    };
    for (const Case& c : cases) {
        auto texts = c.turn.CommentaryTurnData.VariableStrings;
        EXPECT_EQ(texts[c.variable], c.text) << EnumName(c.variable);
    }

    // The builder takes this flag from the manager. The same substitution of the away team, which
    // was scene 21 above, must now become scene 15.
    manager->IsMyTeamAttack = false;
    const auto afterFirstAttack = MatchHighlightBuilder().CreateHighlightDataList(halves.second);
    EXPECT_EQ(afterFirstAttack[0]->Datas[0].SceneID, 15) << "must be close if this club has the first attack";
}

TEST_F(MatchSessionTest, TheScoreOfTheTutorialMatchCountsTheGoalsInItsTable) {
    MatchCommonData scripted;
    // Besides returning the turns, this call adds the results of both halves to `scripted`, which
    // is empty before.
    const auto halves = MatchTutorialHelper().CreateTurnDataList(scripted);
    ASSERT_EQ(scripted.half_game_results.size(), 2u);

    int home = 0;
    int away = 0;
    for (const auto* turns : {&halves.first, &halves.second})
        for (const auto& turn : *turns)
            if (turn->ShootResult == HighlightShootResultType::Success) ++(turn->HomeTurn ? home : away);

    // The second entry contains the score at the end of the match, not just the goals of the
    // second half, so it is compared with the sum over both halves.
    EXPECT_EQ(scripted.half_game_results[1]->home_team_score, home);
    EXPECT_EQ(scripted.half_game_results[1]->away_team_score, away);
    EXPECT_GT(home, away);
}

// In the tutorial match, the goalkeeper who faces a shot must belong to the defending side. Each tutorial
// text must belong to a scene that is played; otherwise, the text would never be displayed.
TEST_F(MatchSessionTest, TheTutorialMatchIsConsistent) {
    std::map<int, int> sides;  // 1 for the home side, 2 for the away side; the key is the card ID
    for (const auto& footballer : TutorialFootballerDatabase::GetAll())
        sides[footballer.FootballerId] = footballer.HomeType;
    manager->TutorialTeamInitialize(1, 2, 11, 13, 21, 23);
    // Unlike the teams of the fixture, whose captain is at index 8, the tutorial teams must have
    // their captain in first place.
    for (const auto* starters : {&manager->MyTeamStartingMemberDatas, &manager->VsTeamStartingMemberDatas})
        EXPECT_TRUE(starters->front()->isCaptain);

    MatchCommonData scripted;
    const auto halves = MatchTutorialHelper().CreateTurnDataList(scripted);

    MatchHighlightBuilder builder;
    builder.IsTutorial = true;
    std::set<int> scenes;  // IDs of all scenes that are played
    // The opening scenes belong to no turn. Without adding them here, tutorial texts attached to
    // them would be reported as not displayed.
    const auto start = builder.GetOtherHighlightData(MatchHighlightBuilder::OtherHighlighType::Starting);
    for (const auto& data : start->Datas) scenes.insert(data.SceneID);

    for (const auto* turns : {&halves.first, &halves.second}) {
        // Turn numbers start again in each half and must rise strictly within it, beginning above
        // 0.
        int previousTurn = 0;
        for (const auto& turn : *turns) {
            EXPECT_GT(turn->TurnNum, previousTurn);
            previousTurn = turn->TurnNum;
            // Turns with action data, such as substitutions, are not checked for a goalkeeper.
            // Their turn number has been checked by now.
            if (turn->ActionTurnData) continue;
            // The turns of the tutorial refer to footballers by card ID, which is the key of
            // `sides`. An ID that is missing from the table gives 0, which is neither side, so it
            // fails here too.
            EXPECT_EQ(sides[turn->BlockerFootballerID], turn->HomeTurn ? 2 : 1);
            EXPECT_EQ(std::ranges::count(turn->DefenseMobFootballerIDs, turn->BlockerFootballerID), 0);
        }

        for (const auto& highlight : builder.CreateHighlightDataList(*turns))
            for (const auto& data : highlight->Datas) scenes.insert(data.SceneID);
    }

    // Rows with text group 0 have no tutorial text, so their scene need not be played.
    for (const auto& row : TutorialHighlightDatabase::GetAll())
        if (row.TutorialTextGroupId != 0) EXPECT_TRUE(scenes.contains(row.NaviSceneId)) << row.Id;
}

TEST_F(MatchSessionTest, DuelsShowTheOpposingValues) {
    using Duel = MatchParameterAnimationController;
    using enum HighlightActionType;
    UserGameScene record;
    record.attacker_base_power = 60;
    record.attacker_buff_power = 70;
    record.defender_base_power = 55;
    record.defender_buff_power = 70;
    record.shooter_base_power = 80;
    record.shooter_buff_power = 80;
    record.keeper_base_power = 70;
    record.keeper_buff_power = 70;
    record.defender_skill_id = 1031;
    const MatchTurnData turn = MatchTurnConversion(match).ResponseDataConvert(record);
    // A defender's skill alone makes this the commentary type of the turn. The key of its name
    // leaves out the last digit of the skill ID: 1031 becomes SKILL_NAME_103.
    EXPECT_EQ(turn.CommentaryTurnData.Type, MatchCommentaryData::ConditionType::DefenseSkill);
    EXPECT_EQ(turn.CommentaryTurnData.VariableStrings.at(CommentaryVariableType::DefenseSkillName),
              TextOf("SKILL_NAME_103"));

    struct Case {
        HighlightActionType type;
        bool isNameOnly;
        FootballerAbilityType attack, defense;
        int attackValue, defenseValue;
        const char* homeClip;
        const char* awayClip;
    };
    // The values shown are the base powers, but the buffed ones decide the duel. Dribbling ends 70
    // to 70, so neither side gets a winning clip, and both get the Buff variant because 60 and 55
    // were raised. The shot at the keeper is won by 80 to 70 without buffs. A blocked shot shows
    // names only, so both sides get the Lose clip despite the same values.
    const Case cases[] = {
        {.type = Dri,
         .isNameOnly = false,
         .attack = FootballerAbilityType::Dri,
         .defense = FootballerAbilityType::Tkl,
         .attackValue = 60,
         .defenseValue = 55,
         .homeClip = "MatchParameterHomeBuffLose",
         .awayClip = "MatchParameterAwayBuffLose"},
        {.type = Sho_Gk,
         .isNameOnly = false,
         .attack = FootballerAbilityType::Sho,
         .defense = FootballerAbilityType::Gk,
         .attackValue = 80,
         .defenseValue = 70,
         .homeClip = "MatchParameterHomeWin",
         .awayClip = "MatchParameterAwayLose"},
        {.type = Sho_Blk,
         .isNameOnly = true,
         .attack = FootballerAbilityType::Sho,
         .defense = FootballerAbilityType::Blk,
         .attackValue = 80,
         .defenseValue = 70,
         .homeClip = "MatchParameterHomeLose",
         .awayClip = "MatchParameterAwayLose"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(EnumName(c.type));
        const auto attack = Duel::AbilityOf(turn, c.type, true);
        const auto defense = Duel::AbilityOf(turn, c.type, false);
        EXPECT_EQ(attack.type, c.attack);
        EXPECT_EQ(defense.type, c.defense);
        EXPECT_EQ(attack.value, c.attackValue);
        EXPECT_EQ(defense.value, c.defenseValue);
        // The first ability is that of the side whose clip is wanted, the second that of its
        // opponent, so the two are exchanged for the away team.
        EXPECT_EQ(Duel::ClipOf(true, attack, defense, c.isNameOnly), c.homeClip);
        EXPECT_EQ(Duel::ClipOf(false, defense, attack, c.isNameOnly), c.awayClip);
    }

    EXPECT_EQ(Duel::AbilityOf(turn, static_cast<HighlightActionType>(5), true).type,
              FootballerAbilityType::None);
}

TEST_F(MatchSessionTest, CommentaryLinesContainTheValuesOfKnownVariables) {
    MatchCommentaryData data;
    // The number of the cell is not printed itself. It selects a text, here MATCH_COMMENT_GRID_23.
    data.SetVariable(CommentaryVariableType::Grid, "23");
    data.SetVariable(CommentaryVariableType::HomeClubScore, "4");
    // The score is in both sources: the value 4 of the turn takes precedence over the live value
    // 3. The club name exists only here and fills the gap.
    const MatchCommentaryController::LiveValues live{{CommentaryVariableType::HomeClubName, "A"},
                                                     {CommentaryVariableType::HomeClubScore, "3"}};

    // A known variable without a value, here the current rank, becomes an empty text, while the
    // unknown name STR_ODD is printed as it is.
    EXPECT_EQ(
        MatchCommentaryController::FormatLine(
            "{0} {1} ({2}) [{3}] {4}",
            "STR_HOME_CLUB_NAME,STR_HOME_CLUB_SCORE,STR_HOME_CURRENT_RANK,STR_GRID,STR_ODD", data, live),
        "A 4 () [" + TextManager::Instance().GetString("MATCH_COMMENT_GRID_23") + "] STR_ODD");
}

TEST_F(MatchSessionTest, TheNextHighlightWaitsUntilTheScreenIsBlack) {
    manager->Status = MatchScenePlaybackManager::MatchStatus::Playing;
    const auto view = engine::Instantiate<MatchSceneView>("UI/Match/Prefabs/MatchView");
    const auto fadeOut = view->StartRoutine(view->IntervalFadeOut());
    // The end of the routine is the signal to continue, so the alpha is checked right then: the
    // fade must be fully opaque, not still on its way.
    RunUntil([&] { return !fadeOut.IsRunning(); });
    EXPECT_EQ(GameSceneManager::Instance()->Fade()->Alpha(), 1);
}

TEST_F(MatchSessionTest, TheLineOnAGoalDisappearsBeforeTheNextHighlight) {
    manager->Status = MatchScenePlaybackManager::MatchStatus::Playing;
    const auto view = engine::Instantiate<MatchSceneView>("UI/Match/Prefabs/MatchView");
    const auto line = view->Object()->Find("Footer")->Find("Line")->Get<engine::Text>();
    // Sets a text directly, so that there is something to clear whichever line the commentary
    // would have chosen.
    line->SetText("1-0");
    view->ScorePlay(true);
    view->StartRoutine(view->IntervalFadeOut());
    Run(60);
    EXPECT_EQ(line->GetText(), "");
}

TEST_F(MatchSessionTest, TheCommentaryOnADuelMentionsTheSkillUsed) {
    constexpr int passingDuelScene = 302;
    auto turn = std::make_shared<MatchTurnData>();
    turn->CommentaryTurnData.Type = MatchCommentaryData::ConditionType::OffenseSkill;
    turn->CommentaryTurnData.SetVariable(CommentaryVariableType::OffenseSkillName, "Long Legs");
    // Play receives a scene ID but no turn. The commentary gets the skill name through the
    // manager's current scene, so this must be set up before the first line is played.
    manager->CurrentSceneData = engine::SceneObject::New("Duel")->AddComponent<MatchSceneData>();
    manager->CurrentSceneData->HighlightData->Datas = {{.IsKeyScene = true}};
    manager->CurrentSceneData->HighlightData->ResponseData = turn;
    manager->SetHighlightData(manager->CurrentSceneData->HighlightData);
    manager->Status = MatchScenePlaybackManager::MatchStatus::Playing;

    const auto footer = engine::Instantiate("UI/Match/Prefabs/MatchView")->Find("Footer");
    const auto commentary = footer->Get<MatchCommentaryController>();
    commentary->Initialize();
    // Because anyLine leaves the choice of the line open, several attempts can reveal a line that
    // doesn't mention the skill.
    for (int i = 0; i < 3; ++i) {
        commentary->Play(passingDuelScene, MatchPanels::anyLine);
        Run(60);
        const std::string line = footer->Find("Line")->Get<engine::Text>()->GetText();
        EXPECT_NE(line.find("Long Legs"), std::string::npos) << line;
    }
}

TEST_F(MatchSessionTest, TheResultListShowsTheEventsOfEachFootballer) {
    auto& players = match.home_players;
    players[2]->yellow_card_count = 2;
    players[2]->is_red_card = 1;
    players[3]->yellow_card_count = 1;
    players[3]->is_injured = 1;
    players[11]->is_participated = 1;
    match.action_scenes = {
        InTurn(1, 3, UserGameActionTurn{.is_home = 1, .in_footballer_id = 12, .out_footballer_id = 4})};
    // CreateList takes the substitutions from ChangeDatas, so these must be updated after the
    // action scenes are set.
    match.UpdateChangeDatas();

    using Item = MatchResultItem;
    const auto rows = Item::CreateList(players, match.ChangeDatas);
    // The eleven starters and substitute 12. The other substitutes have not played and get no row.
    // The goalkeeper moves from index 10 to the top.
    ASSERT_EQ(rows.size(), 12u);
    EXPECT_EQ(rows[0].info.MatchID(), 11);  // the goalkeeper
    EXPECT_EQ(rows[11].info.MatchID(), 12);
    EXPECT_EQ(rows[11].flags, Item::Entry);

    auto row = engine::Instantiate<Item>("UI/Match/Prefabs/ResultRow");
    // Initialises the same row object for one footballer after another and collects the sprites of
    // its visible icons from left to right.
    const auto icons = [&](const Item::RowData& data) {
        row->Initialize(data, false);
        std::string names;
        for (const char* icon : {"Action1", "Action2", "Action3"})
            if (auto object = row->Object()->Find(icon); object->ActiveSelf())
                names += object->Get<engine::Image>()->GetSprite()->name + " ";
        return names;
    };
    std::map<int, Item::RowData> rowOf;  // the key is the match ID
    for (const auto& data : rows) rowOf.emplace(data.info.MatchID(), data);
    // Two yellow cards and the red one combine into a single flag, without Yellow in addition.
    EXPECT_EQ(rowOf.at(3).flags, Item::YellowRed);
    EXPECT_EQ(icons(rowOf.at(3)), "action-yellowred ");
    // The flags are bits, so a footballer can have several. Their icons have a fixed order: card,
    // leaving the pitch, then injury.
    EXPECT_EQ(rowOf.at(4).flags, Item::Yellow | Item::Damage | Item::Leave);
    EXPECT_EQ(icons(rowOf.at(4)), "action-yellow action-leave action-damage ");
}

}  // namespace
