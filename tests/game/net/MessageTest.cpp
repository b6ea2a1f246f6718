#include "game/net/Message.h"

#include <boost/json.hpp>
#include <fstream>

#include "engine/core/Register.h"
#include "engine/device/FakeDevice.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/net/AccountMessages.h"
#include "game/net/FootballerMessages.h"
#include "game/net/FriendMessages.h"
#include "game/net/NetworkManager.h"
#include "game/net/ShopMessages.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/dialog/ButtonDialog.h"
#include "game/ui/dialog/Dialog.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/SceneBase.h"
#include "tests/engine/web/OneReplyServer.h"
#include "tests/game/net/GameServer.h"

using namespace game;

namespace {

struct PlainScreen : SceneBase {
    BOOST_DESCRIBE_CLASS(PlainScreen, (SceneBase), (), (), ())
};
REGISTER_COMPONENT(PlainScreen)

class MessageTest : public GameServer {
protected:
    MessageTest() { TextManager::Instance().LocalLoad(); }

    // Saves the received requests in the format that check_request_hashes.py reads.
    void Record(const std::string& path) {
        std::ofstream file(path);
        for (const ReceivedRequest& request : requests) {
            boost::json::object headers;
            for (const auto& [name, value] : request.headers) headers[name] = value;
            file << boost::json::object{{"address", request.target},
                                        {"headers", headers},
                                        {"body", request.body}}
                 << "\n";
        }
    }

    using GameServer::Answer;
    // Also sends a hash of the master data in the header of each reply.
    void Answer(const std::string& reply, const std::string& masterDataHash) {
        answer = [=](const auto&, httplib::Response& response) {
            response.set_header("HTTP_X_OXU_MASTERDATAVERSIONHASH", masterDataHash);
            response.set_content(reply, "application/json");
        };
    }

    engine::FakeDevice fakeDevice;
};

TEST_F(MessageTest, SignsRequestsBeforeAndAfterTheLogin) {
    Answer(Reply(0, R"(,"session_id":"s-1","user":null,"login_bonuses":[],"ban_type":2,)"
                    R"("interval_days":3,"region_id":1)"),
           "m7");
    auto login = MessageUserLogin::New({.uuid = "device \"é\"", .language_id = 3});
    Finish(login->Send());
    ASSERT_TRUE(login->IsSuccess && login->IsSuccessConvertJsonToObject);
    EXPECT_FALSE(login->IsBannedUser);
    EXPECT_EQ(login->ServerTime, DateTime(2026, 1, 2, 3, 4, 5));

    auto reply = login->ReceiveData();
    EXPECT_EQ(reply->interval_days, 3);

    GameManager::Instance()->SessionID = reply->session_id;
    GameManager::Instance()->HostName = host;
    UserDataManager::Instance()->UserData = std::make_shared<UserData>(UserData{.id = 42});
    Finish(MessageFinishUserInitTutorial::New()->Send());

    ASSERT_EQ(requests.size(), 2u);
    const ReceivedRequest& beforeLogin = requests[0];
    EXPECT_EQ(beforeLogin.target.find("/api/user/login?client_type=2&client_version=1.0.2&time_stamp=6"), 0u);
    EXPECT_EQ(beforeLogin.target.find("user_id"), std::string::npos);
    EXPECT_EQ(beforeLogin.body, R"({"uuid":"device \"é\"","platform_type":2,"facebook_account":"",)"
                                R"("device_token":"","language_id":3})");
    EXPECT_EQ(beforeLogin.Header("Content-Type"), "application/json");
    EXPECT_EQ(beforeLogin.Header("User-Agent"), "Test Device");
    EXPECT_FALSE(beforeLogin.headers.contains("X-Oxu-SessionId"));
    EXPECT_EQ(beforeLogin.Header("X-Oxu-MASTERDATAVERSIONHASH"), "");

    const ReceivedRequest& afterLogin = requests[1];
    EXPECT_TRUE(afterLogin.target.ends_with("&user_id=42"));
    EXPECT_EQ(afterLogin.body, "{}");
    EXPECT_EQ(afterLogin.Header("X-Oxu-SessionId"), "s-1");
    EXPECT_EQ(afterLogin.Header("X-Oxu-MASTERDATAVERSIONHASH"), "m7");

    const std::string file = (device.path / "requests.jsonl").string();
    Record(file);
    const std::string script = "python3 tests/game/net/check_request_hashes.py " + file;
    EXPECT_EQ(std::system((script + " k1k2k3k4k5 >/dev/null").c_str()), 0);
    EXPECT_NE(std::system((script + " another >/dev/null").c_str()), 0) << "the hashes depend on the key";
}

