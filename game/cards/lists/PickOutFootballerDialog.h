#pragma once
#include "engine/ui/Toggle.h"
#include "game/cards/lists/FootballerFilter.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// The filter dialog for lists of footballers. Each toggle object is named after the flag that it controls.
class PickOutFootballerDialog : public ButtonDialog {
public:
    // Opens the dialog and returns the chosen filter, or nullopt if the player cancels.
    static engine::Task<std::optional<FootballerFilter>> Choose(FootballerFilter current);

private:
    void ShowStarCounts();
    template <class Flags>
    void Connect(const ObjectPtr& toggles, int FootballerFilter::*mask);
    template <class Flags>
    void ShowMask(const ObjectPtr& toggles, int mask);

    ObjectPtr PositionToggles, RarityToggles;
    FootballerFilter filter;

    BOOST_DESCRIBE_CLASS(PickOutFootballerDialog, (ButtonDialog), (), (), (PositionToggles, RarityToggles))
};

}  // namespace game
