#pragma once
#include <optional>

#include "engine/core/Action.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"

namespace game {

// A gauge that can animate an increase. By default, filling the whole gauge takes one second.
class CommonGaugeView : public engine::Component {
public:
    // Displays currentValue. If addValue is given, the gauge then rises to currentValue + addValue in an
    // animation, after which onEndAnimation is called.
    void Initialze(int currentValue, int maxValue, bool isMaxium,
                   std::optional<float> addValue = std::nullopt, engine::Action<> onEndAnimation = nullptr,
                   std::optional<float> animationTime = std::nullopt);
    // Like Initialze, but also sets the value at the lower end of the gauge.
    void Initialize(int minValue, int currentValue, int maxValue, bool isMaxium,
                    std::optional<float> addValue = std::nullopt, engine::Action<> onEndAnimation = nullptr);

    bool IsEndAnim() const { return IsEndAnimation; }
    const engine::Ptr<engine::Slider>& GaugeSlider() const { return Gauge; }
    float GetAnimationTime() const { return AnimationTime; }

private:
    void AnimationComplate();

    float AnimationTime = 1;  // time to fill the whole gauge, in seconds
    engine::Ptr<engine::Slider> Gauge;
    engine::Ptr<engine::Image> GaugeMaxImage;
    engine::SpriteRef GaugeMaxSprite, defaultSprite;  // images for a full gauge and for all other values
    engine::Action<> OnComplateAnimation;
    bool IsEndAnimation = false;

    BOOST_DESCRIBE_CLASS(CommonGaugeView, (engine::Component), (), (),
                         (AnimationTime, Gauge, GaugeMaxImage, GaugeMaxSprite, OnComplateAnimation))
};

}  // namespace game
