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
    // Opens the dialog and returns the selected sort order, or nothing if the player cancels.
    template <class Order>
    engine::Task<std::optional<Order>> AskForOrder(Order currentOrder) {
        auto selected = std::make_shared<Order>(currentOrder);
        for (const auto& toggle : Toggles->GetAllInChildren<engine::Toggle>(true)) {
            const Order order = *FindEnumValue<Order>(toggle->Object()->name);
            if (order == currentOrder) toggle->SetSilently(true);
            toggle->SetInteractable(!toggle->IsOn);  // the selected toggle ignores taps
            toggle->OnValueChanged.Add([selected, order, control = toggle.Raw()](bool isOn) {
                control->SetInteractable(!isOn);
                if (isOn) *selected = order;
            });
        }
        const bool isConfirmed = co_await Ask();
        if (!isConfirmed) co_return std::nullopt;
        co_return *selected;
    }

private:
    ObjectPtr Toggles;

    BOOST_DESCRIBE_CLASS(SortDialog, (ButtonDialog), (), (), (Toggles))
};

}  // namespace game
