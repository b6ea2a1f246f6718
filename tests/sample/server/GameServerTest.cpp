#include <gtest/gtest.h>
#include <httplib.h>

#include <boost/json.hpp>
#include <fstream>

#include "engine/core/Register.h"
#include "engine/web/WebRequest.h"
#include "game/core/SceneBase.h"
#include "game/net/AccountMessages.h"
#include "game/net/FootballerMessages.h"
#include "game/net/JsonUtility.h"
#include "game/net/ProfileMessages.h"
#include "sample/SampleWorld.h"
#include "tests/game/core/Stage.h"

using namespace game;

namespace {

struct ServerTestScreen : SceneBase {
    BOOST_DESCRIBE_CLASS(ServerTestScreen, (SceneBase), (), (), ())
};
REGISTER_COMPONENT(ServerTestScreen)

// The client's requests against the sample world.
class ClientAndServer : public Stage {
protected:
    ClientAndServer() {
        std::string file = device.path / "deployment.json";
        std::ofstream(file) << world.Settings();
        DeploymentSettings::Load(file);
        files["Scenes/Title"] = R"([{ "name": "Screen", "ServerTestScreen": {} }])";
        engine::World::LoadScene("Title");
        Run(2);
    }

    template <class M>
    std::shared_ptr<M> Send(std::shared_ptr<M> message) {
        auto sending = GameManager::Instance()->StartRoutine(message->Send());
        for (int i = 0; i < 500 && sending.IsRunning(); i++) {
            engine::WaitForWebRequests(20);
            Run(1);
        }
        return message;
    }

    void LogIn() {
        auto login = Send(MessageUserLogin::New({.uuid = "device-1"}));
        ASSERT_TRUE(login->IsSuccess && !login->IsNotFoundUser);
        GameManager::Instance()->SessionID = login->ReceiveData()->session_id;
        player = login->ReceiveData()->user->id;
    }

