#pragma once
#include "game/ui/banner/BannerCommonAnimation.h"

// A test component that fills a carousel with `BannerNum` banners. Buttons move the carousel by one or two
// banners.
class CarouselScreen : public engine::Component {
public:
    void OnLeft(int steps);
    void OnRight(int steps);

    void OnFirstFrame() override;

private:
    engine::Routine Begin();

    engine::Ptr<game::BannerCommonAnimation> Carousel;
    engine::Ptr<engine::SceneObject> Pages;
    int BannerNum = 5;

    BOOST_DESCRIBE_CLASS(CarouselScreen, (engine::Component), (OnLeft, OnRight), (),
                         (Carousel, Pages, BannerNum))
};
