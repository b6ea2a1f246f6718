#pragma once
#include <benchmark/benchmark.h>

#include "engine/core/Loop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasDrawList.h"

// Runs a frame at 30 frames per second. Updates the draw lists of the UI, but doesn't draw them.
inline void RunFrameWithoutDrawing() {
    engine::StepFrame(1.0 / 30);
    for (engine::Canvas* canvas : engine::Canvas::BackToFront())
        benchmark::DoNotOptimize(canvas->UpdateDrawList().Quads().version);
}