    sample::SampleWorld world;
    int player = 0;
};

TEST_F(ClientAndServer, ANewPlayerRegistersAndPlaysOn) {
    EXPECT_TRUE(Send(MessageUserLogin::New({.uuid = "device-1"}))->IsNotFoundUser);

    MessageUserRegisterUser::MessageSendData club{.uuid = "device-1", .name = "Port Halvek"};
    EXPECT_TRUE(Send(MessageUserRegisterUser::New(club))->IsRegisteredSameName);
    club.name = "Cheaters";
    EXPECT_TRUE(Send(MessageUserRegisterUser::New(club))->IsNGWordIsUsedByClubNameChange);
    club.name = "Lantern FC";
    auto registered = Send(MessageUserRegisterUser::New(club));
    EXPECT_TRUE(registered->IsSuccess);
    EXPECT_EQ(registered->ResultCode, MessageResultCode::Success);
    EXPECT_TRUE(Send(MessageUserRegisterUser::New(club))->IsAlreadyExist);

    LogIn();
    auto footballers = Send(MessageUserGetUserFootballerList::New())->ReceiveData()->footballers;
    EXPECT_EQ(footballers.size(), 18u);
    auto teams = Send(MessageUserGetAllUserTeam::New())->ReceiveData();
    ASSERT_EQ(teams->user_teams.size(), 4u);
    EXPECT_EQ(teams->user_teams[0]->user_footballer1_id, footballers[0]->id);
    EXPECT_EQ(teams->user_teams[0]->user_footballer_gk_id, footballers[10]->id);
    auto home = Send(MessageGetHomeInfo::New({.language_id = 2}))->ReceiveData();
    EXPECT_EQ(home->user_info_list->next_challenge_match->challenge_match_id, 1101);
    EXPECT_GT(home->user_info_list->opponent_ovr, 400);
    EXPECT_FALSE(home->home_banners.empty());
}

TEST_F(ClientAndServer, TrainingTakesMaterialsAndMoney) {
    world.Command("know");
    LogIn();
    auto footballers = Send(MessageUserGetUserFootballerList::New())->ReceiveData()->footballers;
    int cash = Send(MessageUserGetUserPoint::New())->ReceiveData()->user_point->game_point;
    int base = footballers[0]->id, material = footballers[17]->id;

    // All of them play in the championship.
    auto refused = Send(MessageUserExecReinforce::New({.base_id = base, .target_ids = {material}}));
    EXPECT_TRUE(refused->IsAlreadyExist);

    auto teams = Send(MessageUserGetAllUserTeam::New())->ReceiveData()->user_teams;
    auto team = std::make_shared<MatchTeam>();
    for (const auto& saved : teams)
        if (saved->team_type == 2) {
            boost::json::object fields = JsonUtility::ToJson(*saved);
            fields["myPath"] = boost::json::array();
            ASSERT_TRUE(JsonUtility::JsonToObject(fields, *team));
            team->id = saved->id;
        }
    team->user_footballer_bench7_id = 0;
    auto save = Send(MessageUserSaveUserTeam::New({.team_id = team->id, .team = team}));
    ASSERT_TRUE(save->IsSuccess);
    EXPECT_EQ(save->ReceiveData()->user_team->user_footballer_bench7_id, 0);

    auto trained =
        Send(MessageUserExecReinforce::New({.base_id = base, .target_ids = {material}}))->ReceiveData();
    ASSERT_TRUE(trained);
    ASSERT_EQ(trained->user_footballers.size(), 2u);
    EXPECT_GT(trained->user_footballers[0]->exp, footballers[0]->exp);
    EXPECT_EQ(trained->user_footballers[1]->delete_stat, UserFootballer::DeleteFlag::ComposeDelete);
    EXPECT_LT(trained->user_point->game_point, cash);
    EXPECT_EQ(Send(MessageUserGetUserFootballerList::New())->ReceiveData()->footballers.size(),
              footballers.size() - 1);
}

TEST_F(ClientAndServer, AccountsMoveBetweenDevices) {
    auto sample = boost::json::parse([] {
                      std::ifstream file("sample/deployment.json");
                      return std::string(std::istreambuf_iterator<char>(file), {});
                  }())
                      .at("sampleAccount");
    MessageUserChangeUser::MessageSendData move{.uuid = "device-1",
                                                .change_id = std::string(sample.at("changeId").as_string()),
                                                .change_password = "guessed"};
    EXPECT_TRUE(Send(MessageUserChangeUser::New(move))->IsWrongInputValue);
    move.change_password = std::string(sample.at("changePassword").as_string());
    auto moved = Send(MessageUserChangeUser::New(move));
    EXPECT_TRUE(moved->IsSuccess && !moved->IsWrongInputValue);
    LogIn();

    auto issued = Send(MessageSetUserChangePass::New())->ReceiveData();
    move = {.uuid = "device-2", .change_id = issued->change_id, .change_password = issued->change_password};
    EXPECT_EQ(Send(MessageUserChangeUser::New(move))->ResultCode, MessageResultCode::Success);
    EXPECT_TRUE(Send(MessageUserLogin::New({.uuid = "device-1"}))->IsNotFoundUser);
    EXPECT_EQ(Send(MessageUserLogin::New({.uuid = "device-2"}))->ReceiveData()->user->id, player);
    EXPECT_TRUE(Send(MessageUserChangeUser::New(move))->IsWrongInputValue) << "credentials count once";
}

// What a client sends and gets, written down by hand.
class RawServer : public testing::Test {
protected:
    RawServer() {
        auto settings = boost::json::parse(world.Settings());
        std::string address(settings.at("apiHosts").at("QVT_Production").as_string());
        client = std::make_unique<httplib::Client>(address);
    }

    boost::json::object Post(const std::string& target, const std::string& body, const std::string& hash,
                             httplib::Headers headers = {}) {
        headers.emplace("X-Oxu-RequestHash", hash);
        auto reply = client->Post(target.c_str(), headers, body, "application/json");
        if (!reply || reply->status != 200) return {{"status", reply ? reply->status : 0}};
        masterHash = reply->get_header_value("HTTP_X_OXU_MASTERDATAVERSIONHASH");
        return boost::json::parse(reply->body).as_object();
    }

