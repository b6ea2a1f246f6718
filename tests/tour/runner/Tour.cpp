#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <glm/common.hpp>
#include <iostream>

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/Screen.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/storage/Folders.h"
#include "engine/window/Window.h"
#include "game/core/DeploymentSettings.h"
#include "sample/SampleWorld.h"
#include "sample/server/Clock.h"
#include "tests/tour/runner/TourRunner.h"

// Disables the address sanitizer's leak check at exit, which sometimes fails because of the threads of the
// software renderer.
extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }

// Plays a tour, which is a script that uses the client as a player would:
//
//     tour SCRIPT OUT_FOLDER [DEVICE_FOLDER]
//
// The main process runs the sample world, which contains the game server. The client runs in a child process,
// so it can quit, crash and restart while the server keeps running. The processes exchange lines of text over
// a socket. Every tour starts on the same date, unless a DEVICE_FOLDER is specified.

namespace fs = std::filesystem;

namespace {

// Exit codes of the client process that make the main process start it again.
constexpr int restartCode = 40;
constexpr int killCode = 41;
constexpr int newDeviceCode = 42;

// One end of the socket between the main process and the client process.
struct Connection {
    int socket;

    void Send(const std::string& text) const {
        std::string line = text + "\n";
        if (write(socket, line.data(), line.size()) < 0) std::_Exit(2);
    }
    bool Receive(std::string& text) const {
        text.clear();
        char c;
        while (read(socket, &c, 1) == 1) {
            if (c == '\n') return true;
            text += c;
        }
        return false;
    }
};

// Returns the largest screen size that the script sets. The window must be opened with this size, because its
// framebuffer can't grow later.
glm::ivec2 LargestScreen(const std::vector<Command>& commands) {
    glm::ivec2 size(1334, 750);
    for (const Command& command : commands)
        if (command.name == "screen")
            size =
                glm::max(size, glm::ivec2(std::stoi(command.arguments[0]), std::stoi(command.arguments[1])));
    return size;
}

// Runs the client process. Executes the script, starting at `commandIndex`. Before the process ends, it
// reports the index of the next command to the main process.
int PlayClient(const std::string& script, const std::string& out, const std::string& device,
               std::size_t commandIndex, Connection world) {
    std::vector<Command> commands = ReadScript(script);
    engine::SetDeviceFolder(device);
    if (!engine::LockDeviceFolder()) FailAt(script, 0, "another client is using this device folder");
    auto hasCommand = [&](const char* name) {
        return std::ranges::any_of(commands, [&](const Command& command) { return command.name == name; });
    };
    // Some test scenes have the same names as scenes of the developer tools, so a tour can't use both.
    if (!hasCommand("tools")) engine::Resources::AddFolder(fs::path(script).parent_path() / "content");
    game::DeploymentSettings::Load(out + "/deployment.json");
    const auto kind = hasCommand("rest") ? engine::Window::Kind::OnScreen : engine::Window::Kind::Offscreen;
    if (!engine::Window::Open("tour", LargestScreen(commands), kind)) return 1;
    engine::Screen::SetSize({1334, 750});
    engine::StartEngine();
    // Fail the tour if a client coroutine ends with an error, even if the script doesn't check its result.
    engine::SetLogSink([script](engine::LogLevel, std::string_view line) {
        std::cerr << line << std::endl;
        if (line.find("ended with an error") != line.npos)
            FailAt(script, 0, "a routine of the client ended with an error");
    });
    TourRunner player(script, out, [world](const std::string& request) {
        std::string answer;
        world.Send(request);
        if (!world.Receive(answer)) std::_Exit(2);
        return answer;
    });
    TourRunner::End end = player.Play(commands, commandIndex);
    world.Send("index " + std::to_string(commandIndex));
    if (end == TourRunner::End::Kill) std::_Exit(killCode);
    engine::World::Clear();
    engine::Window::Close();
    return end == TourRunner::End::Restart     ? restartCode
           : end == TourRunner::End::NewDevice ? newDeviceCode
                                               : 0;
}

// Answers requests from the client process until it ends.
void HandleRequests(sample::SampleWorld& world, Connection client, std::size_t& commandIndex) {
    std::string request;
    while (client.Receive(request)) {
        if (request.starts_with("index "))
            commandIndex = std::stoul(request.substr(6));
        else if (request.starts_with("server "))
            client.Send(world.Command(request.substr(7)));
        else if (request == "requests")
            client.Send(world.TakeRequests());
        else if (request == "count")
            client.Send(std::to_string(world.CountRequests()));
        else if (request.starts_with("inventory "))
            client.Send(world.InventoryOf(std::stoi(request.substr(10))));
        else if (request.starts_with("request "))
            client.Send(world.ClearRequestsIfReceived(request.substr(8)) ? "yes" : "no");
    }
}

// Creates the sample world, and runs client processes until the script ends. Returns the exit code for the
// tour.
int RunClients(char** arguments, const std::string& script, const std::string& out, std::string device) {
    sample::SampleWorld world;
    world.RecordTo(out + "/requests.jsonl");
    world.Command("seed 1");  // makes the results reproducible
    for (const InjectedFault& fault : InjectedFault::FromEnvironment())
        if (std::string error = world.Command(fault.WorldCommand()); !error.empty()) FailAt(script, 0, error);
    std::ofstream(out + "/deployment.json") << world.Settings();
    for (std::size_t commandIndex = 0;;) {
        int sockets[2];
        if (socketpair(AF_UNIX, SOCK_STREAM, 0, sockets)) return 2;
        pid_t child = fork();
        if (child == 0) {
            close(sockets[0]);
            std::string socket = std::to_string(sockets[1]), from = std::to_string(commandIndex);
            execl("/proc/self/exe", arguments[0], "--client", script.c_str(), out.c_str(), device.c_str(),
                  from.c_str(), socket.c_str(), nullptr);
            std::_Exit(2);
        }
        close(sockets[1]);
        HandleRequests(world, Connection{sockets[0]}, commandIndex);
        close(sockets[0]);
        int status = 0;
        waitpid(child, &status, 0);
        int code = WIFEXITED(status) ? WEXITSTATUS(status) : 1;
        if (code == newDeviceCode)
            fs::create_directories(device += "/next");
        else if (code != restartCode && code != killCode)
            return code;
    }
}

}  // namespace

int main(int count, char** arguments) {
    if (count == 7 && std::string(arguments[1]) == "--client")
        return PlayClient(arguments[2], arguments[3], arguments[4], std::stoul(arguments[5]),
                          Connection{std::stoi(arguments[6])});
    if (count < 3 || count > 4) {
        std::cerr << "tour SCRIPT OUT_FOLDER [DEVICE_FOLDER]" << std::endl;
        return 2;
    }
    ReadScript(arguments[1]);  // reports script errors before the server and the client start
    fs::create_directories(arguments[2]);
    std::string out = fs::absolute(arguments[2]), script = fs::absolute(arguments[1]), device;
    if (count == 4) {
        fs::create_directories(arguments[3]);
        return RunClients(arguments, script, out, fs::absolute(arguments[3]));
    }
    // Start every tour on the same date, because the opponents, the footballers' condition and the seasons
    // depend on it.
    setenv("TZ", "UTC", 1);
    sample::clockOffset = sample::ParseDate("2026-12-24 13:46:00") - sample::Now();
    char deviceTemplate[] = "/tmp/tour-XXXXXX";
    device = mkdtemp(deviceTemplate);
    int code = RunClients(arguments, script, out, device);
    fs::remove_all(device);
    return code;
}
