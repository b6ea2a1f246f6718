#pragma once
#include "engine/ui/Text.h"
#include "game/settings/pages/WebviewDialog.h"

// The pages that a game has to show.
namespace game {

// Whose work is in it.
class LawRightDialog : public WebviewDialog {
public:
    enum class PageType { First = 501, Law_Right = 501 };

    static engine::Ptr<LawRightDialog> Generate(EndedDelegate onEnded = nullptr) {
        return MakeFor<LawRightDialog>(PageType::Law_Right, std::move(onEnded));
    }

    BOOST_DESCRIBE_CLASS(LawRightDialog, (WebviewDialog), (), (), ())
};

// The terms of use, to be agreed to or not.
class TermOfUseDialog : public WebviewDialog {
public:
    enum class PageType { First = 401, Term_Use = 401 };

    static engine::Ptr<TermOfUseDialog> Generate(EndedDelegate onEnded = nullptr) {
        return MakeFor<TermOfUseDialog>(PageType::Term_Use, std::move(onEnded), Buttons::Selection);
    }

    BOOST_DESCRIBE_CLASS(TermOfUseDialog, (WebviewDialog), (), (), ())
};

// What the law wants to be said where money is spent.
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
