#pragma once
#include "engine/draw/SunLight.h"
#include "engine/draw/Vignette.h"
#include "game/match/playback/RenderTextureResolutionController.h"

namespace game {

// Applies the player's settings for resolution and shadows when the match screen is created.
class MatchQualitySetting : public engine::Component {
public:
    // Values of the stored resolution setting. Each value is the divisor for the screen resolution.
    static constexpr int ResolutionLow = 2, ResolutionHigh = 1;

    engine::Ptr<engine::Vignette> TonemappingObject;
    engine::Ptr<RenderTextureResolutionController> ResolutionController;
    engine::Ptr<engine::SunLight> Sun;
    bool ImageEffectEnabled = true;  // enables the vignette

    void OnCreated() override;

private:
    BOOST_DESCRIBE_CLASS(MatchQualitySetting, (engine::Component),
                         (TonemappingObject, ResolutionController, Sun, ImageEffectEnabled), (), ())
};

}  // namespace game
