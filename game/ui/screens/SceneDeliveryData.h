#pragma once

namespace game {

// What a screen hands to the next one. Each screen has its own record and takes one of another type for none.
struct SceneDeliveryData {
    virtual ~SceneDeliveryData() = default;
};

}  // namespace game
