#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace game {

// Master tables for tests, as the game server would send them:
//   SetTable("m_config", R"([{ "Id": 1, "ConfigKey": "PURCHASE_TIME_OUT", "Value": "5" }])");
std::vector<std::uint8_t> TableBytes(const std::string& table, const std::string& rows);
void SetTable(const std::string& table, const std::string& rows);

// All tables of the sample world, with their texts.
void SetSampleTables();
std::vector<std::uint8_t> SampleArchive();

}  // namespace game
