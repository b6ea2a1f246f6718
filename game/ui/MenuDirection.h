#pragma once
#include <functional>

#include "engine/core/Action.h"
#include "engine/core/Routine.h"
#include "engine/ui/CanvasGroup.h"

namespace game {

// How screens bring their parts in and out.
struct MenuDirection {
    // The whole screen appears (or goes) in a quarter of a second, once checkStart lets it.
    static engine::Routine EnterScreenByFade(std::function<bool()> checkStart, engine::Action<> finished,
                                             engine::Ptr<engine::CanvasGroup> canvasGroup, bool enter);
};

}  // namespace game
