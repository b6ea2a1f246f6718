#pragma once
#include <array>

#include "engine/ui/Image.h"

namespace game {

// Buttons that toggle individual parts of the match rendering, to compare their visual effect and their
// performance cost. A button is white if its part is active, and grey otherwise.
class StadiumDebugController : public engine::Component {
public:
    void DebugChange(int type);  // 1 to 6: toggles a part of the rendering, 0: only updates the buttons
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
