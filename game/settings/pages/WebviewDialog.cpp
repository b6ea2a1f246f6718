#include "game/settings/pages/WebviewDialog.h"

#include "engine/core/Time.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/masterdata/text/LanguageDatabase.h"
#include "game/net/NetworkDefinition.h"
#include "game/net/ProfileMessages.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/design/ColorType.h"
#include "game/ui/screens/GameManager.h"

namespace game {
namespace {

// Returns the address of a page without parameters, or nothing if the server has sent an unknown link type.
std::optional<std::string> PageAddress(WebviewDialog::LinkType type, const std::string& link) {
    auto game = GameManager::Instance();
    switch (type) {
        case WebviewDialog::LinkType::Directly:
            return link;
        case WebviewDialog::LinkType::AwsS3Call: {
            const int language = TextManager::Instance().NowLangauage;
            return game->WebviewHostName + std::string(LanguageDatabase::Get(language).LanguageKey) + link;
        }
        case WebviewDialog::LinkType::ApiCall:
            return NetworkDefinition::WithScheme(game->HostName) + link;
    }
    return std::nullopt;
}

}  // namespace

void WebviewDialog::OnCreated() {
    ButtonDialog::OnCreated();
    BackButton->OnClick.Add({this, &WebviewDialog::OnClickBackButton});
    CloseButton->OnClick.Add({this, [this] { OnClickCancelButton(); }});
}

// Requests the page's link before the dialog becomes visible.
engine::Routine WebviewDialog::OnRegisted() {
    const engine::Color top = ColorTypeExtensions::GetColor(ColorType::Webview_BackGround_Top);
    const engine::Color bottom = ColorTypeExtensions::GetColor(ColorType::Webview_BackGround_Bottom);
    const engine::Color left, right;
    constexpr float offsetVertical = 0, offsetHorizon = 0;
    SetBackGroundColorGradiate(top, bottom, left, right, offsetVertical, offsetHorizon);
    co_await ButtonDialog::OnRegisted();

    const auto& player = UserDataManager::Instance()->UserData;
    const bool hasAccount = player && SaveDataUtility::GetInt(SaveDataUtility::KeyRegisterd) != -1;
    const std::string gameId = hasAccount ? player->id_game : "";
    co_await GetWebviewLink(DispPageType, gameId);
    IsDisplayReady = true;
}

engine::Routine WebviewDialog::OnAfterProcessOpen() {
    Webview->Initialize(DisplayUrl);
    co_return;
}

// Requests the link for a page type, and sets DisplayUrl. An unexpected error must not return the player to
// the title screen: the news dialog opens after every login, so they would be stuck in a loop.
engine::Routine WebviewDialog::GetWebviewLink(int type, std::string gameId) {
    auto message = MessageGetWebviewLink::New({.page_type = type});
    message->OnErrorDialog = [](Message&, MessageErrorType error, MessageResultCode) {
        const bool isHandled = error == MessageErrorType::Etc;
        return isHandled;
    };
    co_await message->Send();

    auto reply = message->ReceiveData();
    if (!reply || !reply->link.HasValue()) co_return;
    const std::string url = MakeUrl(static_cast<LinkType>(reply->link_type), reply->link, gameId);
    if (!url.empty()) DisplayUrl = url;
}

std::string WebviewDialog::MakeUrl(LinkType type, const std::string& link, const std::string& gameId) {
    const std::optional<std::string> page = PageAddress(type, link);
    if (!page) return "";

    // The length of the last frame changes all the time, so caches don't return an outdated page.
    const std::string cacheBustingNumber = Join(engine::Time::Delta());
    std::string url = *page + "?" + cacheBustingNumber;
    if (type == LinkType::ApiCall) url += "&lang_id=" + std::to_string(TextManager::Instance().NowLangauage);

    const std::optional<std::string>& sessionID = GameManager::Instance()->SessionID;
    const bool hasSession = sessionID && !sessionID->empty();
    if (hasSession && OXUWebView::IsOnGameHost(*page))
        url += "&session_id=" + *sessionID;
    else if (!gameId.empty())
        url += "&user=" + gameId;
    return url;
}

engine::Routine WebviewDialog::WebviewReload(int type) {
    if (!IsDisplayReady) co_return;
    IsDisplayReady = false;
    co_await GetWebviewLink(type, "");
    Webview->ReloadUrl(DisplayUrl);
    IsDisplayReady = true;
}

void WebviewDialog::OnFrame() { BackButton->SetInteractable(Webview->CanGoBack()); }

void WebviewDialog::OnClickBackButton() {
    if (Webview->CanGoBack()) Webview->GoBack();
}

}  // namespace game
