// Duration of a frame while the longest web page of the game scrolls, without drawing. Limit: 2 ms.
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

void ScrollRulesOfTheSeason(benchmark::State& state) {
    sample::AssetHost host;
    host.Start();
    auto canvas = SceneObject::New("Canvas")->AddComponent<Canvas>()->Object();
    auto area = Instantiate<game::OXUWebView>("UI/Other/Prefabs/WebArea", canvas);
    bool isThere = false;
    area->CallOnLoad.Add([&isThere](const std::string&) { isThere = true; });
    area->Initialize(host.Address() + "/Webview/text_ger/championship.html");
    Transform& page = area->Object()->GetInChildren<ScrollView>()->Content->transform;
    float step = 30;
    auto frame = [&](float scrolled) {
        const glm::vec2 position = page.AnchoredPosition();
        if (position.y < 0 || position.y > page.Size().y - 750) step = position.y < 0 ? 30.0f : -30.0f;
        page.SetAnchoredPosition(position + glm::vec2(0, scrolled * step));
        StepFrame(1.0 / 30);
        for (Canvas* shown : Canvas::BackToFront())
            benchmark::DoNotOptimize(shown->UpdateDrawList().Quads().version);
    };
    for (int i = 0; i < 300 || !isThere; ++i) {  // until its images are loaded as well
        WaitForWebRequests(20);
        frame(0);
    }
    for (auto _ : state) frame(1);
    state.counters["height"] = page.Size().y;
    World::Clear();
}
BENCHMARK(ScrollRulesOfTheSeason)->Unit(benchmark::kMillisecond);

}  // namespace