TEST_F(MessageTest, IgnoresInvalidHashesOfTheMasterData) {
    const std::string validHash = "m7";
    const std::string invalidHashes[] = {"m\x7F", "m 8", std::string(5000, 'm')};

    Answer(Reply(0), validHash);
    Finish(MessageFinishUserInitTutorial::New()->Send());
    for (const std::string& hash : invalidHashes) {
        Answer(Reply(0), hash);
        Finish(MessageFinishUserInitTutorial::New()->Send());
    }
    EXPECT_EQ(SaveDataUtility::GetString(SaveDataUtility::KeyMasterHash), validHash);
}

TEST_F(MessageTest, ReportsTheFirstErrorOfAReply) {
    using enum MessageResultCode;
    const std::string time = R"("time":"2026-01-02 03:04:05")";
    struct {
        std::string reply;
        MessageResultCode code;
        MessageErrorType type;
    } cases[] = {
        // reply, expected code, expected type
        {"", NothingHtml, MessageErrorType::Etc},
        {"[]", WrongJson, MessageErrorType::Etc},
        {"{\"time\"", WrongJson, MessageErrorType::Etc},
        {R"({"result_code":0})", NothingServerTime, MessageErrorType::Etc},
        {"{" + time + "}", NothingResultCode, MessageErrorType::Etc},
        {Reply(10001), UndefinedResultCode, MessageErrorType::Etc},
        {Reply(-1), UndefinedResultCode, MessageErrorType::Etc},
        {Reply(5), static_cast<MessageResultCode>(5), MessageErrorType::Etc},
        {Reply(0), JsonDecodeError, MessageErrorType::Etc},
        {Reply(102), SESSION_ERROR, MessageErrorType::Session},
        {Reply(109), MASTER_VERSION_ERROR, MessageErrorType::Master},
        {Reply(199), MAINTENANCE_ALL, MessageErrorType::Maintenance},
        {Reply(290), USER_BAN_ACCOUNT_PAUSE, MessageErrorType::Ban},
    };

    for (const auto& c : cases) {
        Answer(c.reply);
        auto message = MessageUserGetUserPoint::New();
        auto running = Start(message->Send());
        dialogs.clear();
        WaitForErrorDialog();

        EXPECT_EQ(message->ResultCode, c.code) << c.reply;
        EXPECT_EQ(message->ErrorType, c.type) << c.reply;
        EXPECT_FALSE(message->IsSuccess || message->IsSuccessConvertJsonToObject || message->ReceiveData())
            << c.reply;
        EXPECT_TRUE(running.IsRunning())
            << "Send doesn't return until the error dialog is closed: " << c.reply;

        running.Stop();
    }
}

TEST_F(MessageTest, ShowsADialogForEachKindOfError) {
    GameManager::Instance()->SessionID = "secret";
    auto text = [](const char* key) { return TextManager::Instance().GetString(key); };
    struct {
        int code;
        std::string title, text, button;
    } cases[] = {
        // The dialog contains a hash of the session ID instead of the ID itself.
        {.code = 5, .text = "Error=5 UserID=- SessionID=2bb80d53", .button = "COMMON_BUTTON_CLOSE"},
        {.code = 102, .text = text("NETWORK_ERROR_CONNECT"), .button = "COMMON_BUTTON_CLOSE"},
        {.code = 109, .text = text("NETWORK_ERROR_MASTER_VERSION_OLD"), .button = "COMMON_BUTTON_OK"},
        {.code = 199, .text = text("NETWORK_ERROR_MAINTENANCE"), .button = "COMMON_BUTTON_CLOSE"},
        {.code = 210,
         .title = text("NETWORK_ERROR_USER_BANNED_LV3_CAPTION"),
         .text =
             text("NETWORK_ERROR_USER_BANNED_LV3_MESSAGE0") + text("NETWORK_ERROR_USER_BANNED_LV3_MESSAGE1"),
         .button = "COMMON_BUTTON_CLOSE"},
        {.code = 291,
         .title = text("NETWORK_ERROR_USER_BANNED_LV4_CAPTION"),
         .text =
             text("NETWORK_ERROR_USER_BANNED_LV4_MESSAGE0") + text("NETWORK_ERROR_USER_BANNED_LV4_MESSAGE1"),
         .button = "COMMON_BUTTON_CLOSE"},
    };

    for (const auto& c : cases) {
        Answer(Reply(c.code));
        dialogs.clear();
        auto running = Start(MessageUserGetUserPoint::New()->Send());
        WaitForErrorDialog();

        const ErrorDialog& dialog = dialogs[0];
        EXPECT_EQ(dialog.title, c.title) << c.code;
        EXPECT_EQ(dialog.text, c.text) << c.code;
        // Only the dialogs for banned players have a title. Their single button is the cancel button.
        EXPECT_EQ((c.title.empty() ? dialog.first : dialog.cancel).textID, c.button) << c.code;
        EXPECT_EQ((c.title.empty() ? dialog.cancel : dialog.first).textID, "") << c.code;
        // The flag is set by code 109, and stays set during the following cases.
        EXPECT_EQ(GameManager::Instance()->IsDifferenceMasterHash, c.code >= 109) << c.code;

        running.Stop();
    }
}

