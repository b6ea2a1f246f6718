/*
 * Runs login, registration, account transfer and social login against a simulated server. A test
 * sets the reply with Answer and starts a routine. It either lets Finish run the routine to its
 * end, or keeps the handle from Start to press dialog buttons while the routine waits. Then it
 * checks the outcome, the saved values and the recorded requests. Singletons, settings and static
 * fields outlive a single test, so the fixture resets some of them first.
 */
#include <signal.h>
#include <sys/resource.h>

#include <boost/json.hpp>

#include "engine/device/FakeDevice.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "game/core/TextManager.h"
#include "game/net/AccountMessages.h"
#include "game/net/FBData.h"
#include "game/net/JsonUtility.h"
#include "game/net/club/UserDataManager.h"
#include "game/settings/account/FacebookManager.h"
#include "game/settings/account/HowToLoginDialog.h"
#include "game/settings/account/MigrationDialogs.h"
#include "game/settings/notifications/AWSPushNotification.h"
#include "tests/game/net/GameServer.h"

using namespace game;
using Area = ButtonDialog::ButtonAreaType;

namespace {

constexpr int guest = 0, facebookAccount = 1, transfer = 2;  // numbers of the buttons in HowToLoginDialog

// Returns the server's reply to a successful login.
std::string LoggedInReply(int clubLevel = 1, List<LoginBonusData> bonuses = Empty) {
    MessageUserLogin::MessageReceiveData reply;
    reply.session_id = "S1";
    reply.user = std::make_shared<UserData>();
    reply.user->id_game = "AB12CD34E";
    reply.user->level = clubLevel;
    reply.login_bonuses = std::move(bonuses);
    // The message structure supplies the login fields; the time and the result code are added to
    // the JSON object by hand.
    boost::json::object json = JsonUtility::ToJson(reply);
    json["time"] = "2026-01-02 03:04:05";
    json["result_code"] = 0;
    return boost::json::serialize(json);
}

class LoginTest : public GameServer {
protected:
    LoginTest() {
        DeploymentSettings::Set("pushSender", "");
        // This field is static, so a guest login in one test would carry over into the next.
        HowToLoginDialog::IsGuest = false;
        TextManager::Instance().LocalLoad();  // resets the language that an earlier test may have set
        game = GameManager::Instance();
    }

    // Presses a button of the topmost dialog.
    void Press(Area button) {
        // The dialog may open only after a reply has arrived, so this waits for it before the
        // button is pressed.
        WaitUntil([] { return !Dialog::DialogObjects.empty(); });
        Run(20);
        Dialog::DialogObjects.back()->Get<ButtonDialog>()->OnButton(static_cast<int>(button));
        Run(20);
    }
    // Returns the value of a string field in the last request.
    std::string SentValue(const std::string& key) {
        const std::string& body = requests.back().body;
        // Skips the opening quote, the key and the three characters between key and value. For
        // uuid, the value starts 4 + 4 = 8 characters after the match. The key must be in the body
        // with a string value, because a failed search isn't handled.
        std::size_t start = body.find("\"" + key + "\":\"") + key.size() + 4;
        return body.substr(start, body.find('"', start) - start);
    }

    engine::Ptr<GameManager> game;
};

TEST_F(LoginTest, WebPagesUseHttps) {
    // Only the scheme at the start is replaced, so "http" at the end of the first path stays. A
    // host without a scheme gets https, while the local address keeps http.
    struct {
        const char *assetHost, *pages;
    } cases[] = {
        // asset host, expected address of the web pages
        {"http://assets.example.com/http", "https://assets.example.com/http/Webview/"},
        {"https://assets.example.com", "https://assets.example.com/Webview/"},
        {"assets.example.com", "https://assets.example.com/Webview/"},
        {"http://127.0.0.1:8502", "http://127.0.0.1:8502/Webview/"},
    };

    for (auto [assetHost, pages] : cases) {
        game->HostName.clear();
        Answer(Reply(0, R"(,"release_version":"1","store_url":"","hostname":"h","assetbundle_hostname":")" +
                            std::string(assetHost) + "\""));
        Finish(game->GetServerInfoAPI());
        EXPECT_EQ(game->WebviewHostName, pages) << assetHost;
    }
}

TEST_F(LoginTest, OutdatedClientOpensTheStore) {
    engine::FakeDevice phone;
    // Release version 2 makes this client outdated, whereas version 1 in the test above lets the
    // routine finish without a dialog.
    Answer(Reply(0, R"(,"release_version":"2","store_url":"https://store.example.com/club","hostname":"")"
                    R"(,"assetbundle_hostname":"")"));

    auto start = Start(game->GetServerInfoAPI());
    Press(Area::OK);
    EXPECT_EQ(phone.openedAddresses, std::vector<std::string>{"https://store.example.com/club"});

    // The test needs only the opened address, so it stops the routine instead of waiting for its
    // end.
    start.Stop();
}

