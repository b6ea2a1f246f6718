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

// Prints warnings and errors to the console, for example about data that the game server doesn't provide.
// Prints repeated messages only once.
void PrintWarningsAndErrors() {
    game::Debug::isOutputLog = true;
    game::Debug::IsRelease = false;
    engine::SetLogSink(
        [printed = std::set<std::string>()](engine::LogLevel level, std::string_view text) mutable {
            static const std::regex ignoredParts(R"(</?color[^>]*>| \(RetryCount=\d+\)|"time":"[^"]*",?)");
            if (level == engine::LogLevel::Info) return;

            const std::string line = std::regex_replace(std::string(text), ignoredParts, "");
            const bool isNewLine = printed.insert(line).second;
            if (isNewLine) std::cerr << line << std::endl;
        });
}

}  // namespace

// Usage: club SETTINGS_FILE
//
// The release version of the game. SETTINGS_FILE contains the deployment settings, including the address of
// the game server.
int main(int count, char** arguments) {
    if (count != 2) {
        game::GameWindow::ReportError("the settings file is missing. Usage: club SETTINGS_FILE");
        return 2;
    }

    try {
        game::DeploymentSettings::Load(arguments[1]);
        if (game::DeploymentSettings::GetString("log") == "1") PrintWarningsAndErrors();
        if (game::Message::GetServerName().empty())
            throw std::runtime_error(std::string(arguments[1]) + " contains no server in apiHosts");

        engine::SetDeviceFolder(engine::DeviceFolderOf(game::Message::GetServerName()));
        game::GameWindow::Prepare();
        game::GameWindow::StartTitle();
        game::GameWindow::Open();
        game::GameWindow::Play();
        return 0;
    } catch (const std::exception& error) {
        game::GameWindow::ReportError(error.what());
        return 1;
    }
}
