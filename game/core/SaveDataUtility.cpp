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

struct DefaultSetting {
    std::string_view key;
    double initialValue;   // default value if there is no settings file
    double fallbackValue;  // default value if the settings file doesn't contain the key
    enum { Integer, Real, Text } kind = Integer;
};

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
    {Save::KeyRegisterd, -1, 0},  // 0 is never used: existing settings files don't get this key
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
    const auto units = icu::UnicodeString::fromUTF8(text);
    return {units.getBuffer(), static_cast<std::size_t>(units.length())};
}

void AppendJsonText(std::string& json, std::string_view text) {
    json += '"';
    for (char16_t unit : ToUtf16(text)) {
        static constexpr std::string_view special = "\"\\\b\f\n\r\t", escapes = "\"\\bfnrt";
        auto index = unit < 128 ? special.find(static_cast<char>(unit)) : std::string_view::npos;
        if (index != std::string_view::npos) {
            json += '\\';
            json += escapes[index];
        } else if (unit >= 32 && unit <= 126)
            json += static_cast<char>(unit);
        else
            json += Format("\\u{0:x4}", static_cast<int>(unit));
    }
    json += '"';
}

// The format of a serialized string: a header, the length in bytes, the characters, and an end marker.
constexpr std::uint8_t textHeader[] = {0, 1, 0, 0, 0, 0xFF, 0xFF, 0xFF, 0xFF, 1, 0,
                                       0, 0, 0, 0, 0, 0,    6,    1,    0,    0, 0};
constexpr std::uint8_t textEndMarker = 0x0B;

Bytes SerializeText(std::string_view text) {
    Bytes bytes(std::begin(textHeader), std::end(textHeader));
    std::size_t length = text.size();
    for (; length >= 0x80; length >>= 7) bytes.push_back(static_cast<std::uint8_t>(length | 0x80));
    bytes.push_back(static_cast<std::uint8_t>(length));
    bytes.insert(bytes.end(), text.begin(), text.end());
    bytes.push_back(textEndMarker);
    return bytes;
}

std::string DeserializeText(ByteView bytes) {
    std::int64_t at = sizeof textHeader;
    if (bytes.size() < sizeof textHeader ||
        !std::equal(std::begin(textHeader), std::end(textHeader), bytes.begin()))
        throw std::runtime_error("the file doesn't contain a text record");
    std::uint64_t length = 0;
    for (int shift = 0;; shift += 7) {
        auto part = EncryptUtility::GetValue<std::uint8_t>(bytes, at);
        length |= static_cast<std::uint64_t>(part & 0x7F) << shift;
        if (part < 0x80) break;
        if (shift == 28) throw std::runtime_error("the length of the text is invalid");
    }
    if (length != bytes.size() - at - 1 || bytes.back() != textEndMarker)
        throw std::runtime_error("the length of the text is invalid");
    return {bytes.begin() + at, bytes.end() - 1};
}

// Returns the string stored in an encrypted file, or an empty string if the file can't be read.
std::string ReadText(const std::string& path) {
    try {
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
    if (text.starts_with('+')) text.remove_prefix(1);
    if (auto number = ParseNumber<T>(text)) return *number;
    throw std::invalid_argument("the setting isn't a number of the requested type");
}

Bytes RandomBytes(int count) {
    Bytes bytes(count);
    if (RAND_bytes(bytes.data(), count) != 1) throw std::runtime_error("the random number generator failed");
    return bytes;
}

std::string ReadPassphrase(const std::string& path) {
    auto content = engine::ReadFile(path);
    return content ? Utility::EraseUtfBom({content->begin(), content->end()}) : "";
}

// Returns the random passphrase that encrypts this device's local files. Generates it on first use. The
// passphrase is stored in two files, because the player would lose their account without it. The second file
// has a checksum, and is preferred if the checksum is correct.
std::string LoadOrGeneratePassphrase() {
    const std::string file = SaveDataUtility::GetPrivatePath() + "KeySave", copy = file + "Copy";
    std::string first = ReadPassphrase(file);
    const std::string second = ReadPassphrase(copy);
    auto store = [](const std::string& path, const std::string& text) {
        engine::WriteFile(path, AsBytes(text), engine::FileAccess::OwnerOnly);
    };
    auto withChecksum = [](const std::string& key) {
        return key + Utility::BytesToHexString(EncryptUtility::CalcMd5(AsBytes(key)));
    };
    std::string key = second.substr(0, second.size() - std::min<std::size_t>(second.size(), 32));
    if (key.empty() || withChecksum(key) != second) key = first;
    if (key.empty()) store(file, first = key = Utility::BytesToHexString(RandomBytes(32)));
    engine::RunCatchingErrors("Storing the passphrase", [&] {
        if (first != key) store(file, key);
        if (second != withChecksum(key)) store(copy, withChecksum(key));
    });
    return key;
}

}  // namespace

