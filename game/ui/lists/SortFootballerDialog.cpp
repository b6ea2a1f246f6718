#include "game/ui/lists/SortFootballerDialog.h"

#include "engine/core/Register.h"

namespace game {

engine::Answer<std::optional<FootballerSortType>> SortFootballerDialog::Choose(FootballerSortType current) {
    auto dialog = Make<SortFootballerDialog>(Buttons::Selection);
    if (!dialog) co_return std::nullopt;
    const auto toggles = dialog->Toggles->GetAllInChildren<engine::Toggle>(true);
    for (const auto& toggle : toggles)
        if (FindEnumValue<FootballerSortType>(toggle->Object()->name) == current) toggle->SetSilently(true);
    auto chosen = std::make_shared<std::optional<FootballerSortType>>();
    dialog->OnSelected = [toggles, chosen](ButtonDialog&) {
        for (const auto& toggle : toggles)
            if (toggle && toggle->IsOn) *chosen = FindEnumValue<FootballerSortType>(toggle->Object()->name);
        return true;
    };
    const bool isChosen = co_await dialog->Ask();
    co_return isChosen ? *chosen : std::nullopt;
}

REGISTER_COMPONENT(SortFootballerDialog)

}  // namespace game
