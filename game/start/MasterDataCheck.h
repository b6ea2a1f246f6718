#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>

namespace game {

// Updates the master tables to the versions on the server. Loads unchanged tables from the device, determines
// what to request from the server, and processes the reply. The new versions are saved only after all tables
// have been loaded and saved. If anything fails, the next start tries again.
class MasterDataCheck {
public:
    struct Version {
        std::string name;  // "m_country"
        int version;
    };

    // `localVersions` contains the versions on the device. Tables are loaded from the device only on the
    // title screen (`isTitleScene`); after that, they are already in memory.
    MasterDataCheck(std::span<const Version> server, const std::map<std::string, int>& localVersions,
                    bool isDifferenceMasterHash, bool isTitleScene);

    // Name of the table to request, or "" for an archive of all tables. Has no value if the device is up to
    // date.
    const std::optional<std::string>& TableToRequest() const { return wanted; }

    // Loads and saves the tables in the reply. Returns false if any tables are still missing, in which case
    // the player has to retry.
    bool StoreTables(std::span<const std::uint8_t> reply);

    void SaveVersions();

private:
    std::optional<std::string> wanted;
    std::string versionText;  // "m_a:3,m_b:7,"
    bool isComplete = true;
};

}  // namespace game
