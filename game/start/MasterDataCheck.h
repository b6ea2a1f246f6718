#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>

namespace game {

// Brings the master tables up to date after a look at the server's versions: takes unchanged tables from the
// device, says what to ask the server for, and takes over its reply. The versions of a check are only kept
// when everything is there and saved, so that the next start mends what went wrong in this one.
class MasterDataCheck {
public:
    struct Version {
        std::string name;  // "m_country"
        int version;
    };

    // At the title the tables come from the device; later they are in memory already.
    MasterDataCheck(std::span<const Version> server, const std::map<std::string, int>& held,
                    bool isDifferenceMasterHash, bool isTitleScene);

    // The table to fetch, or an empty name for all in one archive; nothing when the device is up to date.
    const std::optional<std::string>& Wanted() const { return wanted; }

    // False when tables are still missing: the player has to try again.
    bool Take(std::span<const std::uint8_t> reply);

    void KeepVersions();

private:
    std::optional<std::string> wanted;
    std::string versionText;  // "m_a:3,m_b:7,"
    bool isComplete = true;
};

}  // namespace game
