#pragma once
#include <string>

#include "engine/core/Action.h"
#include "engine/ui/Image.h"

namespace game {

// Loads an asset such as "icon/item/coins_m.png" and displays it in `image`, or disables `image` if there is
// no such asset. Then calls `finished`. To load something else into the same image, stop the returned routine
// first.
engine::RoutineHandle LoadImage(const engine::Ptr<engine::Image>& image, const std::string& path,
                                engine::Action<> finished = nullptr);

}  // namespace game
