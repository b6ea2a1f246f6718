#pragma once
#include <httplib.h>

#include <functional>
#include <mutex>
#include <thread>
#include <vector>

#include "game/net/ErrorDialog.h"
#include "game/net/MessageResultCode.h"
#include "tests/game/core/GameFixture.h"

// A test fixture with the game and a test server on the loopback address. The server records all requests and
// sends the reply that the test has set with Answer.
class GameServer : public GameFixture {
protected:
    struct ReceivedRequest {
        std::string target;  // path and query
        httplib::Headers headers;
        std::string body;

        std::string Header(const std::string& name) const {
            auto found = headers.find(name);
            return found == headers.end() ? "" : found->second;
        }
    };

    GameServer() {
        server.set_keep_alive_max_count(1);  // open connections would delay stopping the server
        server.Post(".*", [this](const httplib::Request& request, httplib::Response& response) {
            std::lock_guard lock(mutex);
            requests.push_back({request.target, request.headers, request.body});
            answer(request, response);
        });
        int port = server.bind_to_any_port("127.0.0.1");
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
        host = "http://127.0.0.1:" + std::to_string(port);

        game::DeploymentSettings::Set("apiHosts", R"({"QVT_Production":")" + host + R"("})");
        game::DeploymentSettings::Set("requestKey", "k1k2k3k4k5");
        game::ErrorDialog::Open = [this](const game::ErrorDialog& dialog) { dialogs.push_back(dialog); };
    }

    ~GameServer() {
        game::ErrorDialog::Open = nullptr;
        server.stop();
        thread.join();
    }

    // Returns a JSON reply with the keys that all replies contain, followed by the keys in `more`.
    static std::string Reply(int code, const std::string& more = "") {
        return R"({"time":"2026-01-02 03:04:05","result_code":)" + std::to_string(code) + more + "}";
    }
    static std::string Reply(game::MessageResultCode code, const std::string& more = "") {
        return Reply(static_cast<int>(code), more);
    }

    // Sets the reply to all following requests.
    void Answer(const std::string& text) {
        std::lock_guard lock(mutex);
        answer = [text](const auto&, httplib::Response& response) {
            response.set_content(text, "application/json");
        };
    }
    // Makes all following requests fail with an HTTP status.
    void AnswerWithStatus(int status) {
        std::lock_guard lock(mutex);
        answer = [status](const auto&, httplib::Response& response) { response.status = status; };
    }

    // Runs frames until the condition holds, or fails after a minute.
    void WaitUntil(const std::function<bool()>& condition) {
        RunUntil(condition);
        ASSERT_TRUE(condition()) << (dialogs.empty() ? "" : dialogs.back().text);
    }
    void WaitForErrorDialog() {
        WaitUntil([this] { return !dialogs.empty(); });
    }
    void WaitForEndOf(const engine::RoutineHandle& routine) {
        WaitUntil([&] { return !routine.IsRunning(); });
    }

    engine::RoutineHandle Start(engine::Routine routine) {
        return game::GameManager::Instance()->StartRoutine(std::move(routine));
    }
    void Finish(engine::Routine routine) { WaitForEndOf(Start(std::move(routine))); }

    template <class T>
    static engine::Routine Keep(engine::Task<T> routine, T& result) {
        result = co_await std::move(routine);
    }
    template <class T>
    T Finish(engine::Task<T> routine) {
        T result{};
        Finish(Keep(std::move(routine), result));
        return result;
    }

    std::string host;
    std::function<void(const httplib::Request&, httplib::Response&)> answer;
    std::vector<ReceivedRequest> requests;
    std::vector<game::ErrorDialog> dialogs;

private:
    std::mutex mutex;
    httplib::Server server;
    std::thread thread;
};
