/*
 * Turns the bytes of master tables into rows, keeps them in one map per version and hands them to
 * the accessor classes. The bytes come from the client's resources, from a download or from files
 * on the device, and all pass through MasterDataDeserializer. Filling a map doesn't change what
 * lookups return, because the accessor classes keep their rows until InitializeDatabase calls
 * their Action. LoadClientMasterData and LoadMasterDataFromBinary do that themselves, while
 * LoadCaches leaves it to its caller. Saving uses the same file names that LoadCaches reads.
 */
#include "game/masterdata/frame/DatabaseManager.h"

#include <filesystem>
#include <future>

#include "engine/core/Register.h"
#include "engine/core/ThreadPool.h"
#include "engine/resources/Resources.h"
#include "engine/storage/ZipReader.h"
#include "game/core/Debug.h"
#include "game/core/SaveDataUtility.h"
#include "game/masterdata/frame/MasterDataDeserializer.h"

namespace game {
namespace {

// Maximum size of a table in bytes, which is much larger than any real table. An archive with a larger entry
// is treated as corrupt.
constexpr std::uint64_t maxTableSize = 64 << 20;

// Converts the path of an archive entry to the name of the table in it: "master/m_footballer.bytes" to
// "m_footballerServer".
std::string TableNameOf(const std::string& entry) {
    return std::filesystem::path(entry).stem().string() + "Server";
}

}  // namespace

std::string DatabaseManager::DatabaseDataStruct::Name(DatabaseEnum::GetFromType getFromType) const {
    return std::string(Table) + (getFromType == DatabaseEnum::Server ? "Server" : "Client");
}

void DatabaseManager::LoadClientMasterData() {
    for (const auto& table : AllDatabaseData()) {
        const std::string name = table.Name(DatabaseEnum::Client);
        // A second call tries only the tables that have no entry yet. A null entry counts as
        // loaded.
        if (ClientMasterDataList.contains(name)) continue;

        auto bytes = engine::Resources::Bytes("MasterDataBinary/" + name);
        if (!bytes) {
            Debug::LogWarning("Load error MasterDataBinary = ", name);
            continue;
        }

        try {
            // The right side of the assignment is evaluated first. If it throws, no entry is
            // added, and a later call tries this table again.
            ClientMasterDataList[name] =
                MasterDataDeserializer::DeserializeMasterData(name, std::move(*bytes));
        } catch (const std::exception& error) {
            Debug::LogException(error);
        }
    }
    InitializeDatabase(DatabaseEnum::Client);
}

void DatabaseManager::InitializeDatabase(DatabaseEnum::GetFromType getFromType) {
    int missingCount = 0;
    for (const auto& table : AllDatabaseData()) {
        // GetList returns null both for a table without an entry and for one whose entry is null.
        // Calling Action for these would only make MasterTable::Setup log an error for each, so
        // they are counted and reported together.
        if (GetList(table.Name(getFromType), getFromType))
            table.Action(getFromType);
        else
            ++missingCount;
    }
    if (missingCount > 0) Debug::LogWarning("DataBase Initialize Error !! count=", missingCount);
}

bool DatabaseManager::LoadMasterDataFromBinary(std::span<const std::uint8_t> binaryData,
                                               std::string_view masterName) {
    const bool isLoaded = masterName.empty() ? LoadArchive(binaryData) : LoadTable(binaryData, masterName);
    // Needed even after a failure, because LoadArchive may have replaced some tables before it
    // stopped. If the third of five entries is corrupt, the first two take effect here, although
    // the result is false.
    InitializeDatabase(DatabaseEnum::Server);
    return isLoaded;
}

bool DatabaseManager::LoadTable(std::span<const std::uint8_t> binaryData, std::string_view masterName) {
    std::string name = std::string(masterName) + "Server";
    try {
        // Copies the bytes, because the rows point into a buffer that MasterRows must own, and
        // `binaryData` is only a view. If deserializing throws, the map isn't touched and the old
        // rows stay.
        ServerMasterDataList[name] =
            MasterDataDeserializer::DeserializeMasterData(name, {binaryData.begin(), binaryData.end()});
        // Also reached if the result is null because the client doesn't use the table. LoadCaches
        // therefore doesn't report such a table as missing.
        return true;
    } catch (const std::exception& error) {
        Debug::LogException(error);
        return false;
    }
}

// Loads the tables in a ZIP archive. Stops at the first corrupt table, but keeps the tables that have already
// been loaded.
bool DatabaseManager::LoadArchive(std::span<const std::uint8_t> binaryData) {
    // If the archive is corrupt, the error message names the last step and the last table.
    std::string_view lastStep =
        "ZIPストリーム時点で失敗しています。サーバーレスポンスであるbinaryData変数が正常か確認してください。";
    // Stays in the error message if the archive fails before its first entry.
    std::string name = "なし。";
    try {
        engine::ZipReader archive(binaryData);
        while (archive.Next()) {
            // Set before the entry is read, so that an error in Read or in deserializing is
            // reported with the right table.
            name = TableNameOf(archive.Name());
            lastStep = "Read zip before";
            std::vector<std::uint8_t> bytes = archive.Read(maxTableSize);
            lastStep = "Deserialize masterData before:";
            ServerMasterDataList[name] =
                MasterDataDeserializer::DeserializeMasterData(name, std::move(bytes));
            lastStep = "Deserialize masterData end:";
        }
        return true;
    } catch (const std::exception& error) {
        Debug::LogError("バイナリーデータを取得できたがマスターデータへの解凍に失敗しました。詳細は以下\n",
                        Format("エラー直前の実行プロセス: {0}, 対象ファイル: {1}", lastStep, name),
                        " e=", error.what());
        return false;
    }
}

bool DatabaseManager::SaveMasterDataFromBinary(std::span<const std::uint8_t> binaryData,
                                               std::string_view masterName) {
    if (!masterName.empty())
        return SaveDataUtility::EncryptSaveByte(std::string(masterName) + "Server", binaryData);

    try {
        // A failed write doesn't end the loop, so the other tables are still saved. An exception
        // from the archive does end it, and the files written before remain.
        bool isSaved = true;
        engine::ZipReader archive(binaryData);
        while (archive.Next()) {
            const std::vector<std::uint8_t> table = archive.Read(maxTableSize);
            if (!SaveDataUtility::EncryptSaveByte(TableNameOf(archive.Name()), table)) isSaved = false;
        }
        return isSaved;
    } catch (const std::exception& error) {
        Debug::LogError("バイナリーデータを取得できたがマスターデータへの解凍に失敗しました。e=",
                        error.what());
        return false;
    }
}

std::vector<std::string> DatabaseManager::LoadCaches(const std::vector<std::string>& masterNames) {
    // The files are read in parallel, because deriving each file's encryption key takes most of the time.
    std::vector<std::future<std::optional<Bytes>>> files;
    for (const std::string& name : masterNames)
        files.push_back(engine::RunOnThreadPool(
            [file = name + "Server"] { return SaveDataUtility::EncryptLoadByte(file); }));

    std::vector<std::string> missing;
    for (std::size_t i = 0; i < files.size(); ++i) {
        const std::optional<Bytes> bytes = files[i].get();
        // Only reading runs on the thread pool. LoadTable changes ServerMasterDataList, which has
        // no lock, so it runs here, one table after another. The futures are in the order of
        // `masterNames`, so index i means the same table in both.
        const bool isLoaded = bytes && LoadTable(*bytes, masterNames[i]);
        if (!isLoaded) missing.push_back(masterNames[i]);
    }
    return missing;
}

MasterRowsRef DatabaseManager::GetList(std::string_view name, DatabaseEnum::GetFromType getFromType) const {
    const TablesByName& tables =
        getFromType == DatabaseEnum::Server ? ServerMasterDataList : ClientMasterDataList;
    // The map's comparator std::less<> allows a search by string_view without creating a string.
    auto found = tables.find(name);
    return found == tables.end() ? nullptr : found->second;
}

REGISTER_COMPONENT(DatabaseManager)

}  // namespace game
