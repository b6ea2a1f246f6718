#pragma once
#include <string>

#include "engine/draw/Camera.h"
#include "engine/ui/RawImage.h"

namespace game {

// Takes pictures without a ground, for the icons of heads: what a camera sees is drawn twice, over white and
// over green, and from the two follows how opaque each place is. A mask cuts them into shape.
class MVCaptureController : public engine::Component {
public:
    static constexpr int OutputWidth = 200, OutputHeight = 168;

    // False when the file can't be written; its folder is made.
    bool Capture(engine::Camera& camera, const std::string& fileName);
    void ShowOutputImage();  // the last one, or hides it again

    // Both grounds share their green part; in the red one they are as far apart as they can be.
    static engine::Picture WithoutGround(const engine::Picture& white, const engine::Picture& green,
                                         const engine::Picture& mask);

private:
    std::string MaskTexture;  // by its path; its opacity counts
    engine::Ptr<engine::RawImage> OutputTexture;
    engine::Ptr<engine::SceneObject> FrameUI;

    BOOST_DESCRIBE_CLASS(MVCaptureController, (engine::Component), (ShowOutputImage), (),
                         (MaskTexture, OutputTexture, FrameUI))
};

}  // namespace game
