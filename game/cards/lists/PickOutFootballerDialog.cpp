/*
 * Lets the player filter a list of footballers by position and rarity. Choose copies the current
 * filter into a new dialog, connects each group of toggles to one bit mask of that copy, and waits
 * for the answer. A tap changes the mask first and then redraws the whole group from it, so the
 * toggles mirror the mask.
 */
#include "game/cards/lists/PickOutFootballerDialog.h"

#include "engine/core/Register.h"
#include "engine/ui/Text.h"
#include "game/core/TextManager.h"

namespace game {

template <class Flags>
void PickOutFootballerDialog::ShowMask(const ObjectPtr& toggles, int mask) {
    for (const auto& toggle : toggles->GetAllInChildren<engine::Toggle>(true)) {
        const auto flag = FindEnumValue<Flags>(toggle->Object()->name);
        // Toggles that aren't named after a flag are left as they are.
        if (!flag) continue;
        // Set silently, because a normal change would run the handler from Connect, which calls
        // ShowMask again.
        toggle->SetSilently(
            FootballerFilter::IsOn(mask, static_cast<int>(*flag), static_cast<int>(Flags::All)));
    }
}

// Initializes the toggles with the flags in `mask`, and updates the mask whenever the player taps a toggle.
template <class Flags>
void PickOutFootballerDialog::Connect(const ObjectPtr& toggles, int FootballerFilter::*mask) {
    for (const auto& toggle : toggles->GetAllInChildren<engine::Toggle>(true)) {
        const auto flag = FindEnumValue<Flags>(toggle->Object()->name);
        if (!flag) continue;
        auto updateMask = [this, toggles, mask, flag = static_cast<int>(*flag)](bool isOn) {
            int& flags = filter.*mask;
            flags = FootballerFilter::MaskAfterTap(flags, flag, isOn, static_cast<int>(Flags::All));
            // The new mask depends on All as well as on the tapped flag, so other toggles of the
            // group may have to change too.
            ShowMask<Flags>(toggles, flags);
        };
        toggle->OnValueChanged.Add({this, updateMask});
    }
    ShowMask<Flags>(toggles, filter.*mask);
}

// Labels the toggles Star1 to Star7 with their numbers of stars.
void PickOutFootballerDialog::ShowStarCounts() {
    constexpr int maxStars = 7;
    for (int stars = 1; stars <= maxStars; ++stars) {
        auto label = RarityToggles->Find("Star" + std::to_string(stars) + "/Label");
        label->Get<engine::Text>()->SetText(TextOf("STAR_FORMAT", stars));
    }
}

engine::Task<std::optional<FootballerFilter>> PickOutFootballerDialog::Choose(FootballerFilter current) {
    auto dialog = Make<PickOutFootballerDialog>(Buttons::Selection);
    // The taps edit this copy, so cancelling leaves the caller's filter unchanged.
    dialog->filter = current;
    dialog->ShowStarCounts();
    dialog->Connect<FootballerPositionTypeFlags>(dialog->PositionToggles, &FootballerFilter::positions);
    dialog->Connect<FootballerRarityFlags>(dialog->RarityToggles, &FootballerFilter::rarities);
    const bool isConfirmed = co_await dialog->Ask();
    if (!isConfirmed) co_return std::nullopt;
    co_return dialog->filter;
}

REGISTER_COMPONENT(PickOutFootballerDialog)

}  // namespace game
