#include "game/cards/lists/PickOutFootballerDialog.h"

#include "engine/core/Register.h"

namespace game {

template <class Flags>
void PickOutFootballerDialog::ShowMask(const ObjectPtr& toggles, int mask) {
    for (const auto& toggle : toggles->GetAllInChildren<engine::Toggle>(true))
        if (auto flag = FindEnumValue<Flags>(toggle->Object()->name))
            toggle->SetSilently(
                FootballerFilter::IsOn(mask, static_cast<int>(*flag), static_cast<int>(Flags::All)));
}

template <class Flags>
void PickOutFootballerDialog::Connect(const ObjectPtr& toggles, int FootballerFilter::*mask) {
    for (const auto& toggle : toggles->GetAllInChildren<engine::Toggle>(true)) {
        auto flag = FindEnumValue<Flags>(toggle->Object()->name);
        if (!flag) continue;
        toggle->OnValueChanged.Add({this, [this, toggles, mask, flag = static_cast<int>(*flag)](bool isOn) {
                                        int& bits = (*filter).*mask;
                                        bits = FootballerFilter::MaskAfterTap(bits, flag, isOn,
                                                                              static_cast<int>(Flags::All));
                                        ShowMask<Flags>(toggles, bits);
                                    }});
    }
    ShowMask<Flags>(toggles, (*filter).*mask);
}

engine::Task<std::optional<FootballerFilter>> PickOutFootballerDialog::Choose(FootballerFilter current) {
    auto dialog = Make<PickOutFootballerDialog>(Buttons::Selection);
    auto filter = std::make_shared<FootballerFilter>(current);
    dialog->filter = filter;
    dialog->Connect<FootballerPositionTypeFlags>(dialog->PositionToggles, &FootballerFilter::positions);
    dialog->Connect<FootballerRarityFlags>(dialog->RarityToggles, &FootballerFilter::rarities);
    if (!co_await dialog->Ask()) co_return std::nullopt;
    co_return *filter;
}

REGISTER_COMPONENT(PickOutFootballerDialog)

}  // namespace game
