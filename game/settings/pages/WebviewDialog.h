#pragma once
#include <boost/describe/enum.hpp>

#include "engine/ui/Button.h"
#include "game/settings/pages/OXUWebView.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Base of the dialogs that show a web page: news, help, rules. Each has a page type of its own, for which the
// server names the page.
class WebviewDialog : public ButtonDialog {
public:
    enum class LinkType { Directly = 1, AwsS3Call = 2, ApiCall = 3 };

    int DispPageType = 1000;

    // What the server named, in full. The session, which is as good as a login, goes to the game's own hosts
    // only.
    static std::string MakeUrl(LinkType type, const std::string& link, const std::string& gameId);
    engine::Routine WebviewReload(int type);  // another page type

    void OnClickBackButton();  // to the page before
    virtual void OnClickCancelButton() { RequestEnd(ButtonAreaType::Cancel); }

    void OnCreated() override;
    void OnFrame() override;

protected:
    // Makes a dialog of its own class for a page type.
    template <class T, class PageType>
    static engine::Ptr<T> MakeFor(PageType page, EndedDelegate onEnded, Buttons buttons = Buttons::None) {
        auto dialog = Make<T>(buttons, std::move(onEnded));
        dialog->DispPageType = static_cast<int>(page);
        return dialog;
    }

    engine::Routine OnRegisted() override;
    engine::Routine OnAfterProcessOpen() override;

private:
    engine::Routine GetWebviewLink(int type, std::string gameId);

    engine::Ptr<OXUWebView> Webview;
    engine::Ptr<engine::Button> BackButton, CloseButton;
    bool IsDisplayReady = false;
    std::string DisplayUrl;

    BOOST_DESCRIBE_NESTED_ENUM(LinkType, Directly, AwsS3Call, ApiCall)
    BOOST_DESCRIBE_CLASS(WebviewDialog, (ButtonDialog), (), (), (Webview, BackButton, CloseButton))
};

}  // namespace game
