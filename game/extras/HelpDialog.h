#pragma once
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// The pages that explain the game.
class HelpDialog : public ButtonDialog {
public:
    static engine::Ptr<HelpDialog> Generate(EndedDelegate onEnded = nullptr,
                                            SelectedDelegate onSelected = nullptr);

    BOOST_DESCRIBE_CLASS(HelpDialog, (ButtonDialog), (), (), ())
};

}  // namespace game
