#pragma once
#include "engine/draw/Halo.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

namespace game {

// A slider for the intensity of the stadium lights' bloom effect.
class MatchBloomDebugSetting : public engine::Component {
public:
    void OnDebugBloomChanged(float value);

    void OnEnabled() override;

private:
    engine::Ptr<engine::Text> IntensityText;
    engine::Ptr<engine::Slider> SliderObject;

    BOOST_DESCRIBE_CLASS(MatchBloomDebugSetting, (engine::Component), (OnDebugBloomChanged), (),
                         (IntensityText, SliderObject))
};

}  // namespace game
