#include <filesystem>
#include <iostream>

#include "engine/storage/Folders.h"
#include "game/core/DeploymentSettings.h"
#include "game/devtools/DevTools.h"
#include "game/start/GameWindow.h"
#include "sample/DeviceSettings.h"
#include "sample/SampleWorld.h"

// client [--tools [SCREEN]]
// Runs the game in a window, with a sample world in the same process. The player's data and the world are
// saved for the next start. With --tools, the game opens at SCREEN with the development tools. It then uses
// separate player data and a separate world.
namespace {

using game::GameWindow;

// `toolScreen` is the screen to open with the development tools. If it is empty, a menu opens. If it is null,
// the normal game starts.
void Run(const char* toolScreen) {
    if (toolScreen) engine::SetDeviceFolder(engine::DeviceFolderOf("tools"));
    GameWindow::Prepare();
    sample::SampleWorld world(engine::PrivateFolder() + "sample-world.json");
    game::DeploymentSettings::Read(world.Settings());
    sample::UseSystemLanguage();
    if (world.IsNew()) sample::ForgetPlayer();

    if (toolScreen) {
        world.Command("know");  // creates a club for this device, so all screens can be opened
        game::DevTools::SceneGeneratorCommand = SCENE_GENERATOR;
        game::DevTools::Start(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "devtools",
                              toolScreen);
    } else {
        GameWindow::StartTitle();
    }

    GameWindow::Open();
    if (world.IsNew()) sample::EnableAllGraphics();
    GameWindow::Play();
}

}  // namespace

int main(int count, char** arguments) {
    const bool hasTools = count > 1 && std::string_view(arguments[1]) == "--tools";
    if (count > (hasTools ? 3 : 1)) {
        std::cerr << "client [--tools [SCREEN]]" << std::endl;
        return 2;
    }
    const char* toolScreen = nullptr;
    if (hasTools) toolScreen = count == 3 ? arguments[2] : "";
    try {
        Run(toolScreen);
        return 0;
    } catch (const std::exception& error) {
        GameWindow::ReportError(error.what());
        return 1;
    }
}
