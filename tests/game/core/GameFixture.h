#pragma once
#include <gtest/gtest.h>

#include <chrono>
#include <map>
#include <string>

#include "engine/core/Loop.h"
#include "engine/core/Prefab.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/web/WebRequest.h"
#include "game/core/DeploymentSettings.h"
#include "game/core/EncryptUtility.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/ui/dialog/Dialog.h"
#include "game/ui/screens/GameManager.h"
#include "tests/game/core/DeviceFolder.h"

// Base class of tests that run the whole game without a window. The game uses its real content, additional
// files provided by the test, and an empty device folder.
class GameFixture : public testing::Test {
protected:
    GameFixture() {
        game::DeploymentSettings::Set("passphrase", "grass");
        game::EncryptUtility::EncryptPassphraseFunc = game::GetSavePassphrase;
        game::SaveDataUtility::Initialize();
        game::SaveDataUtility::DeleteSaveData();  // discards data that an earlier test has left in memory
        game::SaveDataUtility::Initialize();
        engine::Prefab::SetSource([this](const std::string& path) -> std::optional<std::string> {
            auto file = files.find(path);
            return file != files.end() ? file->second : engine::Resources::Text(path);
        });
    }
    ~GameFixture() {
        game::TextManager::Instance().Initialize();
        engine::World::Clear();
        game::Dialog::DialogObjects.clear();
        engine::Prefab::ClearCache();
        engine::Prefab::SetSource(nullptr);
    }

    void Run(int frames) {
        for (int i = 0; i < frames; ++i) engine::StepFrame(1 / 30.0);
    }
    // Runs frames until the condition is true. Fails after a minute.
    template <class Condition>
    void RunUntil(Condition condition) {
        auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
        while (!condition() && std::chrono::steady_clock::now() < end) {
            engine::WaitForWebRequests(5);
            Run(1);
        }
        ASSERT_TRUE(condition());
    }

    // Additional files of the test, by path. They replace content files with the same path.
    std::map<std::string, std::string> files;
    DeviceFolder device;
};
