#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/core/Routine.h"
#include "game/core/EncryptUtility.h"

namespace game {

// What the game keeps on the device between runs: the settings, the device identifier and byte files such as
// the cached master tables, each a file in the container of EncryptUtility under a hashed name. Settings
// change in memory; SaveUserData writes them.
struct SaveDataUtility {
    // Loads or creates the settings and the identifier, which is the player's only way into the account:
    // there are two copies of it. When neither can be read, both are set aside, never overwritten, and the
    // device counts as new, unless one that was set aside before can be read again.
    static void Initialize();

    // A missing key is logged and gives 0 or the empty text; a value that is no such number throws.
    static std::int32_t GetInt(std::string_view key);
    static float GetFloat(std::string_view key);
    static std::string GetString(std::string_view key);
    static bool Contains(std::string_view key);
    static void Set(std::string_view key, std::int32_t value);
    static void Set(std::string_view key, float value);
    static void Set(std::string_view key, std::string_view value);
    static void SaveUserData();  // what a full disk refuses is saved once there is room

    // The identifier alone logs a player in: never log or show it.
    static const std::string& GetUUID() { return SaveDataUUID; }
    static void SetUUID(std::string uuid);
    static bool SaveUUID();
    static bool StoreUUID() { return isUUIDStored || SaveUUID(); }  // false: the next start wouldn't know it
    static std::string NewUUID();

    static void LoadByDataFlag(bool isLoadUserData, bool isLoadUUID);

    // Files by their logical names: one text, or raw bytes. Without encryption the logical name is the
    // file's.
    static bool FileExists(std::string_view name, bool encrypt);
    static bool EncryptSave(std::string_view name, std::string_view value, bool encrypt = true);
    static bool EncryptLoad(std::string_view name, std::string& value, bool decode = true);
    static bool EncryptSaveByte(std::string_view name, ByteView bytes, bool encrypt = true);
    static bool EncryptLoadByte(std::string_view name, Bytes& bytes, bool decode = true);
    static std::optional<Bytes> EncryptLoadByte(std::string_view name);
    static bool Delete(std::string_view name, bool decode = true);
    static bool DeleteSaveData();
    static void DeleteAll();  // everything kept on the device, then a fresh start

    static std::string GetPrivatePath();
    static std::string GetSaveBasePath();          // for larger files, such as the developers' logs
    static inline std::string PrivatePath;         // ends with '/'
    static inline std::int32_t FreshLanguage = 4;  // without settings that can be read

    // clang-format off
    static constexpr std::string_view
        KeyUserID = "id", KeyBGM = "bgm", KeySound = "sound",
        KeyRosterFootballerConditionSortID = "rosterFootballerConditionSort",
        KeyRosterFootballerAscendingSortID = "rosterFootballerAscendingSort",
        KeyRosterFootballerPickOutPositionID = "rosterFootballerPickOutPosition",
        KeyRosterFootballerPickOutRarityID = "rosterFootballerPickOutRarity",
        KeySquadFootballerConditionSortID = "squadFootballerConditionSort",
        KeySquadFootballerAscendingSortID = "squadFootballerAscendingSort",
        KeySquadFootballerPickOutPositionID = "squadFootballerPickOutPosition",
        KeySquadFootballerPickOutRarityID = "squadFootballerPickOutRarity",
        KeyTrainingFootballerConditionSortID = "trainingFootballerConditionSort",
        KeyTrainingFootballerAscendingSortID = "trainingFootballerAscendingSort",
        KeyTrainingFootballerPickOutPositionID = "trainingFootballerPickOutPosition",
        KeyTrainingFootballerPickOutRarityID = "trainingFootballerPickOutRarity",
        KeyRegisterd = "isRegisterd",        // -1 until this device has a player, then 1
        Language = "language", MasterVersion = "masterVersion", KeyBannedType = "isBannedType",
        KeyFriendSortID = "friendSort",
        IsFirstDownload = "false",           // 0 at first, then the text "false"; "true" once the cache was cleared
        KeyMuseumSortID = "MuseumSort", KeyMuseumAscendingSortID = "MuseumAscendingSort",
        KeyNewsOneDayCheck = "NewsOneDayCheck", KeyTutorialID = "tutorialID", KeyFirstScout = "firstScout",
        KeyFirstScoutFinish = "firstScoutFinish", KeyTutorialFinish = "tutorialFinish",
        KeyTransferFrom = "transferFrom",    // the club that another one is to replace, until the player is in
        KeyMigrationState = "migrationState", KeyMasterHash = "masterHash", KeyResolution = "OptionGraphicResolution",
        KeyShadow = "OptionGraphicShadow", KeyNotification = "OptionNotification",
        DebugKeySelectServer = "DebugSelectServer",
        SaveNameUserData = "UserData", SaveNameUuidData = "UUIDData", SaveNameUuidCopy = "UUIDDataCopy";
    // clang-format on

    // Values under "firstScout" and "tutorialFinish".
    static constexpr int LoginFirstScoutFlag = 1;
    static constexpr int SentFirstScoutFlag = 2;  // and what it brought has not been seen
    static constexpr int FirstTutorialFinishFlag = 1;
    static constexpr int FirstTutorialFinishErrorFlag = -1;

    // The device is as one that never had a player; its settings stay.
    static void ForgetPlayer();

private:
    using Value = std::variant<std::int64_t, float, double, std::string>;
    struct Setting {
        std::string key;
        Value value;
    };

    static Setting* Find(std::string_view key);
    static void SetValue(std::string_view key, Value value);
    static std::string ValueText(std::string_view key);
    static void FillSettings(bool fresh);
    static engine::Routine SaveUntilStored();
    static std::string WriteSettings();
    static bool ReadSettings(std::string_view text);
    static std::string FilePath(std::string_view name, bool encrypt);
    static void LoadUUID();

    static inline std::vector<Setting> SaveData;  // in the order in which they were added
    static inline engine::RoutineHandle laterSave;
    static inline std::string SaveDataUUID;
    static inline bool isUUIDStored = false;
};

// The passphrase of the local files: the deployment setting "passphrase", or else a random one that is made
// at the first start and kept in a file that only its owner can read.
std::string GetSavePassphrase();

}  // namespace game
