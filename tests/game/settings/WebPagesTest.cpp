/*
 * Checks which addresses the game's web pages and links lead to and which data about the player
 * they carry. The fixture sets the two host names that decide whether an address belongs to the
 * game. Some tests examine the URLs from WebviewDialog::MakeUrl or ask OXUWebView::IsOnGameHost
 * directly. The others send messages from a simulated page or fill in the contact dialog, and then
 * read the opened addresses from a FakeDevice.
 */
#include "engine/core/Register.h"
#include "engine/device/Device.h"
#include "engine/device/FakeDevice.h"
#include "engine/ui/TextInput.h"
#include "game/core/TextManager.h"
#include "game/settings/pages/OXUWebView.h"
#include "game/settings/pages/SupportDesk.h"
#include "game/settings/pages/WebviewDialog.h"
#include "game/ui/dialog/ButtonDialog.h"
#include "tests/game/core/GameFixture.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;
using LinkType = WebviewDialog::LinkType;

namespace {

// A web view that displays a page of the game's server.
struct LoadedPage : engine::WebView {
    std::string address = "https://api.example.com/news";

    // Loading has no effect on the address, so the test alone decides which page seems to be
    // displayed.
    void Load(const std::string&) override {}
    bool IsLoading() const override { return false; }
    const std::string& Address() const override { return address; }
    bool CanGoBack() const override { return false; }
    bool CanGoForward() const override { return false; }
    void GoBack() override {}
    void GoForward() override {}
    void Build(engine::UiMesh&) const override {}

    BOOST_DESCRIBE_CLASS(LoadedPage, (engine::WebView), (), (), ())
};
// Lets the scene in the last but one test create the component by its name.
REGISTER_COMPONENT(LoadedPage)

class WebPagesTest : public GameFixture {
protected:
    WebPagesTest() {
        game->HostName = "https://api.example.com";
        game->WebviewHostName = "https://assets.example.com/Webview/";
    }
    // Returns the URL from MakeUrl without the cache-busting number, which is different each time.
    std::string Url(LinkType type, const std::string& link, const std::string& gameId) {
        std::string url = WebviewDialog::MakeUrl(type, link, gameId);
        // The number ends at the first '&', or at the end of the URL if there is none:
        // "rules?123&user=AB12" becomes "rules?&user=AB12". A URL without '?' is returned
        // unchanged, even if it is empty.
        std::size_t query = url.find('?'), end = std::min(url.find('&'), url.size());
        return query == url.npos ? url : url.erase(query + 1, end - query - 1);
    }

