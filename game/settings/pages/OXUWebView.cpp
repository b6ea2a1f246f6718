#include "game/settings/pages/OXUWebView.h"

#include <regex>

#include "engine/core/Register.h"
#include "engine/device/Device.h"
#include "game/core/UISoundType.h"
#include "game/net/NetworkDefinition.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {
namespace {

// Returns the scheme, host and port of a URL, or an empty string if it has no scheme.
std::string_view OriginOf(std::string_view address) {
    std::size_t host = address.find("://");
    return host == address.npos ? "" : address.substr(0, address.find_first_of("/?#", host + 3));
}

std::string EscapeSpaces(const std::string& address) {
    std::string escaped;
    for (char character : address) {
        if (character == ' ')
            escaped += "%20";
        else
            escaped += character;
    }
    return escaped;
}

}  // namespace

void OXUWebView::OnCreated() {
    WebViewObject->OnMessage.Add({this, &OXUWebView::RunPageMessage});
    WebViewObject->OnError.Add({this, &OXUWebView::OnError});
    WebViewObject->OnLoaded.Add({this, &OXUWebView::OnLoaded});
    WebViewObject->OnTapped.Add([] { UISoundTypeExtensions::Play(UISoundType::Tap); });
    FailedView->SetActive(false);
}

// Without a valid URL, the view stays empty. If the server hasn't returned a link, an error dialog has
// already informed the player.
void OXUWebView::Initialize(std::string url) {
    if (isInitialized) {
        Debug::LogWarning("initialized is over");
        return;
    }

    if (!url.empty()) Url = std::move(url);
    if (Url.empty()) {
        Debug::LogWarning("Url not set");
        return;
    }
    if (!Url.starts_with("http")) {
        Debug::LogWarning("It is not http address");
        return;
    }

    isInitialized = true;
    ReloadUrl(Url);
}

void OXUWebView::ReloadUrl(std::string url) {
    if (!isInitialized) return;
    Url = std::move(url);
    WebViewObject->Load(EscapeSpaces(Url));
}

void OXUWebView::OnFrame() {
    LoadingMark->SetActive(WebViewObject->IsLoading());
    if (WebViewObject->IsLoading()) FailedView->SetActive(false);
}

void OXUWebView::OnError(std::string error) {
    // Don't log the URL's query string, because it may contain the session ID.
    Debug::LogError("Can't load the page ", Url.substr(0, Url.find('?')), ": ", error);
    LoadingMark->SetActive(false);
    FailedView->SetActive(true);
    CallOnError(std::move(error));
}

// Hides the loading icon before the page is drawn. Also hides the error message of the previous page. OnFrame
// hides it only while a page is loading, but pages from the browsing history open without loading.
void OXUWebView::OnLoaded(std::string address) {
    LoadingMark->SetActive(false);
    FailedView->SetActive(false);
    CallOnLoad(std::move(address));
}

bool OXUWebView::IsOnGameHost(std::string_view address) {
    const std::string_view origin = OriginOf(address);
    if (origin.empty()) return false;

    auto game = GameManager::Instance();
    for (const std::string& host : {game->HostName, game->WebviewHostName})
        if (!host.empty() && origin == OriginOf(NetworkDefinition::WithScheme(host))) return true;
    return false;
}

// Returns true if the message contains "://" between two letters, as in "scene://Home".
bool OXUWebView::IsLegalMessage(const std::string& message) {
    static const std::regex addressStart("[A-Za-z]://[A-Za-z]");
    return std::regex_search(message, addressStart);
}

// Returns true if the page is on a host of the game, or on that of the page that the server has chosen.
bool OXUWebView::CanSendMessages(std::string_view address) const {
    const std::string_view origin = OriginOf(address);
    const bool isChosenByServer = !origin.empty() && origin == OriginOf(Url);
    return isChosenByServer || IsOnGameHost(address);
}

// Handles a message from the page, which opens a game screen or the device's browser.
void OXUWebView::RunPageMessage(std::string message) {
    if (!CanSendMessages(WebViewObject->Address())) {
        Debug::LogWarning("ignored a message from a page of another host");
        return;
    }
    if (!IsLegalMessage(message)) {
        Debug::LogWarning("message is illegal");
        return;
    }
    const std::string schemeName = message.substr(0, message.find(':'));
    const auto scheme = FindEnumValue<PageMessageScheme>(schemeName);
    if (!scheme) {
        Debug::LogWarning("unknown scheme: ", message);
        return;
    }

    switch (*scheme) {
        case PageMessageScheme::scene:
            OpenScene(message);
            break;
        case PageMessageScheme::http:
        case PageMessageScheme::https:
            engine::TheDevice().browser->Open(message);
            break;
        case PageMessageScheme::None:
            Debug::LogWarning("scheme is None");
            break;
    }
}

// Opens the game screen that is named in the message, if the player is logged in. The login must be checked,
// because web pages can also be opened before the login.
void OXUWebView::OpenScene(const std::string& message) {
    constexpr std::string_view separator = "://";
    const std::size_t nameStart = message.find(separator) + separator.size();
    const std::size_t nameEnd = message.find('/', nameStart);
    const std::string name = message.substr(nameStart, nameEnd - nameStart);

    const auto scene = FindEnumValue<GameSceneName>(name);
    if (!scene) {
        Debug::LogWarning("'", name, "' is not a member of the GameSceneName enumeration.");
        return;
    }
    if (!GameManager::Instance()->IsSession() || !GameSceneManager::SceneExists(*scene)) {
        Debug::LogWarning("the screen can't be opened now: ", name);
        return;
    }

    const auto& askToSave = CommonHeaderController::Instance()->SideMenuSaveDialog;
    if (askToSave)
        askToSave(*scene);
    else
        GameSceneManager::Instance()->ChangeScene(*scene);
}

REGISTER_COMPONENT(OXUWebView)

}  // namespace game
