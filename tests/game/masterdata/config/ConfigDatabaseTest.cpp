/*
 * Checks how the text values of the configuration table become numbers. The first test calls the
 * two parsers directly, and the second reads the values through ConfigDatabase, where an
 * unreadable number becomes 0 and leaves a message in the log.
 */
#include "game/masterdata/config/ConfigDatabase.h"

#include <gtest/gtest.h>

#include "engine/core/World.h"
#include "game/core/Debug.h"
#include "game/masterdata/config/ConfigNumber.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

TEST(ConfigNumber, AcceptsCommonNumberFormats) {
    // An empty optional means that the text is rejected. The integer parser is stricter: it
    // refuses "4.5" instead of cutting it to 4, and "2147483648" because it is one more than the
    // largest int.
    struct {
        const char* text;
        std::optional<int> integer;
        std::optional<float> decimal;
    } cases[] = {
        {"42", 42, 42.f},
        {" +42 ", 42, 42.f},
        {"-7", -7, -7.f},
        {"4.5", {}, 4.5f},
        {"1,500.25", {}, 1500.25f},
        {"1.5e3", {}, 1500.f},
        {"(12)", {}, -12.f},
        {"12-", {}, -12.f},
        {"$ -3", {}, -3.f},
        {"2147483648", {}, 2147483648.f},
        {"+-4", {}, {}},
        {"-4-", {}, {}},
        {"1.2.3", {}, {}},
        {"1.5,0", {}, {}},
        {"nan", {}, {}},
        {"0x10", {}, {}},
        {"ten", {}, {}},
        {" ", {}, {}},
        {"", {}, {}},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(ParseConfigInt(c.text), c.integer) << c.text;
        EXPECT_EQ(ParseConfigFloat(c.text), c.decimal) << c.text;
    }
}

TEST(ConfigDatabase, InvalidNumbersReadAsZeroAndAreLogged) {
    SetTable("m_config",
             R"([{Id: 1, ConfigKey: "ZONE", Value: "9"}, {Id: 2, ConfigKey: "WORD", Value: "nine"}])");

    // The capture starts after the table has been loaded, so messages from loading can't disturb
    // the comparison with an empty log.
    DebugLogCapture log;
    EXPECT_EQ(ConfigDatabase::GetConfigKeyInt("ZONE"), 9);
    EXPECT_EQ(ConfigDatabase::GetConfig<std::string>("WORD"), "nine");
    EXPECT_EQ(log.Text(), "");

    // The log isn't cleared between the two failing calls, but their messages differ, so each
    // check finds its own.
    EXPECT_EQ(ConfigDatabase::GetConfigKeyFloat("WORD"), 0);
    EXPECT_TRUE(log.Contains("GetConfigKeyInt Parse error key = WORD"));
    EXPECT_EQ(ConfigDatabase::GetConfig<int>("WORD"), 0);
    EXPECT_TRUE(log.Contains("GetConfig fail key=[WORD] value=[nine] type=Int32 e="));

    engine::World::Clear();
}

}  // namespace
