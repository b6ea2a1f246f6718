#include <chrono>
#include <filesystem>
#include <future>
#include <iostream>
#include <memory>

#include "engine/Engine.h"
#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/draw/Renderer.h"
#include "engine/resources/Resources.h"
#include "engine/sound/SoundClip.h"
#include "engine/storage/Folders.h"
#include "engine/storage/Preferences.h"
#include "engine/web/WebRequest.h"
#include "engine/window/Window.h"
#include "game/core/DeploymentSettings.h"
#include "game/devtools/DevTools.h"
#include "game/net/Message.h"
#include "sample/DeviceSettings.h"
#include "sample/SampleWorld.h"

// client [SETTINGS_FILE]
// client --tools [SCREEN]
// The game in a window, led by the deployment settings of the file. Without one a sample world runs beside it
// in this program and goes on where it was left.
// With the developers' tools it has a device and a world of its own, and goes on by itself to that screen.
namespace {

using Clock = std::chrono::steady_clock;

constexpr const char* title = "Club";

// A frame that took longer is not made up for: the clock just goes on from there.
void Play() {
    constexpr double longestFrame =
        0.25;  // after a pause of the device the game goes on as if there was none
    auto frameLength = [] {
        return std::chrono::duration_cast<Clock::duration>(
            std::chrono::duration<double>(engine::Time::frameLength));
    };
    auto last = Clock::now() - frameLength();
    while (engine::Window::TakeEvents()) {
        auto now = Clock::now();
        engine::StepFrame(std::min(longestFrame, std::chrono::duration<double>(now - last).count()));
        last = now;
        engine::SoundDevice::SetHeard(engine::Window::IsSeen());
        if (engine::Window::IsSeen() && engine::Renderer::DrawFrame()) engine::Window::Show();
        engine::WorkOnWebRequestsUntil(now + frameLength());
    }
}

int Run(const char* settingsFile, const char* tool) {
    if (tool) engine::SetDeviceFolder(engine::DeviceFolderOf("tools"));
    if (settingsFile) {
        game::DeploymentSettings::Load(settingsFile);
        engine::SetDeviceFolder(engine::DeviceFolderOf(game::Message::GetServerName()));
    }
    if (!engine::ClaimDeviceFolder()) {
        std::cerr << "client: the game is running already" << std::endl;
        return 1;
    }
    engine::StartEngine();
    std::future<std::unique_ptr<sample::SampleWorld>> making;  // while the display opens
    if (!settingsFile)
        making = std::async(std::launch::async, [file = engine::PrivateFolder() + "sample-world.json"] {
            return std::make_unique<sample::SampleWorld>(file);
        });
    engine::Window::Prepare(title, engine::Window::Kind::OnScreen);
    engine::SoundDevice::Open();
    std::unique_ptr<sample::SampleWorld> world;
    if (!settingsFile) {
        world = making.get();
        game::DeploymentSettings::Read(world->Settings());
        sample::SpeakMachinesLanguage();
        if (world->IsNew()) sample::ForgetPlayer();
        if (tool) world->Command("know");  // the tools' device has a club from the start
    }
    if (tool) {
        game::DevTools::SceneGenerator = SCENE_GENERATOR;
        game::DevTools::Start(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "devtools",
                              tool);
    } else {
        engine::World::LoadScene("Title");  // its pictures are decoded while the window opens
        engine::WaitForWebRequests(0);      // and its first request is on its way
    }
    if (!engine::Window::Open(title, {1334, 750}, engine::Window::Kind::OnScreen)) {
        std::cerr << "client: no window with OpenGL ES 3 can be opened here" << std::endl;
        return 1;
    }
    if (world && world->IsNew()) sample::ShowAllGraphics();
    if (auto icon = engine::Resources::Bytes("Pictures/window-icon", {".picture"}))
        engine::Window::SetIcon(*icon);
    Play();
    engine::World::Clear();
    engine::Preferences::Save();
    engine::SoundDevice::Close();
    engine::Window::Close();
    return 0;
}

}  // namespace

int main(int count, char** arguments) {
    const bool isWithTools = count > 1 && std::string_view(arguments[1]) == "--tools";
    if (count > (isWithTools ? 3 : 2)) {
        std::cerr << "client [SETTINGS_FILE | --tools [SCREEN]]" << std::endl;
        return 2;
    }
    try {
        if (isWithTools) return Run(nullptr, count == 3 ? arguments[2] : "");
        return Run(count == 2 ? arguments[1] : nullptr, nullptr);
    } catch (const std::exception& error) {
        std::cerr << "client: " << error.what() << std::endl;
        return 1;
    }
}
