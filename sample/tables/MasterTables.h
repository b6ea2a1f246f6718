#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace sample {

// The master tables that the sample game server sends. The build creates them from the JSON files in this
// folder.
struct MasterTables {
    // The version changes whenever the table's content changes, so clients download the table again.
    struct Table {
        std::string name;  // for example "m_country"
        std::int32_t version;
    };
    static const std::vector<Table>& All();

    // Returns the bytes of a table, or an empty vector if there is no such table.
    static std::vector<std::uint8_t> Read(std::string_view name);
    // Returns a ZIP archive of all tables.
    static std::vector<std::uint8_t> Archive();
    // Returns the same archive, but with `content` in place of the table `name`.
    static std::vector<std::uint8_t> ArchiveWith(const std::string& name,
                                                 const std::vector<std::uint8_t>& content);
};

}  // namespace sample
