#include "game/start/GameWindow.h"

#include <algorithm>
#include <chrono>
#include <stdexcept>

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

namespace game {
namespace {

using Clock = std::chrono::steady_clock;
using engine::Window;

constexpr const char* title = "Club";
constexpr double longestFrame = 0.25;  // after a pause of the device the game goes on as if there was none

// A frame that took longer than its time is not made up for: the clock just goes on from there.
void RunFrames() {
    const auto frameLength =
        std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(engine::Time::frameLength));
    auto last = Clock::now() - frameLength;
    while (Window::TakeEvents()) {
        auto now = Clock::now();
        const double passed = std::chrono::duration<double>(now - last).count();
        const bool isSeen = Window::IsSeen();
        engine::StepFrame(isSeen ? std::min(longestFrame, passed) : 0);  // nobody misses a goal
        last = now;
        engine::SoundDevice::SetHeard(isSeen);
        if (isSeen && engine::Renderer::DrawFrame()) Window::Show();
        engine::WorkOnWebRequestsUntil(now + frameLength);
    }
}

}  // namespace

void GameWindow::Prepare() {
    if (!engine::ClaimDeviceFolder()) throw std::runtime_error("the game is running already");
    engine::StartEngine();
    Window::Prepare(title, Window::Kind::OnScreen);
    engine::SoundDevice::Open();
}

// Before the window opens: its pictures are decoded meanwhile, and its first request is on its way.
void GameWindow::StartTitle() {
    engine::World::LoadScene("Title");
    engine::WaitForWebRequests(0);
}

void GameWindow::Open() {
    if (!Window::Open(title, {1334, 750}, Window::Kind::OnScreen))
        throw std::runtime_error("no window with OpenGL ES 3 can be opened here");
    if (auto icon = engine::Resources::Bytes("Pictures/window-icon", {".picture"})) Window::SetIcon(*icon);
}

void GameWindow::Play() {
    RunFrames();
    engine::World::Clear();
    engine::Preferences::Save();
    engine::SoundDevice::Close();
    Window::Close();
}

}  // namespace game