TEST_F(LoginTest, AnotherClubDoesntInheritTheLoginBonusesOrTheChallengeTab) {
    Answer(Reply(MessageResultCode::USER_NOT_FOUND));
    EXPECT_EQ(Finish(game->StartLoginAPI(nullptr)), LoginOutcome::NotFound);
    EXPECT_FALSE(game->IsSession());

    Answer(LoggedInReply());
    EXPECT_EQ(Finish(game->StartLoginAPI(nullptr)), LoginOutcome::Done);
    EXPECT_EQ(game->SessionID, "S1");
    EXPECT_EQ(SaveDataUtility::GetString(SaveDataUtility::KeyUserID), "AB12CD34E");
    // The list can be null, so the test must end here before the next line dereferences it.
    ASSERT_TRUE(game->LoginBonusDataList());
    EXPECT_TRUE(game->LoginBonusDataList()->empty());
    EXPECT_EQ(SaveDataUtility::GetInt(SaveDataUtility::KeyFirstScout), 1) << "a new club has a free draw";

    // The reply still contains AB12CD34E, so changing the saved ID is enough to make the next
    // login look like a change of club.
    SaveDataUtility::Set(SaveDataUtility::KeyUserID, "FG56HI78J");  // the last login was for another club
    game->mySelectedDifficult = 1;
    auto bonus = std::make_shared<LoginBonusData>();
    bonus->login_bonus = std::make_shared<LoginBonus>();
    // Level 2 is what marks this club as not new: the first reply had the default level 1 and set
    // KeyFirstScout to 1, and this one has to set it back to 0.
    Answer(LoggedInReply(2, {bonus}));
    Finish(game->StartLoginAPI(nullptr));
    EXPECT_EQ(game->LoginBonusDataList()->size(), 1u);
    EXPECT_EQ(game->mySelectedDifficult, 0);
    EXPECT_EQ(SaveDataUtility::GetInt(SaveDataUtility::KeyFirstScout), 0);
}

TEST_F(LoginTest, TitleScreenShowsTheUserIDAfterTheFirstLogin) {
    SaveDataUtility::Set(SaveDataUtility::KeyRegisterd, 1);
    // The constructor of the fixture loads the texts again, so this language doesn't affect later
    // tests.
    TextManager::Instance().NowLangauage = 7;
    Answer(LoggedInReply());
    Finish(game->StartLoginAPI(nullptr));
    EXPECT_NE(requests.back().body.find(R"("language_id":7)"), std::string::npos);

    engine::World::LoadScene("Title");
    Run(5);

    EXPECT_EQ(engine::World::Find("UserID")->Get<engine::Text>()->GetText(), "User ID: AB12CD34E");
    EXPECT_EQ(engine::World::Find("Version")->Get<engine::Text>()->GetText(),
              std::string("Version: ") + BuildDefine::RevisionNumber);
}

TEST_F(LoginTest, LoginFailsIfTheReplyContainsNoPlayer) {
    Answer(Reply(
        0,
        R"(,"session_id":"S1","user":null,"login_bonuses":[],"ban_type":0,"interval_days":0,"region_id":1)"));
    // The result code is 0 and there is a session ID, but without a user the login must neither
    // succeed nor leave a session behind.
    EXPECT_EQ(Finish(game->StartLoginAPI(nullptr)), LoginOutcome::Failed);
    EXPECT_FALSE(game->IsSession());
    EXPECT_FALSE(Dialog::DialogObjects.empty());
}

TEST_F(LoginTest, BannedPlayerSeesANoticeAndIsNotLoggedIn) {
    constexpr Area contact = Area::Area1, close = Area::Area3;
    engine::FakeDevice phone;
    // The order matters. Closing comes first and must open no page, which the check at the start
    // of the second round confirms. Only then does the contact button open the one address that is
    // expected after the loop.
    for (Area button : {close, contact}) {
        Answer(Reply(MessageResultCode::USER_BAN_ACCOUNT_SUSPENSION));
        auto login = Start(game->StartLoginAPI(nullptr));
        EXPECT_TRUE(phone.openedAddresses.empty());
        Press(button);
        WaitForEndOf(login);

        EXPECT_FALSE(game->IsSession());
        // If the flag stayed set after a refusal, the login would still count as busy.
        EXPECT_FALSE(game->IsBusyLoginAPI);
    }
    EXPECT_EQ(phone.openedAddresses, std::vector{TextOf("URL_CONTACT")});
}

