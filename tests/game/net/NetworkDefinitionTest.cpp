#include "game/net/NetworkDefinition.h"

#include <gtest/gtest.h>

#include "game/core/DeploymentSettings.h"

using namespace game;

namespace {

TEST(NetworkDefinition, FindsTheHostsOfTheServers) {
    using Definition = NetworkDefinition;
    DeploymentSettings::Set("apiHosts", R"({"QVT_Production":"game.example.com","Qa":"http://10.0.0.1:80"})");

    Definition::ChangeServer(Server::Qa);
    EXPECT_EQ(Definition::CurrentServer(), Server::QVT_Production)
        << "only debug builds can select another server";

    Definition::ChangeServer(Server::Non);
    EXPECT_EQ(PackageAttributeExtensions::GetHostName(Server::Qa, GameRegion::ja), "http://10.0.0.1:80");
    EXPECT_EQ(PackageAttributeExtensions::GetHostName(Server::Staging, GameRegion::ja), "");

    EXPECT_EQ(Definition::MakeHomePageUrl("news"), "https://game-webview.example.com/webview/news");
    EXPECT_EQ(Definition::MakeHomePageUrl("http://a/b"), "http://a/b");
}

TEST(NetworkDefinition, KeepsTheErrorCodeOfTheFirstError) {
    using Status = NetworkDefinition::WebExceptionStatus;
    using Result = NetworkDefinition::DownloadResult;
    struct {
        Status status;
        int httpStatus;
        Result result;
        const char* code;
    } cases[] = {
        // status, HTTP status, expected result, expected code
        {Status::Timeout, 0, Result::ErrorTimeout, "DWS014"},
        {Status::ConnectFailure, 0, Result::ErrorConnect, "DWS002"},
        {Status::ProtocolError, 404, Result::ErrorConnect, "DRC026"},
        {Status::ProtocolError, 302, Result::ErrorConnect, "DRC014"},
        {Status::ProtocolError, 418, Result::ErrorConnect, "DRC999"},
    };

    for (const auto& c : cases) {
        Result result = Result::None;
        std::string code;
        NetworkDefinition::SetWebExceptionErrorInfo(c.status, c.httpStatus, result, code);
        NetworkDefinition::SetWebExceptionErrorInfo(Status::RequestCanceled, 0, result, code);

        EXPECT_EQ(result, c.result) << c.code;
        EXPECT_EQ(code, c.code);
    }
}

}  // namespace
