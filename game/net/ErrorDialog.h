#pragma once
#include <functional>
#include <string>

namespace game {

// A message above everything else, with one or two buttons: how the network tells of errors. The dialogs of
// the user interface open it by setting Open.
struct ErrorDialog {
    enum class Shape { Small, Medium };  // a medium one has a title

    struct Button {
        std::string textID;  // empty: there is no such button
        std::function<void()> action;
    };

    Shape shape = Shape::Small;
    std::string title;  // in the colour of dialog titles
    std::string text;
    Button first;
    Button cancel;  // also when the dialog is left otherwise

    static inline std::function<void(const ErrorDialog&)> Open;

    // Without a user interface there is nobody to ask: the last button counts as pressed.
    void Show() const {
        if (Open)
            Open(*this);
        else if (const auto& action = cancel.action ? cancel.action : first.action)
            action();
    }
};

}  // namespace game
