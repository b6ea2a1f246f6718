#include <iostream>
#include <regex>
#include <set>
#include <stdexcept>
#include <string>

#include "engine/core/Log.h"
#include "engine/storage/Folders.h"
#include "game/core/Debug.h"
#include "game/core/DeploymentSettings.h"
#include "game/net/Message.h"
#include "game/start/GameWindow.h"

namespace {

// Tells what the server lacks: each once, and nothing of what went well.
void TellPublisher() {
    game::Debug::isOutputLog = true, game::Debug::IsRelease = false;
    engine::SetLogSink(
        [told = std::set<std::string>()](engine::LogLevel level, std::string_view text) mutable {
            static const std::regex colours(R"(</?color[^>]*>| \(RetryCount=\d+\)|"time":"[^"]*",?)");
            if (level == engine::LogLevel::Info) return;
            std::string line = std::regex_replace(std::string(text), colours, "");
            if (told.insert(line).second) std::cerr << line << std::endl;
        });
}

}  // namespace

// club SETTINGS_FILE
// The game as a publisher ships it, on the server of the deployment settings in that file.
int main(int count, char** arguments) {
    if (count != 2) {
        std::cerr << "club SETTINGS_FILE" << std::endl;
        return 2;
    }
    try {
        game::DeploymentSettings::Load(arguments[1]);
        if (game::DeploymentSettings::GetString("log") == "1") TellPublisher();
        if (game::Message::GetServerName().empty())
            throw std::runtime_error(std::string(arguments[1]) + " names no server in apiHosts");
        engine::SetDeviceFolder(engine::DeviceFolderOf(game::Message::GetServerName()));
        game::GameWindow::Prepare();
        game::GameWindow::StartTitle();
        game::GameWindow::Open();
        game::GameWindow::Play();
        return 0;
    } catch (const std::exception& error) {
        std::cerr << "club: " << error.what() << std::endl;
        return 1;
    }
}
