/*
 * Fades a canvas group in or out by changing its alpha once per frame, then calls the callback.
 */
#include "game/ui/MenuDirection.h"

#include <algorithm>

#include "engine/core/Time.h"

namespace game {
namespace {

constexpr float fadeSeconds = 0.25f;

}  // namespace

engine::Routine MenuDirection::EnterScreenByFade(std::function<bool()> checkStart, engine::Action<> finished,
                                                 engine::Ptr<engine::CanvasGroup> canvasGroup, bool enter) {
    // Set before the waits, so an entering screen stays invisible until its fade starts.
    canvasGroup->SetAlpha(enter ? 0 : 1);
    co_await engine::Frames(3);  // the screen settles unseen
    while (checkStart && !checkStart()) co_await engine::NextFrame();
    for (float time = 0; time < fadeSeconds;) {
        co_await engine::NextFrame();
        // The cap makes the last share exactly 1, so even after a long frame the alpha ends at
        // exactly 1 or 0.
        time = std::min(time + engine::Time::Delta(), fadeSeconds);
        float share = time / fadeSeconds;
        canvasGroup->SetAlpha(enter ? share : 1 - share);
    }
    finished();
}

}  // namespace game
