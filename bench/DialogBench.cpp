// Measures how long it takes to open a dialog, including the first frame, in which its buttons are created.
#include <benchmark/benchmark.h>

#include "bench/FrameWithoutDrawing.h"
#include "engine/core/World.h"
#include "game/core/DeploymentSettings.h"
#include "game/core/TextManager.h"
#include "game/ui/dialog/CommonDialog.h"

namespace {

void OpenDialog(benchmark::State& state) {
    game::DeploymentSettings::Set("passphrase", "grass");
    game::TextManager::Instance().LocalLoad();
    for (auto _ : state) {
        auto dialog = game::CommonDialog::GenerateSelection("Do you want to quit the game?");
        dialog->RequestBegin();
        RunFrameWithoutDrawing();

        state.PauseTiming();
        game::Dialog::DestroyAll();
        engine::StepFrame(1.0 / 30);
        state.ResumeTiming();
    }
    engine::World::Clear();
}
BENCHMARK(OpenDialog)->Unit(benchmark::kMicrosecond);

}  // namespace
