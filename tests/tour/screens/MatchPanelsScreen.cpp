/*
 * Presents the panels of a match in the order of a real one: line-ups, play, a goal, a
 * substitution, half-time and the final result. Run alternates between changing the shared
 * MatchScenePlaybackManager, calling the view, and waiting for a fixed time. No simulation is
 * involved; the numbers are written into the code. The last result panel is left on display when
 * the routine ends.
 */
#include "engine/core/Register.h"
#include "game/masterdata/match/CommentaryTextDatabase.h"
#include "game/masterdata/skill/SkillDatabase.h"
#include "game/match/hud/MatchSceneView.h"
#include "tests/tour/screens/LineUps.h"
#include "tests/tour/screens/SampleData.h"

namespace {

using game::MatchSceneView;

// Displays the UI panels of the match screen one after another, for three seconds each, without playing a
// match.
class MatchPanelsScreen : public engine::Component {
public:
    void OnFirstFrame() override {
        // The tables must be loaded before SetUpLineUps, which picks its footballers from them,
        // and Run in turn needs the line-ups.
        LoadSampleData();
        SetUpLineUps();
        StartRoutine(Run());
    }

private:
    using Info = game::MatchFootballerInfo;

    engine::Routine Run() {
        auto& manager = *game::MatchScenePlaybackManager::Instance();
        manager.MyTeamStartingMemberDatas[5]->isCaptain = true;
        manager.VsTeamStartingMemberDatas[9]->isCaptain = true;
        manager.HomeScore = 1;
        manager.AwayScore = 1;
        MatchSceneView::Club mine{"Velmora", 1}, theirs{"Port Halvek", 2};
        co_await View->Initialze(mine, theirs);
        View->StartingMenuInitialze(824, 797);
        co_await engine::Seconds(3);

        const Info* scorer = &*manager.MyTeamStartingMemberDatas[0];
        // Slot 10 is the last of eleven starters, where SetUpLineUps puts the keeper. Both
        // pointers refer to the manager's own entries, so the line-ups must not be filled again
        // while Run is active.
        const Info* keeper = &*manager.VsTeamStartingMemberDatas[10];
        manager.Status = game::MatchScenePlaybackManager::MatchStatus::Playing;
        View->Show(MatchSceneView::Phase::Playing);
        View->UpdateTimeText(67, 0);
        // Lives in the coroutine's frame, so the pointer passed to ParameterPlay stays valid
        // across the waits until Run ends.
        game::MatchTurnData turn;
        turn.ShooterBaseParameter = 84;
        turn.ShooterBuffParameter = 99;
        turn.BlockerBaseParameter = turn.BlockerBuffParameter = 81;
        View->SkillPlay(true, game::SkillDatabase::GetAll()[3].Id, false, false);
        View->ParameterPlay(scorer, keeper, &turn, true, game::HighlightActionType::Sho_Gk, false);
        View->CommentaryPlay(game::CommentaryTextDatabase::GetAll()[0].SceneId, 0);
        co_await engine::Seconds(3);

        // ScorePlay is given no score, only a flag, so the manager's score is raised first, from
        // 1-1 to 2-1.
        ++manager.HomeScore;
        View->ScorePlay(true);
        View->ParameterFinishPlay(false);
        View->SkillFinishPlay();
        co_await engine::Seconds(1);
        View->HighlightGoalAnimationPlay();
        co_await engine::Seconds(3);

        // Bench slot 2 has the number 12 + 2 = 14; the scorer from slot 0 has 11.
        View->ChangePlay(&*manager.MyTeamBenchMemberDatas[2], scorer);
        View->TacticsChangePlay(3, 5, false);
        View->UpdateTimeText(90, 2);
        co_await engine::Seconds(3);
        View->ChangeFinishPlay();
        View->TacticsErasePlay();
        View->TacticsChangePlay(2, 1, true);
        // Covers the case without a first footballer: the pointer is null and the action type is
        // None.
        View->ParameterPlay(nullptr, keeper, &turn, false, game::HighlightActionType::None, true);
        View->SkillPlay(false, game::SkillDatabase::GetAll()[9].Id, false, false);
        co_await engine::Seconds(3);

        game::MatchApiReceiveData::UserHalfGameResult half;
        half.home_team_score = 1;
        half.away_team_score = 2;
        half.home_team_control_power = 0.537f;
        half.away_team_control_power = 0.463f;
        half.home_team_skill_performed_count = 3;
        half.away_team_skill_performed_count = 2;
        // The half-time panel is filled as if the player's team were away, which makes the 1-2
        // score a lead for it. The flag is restored before the panel is shown.
        manager.IsMyTeamHome = false;
        View->HalfTimeUpdate(half);
        manager.IsMyTeamHome = true;
        View->Show(MatchSceneView::Phase::HalfTime);
        co_await engine::Seconds(3);
        // All three results use the same panel, which FinishUpdate refills before each Show. At
        // four seconds each, this takes 12 seconds.
        for (auto result : {game::ResultType::Win, game::ResultType::Lose, game::ResultType::Draw}) {
            View->FinishUpdate(result);
            View->Show(MatchSceneView::Phase::Finish);
            co_await engine::Seconds(4);
        }
    }

    engine::Ptr<MatchSceneView> View;

    BOOST_DESCRIBE_CLASS(MatchPanelsScreen, (engine::Component), (), (), (View))
};

}  // namespace

REGISTER_COMPONENT(MatchPanelsScreen)
