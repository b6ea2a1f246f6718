#include "game/footballers/detail/ConditionGraph.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "engine/core/Register.h"

namespace game {

void ConditionGraph::SetVitalGraph(const std::vector<int>& iconIDs) {
    for (std::size_t day = 0; day < VitalIconImages.size() && day < iconIDs.size(); ++day) {
        const std::size_t icon = static_cast<std::size_t>(std::clamp(iconIDs[day], 1, 5) - 1);
        VitalIconImages[day]->SetSprite(VitalIconSprites[icon]);
        engine::Transform& iconTransform = VitalIconImages[day]->transform();
        iconTransform.SetAnchoredPosition({iconTransform.AnchoredPosition().x, vitalPosY[icon]});
        if (day > 0) continue;
        VitalEffectImage->SetColor(VitalEffectColors[icon]);
        VitalEffectImage->transform().SetAnchoredPosition(iconTransform.AnchoredPosition());
    }
    for (std::size_t day = 0; day < VitalLineImages.size(); ++day) {
        const glm::vec2 from = VitalIconImages[day]->transform().AnchoredPosition(),
                        to = VitalIconImages[day + 1]->transform().AnchoredPosition(), offset = to - from;
        engine::Transform& line = VitalLineImages[day]->transform();
        line.SetAnchoredPosition((from + to) / 2.0f);
        line.SetSizeDelta({glm::length(offset), line.SizeDelta().y});
        line.SetLocalEulerAngles({0, 0, glm::degrees(glm::atan(offset.y, offset.x))});
    }
}

REGISTER_COMPONENT(ConditionGraph)

}  // namespace game
