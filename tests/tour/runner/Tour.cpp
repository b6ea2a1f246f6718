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
#include <sstream>

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/Screen.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/storage/Folders.h"
#include "engine/window/Window.h"
#include "game/core/DeploymentSettings.h"
#include "sample/SampleWorld.h"
#include "tests/sample/server/FixedDate.h"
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

const glm::ivec2 defaultScreen(1334, 750);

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

using Script = std::vector<Command>;

bool Contains(const Script& script, const char* commandName) {
    return std::ranges::find(script, commandName, &Command::name) != script.end();
}

// Returns the largest screen size that the script sets. The window must be opened with this size, because its
// framebuffer can't grow later.
glm::ivec2 LargestScreen(const Script& script) {
    glm::ivec2 largest = defaultScreen;
    for (const Command& command : script) {
        if (command.name != "screen") continue;
        const glm::ivec2 size(std::stoi(command.arguments[0]), std::stoi(command.arguments[1]));
        largest = glm::max(largest, size);
    }
    return largest;
}

// The files and folders of a tour.
struct TourPaths {
    std::string script, output, device;
};

int ExitCodeFor(TourRunner::End end) {
    switch (end) {
        case TourRunner::End::Done:
            return 0;
        case TourRunner::End::Restart:
            return restartCode;
        case TourRunner::End::Kill:
            return killCode;
        case TourRunner::End::NewDevice:
            return newDeviceCode;
    }
    return 1;
}

// Runs the client process. Executes the script, starting at `commandIndex`. Before the process ends, it
// reports the index of the next command to the main process.
int PlayClient(const TourPaths& paths, std::size_t commandIndex, Connection world) {
    const Script script = ReadScript(paths.script);
    engine::SetDeviceFolder(paths.device);
    if (!engine::LockDeviceFolder()) FailAt(paths.script, 0, "another client is using this device folder");
    // Some test scenes have the same names as scenes of the developer tools, so a tour can't use both.
    if (!Contains(script, "tools"))
        engine::Resources::AddFolder(fs::path(paths.script).parent_path() / "content");
    game::DeploymentSettings::Load(paths.output + "/deployment.json");

    using WindowKind = engine::Window::Kind;
    const auto kind = Contains(script, "rest") ? WindowKind::OnScreen : WindowKind::Offscreen;
    if (!engine::Window::Open("tour", LargestScreen(script), kind)) return 1;
    engine::Screen::SetSize(defaultScreen);
    engine::StartEngine();
    // Fail the tour if a client coroutine ends with an error, even if the script doesn't check its result.
    engine::SetLogSink([script = paths.script](engine::LogLevel, std::string_view line) {
        std::cerr << line << std::endl;
        if (line.find("ended with an error") != line.npos)
            FailAt(script, 0, "a routine of the client ended with an error");
    });

    TourRunner runner(paths.script, paths.output, [world](const std::string& request) {
        std::string answer;
        world.Send(request);
        if (!world.Receive(answer)) std::_Exit(2);
        return answer;
    });
    const TourRunner::End end = runner.Play(script, commandIndex);
    world.Send("index " + std::to_string(commandIndex));
    if (end == TourRunner::End::Kill) std::_Exit(killCode);

    engine::World::Clear();
    engine::Window::Close();
    return ExitCodeFor(end);
}

// Answers requests from the client process until it ends.
void HandleRequests(sample::SampleWorld& world, Connection client, std::size_t& commandIndex) {
    std::string request;
    while (client.Receive(request)) {
        std::istringstream words(request);
        std::string kind, argument;
        words >> kind;
        std::getline(words >> std::ws, argument);
        if (kind == "index") commandIndex = std::stoul(argument);
        if (kind == "server") client.Send(world.Command(argument));
        if (kind == "requests") client.Send(world.TakeRequests());
        if (kind == "request") client.Send(world.ClearRequestsIfReceived(argument) ? "yes" : "no");
        if (kind == "count") client.Send(std::to_string(world.CountRequests()));
        if (kind == "inventory") client.Send(world.InventoryOf(std::stoi(argument)));
    }
}

// Runs a client process until it ends. Returns its exit code.
int RunClient(const TourPaths& paths, sample::SampleWorld& world, std::size_t& commandIndex) {
    int sockets[2];
    if (socketpair(AF_UNIX, SOCK_STREAM, 0, sockets)) return 2;
    const auto [ownSocket, clientSocket] = sockets;

    const pid_t client = fork();
    if (client == 0) {
        close(ownSocket);
        execl("/proc/self/exe", "tour", "--client", paths.script.c_str(), paths.output.c_str(),
              paths.device.c_str(), std::to_string(commandIndex).c_str(),
              std::to_string(clientSocket).c_str(), nullptr);
        std::_Exit(2);
    }
    close(clientSocket);
    HandleRequests(world, Connection{ownSocket}, commandIndex);
    close(ownSocket);

    int status = 0;
    waitpid(client, &status, 0);
    return WIFEXITED(status) ? WEXITSTATUS(status) : 1;
}

// Creates the sample world, and runs client processes until the script ends. Returns the exit code for the
// tour.
int PlayTour(TourPaths paths) {
    sample::SampleWorld world;
    world.RecordTo(paths.output + "/requests.jsonl");
    world.Command("seed 1");  // makes the results reproducible
    world.Command("season fixed");
    for (const InjectedFault& fault : InjectedFault::FromEnvironment()) {
        const std::string error = world.Command(fault.WorldCommand());
        if (!error.empty()) FailAt(paths.script, 0, error);
    }
    std::ofstream(paths.output + "/deployment.json") << world.Settings();

    std::size_t commandIndex = 0;
    while (true) {
        const int code = RunClient(paths, world, commandIndex);
        if (code == newDeviceCode) {
            paths.device += "/next";
            fs::create_directories(paths.device);
        } else if (code != restartCode && code != killCode) {
            return code;
        }
    }
}

// Plays a tour on a new device and on a fixed date.
int PlayReproducibleTour(TourPaths paths) {
    setenv("TZ", "UTC", 1);
    const FixedDate date;
    char deviceTemplate[] = "/tmp/tour-XXXXXX";
    paths.device = mkdtemp(deviceTemplate);
    const int code = PlayTour(paths);
    fs::remove_all(paths.device);
    return code;
}

}  // namespace

int main(int count, char** arguments) {
    if (count == 7 && std::string(arguments[1]) == "--client")
        return PlayClient({.script = arguments[2], .output = arguments[3], .device = arguments[4]},
                          std::stoul(arguments[5]), Connection{std::stoi(arguments[6])});
    if (count < 3 || count > 4) {
        std::cerr << "tour SCRIPT OUT_FOLDER [DEVICE_FOLDER]" << std::endl;
        return 2;
    }

    ReadScript(arguments[1]);  // reports script errors before the server and the client start
    fs::create_directories(arguments[2]);
    TourPaths paths{.script = fs::absolute(arguments[1]), .output = fs::absolute(arguments[2])};
    if (count == 3) return PlayReproducibleTour(paths);

    fs::create_directories(arguments[3]);
    paths.device = fs::absolute(arguments[3]);
    return PlayTour(paths);
}
