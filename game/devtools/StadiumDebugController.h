#pragma once
#include <array>

#include "engine/ui/Image.h"

namespace game {

// Switches off and on what makes up the picture of a match, to see what each part does for it and costs. A
// button is white while its part is on.
class StadiumDebugController : public engine::Component {
public:
    void DebugChange(int type);  // the number of a button, from 1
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
