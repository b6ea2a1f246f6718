// Scrolling the longest page of the game: a frame without the drawing. The limit is 2 ms.
#include <benchmark/benchmark.h>

#include "engine/core/Loop.h"
#include "engine/core/Prefab.h"
#include "engine/core/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasContent.h"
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
    float way = 30;
    auto frame = [&](float scrolled) {
        const glm::vec2 place = page.AnchoredPosition();
        if (place.y < 0 || place.y > page.Size().y - 750) way = place.y < 0 ? 30.0f : -30.0f;
        page.SetAnchoredPosition(place + glm::vec2(0, scrolled * way));
        StepFrame(1.0 / 30);
        for (Canvas* shown : Canvas::BackmostFirst())
            benchmark::DoNotOptimize(shown->UpdateContent().Quads().version);
    };
    for (int i = 0; i < 300 || !isThere; ++i) {  // its pictures come, too
        WaitForWebRequests(20);
        frame(0);
    }
    for (auto _ : state) frame(1);
    state.counters["height"] = page.Size().y;
    World::Clear();
}
BENCHMARK(ScrollRulesOfTheSeason)->Unit(benchmark::kMillisecond);

}  // namespace