TEST_F(LoginTest, LoginContinuesIfThePushServiceDoesntReply) {
    DebugLogCapture log;
    engine::SceneObject::New("Push")->AddComponent<Velmo::Push::AWSPushNotification>();
    DeploymentSettings::Set("pushSender", "1234");
    Answer(LoggedInReply());

    DeploymentSettings::Set("pushToken", "token-of-this-phone");
    // The reply set above serves both logins of this test, so only the push token differs between
    // them.
    Finish(game->StartLoginAPI(nullptr));
    EXPECT_EQ(SentValue("device_token"), "token-of-this-phone");
    EXPECT_FALSE(log.Contains("token-of-this-phone"));

    DeploymentSettings::Set("pushToken", "silent");  // the push service never replies
    // Finish has to return although no token arrives; the login is then sent with an empty token.
    Finish(game->StartLoginAPI(nullptr));
    EXPECT_EQ(SentValue("device_token"), "");
}

TEST_F(LoginTest, SomeRefusalsCountAsRegistered) {
    const auto robin = std::make_shared<FBData::FBMyUser>(FBData::FBMyUser{"Robin", "7"});
    struct {
        int code;
        std::shared_ptr<FBData::FBMyUser> account;
        bool isRegistered;
    } const cases[] = {
        {.code = 0, .isRegistered = true},
        {.code = 4001, .isRegistered = true},  // an error in the championship
        {.code = 202, .isRegistered = true},   // this device already has a club
        {.code = 202, .account = robin, .isRegistered = true},
        {.code = 204, .isRegistered = false},  // the club name is taken
        {.code = 243, .isRegistered = false},  // the club name isn't allowed
    };

    for (const auto& [code, account, isRegistered] : cases) {
        // A successful case leaves 1 here, so the value is reset to show what the current reply
        // does. KeyFirstScout isn't reset, yet it must be 0 again when a refusal such as 204
        // follows a successful case.
        SaveDataUtility::Set(SaveDataUtility::KeyRegisterd, -1);
        Answer(Reply(code));
        EXPECT_EQ(Finish(game->RegisterUserDataAPIIfneeded(account)), isRegistered) << code;
        EXPECT_EQ(SaveDataUtility::GetInt(SaveDataUtility::KeyRegisterd), isRegistered ? 1 : -1) << code;
        EXPECT_EQ(SaveDataUtility::GetInt(SaveDataUtility::KeyFirstScout), isRegistered ? 1 : 0) << code;
        // This also holds for the case with Robin's account: its name isn't used as the name that
        // is sent.
        EXPECT_TRUE(SentValue("name").starts_with("test")) << code;
    }
}

TEST_F(LoginTest, LoginDialogCallsItsCallbackOnlyOnce) {
    int done = 0;
    int cancelled = 0;
    // The counters live outside this function and are never reset, so the expected pairs are
    // totals over both dialogs.
    auto open = [&] {
        auto dialog = HowToLoginDialog::Generate();
        dialog->SetCloseCallback([&] { ++done; });
        dialog->SetCancelCallback([&] { ++cancelled; });
        dialog->RequestBegin();
        Run(20);
        return dialog;
    };

    auto dialog = open();
    Dialog::ClearLastDialog();  // has the same effect as the back key
    Dialog::ClearLastDialog();
    Run(30);
    // The pointer becomes false once the dialog has been destroyed.
    EXPECT_FALSE(dialog);
    EXPECT_EQ(std::pair(done, cancelled), std::pair(0, 1));

    dialog = open();
    dialog->OnClickLoginButton(guest);
    dialog->OnClickLoginButton(transfer);  // ignored
    Dialog::ClearLastDialog();
    Run(30);
    EXPECT_FALSE(dialog);
    // The guest button raises done from 0 to 1. The later transfer click and the closing add
    // nothing, so cancelled keeps the 1 from the first dialog.
    EXPECT_EQ(std::pair(done, cancelled), std::pair(1, 1));
    EXPECT_TRUE(HowToLoginDialog::IsGuest);
}

TEST_F(LoginTest, TransferDataIsCreatedAfterAConfirmation) {
    DebugLogCapture log;
    Answer(Reply(0, R"(,"change_id":"7KQX42MD9","change_password":"floodlight")"));

    CheckMigrationDialog::GenerateCheckMigration()->RequestBegin();
    Press(Area::Cancel);
    // Cancelling must close the dialog without a request, since the reply for new transfer data is
    // already waiting.
    EXPECT_TRUE(Dialog::DialogObjects.empty());
    EXPECT_TRUE(requests.empty());

    CheckMigrationDialog::GenerateCheckMigration()->RequestBegin();
    Press(Area::OK);
    WaitUntil([&] {
        auto id = engine::World::Find("TransferID");
        // The text object doesn't exist until the result dialog has opened, so it is looked up
        // again each time and checked before use.
        return id && id->Get<engine::Text>()->GetText() == "7KQX42MD9";
    });
    EXPECT_EQ(engine::World::Find("TransferPassword")->Get<engine::TextInput>()->GetValue(), "floodlight");
    // The password gives access to the club, so it must not appear in the log.
    EXPECT_FALSE(log.Contains("floodlight"));
}

