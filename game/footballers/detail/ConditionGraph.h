#pragma once
#include "engine/ui/Image.h"

namespace game {

// A line graph that forecasts a footballer's condition, starting with today.
class ConditionGraph : public engine::Component {
public:
    void SetVitalGraph(const std::vector<int>& iconIDs);  // one condition per day, from 1 (low) to 5 (high)

private:
    void ShowDay(std::size_t day, std::size_t iconIndex);

    // The y positions of the graph's points for conditions 1 to 5.
    static constexpr float vitalPosY[] = {22, 45, 65, 90, 112};

    std::vector<engine::Ptr<engine::Image>> VitalIconImages;  // condition icons, one per day
    std::vector<engine::Ptr<engine::Image>> VitalLineImages;  // lines between the condition icons
    std::vector<engine::SpriteRef> VitalIconSprites;
    engine::Ptr<engine::Image> VitalEffectImage;  // a glow behind today's icon
    std::vector<engine::Color> VitalEffectColors;

    BOOST_DESCRIBE_CLASS(ConditionGraph, (engine::Component), (), (),
                         (VitalIconImages, VitalLineImages, VitalIconSprites, VitalEffectImage,
                          VitalEffectColors))
};

}  // namespace game
