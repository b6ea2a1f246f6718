/*
 * Loads motion tables from JSON text together with a generated model, and checks which motion a
 * trigger and a state select. Load puts both files into a temporary folder and makes it the
 * resource folder, so that the table can find the model "hand" it names. TearDown resets the
 * folder and deletes the files.
 */
#include "engine/anim/MotionTable.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/core/Log.h"
#include "engine/resources/Resources.h"
#include "tests/engine/models/WavingHand.h"

using namespace engine;

namespace {

struct MotionTableTest : testing::Test {
    std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("motions" + std::to_string(getpid()));

    // Writes the model "hand" and a motion table, and loads the table.
    MotionTableRef Load(const std::string& name, const std::string& text) {
        std::filesystem::create_directories(folder);
        std::vector<std::uint8_t> model = Glb(wavingHand, wavingHandNumbers);
        std::ofstream(folder / "hand.glb").write(reinterpret_cast<const char*>(model.data()), model.size());
        std::ofstream(folder / (name + ".motions")) << text;
        Resources::SetFolder(folder);
        return MotionTable::Load(name);
    }
    void TearDown() override {
        Resources::SetFolder("");
        std::filesystem::remove_all(folder);
    }
};

TEST_F(MotionTableTest, FindsTheMotionForATriggerAndAState) {
    // The trigger "Wave" has motions for the states 1 and 3, "Reset" has one for all states.
    auto table = Load("good", R"({ "model": "hand", "fade": 0.2, "triggers": {
        "Wave": ["wave", null, { "motion": "greet", "mirrored": true, "fade": 0.5 }],
        "Reset": "wave" } })");
    ASSERT_TRUE(table);

    EXPECT_EQ(table->Find("Wave", 1)->motion->name, "wave");
    // The entry "wave" has no fade of its own and takes the table's 0.2; the entry for state 3
    // overrides it with 0.5.
    EXPECT_EQ(table->Find("Wave", 1)->fade, 0.2f);
    EXPECT_TRUE(table->Find("Wave", 3)->isMirrored);
    EXPECT_EQ(table->Find("Wave", 3)->fade, 0.5f);
    // States count from 1 in the list: -1 and 0 lie before it, 2 is the null entry and 4 lies past
    // its end.
    for (int state : {-1, 0, 2, 4}) EXPECT_FALSE(table->Find("Wave", state)) << state;

    EXPECT_TRUE(table->Find("Reset", 7));
    EXPECT_FALSE(table->Find("Jump", 1));
}

TEST_F(MotionTableTest, ErrorsAreReportedWithTheirLine) {
    LogCapture log;
    // The unknown motion makes the whole table fail to load, not just its entry.
    EXPECT_FALSE(Load("bad", R"({ "model": "hand", "triggers": {
        "Wave": ["wawe"] } })"));
    EXPECT_TRUE(log.Contains("bad.motions:2: expected a motion of the model instead of \"wawe\""));
}

}  // namespace
