#pragma once
#include <memory>

#include "engine/core/Action.h"

namespace game {

// Whether something happened while a routine waited: given as a callback, read afterwards.
//
//   Happened failed;
//   co_await player->GetItemlistData(failed);
//   if (failed) …
//
// (The compiler destroys a lambda that stands inside a co_await and holds more than numbers twice.)
class Happened {
public:
    operator engine::Action<>() const {
        return [value = value] { *value = true; };
    }
    explicit operator bool() const { return *value; }
    void Set() { *value = true; }

private:
    std::shared_ptr<bool> value = std::make_shared<bool>(false);
};

}  // namespace game
