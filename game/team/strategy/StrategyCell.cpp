/*
 * Paints one cell of a plan table in one of two modes, a position code or a row of tactics arrows.
 * Both modes share the plate, arrows and label, so each sets the visibility of all three and a
 * cell can switch modes.
 */
#include "game/team/strategy/StrategyCell.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/ui/design/FootballerPositionTypeExtensions.h"
#include "game/ui/design/TextSetter.h"

namespace game {
namespace {

// Expects 0xRRGGBB without higher bits, as red isn't masked. For 0x1BC0F0 the channels are 27, 192
// and 240, each divided by 255.
engine::Color RgbColor(int rgb) {
    return {static_cast<float>(rgb >> 16) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
            static_cast<float>(rgb & 255) / 255};
}

}  // namespace

engine::Color StrategyCell::TacticsColor(int tactics) {
    constexpr int colors[] = {0x1BC0F0, 0x7EDCF8, 0xF9BC30, 0xF27550, 0xEC1051};
    // There is no range check, so callers must pass 1 to 5.
    return RgbColor(colors[tactics - 1]);
}

void StrategyCell::UpdatePositionData(int position) {
    Plate->SetActive(true);
    Arrows->SetActive(false);
    Label->Object()->SetActive(true);
    // Other values leave the label's previous text and colour in place.
    if (position < 0 || position >= PositionCount) return;
    const auto type = static_cast<FootballerPositionType>(position);
    const bool isAll = type == FootballerPositionType::None;
    Label->SetText(isAll ? "ALL" : FootballerPositionTypeExtensions::GetCode(type));
    TextSetter::SetColor(Label, FootballerPositionTypeExtensions::GetColorType(type));
}

// Displays the tactics for a phase of the match.
void StrategyCell::UpdateTacticsData(int tactics) {
    const bool isChange = tactics >= 1 && tactics <= TacticsCount;
    Plate->SetActive(isChange);
    Arrows->SetActive(isChange);
    Label->Object()->SetActive(!isChange);
    Label->SetText(TextOf("STRATEGY_NO_CHANGE"));
    TextSetter::SetColor(Label, ColorType::Common_Modest);
    if (!isChange) return;

    const engine::Color normalColor = RgbColor(0x481D62);
    for (int arrow = 1; arrow <= TacticsCount; ++arrow) {
        const auto& image = TacticsImages[static_cast<std::size_t>(arrow) - 1];
        // With tactics 3, only the third arrow gets its own colour, 0xF9BC30.
        image->SetColor(arrow == tactics ? TacticsColor(arrow) : normalColor);
    }
}

REGISTER_COMPONENT(StrategyCell)

}  // namespace game
