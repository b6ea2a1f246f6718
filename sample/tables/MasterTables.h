#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace sample {

// The master tables as the sample game server sends them, built from the texts in this folder.
struct MasterTables {
    // Changes with every change of the table, so that clients that kept the old one fetch it again.
    struct Table {
        std::string name;  // "m_country"
        std::int32_t version;
    };
    static const std::vector<Table>& All();

    static std::vector<std::uint8_t> Copy(std::string_view name);  // empty when there is no such table
    static std::vector<std::uint8_t> Archive();  // a ZIP of all
    // The same with this content for one of them.
    static std::vector<std::uint8_t> Archive(const std::string& name,
                                             const std::vector<std::uint8_t>& content);
};

}  // namespace sample
