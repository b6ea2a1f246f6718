#pragma once
#include <vector>

#include "engine/draw/Camera.h"

namespace game {

// Switches between the cameras of its child objects. Only one camera is active at a time.
class MVCameraManager : public engine::Component {
public:
    void InitCameras();
    bool SetCurrentCamera(int index);  // returns false if the index is out of range

    const engine::Ptr<engine::Camera>& CurrentCamera() const { return current; }
    const std::vector<engine::Ptr<engine::Camera>>& CameraList() const { return cameras; }

private:
    std::vector<engine::Ptr<engine::Camera>> cameras;
    engine::Ptr<engine::Camera> current;

    BOOST_DESCRIBE_CLASS(MVCameraManager, (engine::Component), (), (), (cameras, current))
};

}  // namespace game
