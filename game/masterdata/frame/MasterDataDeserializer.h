#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "game/masterdata/frame/MasterRows.h"

namespace game {

// Converts the binary data of a table copy ("m_countryServer", "m_countryClient") to rows. The data is
// untrusted. It is fully verified in advance, so that reading the rows requires no checks.
struct MasterDataDeserializer {
    // Throws if the data isn't a valid copy of the table. Returns null if there is no table with that name.
    static MasterRowsRef DeserializeMasterData(std::string_view tableName, std::vector<std::uint8_t> binary);
};

}  // namespace game
