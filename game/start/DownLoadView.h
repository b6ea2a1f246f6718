#pragma once
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

// The progress bar of the download screen, with a percentage and an animated caption.
class DownLoadView : public engine::Component {
public:
    static constexpr const char* DownloadFormat = "{0}%";
    static constexpr float TextAnimationDealy = 0.2f;  // seconds per frame of the caption's animation

    void UpdateGauge(float state);  // `state` is the progress from 0 to 1; the progress bar is hidden at 1

    void OnFrame() override;

    float NowState = 0;  // the displayed progress

private:
    engine::Ptr<engine::Text> DownloadState;
    engine::Ptr<engine::Image> GaugeImage;
    std::vector<engine::SpriteRef> DownloadTextSprites;
    engine::Ptr<engine::Image> DownloadTextImage;
    float TimeCount = 0;
    std::size_t DownloadTextSpriteIndex = 0;

    BOOST_DESCRIBE_CLASS(DownLoadView, (engine::Component), (), (),
                         (DownloadState, GaugeImage, DownloadTextSprites, DownloadTextImage))
};

}  // namespace game
