// From the start of the game to the title's first picture: what comes on top of the window and its driver.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/Engine.h"
#include "engine/core/Loop.h"
#include "engine/core/Prefab.h"
#include "engine/core/World.h"
#include "engine/draw/Renderer.h"
#include "engine/resources/Resources.h"
#include "engine/storage/Folders.h"
#include "engine/window/Window.h"
#include "game/core/DeploymentSettings.h"

namespace {

void TitlesFirstPicture(benchmark::State& state) {
    std::string device = std::filesystem::temp_directory_path() / "start-bench";
    engine::SetDeviceFolder(device);
    game::DeploymentSettings::Set("passphrase", "bench");
    engine::Window::Open("bench", {1334, 750}, engine::Window::Kind::Offscreen);
    engine::StartEngine();
    for (auto _ : state) {
        engine::World::LoadScene("Title");
        engine::StepFrame(1.0 / 30);
        engine::Renderer::DrawFrame();
        state.PauseTiming();
        engine::World::Clear();
        engine::Prefab::Clear();
        engine::Resources::SetFolder("");
        state.ResumeTiming();
    }
    engine::Window::Close();
    std::filesystem::remove_all(device);
}
BENCHMARK(TitlesFirstPicture)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