    const std::string info =
        "/api/app/get_server_info?client_type=2&client_version=1.0.2&time_stamp=639343583330000000";
    const std::string infoBody = R"({"platform_type":2,"client_version":"1.0.2"})";
    const std::string infoHash = "a0e004e4d9e78e9637325b0320339220907cc2872aff4ad946feb00d34d4ead0";
    const std::string login =
        "/api/user/login?client_type=2&client_version=1.0.2&time_stamp=639343583330000000";
    const std::string loginBody =
        R"({"uuid":"5d4c9a52-0c1e-4b7e-9d0a-3f6f2b1c8e77","platform_type":2,"facebook_account":"","device_token":"","language_id":2})";
    const std::string loginHash = "072c7e9887535852acfcc4204c664d49944dd75b511ebe1db03c18a30b32157d";

    sample::SampleWorld world;
    std::unique_ptr<httplib::Client> client;
    std::string masterHash;
};

TEST_F(RawServer, SpeaksAsWrittenDown) {
    auto reply = Post(info, infoBody, infoHash);
    EXPECT_EQ(reply.at("result_code"), 0);
    EXPECT_EQ(reply.at("release_version"), "1.0.2");
    EXPECT_TRUE(reply.at("hostname").as_string().starts_with("http://127.0.0.1:"));
    EXPECT_EQ(reply.at("time").as_string().size(), std::string("2026-12-23 03:30:00").size());
    EXPECT_FALSE(masterHash.empty());

    EXPECT_EQ(Post(info, infoBody, loginHash).at("result_code"), 3) << "a wrong hash";
    EXPECT_EQ(Post(login, loginBody, loginHash).at("result_code"), 105);
    world.Command("know");
    reply = Post(login, loginBody, loginHash);
    EXPECT_EQ(reply.at("result_code"), 0);
    EXPECT_EQ(reply.at("session_id").as_string().size(), 32u);
    const auto& user = reply.at("user").as_object();
    for (const char* key :
         {"id", "id_game", "name", "level", "exp", "login_day_total", "login_day_continue", "last_login_dt",
          "max_friend_count", "base_emblem_id", "equip_emblem_id", "base_uniform_id", "equip_uniform_id",
          "max_footballer_count", "add_inventory_count"})
        EXPECT_TRUE(user.contains(key)) << key;
    EXPECT_EQ(reply.at("login_bonuses").at(0).at("login_bonus_items").at(0).at(0).at("seq"), 1);
    EXPECT_TRUE(Post(login, loginBody, loginHash).at("login_bonuses").as_array().empty()) << "once a day";
}

TEST_F(RawServer, DoesAsItIsTold) {
    auto code = [&](const char* command) {
        EXPECT_EQ(world.Command(command), "");
        auto reply = Post(login, loginBody, loginHash, {{"X-Oxu-MASTERDATAVERSIONHASH", masterHash}});
        return reply.contains("status") ? -reply.at("status").to_number<int>()
                                        : reply.at("result_code").to_number<int>();
    };
    EXPECT_EQ(code("know"), 0);
    EXPECT_EQ(code("answer user/login 202 once"), 202);
    EXPECT_EQ(code("maintenance"), 199);
    EXPECT_EQ(code("clear"), 0);
    EXPECT_EQ(code("ban 4"), 291);
    EXPECT_EQ(code("ban 0"), 0);
    EXPECT_EQ(code("fail * once"), -500);
    EXPECT_EQ(code("drop user/login once"), 0 - 0);
    EXPECT_EQ(code("raise m_config"), 109);
    EXPECT_EQ(code("forget"), 105) << "the reply before brought the new hash";
    EXPECT_EQ(code("stop"), 0);
    EXPECT_EQ(code("start"), 105);
    EXPECT_TRUE(world.TakeRequest("user/login"));
    EXPECT_FALSE(world.TakeRequest("user/login"));
    for (const char* wrong :
         {"answer user/nothing 3", "answer user/login", "raise m_nothing", "ban 7", "dance"})
        EXPECT_NE(world.Command(wrong), "") << wrong;
}

}  // namespace
