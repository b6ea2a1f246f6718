/*
 * Checks the tables behind the competitions: challenge stages and their matches, the
 * computer-controlled clubs of the championship, club levels and the steps of a season. Calls of
 * Get whose result is dropped are checks too, because a missing row logs an error and the fixture
 * turns that into a failure. The first test groups the matches by stage before it looks at the
 * stages. The second one walks its tables in row order, so it also fails if the rows are out of
 * order.
 */
#include <map>
#include <set>

#include "game/core/Format.h"
#include "game/masterdata/competition/ChallengeMasterHelper.h"
#include "game/masterdata/competition/ChallengeStageDatabase.h"
#include "game/masterdata/competition/ChampionshipDatabase.h"
#include "game/masterdata/competition/ChampionshipSequenceDatabase.h"
#include "game/masterdata/competition/ClubDatabase.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/text/TextDatabase.h"
#include "tests/sample/tables/SampleTables.h"

using namespace game;

namespace {

constexpr int firstSpecialStage = 10001;

TEST_F(SampleTables, StagesAreNumberedConsecutivelyAndHaveMatches) {
    std::map<int, std::vector<ChallengeMatchMaster>> matches;  // by stage ID
    for (const auto& match : ChallengeMatchDatabase::GetAll()) {
        SCOPED_TRACE(match.Id);
        matches[match.ChallengeStageId].push_back(match);
        UniformDatabase::Get(match.UniformId);
        EXPECT_TRUE(IsInBundles(Format("icon/emblem/tx_emblem_{0:D4}.png", match.EmblemId)));
        // The kit and emblem of such a row have been checked above, but its missions aren't looked
        // at.
        if (!match.ChallengeStageId) continue;  // describes a computer-controlled club in the championship

        // A set drops duplicates, so missions 4, 4 and 9 would give a size of 2.
        const std::set<int> missions = {match.MissionType1, match.MissionType2, match.MissionType3};
        EXPECT_EQ(missions.size(), 3u);
        for (int mission : missions)
            TextDatabase::Get(Format(ChallengeMasterHelper::DescripsionKey, mission));
    }

    int expectedId = 1;
    for (const auto& stage : ChallengeStageDatabase::GetAll()) {
        SCOPED_TRACE(stage.Id);
        // For a stage without matches, operator[] creates an empty list. The assertion then ends
        // the test before front() is called on it.
        const auto& stageMatches = matches[stage.Id];
        ASSERT_FALSE(stageMatches.empty());
        EXPECT_EQ(stageMatches.front().Rank, 1);
        if (stage.Id < firstSpecialStage) {
            // The counter advances on ordinary stages only, so IDs 1, 2, 4 fail at 4, where 3 is
            // expected.
            EXPECT_EQ(stage.Id, expectedId++);
            // Each match of an ordinary stage has a normal and a hard version.
            EXPECT_EQ(static_cast<int>(stageMatches.size()), 2 * stage.MatchNumber);
        } else {
            EXPECT_TRUE(IsInBundles("BannerImage/text_eng" + stage.BannerUrl));
            for (const auto& match : stageMatches) {
                // Only the last digit counts: match 100013 gives 3 and passes, 100014 gives 4 and
                // fails.
                const int number = match.Id % 10;
                EXPECT_TRUE(number >= 1 && number <= 3) << match.Id;
            }
        }
    }

    for (const auto& championship : ChampionshipDatabase::GetAll())
        for (int team :
             {championship.Division0TeamId, championship.Division1TeamId, championship.Division2TeamId,
              championship.Division3TeamId, championship.Division4TeamId, championship.Division5TeamId}) {
            const auto match = ChallengeMatchDatabase::Get(team);
            // Computer-controlled clubs look the same on all screens.
            EXPECT_EQ(match.NameTk, ConfigDatabase::GetConfig<std::string>("CS_CPU_NAME_TEXT"));
            EXPECT_EQ(match.EmblemId, ConfigDatabase::GetConfigKeyInt("CS_CPU_EMBLEM_NUMBER"));
            EXPECT_EQ(match.UniformId, ConfigDatabase::GetConfigKeyInt("CS_CPU_UNIFORM_ID"));
        }
}

TEST_F(SampleTables, ClubLevelsAndSeasonStepsHaveNoGaps) {
    // Starting at -1 lets the first level require 0 experience.
    int level = 0, previousExp = -1;
    for (const ClubMaster& club : ClubDatabase::GetAll()) {
        EXPECT_EQ(club.Level, ++level);
        EXPECT_GT(club.ExpRequire, previousExp) << club.Level;
        previousExp = club.ExpRequire;
    }

    constexpr int firstPhase = 1, lastPhase = 8;
    int step = 0, phase = firstPhase;
    for (const auto& row : ChampionshipSequenceDatabase::GetAll()) {
        EXPECT_EQ(row.Id, ++step);
        // A phase can repeat or go up by one: 1, 1, 2 passes, but 3 straight after 1 fails.
        EXPECT_TRUE(row.Phase == phase || row.Phase == phase + 1) << row.Id;
        phase = row.Phase;
    }
    EXPECT_EQ(phase, lastPhase);
}

}  // namespace
