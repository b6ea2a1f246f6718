#pragma once
#include <string>

#include "engine/draw/Camera.h"
#include "engine/ui/RawImage.h"

namespace game {

// Renders head icons with a transparent background. The camera's view is rendered twice, on a white and on a
// green background, and the difference between the images determines the opacity of each pixel. The outline
// is defined by a mask.
class MVCaptureController : public engine::Component {
public:
    static constexpr int OutputWidth = 200, OutputHeight = 168;

    // Renders an icon and saves it. Creates the folder if necessary. Returns false if the file can't be
    // written.
    bool Capture(engine::Camera& camera, const std::string& fileName);
    void ShowOutputImage();  // toggles the display of the last icon

    // Calculates the opacity from the red component, in which the two backgrounds differ most. Their green
    // components are equal.
    static engine::Bitmap WithoutGround(const engine::Bitmap& white, const engine::Bitmap& green,
                                        const engine::Bitmap& mask);

private:
    std::string MaskTexture;  // image path; only the alpha channel is used
    engine::Ptr<engine::RawImage> OutputTexture;
    engine::Ptr<engine::SceneObject> FrameUI;

    BOOST_DESCRIBE_CLASS(MVCaptureController, (engine::Component), (ShowOutputImage), (),
                         (MaskTexture, OutputTexture, FrameUI))
};

}  // namespace game
