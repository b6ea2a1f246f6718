#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>

namespace game {

// Updates the master tables to the versions on the server. Loads unchanged tables from the device, determines
// which tables to request from the server, and processes the reply. The new version numbers are saved only if
// all tables could be loaded and saved. Otherwise, the tables are updated the next time the game starts.
class MasterDataCheck {
public:
    struct Version {
        std::string name;  // name of the table, such as "m_country"
        int version;
    };

    // Compares the versions on the server with those on the device to find outdated tables. On the title
    // screen (`isTitleScene`), also loads the unchanged tables from the device. On later screens, they are
    // already in memory. `isDifferenceMasterHash` must be true if the server has reported that the client's
    // tables are outdated.
    MasterDataCheck(std::span<const Version> serverVersions, const std::map<std::string, int>& localVersions,
                    bool isDifferenceMasterHash, bool isTitleScene);

    // Returns the name of the table to request from the server, or "" to request an archive of all tables.
    // Returns std::nullopt if all tables are up to date.
    const std::optional<std::string>& TableToRequest() const { return tableToRequest; }

    // Loads and saves the tables in the server's reply. Returns false if any tables are still missing and
    // must be requested again.
    bool StoreTables(std::span<const std::uint8_t> reply);

    void SaveVersions();  // saves the new version numbers, unless a table couldn't be updated

private:
    std::optional<std::string> tableToRequest;
    std::string versionText;      // versions on the server, such as "m_country:3,m_skill:7,"
    bool areTablesStored = true;  // false if a table couldn't be loaded or saved
};

}  // namespace game
