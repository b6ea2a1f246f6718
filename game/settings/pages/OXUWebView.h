#pragma once
#include <boost/describe/enum.hpp>

#include "engine/web/WebView.h"

namespace game {

// The web view of a dialog. Pages on the game's own servers can send messages that open a screen of the game
// or the device's browser. Pages on other hosts are displayed, but their messages are ignored.
class OXUWebView : public engine::Component {
public:
    enum class PageMessageScheme { None = 0, scene = 1, http = 2, https = 3 };

    engine::Event<std::string> CallOnError;  // the message never contains a URL
    engine::Event<std::string> CallOnLoad;

    void Initialize(std::string url);  // call once; if `url` is empty, the prefab's URL is used
    void ReloadUrl(std::string url);   // loads another page; ignored before Initialize
    bool IsInitialized() const { return isInitialized; }

    bool CanGoBack() const { return WebViewObject->CanGoBack(); }
    bool CanGoForward() const { return WebViewObject->CanGoForward(); }
    void GoBack() { WebViewObject->GoBack(); }
    void GoForward() { WebViewObject->GoForward(); }
    void SetVisibility(bool value) { Object()->SetActive(value); }

    // "scene://Home" opens a screen, "https://…" opens the browser.
    static bool IsLegalMessage(const std::string& message);
    void RunPageMessage(std::string message);

    // Returns true if the address belongs to one of the hosts in the server info. Only these hosts receive
    // the session ID, and only their pages can send messages.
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
