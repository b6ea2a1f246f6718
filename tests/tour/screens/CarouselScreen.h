#pragma once
#include "game/ui/banner/BannerCommonAnimation.h"

// Fills a carousel with `BannerNum` banners. Buttons move it by one or two of them.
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
