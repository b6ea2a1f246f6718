#pragma once

namespace game {

// Determines whether a request shows a loading indicator and error dialogs.
enum class RequestMode {
    // Shows the loading indicator. Opens a dialog for every error, unless the server has refused the request
    // and Message::IsRefusalExpected is true.
    Foreground,
    // Shows no loading indicator. Opens a dialog for errors only if a coroutine is still waiting for the
    // request, and never if the server has refused the request (see Message::IsRefused).
    Background,
    // Shows neither a loading indicator nor errors. The caller must handle errors.
    Silent,
};

}  // namespace game
