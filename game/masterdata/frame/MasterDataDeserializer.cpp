/*
 * Verifies the binary data of a master table and collects pointers to its rows.
 * DeserializeMasterData finds the verifier by the table's name and runs it over the whole buffer
 * before RowsOf follows any offsets in it. The rows aren't copied but point into the buffer, which
 * moves into the resulting MasterRows along with them.
 */
#include "game/masterdata/frame/MasterDataDeserializer.h"

#include <stdexcept>
#include <string>
#include <unordered_map>

#include "game/core/Debug.h"
#include "game/masterdata/frame/DatabaseEnum.h"
#include "game/masterdata/frame/MasterTables.h"

namespace game {
namespace {

using VerifyFunction = bool (*)(flatbuffers::Verifier&);

VerifyFunction FindVerifier(std::string_view name) {
    // Built on the first call and then reused. Each table adds two entries, such as
    // "m_countryClient" and "m_countryServer", because the versions have different verifiers.
    static const auto tables = [] {
        std::unordered_map<std::string, VerifyFunction> all;
        for (std::size_t i = 0; i < masterTableCount; i++) {
            const MasterTableType& table = masterTableTypes[i];
            all[std::string(table.name) + "Client"] = table.verify[DatabaseEnum::Client];
            all[std::string(table.name) + "Server"] = table.verify[DatabaseEnum::Server];
        }
        return all;
    }();
    auto found = tables.find(std::string(name));
    return found == tables.end() ? nullptr : found->second;
}

// The root of the binary data is a FlatBuffers table with a single field, the list of rows.
std::vector<MasterRows::Row> RowsOf(const std::vector<std::uint8_t>& binary) {
    using Rows = flatbuffers::Vector<flatbuffers::Offset<flatbuffers::Table>>;
    constexpr flatbuffers::voffset_t rowsField = 4;  // FlatBuffers' number for the first field of a table
    const auto* root = flatbuffers::GetRoot<flatbuffers::Table>(binary.data());
    const auto* list = root->GetPointer<const Rows*>(rowsField);
    // FlatBuffers can omit a field, so the list may be absent. That counts as a table without
    // rows.
    if (!list) return {};

    std::vector<MasterRows::Row> rows;
    rows.reserve(list->size());
    for (const auto* row : *list) rows.push_back(row);
    return rows;
}

}  // namespace

MasterRowsRef MasterDataDeserializer::DeserializeMasterData(std::string_view tableName,
                                                            std::vector<std::uint8_t> binary) {
    VerifyFunction verify = FindVerifier(tableName);
    // Returns before the data is examined, so the bytes of an unused table never cause an
    // exception.
    if (!verify) return nullptr;

    Debug::Log("Deserialize Data: ", tableName);
    flatbuffers::Verifier verifier(binary.data(), binary.size());
    if (!verify(verifier)) throw std::runtime_error(std::string(tableName) + ": the table is corrupt");

    std::vector<MasterRows::Row> rows = RowsOf(binary);
    // Moving a vector keeps its heap buffer, so the pointers in `rows` stay valid. A copy would
    // leave them pointing into the old buffer.
    return std::make_shared<MasterRows>(std::move(binary), std::move(rows));
}

}  // namespace game
