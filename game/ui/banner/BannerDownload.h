#pragma once
#include "engine/ui/RawImage.h"

namespace game {

// Downloads an image and displays it. Displays a loading icon until the download is complete.
class BannerDownload : public engine::Component {
public:
    engine::Routine DownLoadBanner(std::string url);

    void OnCreated() override;

private:
    engine::Ptr<engine::SceneObject> LoadingPrefab;
    std::string URL;
    engine::Ptr<engine::RawImage> BannerImage;
    engine::Color HideColor{1, 1, 1, 0}, ShowColor;

    BOOST_DESCRIBE_CLASS(BannerDownload, (engine::Component), (), (),
                         (LoadingPrefab, URL, BannerImage, HideColor, ShowColor))
};

}  // namespace game
