#pragma once
#include "engine/draw/Vignette.h"
#include "game/match/playback/RenderTextureResolutionController.h"

namespace game {

// Draws the match as finely as the player has chosen, from its beginning on.
class MatchQualitySetting : public engine::Component {
public:
    static constexpr int ResolutionLow = 2, ResolutionHigh = 1;

    engine::Ptr<engine::Vignette> TonemappingObject;
    engine::Ptr<RenderTextureResolutionController> ResolutionController;
    bool ImageEffectEnabled = true;  // halos and vignette

    void OnCreated() override;

private:
    BOOST_DESCRIBE_CLASS(MatchQualitySetting, (engine::Component),
                         (TonemappingObject, ResolutionController, ImageEffectEnabled), (), ())
};

}  // namespace game
