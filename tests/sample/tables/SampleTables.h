#pragma once
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/World.h"
#include "game/core/Debug.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "sample/tables/MasterTables.h"

// The tables of the sample world as a player gets them. Its tests ask for every row that another one names: a
// key without a row is logged, and that fails the test, so that nobody meets an empty record in play.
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
