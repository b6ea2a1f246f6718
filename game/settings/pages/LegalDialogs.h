#pragma once
#include "engine/ui/Text.h"
#include "game/settings/pages/WebviewDialog.h"

// Dialogs that display legally required web pages.
namespace game {

// Displays the copyright notices.
class LawRightDialog : public WebviewDialog {
public:
    enum class PageType { First = 501, Law_Right = 501 };

    static engine::Ptr<LawRightDialog> Generate(EndedDelegate onEnded = nullptr) {
        return MakeFor<LawRightDialog>(PageType::Law_Right, std::move(onEnded));
    }

    BOOST_DESCRIBE_CLASS(LawRightDialog, (WebviewDialog), (), (), ())
};

// Displays the terms of use, with buttons to accept or decline them.
class TermOfUseDialog : public WebviewDialog {
public:
    enum class PageType { First = 401, Term_Use = 401 };

    static engine::Ptr<TermOfUseDialog> Generate(EndedDelegate onEnded = nullptr) {
        return MakeFor<TermOfUseDialog>(PageType::Term_Use, std::move(onEnded), Buttons::Selection);
    }

    BOOST_DESCRIBE_CLASS(TermOfUseDialog, (WebviewDialog), (), (), ())
};

// Displays the legal notices about purchases.
class CommonWebDialog : public WebviewDialog {
public:
    enum class PageType { CHARGED_LAW_1 = 601, CHARGED_LAW_2 = 602 };

    static engine::Ptr<CommonWebDialog> Generate(EndedDelegate onEnded, PageType type,
                                                 const std::string& titletext);

private:
    engine::Ptr<engine::Text> TitleText;

    BOOST_DESCRIBE_CLASS(CommonWebDialog, (WebviewDialog), (), (), (TitleText))
};

}  // namespace game
