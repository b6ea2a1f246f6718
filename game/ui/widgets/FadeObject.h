#pragma once
#include <vector>

#include "engine/ui/Image.h"

namespace game {

// Whenever this component is enabled, fades its images in and out once and then hides them. By default, it
// uses the image on its own object.
class FadeObject : public engine::Component {
public:
    void SetValue(float alpha);                   // sets the opacity of all images
    void SetResetFlg() { IsActiveImage = true; }  // makes the images fully transparent at the end

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { SetValue(0); }
    void OnFrame() override;

private:
    std::vector<engine::Ptr<engine::Image>> FadeImages;
    float FadeInTime = 1;
    float FadeOutTime = 1;

    bool IsActiveImage = false;  // set by SetResetFlg
    float elapsed = 0;

    BOOST_DESCRIBE_CLASS(FadeObject, (engine::Component), (), (), (FadeImages, FadeInTime, FadeOutTime))
};

}  // namespace game
