#pragma once
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/World.h"
#include "game/core/Debug.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "sample/tables/MasterTables.h"

// Loads the tables of the sample world like the client does. The tests look up every row that another row
// refers to. A missing row is logged, and any log line fails the test, since the game would show an empty
// record.
class SampleTables : public testing::Test {
protected:
    SampleTables() {
        EXPECT_TRUE(
            game::DatabaseManager::Instance()->LoadMasterDataFromBinary(sample::MasterTables::Archive(), ""));
        log.Clear();
    }
    ~SampleTables() {
        EXPECT_EQ(log.Text(), "");
        engine::World::Clear();
    }
    static bool IsInBundles(const std::string& path) {
        return std::filesystem::exists(std::filesystem::read_symlink("/proc/self/exe").parent_path() /
                                       "bundles" / path);
    }

    game::DebugCapture log;
};