    engine::Ptr<GameManager> game = GameManager::Instance();
};

TEST_F(WebPagesTest, OnlyTheGamesOwnHostsReceiveTheSessionId) {
    const std::string news = "/webview/news.html";
    const std::string own = "https://api.example.com/rules";
    // This address starts with the complete name of the game's host, so a plain comparison of the
    // beginning would hand it the session ID.
    const std::string foreign = "https://api.example.com.evil.example/rules";

    // Before the login, there is no session ID.
    EXPECT_EQ(Url(LinkType::Directly, own, "").find("session_id"), std::string::npos);
    // As long as there is no session ID, the player's ID takes its place.
    EXPECT_TRUE(Url(LinkType::ApiCall, news, "AB12").ends_with("&user=AB12"));

    game->SessionID = "S1";
    EXPECT_TRUE(Url(LinkType::ApiCall, news, "AB12")
                    .starts_with("https://api.example.com/webview/news.html?&lang_id="));
    EXPECT_TRUE(Url(LinkType::ApiCall, news, "AB12").ends_with("&session_id=S1"));
    EXPECT_EQ(Url(LinkType::Directly, own, "AB12"), own + "?&session_id=S1");
    EXPECT_EQ(Url(LinkType::Directly, foreign, "AB12"), foreign + "?&user=AB12");

    constexpr auto unknownType = static_cast<LinkType>(4);
    EXPECT_EQ(Url(unknownType, own, "AB12"), "");
}

TEST_F(WebPagesTest, PagesUseThePlayersLanguage) {
    SetTable("m_language", R"([{Id: 3, LanguageKey: "textEng"}, {Id: 6, LanguageKey: "textGer"}])");
    // The row with this Id supplies the folder textGer. It is inserted between the host name,
    // which ends with a slash, and the link, which starts with one.
    TextManager::Instance().NowLangauage = 6;

    EXPECT_EQ(Url(LinkType::AwsS3Call, "/help.html", ""),
              "https://assets.example.com/Webview/textGer/help.html?");

    // Other tests use the same instance, so the language must not stay selected.
    TextManager::Instance() = TextManager();
}

TEST_F(WebPagesTest, OnlyPagesOnTheGamesHostsAreTrusted) {
    // The host name may be followed by a path, a query or nothing.
    for (const char* own :
         {"https://api.example.com/a", "https://api.example.com", "https://assets.example.com?x"})
        EXPECT_TRUE(OXUWebView::IsOnGameHost(own)) << own;

    // The host must match to its end, and so must the scheme and the port. What stands before an
    // '@' is user information, so the fifth address leads to evil.example although it begins like
    // one of the game's. The last one merely continues ".com" to ".common".
    for (const char* foreign : {"", "api.example.com/a", "http://api.example.com/a",
                                "https://api.example.com:81/a", "https://api.example.com@evil.example/",
                                "https://api.example.com\\@evil.example/", "https://api.example.common/"})
        EXPECT_FALSE(OXUWebView::IsOnGameHost(foreign)) << foreign;
}

TEST_F(WebPagesTest, LinksToOtherWebsitesOpenTheBrowser) {
    engine::FakeDevice device;
    // OXUWebView refers to its parts by name, so the three values must match the names of the
    // children.
    files["Scenes/Page"] = R"([{ "name": "Area",
        "OXUWebView": { "WebViewObject": "Page", "LoadingMark": "Loading", "FailedView": "Failed" },
        "children": [{ "name": "Page", "LoadedPage": {} }, { "name": "Loading" }, { "name": "Failed" }] }])";
    engine::World::LoadScene("Page");
    const auto page = engine::World::FindFirst<LoadedPage>();

    // The message is judged by the page that is displayed when it arrives. The two links differ so
    // that the list of opened addresses shows which message was accepted.
    page->OnMessage("https://club.example/shirts");
    page->address = "https://club.example/shirts";
    page->OnMessage("https://club.example/scarves");
    EXPECT_EQ(device.openedAddresses, std::vector<std::string>{"https://club.example/shirts"})
        << "pages that the player has reached through links can't open the browser";

    const auto view = engine::World::FindFirst<OXUWebView>();
    view->Initialize("");
    EXPECT_FALSE(engine::World::Find("Failed")) << "without an address, the view stays empty";
    // The page still has the address on club.example, since its Load does nothing. Its message is
    // accepted now because the view was given an address on the same host.
    view->Initialize("https://club.example/news");
    page->OnMessage("https://club.example/scarves");
    EXPECT_EQ(device.openedAddresses.size(), 2) << "the server has chosen a page on this host";
}

TEST_F(WebPagesTest, TheSupportPageReceivesThePlayersNameAndEmailAddress) {
    engine::FakeDevice device;
    // The address already has a query, so the name and the email address must be appended with '&'
    // instead of a second '?'.
    DeploymentSettings::Set("supportAddress", "https://desk.example.com/new?form=1");

    OpenContactRequest();
    auto dialog = Dialog::DialogObjects.back();
    Run(12);
    dialog->Find("ContactName")->Get<engine::TextInput>()->SetValue("Ann & José");
    // The plus sign must arrive as %2b, because a bare one stands for a space in a query, as in
    // the name. The é becomes two escapes, one for each of its UTF-8 bytes.
    dialog->Find("ContactMail")->Get<engine::TextInput>()->SetValue("a+b@example.com");
    dialog->Get<ButtonDialog>()->OnButton(0);
    // Reset before the ASSERT below, which would leave the test early if it failed.
    DeploymentSettings::Set("supportAddress", "");

    ASSERT_EQ(device.openedAddresses.size(), 1);
    EXPECT_EQ(device.openedAddresses[0],
              "https://desk.example.com/new?form=1&name=Ann+%26+Jos%c3%a9&email=a%2bb%40example.com");
}

}  // namespace
