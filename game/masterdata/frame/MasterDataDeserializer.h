#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "game/masterdata/frame/MasterRows.h"

namespace game {

// Converts the binary data of a master table to rows. The data is untrusted, so it is fully verified first.
// Reading the rows requires no further checks.
struct MasterDataDeserializer {
    // `tableName` has the suffix Client or Server, such as "m_countryServer". Throws if the data is invalid.
    // Returns null if this version of the client doesn't use the table.
    static MasterRowsRef DeserializeMasterData(std::string_view tableName, std::vector<std::uint8_t> binary);
};

}  // namespace game
