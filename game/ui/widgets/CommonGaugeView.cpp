/*
 * Shows a value on a slider and can let it rise by a given amount. Both initializers end up in
 * Initialze, which sets the slider, stops any earlier tween and starts a new one if there is an
 * increase. AnimationComplate then runs the stored callback.
 */
#include "game/ui/widgets/CommonGaugeView.h"

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"

namespace game {

// Displays a value. If `addValue` is given, then animates the increase by this value.
void CommonGaugeView::Initialze(int currentValue, int maxValue, bool isMaxium, std::optional<float> addValue,
                                engine::Action<> onEndAnimation, std::optional<float> animationTime) {
    IsEndAnimation = false;
    Gauge->SetRange(Gauge->MinValue, static_cast<float>(maxValue));
    Gauge->Set(static_cast<float>(currentValue));
    OnComplateAnimation = std::move(onEndAnimation);

    if (GaugeMaxImage) {
        // Remember the prefab's sprite only once, before it is first replaced. A later call might
        // find GaugeMaxSprite here.
        if (!defaultSprite) defaultSprite = GaugeMaxImage->GetSprite();
        GaugeMaxImage->SetSprite(isMaxium ? GaugeMaxSprite : defaultSprite);
    }

    // Comes before the return, so that a call without an increase also stops a running animation.
    engine::Tween::StopAll(Object());
    if (!addValue) return;
    const float start = static_cast<float>(currentValue);
    // The duration is proportional to the increase: 25 of 100 with an AnimationTime of 1 takes
    // 0.25 seconds. A maxValue of 0 gives 0 instead of a division by zero.
    const float addedFraction = maxValue > 0 ? *addValue / static_cast<float>(maxValue) : 0;
    const engine::Tween::Timing timing{.seconds = animationTime.value_or(AnimationTime) * addedFraction,
                                       .onEnd = {this, &CommonGaugeView::AnimationComplate}};
    engine::Tween::Value(Object(), start, start + *addValue, timing,
                         {this, [this](float value) { Gauge->Set(value); }});
}

void CommonGaugeView::Initialize(int minValue, int currentValue, int maxValue, bool isMaxium,
                                 std::optional<float> addValue, engine::Action<> onEndAnimation) {
    // Must come first, because Initialze keeps the slider's current MinValue.
    Gauge->SetRange(static_cast<float>(minValue), static_cast<float>(maxValue));
    Initialze(currentValue, maxValue, isMaxium, addValue, std::move(onEndAnimation));
}

void CommonGaugeView::AnimationComplate() {
    OnComplateAnimation();
    IsEndAnimation = true;
}

REGISTER_COMPONENT(CommonGaugeView)

}  // namespace game
