#pragma once
#include "game/net/Message.h"

namespace game {

// For a request that nobody has asked for: the player goes on meanwhile, and only its caller learns of a
// failure. An error would hold him up, or even lead to the title.
inline void BeQuiet(Message& message) {
    message.IsInBackground = true;
    message.OnMessageFinished = [](Message& finished) {
        finished.IsSuccess = finished.IsSuccessConvertJsonToObject;
        return true;
    };
}

}  // namespace game
