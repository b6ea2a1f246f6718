#pragma once

namespace game {

// What a request displays while it runs and if it fails. A refusal is an error code from the server that the
// request class doesn't handle (see Message::IsRefused).
enum class RequestMode {
    Foreground,  // shows the loading indicator and errors, except expected refusals
    Background,  // shows errors except refusals, and only while the request is awaited
    Silent,      // shows nothing; the caller must handle errors
};

}  // namespace game