TEST_F(LoginTest, SocialLoginLastsUntilTheLogout) {
    DeploymentSettings::Set("socialLogin", "success");
    DeploymentSettings::Set("socialAccount", R"({"name":"Robin Vale","id":"70010042"})");
    auto facebook = FacebookManager::Instance();

    auto login = Start(facebook->FaceBookLoginProcess(nullptr));
    Press(Area::OK);  // confirms the login
    Press(Area::OK);  // closes the dialog that reports the successful login
    WaitForEndOf(login);
    EXPECT_TRUE(facebook->HasProfile());
    EXPECT_EQ(facebook->GetMyFacebookUser()->id, "70010042");

    // The player is still logged in, so no dialog opens.
    Finish(facebook->FaceBookLoginProcess(nullptr));
    // No button was pressed here, so Finish could return only because the login needed no
    // confirmation.
    EXPECT_TRUE(facebook->HasProfile());

    facebook->Logout();
    EXPECT_EQ(facebook->GetMyFacebookUser(), nullptr);

    login = Start(facebook->FaceBookLoginProcess(nullptr));
    // The logout has removed the profile, so the confirmation opens again and can be declined.
    Press(Area::Cancel);
    WaitForEndOf(login);
    EXPECT_FALSE(facebook->HasProfile());
}

TEST_F(LoginTest, InvalidSocialAccountLeadsBackToTheLoginDialog) {
    engine::Preferences::SetInt("SocialNetworkSession", 1);
    SaveDataUtility::Set(SaveDataUtility::KeyMigrationState, 2);
    // None of these accounts has a usable profile: the first is empty text, the second an object
    // without fields, and the third an array instead of an object.
    for (const char* account : {"", "{}", "[1]"}) {
        SCOPED_TRACE(account);
        DeploymentSettings::Set("socialAccount", account);
        auto login = Start(game->FlowProcessFromTapToStart(true));
        Press(Area::OK);  // closes the error dialog
        auto choice = engine::World::FindAll<HowToLoginDialog>();
        // Stops the test if the dialog is missing or open twice, because choice[0] is used below.
        ASSERT_EQ(choice.size(), 1u);

        choice[0]->OnClickLoginButton(facebookAccount);
        Press(Area::OK);
        EXPECT_TRUE(login.IsRunning());
        // The same dialog survives the failed attempt and the flow still waits for it, so the
        // player can choose another way to log in.
        EXPECT_TRUE(choice[0]);
        EXPECT_TRUE(requests.empty());

        // The flow is still waiting for a choice, so it is stopped before its dialogs are
        // destroyed.
        login.Stop();
        Dialog::DestroyAll();
        Run(5);
    }
}

// Simulates a full disk: while this object exists, the process can't write to files.
struct FullDisk {
    FullDisk() {
        // Exceeding the size limit raises this signal, which ends the process by default. If it is
        // ignored, the write fails with an error that the game can handle.
        signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &oldLimit);
        // Only the soft limit becomes 0. The hard limit stays as it was, because a process without
        // privileges couldn't raise it again in the destructor.
        rlimit none{0, oldLimit.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &oldLimit); }
    rlimit oldLimit;
};

TEST_F(LoginTest, DoesntLogInIfTheIdentifierCantBeSaved) {
    SaveDataUtility::SetUUID(SaveDataUtility::NewUUID());
    {
        // Lasts until the end of this block, so the registration below can write to the disk
        // again.
        FullDisk disk;
        for (bool isNew : {false, true}) {
            SCOPED_TRACE(isNew ? "new player" : "known player");
            auto flow = isNew ? Start(game->NewUserCreate()) : Start(game->FlowProcessFromTapToStart(false));
            WaitUntil([] { return !Dialog::DialogObjects.empty(); });
            const auto text = Dialog::DialogObjects.back()->Find("Text")->Get<engine::Text>();
            EXPECT_TRUE(text->GetText().starts_with("The storage is full."));

            Press(Area::OK);
            EXPECT_FALSE(flow.IsRunning());
            // An identifier that exists only in memory would be lost at the next start, and the
            // club registered with it would be out of reach. So nothing may be sent before it is
            // saved.
            EXPECT_TRUE(requests.empty());
        }
    }

    Answer(Reply(0));
    Finish(game->RegisterUserDataAPIIfneeded(nullptr));
    const std::string registeredIdentifier = SentValue("uuid");
    SaveDataUtility::Initialize();  // simulates a restart
    // Initialize reads the saved data again, so this compares the identifier on the device with
    // the one the server received.
    EXPECT_EQ(SaveDataUtility::GetUUID(), registeredIdentifier);
}

}  // namespace
