#pragma once
#include <string>

#include "engine/ui/Text.h"

namespace game {

// The name on a card. A long one keeps its height and becomes narrower, so that small cards stay readable;
// only the longest ones are smaller, too.
struct CardName {
    static constexpr float Narrowest = 0.7f;

    static void Show(const engine::Ptr<engine::Text>& text, const std::string& name);
};

}  // namespace game
