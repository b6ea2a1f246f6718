/*
 * Runs CheckTables on three small tables parsed from text, which hold three mistakes among valid
 * rows, and compares the whole list of messages, so that a missing, extra or reordered message
 * fails the test.
 */
#include "sample/tools/TableChecks.h"

#include <gtest/gtest.h>

using namespace sample;

namespace {

// The build reports these mistakes with file and line. In the game, they would only show as empty places.
TEST(TableChecks, ReportWrongIdsTextKeysAndDates) {
    const std::map<std::string, Table> tables = {
        {"m_text", ParseTable(R"({ "columns": ["Id", "TextKey"], "rows": [[1, "DRINK"]] })", "texts")},
        {"m_item", ParseTable(R"({ "columns": ["Id", "NameTk"], "rows": [
            [1, "DRINK"],
            [2, "DIRNK"]] })",
                              "items")},
        {"m_shop_item", ParseTable(R"({ "columns": ["ItemId", "EndDt"], "rows": [
            [0, "week"],
            [3, null],
            [1, "2026/12/24 12:00:00"],
            [1, "2026/02/29 12:00:00"]] })",
                                   "offers")},
    };
    const std::vector<std::string> expectedErrors = {
        "items:3: expected an existing NameTk: sample/texts doesn't contain DIRNK",
        "offers:3: expected an existing ItemId: m_item doesn't contain 3",
        "offers:5: expected a date such as \"2026/12/24 13:46:00\", not \"2026/02/29 12:00:00\"",
    };
    EXPECT_EQ(CheckTables(tables), expectedErrors);
}

}  // namespace
