/*
 * Declares a button dialog that has no state of its own and is created through a static factory.
 */
#pragma once
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// The news pages.
class NewsDialog : public ButtonDialog {
public:
    static engine::Ptr<NewsDialog> Generate(EndedDelegate onEnded = nullptr,
                                            SelectedDelegate onSelected = nullptr);

    BOOST_DESCRIBE_CLASS(NewsDialog, (ButtonDialog), (), (), ())
};

}  // namespace game
