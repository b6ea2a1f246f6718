#pragma once
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/World.h"
#include "game/core/Debug.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "sample/tables/MasterTables.h"

// Loads the sample world's tables in the same way as the client. To check a reference between tables, a test
// looks up the row: if the row is missing, an error is logged, and any logged error fails the test.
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
    static std::filesystem::path BundledFile(const std::string& path) {
        return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "bundles" / path;
    }
    static bool IsInBundles(const std::string& path) { return std::filesystem::exists(BundledFile(path)); }

    game::DebugLogCapture log;
};
