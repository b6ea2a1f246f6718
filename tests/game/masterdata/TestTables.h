#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace game {

// TableBytes creates a master table in the format of the game server. SetTable also loads it:
//   SetTable("m_config", R"([{ "Id": 1, "ConfigKey": "PURCHASE_TIME_OUT", "Value": "5" }])");
std::vector<std::uint8_t> TableBytes(const std::string& table, const std::string& rows);
void SetTable(const std::string& table, const std::string& rows);

// Loads all tables of the sample world, including its strings.
void SetSampleTables();
std::vector<std::uint8_t> SampleArchive();  // the ZIP archive of the sample tables

}  // namespace game
