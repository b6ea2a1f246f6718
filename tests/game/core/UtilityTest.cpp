/*
 * Checks the list, date, path and folder helpers of Utility, and how DateTime parses, formats and
 * converts between time zones. The list and path tests compare literal inputs with literal results
 * and share nothing. The folder test writes real files below the path of a DeviceFolder. The date
 * test switches the time zone of the whole process, so it has to put the old one back before it
 * ends.
 */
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

    // The lists are joined in the order of the keys: 5 and 4 come from team 1, and team 2 adds
    // only 6.
    const std::map<int, std::vector<int>> teams = {{1, {5, 4}}, {2, {4, 6, 5}}};
    EXPECT_EQ(Utility::GetListExceptDuplicationFromDic(teams), (std::vector{5, 4, 6}));
}

TEST(Utility, SecondsAreRoundedTowardsZero) {
    const auto epoch = DateTime::FromUnix(0);
    EXPECT_EQ(Utility::DateTimeToUnixTime(epoch.AddSeconds(1.9)), 1);
    // Rounding down would give -2 here. The two ways of rounding agree for 1.9, so only this case
    // tells them apart.
    EXPECT_EQ(Utility::DateTimeToUnixTime(epoch.AddSeconds(-1.9)), -1);

    DateTime time;
    EXPECT_TRUE(Utility::TryUnixTimeToDateTime("86399", time));
    EXPECT_EQ(time.ToString(), "1970/01/01 23:59:59");

    // A failed conversion must also overwrite the output, so the date of 1970 set above may not
    // survive. The last number is too large for 64 bits.
    for (const char* text : {"", "1x", "99999999999999999999"}) {
        EXPECT_FALSE(Utility::TryUnixTimeToDateTime(text, time)) << text;
        EXPECT_EQ(time.ToString(), "0001/01/01 00:00:00") << text;
    }
}

TEST(Utility, CombinesPathsWithOneSeparator) {
    EXPECT_EQ(Utility::PathCombine("a/b//", "//c/d"), "a/b/c/d");
    EXPECT_EQ(Utility::PathCombine("a", "c"), "a/c");
}

TEST(Utility, CopiesSubfoldersAndOverwritesFilesOnlyIfRequested) {
    DeviceFolder device;
    const auto writeFile = [&](const char* name, const char* text) {
        std::filesystem::create_directories((device.path / name).parent_path());
        std::ofstream(device.path / name) << text;
    };
    // A missing file leaves the text empty, so an empty result below means that the file wasn't
    // copied.
    const auto read = [&](const char* name) {
        std::string text;
        std::ifstream(device.path / name) >> text;
        return text;
    };

    writeFile("from/one", "new");
    writeFile("from/below/two", "new");
    writeFile("from/.hidden/three", "new");
    writeFile("to/one", "old");
    const std::string from = (device.path / "from/").string();
    const std::string to = (device.path / "to").string();
    constexpr bool withSubfolders = true;
    constexpr bool overwriting = true;

    // This call has to come before the one that overwrites, because it needs the old content of
    // to/one to show that the file was left alone.
    Utility::FolderCopy(from, to, !withSubfolders, !overwriting);
    EXPECT_EQ(read("to/one"), "old");
    EXPECT_EQ(read("to/below/two"), "");

    Utility::FolderCopy(from, to, withSubfolders, overwriting);
    EXPECT_EQ(read("to/one"), "new");
    EXPECT_EQ(read("to/below/two"), "new");
    // A folder whose name starts with a dot is skipped even when subfolders are copied.
    EXPECT_EQ(read("to/.hidden/three"), "");

    DebugLogCapture log;
    EXPECT_ANY_THROW(Utility::FolderCopy(to + "/none", from, withSubfolders, overwriting));
    EXPECT_TRUE(log.Contains("FolderCopy: not found sourcePath=["));
}

TEST(DateTime, ParsesAndConvertsDates) {
    // The value is copied into a string, because setenv may invalidate the pointer that getenv
    // returned.
    const std::string zoneBefore = getenv("TZ") ? getenv("TZ") : "";
    setenv("TZ", "Europe/Rome", 1);
    tzset();

    // This moment is also the reference for the other notations below: 14:30:05+02:00 and
    // 09:00:05-0330 are both 12:30:05 in UTC. The kind Local passed there changes nothing, because
    // the texts carry their own offsets.
    const auto summer = DateTime::Parse("2026-07-01 12:30:05", DateTime::Kind::Utc);
    ASSERT_TRUE(summer);
    EXPECT_EQ(summer->ToLocalTime().ToString("yyyy-M-d HH:mm"), "2026-7-1 14:30");
    EXPECT_EQ(summer->ToLocalTime().ToUniversalTime(), *summer);
    // Rome is one hour ahead of UTC in winter and two in summer, so local midnight on 1 January
    // falls into the previous year.
    EXPECT_EQ(DateTime(2026, 1, 1).ToUniversalTime().ToString(), "2025/12/31 23:00:00");

    EXPECT_EQ(DateTime(2026, 12, 5).ToString("MMM d, yyyy"), "Dec 5, 2026");
    EXPECT_EQ(DateTime(2024, 2, 28).AddDays(1).Day(), 29);

    EXPECT_TRUE(DateTime::Parse("2026/07/01"));
    EXPECT_TRUE(DateTime::Parse("2026-12-31 23:59:59"));

    // The same moment in other notations
    for (const char* text :
         {"2026-07-01T12:30:05.250Z", "2026-07-01 14:30:05+02:00", "2026/07/01 09:00:05-0330"})
        EXPECT_EQ(DateTime::Parse(text, DateTime::Kind::Local), summer) << text;

    for (const char* text :
         {"", "2026", "2026-02-30 00:00:00", "2026-01-01 24:00:00", "2026-01-01 10", "01-01-x",
          "2026-01-01 10:00:00+9", "2026-01-01 10:00:00 x", "2026-01-01 10:00:00.x"})
        EXPECT_FALSE(DateTime::Parse(text)) << text;

    if (zoneBefore.empty())
        unsetenv("TZ");
    else
        setenv("TZ", zoneBefore.c_str(), 1);
    // Makes the C library read TZ again. Otherwise later tests in this process could still run
    // with the time of Rome.
    tzset();
}

}  // namespace
