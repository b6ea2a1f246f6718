#pragma once
#include <boost/describe/enum.hpp>

#include "engine/web/WebView.h"

namespace game {

// The web view of a dialog: shows a page of the game's servers, and does what the page asks for: opens a
// screen of the game, or the device's browser. Pages from elsewhere are shown, but can't ask for anything.
class OXUWebView : public engine::Component {
public:
    enum class PageMessageScheme { None = 0, scene = 1, http = 2, https = 3 };

    engine::Event<std::string> CallOnError;  // none with a page's address in it
    engine::Event<std::string> CallOnLoad;

    void Initialize(std::string url);  // once; without an address it is the prefab's
    void ReloadUrl(std::string url);   // another one, from then on
    bool IsInitialized() const { return isInitialized; }

    bool CanGoBack() const { return WebViewObject->CanGoBack(); }
    bool CanGoForward() const { return WebViewObject->CanGoForward(); }
    void GoBack() { WebViewObject->GoBack(); }
    void GoForward() { WebViewObject->GoForward(); }
    void SetVisibility(bool value) { Object()->SetActive(value); }

    // "scene://Home" opens a screen, "https://…" the browser.
    static bool IsLegalMessage(const std::string& message);
    void RunPageMessage(std::string message);

    // Whether an address leads to one of the hosts that the server's information named: only they get the
    // session, and only their pages may send messages.
    static bool IsOnOwnHost(std::string_view address);

    void OnCreated() override;
    void OnFrame() override;

private:
    void OpenScene(const std::string& message);
    void OnError(std::string error);
    void OnLoaded(std::string address);

    std::string Url;
    engine::Ptr<engine::WebView> WebViewObject;
    engine::Ptr<engine::SceneObject> LoadingMark, FailedView;
    bool isInitialized = false;

    BOOST_DESCRIBE_NESTED_ENUM(PageMessageScheme, None, scene, http, https)
    BOOST_DESCRIBE_CLASS(OXUWebView, (engine::Component), (CallOnError, CallOnLoad), (),
                         (Url, WebViewObject, LoadingMark, FailedView))
};

}  // namespace game
