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

// Local storage of the game: settings, device identifier, and binary files such as the cached master tables.
// Each is stored in its own file with a hashed name, in the container format of EncryptUtility. Set only
// changes a setting in memory; call SaveUserData to write all settings to disk.
struct SaveDataUtility {
    // Loads the settings and the device identifier, or creates them. The identifier is the only credential of
    // the player's account, so there are two copies of it. If neither is readable, both files are renamed
    // rather than overwritten, and the device is treated as new, unless a copy that was renamed earlier has
    // become readable again.
    static void Initialize();

    // If the key is missing, they log an error and return 0 or an empty string. They throw if the value isn't
    // a number of the requested type.
    static std::int32_t GetInt(std::string_view key);
    static float GetFloat(std::string_view key);
    static std::string GetString(std::string_view key);
    static bool Contains(std::string_view key);
    static void Set(std::string_view key, std::int32_t value);
    static void Set(std::string_view key, float value);
    static void Set(std::string_view key, std::string_view value);
    static void SaveUserData();  // retries every second until the file has been written

    // Never log or display the identifier: anyone who knows it can log in as the player.
    static const std::string& GetUUID() { return SaveDataUUID; }
    static void SetUUID(std::string uuid);
    static bool SaveUUID();
    static bool StoreUUID() { return isUUIDStored || SaveUUID(); }  // false if the identifier would be lost
    static std::string NewUUID();

    static void LoadByDataFlag(bool isLoadUserData, bool isLoadUUID);

    // Files that contain a text or binary data. The file name on disk is a hash of the given name if the file
    // is encrypted, and the name itself otherwise.
    static bool FileExists(std::string_view name, bool encrypt);
    static bool EncryptSave(std::string_view name, std::string_view value, bool encrypt = true);
    static bool EncryptLoad(std::string_view name, std::string& value, bool decode = true);
    static bool EncryptSaveByte(std::string_view name, ByteView bytes, bool encrypt = true);
    static bool EncryptLoadByte(std::string_view name, Bytes& bytes, bool decode = true);
    static std::optional<Bytes> EncryptLoadByte(std::string_view name);
    static bool Delete(std::string_view name, bool decode = true);
    static bool DeleteSaveData();
    static void DeleteAll();  // deletes PrivatePath and starts as on a new device

    static std::string GetPrivatePath();
    static std::string GetSaveBasePath();          // for larger files, such as developer logs
    static inline std::string PrivatePath;         // ends with '/'
    static inline std::int32_t FreshLanguage = 4;  // default language if there are no readable settings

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
        KeyRegisterd = "isRegisterd",        // -1 until the device has an account, then 1
        Language = "language", MasterVersion = "masterVersion", KeyBannedType = "isBannedType",
        KeyFriendSortID = "friendSort",
        IsFirstDownload = "false",           // 0 on a new device, then "false"; "true" after the cache is cleared
        KeyMuseumSortID = "MuseumSort", KeyMuseumAscendingSortID = "MuseumAscendingSort",
        KeyNewsOneDayCheck = "NewsOneDayCheck", KeyTutorialID = "tutorialID", KeyFirstScout = "firstScout",
        KeyFirstScoutFinish = "firstScoutFinish", KeyTutorialFinish = "tutorialFinish",
        KeyTransferDigest = "transferDigest",  // digest of a pending account transfer's credentials, or empty
        KeyTransferReplacedClub = "transferFrom",    // ID of the club that the pending transfer replaces
        KeyMigrationState = "migrationState", KeyMasterHash = "masterHash", KeyResolution = "OptionGraphicResolution",
        KeyShadow = "OptionGraphicShadow", KeyNotification = "OptionNotification",
        DebugKeySelectServer = "DebugSelectServer",
        SaveNameUserData = "UserData", SaveNameUuidData = "UUIDData", SaveNameUuidCopy = "UUIDDataCopy";
    // clang-format on

    // Values of "firstScout" and "tutorialFinish".
    static constexpr int LoginFirstScoutFlag = 1;  // the player hasn't made the first draw yet
    static constexpr int SentFirstScoutFlag = 2;   // requested, but the result hasn't been displayed yet
    static constexpr int FirstTutorialFinishFlag = 1;
    static constexpr int FirstTutorialFinishErrorFlag = -1;  // not reported to the server yet

    // Resets all settings that belong to the account. Keeps the player's preferences.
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
    static engine::Routine SaveWithRetries();
    static std::string WriteSettings();
    static bool ReadSettings(std::string_view text);
    static std::string FilePath(std::string_view name, bool encrypt);
    static void LoadUUID();

    static inline std::vector<Setting> SaveData;  // in insertion order
    static inline engine::RoutineHandle pendingSave;
    static inline std::string SaveDataUUID;
    static inline bool isUUIDStored = false;
};

// Returns the passphrase for local files. This is the deployment setting "passphrase" or, if that is empty, a
// random passphrase that is generated on first start and stored in a file that only its owner can read.
std::string GetSavePassphrase();

}  // namespace game
