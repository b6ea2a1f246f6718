#pragma once
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

// The gauge of the download, with its share in percent and a moving caption.
class DownLoadView : public engine::Component {
public:
    static constexpr const char* DownloadFormat = "{0}%";
    static constexpr float TextAnimationDealy = 0.2f;  // seconds a frame of the caption

    void UpdateGauge(float state);  // 0 to 1; at 1 the view goes

    void OnFrame() override;

    float NowState = 0;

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
