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

constexpr double frame = 1 / 30.0;

// Creates the stadium, the footballers and the ball.
void PrepareStage(MatchScenePlaybackController& player) {
    SetUpLineUps();
    player.StartRoutine(player.StadiumInitialize("stadium01"));
    player.StartRoutine(player.BallInitialize());
    player.StartRoutine(player.Initialize());
    player.StartRoutine(player.EffectInitialize({}, false));
    while (!player.IsReady()) engine::StepFrame(frame);
    player.StatdiumObject->SetActive(true);
}

void Play(MatchScenePlaybackController& player, const char* scene) {
    auto highlight = std::make_shared<MatchSceneData::HighlightSetData>();
    highlight->Datas = {{.SceneName = scene}};
    game::MatchScenePlaybackManager::Instance()->SetHighlightData(highlight);
    auto creation = player.StartRoutine(player.CreateScenePrefab(highlight));
    while (creation.IsRunning()) engine::StepFrame(frame);
    player.RunScene();
}

void HighlightFrame(benchmark::State& state, const char* scene) {
    const auto device = std::filesystem::temp_directory_path() / "stage-bench";
    engine::SetDeviceFolder(device);
    if (!engine::Window::Open("bench", {1334, 750}, engine::Window::Kind::Offscreen)) {
        state.SkipWithError("no window");
        return;
    }
    engine::StartEngine();
    LoadSampleData();
    auto stage = engine::Instantiate("Match/Stage");
    auto player = game::MatchScenePlaybackManager::Instance()->ScenePlaybackController;
    PrepareStage(*player);
    Play(*player, scene);
    engine::StepFrame(frame);

    // The first frame uploads textures and compiles shaders, so it isn't measured.
    engine::Renderer::DrawFrame();

    int drawCalls = 0;
    for (auto _ : state) {
        if (player->State != MatchScenePlaybackController::RunState::Running) {
            state.PauseTiming();
            Play(*player, scene);
            state.ResumeTiming();
        }
        engine::StepFrame(frame);
        engine::Renderer::DrawFrame();
        drawCalls = std::max(drawCalls, engine::Renderer::DrawCalls());
    }
    state.counters["draw calls"] = drawCalls;

    player = nullptr;
    stage = nullptr;
    engine::World::Clear();
    engine::Window::Close();
    std::filesystem::remove_all(device);
}
BENCHMARK_CAPTURE(HighlightFrame, TeamIntroduction, "Admission01")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(HighlightFrame, CornerGoal, "Corner_goal01")->Unit(benchmark::kMillisecond);

}  // namespace
