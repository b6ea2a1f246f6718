#pragma once
#include <memory>
#include <optional>

#include "engine/ui/Toggle.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Base of the dialogs that choose by what a list is sorted. Their toggles bear the names of the sort types.
class SortDialog : public ButtonDialog {
protected:
    // Nothing when it was cancelled.
    template <class Type>
    engine::Answer<std::optional<Type>> AskFor(Type current) {
        auto chosen = std::make_shared<Type>(current);
        for (const auto& toggle : Toggles->GetAllInChildren<engine::Toggle>(true)) {
            const Type type = *FindEnumValue<Type>(toggle->Object()->name);
            if (type == current) toggle->SetSilently(true);
            toggle->OnValueChanged.Add([chosen, type](bool isOn) {
                if (isOn) *chosen = type;
            });
        }
        co_return co_await Ask() ? std::optional(*chosen) : std::nullopt;
    }

private:
    ObjectPtr Toggles;

    BOOST_DESCRIBE_CLASS(SortDialog, (ButtonDialog), (), (), (Toggles))
};

}  // namespace game
