// Measures the time per frame, excluding drawing, while the game's longest web page is scrolled. Limit: 2 ms.
#include <benchmark/benchmark.h>

#include "engine/core/Loop.h"
#include "engine/core/Prefab.h"
#include "engine/core/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasDrawList.h"
#include "engine/ui/ScrollView.h"
#include "engine/web/WebRequest.h"
#include "game/settings/pages/OXUWebView.h"
#include "sample/assets/AssetHost.h"

using namespace engine;

namespace {

void ScrollSeasonRules(benchmark::State& state) {
    sample::AssetHost host;
    host.Start();
    auto canvas = SceneObject::New("Canvas")->AddComponent<Canvas>()->Object();
    auto area = Instantiate<game::OXUWebView>("UI/Other/Prefabs/WebArea", canvas);
    bool isLoaded = false;
    area->CallOnLoad.Add([&isLoaded](const std::string&) { isLoaded = true; });
    area->Initialize(host.Address() + "/Webview/text_ger/championship.html");
    Transform& page = area->Object()->GetInChildren<ScrollView>()->Content->transform;
    float step = 30;
    auto frame = [&](float stepCount) {
        const glm::vec2 position = page.AnchoredPosition();
        if (position.y < 0 || position.y > page.Size().y - 750) step = position.y < 0 ? 30.0f : -30.0f;
        page.SetAnchoredPosition(position + glm::vec2(0, stepCount * step));
        StepFrame(1.0 / 30);
        for (Canvas* activeCanvas : Canvas::BackToFront())
            benchmark::DoNotOptimize(activeCanvas->UpdateDrawList().Quads().version);
    };
    // Waits until the page is loaded, but for at least 300 frames, so that its images can load too.
    for (int i = 0; i < 300 || !isLoaded; ++i) {
        WaitForWebRequests(20);
        frame(0);
    }
    for (auto _ : state) frame(1);
    state.counters["height"] = page.Size().y;
    World::Clear();
}
BENCHMARK(ScrollSeasonRules)->Unit(benchmark::kMillisecond);

}  // namespace
