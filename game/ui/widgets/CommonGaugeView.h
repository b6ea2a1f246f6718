#pragma once
#include <optional>

#include "engine/core/Action.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"

namespace game {

// A gauge that fills up: a whole one in a second by default, a part in less.
class CommonGaugeView : public engine::Component {
public:
    // Without an addition it just shows the value, and doesn't call back.
    void Initialze(int currentValue, int maxValue, bool isMaxium,
                   std::optional<float> addValue = std::nullopt, engine::Action<> onEndAnimation = nullptr,
                   std::optional<float> animationTime = std::nullopt);
    void Initialize(int minValue, int currentValue, int maxValue, bool isMaxium,
                    std::optional<float> addValue = std::nullopt, engine::Action<> onEndAnimation = nullptr);

    bool IsEndAnim() const { return IsEndAnimation; }
    const engine::Ptr<engine::Slider>& GaugeSlider() const { return Gauge; }
    float GetAnimationTime() const { return AnimationTime; }

private:
    void AnimationComplate();

    float AnimationTime = 1;
    engine::Ptr<engine::Slider> Gauge;
    engine::Ptr<engine::Image> GaugeMaxImage;
    engine::SpriteRef GaugeMaxSprite, usualSprite;  // of a full gauge, and of any other
    engine::Action<> OnComplateAnimation;
    bool IsEndAnimation = false;

    BOOST_DESCRIBE_CLASS(CommonGaugeView, (engine::Component), (), (),
                         (AnimationTime, Gauge, GaugeMaxImage, GaugeMaxSprite, OnComplateAnimation))
};

}  // namespace game
