// Measures the time per frame, excluding drawing, while the game's longest web page is scrolled. Limit: 2 ms.
#include <benchmark/benchmark.h>

#include "bench/FrameWithoutDrawing.h"
#include "engine/core/Prefab.h"
#include "engine/core/World.h"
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

    // Waits until the page is loaded, but for at least 300 frames, so that its images can load too.
    for (int i = 0; i < 300 || !isLoaded; ++i) {
        WaitForWebRequests(20);
        RunFrameWithoutDrawing();
    }

    Transform& page = area->Object()->GetInChildren<ScrollView>()->Content->transform;
    float scrollDistance = 30;  // per frame; the direction changes at both ends of the page
    for (auto _ : state) {
        const glm::vec2 position = page.AnchoredPosition();
        if (position.y < 0) scrollDistance = 30;
        if (position.y > page.Size().y - 750) scrollDistance = -30;
        page.SetAnchoredPosition(position + glm::vec2(0, scrollDistance));
        RunFrameWithoutDrawing();
    }
    state.counters["height"] = page.Size().y;
    World::Clear();
}
BENCHMARK(ScrollSeasonRules)->Unit(benchmark::kMillisecond);

}  // namespace
