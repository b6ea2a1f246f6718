/*
 * Exercises the services behind TheDevice(), and the filter that decides which addresses may reach
 * the browser. Most of the tests use the device that is there by default, while the last one puts
 * a fake in its place for the length of a block. The environment and SDL's event queue are shared
 * by the whole process, so the tests that change them also clean up.
 */
#include "engine/device/Device.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <optional>
#include <string>

#include "engine/device/FakeDevice.h"

namespace {

using engine::TheDevice;

TEST(Device, TheBrowserOpensOnlyAllowedAddresses) {
    for (const char* address : {"https://club.example/news?id=1&lang=ja", "HTTP://club.example",
                                "mailto:help@club.example", "market://details?id=club"})
        EXPECT_TRUE(engine::IsAllowedInBrowser(address)) << address;
    // A scheme without its colon is refused, and so is an otherwise allowed address that contains
    // a space or a line break.
    for (const char* address : {"", "https", "file:///etc/passwd", "javascript:alert(1)", "-h", "/bin/sh",
                                "https://club.example/ --new-window", "https://club.example/\n"})
        EXPECT_FALSE(engine::IsAllowedInBrowser(address)) << address;
}

TEST(Device, ReportsPropertiesOfThisMachine) {
    EXPECT_GE(TheDevice().battery->Level(), 0);
    EXPECT_LE(TheDevice().battery->Level(), 1);
    EXPECT_NE(TheDevice().machine->ModelName(), "");
    EXPECT_GT(TheDevice().machine->UsedMemory(), 1 << 20);
}

TEST(Device, TheLanguageFollowsTheEnvironment) {
    const char* variable = std::getenv("LANG");
    // Copies the text, because setenv() may invalidate the pointer from getenv(). An empty
    // optional means that the variable was unset, which differs from being empty.
    const std::optional<std::string> before = variable ? std::optional<std::string>(variable) : std::nullopt;

    setenv("LANG", "zh_TW.UTF-8", 1);
    // The encoding is dropped and the underscore becomes a hyphen. A failed EXPECT doesn't leave
    // the test, so LANG is still restored below.
    EXPECT_EQ(TheDevice().language->Code(), "zh-TW");

    if (before)
        setenv("LANG", before->c_str(), 1);
    else
        unsetenv("LANG");
}

TEST(Device, QuittingAndCopyingReachTheWindowSystem) {
    // The dummy driver needs no display. The override priority makes it win over an
    // SDL_VIDEODRIVER environment variable.
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "dummy", SDL_HINT_OVERRIDE);
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);

    TheDevice().clipboard->SetText("first");
    TheDevice().clipboard->SetText("ÜID 42");
    EXPECT_EQ(TheDevice().clipboard->Text(), "ÜID 42");

    TheDevice().application->Quit();
    EXPECT_TRUE(SDL_HasEvent(SDL_QUIT));
    // The event would otherwise stay in the queue, where later code could take it for a real
    // request to quit.
    SDL_FlushEvent(SDL_QUIT);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

TEST(Device, AFakeDeviceReplacesTheRealOne) {
    {
        // Takes over from its construction to the end of this block, so the check after the block
        // reaches the real device again.
        engine::FakeDevice device;
        device.languageCode = "zh";
        EXPECT_EQ(TheDevice().language->Code(), "zh");

        TheDevice().clipboard->SetText("42");
        TheDevice().display->KeepAwake(true);
        TheDevice().browser->Open("https://club.example");
        EXPECT_EQ(device.copiedText, "42");
        EXPECT_TRUE(device.isKeptAwake);
        EXPECT_EQ(device.openedAddresses, std::vector<std::string>{"https://club.example"});
    }
    EXPECT_GT(TheDevice().machine->UsedMemory(), 0) << "the real device must be back";
}

}  // namespace
