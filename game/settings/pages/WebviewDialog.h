#pragma once
#include <boost/describe/enum.hpp>

#include "engine/ui/Button.h"
#include "game/settings/pages/OXUWebView.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Base class of dialogs that display a web page, such as news, help or rules. A number identifies the page
// type, and the server returns the link for it.
class WebviewDialog : public ButtonDialog {
public:
    enum class LinkType { Directly = 1, AwsS3Call = 2, ApiCall = 3 };

    int DispPageType = 1000;  // number of the page type; each derived class sets its own

    // Converts a link from the server to a complete URL. Adds the session ID only for the game's own hosts,
    // because it gives access to the player's account.
    static std::string MakeUrl(LinkType type, const std::string& link, const std::string& gameId);
    engine::Routine WebviewReload(int type);  // loads a page of another type in the open dialog

    void OnClickBackButton();  // returns to the previous page in the browsing history
    virtual void OnClickCancelButton() { RequestEnd(ButtonAreaType::Cancel); }

    void OnCreated() override;
    void OnFrame() override;

protected:
    // Creates a dialog of class T that displays the given page type.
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
    bool IsDisplayReady = false;  // false while a link is being requested
    std::string DisplayUrl;       // URL of the page; empty if the server hasn't returned a link

    BOOST_DESCRIBE_NESTED_ENUM(LinkType, Directly, AwsS3Call, ApiCall)
    BOOST_DESCRIBE_CLASS(WebviewDialog, (ButtonDialog), (), (), (Webview, BackButton, CloseButton))
};

}  // namespace game
