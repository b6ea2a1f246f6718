// Measures how long it takes to open a dialog, including the first frame, in which its buttons are created.
#include <benchmark/benchmark.h>

#include "engine/core/Loop.h"
#include "engine/core/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasDrawList.h"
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
        engine::StepFrame(1.0 / 30);
        for (engine::Canvas* canvas : engine::Canvas::BackToFront())
            benchmark::DoNotOptimize(canvas->UpdateDrawList().Quads().version);
        state.PauseTiming();
        game::Dialog::DestroyAll();
        engine::StepFrame(1.0 / 30);
        state.ResumeTiming();
    }
    engine::World::Clear();
}
BENCHMARK(OpenDialog)->Unit(benchmark::kMicrosecond);

}  // namespace
