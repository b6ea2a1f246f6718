#include "game/start/GameWindow.h"

#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <iostream>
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
constexpr double maxTimeStep = 0.25;  // in seconds; prevents a jump after the device was suspended

// Runs frames until the player closes the window. If a frame takes too long, the following frames aren't
// shortened to catch up.
void RunFrames() {
    const auto frameLength =
        std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(engine::Time::frameLength));
    auto previousFrameStart = Clock::now() - frameLength;
    while (Window::PollEvents()) {
        const auto frameStart = Clock::now();
        const double elapsed = std::chrono::duration<double>(frameStart - previousFrameStart).count();
        previousFrameStart = frameStart;

        // Pause the game while the window is hidden, so players don't miss a goal.
        const bool isVisible = Window::IsVisible();
        engine::StepFrame(isVisible ? std::min(maxTimeStep, elapsed) : 0);
        engine::SoundDevice::SetAudible(isVisible);
        if (isVisible && engine::Renderer::DrawFrame()) Window::Present();

        engine::PollWebRequestsUntil(frameStart + frameLength);
    }
}

}  // namespace

void GameWindow::Prepare() {
    if (!engine::LockDeviceFolder()) throw std::runtime_error("the game is already running");
    engine::StartEngine();
    Window::Prepare(title, Window::Kind::OnScreen);
    engine::SoundDevice::Open();
}

// Loads the title screen before the window opens, so its images are decoded and its first request is sent
// while the graphics driver is loading.
void GameWindow::StartTitle() {
    engine::World::LoadScene("Title");
    engine::WaitForWebRequests(0);  // sends the request, but doesn't wait for the reply
}

void GameWindow::Open() {
    if (!Window::Open(title, {1334, 750}, Window::Kind::OnScreen))
        throw std::runtime_error("can't open a window with OpenGL ES 3");
    if (auto icon = engine::Resources::Bytes("Pictures/window-icon", {".picture"})) Window::SetIcon(*icon);
}

void GameWindow::Play() {
    RunFrames();
    engine::World::Clear();
    engine::Preferences::Save();
    engine::SoundDevice::Close();
    Window::Close();
}

void GameWindow::ReportError(const std::string& message) {
    std::cerr << "club: " << message << std::endl;
    const bool isInTerminal = isatty(STDERR_FILENO);
    if (!isInTerminal) Window::ShowError(title, "Club can't run: " + message);
}

}  // namespace game
