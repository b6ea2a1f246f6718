#pragma once
#include <array>

#include "engine/ui/Image.h"

namespace game {

// Buttons that toggle individual parts of the match rendering, to compare their visual effect and their
// performance cost. A button is white if its part is active, and grey otherwise.
class StadiumDebugController : public engine::Component {
public:
    enum Part { Nothing, FullResolution, Bloom, Vignette, LightEffects, Sun, Stadium };

    // Toggles a part of the rendering and updates the buttons. `type` is a Part.
    void DebugChange(int type);
    void OnClickShow() { Object()->SetActive(!Object()->ActiveSelf()); }

    void OnEnabled() override;

private:
    // The buttons, in the order of the parts that they toggle.
    engine::Ptr<engine::Image> RenderTextureButtonImage, BloomButtonImage, ToneButtonImage,
        LightEffectButtonImage, LighObjectButtonImage, StadiumButtonImage;

    BOOST_DESCRIBE_CLASS(StadiumDebugController, (engine::Component), (DebugChange, OnClickShow), (),
                         (RenderTextureButtonImage, BloomButtonImage, ToneButtonImage, LightEffectButtonImage,
                          LighObjectButtonImage, StadiumButtonImage))
};

}  // namespace game
