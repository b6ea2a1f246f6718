// Measures the time of a frame, excluding drawing, while all panels that appear during a match are animated
// at once. Limit: 1 ms.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/core/Loop.h"
#include "engine/core/Prefab.h"
#include "engine/core/World.h"
#include "engine/storage/Folders.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasDrawList.h"
#include "game/masterdata/skill/SkillDatabase.h"
#include "game/match/hud/MatchSceneView.h"
#include "tests/tour/screens/LineUps.h"
#include "tests/tour/screens/SampleData.h"

using namespace engine;

namespace {

constexpr float frameSeconds = 1 / 30.0f;

// Sets up a running match with its view. The benchmark calls StartAll to restart the panels and
// RunFrame to advance them; the destructor clears the world before it deletes the folder.
struct Panels {
    Panels() {
        SetDeviceFolder(deviceFolder);
        LoadSampleData();
        manager = SceneObject::New("Manager")->AddComponent<game::MatchScenePlaybackManager>();
        manager->Status = game::MatchScenePlaybackManager::MatchStatus::Playing;
        // Runs after the manager has been created, because StartAll takes its footballers from the
        // manager's line-ups.
        SetUpLineUps();

        auto canvas = SceneObject::New("Canvas")->AddComponent<Canvas>()->Object();
        view = Instantiate<game::MatchSceneView>("UI/Match/Prefabs/MatchView", canvas);
        view->StartRoutine(view->Initialze({"Velmora", 1}, {"Port Halvek", 2}));
        // Gives the initialization routine two seconds of game time before the view switches to
        // the playing phase.
        for (int i = 0; i < 60; ++i) StepFrame(frameSeconds);
        view->Show(game::MatchSceneView::Phase::Playing);

        turn.ShooterBaseParameter = 84;
        turn.ShooterBuffParameter = 99;
        turn.BlockerBaseParameter = 81;
        turn.BlockerBuffParameter = 90;
    }
    ~Panels() {
        World::Clear();
        std::filesystem::remove_all(deviceFolder);
    }

    void StartAll() {
        // Needs at least 11 starters in the opposing team, three footballers on the player's bench
        // and four rows in the skill table, since no index is checked.
        const auto* myFootballer = &*manager->MyTeamStartingMemberDatas[0];
        const auto* opponent = &*manager->VsTeamStartingMemberDatas[10];
        const int skill = game::SkillDatabase::GetAll()[3].Id;
        for (bool isLeft : {true, false}) view->SkillPlay(isLeft, skill, false, false);
        // Passes the address of turn, which is a member so that it outlives this call.
        view->ParameterPlay(myFootballer, opponent, &turn, true, game::HighlightActionType::Sho_Gk, false);
        view->ChangePlay(&*manager->MyTeamBenchMemberDatas[2], myFootballer);
        for (bool isHome : {true, false}) view->TacticsChangePlay(3, 5, isHome);
        view->ClockPlay();
        view->ScorePlay(true);
        view->HighlightGoalAnimationPlay();
        view->CommentaryPlay(301, -1);
    }

    void RunFrame() {
        StepFrame(frameSeconds);
        // Updating the draw lists is part of the measured work. The vertices are added up over the
        // canvases and frames.
        for (Canvas* canvas : Canvas::BackToFront())
            vertexCount += canvas->UpdateDrawList().Quads().vertices.size();
    }

    // Members are initialized before the constructor's body, which already uses this path, and
    // destroyed after the destructor's body, which needs it again.
    const std::filesystem::path deviceFolder = std::filesystem::temp_directory_path() / "panels-bench";
    Ptr<game::MatchScenePlaybackManager> manager;
    Ptr<game::MatchSceneView> view;
    game::MatchTurnData turn;
    std::size_t vertexCount = 0;  // total number of vertices in all frames
};

void AnimateMatchPanels(benchmark::State& state) {
    Panels panels;
    int frameIndex = 0;
    for (auto _ : state) {
        // Restarts in frames 0, 12, 24 and so on, which is every 0.4 s of game time.
        if (frameIndex % 12 == 0) panels.StartAll();  // restarts the animations before any of them ends
        panels.RunFrame();
        ++frameIndex;
    }
    // The cast avoids an integer division, which would cut off the fraction of the average.
    state.counters["vertices per frame"] = static_cast<double>(panels.vertexCount) / state.iterations();
}
BENCHMARK(AnimateMatchPanels)->Unit(benchmark::kMicrosecond);

}  // namespace
