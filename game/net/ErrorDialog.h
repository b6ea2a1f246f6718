#pragma once
#include <functional>
#include <string>

#include "engine/core/Ptr.h"

namespace game {

// A message above everything else, with one or two buttons: how the network tells of errors.
struct ErrorDialog {
    enum class Shape { Small, Medium };  // a medium one has a title

    struct Button {
        std::string textID;  // empty: there is no such button
        std::function<void()> action;
    };

    Shape shape = Shape::Small;
    std::string title;
    std::string text;
    Button first;
    Button cancel;  // also when the dialog is left by the back key

    // The dialog, which a change of scene may end without any action.
    engine::Ptr<engine::Referenced> Show() const;

    // Who is told instead of the player, if anybody; there is no dialog then.
    static inline std::function<void(const ErrorDialog&)> Open;
};

}  // namespace game
