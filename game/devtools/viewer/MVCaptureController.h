#pragma once
#include <string>

#include "engine/draw/Camera.h"
#include "engine/ui/RawImage.h"

namespace game {

// Renders icons of footballers' heads with a transparent background. Renders the camera's view twice, on a
// white and on a green background, and calculates the opacity of each pixel from the difference. A mask
// defines the outline of the icon.
class MVCaptureController : public engine::Component {
public:
    static constexpr int OutputWidth = 200, OutputHeight = 168;

    // Renders an icon and saves it as a PNG file. Creates the folder if necessary. Returns false if the file
    // can't be written.
    bool Capture(engine::Camera& camera, const std::string& fileName);
    void ShowOutputImage();  // shows or hides the most recently rendered icon

    // Creates an icon with a transparent background from two images of the same footballer, one in front of
    // white and one in front of green. Where they have the same red value, the footballer is opaque.
    // The alpha channel of `mask` defines the outline of the icon.
    static engine::Bitmap RemoveBackground(const engine::Bitmap& onWhite, const engine::Bitmap& onGreen,
                                           const engine::Bitmap& mask);

private:
    std::string MaskTexture;                      // path of the mask image; only its alpha channel is used
    engine::Ptr<engine::RawImage> OutputTexture;  // displays the most recently rendered icon
    engine::Ptr<engine::SceneObject> FrameUI;     // contains OutputTexture

    BOOST_DESCRIBE_CLASS(MVCaptureController, (engine::Component), (ShowOutputImage), (),
                         (MaskTexture, OutputTexture, FrameUI))
};

}  // namespace game
