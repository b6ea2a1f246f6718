#pragma once
#include <vector>

#include "engine/draw/Camera.h"

namespace game {

// The cameras below its object, of which one is on.
class MVCameraManager : public engine::Component {
public:
    void InitCameras();
    bool SetCurrentCamera(int place);  // false, and nothing changes, where there is none

    const engine::Ptr<engine::Camera>& CurrentCamera() const { return current; }
    const std::vector<engine::Ptr<engine::Camera>>& CameraList() const { return cameras; }

private:
    std::vector<engine::Ptr<engine::Camera>> cameras;
    engine::Ptr<engine::Camera> current;

    BOOST_DESCRIBE_CLASS(MVCameraManager, (engine::Component), (), (), (cameras, current))
};

}  // namespace game
