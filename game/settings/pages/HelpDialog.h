/*
 * Gives a WebviewDialog page type 300, for which the base class requests a link from the server
 * before the dialog becomes visible.
 */
#pragma once
#include "game/settings/pages/WebviewDialog.h"

namespace game {

// Displays the help pages.
class HelpDialog : public WebviewDialog {
public:
    enum class PageType { First = 300, Help = 300 };

    static engine::Ptr<HelpDialog> Generate(EndedDelegate onEnded = nullptr) {
        return MakeFor<HelpDialog>(PageType::Help, std::move(onEnded));
    }

    BOOST_DESCRIBE_CLASS(HelpDialog, (WebviewDialog), (), (), ())
};

}  // namespace game
