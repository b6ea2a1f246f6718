// Measures a frame of a match highlight with 22 footballers on the pitch. Draw calls are stubbed out, so only
// the client's own work is measured. Limits: 1 ms (3 % of a 33 ms frame) and 300 draw calls.
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <filesystem>

#include "engine/Engine.h"
#include "engine/core/Loop.h"
#include "engine/core/Prefab.h"
#include "engine/core/World.h"
#include "engine/draw/Renderer.h"
#include "engine/storage/Folders.h"
#include "engine/window/Window.h"
#include "game/match/playback/MatchScenePlaybackController.h"
#include "tests/tour/screens/LineUps.h"
#include "tests/tour/screens/SampleData.h"

// Replaces OpenGL's draw function with an empty one, because software rendering would take up most of the
// measured time.
extern "C" void glDrawElements(GLenum, GLsizei, GLenum, const void*) {}

using game::MatchSceneData;
using game::MatchScenePlaybackController;

namespace {

constexpr double frameSeconds = 1 / 30.0;

// Creates the stadium, the footballers and the ball.
void PrepareStage(MatchScenePlaybackController& playback) {
    SetUpLineUps();
    playback.StartRoutine(playback.StadiumInitialize("stadium01"));
    playback.StartRoutine(playback.BallInitialize());
    playback.StartRoutine(playback.Initialize());
    playback.StartRoutine(playback.EffectInitialize({}, false));
    while (!playback.IsReady()) engine::StepFrame(frameSeconds);
    playback.StatdiumObject->SetActive(true);
}

// Loads a match scene and starts its playback.
void Play(MatchScenePlaybackController& playback, const char* scene) {
    auto highlight = std::make_shared<MatchSceneData::HighlightSetData>();
    highlight->Datas = {{.SceneName = scene}};
    game::MatchScenePlaybackManager::Instance()->SetHighlightData(highlight);
    auto creation = playback.StartRoutine(playback.CreateScenePrefab(highlight));
    while (creation.IsRunning()) engine::StepFrame(frameSeconds);
    playback.RunScene();
}

void HighlightFrame(benchmark::State& state, const char* scene) {
    const auto deviceFolder = std::filesystem::temp_directory_path() / "stage-bench";
    engine::SetDeviceFolder(deviceFolder);
    if (!engine::Window::Open("bench", {1334, 750}, engine::Window::Kind::Offscreen)) {
        state.SkipWithError("no window");
        return;
    }
    engine::StartEngine();
    LoadSampleData();
    auto stage = engine::Instantiate("Match/Stage");
    auto playback = game::MatchScenePlaybackManager::Instance()->ScenePlaybackController;
    PrepareStage(*playback);
    Play(*playback, scene);
    engine::StepFrame(frameSeconds);

    // The first frame uploads textures and compiles shaders, so it isn't measured.
    engine::Renderer::DrawFrame();

    int drawCalls = 0;
    for (auto _ : state) {
        if (playback->State != MatchScenePlaybackController::RunState::Running) {
            state.PauseTiming();
            Play(*playback, scene);
            state.ResumeTiming();
        }
        engine::StepFrame(frameSeconds);
        engine::Renderer::DrawFrame();
        drawCalls = std::max(drawCalls, engine::Renderer::DrawCalls());
    }
    state.counters["draw calls"] = drawCalls;

    playback = nullptr;
    stage = nullptr;
    engine::World::Clear();
    engine::Window::Close();
    std::filesystem::remove_all(deviceFolder);
}
BENCHMARK_CAPTURE(HighlightFrame, TeamIntroduction, "Admission01")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(HighlightFrame, CornerGoal, "Corner_goal01")->Unit(benchmark::kMillisecond);

}  // namespace
