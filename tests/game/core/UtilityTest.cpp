#include "game/core/Utility.h"

#include <gtest/gtest.h>

#include <fstream>
#include <map>

#include "game/core/Debug.h"
#include "tests/game/core/DeviceFolder.h"

using namespace game;

namespace {

TEST(Utility, StacksReturnTheLastElementFirst) {
    std::vector<int> stack;
    Utility::Push(stack, 1);
    Utility::Push(stack, 2);
    EXPECT_EQ(Utility::Peek(stack), 2);
    EXPECT_EQ(Utility::Pop(stack), 2);
    EXPECT_EQ(Utility::Pop(stack), 1);
    EXPECT_ANY_THROW(Utility::Pop(stack));
}

TEST(Utility, RemovesDuplicatesButKeepsTheOrder) {
    EXPECT_EQ(Utility::GetListExceptDuplication(std::vector{3, 1, 3, 2, 1}), (std::vector{3, 1, 2}));
    std::map<int, std::vector<int>> teams = {{1, {5, 4}}, {2, {4, 6, 5}}};
    EXPECT_EQ(Utility::GetListExceptDuplicationFromDic(teams), (std::vector{5, 4, 6}));
}

TEST(Utility, SecondsAreRoundedTowardsZero) {
    auto epoch = DateTime::FromUnix(0);
    EXPECT_EQ(Utility::DateTimeToUnixTime(epoch.AddSeconds(1.9)), 1);
    EXPECT_EQ(Utility::DateTimeToUnixTime(epoch.AddSeconds(-1.9)), -1);
    DateTime time;
    EXPECT_TRUE(Utility::TryUnixTimeToDateTime("86399", time));
    EXPECT_EQ(time.ToString(), "1970/01/01 23:59:59");
    for (const char* text : {"", "1x", "99999999999999999999"}) {
        EXPECT_FALSE(Utility::TryUnixTimeToDateTime(text, time));
        EXPECT_EQ(time.ToString(), "0001/01/01 00:00:00");
    }
}

TEST(Utility, CombinesPathsWithOneSeparator) {
    EXPECT_EQ(Utility::PathCombine("a/b//", "//c/d"), "a/b/c/d");
    EXPECT_EQ(Utility::PathCombine("a", "c"), "a/c");
}

TEST(Utility, CopiesSubfoldersAndOverwritesFilesOnlyIfRequested) {
    DeviceFolder device;
    auto writeFile = [&](const char* name, const char* text) {
        std::filesystem::create_directories((device.path / name).parent_path());
        std::ofstream(device.path / name) << text;
    };
    auto read = [&](const char* name) {
        std::string text;
        std::ifstream(device.path / name) >> text;
        return text;
    };
    writeFile("from/one", "new");
    writeFile("from/below/two", "new");
    writeFile("from/.hidden/three", "new");
    writeFile("to/one", "old");
    std::string from = (device.path / "from/").string(), to = (device.path / "to").string();
    Utility::FolderCopy(from, to, false, false);
    EXPECT_EQ(read("to/one") + "|" + read("to/below/two"), "old|");
    Utility::FolderCopy(from, to, true, true);
    EXPECT_EQ(read("to/one") + "|" + read("to/below/two") + "|" + read("to/.hidden/three"), "new|new|");

    DebugLogCapture log;
    EXPECT_ANY_THROW(Utility::FolderCopy(to + "/none", from, true, true));
    EXPECT_TRUE(log.Contains("FolderCopy: not found sourcePath=["));
}

TEST(DateTime, ParsesAndConvertsDates) {
    std::string before = getenv("TZ") ? getenv("TZ") : "";
    setenv("TZ", "Europe/Rome", 1);
    tzset();
    auto summer = DateTime::Parse("2026-07-01 12:30:05", DateTime::Kind::Utc);
    ASSERT_TRUE(summer);
    EXPECT_EQ(summer->ToLocalTime().ToString("yyyy-M-d HH:mm"), "2026-7-1 14:30");
    EXPECT_EQ(summer->ToLocalTime().ToUniversalTime(), *summer);
    EXPECT_EQ(DateTime(2026, 1, 1).ToUniversalTime().ToString(), "2025/12/31 23:00:00");
    EXPECT_EQ(DateTime(2026, 12, 5).ToString("MMM d, yyyy"), "Dec 5, 2026");
    EXPECT_EQ(DateTime(2024, 2, 28).AddDays(1).Day(), 29);
    EXPECT_TRUE(DateTime::Parse("2026/07/01"));
    EXPECT_TRUE(DateTime::Parse("2026-12-31 23:59:59"));
    for (const char* text :
         {"2026-07-01T12:30:05.250Z", "2026-07-01 14:30:05+02:00", "2026/07/01 09:00:05-0330"})
        EXPECT_EQ(DateTime::Parse(text, DateTime::Kind::Local), summer) << text;
    for (const char* text :
         {"", "2026", "2026-02-30 00:00:00", "2026-01-01 24:00:00", "2026-01-01 10", "01-01-x",
          "2026-01-01 10:00:00+9", "2026-01-01 10:00:00 x", "2026-01-01 10:00:00.x"})
        EXPECT_FALSE(DateTime::Parse(text)) << text;
    before.empty() ? unsetenv("TZ") : setenv("TZ", before.c_str(), 1);
    tzset();
}

}  // namespace
