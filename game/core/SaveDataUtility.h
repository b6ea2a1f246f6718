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

// The local storage of the game: settings, the device identifier, and binary files such as the cached master
// tables. Each file has a hashed name and the container format of EncryptUtility. The Set functions change a
// setting in memory; SaveUserData writes all settings to disk.
struct SaveDataUtility {
    // Loads the settings and the device identifier, or creates them on a new device. The identifier is the
    // only credential of the player's account, so it is stored in two files. If neither is readable, both
    // are renamed instead of overwritten, so the identifier can be recovered later.
    static void Initialize();

    // Return the value of a setting. If the key is missing, log an error and return 0 or an empty
    // string. GetInt and GetFloat throw if the value isn't a number of that type.
    static std::int32_t GetInt(std::string_view key);
    static float GetFloat(std::string_view key);
    static std::string GetString(std::string_view key);
    static bool Contains(std::string_view key);
    static void Set(std::string_view key, std::int32_t value);
    static void Set(std::string_view key, float value);
    static void Set(std::string_view key, std::string_view value);
    static void SaveUserData();  // writes all settings to disk; retries every second until this succeeds

    // Returns the device identifier. Never log or display it: anyone who knows it can log in as the player.
    static const std::string& GetUUID() { return SaveDataUUID; }
    static void SetUUID(std::string uuid);
    static bool SaveUUID();  // writes the device identifier to disk; returns false if that fails
    // Calls SaveUUID unless the device identifier is already on disk.
    static bool EnsureUUIDIsSaved() { return isUUIDStored || SaveUUID(); }
    static std::string NewUUID();

    // Loads the settings, the device identifier, or both from their files.
    static void LoadByDataFlag(bool isLoadUserData, bool isLoadUUID);

    // Write, read and delete files that contain a string or binary data. On disk, the name of an encrypted
    // file is a hash of `name`. Pass false for `encrypt` or `decode` if the file isn't encrypted. If a
    // function fails, it logs the reason and returns false or nothing.
    static bool FileExists(std::string_view name, bool encrypt);
    static bool EncryptSave(std::string_view name, std::string_view value, bool encrypt = true);
    static bool EncryptLoad(std::string_view name, std::string& value, bool decode = true);
    static bool EncryptSaveByte(std::string_view name, ByteView bytes, bool encrypt = true);
    static bool EncryptLoadByte(std::string_view name, Bytes& bytes, bool decode = true);
    static std::optional<Bytes> EncryptLoadByte(std::string_view name);
    static bool Delete(std::string_view name, bool decode = true);
    static bool DeleteSaveData();  // deletes the settings and the device identifier
    static void DeleteAll();  // deletes all files in PrivatePath and creates new settings, as on a new device

    static std::string GetPrivatePath();
    static std::string GetSaveBasePath();   // folder for larger files, such as developer logs
    static inline std::string PrivatePath;  // folder of the settings and other saved data; ends with '/'
    // The game's initial language on a new device, as an ID in the language table.
    static inline std::int32_t InitialLanguage = 4;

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
        KeyRegisterd = "isRegisterd",  // -1 until the player has an account, then 1
        Language = "language", MasterVersion = "masterVersion", KeyBannedType = "isBannedType",
        KeyFriendSortID = "friendSort",
        // IsFirstDownload is "true" if all game data must be downloaded again, otherwise "false". It is 0
        // before the first download. The setting's key is also "false".
        IsFirstDownload = "false",
        KeyMuseumSortID = "MuseumSort", KeyMuseumAscendingSortID = "MuseumAscendingSort",
        KeyNewsOneDayCheck = "NewsOneDayCheck", KeyTutorialID = "tutorialID", KeyFirstScout = "firstScout",
        KeyFirstScoutFinish = "firstScoutFinish", KeyTutorialFinish = "tutorialFinish",
        KeyTransferDigest = "transferDigest",  // digest of a pending account transfer's credentials, or empty
        KeyTransferReplacedClub = "transferFrom",  // ID of the club that an account transfer will replace
        KeyMigrationState = "migrationState", KeyMasterHash = "masterHash", KeyResolution = "OptionGraphicResolution",
        KeyShadow = "OptionGraphicShadow", KeyNotification = "OptionNotification",
        DebugKeySelectServer = "DebugSelectServer",
        SaveNameUserData = "UserData", SaveNameUuidData = "UUIDData", SaveNameUuidCopy = "UUIDDataCopy";
    // clang-format on

    // Values of KeyFirstScout, the state of a new player's free gacha draw. 0: no draw is available.
    // 1: available, but not requested yet. 2: requested, but the result hasn't been displayed yet.
    static constexpr int LoginFirstScoutFlag = 1, SentFirstScoutFlag = 2;
    // Values of KeyTutorialFinish. 1: the tutorial is finished. -1: it is finished, but the server hasn't
    // been informed yet.
    static constexpr int FirstTutorialFinishFlag = 1, FirstTutorialFinishErrorFlag = -1;

    // Resets all settings that belong to the player's account. Keeps preferences such as the language.
    static void ResetAccountSettings();

private:
    using Value = std::variant<std::int64_t, float, double, std::string>;
    struct Setting {
        std::string key;
        Value value;
    };

    // The default values for a new device, or for settings that an existing settings file doesn't contain.
    enum class Defaults { NewDevice, ExistingFile };

    static Setting* Find(std::string_view key);
    static void SetValue(std::string_view key, Value value);
    static std::string ValueAsText(std::string_view key);
    static void AddMissingSettings(Defaults defaults);
    static engine::Routine SaveWithRetries();
    static std::string SettingsToJson();
    static bool ReadSettingsFromJson(std::string_view json);
    static std::string FilePath(std::string_view name, bool encrypt);
    static void LoadSettings();
    static void LoadUUID();
    static void RecoverUUID(const std::vector<std::string>& unreadablePaths);

    static inline std::vector<Setting> SaveData;  // all settings, in the order they were added
    static inline engine::RoutineHandle pendingSave;
    static inline std::string SaveDataUUID;
    static inline bool isUUIDStored = false;
};

// Returns the passphrase for encrypting local files: the deployment setting "passphrase" or, if that is
// empty, a random one that is stored on the device.
std::string GetSavePassphrase();

}  // namespace game
