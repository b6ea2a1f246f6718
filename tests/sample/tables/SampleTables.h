#pragma once
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/World.h"
#include "game/core/Debug.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "sample/tables/MasterTables.h"

// Loads the sample world's tables as the client does. The tests check references between tables simply by
// looking up the rows: looking up a missing row writes to the log, and a test fails if its log isn't empty.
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

    game::DebugLogCapture log;
};
