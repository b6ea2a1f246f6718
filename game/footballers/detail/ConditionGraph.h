#pragma once
#include "engine/ui/Image.h"

namespace game {

// A footballer's condition from today on, as a line from day to day.
class ConditionGraph : public engine::Component {
public:
    void SetVitalGraph(const std::vector<int>& iconIDs);  // 1, falling, to 5

private:
    static constexpr float vitalPosY[] = {22, 45, 65, 90, 112};  // by icon, from the lower edge

    std::vector<engine::Ptr<engine::Image>> VitalIconImages, VitalLineImages;  // one line fewer
    std::vector<engine::SpriteRef> VitalIconSprites;
    engine::Ptr<engine::Image> VitalEffectImage;  // behind today's
    std::vector<engine::Color> VitalEffectColors;

    BOOST_DESCRIBE_CLASS(ConditionGraph, (engine::Component), (), (),
                         (VitalIconImages, VitalLineImages, VitalIconSprites, VitalEffectImage,
                          VitalEffectColors))
};

}  // namespace game
