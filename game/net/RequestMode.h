#pragma once

namespace game {

// What a request displays while it runs and if it fails. Refusals are explained at Message::IsRefused.
enum class RequestMode {
    Foreground,  // shows the loading indicator, and errors (refusals only if IsRefusalExpected is false)
    Background,  // doesn't show refusals; shows other errors only while its caller is still waiting
    Silent,      // shows no errors, only reports them to the caller
};

}  // namespace game
