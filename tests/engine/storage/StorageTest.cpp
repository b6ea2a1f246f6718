/*
 * Tests how preferences, files and the device folder's lock behave on a real file system. The
 * fixture points the engine at a temporary folder before a test and deletes it afterwards. The
 * preferences tests change values in memory, have them written by Save or by stepping frames, and
 * then call Reload, so that the expectations see what reached the disk.
 */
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
using namespace std::literals;

// The empty braces are the end iterator. Entries of subfolders aren't counted, and a missing
// folder throws.
auto EntryCount(const fs::path& folder) { return std::distance(fs::directory_iterator(folder), {}); }

struct StorageTest : testing::Test {
    // The process ID keeps test programs that run at the same time out of each other's folder.
    fs::path device = fs::temp_directory_path() / ("storage" + std::to_string(getpid()));
    void SetUp() override { engine::SetDeviceFolder(device); }
    void TearDown() override { fs::remove_all(device); }
};

TEST_F(StorageTest, PreferencesOutliveTheProgram) {
    // The smallest int has no positive counterpart, so code that reads the digits first and
    // negates them later would overflow.
    Preferences::SetInt("BgmMuteFlag", std::numeric_limits<int>::min());
    Preferences::SetInt("MuteAll", 1);
    Preferences::SetInt("MuteAll", 0);
    Preferences::SetFloat("BgmVolume", 1);
    // 0.1f has no exact binary value, so the exact comparison below needs enough digits in the
    // file.
    Preferences::SetFloat("SeVolume", 0.1f);
    Preferences::SetText("name", "\"Ünal\"\n");
    Preferences::SetText("gone", "x");
    Preferences::Delete("gone");
    Preferences::Save();
    Preferences::SetInt("unsaved", 1);

    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("BgmMuteFlag"), std::numeric_limits<int>::min());
    // The fallback 7 differs from the stored 0, which tells a lost key from a saved zero.
    EXPECT_EQ(Preferences::GetInt("MuteAll", 7), 0);
    EXPECT_EQ(Preferences::GetFloat("BgmVolume", 0.5f), 1);
    EXPECT_EQ(Preferences::GetFloat("SeVolume"), 0.1f);
    EXPECT_EQ(Preferences::GetText("name"), "\"Ünal\"\n");
    EXPECT_FALSE(Preferences::Has("gone"));
    EXPECT_EQ(Preferences::GetInt("unsaved", 7), 7);
    EXPECT_EQ(Preferences::GetInt("name", 7), 7) << "the value of \"name\" is a string";
}

TEST_F(StorageTest, ChangesAreSavedAutomatically) {
    Preferences::SetInt("a", 1);
    engine::StepFrame(0.5);
    EXPECT_TRUE(fs::is_empty(engine::PrivateFolder()));
    // The steps add up to 1.1, and saving must happen after 0.5 but no later than that.
    engine::StepFrame(0.6);
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("a"), 1);

    Preferences::Delete("a");
    engine::StepFrame(1.1);
    Preferences::Reload();
    EXPECT_FALSE(Preferences::Has("a"));

    // A folder with the name of the file prevents saving, like a full disk.
    engine::LogCapture log;
    fs::path file = engine::PrivateFolder() + "preferences.json";
    // The file has to go first, because create_directories can't create a folder below a regular
    // file.
    fs::remove(file);
    fs::create_directories(file / "in the way");
    Preferences::SetInt("a", 2);
    engine::StepFrame(1.1);
    EXPECT_TRUE(log.Contains("can't be saved"));
    log.Clear();
    engine::StepFrame(1.1);
    EXPECT_EQ(log.Text(), "") << "a full disk must be logged only once";

    // The failed change must stay pending: once the obstacle is gone, a later frame saves it
    // without another SetInt.
    fs::remove_all(file);
    engine::StepFrame(1.1);
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("a"), 2);
}

TEST_F(StorageTest, DamagedPreferencesAreReset) {
    // The closing brace is missing. The temporary stream closes the file at the end of this
    // statement, before GetInt is called.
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
    const std::string path = engine::PersistentFolder() + "new/folder/file";
    const fs::path folder = fs::path(path).parent_path();
    EXPECT_FALSE(engine::ReadFile(path));

    const std::vector<std::uint8_t> large(100000, 7);
    engine::WriteFile(path, large);
    EXPECT_EQ(engine::ReadFile(path), large);
    engine::WriteFile(path, {});
    // An empty file gives an empty vector, unlike the missing file above, which gives no value.
    EXPECT_EQ(engine::ReadFile(path), std::vector<std::uint8_t>());
    EXPECT_EQ(EntryCount(folder), 1);

    // Two threads write the same file.
    auto writeRepeatedly = [&] {
        for (int i = 0; i < 50; ++i) engine::WriteFile(path, large);
    };
    // Without launch::async, the task could be deferred until get and the two loops would never
    // overlap.
    auto other = std::async(std::launch::async, writeRepeatedly);
    EXPECT_NO_THROW(writeRepeatedly());
    EXPECT_NO_THROW(other.get());
    EXPECT_EQ(engine::ReadFile(path), large);

    fs::create_directories(path + "2/full");  // a folder, which WriteFile can't replace
    EXPECT_THROW(engine::WriteFile(path + "2", large), std::exception);
    // These are "file" and the folder "file2", so the failed write left no temporary file behind.
    EXPECT_EQ(EntryCount(folder), 2);
}

TEST(SafeRelativeName, IsAPathBelowTheFolder) {
    for (const char* name : {"a", "common/footballer/head/1.png", "日本語", "a..b/..c", "..."})
        EXPECT_TRUE(engine::IsSafeRelativeName(name)) << name;
    // The sv suffix keeps the length of "a\0b", which would otherwise end at the null character
    // and be tested as "a".
    for (std::string_view name : {""sv, "/etc"sv, "../a"sv, "a/../../b"sv, "a/.."sv, "a//etc"sv, "C:/a"sv,
                                  "file:a"sv, "a\\..\\b"sv, "a\0b"sv})
        EXPECT_FALSE(engine::IsSafeRelativeName(name)) << name;
}

TEST_F(StorageTest, OnlyOneProgramCanLockTheDeviceFolder) {
    // Locking the folder removes the remains of an interrupted WriteFile, but no files with similar names.
    const std::string folder = engine::PersistentFolder();
    const std::string leftover = folder + "Android/icon/flags.4711.12.new";
    for (const std::string& file : {leftover, folder + "12.new", folder + "a.b.1.new"})
        engine::WriteFile(file, {});
    EXPECT_TRUE(engine::LockDeviceFolder());
    EXPECT_FALSE(fs::exists(leftover));
    // The remaining entries are the folder "Android", "12.new" and "a.b.1.new". Unlike the
    // leftover, these two files don't have two numbers before ".new".
    EXPECT_EQ(EntryCount(folder), 3);

    // A second process can't lock the same folder, but it can lock another one.
    const pid_t second = fork();
    if (second == 0) {
        const bool canLockSameFolder = engine::LockDeviceFolder();
        engine::SetDeviceFolder(device / "other");
        const bool canLockOtherFolder = engine::LockDeviceFolder();
        // Failed expectations in the child wouldn't reach the parent, so the exit code carries the
        // result. _exit also skips TearDown, which would delete the folder the parent still uses.
        _exit(canLockSameFolder ? 1 : canLockOtherFolder ? 0 : 2);
    }
    // If fork or waitpid fails, -1 remains and the test fails. An exit code of 1 would appear here
    // as 256.
    int status = -1;
    waitpid(second, &status, 0);
    EXPECT_EQ(status, 0);
}

}  // namespace
