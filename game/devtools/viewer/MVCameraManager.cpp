/*
 * Collects the cameras found on the child objects and activates one by index. InitCameras must run
 * first, since an empty list rejects every index.
 */
#include "game/devtools/viewer/MVCameraManager.h"

#include "engine/core/Register.h"

namespace game {

void MVCameraManager::InitCameras() {
    cameras.clear();
    for (const auto& child : Object()->Children())
        if (auto camera = child->Get<engine::Camera>()) cameras.push_back(camera);
    SetCurrentCamera(0);
}

bool MVCameraManager::SetCurrentCamera(int index) {
    // A rejected index leaves the current camera as it was.
    if (index < 0 || index >= static_cast<int>(cameras.size())) return false;
    current = cameras[static_cast<std::size_t>(index)];
    for (const auto& camera : cameras) camera->Object()->SetActive(camera == current);
    return true;
}

REGISTER_COMPONENT(MVCameraManager)

}  // namespace game
