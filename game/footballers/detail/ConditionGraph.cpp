/*
 * Draws the graph by setting each day's icon to the height for its condition and then stretching
 * line images between neighbouring icons. The icons must be moved first, because the lines are
 * computed from their positions. The x positions are kept as they are.
 */
#include "game/footballers/detail/ConditionGraph.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "engine/core/Register.h"

namespace game {
namespace {

// Moves, stretches and rotates the image of a horizontal line so that it connects two points.
void ConnectPoints(engine::Transform& line, glm::vec2 from, glm::vec2 to) {
    // From (0, 0) to (30, 40), the line is centred at (15, 20), is 50 long and is rotated by about
    // 53 degrees. Its thickness is kept.
    const glm::vec2 offset = to - from;
    line.SetAnchoredPosition((from + to) / 2.0f);
    line.SetSizeDelta({glm::length(offset), line.SizeDelta().y});
    line.SetLocalEulerAngles({0, 0, glm::degrees(glm::atan(offset.y, offset.x))});
}

}  // namespace

void ConditionGraph::SetVitalGraph(const std::vector<int>& iconIDs) {
    // Surplus conditions are ignored, and icons without a condition keep their state.
    for (std::size_t day = 0; day < VitalIconImages.size() && day < iconIDs.size(); ++day) {
        // Condition 4 gives index 3 and so y = 90. Values out of range are moved to the nearest
        // end, such as 0 to 1.
        const int condition = std::clamp(iconIDs[day], 1, 5);
        ShowDay(day, static_cast<std::size_t>(condition - 1));
    }
    for (std::size_t day = 0; day < VitalLineImages.size(); ++day)
        ConnectPoints(VitalLineImages[day]->transform(), VitalIconImages[day]->transform().AnchoredPosition(),
                      VitalIconImages[day + 1]->transform().AnchoredPosition());
}

void ConditionGraph::ShowDay(std::size_t day, std::size_t iconIndex) {
    VitalIconImages[day]->SetSprite(VitalIconSprites[iconIndex]);
    engine::Transform& iconTransform = VitalIconImages[day]->transform();
    iconTransform.SetAnchoredPosition({iconTransform.AnchoredPosition().x, vitalPosY[iconIndex]});

    const bool isToday = day == 0;
    if (!isToday) return;
    VitalEffectImage->SetColor(VitalEffectColors[iconIndex]);
    VitalEffectImage->transform().SetAnchoredPosition(iconTransform.AnchoredPosition());
}

REGISTER_COMPONENT(ConditionGraph)

}  // namespace game