void SaveDataUtility::Initialize() {
    PrivatePath = GetPrivatePath();
    if (FileExists(SaveNameUserData, true)) {
        LoadByDataFlag(true, false);
        AddMissingSettings(SaveData.empty());
    } else if (!Find(KeyUserID)) {
        AddMissingSettings(true);
    }
    LoadByDataFlag(false, true);
    if (!SaveDataUUID.empty()) return;
    ResetAccountSettings();
    SetUUID(NewUUID());
    SaveUUID();
}

// Loads the device identifier from the first readable copy and repairs the other copy.
void SaveDataUtility::LoadUUID() {
    std::string copies[2];
    std::vector<std::string> unreadablePaths;
    for (int i = 0; i < 2; ++i) {
        std::string_view name = i == 0 ? SaveNameUuidData : SaveNameUuidCopy;
        if (!FileExists(name, true)) continue;
        if (!EncryptLoad(name, copies[i]) || copies[i].empty())
            unreadablePaths.push_back(FilePath(name, true));
    }
    SetUUID(copies[0].empty() ? copies[1] : copies[0]);
    if (SaveDataUUID.empty()) {
        for (const auto& path : unreadablePaths)
            engine::RunCatchingErrors("Renaming an unreadable device identifier", [&] {
                Debug::LogError("Unreadable device identifier, renamed to ", engine::RenameDamagedFile(path));
            });
        // If the game was previously started with a wrong passphrase, it renamed intact files. Restore the
        // device identifier from them.
        for (const auto& path : unreadablePaths)
            for (const auto& renamedFile : engine::FindDamagedFiles(path))
                if (std::string uuid = ReadText(renamedFile); !uuid.empty()) SetUUID(uuid);
        if (!SaveDataUUID.empty()) SaveUUID();
        return;
    }
    if (copies[0] != copies[1]) SaveUUID();
    isUUIDStored = true;
}

void SaveDataUtility::ResetAccountSettings() {
    if (Contains(KeyRegisterd) && GetInt(KeyRegisterd) == -1) return;
    static constexpr std::string_view accountKeys[] = {
        KeyUserID,     KeyRegisterd,      KeyBannedType,       KeyNewsOneDayCheck, KeyTutorialID,
        KeyFirstScout, KeyTutorialFinish, KeyFirstScoutFinish, KeyTransferDigest,  KeyTransferReplacedClub};
    std::erase_if(SaveData, [](const Setting& setting) {
        return std::find(std::begin(accountKeys), std::end(accountKeys), setting.key) !=
               std::end(accountKeys);
    });
    AddMissingSettings(true);
    SaveUserData();
}

void SaveDataUtility::AddMissingSettings(bool useInitialValues) {
    for (const auto& setting : defaultSettings) {
        if (Find(setting.key) || (!useInitialValues && setting.key == KeyRegisterd)) continue;
        double value = useInitialValues ? setting.initialValue : setting.fallbackValue;
        if (useInitialValues && setting.key == Language) value = InitialLanguage;
        if (setting.kind == DefaultSetting::Text)
            Set(setting.key, std::string_view());
        else if (setting.kind == DefaultSetting::Real)
            Set(setting.key, static_cast<float>(value));
        else
            Set(setting.key, static_cast<std::int32_t>(value));
    }
}

std::int32_t SaveDataUtility::GetInt(std::string_view key) {
    std::string text = ValueText(key);
    return Contains(key) ? ParseSetting<std::int32_t>(text) : 0;
}

float SaveDataUtility::GetFloat(std::string_view key) {
    std::string text = ValueText(key);
    return Contains(key) ? ParseSetting<float>(text) : 0;
}

std::string SaveDataUtility::GetString(std::string_view key) { return ValueText(key); }

std::string SaveDataUtility::ValueText(std::string_view key) {
    if (const Setting* setting = Find(key))
        return std::visit([](const auto& value) { return Join(value); }, setting->value);
    Debug::LogError("Not Exists ", key, ": In SaveData");
    return "";
}

bool SaveDataUtility::Contains(std::string_view key) { return Find(key) != nullptr; }
void SaveDataUtility::Set(std::string_view key, std::int32_t value) { SetValue(key, std::int64_t(value)); }
void SaveDataUtility::Set(std::string_view key, float value) { SetValue(key, value); }
void SaveDataUtility::Set(std::string_view key, std::string_view value) { SetValue(key, std::string(value)); }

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
    if (!pendingSave.IsRunning()) pendingSave = engine::RoutineScheduler::Start(SaveWithRetries(), nullptr);
}

