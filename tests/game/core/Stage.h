#pragma once
#include <gtest/gtest.h>

#include <map>
#include <string>

#include "engine/core/Loop.h"
#include "engine/core/Prefab.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "game/core/DeploymentSettings.h"
#include "game/core/GameManager.h"
#include "tests/game/core/DeviceFolder.h"

// A whole game without a picture: the shipped content, scenes of the test's own, a fresh device.
class Stage : public testing::Test {
protected:
    Stage() {
        game::DeploymentSettings::Set("passphrase", "grass");
        engine::Prefab::SetSource([this](const std::string& path) -> std::optional<std::string> {
            auto own = files.find(path);
            return own != files.end() ? own->second : engine::Resources::Text(path);
        });
    }
    ~Stage() {
        engine::World::Clear();
        engine::Prefab::Clear();
        engine::Prefab::SetSource(nullptr);
    }

    void Run(int frames) {
        for (int i = 0; i < frames; ++i) engine::StepFrame(1 / 30.0);
    }
    template <class Condition>
    void RunUntil(Condition condition) {
        for (int i = 0; i < 1000 && !condition(); ++i) Run(1);
        ASSERT_TRUE(condition());
    }

    std::map<std::string, std::string> files;  // by path, over the shipped ones
    DeviceFolder device;
};
