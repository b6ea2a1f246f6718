#pragma once

namespace game {

// Determines whether a request shows a loading indicator and error dialogs. In the following comments, a
// refusal is an error code from the server that the request class doesn't handle (see Message::IsRefused).
enum class RequestMode {
    // Shows the loading indicator. Opens a dialog for every error except refusals that are expected (see
    // Message::IsRefusalExpected).
    Foreground,
    // Shows no loading indicator. Opens a dialog for errors only if a coroutine is still waiting for the
    // request, and never if the server has refused the request.
    Background,
    // Shows neither a loading indicator nor errors. The caller must handle errors.
    Silent,
};

}  // namespace game
