#pragma once
#include <vector>

#include "engine/ui/Image.h"

namespace game {

// Shows its images once, whenever it is switched on: they fade in, fade out again, and are hidden. By default
// the image on its own object.
class FadeObject : public engine::Component {
public:
    void SetValue(float alpha);  // of all images; their colours stay
    void SetResetFlg() { IsActiveImage = true; }

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { SetValue(0); }
    void OnFrame() override;

private:
    std::vector<engine::Ptr<engine::Image>> FadeImages;
    float FadeInTime = 1;
    float FadeOutTime = 1;

    bool IsActiveImage = false;
    float elapsed = 0;

    BOOST_DESCRIBE_CLASS(FadeObject, (engine::Component), (), (), (FadeImages, FadeInTime, FadeOutTime))
};

}  // namespace game
