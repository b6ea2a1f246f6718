#pragma once
#include <array>

#include "engine/ui/Image.h"

namespace game {

// Toggles individual parts of the match rendering, to compare their visual effect and performance cost.
// Buttons of active parts are white.
class StadiumDebugController : public engine::Component {
public:
    void DebugChange(int type);  // number of the button, starting at 1; 0 only updates the buttons
    void OnClickShow() { Object()->SetActive(!Object()->ActiveSelf()); }

    void OnEnabled() override;

private:
    engine::Ptr<engine::Image> RenderTextureButtonImage, BloomButtonImage, ToneButtonImage,
        LightEffectButtonImage, LighObjectButtonImage, StadiumButtonImage;

    BOOST_DESCRIBE_CLASS(StadiumDebugController, (engine::Component), (DebugChange, OnClickShow), (),
                         (RenderTextureButtonImage, BloomButtonImage, ToneButtonImage, LightEffectButtonImage,
                          LighObjectButtonImage, StadiumButtonImage))
};

}  // namespace game
