// Measures the time per frame, excluding drawing, on a screen full of UI elements, both without changes and
// while some elements change.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

#include "bench/FrameWithoutDrawing.h"
#include "engine/core/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LinearLayout.h"
#include "engine/ui/Text.h"

// Covers the whole program, so only the difference between two readings is meaningful. The counter
// isn't atomic, so the count is exact only while a single thread allocates.
static long allocations = 0;  // number of calls to operator new

void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// Both forms must call free, because operator new above takes its memory from malloc. The compiler
// may choose the sized form when it knows the size.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

using namespace engine;

namespace {

// 60 rows in a column, each with a background, two images and two labels.
struct FullScreen {
    // The order matters to ToggleRows: each row adds its background first and then its two cell
    // images, so row 2 owns indices 6 to 8.
    std::vector<Ptr<Image>> images;
    std::vector<Ptr<Text>> texts;

    FullScreen() {
        auto texture = std::make_shared<Texture>("atlas", Bitmap{512, 512, {}});
        auto panel = std::make_shared<Sprite>(Sprite{"panel", texture, {0, 0}, {64, 64}, glm::vec4(24)});
        Ptr<SceneObject> list =
            SceneObject::NewRect("list", SceneObject::New("canvas")->AddComponent<Canvas>()->Object());
        list->AddComponent<ColumnLayout>()->SetSizesChildren(true, true);

        for (int row = 0; row < 60; ++row) {
            Ptr<SceneObject> line = SceneObject::NewRect("row", list);
            line->AddComponent<RowLayout>()->SetSizesChildren(true, true);
            images.push_back(line->AddComponent<Image>());
            images.back()->SetSprite(panel);
            for (int cell = 0; cell < 2; ++cell) {
                Ptr<SceneObject> object = SceneObject::NewRect("cell", line);
                object->AddComponent<LayoutElement>()->SetPreferredSize({50, 20});
                images.push_back(object->AddComponent<Image>());
                images.back()->SetSprite(panel);
                // The label is a child of the row, not of the cell, so each row lays out four
                // children: cell, text, cell, text.
                texts.push_back(SceneObject::NewRect("text", line)->AddComponent<Text>());
                texts.back()->SetText("Row " + std::to_string(row) + ": of 60");
            }
        }
        // Runs the first frame here, so the benchmark loops don't measure the initial layout of
        // the new elements.
        RunFrameWithoutDrawing();
    }
    ~FullScreen() { World::Clear(); }
};

void IdleScreen(benchmark::State& state) {
    FullScreen screen;
    // Read after the screen has been built, so its allocations aren't counted.
    const long initialAllocations = allocations;
    for (auto _ : state) RunFrameWithoutDrawing();
    state.counters["allocations per frame"] = double(allocations - initialAllocations) / state.iterations();
}
BENCHMARK(IdleScreen);

void ChangeTenOf300Elements(benchmark::State& state) {
    FullScreen screen;
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        // Changes five images and five labels, which are different ones in each frame.
        for (int i = 0; i < 5; ++i) {
            // There are 180 images and 120 labels. The five picks never coincide within a frame,
            // because the largest offsets, 116 and 92, are below these sizes. Frame 1 changes
            // images 1, 30, 59, 88 and 117.
            screen.images[(frame + i * 29) % screen.images.size()]->SetColor(Color(frame % 2, 1, 1));
            screen.texts[(frame + i * 23) % screen.texts.size()]->SetText("Changed " +
                                                                          std::to_string(frame * 7 % 1000));
        }
        RunFrameWithoutDrawing();
    }
}
BENCHMARK(ChangeTenOf300Elements);

void ToggleRows(benchmark::State& state) {
    FullScreen screen;
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        for (int i = 0; i < 10; ++i) {
            // The group of ten moves on by one row per frame, so nine of its rows are toggled
            // again in the next frame. It wraps around at the end: frame 55 toggles rows 55 to 59
            // and 0 to 4.
            const int rowIndex = (frame + i) % 60;
            Ptr<SceneObject> row = screen.images[rowIndex * 3]->Object();  // each row has three images
            row->SetActive(!row->ActiveSelf());
        }
        RunFrameWithoutDrawing();
    }
}
BENCHMARK(ToggleRows);

}  // namespace
