#include "sample/DeviceSettings.h"

#include "engine/device/Device.h"
#include "engine/draw/Gpu.h"
#include "game/core/EncryptUtility.h"
#include "game/core/SaveDataUtility.h"
#include "game/ui/screens/GameManager.h"

namespace sample {

using game::SaveDataUtility;

namespace {

// Reads the saved settings of the device, unless the running client has already done so.
void ReadSettings() {
    if (game::GameManager::IsExists()) return;

    game::EncryptUtility::EncryptPassphraseFunc = game::GetSavePassphrase;
    SaveDataUtility::Initialize();
}

}  // namespace

void ForgetPlayer() {
    ReadSettings();
    SaveDataUtility::ResetAccountSettings();
}

void StoreSetting(std::string_view key, int value) {
    ReadSettings();
    SaveDataUtility::Set(key, value);
    SaveDataUtility::SaveUserData();
}

void UseSystemLanguage() {
    SaveDataUtility::InitialLanguage = LanguageFor(engine::TheDevice().language->Code());
}

void EnableAllGraphics() {
    constexpr int high = 1, on = 1;
    if (!engine::HasGpu()) return;

    StoreSetting(SaveDataUtility::KeyResolution, high);
    StoreSetting(SaveDataUtility::KeyShadow, on);
}

// Returns the row of the table m_language for a language code such as "zh-TW". Chinese has a row for each
// region. If the region is unknown, returns the row for mainland China.
int LanguageFor(std::string_view code) {
    static constexpr std::pair<std::string_view, int> rows[] = {
        {"zh-HK", 1}, {"zh-MO", 1}, {"zh-TW", 4}, {"zh", 5}, {"ja", 2},
        {"de", 6},    {"fr", 7},    {"it", 8},    {"es", 9},
    };
    constexpr int english = 3;

    for (const auto& [language, row] : rows)
        if (code.starts_with(language)) return row;
    return english;
}

}  // namespace sample
