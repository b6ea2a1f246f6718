#pragma once
#include <string>

#include "engine/ui/Text.h"

namespace game {

// Fits a name onto a card or another small panel. Long names are compressed horizontally but keep their
// height, so they remain readable. Only the longest names are also scaled down.
struct CardName {
    static constexpr float MinScaleX = 0.7f;  // minimum horizontal scale of a compressed name

    static void Show(const engine::Ptr<engine::Text>& text, const std::string& name);
};

}  // namespace game
