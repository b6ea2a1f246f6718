#pragma once
#include <boost/describe/enum.hpp>

#include "engine/web/WebView.h"

namespace game {

// Displays a web page in a dialog. The pages that the server has chosen, and all pages on the game's own
// hosts, can send messages that open a game screen or the device's browser. Messages from other pages, which
// players reach through links, are ignored.
class OXUWebView : public engine::Component {
public:
    enum class PageMessageScheme { None = 0, scene = 1, http = 2, https = 3 };

    engine::Event<std::string> CallOnError;  // parameter: an error message, which never contains a URL
    engine::Event<std::string> CallOnLoad;   // parameter: the page's URL

    void Initialize(std::string url);  // loads `url`, or the prefab's default URL if `url` is empty
    void ReloadUrl(std::string url);   // loads another page; does nothing before Initialize
    bool IsInitialized() const { return isInitialized; }

    bool CanGoBack() const { return WebViewObject->CanGoBack(); }
    bool CanGoForward() const { return WebViewObject->CanGoForward(); }
    void GoBack() { WebViewObject->GoBack(); }
    void GoForward() { WebViewObject->GoForward(); }
    void SetVisibility(bool value) { Object()->SetActive(value); }

    // Messages from a page are URLs: "scene://Home" opens the home screen, and "https://…" opens the browser.
    static bool IsLegalMessage(const std::string& message);
    void RunPageMessage(std::string message);

    // Returns true if the URL is on one of the game's own hosts (HostName and WebviewHostName in
    // GameManager). Only these hosts receive the session ID.
    static bool IsOnGameHost(std::string_view address);

    void OnCreated() override;
    void OnFrame() override;

private:
    bool CanSendMessages(std::string_view address) const;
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
