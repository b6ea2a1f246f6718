#pragma once
#include <memory>
#include <optional>

#include "engine/ui/Toggle.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Base class of dialogs that select the sort order of a list from an enumeration. Each toggle's scene object
// must have the name of an enumerator.
class SortDialog : public ButtonDialog {
protected:
    // Opens the dialog and returns the selected sort type, or nothing if the player cancels.
    template <class Type>
    engine::Task<std::optional<Type>> AskForOrder(Type current) {
        auto selected = std::make_shared<Type>(current);
        for (const auto& toggle : Toggles->GetAllInChildren<engine::Toggle>(true)) {
            const Type type = *FindEnumValue<Type>(toggle->Object()->name);
            if (type == current) toggle->SetSilently(true);
            toggle->OnValueChanged.Add([selected, type](bool isOn) {
                if (isOn) *selected = type;
            });
        }
        co_return co_await Ask() ? std::optional(*selected) : std::nullopt;
    }

private:
    ObjectPtr Toggles;

    BOOST_DESCRIBE_CLASS(SortDialog, (ButtonDialog), (), (), (Toggles))
};

}  // namespace game
