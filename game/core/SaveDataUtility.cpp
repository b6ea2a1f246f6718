/*
 * Keeps the player's settings and the device identifier in memory and in files in the private
 * folder. Settings are written as JSON, wrapped as a serialized string, encrypted, and stored
 * under a hashed file name; loading takes the same steps backwards. The identifier skips the JSON
 * step and is stored twice, so that one damaged file doesn't lose it. Initialize sets the folder
 * that the file paths are built from, loads both and fills gaps with defaults, so it has to run
 * before the other file operations. Low-level load and save methods report failures as false
 * instead of throwing.
 */
#include "game/core/SaveDataUtility.h"

#include <openssl/rand.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <boost/json.hpp>
#include <filesystem>
#include <stdexcept>

#include "engine/core/Loop.h"
#include "engine/storage/File.h"
#include "engine/storage/Folders.h"
#include "game/core/Debug.h"
#include "game/core/DeploymentSettings.h"
#include "game/core/ParseNumber.h"
#include "game/core/Utility.h"

namespace game {
namespace {

namespace files = std::filesystem;
using Save = SaveDataUtility;

constexpr bool isEncrypted = true;  // for FileExists and FilePath
constexpr int notRegistered = -1;   // value of KeyRegisterd before the player has an account

// A double holds every 32-bit integer exactly, so the same two fields can serve integers and
// reals.
struct DefaultSetting {
    std::string_view key;
    double initialValue;   // default value if there is no settings file
    double fallbackValue;  // default value if the settings file doesn't contain the key
    enum { Integer, Real, Text } type = Integer;  // the default value of a text is always empty
};

// The two default columns differ for KeyUserID, KeyRegisterd and KeyMuseumAscendingSortID. For
// example, KeyUserID starts at -1 on a new device, but becomes 0 if an existing settings file
// lacks it.
constexpr DefaultSetting defaultSettings[] = {
    {Save::KeyUserID, -1, 0},
    {Save::KeyBGM, 1, 1, DefaultSetting::Real},
    {Save::KeySound, 1, 1, DefaultSetting::Real},
    {Save::KeyRosterFootballerConditionSortID, 22, 22},
    {Save::KeyRosterFootballerAscendingSortID, 0, 0},
    {Save::KeyRosterFootballerPickOutPositionID, 0xFFFF, 0xFFFF},
    {Save::KeyRosterFootballerPickOutRarityID, 127, 127},
    {Save::KeySquadFootballerConditionSortID, 22, 22},
    {Save::KeySquadFootballerAscendingSortID, 0, 0},
    {Save::KeySquadFootballerPickOutPositionID, 0xFFFF, 0xFFFF},
    {Save::KeySquadFootballerPickOutRarityID, 127, 127},
    {Save::KeyTrainingFootballerConditionSortID, 22, 22},
    {Save::KeyTrainingFootballerAscendingSortID, 0, 0},
    {Save::KeyTrainingFootballerPickOutPositionID, 0xFFFF, 0xFFFF},
    {Save::KeyTrainingFootballerPickOutRarityID, 127, 127},
    {Save::KeyRegisterd, notRegistered, 0},  // 0 is never used: existing settings files don't get this key
    {Save::Language, 4, 4},
    {Save::MasterVersion, 0, 0},
    {Save::KeyBannedType, 0, 0},
    {Save::KeyFriendSortID, 1, 1},
    {Save::IsFirstDownload, 0, 0},
    {Save::KeyMuseumSortID, 1, 1},
    {Save::KeyMuseumAscendingSortID, 0, 1},
    {Save::KeyNewsOneDayCheck, 0, 0},
    {Save::KeyTutorialID, 0, 0, DefaultSetting::Text},
    {Save::KeyFirstScout, 0, 0},
    {Save::KeyFirstScoutFinish, 0, 0},
    {Save::KeyTutorialFinish, 0, 0},
    {Save::KeyTransferDigest, 0, 0, DefaultSetting::Text},
    {Save::KeyTransferReplacedClub, 0, 0, DefaultSetting::Text},
    {Save::KeyMigrationState, 1, 1},
    {Save::KeyMasterHash, 0, 0, DefaultSetting::Text},
    {Save::KeyResolution, 0, 0},
    {Save::KeyShadow, 0, 0},
    {Save::KeyNotification, 1, 1},
    {Save::DebugKeySelectServer, -1, -1},
};

std::u16string ToUtf16(std::string_view text) {
    // The length counts UTF-16 units, so a character beyond U+FFFF gives two units.
    const auto units = icu::UnicodeString::fromUTF8(text);
    return {units.getBuffer(), static_cast<std::size_t>(units.length())};
}

void AppendJsonText(std::string& json, std::string_view text) {
    static constexpr std::string_view specialCharacters = "\"\\\b\f\n\r\t";
    static constexpr std::string_view escapeLetters = "\"\\bfnrt";
    json += '"';
    for (char16_t unit : ToUtf16(text)) {
        const bool isAscii = unit < 128;
        // Without the isAscii test, the cast would cut off the high byte: U+010A would turn into
        // 0x0A and be escaped as a line feed.
        const std::size_t special =
            isAscii ? specialCharacters.find(static_cast<char>(unit)) : specialCharacters.npos;
        const bool isPrintable = unit >= ' ' && unit <= '~';
        if (special != specialCharacters.npos) {
            json += '\\';
            // Both strings use the same order. A line feed is at index 4 of the first, and index 4
            // of the second is the letter n.
            json += escapeLetters[special];
        } else if (isPrintable) {
            json += static_cast<char>(unit);
        } else {
            // Control characters, DEL and everything beyond ASCII are written as four hex digits,
            // so the JSON is pure ASCII. A character made of two UTF-16 units becomes two escapes,
            // the surrogate pair that JSON expects.
            json += Format("\\u{0:x4}", static_cast<int>(unit));
        }
    }
    json += '"';
}

// The format of a serialized string: a header, the length in bytes, the characters, and an end marker.
constexpr std::uint8_t textHeader[] = {0, 1, 0, 0, 0, 0xFF, 0xFF, 0xFF, 0xFF, 1, 0,
                                       0, 0, 0, 0, 0, 0,    6,    1,    0,    0, 0};
constexpr std::uint8_t textEndMarker = 0x0B;

// The length is stored in groups of seven bits, lowest first. This bit is set in all bytes except the last.
constexpr std::uint8_t lengthContinues = 0x80;

Bytes SerializeText(std::string_view text) {
    Bytes bytes(std::begin(textHeader), std::end(textHeader));
    std::size_t length = text.size();
    // A length of 300 is written as 0xAC 0x02: the low seven bits are 44, which gives 0xAC with
    // the continuation bit, and 300 >> 7 leaves 2. Lengths below 128 take a single byte.
    while (length >= lengthContinues) {
        bytes.push_back(static_cast<std::uint8_t>(length | lengthContinues));
        length >>= 7;
    }
    bytes.push_back(static_cast<std::uint8_t>(length));
    bytes.insert(bytes.end(), text.begin(), text.end());
    bytes.push_back(textEndMarker);
    return bytes;
}

// Reads the length of a serialized string at `position` and advances the position.
std::uint64_t ReadTextLength(ByteView bytes, std::int64_t& position) {
    // Allows at most five bytes, with shifts 0, 7, 14, 21 and 28. A fifth byte that still has the
    // continuation bit set ends in the exception below.
    constexpr int maxShift = 28;
    std::uint64_t length = 0;
    for (int shift = 0; shift <= maxShift; shift += 7) {
        const auto part = EncryptUtility::GetValue<std::uint8_t>(bytes, position);
        // For the bytes 0xAC 0x02, the first adds 44 and the second adds 2 << 7 = 256, which gives
        // 300.
        length |= static_cast<std::uint64_t>(part & ~lengthContinues) << shift;
        const bool isLast = !(part & lengthContinues);
        if (isLast) return length;
    }
    throw std::runtime_error("the length of the text is invalid");
}

std::string DeserializeText(ByteView bytes) {
    const bool hasHeader = bytes.size() >= sizeof textHeader &&
                           std::equal(std::begin(textHeader), std::end(textHeader), bytes.begin());
    if (!hasHeader) throw std::runtime_error("the file doesn't contain a text record");

    std::int64_t position = sizeof textHeader;
    const std::uint64_t length = ReadTextLength(bytes, position);
    // The length must match exactly, with one byte left for the end marker, so files that are cut
    // off or have extra bytes are rejected. If nothing follows the length, the unsigned
    // subtraction wraps to a huge number that a length of five bytes can't reach.
    if (length != bytes.size() - position - 1 || bytes.back() != textEndMarker)
        throw std::runtime_error("the length of the text is invalid");
    return {bytes.begin() + position, bytes.end() - 1};
}

// Returns the string stored in an encrypted file, or an empty string if the file can't be read.
std::string ReadText(const std::string& path) {
    try {
        // For a missing file, value() throws, and the handler below turns that into an empty
        // string as well.
        return DeserializeText(EncryptUtility::DecodeData(engine::ReadFile(path).value()));
    } catch (const std::exception&) {
        return "";
    }
}

// Parses the value of a setting as a number. Allows surrounding spaces and a plus sign. Throws if it isn't a
// number of type T.
template <class T>
T ParseSetting(std::string_view text) {
    while (text.starts_with(' ')) text.remove_prefix(1);
    while (text.ends_with(' ')) text.remove_suffix(1);
    // std::from_chars doesn't accept a plus sign, so it is removed here. A minus sign is left for
    // the parser.
    if (text.starts_with('+')) text.remove_prefix(1);
    // The whole text has to fit the type: "0.5" is rejected as an integer, because the characters
    // after the 0 are left over.
    if (auto number = ParseNumber<T>(text)) return *number;
    throw std::invalid_argument("the setting isn't a number of the requested type");
}

Bytes RandomBytes(int count) {
    Bytes bytes(count);
    // Without this check, a failure would go unnoticed and the buffer would be used as if its
    // content were random.
    if (RAND_bytes(bytes.data(), count) != 1) throw std::runtime_error("the random number generator failed");
    return bytes;
}

std::string ReadPassphrase(const std::string& path) {
    auto content = engine::ReadFile(path);
    // A missing file and an empty one both give an empty string, which LoadOrGeneratePassphrase
    // treats as no stored passphrase.
    return content ? Utility::EraseUtfBom({content->begin(), content->end()}) : "";
}

void StorePassphrase(const std::string& path, const std::string& content) {
    engine::WriteFile(path, AsBytes(content), engine::FileAccess::OwnerOnly);
}

std::string WithChecksum(const std::string& passphrase) {
    // The checksum is there to detect a damaged file. It is appended without a separator, so
    // reading it back depends on its fixed length.
    return passphrase + Utility::BytesToHexString(EncryptUtility::CalcMd5(AsBytes(passphrase)));
}

// Returns the passphrase without its checksum, or an empty string if the checksum is wrong.
std::string WithoutChecksum(const std::string& content) {
    // An MD5 digest has 16 bytes, which makes 32 hex characters.
    constexpr std::size_t checksumLength = 32;
    if (content.size() < checksumLength) return "";
    const std::string passphrase = content.substr(0, content.size() - checksumLength);
    return WithChecksum(passphrase) == content ? passphrase : "";
}

// Returns the random passphrase that encrypts this device's local files. Generates it on first use. The
// passphrase is stored in two files, because the player would lose their account without it. The second file
// has a checksum, and is preferred if the checksum is correct.
std::string LoadOrGeneratePassphrase() {
    const std::string path = SaveDataUtility::GetPrivatePath() + "KeySave";
    const std::string copyPath = path + "Copy";
    std::string stored = ReadPassphrase(path);
    const std::string storedCopy = ReadPassphrase(copyPath);

    std::string passphrase = WithoutChecksum(storedCopy);
    // The first file has no checksum, so its content is taken as it is, and only when the copy
    // gives no result.
    if (passphrase.empty()) passphrase = stored;
    if (passphrase.empty()) {
        // 32 random bytes give a passphrase of 64 hex characters.
        passphrase = Utility::BytesToHexString(RandomBytes(32));
        // Throws if this fails, so no file is encrypted with a passphrase that would be lost.
        StorePassphrase(path, passphrase);
        // Prevents the repair step below from writing this file a second time. The copy still
        // differs and is written there.
        stored = passphrase;
    }

    // Repair a missing or damaged file. If this fails, the passphrase is still in the other file.
    engine::RunCatchingErrors("Storing the passphrase", [&] {
        const std::string copy = WithChecksum(passphrase);
        if (stored != passphrase) StorePassphrase(path, passphrase);
        if (storedCopy != copy) StorePassphrase(copyPath, copy);
    });
    return passphrase;
}

}  // namespace

void SaveDataUtility::Initialize() {
    PrivatePath = GetPrivatePath();
    // There are three cases. A readable settings file gets fallback values for missing keys. A
    // file that leaves the settings empty is treated like a new device. Without a file, the
    // new-device defaults are added unless settings with a KeyUserID are already in memory.
    if (FileExists(SaveNameUserData, isEncrypted)) {
        LoadSettings();
        const bool isUnreadable = SaveData.empty();
        AddMissingSettings(isUnreadable ? Defaults::NewDevice : Defaults::ExistingFile);
    } else if (!Find(KeyUserID)) {
        AddMissingSettings(Defaults::NewDevice);
    }

    // Comes after the settings, because ResetAccountSettings reads and changes them if no
    // identifier can be found.
    LoadUUID();
    if (!SaveDataUUID.empty()) return;
    // Without the old identifier, the device has lost access to its account.
    ResetAccountSettings();
    SetUUID(NewUUID());
    SaveUUID();
}

// Loads the device identifier from the first readable copy and repairs the other copy.
void SaveDataUtility::LoadUUID() {
    std::vector<std::string> unreadablePaths;
    auto load = [&](std::string_view name) {
        std::string content;
        if (!FileExists(name, isEncrypted)) return content;
        EncryptLoad(name, content);
        // Only files that exist but give no text are listed. A missing file needs no renaming.
        if (content.empty()) unreadablePaths.push_back(FilePath(name, isEncrypted));
        return content;
    };
    const std::string uuid = load(SaveNameUuidData);
    const std::string copy = load(SaveNameUuidCopy);

    // If both copies are readable but differ, the first one wins.
    SetUUID(uuid.empty() ? copy : uuid);
    if (SaveDataUUID.empty()) {
        RecoverUUID(unreadablePaths);
        return;
    }
    // This also covers a copy that is missing or unreadable, since it was loaded as an empty
    // string. Both files are then written again.
    if (uuid != copy) SaveUUID();
    // Set after SaveUUID, which clears the flag when both writes fail. The identifier has just
    // been read from a file, so it counts as stored even then.
    isUUIDStored = true;
}

// Renames the unreadable files, so they aren't overwritten. If the game was previously started with a wrong
// passphrase, it renamed intact files. In that case, restores the device identifier from them.
void SaveDataUtility::RecoverUUID(const std::vector<std::string>& unreadablePaths) {
    for (const std::string& path : unreadablePaths) {
        // Errors are caught for each file separately, so a failed rename doesn't keep the other
        // file from being handled.
        engine::RunCatchingErrors("Renaming an unreadable device identifier", [&] {
            const std::string newPath = engine::RenameDamagedFile(path);
            Debug::LogError("Unreadable device identifier, renamed to ", newPath);
        });
    }

    for (const std::string& path : unreadablePaths) {
        for (const std::string& renamedFile : engine::FindDamagedFiles(path)) {
            const std::string uuid = ReadText(renamedFile);
            // If several renamed files are readable, the last one found is used.
            if (!uuid.empty()) SetUUID(uuid);
        }
    }
    // Writes the recovered identifier back under the two regular names, where LoadUUID looks for
    // it at the next start.
    if (!SaveDataUUID.empty()) SaveUUID();
}

void SaveDataUtility::ResetAccountSettings() {
    // If KeyRegisterd is missing, the player is assumed to have an account, because
    // AddMissingSettings doesn't add this key to existing settings files. Checking Contains first
    // also avoids the error that GetInt logs for a missing key.
    const bool hasNoAccount = Contains(KeyRegisterd) && GetInt(KeyRegisterd) == notRegistered;
    if (hasNoAccount) return;

    static constexpr std::string_view accountKeys[] = {
        KeyUserID,     KeyRegisterd,      KeyBannedType,       KeyNewsOneDayCheck, KeyTutorialID,
        KeyFirstScout, KeyTutorialFinish, KeyFirstScoutFinish, KeyTransferDigest,  KeyTransferReplacedClub};
    std::erase_if(SaveData, [](const Setting& setting) {
        return std::find(std::begin(accountKeys), std::end(accountKeys), setting.key) !=
               std::end(accountKeys);
    });
    // Gives the erased keys their new-device values, such as -1 for KeyUserID and KeyRegisterd.
    // Settings that weren't erased, such as KeyBGM, keep their values.
    AddMissingSettings(Defaults::NewDevice);
    SaveUserData();
}

void SaveDataUtility::AddMissingSettings(Defaults defaults) {
    const bool isNewDevice = defaults == Defaults::NewDevice;
    for (const DefaultSetting& setting : defaultSettings) {
        // Values that are already present are never overwritten, so this can be called on loaded
        // settings at any time.
        if (Find(setting.key)) continue;
        if (setting.key == KeyRegisterd && !isNewDevice) continue;

        double value = isNewDevice ? setting.initialValue : setting.fallbackValue;
        // Replaces the value from the table on a new device. An existing file without a language
        // still gets the table's fallback value.
        if (setting.key == Language && isNewDevice) value = InitialLanguage;
        if (setting.type == DefaultSetting::Text)
            Set(setting.key, std::string_view());
        else if (setting.type == DefaultSetting::Real)
            Set(setting.key, static_cast<float>(value));
        else
            Set(setting.key, static_cast<std::int32_t>(value));
    }
}

std::int32_t SaveDataUtility::GetInt(std::string_view key) {
    const std::string text = ValueAsText(key);  // also logs an error if the key is missing
    // A missing key gives 0, but a stored value that isn't a whole number in the range of the type
    // makes ParseSetting throw.
    return Contains(key) ? ParseSetting<std::int32_t>(text) : 0;
}

float SaveDataUtility::GetFloat(std::string_view key) {
    const std::string text = ValueAsText(key);  // also logs an error if the key is missing
    return Contains(key) ? ParseSetting<float>(text) : 0;
}

std::string SaveDataUtility::GetString(std::string_view key) { return ValueAsText(key); }

std::string SaveDataUtility::ValueAsText(std::string_view key) {
    // Numbers are returned as text too, so GetString works for settings of every type, and GetInt
    // and GetFloat can parse whatever type the JSON reader stored.
    if (const Setting* setting = Find(key))
        return std::visit([](const auto& value) { return Join(value); }, setting->value);
    Debug::LogError("Not Exists ", key, ": In SaveData");
    return "";
}

bool SaveDataUtility::Contains(std::string_view key) { return Find(key) != nullptr; }
// Widened to 64 bits, the type that ReadSettingsFromJson stores for integers.
void SaveDataUtility::Set(std::string_view key, std::int32_t value) { SetValue(key, std::int64_t(value)); }
void SaveDataUtility::Set(std::string_view key, float value) { SetValue(key, value); }
void SaveDataUtility::Set(std::string_view key, std::string_view value) { SetValue(key, std::string(value)); }

// The returned pointer refers to an element of SaveData. It becomes invalid when settings are
// added, erased or replaced, so it must not be kept.
SaveDataUtility::Setting* SaveDataUtility::Find(std::string_view key) {
    auto found =
        std::find_if(SaveData.begin(), SaveData.end(), [&](const Setting& s) { return s.key == key; });
    return found == SaveData.end() ? nullptr : &*found;
}

void SaveDataUtility::SetValue(std::string_view key, Value value) {
    if (Setting* setting = Find(key))
        setting->value = std::move(value);
    else
        SaveData.push_back({std::string(key), std::move(value)});
}

void SaveDataUtility::SaveUserData() {
    // A call while a save is still being retried starts no second one. Each attempt builds the
    // JSON again, so changes made in the meantime are included in the next attempt.
    if (!pendingSave.IsRunning()) pendingSave = engine::RoutineScheduler::Start(SaveWithRetries(), nullptr);
}

engine::Routine SaveDataUtility::SaveWithRetries() {
    while (!EncryptSave(SaveNameUserData, SettingsToJson())) {
        Debug::LogError("Save UserData Faild");
        co_await engine::UnscaledSeconds(1);
    }
}

void SaveDataUtility::SetUUID(std::string uuid) {
    // A new value isn't in any file yet, so the flag is cleared until SaveUUID succeeds. Setting
    // the same value again keeps it.
    if (uuid != SaveDataUUID) isUUIDStored = false;
    SaveDataUUID = std::move(uuid);
}

// Returns true if at least one copy of the device identifier has been written. If the other copy is missing,
// the next start writes it.
bool SaveDataUtility::SaveUUID() {
    // Both results are stored before they are combined. Calling the functions directly in the ||
    // expression would skip the second write whenever the first succeeds.
    bool isFirstWritten = EncryptSave(SaveNameUuidData, SaveDataUUID);
    bool isSecondWritten = EncryptSave(SaveNameUuidCopy, SaveDataUUID);
    isUUIDStored = isFirstWritten || isSecondWritten;
    if (!isUUIDStored) Debug::LogError("Save UUID Faild");
    return isUUIDStored;
}

std::string SaveDataUtility::NewUUID() {
    Bytes bytes = RandomBytes(16);
    bytes[6] = (bytes[6] & 0x0F) | 0x40;  // sets the bits for UUID version 4 (random) and variant 1
    bytes[8] = (bytes[8] & 0x3F) | 0x80;
    std::string text = Utility::BytesToHexString(bytes);
    // The positions include the hyphens inserted before, so they must be in ascending order. The
    // 32 digits become 36 characters in groups of 8, 4, 4, 4 and 12.
    for (int hyphenPosition : {8, 13, 18, 23}) text.insert(hyphenPosition, 1, '-');
    return text;
}

std::string SaveDataUtility::SettingsToJson() {
    std::string json = "{";
    for (const Setting& setting : SaveData) {
        // A size above 1 means that a setting already follows the opening brace, so a comma is
        // needed.
        if (json.size() > 1) json += ',';
        AppendJsonText(json, setting.key);
        json += ':';
        // Texts are quoted and escaped, while numbers are written bare, so the reader can tell the
        // two apart. A float is widened to double first and comes back as a double after loading.
        if (auto* text = std::get_if<std::string>(&setting.value))
            AppendJsonText(json, *text);
        else if (auto* real = std::get_if<float>(&setting.value))
            json += Join(static_cast<double>(*real));
        else
            json += ValueAsText(setting.key);
    }
    return json + '}';
}

// Replaces all settings. Returns false and keeps the current ones if the JSON is malformed.
bool SaveDataUtility::ReadSettingsFromJson(std::string_view json) {
    boost::json::error_code error;
    auto parsed = boost::json::parse({json.data(), json.size()}, error);
    if (error || !parsed.is_object()) return false;

    std::vector<Setting> settings;
    // Booleans, nulls, arrays, objects and integers too large for a signed 64-bit number are
    // dropped. Initialize later adds defaults for such keys if they are in its table.
    for (const auto& [key, value] : parsed.as_object()) {
        if (value.is_string())
            settings.push_back({key, std::string(value.as_string())});
        else if (value.is_int64())
            settings.push_back({key, value.as_int64()});
        else if (value.is_double())
            settings.push_back({key, value.as_double()});
    }
    SaveData = std::move(settings);
    return true;
}

void SaveDataUtility::LoadByDataFlag(bool isLoadUserData, bool isLoadUUID) {
    if (isLoadUserData) LoadSettings();
    if (isLoadUUID) LoadUUID();
}

void SaveDataUtility::LoadSettings() {
    if (!FileExists(SaveNameUserData, isEncrypted)) {
        Debug::LogError("UserData is none");
        return;
    }
    std::string text;
    // If decryption or parsing fails, SaveData stays as it was. Initialize therefore recognizes an
    // unreadable file by the settings still being empty.
    const bool isLoaded = EncryptLoad(SaveNameUserData, text) && ReadSettingsFromJson(text);
    if (!isLoaded) Debug::LogError("Load UserData Faild");
}

std::string SaveDataUtility::FilePath(std::string_view name, bool encrypt) {
    if (!encrypt) return PrivatePath + std::string(name);
    Bytes bytes;
    // Hashes the name as UTF-16 with the low byte first, so "K" becomes 4B 00. The result is a
    // name of 64 hex characters. Another byte order or encoding would give different names, and
    // existing files would no longer be found.
    for (char16_t unit : ToUtf16(name)) {
        bytes.push_back(static_cast<std::uint8_t>(unit));
        bytes.push_back(static_cast<std::uint8_t>(unit >> 8));
    }
    return PrivatePath + Utility::BytesToHexString(EncryptUtility::CalcSha256(bytes));
}

bool SaveDataUtility::FileExists(std::string_view name, bool encrypt) {
    std::error_code error;
    // With the error code argument, exists doesn't throw for file system errors; they count as a
    // missing file.
    return files::exists(FilePath(name, encrypt), error);
}

bool SaveDataUtility::EncryptSave(std::string_view name, std::string_view value, bool encrypt) {
    return EncryptSaveByte(name, SerializeText(value), encrypt);
}

bool SaveDataUtility::EncryptLoad(std::string_view name, std::string& value, bool decode) {
    // Cleared before anything can fail, so the value is empty after a failed load. LoadUUID relies
    // on this and ignores the return value.
    value.clear();
    Bytes bytes;
    if (!EncryptLoadByte(name, bytes, decode)) return false;
    try {
        value = DeserializeText(bytes);
        return true;
    } catch (const std::exception& error) {
        Debug::LogError("Utility#EasyLoad fail filename=[", name, "] e=", error.what());
        return false;
    }
}

bool SaveDataUtility::EncryptSaveByte(std::string_view name, ByteView bytes, bool encrypt) {
    try {
        // The flag selects both the file name and the encryption, so a file has to be loaded with
        // the same setting it was saved with.
        const std::string path = FilePath(name, encrypt);
        if (encrypt)
            engine::WriteFile(path, EncryptUtility::EncryptData(bytes));
        else
            engine::WriteFile(path, bytes);
        return true;
    } catch (const std::exception& error) {
        // Errors from encrypting and from writing both end up here and become false, which
        // SaveWithRetries answers with another attempt.
        Debug::LogWarning("Utility#EasySave fail filename=[", name, "] e=", error.what());
        return false;
    }
}

bool SaveDataUtility::EncryptLoadByte(std::string_view name, Bytes& bytes, bool decode) {
    bytes.clear();
    const std::string path = FilePath(name, decode);
    try {
        std::optional<Bytes> content = engine::ReadFile(path);
        if (!content) {
            Debug::LogWarning("Utility#EasyLoad not found path=", path, "(", name, ")");
            return false;
        }
        // DecodeData may throw for damaged content. The output then stays empty, because it is
        // assigned only after decoding has finished.
        bytes = decode ? EncryptUtility::DecodeData(*content) : std::move(*content);
        return true;
    } catch (const std::exception& error) {
        Debug::LogError("Utility#EasyLoad fail filename=[", name, "] e=", error.what());
        return false;
    }
}

std::optional<Bytes> SaveDataUtility::EncryptLoadByte(std::string_view name) {
    Bytes bytes;
    if (EncryptLoadByte(name, bytes)) return bytes;
    Debug::LogWarning("EncryptLoad Error ");
    return std::nullopt;
}

bool SaveDataUtility::Delete(std::string_view name, bool decode) {
    const std::string path = FilePath(name, decode);
    Debug::Log("Path = ", path);
    std::error_code error;
    // remove returns false both for a missing file and for an error. The error code tells the two
    // apart in the messages below.
    const bool isDeleted = files::remove(path, error);
    if (isDeleted) return true;

    if (error)
        Debug::LogWarning("Utility#EasyDelete fail filename=[", name, "] e=", error.message());
    else
        Debug::LogWarning("Utility#EasyDelete not found path=", path);
    return false;
}

bool SaveDataUtility::DeleteSaveData() {
    Delete(SaveNameUserData);
    Delete(SaveNameUuidCopy);
    // Only this file decides the result. The settings and the copy may be missing without making
    // the call fail. If this deletion fails, the values in memory are kept.
    if (!Delete(SaveNameUuidData)) return false;
    SaveData.clear();
    SetUUID("");
    return true;
}

void SaveDataUtility::DeleteAll() {
    std::error_code error;
    // GetPrivatePath is also where the KeySave files are stored, so a generated passphrase is
    // deleted together with the data it encrypts.
    files::remove_all(PrivatePath, error);
    // The settings have to be cleared before Initialize. Otherwise it would find KeyUserID in
    // memory and keep the old values instead of adding the defaults.
    SaveData.clear();
    SetUUID("");
    Initialize();
}

std::string SaveDataUtility::GetPrivatePath() { return engine::PrivateFolder(); }

std::string SaveDataUtility::GetSaveBasePath() { return engine::PersistentFolder(); }

std::string GetSavePassphrase() {
    std::string passphrase = DeploymentSettings::GetString("passphrase");
    // A passphrase from the deployment settings takes precedence. The KeySave files are then
    // neither read nor created.
    return passphrase.empty() ? LoadOrGeneratePassphrase() : passphrase;
}

}  // namespace game
