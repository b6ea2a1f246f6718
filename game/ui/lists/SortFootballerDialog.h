#pragma once
#include <map>

#include "engine/ui/Toggle.h"
#include "game/team/FootballerSortType.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Chooses by what a footballer list is sorted. Its toggles bear the names of the sort types.
class SortFootballerDialog : public ButtonDialog {
public:
    // Nothing when it was cancelled.
    static engine::Answer<std::optional<FootballerSortType>> Choose(FootballerSortType current);

private:
    ObjectPtr Toggles;

    BOOST_DESCRIBE_CLASS(SortFootballerDialog, (ButtonDialog), (), (), (Toggles))
};

}  // namespace game
