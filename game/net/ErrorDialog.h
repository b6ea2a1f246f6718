#pragma once
#include <functional>
#include <string>

#include "engine/core/Ptr.h"

namespace game {

// An error dialog for network requests, with one or two buttons. It is displayed on top of all other dialogs
// and screens.
struct ErrorDialog {
    enum class Size { Small, Medium };  // only the medium dialog has a title

    struct Button {
        std::string textID;  // text key of the button's label; if empty, the button is hidden
        std::function<void()> action;
    };

    Size size = Size::Small;
    std::string title;
    std::string text;
    Button first;
    Button cancel;  // the back key also runs the action of this button

    // Opens the dialog and returns it. If a scene change closes the dialog, no button's action runs.
    engine::Ptr<engine::RefCounted> Show() const;

    // Test hook: if set, it is called instead of opening a dialog.
    static inline std::function<void(const ErrorDialog&)> Open;
};

}  // namespace game
