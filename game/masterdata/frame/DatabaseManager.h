#pragma once
#include <map>
#include <span>
#include <string>
#include <string_view>

#include "game/core/Singleton.h"
#include "game/masterdata/frame/DatabaseEnum.h"
#include "game/masterdata/frame/MasterRows.h"

namespace game {

// The one owner of every master table copy: loads the key-only copies that ship with the client, takes over
// what the game server delivers, keeps it on the device, and has each table set itself up from it.
class DatabaseManager : public Singleton<DatabaseManager> {
public:
    struct DatabaseDataStruct {
        std::string_view Table;  // "m_country"
        void (*Action)(DatabaseEnum::GetFromType);
        std::string Name(DatabaseEnum::GetFromType getFromType) const;  // "m_countryServer"
    };
    static std::span<const DatabaseDataStruct> AllDatabaseData();  // in the order in which they are set up

    // Copies by name ("m_countryServer"); one that no table reads has no rows.
    using CopyList = std::map<std::string, MasterRowsRef, std::less<>>;
    CopyList ServerMasterDataList;

    void LoadClientMasterData();
    void InitializeDatabase(DatabaseEnum::GetFromType getFromType);

    // A reply of the server: one table when it is named, else a ZIP archive of all. Both tell whether every
    // table of it arrived: one that is damaged keeps its old rows, one that isn't saved is fetched again.
    bool LoadMasterDataFromBinary(std::span<const std::uint8_t> binaryData, std::string_view masterName);
    bool SaveMasterDataFromBinary(std::span<const std::uint8_t> binaryData, std::string_view masterName);

    // Takes tables from their files on the device, and returns those that have none that can be read.
    std::vector<std::string> LoadCaches(const std::vector<std::string>& masterNames);

    // Drops every copy and begins as at the first start; tables keep their rows until new ones are there.
    engine::Routine ReloadMasterData();

    MasterRowsRef GetList(std::string_view name, DatabaseEnum::GetFromType getFromType) const;

private:
    bool LoadArchive(std::span<const std::uint8_t> binaryData);
    bool LoadTable(std::span<const std::uint8_t> binaryData, std::string_view masterName);

    CopyList ClientMasterDataList;

    BOOST_DESCRIBE_CLASS(DatabaseManager, (Singleton<DatabaseManager>), (), (), ())
};

}  // namespace game
