#pragma once
#include <functional>
#include <string>

#include "engine/core/Ptr.h"

namespace game {

// An error dialog for network requests, with one or two buttons. It is displayed on top of everything else.
struct ErrorDialog {
    enum class Shape { Small, Medium };  // only Medium has a title

    struct Button {
        std::string textID;  // empty if the button is hidden
        std::function<void()> action;
    };

    Shape shape = Shape::Small;
    std::string title;
    std::string text;
    Button first;
    Button cancel;  // its action also runs if the dialog is closed with the back key

    // Opens the dialog and returns it. A scene change can close it without running an action.
    engine::Ptr<engine::RefCounted> Show() const;

    // Test hook: if set, it is called instead of opening a dialog.
    static inline std::function<void(const ErrorDialog&)> Open;
};

}  // namespace game
