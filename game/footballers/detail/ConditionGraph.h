#pragma once
#include "engine/ui/Image.h"

namespace game {

// Line graph of a footballer's condition over the next days, starting today.
class ConditionGraph : public engine::Component {
public:
    void SetVitalGraph(const std::vector<int>& iconIDs);  // 1 (low) to 5 (high)

private:
    static constexpr float vitalPosY[] = {22, 45, 65, 90, 112};  // above the bottom edge, for each icon

    std::vector<engine::Ptr<engine::Image>> VitalIconImages, VitalLineImages;  // one line fewer than icons
    std::vector<engine::SpriteRef> VitalIconSprites;
    engine::Ptr<engine::Image> VitalEffectImage;  // behind the icon for today
    std::vector<engine::Color> VitalEffectColors;

    BOOST_DESCRIBE_CLASS(ConditionGraph, (engine::Component), (), (),
                         (VitalIconImages, VitalLineImages, VitalIconSprites, VitalEffectImage,
                          VitalEffectColors))
};

}  // namespace game
