#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "game/masterdata/frame/MasterRows.h"

namespace game {

// Turns the bytes of one table copy into its rows, by the copy's name: "m_countryServer", "m_countryClient".
// The bytes come from outside and are checked here, once and whole; everything behind reads them freely.
struct MasterDataDeserializer {
    // Throws when the bytes are no such table; a name that no table has gives nothing.
    static MasterRowsRef DeserializeMasterData(std::string_view tableName, std::vector<std::uint8_t> binary);
};

}  // namespace game
