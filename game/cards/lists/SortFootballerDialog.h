/*
 * Asks the player how to sort a list of footballers: Choose creates a dialog and hands the current
 * order to AskForOrder.
 */
#pragma once
#include "game/cards/lists/FootballerSortType.h"
#include "game/ui/lists/SortDialog.h"

namespace game {

class SortFootballerDialog : public SortDialog {
public:
    static engine::Task<std::optional<FootballerSortType>> Choose(FootballerSortType current) {
        return Make<SortFootballerDialog>(Buttons::Selection)->AskForOrder(current);
    }

    BOOST_DESCRIBE_CLASS(SortFootballerDialog, (SortDialog), (), (), ())
};

}  // namespace game