TEST_F(MessageTest, TheCallerWaitsForTheLastRetry) {
    files["Scenes/Title"] = R"([{ "name": "Screen", "PlainScreen": {} }])";
    int attempts = 0;
    answer = [&](const auto&, httplib::Response& response) {
        if (++attempts == 1) response.status = 503;
        response.set_content(
            Reply(0, R"(,"user_point":{"id":1,"user_id":2,"cash_point_paid":3,"cash_point_free":4,)"
                     R"("game_point":5,"vitality":6,"vitality_max":7,"vitality_recovered_dt":null})"),
            "application/json");
    };
    auto player = UserDataManager::Instance();
    auto loading = Loading::Instance();
    loading->BeginOperatingLimit(LoadType::Normal);
    LoadingScope screen(LoadingScope::Kind::Lock);

    bool isReceived = false;
    auto running = Start(Keep(player->GetUserPointData(false), isReceived));
    EXPECT_TRUE(loading->IsLoading());

    WaitForErrorDialog();
    EXPECT_FALSE(loading->IsLimit());
    EXPECT_EQ(dialogs[0].text, TextManager::Instance().GetString("NETWORK_ERROR_RETRY"));
    EXPECT_EQ(dialogs[0].cancel.textID, "COMMON_BUTTON_CLOSE");

    Run(3);
    EXPECT_TRUE(running.IsRunning());

    dialogs[0].first.action();
    EXPECT_TRUE(running.IsRunning());

    WaitForEndOf(running);
    EXPECT_FALSE(loading->IsLoading());

    loading->EndOperatingLimit(LoadType::Normal);
    EXPECT_TRUE(loading->IsLimit());  // the LoadingScope `screen` still blocks touches

    screen.Release();
    EXPECT_FALSE(loading->IsLimit());
    EXPECT_TRUE(isReceived);
    EXPECT_EQ(player->GetCoinNum(), 7);  // three paid and four free coins

    ASSERT_EQ(requests.size(), 2u);
    EXPECT_EQ(requests[0].body, requests[1].body);
    EXPECT_NE(requests[0].target, requests[1].target);  // the retry has a new timestamp

    // The dialog offers no retry for a request that may only be sent once.
    AnswerWithStatus(404);
    auto purchase = MessageUserGetUserPoint::New();
    purchase->IsRetryWithConnectionError = false;
    dialogs.clear();
    running = Start(purchase->Send());
    WaitForErrorDialog();
    EXPECT_EQ(dialogs[0].first.textID, "COMMON_BUTTON_CLOSE");
    EXPECT_FALSE(dialogs[0].cancel.action);
}

TEST_F(MessageTest, OneRetryRepeatsAllFailedRequests) {
    ErrorDialog::Open = nullptr;
    AnswerWithStatus(503);
    auto first = Start(MessageFinishUserInitTutorial::New()->Send());
    WaitUntil([] { return !Dialog::DialogObjects.empty(); });
    auto second = Start(MessageFinishUserInitTutorial::New()->Send());
    WaitUntil([&] { return requests.size() == 2 && !NetworkManager::IsProcess(); });
    Run(30);
    ASSERT_EQ(Dialog::DialogObjects.size(), 1u);

    Answer(Reply(0));
    Dialog::DialogObjects.back()->Get<ButtonDialog>()->OnButton(0);
    WaitForEndOf(first);
    WaitForEndOf(second);
    EXPECT_EQ(requests.size(), 4u);
}

