#pragma once

namespace game {

// Base class of the data that a screen passes to the next one. Each screen defines its own type and ignores
// data of other types.
struct SceneDeliveryData {
    virtual ~SceneDeliveryData() = default;
};

}  // namespace game
