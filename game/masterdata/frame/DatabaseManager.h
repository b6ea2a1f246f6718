#pragma once
#include <map>
#include <span>
#include <string>
#include <string_view>

#include "game/core/Singleton.h"
#include "game/masterdata/frame/DatabaseEnum.h"
#include "game/masterdata/frame/MasterRows.h"

namespace game {

// Loads, saves and owns the master tables. Each table has two versions: one with only its keys, which ships
// with the client, and the full one from the game server.
class DatabaseManager : public Singleton<DatabaseManager> {
public:
    struct DatabaseDataStruct {
        std::string_view Table;                     // name of the table, such as "m_country"
        void (*Action)(DatabaseEnum::GetFromType);  // initializes the table's accessor class
        // Returns the table's name with the suffix Client or Server, such as "m_countryServer".
        std::string Name(DatabaseEnum::GetFromType getFromType) const;
    };
    static std::span<const DatabaseDataStruct> AllDatabaseData();

    // Loaded tables, keyed by name with the suffix Client or Server, such as "m_countryServer". The value is
    // null if this version of the client doesn't use the table.
    using TablesByName = std::map<std::string, MasterRowsRef, std::less<>>;
    TablesByName ServerMasterDataList;

    void LoadClientMasterData();
    // Makes the accessor classes, such as CountryDatabase, use the latest tables.
    void InitializeDatabase(DatabaseEnum::GetFromType getFromType);

    // Load or save downloaded tables. `binaryData` contains the table `masterName` or, if that name is empty,
    // a ZIP archive of all tables. Return false if any table fails. A table with corrupt data keeps its old
    // rows.
    bool LoadMasterDataFromBinary(std::span<const std::uint8_t> binaryData, std::string_view masterName);
    bool SaveMasterDataFromBinary(std::span<const std::uint8_t> binaryData, std::string_view masterName);

    // Loads tables from their files on the device. Returns the names of the tables whose files are missing or
    // unreadable.
    std::vector<std::string> LoadCaches(const std::vector<std::string>& masterNames);

    // Downloads all tables again. Lookups return the old rows until the new ones are loaded.
    engine::Routine ReloadMasterData();

    MasterRowsRef GetList(std::string_view name, DatabaseEnum::GetFromType getFromType) const;

private:
    bool LoadArchive(std::span<const std::uint8_t> binaryData);
    bool LoadTable(std::span<const std::uint8_t> binaryData, std::string_view masterName);

    TablesByName ClientMasterDataList;

    BOOST_DESCRIBE_CLASS(DatabaseManager, (Singleton<DatabaseManager>), (), (), ())
};

}  // namespace game