engine::Routine SaveDataUtility::SaveWithRetries() {
    while (!EncryptSave(SaveNameUserData, WriteSettings())) {
        Debug::LogError("Save UserData Faild");
        co_await engine::UnscaledSeconds(1);
    }
}

void SaveDataUtility::SetUUID(std::string uuid) {
    if (uuid != SaveDataUUID) isUUIDStored = false;
    SaveDataUUID = std::move(uuid);
}

// Returns true if at least one copy of the device identifier has been written. If the other copy is missing,
// the next start writes it.
bool SaveDataUtility::SaveUUID() {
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
    for (int at : {8, 13, 18, 23}) text.insert(at, 1, '-');
    return text;
}

std::string SaveDataUtility::WriteSettings() {
    std::string json = "{";
    for (const Setting& setting : SaveData) {
        if (json.size() > 1) json += ',';
        AppendJsonText(json, setting.key);
        json += ':';
        if (auto* text = std::get_if<std::string>(&setting.value))
            AppendJsonText(json, *text);
        else if (auto* real = std::get_if<float>(&setting.value))
            json += Join(static_cast<double>(*real));
        else
            json += ValueText(setting.key);
    }
    return json + '}';
}

bool SaveDataUtility::ReadSettings(std::string_view text) {
    boost::json::error_code error;
    auto parsed = boost::json::parse({text.data(), text.size()}, error);
    if (error || !parsed.is_object()) return false;
    std::vector<Setting> settings;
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
    std::string text;
    if (isLoadUserData) {
        if (!FileExists(SaveNameUserData, true))
            Debug::LogError("UserData is none");
        else if (!EncryptLoad(SaveNameUserData, text) || !ReadSettings(text))
            Debug::LogError("Load UserData Faild");
    }
    if (isLoadUUID) LoadUUID();
}

std::string SaveDataUtility::FilePath(std::string_view name, bool encrypt) {
    if (!encrypt) return PrivatePath + std::string(name);
    Bytes bytes;
    for (char16_t unit : ToUtf16(name)) {
        bytes.push_back(static_cast<std::uint8_t>(unit));
        bytes.push_back(static_cast<std::uint8_t>(unit >> 8));
    }
    return PrivatePath + Utility::BytesToHexString(EncryptUtility::CalcSha256(bytes));
}

bool SaveDataUtility::FileExists(std::string_view name, bool encrypt) {
    std::error_code error;
    return files::exists(FilePath(name, encrypt), error);
}

bool SaveDataUtility::EncryptSave(std::string_view name, std::string_view value, bool encrypt) {
    return EncryptSaveByte(name, SerializeText(value), encrypt);
}

bool SaveDataUtility::EncryptLoad(std::string_view name, std::string& value, bool decode) {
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
        engine::WriteFile(FilePath(name, encrypt),
                          encrypt ? EncryptUtility::EncryptData(bytes) : Bytes(bytes.begin(), bytes.end()));
        return true;
    } catch (const std::exception& error) {
        Debug::LogWarning("Utility#EasySave fail filename=[", name, "] e=", error.what());
        return false;
    }
}

bool SaveDataUtility::EncryptLoadByte(std::string_view name, Bytes& bytes, bool decode) {
    bytes.clear();
    std::string path = FilePath(name, decode);
    try {
        auto content = engine::ReadFile(path);
        if (!content) {
            Debug::LogWarning("Utility#EasyLoad not found path=", path, "(", name, ")");
            return false;
        }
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
    std::string path = FilePath(name, decode);
    Debug::Log("Path = ", path);
    std::error_code error;
    if (files::remove(path, error)) return true;
    if (error)
        Debug::LogWarning("Utility#EasyDelete fail filename=[", name, "] e=", error.message());
    else
        Debug::LogWarning("Utility#EasyDelete not found path=", path);
    return false;
}

bool SaveDataUtility::DeleteSaveData() {
    Delete(SaveNameUserData);
    Delete(SaveNameUuidCopy);
    if (!Delete(SaveNameUuidData)) return false;
    SaveData.clear();
    SetUUID("");
    return true;
}

void SaveDataUtility::DeleteAll() {
    std::error_code error;
    files::remove_all(PrivatePath, error);
    SaveData.clear();
    SetUUID("");
    Initialize();
}

std::string SaveDataUtility::GetPrivatePath() { return engine::PrivateFolder(); }

std::string SaveDataUtility::GetSaveBasePath() { return engine::PersistentFolder(); }

std::string GetSavePassphrase() {
    std::string passphrase = DeploymentSettings::GetString("passphrase");
    return passphrase.empty() ? LoadOrGeneratePassphrase() : passphrase;
}

}  // namespace game
