#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace sample {

// The master tables that the sample game server sends, built from the files in this folder.
struct MasterTables {
    // The version changes with the table's content, so that clients download it again.
    struct Table {
        std::string name;  // for example "m_country"
        std::int32_t version;
    };
    static const std::vector<Table>& All();

    static std::vector<std::uint8_t> Copy(std::string_view name);  // empty if there is no such table
    static std::vector<std::uint8_t> Archive();                    // ZIP archive of all tables
    // Returns the same archive with different content for one table.
    static std::vector<std::uint8_t> Archive(const std::string& name,
                                             const std::vector<std::uint8_t>& content);
};

}  // namespace sample
