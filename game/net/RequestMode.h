#pragma once

namespace game {

// What a request displays while it runs and if it fails. A refusal is an error code from the server that the
// request class doesn't handle (see Message::IsRefused).
enum class RequestMode {
    Foreground,  // shows the loading indicator and errors; refusals only if IsRefusalExpected is false
    Background,  // shows errors other than refusals, but only while a caller awaits the request
    Silent,      // shows nothing; the caller must handle errors
};

}  // namespace game
