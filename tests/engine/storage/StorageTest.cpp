#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <future>
#include <limits>

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/storage/File.h"
#include "engine/storage/Folders.h"
#include "engine/storage/Preferences.h"

namespace {

namespace fs = std::filesystem;
using engine::Preferences;

struct StorageTest : testing::Test {
    fs::path device = fs::temp_directory_path() / ("storage" + std::to_string(getpid()));
    void SetUp() override { engine::SetDeviceFolder(device); }
    void TearDown() override { fs::remove_all(device); }
};

TEST_F(StorageTest, PreferencesOutliveTheProgram) {
    Preferences::SetInt("BgmMuteFlag", std::numeric_limits<int>::min());
    Preferences::SetFloat("BgmVolume", 1);
    Preferences::SetFloat("SeVolume", 0.1f);
    Preferences::SetText("name", "\"Ünal\"\n");
    Preferences::SetText("gone", "x");
    Preferences::Delete("gone");
    Preferences::Save();
    Preferences::SetInt("unsaved", 1);
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("BgmMuteFlag"), std::numeric_limits<int>::min());
    EXPECT_EQ(Preferences::GetFloat("BgmVolume", 0.5f), 1);
    EXPECT_EQ(Preferences::GetFloat("SeVolume"), 0.1f);
    EXPECT_EQ(Preferences::GetText("name"), "\"Ünal\"\n");
    EXPECT_FALSE(Preferences::Has("gone"));
    EXPECT_EQ(Preferences::GetInt("unsaved", 7), 7);
    EXPECT_EQ(Preferences::GetInt("name", 7), 7);  // the value of "name" is a string
}

TEST_F(StorageTest, ChangesAreSavedAutomatically) {
    Preferences::SetInt("a", 1);
    engine::StepFrame(0.5);
    EXPECT_TRUE(fs::is_empty(engine::PrivateFolder()));
    engine::StepFrame(0.6);
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("a"), 1);

    engine::LogCapture log;
    fs::path file = engine::PrivateFolder() + "preferences.json";
    fs::remove(file);
    fs::create_directories(file / "in the way");
    Preferences::SetInt("a", 2);
    engine::StepFrame(1.1);
    EXPECT_TRUE(log.Contains("can't be saved"));
    log.Clear();
    engine::StepFrame(1.1);
    EXPECT_EQ(log.Text(), "") << "a full disk must be logged only once";
    fs::remove_all(file);
    engine::StepFrame(1.1);
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("a"), 2);
}

TEST_F(StorageTest, DamagedPreferencesAreReset) {
    std::ofstream(engine::PrivateFolder() + "preferences.json") << "{\"a\": 1";
    engine::LogCapture log;
    EXPECT_EQ(Preferences::GetInt("a", 2), 2);
    EXPECT_TRUE(log.Contains("preferences"));
    Preferences::SetInt("a", 3);
    Preferences::Save();
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("a"), 3);
}

TEST_F(StorageTest, FilesAreReplacedAtomically) {
    std::string path = engine::PersistentFolder() + "new/folder/file";
    EXPECT_FALSE(engine::ReadFile(path));
    std::vector<std::uint8_t> large(100000, 7);
    engine::WriteFile(path, large);
    EXPECT_EQ(engine::ReadFile(path), large);
    engine::WriteFile(path, {});
    EXPECT_EQ(engine::ReadFile(path), std::vector<std::uint8_t>());
    EXPECT_EQ(std::distance(fs::directory_iterator(fs::path(path).parent_path()), {}), 1);
    auto writeRepeatedly = [&] {
        for (int i = 0; i < 50; ++i) engine::WriteFile(path, large);
    };
    auto other = std::async(std::launch::async, writeRepeatedly);
    EXPECT_NO_THROW(writeRepeatedly());
    EXPECT_NO_THROW(other.get());
    EXPECT_EQ(engine::ReadFile(path), large);

    fs::create_directories(path + "2/full");  // a folder, which WriteFile can't replace
    EXPECT_THROW(engine::WriteFile(path + "2", large), std::exception);
    EXPECT_EQ(std::distance(fs::directory_iterator(fs::path(path).parent_path()), {}), 2);
}

TEST(SafeRelativeName, IsAPathBelowTheFolder) {
    for (const char* name : {"a", "common/footballer/head/1.png", "日本語", "a..b/..c", "..."})
        EXPECT_TRUE(engine::IsSafeRelativeName(name)) << name;
    for (std::string_view name :
         {std::string_view(""), std::string_view("/etc"), std::string_view("../a"),
          std::string_view("a/../../b"), std::string_view("a/.."), std::string_view("a//etc"),
          std::string_view("C:/a"), std::string_view("file:a"), std::string_view("a\\..\\b"),
          std::string_view("a\0b", 3)})
        EXPECT_FALSE(engine::IsSafeRelativeName(name)) << name;
}

TEST_F(StorageTest, OnlyOneProgramCanLockTheDeviceFolder) {
    std::string leftover = engine::PersistentFolder() + "Android/icon/flags.4711.12.new";
    for (std::string file :
         {leftover, engine::PersistentFolder() + "12.new", engine::PersistentFolder() + "a.b.1.new"})
        engine::WriteFile(file, {});
    EXPECT_TRUE(engine::LockDeviceFolder());
    EXPECT_FALSE(fs::exists(leftover));
    EXPECT_EQ(std::distance(fs::directory_iterator(engine::PersistentFolder()), fs::directory_iterator()), 3);

    pid_t second = fork();
    if (second == 0) {
        bool isFree = engine::LockDeviceFolder();
        engine::SetDeviceFolder(device / "other");
        _exit(isFree ? 1 : engine::LockDeviceFolder() ? 0 : 2);
    }
    int status = -1;
    waitpid(second, &status, 0);
    EXPECT_EQ(status, 0);
}

}  // namespace