TEST_F(MessageTest, DistinguishesServerFailuresFromLostConnections) {
    AnswerWithStatus(500);
    auto message = MessageUserGetUserPoint::New();
    auto running = Start(message->Send());
    WaitForErrorDialog();
    EXPECT_EQ(message->ResultCode, MessageResultCode::InternalServerError);
    EXPECT_EQ(dialogs[0].text, "Error=20500 UserID=- SessionID=nothing");

    AnswerWithStatus(507);
    dialogs.clear();
    running = Start(MessageUserGetUserPoint::New()->Send());
    WaitForErrorDialog();
    EXPECT_EQ(dialogs[0].text, TextManager::Instance().GetString("ERROR_STORAGE_FULL"));
    EXPECT_EQ(dialogs[0].first.textID, "COMMON_BUTTON_RETRY");

    // The text is in the language of the device.
    fakeDevice.languageCode = "zh-TW";
    DeploymentSettings::Set("apiHosts", R"({"QVT_Production":"http://127.0.0.1:1"})");
    message = MessageUserGetUserPoint::New();
    running = Start(message->Send());
    WaitUntil([&] { return dialogs.size() == 2; });
    EXPECT_EQ(message->ErrorType, MessageErrorType::Connect);
    EXPECT_EQ(dialogs[1].text, TextManager::Instance().GetString("NETWORK_ERROR_RETRY_CN"));

    fakeDevice.languageCode = "ja-JP";
    NetworkManager::Instance()->DebugForceErrorTimeout = true;
    running = Start(message->Send());
    WaitUntil([&] { return dialogs.size() == 3; });
    EXPECT_EQ(dialogs[2].text, TextManager::Instance().GetString("NETWORK_ERROR_RETRY_JP"));
    EXPECT_EQ(NetworkManager::LastError(), "CLIENT REQUEST TIMEOUT");
    EXPECT_FALSE(NetworkManager::IsProcess());
}

TEST_F(MessageTest, ClosingAnErrorLeadsToTheTitle) {
    files["Scenes/Home"] = files["Scenes/Title"] = R"([{ "name": "Screen", "PlainScreen": {} }])";
    engine::World::LoadScene("Home");
    Run(5);
    const auto screen = engine::World::Find("Screen");

    Answer(Reply(MessageResultCode::MAINTENANCE_ALL));
    auto message = MessageUserGetUserPoint::New();
    auto running = Start(message->Send());
    WaitForErrorDialog();
    dialogs[0].first.action();
    WaitForEndOf(running);
    EXPECT_FALSE(message->IsSuccess);
    EXPECT_FALSE(screen) << "the screen's dialogs would appear over the title";
    WaitUntil([] { return GameSceneManager::Instance()->CurrentSceneName() == GameSceneName::Title; });
}

// If a scene change removes a request's error dialog, the request must fail instead of waiting forever.
TEST_F(MessageTest, ARemovedErrorDialogEndsItsRequest) {
    ErrorDialog::Open = nullptr;
    Answer(Reply(MessageResultCode::MAINTENANCE_ALL));
    auto message = MessageUserGetUserPoint::New();
    auto running = Start(message->Send());
    WaitUntil([] { return !Dialog::DialogObjects.empty(); });
    Run(30);
    EXPECT_TRUE(running.IsRunning());

    // The dialog also stands for later errors. Outdated master tables are downloaded again nevertheless.
    Answer(Reply(MessageResultCode::MASTER_VERSION_ERROR));
    auto later = Start(MessageUserGetUserPoint::New()->Send());
    WaitUntil([] { return GameManager::Instance()->IsDifferenceMasterHash; });
    EXPECT_EQ(Dialog::DialogObjects.size(), 1u);

    Dialog::DestroyAll();
    WaitForEndOf(running);
    WaitForEndOf(later);
    EXPECT_FALSE(message->IsSuccess);
}

TEST_F(MessageTest, ExpectedCodesBecomeFlags) {
    auto send = [this](auto message, int code) {
        Answer(Reply(code));
        Finish(message->Send());
        EXPECT_TRUE(message->IsSuccess && message->IsSuccessConvertJsonToObject) << code;
        EXPECT_EQ(static_cast<int>(message->ResultCode), code);
        return message;
    };

    auto login = send(MessageUserLogin::New({}), 105);
    EXPECT_TRUE(login->IsNotFoundUser);
    EXPECT_FALSE(login->IsAlreadyExist || login->IsBannedUser || login->ReceiveData());

    login = send(MessageUserLogin::New({}), 291);
    EXPECT_TRUE(login->IsBannedUser);
    EXPECT_EQ(login->IsBannedType, MessageUserLogin::BanType::Suspension);
    EXPECT_EQ(send(MessageRequestFriend::New({}), 1106)->IsResultCode, MessageResultCode::FRIEND_PLAYER_FULL);
    EXPECT_TRUE(dialogs.empty());

    Answer(Reply(1105));  // an error code that the request class doesn't handle
    auto running = Start(MessageRequestFriend::New({})->Send());
    WaitForErrorDialog();
}

TEST_F(MessageTest, MasterDataIsStoredAsBytes) {
    answer = [](const auto&, httplib::Response& response) {
        response.set_content(std::string("\0PK", 3), "application/octet-stream");
    };
    auto message = MessageGetMasterData::New();
    message->IsBinaryReceive = true;
    Finish(message->Send());

    EXPECT_TRUE(message->IsSuccess);
    EXPECT_EQ(GameManager::Instance()->MasterBinaryData, (std::vector<std::uint8_t>{0, 'P', 'K'}));
}

TEST_F(MessageTest, ContinuesWhenItsCallerIsStopped) {
    Answer(Reply(MessageResultCode::MAINTENANCE_ALL));
    auto caller = Start(MessageUserGetUserPoint::New()->Send());
    caller.Stop();
    WaitForErrorDialog();
}

// A background request shows errors only while the player is waiting for its result.
TEST_F(MessageTest, BackgroundErrorsDontDisturbThePlayer) {
    Answer(Reply(MessageResultCode::MAINTENANCE_ALL));
    auto send = [this](RequestMode mode) {
        auto message = MessageUserGetUserPoint::New();
        message->SetMode(mode);
        return Start(message->Send());
    };

    auto caller = send(RequestMode::Background);
    EXPECT_FALSE(Loading::Instance()->IsLimit());

    WaitForErrorDialog();
    caller.Stop();

    dialogs.clear();
    caller = send(RequestMode::Background);
    caller.Stop();
    WaitUntil([] { return !NetworkManager::IsProcess(); });
    Run(3);
    EXPECT_TRUE(dialogs.empty());

    caller = send(RequestMode::Silent);
    WaitForEndOf(caller);
    EXPECT_TRUE(dialogs.empty()) << "silent requests never show errors";
}

// If the server closes a connection without a reply, it may already have processed the request. Only
// read-only requests are repeated without asking the player.
TEST_F(MessageTest, OnlyReadRequestsAreRepeatedAutomatically) {
    OneReplyServer server(
        Reply(0, R"(,"user_items":null,"user_footballers":null,"user_point":null,"user_presents":null)"));
    DeploymentSettings::Set("apiHosts", R"({"QVT_Production":")" + server.Address() + R"("})");
    // Sends a message whose first attempt gets no reply. Returns the number of attempts.
    const auto attemptsOf = [&](std::shared_ptr<Message> message) {
        Finish(MessageGetNewPresentNum::New()->Send());
        server.TakeRequests();
        Finish(message->Send());
        EXPECT_TRUE(message->IsSuccess);
        return server.TakeRequests().size();
    };

    EXPECT_EQ(attemptsOf(MessageGetNewPresentNum::New()), 2u);
    EXPECT_EQ(attemptsOf(MessageItemGetPresent::New({.ids = {1}})), 1u);
    EXPECT_EQ(attemptsOf(MessageFinishUserInitTutorial::New()), 1u);
    EXPECT_TRUE(dialogs.empty());
}

// Training consumes footballers. If a repeated training request fails because these footballers are unknown,
// the first attempt has succeeded.
TEST_F(MessageTest, UnknownFootballersInARetryMeanThatTheFirstAttemptSucceeded) {
    const std::string unknownFootballers = Reply(222);

    Answer(unknownFootballers);
    auto message = MessageUserExecReinforce::New({.base_id = 1, .target_ids = {2}});
    auto running = Start(message->Send());
    WaitForErrorDialog();
    EXPECT_FALSE(message->IsAlreadyApplied);

    running.Stop();

    dialogs.clear();
    AnswerWithStatus(503);
    message = MessageUserExecReinforce::New({.base_id = 1, .target_ids = {2}});
    running = Start(message->Send());
    WaitForErrorDialog();
    Answer(unknownFootballers);
    dialogs[0].first.action();  // repeats the request
    WaitForEndOf(running);
    EXPECT_TRUE(message->IsSuccess && message->IsAlreadyApplied);
    EXPECT_EQ(dialogs.size(), 1u);
}

// If the server refuses a repeated request, the first attempt may have succeeded. The dialog says so instead
// of reporting a failure.
TEST_F(MessageTest, ARefusedRetryIsNotReportedAsAFailure) {
    AnswerWithStatus(503);
    auto running = Start(MessageBreakFriendship::New({.partner_user_id = 2})->Send());
    WaitForErrorDialog();
    Answer(Reply(3));
    dialogs[0].first.action();  // repeats the request
    WaitUntil([&] { return dialogs.size() == 2; });

    EXPECT_TRUE(
        dialogs[1].text.starts_with(TextManager::Instance().GetString("NETWORK_ERROR_MAY_HAVE_COUNTED")));
}

}  // namespace
