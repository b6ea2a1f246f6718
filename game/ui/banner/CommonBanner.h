#pragma once
#include "engine/core/Action.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Text.h"

namespace game {

// A banner that can be tapped. Displays a loading icon until its texture is set.
class CommonBanner : public engine::Component {
public:
    void Initialize(int id, const engine::TextureRef& bannerImage, engine::Action<> OnClickAction);
    void SetRawImage(const engine::TextureRef& tex);
    void OnClickBanner() { ClickAction(); }

private:
    int Id = 0;
    engine::Action<> ClickAction;
    engine::Ptr<engine::Text> text;
    engine::Ptr<engine::RawImage> BannerRawImage;
    engine::Ptr<engine::SceneObject> LoadingIcon;

    BOOST_DESCRIBE_CLASS(CommonBanner, (engine::Component), (OnClickBanner), (),
                         (text, BannerRawImage, LoadingIcon, ClickAction))
};

}  // namespace game
